import { readFileSync } from "node:fs";
import { join } from "node:path";
import { undrawable } from "../picture/canDraw";
import { isSeen } from "../picture/canDraw/isDone";
import { cut } from "../words/cut";
import { readWish, type Word } from "../words/readWish";
import { isDescribed, type Part, textsOf } from "./partsOf";
import { coloursIn, goodsIn, goodsOf, isMisleading, isPaper, withGoods } from "./posterGoods";
import { isHeading } from "./posterLists";

/** Things that stand for trades, for people's own feasts and for occasions, and the words that tell of them. */
const [trade = [], feast = [], occasion = []] = readFileSync(
  join(__dirname, "posterSigns.txt"),
  "utf8",
)
  .trim()
  .split("\n\n")
  .map((rows) =>
    rows.split("\n").map((row) => {
      const [shown = "", words = ""] = row.split(": ");
      return { shown, words: words.split(" ") };
    }),
  );
const signs = { trade, feast, occasion };

/** What everyone knows a trade or an occasion by. What is named last counts: "推拿馆搬家了" is about the move. */
function signOf(sort: keyof typeof signs, text: string) {
  // "出租车" tells of no "租车", but a "同学聚会" is a "聚会", and "写毛笔字" is "毛笔字".
  const places = cut(text).flatMap(({ at, text: word, meaning }) => [
    at,
    ...(meaning?.kind === "act" ? [at + 1] : []),
    ...(word.length > 3 ? [at + 2] : []),
  ]);
  const found = signs[sort].flatMap(({ shown, words }) =>
    words.flatMap((word) => {
      const at = places.findLast((place) => text.startsWith(word, place));
      return at === undefined ? [] : { shown, size: word.length, end: at + word.length };
    }),
  );
  return found.sort((one, other) => other.end - one.end || other.size - one.size)[0];
}

/** Tells that something is announced. */
const HORN = "红色喇叭";
/** Before what nobody is to do or to bring. */
const forbidding = /(?:禁止|严禁|[请切]勿|不[准许得要](?![的错]))(.+)/;
const notice = /通知|公告|大会$/;

/** Whether a text names what a poster could show, and not only when, or before what. */
const isShown = (text: string) =>
  !/背景|底$|色调/.test(text) &&
  readWish(withGoods(text)).words.some(
    (word) =>
      !word.isDenied &&
      !/colour|hour|season|weather|body/.test(word.kind ?? "") &&
      // Of "国画" one sees what is painted so.
      (word.kind !== "style" || word.draws.setting !== undefined) &&
      (isSeen(word) || word.draws.pose),
  );

/** Whether a word leaves room for a cake beside it. */
const isThing = (word: Word) => /thing|animal/.test(word.kind ?? "") || !isSeen(word);

/** A colour of nothing else is that of the ground: "背景用黑色", "粉色温柔风"; so is that of a "蓝色雪花背景". */
function asGround(text: string): string {
  const { words } = readWish(text);
  const colour = words.find(
    ({ kind, draws, isDenied }) => kind === "colour" && draws.tint !== undefined && !isDenied,
  );
  const others = words.filter(({ kind, text }) => kind !== "colour" && text !== "背景");
  const seen = others.filter(({ kind, draws }) => kind !== "feeling" && isDrawnBy(draws));
  const isPaper = /(?:背景|底)$/.test(text) && seen.every(({ kind }) => kind !== "place");
  if (!colour || (seen.length > 0 && !isPaper)) return text;
  return [`${colour.text}背景`, ...seen.map((word) => word.text)].join("，");
}
const isDrawnBy = ({ isPlain, ...draws }: Word["draws"]) => Object.keys(draws).length > 0;

/** What the painter was told to show; "几只" are as many as have room. */
export const seenOn = (parts: readonly Part[]) =>
  textsOf(parts, "seen")
    .map((text) => asGround(text.replace(/几[只个位]/g, "")))
    .join("，");

/** What a poster shows: what the painter was told, and otherwise the surest sign of what it is about. */
export function sceneWith(parts: readonly Part[]) {
  const seen = seenOn(parts);
  const isTold = textsOf(parts, "seen").some((text) => isShown(asGround(text)));
  const [title = ""] = textsOf(parts, "title");
  const [about = title] = textsOf(parts, "about");
  const [, deed = ""] = (!isTold && forbidding.exec(about)) || [];
  const banned = sightIn(deed) ?? readWish(deed).words.find(({ draws }) => draws.pose)?.text;
  const { name: subject, isNotice = false } = subjectOf(parts, about);
  const [gift = ""] = signOf("feast", about)?.shown.split("、") ?? [];
  const isGiven = gift !== "" && !seen.includes(gift) && readWish(seen).words.every(isThing);
  const told = isGiven ? `${seen}、${gift}` : seen;
  return {
    scene: isTold ? told : [banned ?? subject, seen].filter(Boolean).join("，"),
    otherwise: isTold ? subject : "",
    looks: textsOf(parts, "order").join("，"),
    isTold,
    /** What it announces can't be seen, or needn't be. */
    isNotice: isNotice && !isTold && !banned,
    /** Nobody is to do or to bring it. */
    isBanned: banned !== undefined,
  };
}

/** Things tell more surely than people at work what somebody offers, and whom they need. */
function subjectOf(parts: readonly Part[], about: string): { name: string; isNotice?: boolean } {
  if (forbidding.test(about) || about.includes("寻人启事")) return { name: HORN, isNotice: true };
  const head = textsOf(parts, "about", "title", "name").join("，");
  const isRule = notice.test(about) || isHeading(about);
  const sign = signOf("trade", head);
  // Who has a birthday may be called "小石头".
  const party = signOf("feast", head);
  const told = isRule ? textsOf(parts, "line", "note") : [about];
  const there = told.flatMap(thereIn)[0];
  // What is sold may be called after something else.
  const isUnknown = isMisleading(parts, about);
  const seen = isUnknown
    ? undefined
    : (soughtOn(parts, about) ?? (isRule ? there : undefined) ?? madeAt(sign, head));
  const own = seen ?? sign?.shown ?? there;
  const name = own ?? (isRule || party || isUnknown ? undefined : goodsOf(parts, about));
  if (name) return { name };
  const others = textsOf(parts, "offer", "line", "note").join("，");
  const around = party ?? signOf("occasion", head) ?? signOf("trade", others);
  const sight = isRule ? HORN : isUnknown ? undefined : sightIn(head);
  return {
    name: around?.shown ?? sight ?? (/招(?![牌待手财])/.test(about) ? HORN : ""),
    isNotice: true,
  };
}

/** What people are told to look out for: "院子里有狗", "当心蛇". */
const thereIn = (text: string) =>
  sightIn(/(?:有(?!限)|小心|当心|注意|必须|请)(.+)/.exec(text)?.[1] ?? "") ?? [];

/** What is made, or eaten where others work: in a "幼儿园包饺子活动" one sees no school bags. */
const madeAt = (sign: ReturnType<typeof signOf>, head: string) =>
  readWish(head.slice(sign?.end)).words.find(
    ({ kind, draws, text }) =>
      (sign && kind === "food") || (draws.pose === "craft" && text.length > 1),
  )?.text;

const animalIn = (text: string) => readWish(text).words.find(({ kind }) => kind === "animal")?.text;

/** Of what is lost, found or sold second-hand one sees the thing itself, and of a pet as much as can be drawn. */
function soughtOn(parts: readonly Part[], about: string): string | undefined {
  if (!isDescribed.test(about)) return undefined;
  const told = [...textsOf(parts, "line", "note", "offer"), about];
  // "只送爱猫的人" tells less of it than "奶牛猫".
  const [pet] = told
    .flatMap((text) => animalIn(text) ?? [])
    .sort((one, other) => other.length - one.length);
  if (!pet)
    return [about, ...told]
      .map(goodsIn)
      .find(({ length }) => length > 0)
      ?.at(-1);
  const name = pet.replace(/^小(?=.)/, "");
  const described = told.find((text) => /[毛色花]|只.+的/.test(text) && coloursIn(text).length > 0);
  const coat = described?.replace(/^.*[丢捡见了](?=.)/, "") ?? "";
  const worn = told.find((text) => /^(?:身上|脖子上)?[穿戴系]/.test(text)) ?? "";
  // "一只橘的两只黑白的": what is left out is the cat.
  const whole = coat.includes(name) ? coat : coat.replace(/的(?=.只|$)/g, name);
  const looks = whole.includes(name) ? whole : coat + name;
  const all = [looks + worn, looks, `${coloursIn(coat)[0]?.text}${name}`];
  return all.find((text) => !undrawable(readWish(text))) ?? pet;
}

/** The last that isn't a person: of those one would see anyone, and "老马卖羊" tells of sheep. */
const sightIn = (text: string) =>
  readWish(text).words.findLast(
    (word) =>
      /thing|animal|plant|place|occasion/.test(word.kind ?? "") &&
      !(word.draws.people || word.draws.costume || isPaper(word)) &&
      isSeen(word),
  )?.text;
