import type { Brief } from "../../picture/brief";
import { asMissing, type Missing, missingIn, undrawable } from "../../picture/canDraw";
import { peopleOn } from "../../picture/subject";
import { isVehicle, type ThingName } from "../../things/things";
import type { Kind } from "../../words/meanings";
import type { Deed, Telling, Word } from "../../words/readWish";
import { isAlive } from "../../words/roles";
import { seenIn } from "../../words/seen";
import { fateIn, isFalling, isLost } from "../fates";
import { type Beat, beatsOf, bodily, isSpoken } from "./beats";
import { createCast } from "./cast";
import { asTold, isSomeone, phrasesOf, signsOf, stepsIn } from "./clauses";
import { readScreenplay } from "./screenplay";
import { namesPictures, type Star } from "./stars";

/** Faster than so many characters a second nobody is understood, slower nobody speaks, and between two lines there is a breath. */
const fastest = 8;
const slow = 4;
const breath = 0.5;

/** Less than this nobody can take in. */
export const shortest = 1.2;

/** How long it takes at least to show and say all that a script tells, in seconds. */
export function secondsToTell(script: string): number {
  const { scene, shots } = readScreenplay(script);
  return beatsOf(scene, shots).reduce((sum, { line, titles = [] }) => {
    const signs = line?.words.replace(/[^\p{L}\p{N}]/gu, "").length;
    return sum + Math.max(signs ? signs / fastest + breath : shortest, titles.length * shortest);
  }, 0);
}

/** So long something can be looked at from all sides that happens without a word. */
const enough = 15;

/** The longest film that a script fills; photos can be looked at as long as their owner likes. */
export function secondsToFill(script: string, hasPhotos = false): number {
  const { scene, shots } = readScreenplay(script);
  return beatsOf(scene, shots).reduce((sum, { line }) => {
    const signs = line?.words.replace(/[^\p{L}\p{N}]/gu, "").length;
    const silent = hasPhotos ? Number.POSITIVE_INFINITY : enough;
    return sum + (signs ? Math.max(4, 2 * (signs / slow + breath)) : silent);
  }, 0);
}

/** An act that nobody would see, with what it is done to. */
const lacking = (act: Word | undefined, what = ""): Missing | undefined =>
  act && { name: act.text + what, at: act.at, kind: act.kind ?? "thing", isSide: true };

/** Who does what with what and for whom, and the picture that is to show it. */
interface Scene extends Deed {
  telling: Telling;
  subject: Brief["subject"];
  had: readonly (ThingName | undefined)[];
}

const winged = /[🐦🦋🐝🕊🦅🐉🐲🦆🦢🦜🦉🪲🐞🦇]/u;
const isFace = ({ kind, text }: Word) => kind === "body" && /^[脸额鼻嘴]/.test(text);

/** What a film can't show though all is there, by how an act is called. */
const undone: readonly [act: RegExp, isMissed: (scene: Scene) => unknown][] = [
  // Who has no wings doesn't fly; birds that are far away are no figure.
  [
    /^飞(?:[上来到过向越进起]|$)/,
    ({ who }) => isAlive(who) && !who?.draws.weather && !winged.test(who?.draws.thing ?? ""),
  ],
  // An open hand gives nothing.
  [
    /./,
    ({ act, subject, had, what }) =>
      subject.kind === "person" &&
      !(subject.hugs || isAlive(what) || had.some(Boolean)) &&
      (/^(?:[端捧]|接[住过到])/.test(act.text) ||
        (act.draws.pose === "give" && subject.pose === "give")),
  ],
  // A cat that is painted would sit there, and a hen that is run after be in somebody's hands.
  [/^画/, ({ what }) => what?.kind === "animal"],
  [
    /^追/,
    ({ who, what, had }) =>
      what?.kind === "animal" && (!who || (had[0] && had[0] === what.draws.thing)),
  ],
  // What a cart is full of has to be on it.
  [/^[装堆摆放]满/, ({ what, had }) => what?.draws.thing && !had.includes(what.draws.thing)],
  // Cake on somebody's face would stand on a table before them.
  [
    /^[抹涂贴糊画]/,
    ({ act, what, telling }) =>
      what?.draws.thing && telling.words.some((word) => isFace(word) && word.at > act.at),
  ],
  // "车上坐着老伴" tells of somebody whom no dictionary knows.
  [/^[坐站躺趴]着/, ({ what }) => what && !what.kind],
  // What somebody puts on others would be on themselves, and so would be what they wash.
  [
    /^[穿戴披围系盖洗擦敷]/,
    ({ whom, act, subject }) =>
      whom &&
      subject.kind === "person" &&
      (whom.kind !== "person" || !/^(?:rub|give|comb|treat|footbath|tie)$/.test(subject.pose)) &&
      !act.draws.thing,
  ],
  // Who is given a blanket has it, but nobody sees how a nappy is changed.
  [
    /^(?![买带留挑选用穿戴披围系])/,
    ({ whom, what, act, subject }) =>
      whom?.kind === "person" &&
      what?.draws.thing &&
      !(act.draws.pose || act.draws.thing) &&
      subject.kind === "person" &&
      !/^(?:rub|give)$/.test(subject.pose),
  ],
];

function undoneIn({ telling }: Beat, { subject }: Brief): Missing | undefined {
  const { holds, also, near, laid = [] } = subject.kind === "person" ? subject : {};
  const had = subject.kind === "thing" ? [subject.thing] : [holds, also, near, ...laid];
  const deed = telling.deeds.find((one) =>
    undone.some(
      ([name, isMissed]) => name.test(one.act.text) && isMissed({ ...one, telling, subject, had }),
    ),
  );
  return lacking(deed?.act, deed?.what?.text);
}

/** Carrots don't run, teeth don't leave, and who "轻轨" is stands in no dictionary. */
function lifeless({ telling }: Beat): Missing | undefined {
  const one = stepsIn(telling).find(({ own, phrases, text }) => {
    const { kind = "", draws } = own?.word ?? { kind: "thing", draws: {} };
    const isThing =
      /^(?:thing|food|plant|body)$/.test(kind) && !isVehicle(draws.thing ?? "perfume");
    if (!own || isSomeone(own) || !isThing) return false;
    const acts = phrases.flatMap(({ word }) => (word?.kind === "act" ? word : []));
    const isGone = own.sign === "身" && /离家|出走|逃[走跑]|回[来家]/.test(text);
    const isDoing = ({ draws, text: act }: Word) =>
      own.word ? bodily.test(draws.pose ?? "") : act.length > 1;
    return isGone || acts.some(isDoing);
  });
  if (!one?.own) return undefined;
  const at = one.own.word?.at ?? one.own.at;
  return { name: telling.text.slice(at).split(/[，。；！？]/)[0] ?? "", at, kind: "thing" };
}

/** Whoever only does what no picture shows would stand there: "全家人都迟到". */
function idle({ telling }: Beat): Missing | undefined {
  const phrases = phrasesOf(telling);
  const signs = signsOf(phrases);
  // What is done to somebody stands in no dictionary: "给宝宝换尿布".
  const unread = /(?<=给[人兽])物(?=句|$)/.exec(signs);
  const what = unread && telling.deeds.length === 0 ? phrases[unread.index] : undefined;
  if (what) return { name: what.text, at: what.at, kind: "thing" };
  const deed = phrases.find(({ sign }) => sign === "虚");
  // What goes on is seen: "在晒太阳".
  if (
    !deed ||
    /[在着没不]/.test(telling.text) ||
    !/人/.test(signs) ||
    /[动静坐带见感兽物天地]/.test(signs)
  )
    return undefined;
  // Beside what else happens one takes it as told, but not what is done to others.
  const kind = /虚[^虚]*人/.test(signs) ? "act" : "feeling";
  return { name: deed.text, at: deed.at, kind, isSide: true };
}

/** A place that is named, where the picture shows none that is. */
function misplaced({ telling }: Beat, { setting, room, land = [] }: Brief): Missing | undefined {
  const places = seenIn(telling).filter(({ kind, draws }) => kind === "place" && draws.setting);
  const isThere = places.some(
    ({ draws }) =>
      (draws.setting === setting && (!draws.room || draws.room === room)) ||
      // In old times streets were those of an old town.
      (setting === "watertown" && /^(?:city|street)$/.test(draws.setting ?? "")) ||
      draws.land?.some((name) => land.includes(name)),
  );
  const [first] = places;
  return first && !isThere
    ? { name: first.text, at: first.at, kind: "place", isSide: true }
    : undefined;
}

/** What a photo shows needn't be drawn, nor worn: it stays beside whoever shows it. */
const withoutGoods = (telling: Telling): Telling => ({
  ...telling,
  words: telling.words.filter(
    ({ kind, part, text }) =>
      !/^[背戴穿挎系]/.test(text) && (!goods.has(kind) || (!kind && part === "where")),
  ),
});
const goods = new Set<Kind | undefined>(["thing", "food", "plant", "clothing", undefined]);

/** Glasses that break would stay on somebody's nose, and what was stolen would still stand there. */
function unbroken({ telling }: Beat): Missing | undefined {
  const { deeds, words, text } = telling;
  const gone = words.find(
    ({ draws, at, text: name }) =>
      draws.thing && /^(?:被[偷抢]|不见|没了|丢了)/.test(text.slice(at + name.length)),
  );
  return gone || isLost(telling) ? lacking(gone ?? deeds.at(-1)?.act) : undefined;
}

/** What is only mentioned, and nobody would look for: "皮里", "弹完拍手", "不敢下水", "公鸡打鸣". */
function withoutAsides(telling: Telling): Telling {
  const { text, head, deeds, words } = telling;
  const isAside = (word: Word) => {
    const { kind = "", at, by, draws } = word;
    const isDeed = /^(?:act|feat)$/.test(kind);
    const isDoing = deeds.some(({ who, what }) => who === word || what === word);
    if (!isDeed) return !kind && (word.text.length < 2 || (word !== head && !isDoing));
    const isUndone = /(?:不[敢肯想愿会再]?意?|没有?|别|舍不得)$/.test(text.slice(0, at));
    // Of "窗边看书的女孩" she is told, and of "着火的楼" the fire.
    const isOld = by !== undefined && by.at > at && Object.keys(draws).length > 0;
    const isSound = by?.kind === "animal" && Object.keys(draws).length === 0 && kind === "act";
    return isUndone || isOld || isSound || /[完得]$/.test(word.text);
  };
  return { ...telling, words: words.filter((word) => !isAside(word)) };
}

/** Whoever is in a boat can't jump for joy; who has peppers dries them, and who has a fire extinguisher uses it. */
function isTold({ kind, at }: Missing, { words }: Telling, { subject }: Brief): boolean {
  if (subject.kind !== "person" || kind !== "act") return false;
  const { pose, holds, also, near, laid = [] } = subject;
  const had = [holds, also, ...laid];
  return (
    /^(?:row|ride|drive)$/.test(pose) ||
    words.some((word) => {
      const { thing } = word.what?.draws ?? {};
      // Whoever comes with a bicycle gives that away.
      const isGiven = word.draws.pose === "give" && !word.what && (near ?? holds) !== undefined;
      // "倒进杯子" tells of what is poured.
      const isUsed = thing !== undefined && had.includes(thing) && !/进$/.test(word.text);
      return word.at === at && (isGiven || isUsed);
    })
  );
}

/** "围了一圈人" tells of more than one sees, and whoever tells the story stands in no picture of it: "我在旁边学". */
function unseenIn({ telling: { text, words }, line }: Beat, { subject }: Brief) {
  const crowd = words.find(({ at }) => /[一两好]?[圈群堆多]$/.test(text.slice(0, at)));
  if (crowd?.text === "人" && peopleOn(subject).length < 3)
    return { name: `一圈人`, at: crowd.at, kind: "person" } as const;
  const self = text.search(/(?<=^|[，。！？；])我(?![们的和跟])/);
  const isOther = words.some(({ kind, at }) => kind === "person" && at === self + 1);
  return line || self < 0 || isOther
    ? undefined
    : ({ name: "我", at: self, kind: "person" } as const);
}

const checks = [idle, misplaced, unbroken];
/** What a photo shows is not in anybody's hands. */
const handling = [lifeless, undoneIn, unseenIn];

/** What each picture of a film would lack. Where a photo shows what is sold, only those of people are its own. */
function lacksOf(script: string, isPhotographed: boolean): Missing[][] {
  const { scene, whole, shots } = readScreenplay(script);
  const pictureOf = createCast({ seed: 1, script }, whole);
  const asked = isPhotographed ? checks : [...checks, ...handling];
  return beatsOf(scene, shots).map((beat) => {
    const brief = pictureOf(beat);
    if (isPhotographed && (beat.roles.length === 0 || isSpoken(beat))) return [];
    // What falls or flies has a picture of its own.
    if (fateIn(beat.telling) ?? isFalling(beat.telling)) return [];
    const telling = isPhotographed ? withoutGoods(beat.telling) : withoutAsides(beat.telling);
    const first = undrawable(telling, brief);
    const others = first ? missingIn(telling, brief).map((word) => asMissing(word, telling)) : [];
    const drawn = [first, ...others].filter(
      (one) => one !== undefined && !isTold(one, telling, brief),
    );
    return [...drawn, ...asked.map((check) => check(beat, brief))].flatMap((one) => one ?? []);
  });
}

/** Whoever looks for these sees at once that they are missing. */
const bodies = /^(?:person|animal|food|thing)$/;
/** Of a short story each step counts; a long one may lack a gesture. */
const steps = /^(?:act|feat)$/;
const SHORT = 6;

/** What a film would lack of its script, all of it by name; a few of many pictures may lack what is only done there. */
export function unplayable(script: string, isPhotographed = false): Missing | undefined {
  const missing = lacksOf(script, isPhotographed);
  // "下班高峰，" shows nothing by itself, and needn't where something else does.
  const isNothing = missing.every(([one]) => one);
  const lacks = missing.flat().filter(({ kind }) => isNothing || kind !== "idea");
  const isShort = missing.length <= SHORT;
  const needed = lacks.filter(
    ({ kind = "", isSide }) => !isSide || bodies.test(kind) || (isShort && steps.test(kind)),
  );
  const isMuch = missing.filter(([one]) => one && lacks.includes(one)).length * 2 >= missing.length;
  const [first] = needed.length > 0 ? needed : isMuch ? lacks : [];
  const names = new Set([first, ...lacks].flatMap((one) => one?.name ?? []));
  return first && { ...first, name: asTold([...names].join("」「"), script) };
}

/** How many of those on the photos have a part in a script. */
export function partsFor(sexes: readonly Star["sex"][], script: string): number {
  const stars = sexes.map(
    (sex): Star => ({
      looks: { build: {} },
      ...(!namesPictures(script) && { sex }),
    }),
  );
  const { scene, whole, shots } = readScreenplay(script);
  const pictureOf = createCast({ seed: 1, script }, whole, undefined, stars);
  const seen = beatsOf(scene, shots).flatMap((beat) => peopleOn(pictureOf(beat).subject));
  return stars.filter(({ looks }) => seen.some(({ build }) => build === looks.build)).length;
}
