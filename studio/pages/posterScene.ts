import { readFileSync } from "node:fs";
import { join } from "node:path";
import { undrawable } from "../picture/canDraw";
import { isSeen } from "../picture/canDraw/isDone";
import { readWish, type Word } from "../words/readWish";
import { type Part, textsOf } from "./partsOf";
import { coloursIn, goodsOf, isMisleading, withGoods } from "./posterGoods";
import { isHeading } from "./posterLists";

/** Things that stand for trades and for occasions, and the words that tell of them; what comes first counts first. */
const [trade = [], occasion = []] = readFileSync(join(__dirname, "posterSigns.txt"), "utf8")
  .trim()
  .split("\n\n")
  .map((rows) => rows.split("\n").map((row) => row.split(": ")));
const signs = { trade, occasion };

/** What everyone knows a trade or an occasion by: of a "理发店" scissors, a dryer and a comb. */
const signOf = (sort: keyof typeof signs, text: string) =>
  signs[sort].find(([, words = ""]) => words.split(" ").some((word) => text.includes(word)))?.[0];

/** Tells that something is announced. */
const HORN = "红色喇叭";
/** What nobody is to do isn't shown. */
const forbidding = /^(?:禁止|严禁|请勿|不准)|寻人/;
const notice = /通知|公告|大会$/;
/** What a poster is itself. */
const form = /(?:邀请函|邀请信|请柬|请帖|贺卡|贺信)$/;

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
  const [told = title] = textsOf(parts, "about");
  const about = told.replace(form, "");
  const { name, isNotice = false } =
    isTold || !isMisleading(parts, about) ? subjectOf(parts, about) : { name: "" };
  // "生了五只小狗": as many as have room.
  const subject = name.replace(/(?:[五六七八九十]+|\d{2,}|[5-9])只/g, "");
  return {
    scene: isTold ? seen : [subject, seen].filter(Boolean).join("，"),
    otherwise: isTold ? subject : "",
    looks: textsOf(parts, "order").join("，"),
    isTold,
    /** What it announces can't be seen, or needn't be. */
    isNotice: isNotice && !isTold,
  };
}

/** Things tell more surely than people at work what somebody offers, and whom they need. */
function subjectOf(parts: readonly Part[], about: string): { name: string; isNotice?: boolean } {
  if (forbidding.test(about)) return { name: HORN, isNotice: true };
  const head = textsOf(parts, "about", "title", "name").join("，");
  const isRule = notice.test(about) || isHeading(about);
  const name =
    petOn(parts, about) ?? signOf("trade", head) ?? (isRule ? undefined : goodsOf(parts, about));
  if (name) return { name };
  const others = textsOf(parts, "offer", "line", "note").join("，");
  const around = signOf("occasion", head) ?? signOf("trade", others);
  const sight = isRule ? HORN : sightIn(head);
  return { name: around ?? sight ?? (/^[急诚]?招/.test(about) ? HORN : ""), isNotice: true };
}

const animalIn = (text: string) => readWish(text).words.find(({ kind }) => kind === "animal");

/** Who looks for a pet, or for people who take it, tells how it looks: one sees as much of that as can be drawn. */
function petOn(parts: readonly Part[], about: string): string | undefined {
  const isSought = /[寻找丢捡送养]/.test(about);
  const own = animalIn(withGoods(about))?.text;
  if (!own || !(isSought || /宠物|[猫狗犬]/.test(about))) return undefined;
  const told = textsOf(parts, "line", "note", "offer");
  const pet = told.map(animalIn).find((one) => one)?.text ?? own;
  // "宠物洗澡" is about those that have a price.
  if (!isSought) return withGoods(about).replace("宠物", pet);
  const name = pet.replace(/^小(?=.)/, "");
  const coat =
    told.find((text) => /[毛色花]|只.+的/.test(text) && coloursIn(text).length > 0) ?? "";
  const worn = told.find((text) => /^(?:身上|脖子上)?[穿戴系]/.test(text)) ?? "";
  // "一只橘的两只黑白的": what is left out is the cat.
  const whole = coat.includes(name) ? coat : coat.replace(/的(?=.只|$)/g, name);
  const looks = whole.includes(name) ? whole : coat + name;
  const all = [looks + worn, looks, `${coloursIn(coat)[0]?.text}${name}`];
  return all.find((text) => !undrawable(readWish(text))) ?? pet;
}

/** The first that isn't a person: of those one would see anyone. */
const sightIn = (text: string) =>
  readWish(text).words.find(
    (word) =>
      /thing|animal|plant|place|occasion/.test(word.kind ?? "") &&
      !(word.draws.people || word.draws.costume) &&
      isSeen(word),
  )?.text;
