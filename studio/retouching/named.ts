import { Impossible } from "../refusal";
import { readWish, type Word } from "../words/readWish";

/** What people call the things that the studio's eyes tell apart; pets go by their breeds. */
const called: Record<string, RegExp | readonly string[] | undefined> = {
  狗: ["dog", "corgi", "husky", "samoyed", "poodle", "retriever"],
  猫: ["cat", "calico", "moggy", "tuxedo", "british", "tabby", "siamese"],
  汽车: /^(?:小?汽|小?轿|跑|小|越野|出租)?车子?$/,
  自行车: /^(?:自行|单|脚踏|山地)车$/,
  靴子: /靴子?$/,
  高跟鞋: /高跟鞋$/,
  鞋: /[鞋靴]子?$/,
  电脑: /电脑$|^显示器$/,
  杯子: /杯子?$|^咖啡$/,
  咖啡: /杯子?$|^咖啡$/,
  瓶: /(?<!花)瓶子?$/,
  书: /^书本?$/,
  相机: /相机$/,
};

/** Whether a word speaks of what was seen: "黑狗" and "金毛" of a dog, but "狗窝" of none. */
export function isCalled({ text, draws }: Word, name: string): boolean {
  const words = called[name];
  if (words instanceof RegExp) return words.test(text);
  return draws.animal !== undefined && words?.includes(draws.animal) === true;
}

/** Whether a word means whatever stands there. */
export const isAnything = ({ text }: Word) => /^(?:东西|物体|物品|杂物)$/.test(text);

/**
 * The things that a phrase names, without what only tells them apart, which stands before them:
 * "树枝" in "狗狗旁边的树枝", "狗" in "那只黑狗", and both in "猫和狗".
 */
export function namedIn(phrase: string): Word[] {
  const bare = phrase
    .replace(/([男女])的$/, "$1人")
    .replace(/[那这](?:一?[只个条位辆张把台件双朵棵盆根盏座幅块瓶杯盘顶本]|些)|从.+$/g, "")
    .replace(/(?:[都全也给们了]|全部|一起|统统)+$/, "");
  const words = readWish(bare).words.filter(({ kind }) => !/^(?:act|colour)$/.test(kind ?? ""));
  const last = words.at(-1);
  // What nobody knows by its end is none of what was said before it.
  if (!last || !bare.endsWith(last.text)) return [];
  const first = words.findLastIndex(({ isAlso }) => !isAlso);
  return words.slice(first);
}

/** What is on somebody or in their hand has nothing behind it: "衬衫上的英文", "手里的杯子". */
export function demandApart(phrase: string) {
  const isOnSomeone = readWish(phrase).words.some(
    ({ kind, text }) =>
      /^(?:body|clothing)$/.test(kind ?? "") &&
      (/[上里中口]$/.test(text) || phrase.includes(`${text}上`)),
  );
  if (isOnSomeone && namedIn(phrase).every(({ kind }) => kind !== "person"))
    throw new Impossible(
      `“${phrase}”去不掉，人身上能去掉的只有痘印、斑点、皱纹和黑眼圈；别的可以去掉水印、路人和单独放着的东西`,
    );
}
