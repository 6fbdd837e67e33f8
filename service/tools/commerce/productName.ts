import { nameInChinese, readWish, type Word } from "../../../studio/studio";
import { numberOf } from "../../texts/numbers";
import { isWrittenIn } from "../languages";
import { clausesOf, sentencesOf } from "./sellingText";

/** What a shop can sell, as far as the dictionary tells. */
const isGoods = ({ kind, draws }: Word) =>
  (kind === "thing" || kind === "food" || kind === "clothing") && draws.isPlain !== true;

/** What describes goods and belongs to their name: "草莓酸奶", "蓝牙耳机". Where it is from and that it is new don't. */
const isOfName = ({ kind }: Word) =>
  !/^(?:place|idea|season|hour|colour|act|body)$/.test(kind ?? "");

/** So much is said in one go. */
const longest = 7;

/**
 * The product that a text names, if it surely does: the first noun of its first clause for something that can be sold.
 * What is only used with it doesn't count: "早上装热水" tells of no water.
 */
export function productIn(text: string): string | undefined {
  if (isWrittenIn("中文", text)) return chineseName(text);
  // Nobody waits for the dictionary because of nothing or mere signs.
  return isWrittenIn("英文", text) ? englishName(text) : undefined;
}

/** "老城南门口的豆浆油条店": what stands before its last sign is its name, and where it is isn't. */
const shop = /(?<=^|[的，。！？\s口边里]|[这一]家)[^\P{Script=Han}的]{2,7}[店馆铺坊吧]/u;

/** The shop that a text names. */
export const shopIn = (text: string): string | undefined => shop.exec(text)?.[0];

function chineseName(told: string): string | undefined {
  const [text = ""] = clausesOf(told);
  const { words } = readWish(text);
  // "降噪耳机" and "鲜榨橙汁" say of what kind they are. What is done to a thing takes one sign: "装热水".
  const isNext = (one: Word | undefined, at: number) => one && one.at + one.text.length === at;
  // In "橙汁" the orange is a colour.
  const startOf = (word: Word) => {
    const before = words[words.indexOf(word) - 1];
    return before?.kind === "colour" && isNext(before, word.at) ? before.at : word.at;
  };
  const isJoinedTo = (act: Word, word: Word) =>
    act.text.length > 1 && isNext(act, startOf(word)) && text[word.at + word.text.length] !== "的";
  const isUsed = (word: Word) =>
    words.some(
      (act) =>
        /^(?:act|feat)$/.test(act.kind ?? "") &&
        act.at < word.at &&
        !isJoinedTo(act, word) &&
        // "能吃的面包" and "试试这款洗发水" name it all the same.
        !/[的这]/.test(text.slice(act.at, word.at)),
    );
  // "孕妇能用的洗发水" is sold to those who are named first.
  const isBuyer = (word: Word) =>
    words.some(
      ({ text: deed, at, by }) => by === word && at > word.at && /(?:能|[用吃喝穿戴])$/.test(deed),
    );
  // "大白菜五毛一斤" is about the cabbage, and no "五毛".
  const isPrice = (word?: Word) => word !== undefined && numberOf(word.text.charAt(0)) >= 0;
  const isNamed = (word: Word) =>
    isGoods(word) &&
    (/^(?:subject|object)$/.test(word.part) || isPrice(word.of)) &&
    !isUsed(word) &&
    !isBuyer(word);
  const product = words.find((word) => isNamed(word));
  if (!product) return undefined;
  let name = product.text;
  for (const word of words.slice(0, words.indexOf(product)).reverse()) {
    const isJoined = word.at + word.text.length + name.length === product.at + product.text.length;
    const isPart =
      isOfName(word) || (name.length === 1 && /^(?:colour|act)$/.test(word.kind ?? ""));
    if (!isJoined || !isPart || word.text.length + name.length > longest) break;
    name = word.text + name;
  }
  return name;
}

/** "Creamy oat drink" is a name, "Great in coffee" tells something. */
const telling = /\b(?:is|are|in|on|for|to|with|your?|our|my|it|get|buy|the|this|and|off|free)\b/i;

function englishName(text: string): string | undefined {
  const [first = ""] = sentencesOf(text);
  const words = first.split(/\s+/);
  if (words.length > 4 || telling.test(first)) return undefined;
  const last = words.at(-1) ?? "";
  // Some things are known by their plural alone.
  const noun = nameInChinese(last) ?? nameInChinese(`${last}s`);
  return noun && readWish(noun).words.some(isGoods) ? first : undefined;
}
