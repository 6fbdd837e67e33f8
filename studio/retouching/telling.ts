import { quietColour } from "../picture/schemes";
import { Impossible } from "../refusal";
import { range } from "../renderer/curves";
import type { Tint } from "../words/meanings";
import type { Act, Order, Region } from "./orders";
import { type Word, wordsOf } from "./orderWords";

export const kindsOf = (words: readonly Word[]) => words.map(({ kind }) => kind).join("");

export function regionOf({ kind, value }: Word): Region {
  if (/[部底字抠]/.test(kind)) return value as Region;
  return ({ 人: "people", 烫: "hair", 时: "photo" } as const)[kind as "人"] ?? "thing";
}

/** What only tells how something else is to be: "好看一点的" before "灰色", "薄荷" before "绿", "大" before "草原". */
const shaping =
  /^[多太做大]+(?=[成放戴])|(?<=[成放戴].*)(?:景上的|[做大多]+的?(?=[景时物帽色])|[人物时景疑]{1,2}(?=色))/g;

/** What is quoted because it is to go or to change stands on the photo; all else is to be written there. */
const standing = /文(?=[^句]*(?:[去抠]|成(?![^句]*定)))|(?<=[去抠][^句成]*)文/g;

/** What mends too much of something. Nobody complains that a photo is clear. */
const opposites: Partial<Record<Act, Act>> = {
  blur: "sharpen",
  smaller: "larger",
  larger: "smaller",
  lighter: "darker",
  darker: "lighter",
  warmer: "colder",
  colder: "warmer",
  deeper: "paler",
  paler: "deeper",
  vivid: "muted",
  crisp: "flat",
  grey: "coloured",
};

/** What is too white is too light, and what is too yellow too warm. */
function excessOf(tint: Tint): Act {
  if (typeof tint === "string") return tint === "white" ? "lighter" : "darker";
  return tint < 120 || tint > 300 ? "warmer" : "colder";
}

/** The sides that words tell, as the width by the height. */
function shapeOf(text: string): number {
  const [wide, high] = text.match(/\d+/g) ?? [];
  if (wide && wide.length > 2)
    throw new Impossible(`还不能把照片改成“${text}”的大小，可以说比例，例如“裁成1:1”`);
  if (wide && high) return Number(wide) / Number(high);
  return text.startsWith("横") ? 4 / 3 : text.startsWith("竖") ? 3 / 4 : 1;
}

/** Clothes that can be asked for in a colour. "换成黑色西装" wants a suit, and not a black shirt. */
const plain = /^(?:衣服|上衣|裤子|裙子|头发|口红)$/;

type Draft = { -readonly [Key in keyof Order]: Order[Key] };
type Told = Partial<Draft> | undefined;

/** What words ask for by their kinds; nothing if nothing can be done with them. */
const says: Record<string, (word: Word, order: Draft) => Told> = {
  去: () => ({ acts: ["remove"] }),
  抠: () => ({ acts: ["remove"], region: "background", name: "背景" }),
  多: () => ({ isMore: true }),
  哪: ({ text }, { which }) => ({ which: [...which, text] }),
  形: ({ value }) => ({ shape: shapeOf(value) }),
  文: ({ value }, { quote }) => ({ quote: quote ? `${quote} ${value}` : value }),
  旧: ({ value }, { old }) => ({ old: old ? `${old} ${value}` : value }),
  画: ({ meaning }) => ({ style: meaning!.draws }),
  // Nobody puts on a hat in "新疆的草原".
  帽: (word, order) => says.疑!(word, order) ?? { worn: word.meaning!.draws },
  // "饱和度高一点" is more of it.
  做: ({ value }, { acts }) =>
    value === "larger" && /^(?:vivid|crisp|lighter)$/.test(acts.at(-1) ?? "")
      ? { isMore: true }
      : { acts: [...acts, value as Act] },
  烫: ({ value }, { acts, ...order }) => ({ acts: [...acts, value as Act], ...ofHair(order) }),
  成: ({ value }, order) => (value === "hair" ? ofHair(order) : {}),
  景: (word, { scene }) => ({ scene: [...scene, word] }),
  底: ({ text }) => ({ region: "background", name: text }),
  字: ({ text }) => ({ region: "writing", name: text }),
  /** A colour that there is too much of. */
  过: ({ meaning }, { acts }) => ({ acts: [...acts, excessOf(meaning!.draws.tint!)] }),
  色({ text, meaning, value }, order) {
    const { tint } = meaning!.draws;
    if (order.tint !== undefined && order.tint !== tint)
      throw new Impossible(
        `请用逗号分开说每样东西改成什么颜色，例如“上衣改成白色，裤子改成${text}”`,
      );
    const quiet = quietColour(text);
    if (quiet) return { tint, shade: quiet };
    // "黑棕色" is a deep brown.
    if (/^(?:[深暗藏墨酒]|黑(?!色|$))/.test(text)) return { tint, shade: "deep" };
    return /^[浅淡]/.test(text) || value === "shaped" ? { tint, shade: "pale" } : { tint };
  },
  部({ text, value, meaning }, { region, name }) {
    const { draws } = meaning!;
    if (value === "photo" || text === name) return draws.style ? { style: draws } : {};
    const place = region === "photo" ? { region: value as Region, name: text } : {};
    return value === "sky" || plain.test(text) ? place : undefined;
  },
  物(word, order) {
    const { text, meaning } = word;
    // "红椒" is what a yellow one becomes.
    const [colour] = text.endsWith(order.name || "-")
      ? wordsOf(text.slice(0, -order.name.length))
      : [];
    if (colour?.kind === "色" || text === order.name) return colour ? says.色!(colour, order) : {};
    // Beside a place, things stand there.
    return meaning?.draws.setting ? says.景!(word, order) : says.疑!(word, order);
  },
  /** What else is told of a place is read as pictures are. */
  疑: (word, { scene, region }) =>
    scene.length > 0 || region === "background" ? { scene: [...scene, word] } : undefined,
};
Object.assign(says, { 时: says.景, 裁: says.做, 定: says.做, 大: says.做, 数: says.哪 });

/** Only hair is dyed and cut, whether it is named or not. */
const ofHair = ({ region }: Pick<Draft, "region">): Partial<Draft> =>
  /^(?:photo|people)$/.test(region) ? { region: "hair", name: "头发" } : {};

/** What is told of a part of a photo makes an order, and names the words that nothing can be done with. */
export function tell(
  part: Pick<Order, "text" | "phrase" | "region" | "name" | "which">,
  told: readonly Word[],
  isWrong: boolean,
) {
  const order: Draft = { ...part, acts: [], scene: [], place: "", isMore: false };
  const kinds = kindsOf(told);
  const idle = new Set(
    [...kinds.matchAll(shaping)].flatMap(({ 0: all, index }) =>
      range(all.length).map((at) => index + at),
    ),
  );
  const signs = kinds.replace(standing, "旧");
  const isWhole = kinds.includes("定");
  // "改成很深的绿色" complains of nothing.
  const isReversed = (isWrong || /^[^成]*太/.test(kinds)) && !kinds.includes("不");
  const useless: Word[] = [];
  for (const [at, word] of told.entries()) {
    if (idle.has(at) || /[放戴的上和句太不]/.test(word.kind)) continue;
    // Of a photo for papers only its wall is told, and a figurine stands on a desk anyway.
    if (isWhole && !/[定色文]/.test(word.kind)) continue;
    const before = told[at - 1];
    // "薄荷绿" and "浅灰"
    const isShaped = word.kind === "色" && idle.has(at - 1) && before?.kind !== "的";
    const whole = isShaped ? { ...word, text: before!.text + word.text, value: "shaped" } : word;
    const said = says[isReversed && word.kind === "色" ? "过" : signs[at]!]?.(whole, order);
    Object.assign(order, said);
    if (!said) useless.push(word);
  }
  if (isReversed) order.acts = order.acts.map((act) => opposites[act] ?? act);
  // A blue sky by itself is asked of the sky, and not of the hour.
  const seen = told.filter(({ kind }) => /[景时]/.test(kind));
  if (order.region === "photo" && seen.length > 0 && seen.every(({ value }) => value))
    Object.assign(order, { region: "sky", name: "天空" });
  if (order.old) order.region = "writing";
  else if (order.quote && !isWhole) order.region = /成.*文/.test(kinds) ? "writing" : "photo";
  return { order, useless };
}

/** Which part of a photo is spoken of: the last one that is named, and what stands before it tells which. */
export function placeIn(words: readonly Word[]): Pick<Order, "region" | "name" | "which"> {
  const last = words.findLast(({ kind }) => !/[哪数色上的]/.test(kind));
  // "她的" tells nobody from somebody else.
  const which = words.filter(
    (word) => word !== last && (/[哪数色底]/.test(word.kind) || (word.kind === "人" && word.value)),
  );
  return {
    region: last ? regionOf(last) : "photo",
    name: last?.text ?? "",
    which: last ? which.map(({ text }) => text) : [],
  };
}

/** "猫和狗" go together, and "脸上和手上的花纹" are one thing, but "日期和左上角的字" are two at two places. */
export function partsIn(words: readonly Word[]): (readonly Word[])[] {
  const and = words.findLastIndex(({ kind }) => kind === "和");
  if (and < 0) return [words];
  const [before, last] = [words.slice(0, and), words.slice(and + 1)];
  const isApart = placeIn(before).region !== placeIn(last).region || kindsOf(last).includes("哪");
  return isApart && !kindsOf(before).endsWith("上") ? [...partsIn(before), last] : [words];
}
