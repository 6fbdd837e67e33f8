import { undrawable } from "../picture/canDraw";
import { isSeen } from "../picture/canDraw/isDone";
import { cut, type Piece } from "../words/cut";
import { isNameShaped } from "../words/names";
import { readWish, type Word } from "../words/readWish";
import { isAlive } from "../words/roles";
import { soldAt } from "../words/soldAt";
import { toyWords } from "../words/toys";
import { meaningOf } from "../words/vocabulary";
import { type Part, textsOf } from "./partsOf";
import { isHeading, priced } from "./posterLists";

/** Tells that something is announced. */
const HORN = "红色喇叭";
/** What nobody is to do isn't shown. */
const forbidding = /^(?:禁止|严禁|请勿|不准)|通知|公告|寻人|大会$/;
/** What a poster is itself. */
const form = /(?:邀请函|邀请信|请柬|请帖|贺卡|贺信)$/;

const wordsIn = (text: string) => readWish(withGoods(text)).words;

/** Whether a text names what a poster could show, and not only when, or before what. */
const isShown = (text: string) =>
  !/背景|底$|色调/.test(text) &&
  wordsIn(text).some(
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

/** What a poster shows: what the painter was told, and otherwise the first that its words name. */
export function sceneWith(parts: readonly Part[]) {
  const seen = seenOn(parts);
  const isTold = textsOf(parts, "seen").some((text) => isShown(asGround(text)));
  const [title] = textsOf(parts, "title");
  const [told = title ?? ""] = textsOf(parts, "about");
  const about = told.replace(form, "");
  const isRule = forbidding.test(about) || isHeading(about);
  const named = isRule ? placeIn(about) : subjectOf(parts, about);
  const heading = isRule ? HORN : (title ?? (isTold ? "" : HORN));
  // "生了五只小狗": as many as have room.
  const subject = withGoods(named ?? heading)
    .replace(/(?:[五六七八九十]+|\d{2,}|[5-9])只/g, "")
    // One sees the feast, and not how happy it is.
    .replace(/快乐$/, "");
  const looks = textsOf(parts, "order").join("，");
  if (!isTold && !isRule && [about, ...waresOf(parts)].some(isUnlike))
    return { scene: seen, otherwise: "", looks, isTold, isNotice: false };
  const isNotice = isRule || named === undefined;
  return isTold
    ? { scene: seen, otherwise: subject, looks, isTold, isNotice: false }
    : {
        scene: [subject, seen].filter(Boolean).join("，"),
        otherwise: "",
        looks,
        isTold,
        /** What it announces can't be seen, or needn't be. */
        isNotice,
      };
}

/** A notice shows where it holds: "幼儿园放假通知". */
const placeIn = (about: string) =>
  readWish(about).words.find((word) => word.kind === "place" && isSeen(word))?.text;

/** Who is looked for, what is sold, or else the first that can be seen. */
function subjectOf(parts: readonly Part[], about: string): string | undefined {
  const told = textsOf(parts, "line", "note");
  const offers = textsOf(parts, "offer");
  const sought = soughtBy(parts, about);
  const sold = [...waresOf(parts).map((text) => asSoldBy(about, text)), ...offers];
  const own = goodsIn(withGoods(about));
  // "两人餐128元" tells less than the hot pot of its shop.
  const isPlain = (name: string) => name.length === 1 && own.length > 0;
  const goods = [sold.flatMap(soldAs).filter((name) => !isPlain(name)), own];
  const listed = goods.map((names) => {
    const [name = "", ...others] = unlike(names).slice(0, 4);
    return others.length > 0 ? [name, ...others].join("、") : inColours(name, told);
  });
  const pets = told.flatMap((text) => petsIn(about, text) ?? []);
  // Lunch that comes with a course isn't what it is about.
  const others = told.filter((text) => !/^(?:包|含|送|自?带|有|满|管)/.test(text));
  const hosts = hostsOf(about, told);
  const named = [...pets, ...listed, ...hosts, about, ...textsOf(parts, "goods"), ...others];
  // Of a welder one would see any man, so one sees with what or where they work: "包子铺招学徒".
  const all = sought.isUnknown ? [...thingsIn(told), ...own] : named;
  // Of all pets one sees those that are named.
  const pet = offers.flatMap((text) => readWish(text).words).find(({ kind }) => kind === "animal");
  const found = [...sought.names, ...all].find(isShown)?.replace("宠物", pet?.text ?? "宠物");
  return found === about ? (toolOf(about) ?? found) : found;
}

/** "鲜肉包" and "豆沙包" look alike, and one of them is enough. */
function unlike(names: readonly string[]): string[] {
  const looks = names.map((name) => readWish(name).words.find(isGoods)?.draws.thing ?? name);
  return names.filter((name, index) => {
    const isFirst = looks.indexOf(looks[index]!) === index;
    return isFirst || readWish(name).words.some(({ kind }) => kind === "colour");
  });
}

/** At a wedding one sees bride and groom, and at a talk about health the doctor. */
function hostsOf(about: string, told: readonly string[]): string[] {
  const { words } = readWish(about);
  const isSign = ({ draws: { thing, animal, pose } }: Word) => thing ?? animal ?? pose;
  if (words.some(isSign) || !words.some(({ kind }) => kind === "occasion")) return [];
  const hosts = told.flatMap((text) =>
    readWish(text).words.filter(({ kind, draws }) => kind === "person" && draws.costume),
  );
  return hosts.length > 0 ? [hosts.map(({ text }) => text).join("和")] : [];
}

const thingsIn = (told: readonly string[]) =>
  ["thing", "place"].flatMap((sort) =>
    told
      .filter((text) => !/\d{3}/.test(text))
      .flatMap((text) => readWish(text).words)
      .filter((word) => word.kind === sort && isSeen(word))
      .map(({ text }) => text),
  );

/** Who has lost a cat or needs a cook tells about them. */
function soughtBy(parts: readonly Part[], about: string) {
  const texts = /[寻聘丢找]|招(?!生)/.test(about)
    ? [...textsOf(parts, "title", "line"), about]
    : [];
  const found = texts.flatMap((text) => {
    const one = wordsIn(text).find(isAlive);
    // "学生可以" tells who may come, and not who is needed.
    const isMeant = one?.kind === "animal" || text === about || /[招聘找]|[名位]$/.test(text);
    return one && isMeant ? [{ text, one }] : [];
  });
  const told = textsOf(parts, "line", "note");
  const names = found.flatMap(({ text, one }) =>
    one.kind !== "person" ? withCoat(text, one, told) : atWork(one),
  );
  return { names, isUnknown: found.length > 0 && names.length === 0 };
}

/** A cook looks like one, and a "洗碗工" is whoever washes dishes. */
function atWork({ text, draws: { people, isPlain, ...own } }: Word): string[] {
  if (Object.keys(own).length > 0) return [text];
  const work = text.slice(0, -1);
  const { pose, thing } = meaningOf(work)?.draws ?? {};
  return pose && thing ? [`一个${people?.[0] === "woman" ? "女人" : "男人"}在${work}`] : [];
}

/** "白色长毛" tells of the cat that is lost. */
function withCoat(text: string, { text: pet }: Word, told: readonly string[]): string {
  const isColour = ({ kind, draws }: Word) => kind === "colour" && draws.tint !== undefined;
  if (readWish(text).words.some(isColour)) return text;
  const fur = told.find((one) => /毛|[色花]的?$/.test(one) && readWish(one).words.some(isColour));
  const coat = readWish(fur ?? "").words.find(isColour)?.text;
  const own = [`${fur?.replace(/的$/, "")}${pet.replace(/^小/, "")}`, `${coat}${pet}`];
  return (coat && own.find((one) => !undrawable(readWish(one)))) || text;
}

/** Of "肉粽8元" the meat is no name, "换机油100元" is work, and one doesn't see with what a discount is got. */
function soldAs(text: string): string[] {
  const [, name = ""] = priced.exec(text) ?? [];
  if (readWish(name).words[0]?.kind === "act") return [];
  return goodsIn(text).filter((one) => (name ? name.endsWith(one) : !/[证卡券票]$/.test(one)));
}

/** Goods in the colours that stand elsewhere: "月季苗，粉色和黄色两种". */
function inColours(name: string, told: readonly string[]): string {
  if (name === "" || readWish(name).words.some(({ kind }) => kind === "colour")) return name;
  const colours = told
    .map((text) =>
      readWish(text).words.filter(
        ({ kind, draws, of }) =>
          kind === "colour" && draws.tint !== undefined && !(of && isSeen(of)),
      ),
    )
    .find(({ length }) => length > 0);
  // Of flowers that grow somewhere one would see a field in one colour.
  const isField = readWish(name).words.some(({ kind, draws }) => kind === "plant" && draws.land);
  return colours?.map(({ text }) => `${text}${name}${isField ? "花束" : ""}`).join("、") ?? name;
}

/** "送养小猫，一只橘的两只黑白的": what is left out is the cat. */
function petsIn(about: string, text: string): string | undefined {
  const pet = readWish(about).words.find(({ kind }) => kind === "animal");
  if (!pet || !/只\p{Script=Han}{1,3}的/u.test(text)) return undefined;
  const name = pet.text.replace(/^小/, "");
  const pets = text.replace(/(只\p{Script=Han}{1,3}?)的/gu, `$1${name}`);
  return undrawable(readWish(pets)) ? undefined : pets;
}

/** What has a price, or stands by itself: "提拉米苏". */
const waresOf = (parts: readonly Part[]) => [
  ...textsOf(parts, "goods"),
  ...textsOf(parts, "line").filter((text) => {
    const [word] = readWish(text).words;
    return word?.kind === "food" && word.text === text;
  }),
];

/** Nobody here knows the face of a "老刘", so one sees what he works with. */
function toolOf(about: string): string | undefined {
  if (!/^[老小阿]/.test(about) || !isNameShaped(about.slice(0, 2))) return undefined;
  const { words } = readWish(about);
  const tools = words.flatMap(({ kind, draws }) => (kind === "act" && draws.thing) || []);
  const names = tools.flatMap(
    (tool) => toyWords.find(({ kind, draws }) => kind === "thing" && draws.thing === tool) ?? [],
  );
  return names[0]?.words.trim().split(/\s+/)[0];
}

/** Whether it is about goods that nobody draws as they are called: "杨枝甘露", and "白桃乌龙", which are no peaches. */
function isUnlike(text: string): boolean {
  const pieces = cut(text);
  return readWish(text).words.some((word) => {
    if (word.kind !== "food") return false;
    const next = pieces.find(({ at }) => at === word.at + word.text.length);
    return !isSeen(word) || next?.meaning?.kind === "animal";
  });
}

/** What one can buy and see; a ticket is only what it is paid with. */
const isGoods = (word: Word) =>
  /^(?:food|thing|plant|clothing)$/.test(word.kind ?? "") &&
  isSeen(word) &&
  !word.draws.isPlain &&
  word.draws.thing !== "toy 🎫";

/** What is sold: "苹果4元一斤". */
function goodsIn(text: string): string[] {
  const { words } = readWish(text);
  const goods = words.filter((word) => isGoods(word) && !(word.of && isGoods(word.of)));
  return goods.map((word) => {
    const tint = words.find(({ kind, of }) => kind === "colour" && of === word);
    return text.slice((tint ?? word).at, word.at + word.text.length);
  });
}

/** Shops have names of their own for their goods: "草莓奶盖" of a tea shop is its tea with strawberries. */
function asSoldBy(shop: string, text: string): string {
  const known = readWish(text).words.findLast(isGoods);
  const end = known ? known.at + known.text.length : 0;
  const own = wordsIn(shop).find(isGoods);
  return known && own && end < text.length ? text.slice(0, end) + own.text : text;
}

const withGoods = (text: string) =>
  cut(text)
    // "60岁" comes after its number, which it holds.
    .filter(({ at }, index, pieces) => pieces[index + 1]?.at !== at)
    .map(soldIn)
    .join("");

/** Of a shop one sees what it has: of "理发店" someone with scissors. */
function soldIn({ text, meaning }: Piece): string {
  const { thing, pose, animal } = soldAt(text);
  const isShop = meaning?.kind === "place" && /(?<!^[酒饭])[店馆铺坊房园]$/.test(text);
  return isShop && (thing || pose || animal) ? `${text.slice(0, -1)}，` : text;
}
