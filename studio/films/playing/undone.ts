import type { Brief } from "../../picture/brief";
import type { Missing } from "../../picture/canDraw";
import { type Figure, peopleOn } from "../../picture/subject";
import { isVehicle } from "../../things/things";
import type { Deed, Word } from "../../words/readWish";
import { isAlive } from "../../words/roles";
import { seenIn } from "../../words/seen";
import { isLost } from "../fates";
import { handiworkIn } from "../handiwork/handiwork";
import { type Beat, lasting } from "../scripts/beats";
import { isPlaceName, isSomeone, phrasesOf, playedAs, signsOf, stepsIn } from "../scripts/clauses";
import { bodily } from "../scripts/context";
import { isWithin } from "./beginning";

/** An act that nobody would see, with what it is done to. */
const lacking = (act: Word | undefined, what = ""): Missing | undefined =>
  act && { name: act.text + what, at: act.at, kind: act.kind ?? "thing", isSide: true };

const winged = /[🐦🦋🐝🕊🦅🐉🐲🦆🦢🦜🦉🪲🐞🦇]/u;

/** What is shut or dark, and would stay so. */
const closed = /[🎁📦🧳👜🎒🗄🧰🍾]|^(?:fridge|bottle|oven|beehive|candle)$/u;
const dark = /[灯烛火香烟]/;

/** What would only be there while somebody takes it apart, folds, throws or fills it; and cars drive ahead. */
const changing = /^(?:[砌折摔扔丢掷滚剥拆撕掰]|夹(?!菜)|[开关]灯|吹[灭熄]|倒(?:[车进入满上]|$))/;

/** Whether a film can't show a deed, though all is there that it tells of. */
function isUndone({ act, who, what, whom }: Deed, { telling }: Beat, brief: Brief): boolean {
  const { subject } = brief;
  const { text, draws } = act;
  const thing = what?.draws.thing ?? "";
  const figure = subject.kind === "person" ? subject : undefined;
  // Who has no wings doesn't fly; birds that are far away are no figure.
  if (/^飞(?:[上来到过向越进起]|$)/.test(text))
    return isAlive(who) && !who?.draws.weather && !winged.test(who?.draws.thing ?? "");
  // An open hand gives nothing.
  const isGiving =
    /^(?:[端捧]|接[住过到])/.test(text) || (draws.pose === "give" && figure?.pose === "give");
  if (figure && isGiving && !figure.hugs && !isAlive(what) && !hasSomething(figure)) return true;
  // An animal that is painted would sit there, and a balloon is as large before.
  if (/^画/.test(text)) return what?.kind === "animal";
  if (/^吹/.test(text) && thing === "toy 🎈") return true;
  if (changing.test(text)) return !handiworkIn(telling, brief);
  if (/^点[了着燃亮]*$|^[打掀揭拧]开$/.test(text))
    return (
      (closed.test(thing) || dark.test(what?.text ?? "") || what?.kind === "animal") &&
      !handiworkIn(telling, brief)
    );
  // What is done at cars is done there, whatever it is meant for: "给气球打气".
  const taker = telling.words.find((word) => word.part === "for" && word.draws.thing);
  if (taker && isVehicle(draws.thing)) return taker.draws.thing !== draws.thing;
  if (/^[拍敲砸踢]/.test(text) && draws.isPlain)
    return /^了?[桌墙门]/.test(telling.text.slice(act.at + text.length));
  // What somebody puts on others would be on themselves, and so would be what they wash.
  if (!whom || !figure || draws.thing || !/^[穿戴披围系盖洗擦敷]/.test(text)) return false;
  return whom.kind !== "person" || !/^(?:rub|give|comb|treat|footbath|tie)$/.test(figure.pose);
}

const hasSomething = ({ holds, also, near, laid = [] }: Figure) =>
  [holds, also, near, ...laid].some(Boolean);

function undoneIn(beat: Beat, brief: Brief): Missing | undefined {
  const { subject } = brief;
  // Whoever is beside the first does it by how they are.
  const others = subject.kind === "person" ? (subject.acts ?? []) : [];
  const isTheirs = ({ act }: Deed) =>
    others.some(({ pose }) => pose === (act.draws.pose ?? playedAs(act.text)?.draws.pose));
  const deed = beat.telling.deeds.find((one) => !isTheirs(one) && isUndone(one, beat, brief));
  const { act, what } = deed ?? {};
  return lacking(act, act && what && what.at > act.at ? what.text : "");
}

/** Carrots don't run, teeth don't leave, and who "轻轨" is stands in no dictionary. */
function lifeless({ telling }: Beat): Missing | undefined {
  const one = stepsIn(telling).find(({ own, phrases, text }) => {
    const { kind = "", draws } = own?.word ?? { kind: "thing", draws: {} };
    const isThing = /^(?:thing|food|plant|body)$/.test(kind) && !isVehicle(draws.thing);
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
function misplaced(
  { telling, line }: Beat,
  { setting, room, land = [] }: Brief,
): Missing | undefined {
  // Whoever is called into a shop speaks there.
  if (line) return undefined;
  // Whoever does something at a table has one.
  const places = seenIn(telling).filter(
    ({ kind, text, draws }) => kind === "place" && draws.setting && !text.includes("桌"),
  );
  const isThere = places.some(
    ({ draws }) =>
      (isWithin(draws.setting, setting) && (!draws.room || draws.room === room)) ||
      draws.land?.some((name) => land.includes(name)),
  );
  const [first] = places;
  return first && !isThere
    ? { name: first.text, at: first.at, kind: "place", isSide: true }
    : undefined;
}

/** Glasses that break would stay on somebody's nose, and what was stolen would still stand there. */
function unbroken({ telling }: Beat): Missing | undefined {
  const { deeds, words, text } = telling;
  const gone = words.find(
    ({ draws, at, text: name }) =>
      draws.thing && /^(?:被[偷抢]|不见|没了|丢了)/.test(text.slice(at + name.length)),
  );
  return gone || isLost(telling) ? lacking(gone ?? deeds.at(-1)?.act) : undefined;
}

/** Whoever does something is no detail, whatever a cormorant is. One picture was asked for all of them. */
function unknownIn({ telling, scene }: Beat): Missing | undefined {
  if (scene) return undefined;
  const who = telling.deeds
    .map((deed) => deed.who)
    .find((one) => one && !one.kind && one.text.length > 1 && !isPlaceName(one));
  return who && { name: who.text, at: who.at, kind: "thing" };
}

/** "围了一圈人" tells of more than one sees, and whoever tells the story stands in no picture of it: "我在旁边学". */
function unseenIn({ telling: { text, words }, line }: Beat, { subject }: Brief) {
  const crowd = words.find(({ at }) => /[一两好]?[圈群堆多]$/.test(text.slice(0, at)));
  if (crowd?.text === "人" && peopleOn(subject).length < 3)
    return { name: `一圈人`, at: crowd.at, kind: "person" } as const;
  const after = words.filter(({ kind }) => lasting.has(kind)).map(({ text }) => text);
  const self = text.search(
    new RegExp(`(?<=(?:^|[，。！？；])(?:${["", ...after].join("|")}))我(?![们的和跟家])`),
  );
  const isOther = words.some(({ kind, at }) => kind === "person" && at === self + 1);
  const isSeen =
    subject.kind === "person" &&
    subject.called?.some((names) => names.some(({ text: name }) => name === "我"));
  return line || self < 0 || isOther || isSeen
    ? undefined
    : ({ name: "我", at: self, kind: "person" } as const);
}

export const checks = [idle, misplaced, unbroken];

/** What a photo shows is not in anybody's hands. */
export const handling = [lifeless, undoneIn, unknownIn, unseenIn];
