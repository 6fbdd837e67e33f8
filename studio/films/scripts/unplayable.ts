import type { Brief } from "../../picture/brief";
import { type Missing, undrawable } from "../../picture/canDraw";
import { peopleOn } from "../../picture/subject";
import { isOnWheels, isVehicle } from "../../things/things";
import { cut } from "../../words/cut";
import type { Kind } from "../../words/meanings";
import type { Telling, Word } from "../../words/readWish";
import { seenIn } from "../../words/seen";
import { type Beat, beatsOf, isSpoken } from "./beats";
import { createCast, skyIn } from "./cast";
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
const enough = 10;

/** The longest film that a script fills; photos can be looked at as long as their owner likes. */
export function secondsToFill(script: string, hasPhotos = false): number {
  const { scene, shots } = readScreenplay(script);
  return beatsOf(scene, shots).reduce((sum, { line }) => {
    const signs = line?.words.replace(/[^\p{L}\p{N}]/gu, "").length;
    const silent = hasPhotos ? Number.POSITIVE_INFINITY : enough;
    return sum + (signs ? 2 * (signs / slow + breath) : silent);
  }, 0);
}

/** An act that nobody would see, with what it is done to. */
const lacking = (act: Word | undefined, what = ""): Missing | undefined =>
  act && { name: act.text + what, at: act.at, kind: act.kind ?? "thing", isSide: true };

/** Someone who is told of, but has no room on the picture. */
function absent(beat: Beat, { subject }: Brief): Missing | undefined {
  if (isSpoken(beat)) return undefined;
  const roles = beat.roles.filter(({ word: { draws } }) => draws.people || draws.animal);
  const { name, word } = roles[1] ?? roles[0] ?? {};
  return word && countOn(subject) < roles.length
    ? { name: name ?? "", at: word.at, kind: "person", isSide: true }
    : undefined;
}

/** How many people and animals a picture shows. */
function countOn(subject: Brief["subject"]): number {
  const { friends = [] } = "friends" in subject ? subject : {};
  if (subject.kind !== "person") return subject.kind === "animal" ? 1 + friends.length : 0;
  const { beside = [], baby, pet } = subject;
  return 1 + beside.length + friends.length + [baby, pet].filter(Boolean).length;
}

/** How animals can be seen that don't do as people do. */
const easy =
  /^(?:show|walk|run|rest|aside|away|glance|upward|lowered|think|wave|sit|squat|lie|sleep|leap|bite|hug|carry|dance)$/;

const winged = /[🐦🦋🐝🕊🦅🐉🐲🦆🦢🦜🦉🪲🐞🦇]/u;

/** What animals do to things with their mouth and eyes. */
const grasped = /^[叼咬追扑捉抓吃喝舔闻看盯守玩]/;

/** What no film shows, whatever its picture: flights without wings, patterns on goods, and scarves on people. */
function impossible({ telling }: Beat, { subject }: Brief): Missing | undefined {
  const { text, words, deeds, head } = telling;
  const isGrounded = ({ kind, part, draws: { thing, weather } }: Word) =>
    part === "subject" &&
    (/person|animal/.test(kind ?? "") || (thing !== undefined && isOnWheels(thing))) &&
    // Birds that are far away are no figure.
    weather === undefined &&
    !winged.test(thing ?? "");
  const flight = words.find(
    (word) =>
      /^飞(?:[上来到过向越进起]|$)/.test(word.text) &&
      words.findLast((one) => one.at < word.at && isGrounded(one)),
  );
  // Hedgehogs and whales have no hands.
  const isHandless = ({ who, act: { draws } }: Telling["deeds"][number]) =>
    who?.draws.thing?.startsWith("beast") && draws.pose && !easy.test(draws.pose);
  const act = flight ?? deeds.find(isHandless)?.act;
  const scarf = subject.kind === "person" && head?.draws.outfit ? head : undefined;
  const isPattern = (word: Word) =>
    /^的?(?:图案|印花|花纹)/.test(text.slice(word.at + word.text.length));
  const lack = act ?? words.find(isPattern) ?? scarf;
  return lack && { name: lack.text, at: lack.at, kind: act ? "act" : "thing", isSide: true };
}

/** How a plant or the hour changes takes longer than any film. */
function grown({ telling: { deeds, text, words } }: Beat): Missing | undefined {
  const hours = words.filter(({ kind }) => kind === "hour");
  if (hours.length > 1 && /变[成为]/.test(text)) return lacking(hours.at(-1));
  const deed = deeds.find(
    ({ who, act }) =>
      who?.kind === "plant" &&
      (/^(?:长[大高出]|生长|发芽|枯萎|凋谢|结果)/.test(act.text) ||
        (/^(?:绽放|盛开|开花|开放)/.test(act.text) && /[慢缓渐]/.test(text))),
  );
  return lacking(deed?.act);
}

/** Nobody sees a cat leap off a sofa that it stays on, nor a squirrel that hands something over. */
function unmoved({ telling }: Beat, { subject }: Brief): Missing | undefined {
  if (!/^(?:animal|thing)$/.test(subject.kind)) return undefined;
  const isGoing = subject.kind === "thing" || ("runs" in subject && subject.runs);
  const deed = telling.deeds.find(({ who, what, act: { at, draws, text } }) => {
    // A flask by itself pours nothing, and chopsticks take nothing.
    if (who?.kind !== "animal") {
      const isUsed = who?.draws.thing && what?.draws.thing && draws.pose;
      return subject.kind === "thing" && (text.startsWith("倒") || isUsed);
    }
    // "跑得飞快" tells how they run.
    const isUnknown = Object.keys(draws).length === 0 && telling.text[at - 1] !== "得";
    if (draws.pose === "swim") return !("swims" in subject && subject.swims);
    return (
      !easy.test(draws.pose ?? "rest") ||
      (draws.pose === "leap" && !isGoing) ||
      (draws.sleeps && isGoing) ||
      /滚$|^扑[上向过]/.test(text) ||
      (isUnknown && !grasped.test(text))
    );
  });
  return lacking(deed?.act);
}

/** What is done is looked for clause by clause, and so is whom or what it is about: neither may be missing. */
function undone({ telling }: Beat, brief: Brief): Missing | undefined {
  const clauseOf = ({ at }: Word) => telling.text.slice(0, at).split(/[，。；！？]/).length;
  const acts = telling.deeds.map(({ act }) => act);
  const clauses = new Set([...acts, ...(telling.head ? [telling.head] : [])].map(clauseOf));
  for (const clause of clauses) {
    const words = telling.words.filter((word) => clauseOf(word) === clause);
    const missing = undrawable({ ...telling, head: undefined, words }, brief);
    if (/^(?:act|feat|clothing)$/.test(missing?.kind ?? "") && missing?.name !== "做")
      return missing;
  }
  return undefined;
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
  return first && !isThere ? { name: first.text, at: first.at, kind: "place" } : undefined;
}

/** The door that somebody knocks at is that of a town house, and not of the hut that they came to. */
function elsewhere({ telling: { deeds } }: Beat, _: Brief, before?: Brief): Missing | undefined {
  const isNear = !before || /^(?:doorway|room|street|city)$/.test(before.setting);
  return isNear ? undefined : lacking(deeds.find(({ act }) => act.draws.pose === "knock")?.act);
}

/** Nobody knows how it looks there: "在卡帕多奇亚". */
function unknown({ telling: { words, text } }: Beat): Missing | undefined {
  const index = words.findIndex(({ kind, part }) => !kind && part === "where");
  const place = words[index];
  if (!place || words.some(({ kind }) => kind === "place")) return undefined;
  const name = text.slice(place.at, words[index + 1]?.at).replace(/[里中内上的，。].*$/, "");
  return { name, at: place.at, kind: "place" };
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

/** Whoever does something and stands in no dictionary as anyone: "轻轨穿过楼房". */
function unread({ telling: { text } }: Beat): Missing | undefined {
  const pieces = cut(text);
  const doer = pieces.find(({ meaning, tag }, index) => {
    const next = pieces[index + 1];
    const isDone = next?.meaning?.kind === "act" && next.text.length > 1;
    return !meaning && /^[bj]/.test(tag) && isDone;
  });
  return doer && { name: doer.text, at: doer.at, kind: "thing" };
}

/** Mountains in snow have no blue sky, nor has rain: "天空很蓝". */
function clouded({ telling }: Beat, { setting, weather, mood }: Brief): Missing | undefined {
  const sky = skyIn(telling);
  const isBlue = sky && /蓝/.test(sky.text);
  const isClear = setting !== "snow" && !/rain|snow/.test(weather ?? "") && mood === "day";
  if (!sky?.of || isBlue === isClear) return undefined;
  const at = Math.min(sky.at, sky.of.at);
  const end = Math.max(sky.at + sky.text.length, sky.of.at + sky.of.text.length);
  return { name: telling.text.slice(at, end), at, kind: "thing", isSide: true };
}

/** What lies in a dish or a box would stand beside it. */
function outside({ telling: { text, words } }: Beat, { subject }: Brief): Missing | undefined {
  const vessel = words.find(
    ({ part, draws, at, text: name }) =>
      part === "where" && draws.thing && /^[里中内]/.test(text.slice(at + name.length)),
  );
  return subject.kind === "thing" && vessel
    ? { name: vessel.text, at: vessel.at, kind: "thing" }
    : undefined;
}

/** Nobody sees what is thrown leave a hand, what is put somewhere lie there, a cart roll, nor an open hand give anything. */
function unhanded({ telling: { deeds, words, text } }: Beat, { subject }: Brief) {
  if (subject.kind !== "person") return undefined;
  const moved = deeds.find(({ act: { at, text: act, draws } }) => {
    const isThrown = /^[扔抛丢]/.test(act) && draws.pose === "raise";
    const isPushed = act.startsWith("推") && subject.pose === "push";
    const isBare = /^[端捧]/.test(act) && !subject.holds && !subject.hugs;
    return isThrown || isPushed || isBare || (putting.test(text.slice(at)) && !draws.thing);
  });
  const given = deeds.find(({ act }) => act.draws.pose === "give");
  const isMeeting = words.filter(({ kind }) => kind === "person").length > 1;
  const isEmpty =
    given && subject.pose === "give" && !(subject.holds && (subject.beside || !isMeeting));
  const gift = words.find(({ kind, part }) => !kind && part === "object");
  return lacking(moved?.act ?? (isEmpty ? (gift ?? given.act) : undefined));
}
const putting = /^[放装塞插搬摆送]了?[到进入上]/;

/** Curtains hang as they did, and wheat stands there; whoever looks at it changes nothing. */
const isLeft = ({ text }: Word, { kind }: Word) =>
  kind === "thing" || (kind === "plant" && !/^[看望赏观闻]/.test(text));

/** What breaks or falls stays whole, a door shut, and what is a part of a room as it is: "开灯", "拉上窗帘". */
function unchanged({ telling: { deeds } }: Beat) {
  const isIdle = ({ draws: { pose, play, thing } }: Word) => !(pose ?? play ?? thing);
  const deed = deeds.find(
    ({ who, act, what }) =>
      /.[碎坏断破倒翻裂]$/.test(act.text) ||
      (act.draws.pose === "knock" && /[开关推]/.test(act.text)) ||
      (who?.kind === "person" &&
        (isIdle(act) || act.text.startsWith("爬")) &&
        what &&
        isIdle(what) &&
        isLeft(act, what)),
  );
  return lacking(deed?.act, deed?.what?.text);
}

/** Whoever tells the story stands in no picture of it: "我在旁边学". */
function narrated({ text, line }: Beat): Missing | undefined {
  const at = text.search(/(?<=^|[，。！？；])我(?![们的家国])/);
  return line || at < 0 ? undefined : { name: "我", at, kind: "person" };
}

/** What people do to their own body would not be done to another: "给妈妈洗脚". */
const own = /^(?:soak|dab|lips|cover)$/;

/** Who is covered with a blanket, or has something carried for them, would only stand beside it. */
function unserved({ telling: { deeds, words } }: Beat, { subject }: Brief) {
  if (subject.kind !== "person" || subject.person.species) return undefined;
  const isFor = (kind: Kind) => words.some((word) => word.kind === kind && word.part === "for");
  const deed = deeds.find(({ who, act: { draws, text }, what }) => {
    // A scarf for a snowman would be around her own neck.
    if (/^[戴穿披围系]/.test(text) && isFor("animal")) return true;
    if (isFor("person") && draws.pose === subject.pose && own.test(subject.pose)) return true;
    const isDone = isFor("person") && !draws.pose && !draws.thing;
    return what?.draws.thing && (isDone || (who?.kind === "animal" && !grasped.test(text)));
  });
  return lacking(deed?.act, deed?.what?.text);
}

/** Whoever licks a paw would have a bowl before them. */
function licked({ telling: { deeds, words } }: Beat) {
  const bodyAfter = ({ at, text }: Word) =>
    words.find((word) => word.kind === "body" && word.at === at + text.length);
  const deed = deeds.find(({ act }) => act.draws.pose === "bite" && bodyAfter(act));
  return deed && lacking(deed.act, bodyAfter(deed.act)?.text);
}

/** What happens to things by themselves isn't seen, but for how they stand there or drive. */
function happening({ telling: { deeds, text } }: Beat, { subject }: Brief) {
  const isState = ({ at, text: act }: Word) =>
    /^.*?[着在满]/.test(text.slice(at, at + act.length + 1));
  const isOf = ({ kind }: Word) => kind === "thing" || kind === "food";
  const canGo = ({ draws: { thing } }: Word) =>
    thing !== undefined && (isVehicle(thing) || thing.startsWith("beast"));
  const deed = deeds.find(({ who, act: { draws }, act }) => {
    const isNear = who && !/[，。；]/.test(text.slice(who.at, act.at));
    if (!who || !isOf(who) || !isNear) return false;
    // A balloon in somebody's hand doesn't fly away.
    if (subject.kind === "person") return who.draws.thing === subject.holds && draws.play;
    const isGone =
      draws.play === "stride" && !canGo(who) && !("isAfloat" in subject && subject.isAfloat);
    return isGone || (Object.keys(draws).length === 0 && !isState(act));
  });
  return subject.kind === "person" || subject.kind === "thing" ? lacking(deed?.act) : undefined;
}

const checks = [outside, impossible, unmoved, grown, absent, misplaced, unread, clouded];
/** What a photo shows is not in anybody's hands. */
const handling = [unhanded, unserved, licked, happening, unchanged, narrated, unknown, elsewhere];

/**
 * What a film would lack of its script, by the pictures that it would show. Where a photo shows what is sold, only
 * those of people are its own.
 */
export function unplayable(script: string, isPhotographed = false): Missing | undefined {
  const { scene, whole, shots } = readScreenplay(script);
  const pictureOf = createCast({ seed: 1, script }, whole);
  const asked = isPhotographed ? checks : [...checks, ...handling];
  let last: Brief | undefined;
  const missing = beatsOf(scene, shots).map((beat) => {
    const before = last;
    const brief = pictureOf(beat);
    last = brief;
    if (isPhotographed && (beat.roles.length === 0 || isSpoken(beat))) return undefined;
    const telling = isPhotographed ? withoutGoods(beat.telling) : beat.telling;
    const first = undrawable(telling, brief) ?? undone(beat, brief);
    return first ?? asked.map((check) => check(beat, brief, before)).find(Boolean);
  });
  // "下班高峰，" shows nothing by itself, and needn't where something else does.
  const isNothing = missing.every((one) => one !== undefined);
  return missing.find((one) => one && (isNothing || one.kind !== "idea"));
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
