import type { Brief } from "../../picture/brief";
import { asMissing, type Missing, missingIn, undrawable } from "../../picture/canDraw";
import { peopleOn } from "../../picture/subject";
import { isVehicle } from "../../things/things";
import { cut } from "../../words/cut";
import type { Kind } from "../../words/meanings";
import type { Telling, Word } from "../../words/readWish";
import { seenIn } from "../../words/seen";
import { meaningOf } from "../../words/vocabulary";
import { fateIn, isFalling, isLost } from "../fates";
import { type Beat, beatsOf, isSpoken } from "./beats";
import { createCast } from "./cast";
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

const winged = /[🐦🦋🐝🕊🦅🐉🐲🦆🦢🦜🦉🪲🐞🦇]/u;

/** Who has no wings doesn't fly. */
function unwinged({ telling: { words } }: Beat): Missing | undefined {
  const isGrounded = ({ kind, part, draws: { thing, weather } }: Word) =>
    part === "subject" &&
    /person|animal/.test(kind ?? "") &&
    // Birds that are far away are no figure.
    weather === undefined &&
    !winged.test(thing ?? "");
  const flight = words.find(
    (word) =>
      /^飞(?:[上来到过向越进起]|$)/.test(word.text) &&
      words.findLast((one) => one.at < word.at && isGrounded(one)),
  );
  return lacking(flight);
}

/** Carrots don't run, and teeth don't leave: one would only see them lie there. */
function lifeless({ telling: { text, words, deeds } }: Beat): Missing | undefined {
  const clauseAt = (at: number) => text.slice(at).split(/[，。；！？\n]/)[0] ?? "";
  const acting = deeds.find(
    ({ who, act: { draws } }) =>
      /^(?:thing|food|plant)$/.test(who?.kind ?? "") &&
      bodily.test(draws.pose ?? "") &&
      !(draws.play === "stride" && isVehicle(who?.draws.thing ?? "car")) &&
      // "女人看着文件，低下头" is about her.
      !words.some(({ kind, at }) => kind === "person" && at < who!.at),
  )?.who;
  const isGone = ({ kind, part, at }: Word) =>
    kind === "body" && part === "subject" && leaving.test(clauseAt(at));
  const one = acting ?? words.find(isGone);
  return one && { name: clauseAt(one.at), at: one.at, kind: "thing" };
}
const bodily = /^(?:run|walk|chat|embrace|kiss|sing|lowered|leap|clap|wave|speak|write|kick)$/;
const leaving = /离家|出走|逃[走跑]|回[来家]/;

/** Whoever only does what no picture shows would stand there: "全家人都迟到". What goes on is seen: "在晒太阳". */
function idle({ telling: { text, words, deeds } }: Beat): Missing | undefined {
  // "他是将军" is told by what he wears.
  const isSeen = ({ kind = "idea", at, draws, isDenied }: Word) =>
    !isDenied &&
    (!/person|idea|hour|body/.test(kind) || (draws.costume && text.slice(0, at).includes("是"))) &&
    !draws.isPlain &&
    Object.keys(draws).length > 0;
  const deed = deeds.findLast(({ who }) => who?.kind === "person");
  if (!deed || /[在着没不]/.test(text) || words.some(isSeen)) return undefined;
  // Beside what else happens one takes it as told, but not what is done to others.
  const name = deed.act.text + (deed.what?.text ?? "");
  const kind = deed.what?.kind === "person" && !/^[成当变]/.test(deed.act.text) ? "act" : "feeling";
  return { name, at: deed.act.at, kind, isSide: true };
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

const isUndrawn = ({ text, draws }: Word) =>
  Object.keys(draws).length === 0 && meaningOf(text) !== undefined;

/** Glasses that break would stay on somebody's nose. */
function unbroken({ telling }: Beat): Missing | undefined {
  const { deeds, words, text } = telling;
  // What was stolen would still stand there.
  const gone = words.find(
    ({ draws, at, text: name }) =>
      draws.thing && /^(?:被[偷抢]|不见|没了|丢了)/.test(text.slice(at + name.length)),
  );
  return gone || isLost(telling) ? lacking(gone ?? deeds.at(-1)?.act) : undefined;
}

/** What is only mentioned, and nobody would look for: "休息时", "弹完拍手", "窗边看书的女孩", "公鸡打鸣". */
function withoutAsides(telling: Telling): Telling {
  const { text, head, deeds, words } = telling;
  // "聊到开心处" and "辣得" name nothing.
  const isParticle = ({ kind, text }: Word) => /.得$/.test(text) || (!kind && /^.$/u.test(text));
  // "不敢下水" and "没有骂他" tell what nobody does.
  const isUndone = ({ kind, at }: Word) =>
    /^(?:act|feat)$/.test(kind ?? "") &&
    /(?:不[敢肯想愿会再]?意?|没有?|别|舍不得)$/.test(text.slice(0, at));
  const isAside = (word: Word) =>
    isParticle(word) ||
    isUndone(word) ||
    (/^(?:act|feat)$/.test(word.kind ?? "")
      ? word.text.endsWith("完") ||
        (word.by !== undefined &&
          // "着火的楼" is told, and nobody draws the fire.
          ((word.by.at > word.at && !isUndrawn(word)) ||
            (word.kind === "act" &&
              word.by.kind === "animal" &&
              Object.keys(word.draws).length === 0)))
      : !word.kind &&
        word !== head &&
        deeds.every(({ who, what }) => who !== word && what !== word));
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
      return word.at === at && (isGiven || (thing !== undefined && had.includes(thing)));
    })
  );
}

/** Whoever does something and stands in no dictionary as anyone: "轻轨穿过楼房". */
function unread({ telling: { text, words, deeds } }: Beat): Missing | undefined {
  const pieces = cut(text);
  const doer = pieces.find(({ meaning, tag }, index) => {
    const next = pieces[index + 1];
    const isDone = next?.meaning?.kind === "act" && next.text.length > 1;
    return !meaning && /^[bj]/.test(tag) && isDone;
  });
  // "给小男孩剃头" is about what is done to him, whatever dictionaries take it for.
  const whom = words.find(({ kind, part }) => kind === "person" && part === "for");
  const undone =
    whom && deeds.length === 0
      ? pieces.find((one) => one.at > whom.at && !one.meaning && /^[nv]/.test(one.tag))
      : undefined;
  // "车上坐着老伴"
  const seated = deeds.find(
    ({ act, what }) => what && !what.kind && /^[坐站躺趴]着/.test(act.text),
  );
  const one = doer ?? undone ?? seated?.what;
  return one && { name: one.text, at: one.at, kind: "thing" };
}

/** "围了一圈人" tells of more than one sees. */
function deserted({ telling: { text, words } }: Beat, { subject }: Brief): Missing | undefined {
  const crowd = words.find(
    ({ text: name, at }) => name === "人" && /[一两好]?[圈群堆多]$/.test(text.slice(0, at)),
  );
  return crowd && peopleOn(subject).length < 3
    ? { name: `${text.slice(Math.max(0, crowd.at - 2), crowd.at)}人`, at: crowd.at, kind: "person" }
    : undefined;
}

/** An open hand gives nothing. */
function emptyHanded({ telling: { deeds, words } }: Beat, { subject }: Brief) {
  if (subject.kind !== "person" || subject.holds || subject.hugs) return undefined;
  const given = deeds.find(
    ({ act: { text, draws } }) =>
      /^(?:[端捧]|接[住过到])/.test(text) || (draws.pose === "give" && subject.pose === "give"),
  );
  const gift = words.find(({ kind, part }) => !kind && part === "object");
  return lacking(given && (gift ?? given.act));
}

/** Whoever tells the story stands in no picture of it: "我在旁边学". */
function narrated({ text, line }: Beat): Missing | undefined {
  const pieces = cut(text);
  // "我婆婆开了小卖部" is about her.
  const self = pieces.find(({ text: sign }, index) => {
    const [before, next] = [pieces[index - 1], pieces[index + 1]];
    const isFirst = !before || /^[，。！？；]$/.test(before.text);
    return sign === "我" && isFirst && next?.meaning?.kind !== "person" && next?.text !== "的";
  });
  return line || !self ? undefined : { name: "我", at: self.at, kind: "person" };
}

/** What people do to their own body would not be done to another: "给妈妈洗脚". */
const own = /^(?:soak|dab|lips|cover)$/;

/** A cat that is painted would sit there, and a hen that is run after be in somebody's hands. */
function confused({ telling: { deeds } }: Beat, { subject }: Brief): Missing | undefined {
  const deed = deeds.find(
    ({ who, act: { text, draws }, what }) =>
      what?.kind === "animal" &&
      (draws.pose === "paint" ||
        (text.startsWith("追") &&
          (!who || ("holds" in subject && subject.holds === what.draws.thing)))),
  );
  return lacking(deed?.act, deed?.what?.text);
}

/** What a cart is full of has to be on it, and who dresses a doll would only hold it. */
function unfilled({ telling: { deeds, words } }: Beat, { subject }: Brief): Missing | undefined {
  const { holds, also, laid = [], near } = subject.kind === "person" ? subject : {};
  const had = subject.kind === "thing" ? [subject.thing] : [holds, also, near, ...laid];
  const doll = words.find(({ kind, part }) => kind === "thing" && part === "for");
  const deed = deeds.find(
    ({ act: { text, at }, what }) =>
      (/^[装堆摆放]满/.test(text) && what?.draws.thing && !had.includes(what.draws.thing)) ||
      (doll && at > doll.at && /^[穿戴披围]/.test(text)),
  );
  return lacking(deed?.act, deed?.what?.text);
}

/** Who is covered with a blanket, or has something carried for them, would only stand beside it. */
function unserved({ telling: { deeds } }: Beat, { subject }: Brief) {
  if (subject.kind !== "person" || subject.person.species) return undefined;
  const deed = deeds.find(({ who, act: { draws, text }, what, whom }) => {
    if (!whom || who?.kind === "animal") return false;
    // A scarf for a snowman would be around her own neck.
    if (whom.kind === "animal") return /^[戴穿披围系]/.test(text);
    if (draws.pose === subject.pose && own.test(subject.pose)) return true;
    // "怎么用灭火器" is shown by whoever has it, and "分苹果" hands them over.
    const isGiven = !draws.isPlain || /^[买带留挑选]/.test(text);
    const isSeen =
      text.startsWith("用") ||
      (subject.pose === "rub" && /^[戴穿披围系]/.test(text)) ||
      (subject.pose === "give" && isGiven);
    return what?.draws.thing && !draws.pose && !draws.thing && !isSeen;
  });
  return lacking(deed?.act, deed?.what?.text);
}

/** Cake on somebody's face would stand on a table before them. */
function unsmeared({ telling: { deeds, words, text } }: Beat): Missing | undefined {
  const face = words.find(
    ({ kind, text: part, at }) =>
      kind === "body" && /^[脸额鼻嘴]/.test(part) && /^.*?[上里]/.test(text.slice(at, at + 4)),
  );
  const deed = deeds.findLast(
    ({ act, what }) =>
      face && act.at < face.at && what?.draws.thing && /^[抹涂贴糊画]/.test(act.text),
  );
  return deed && face && lacking(deed.act, `在${face.text}上`);
}

const checks = [unwinged, lifeless, idle, misplaced, unread, unbroken, deserted];
/** What a photo shows is not in anybody's hands. */
const handling = [emptyHanded, unserved, unsmeared, confused, unfilled, narrated];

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
  return first && { ...first, name: [...names].join("」「") };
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
