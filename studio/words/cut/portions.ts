import { halves, isPosy } from "../../things/sorts";
import type { ThingName } from "../../things/things";
import type { Meaning } from "../meanings";
import { describes, textOf } from "../roles";
import { meaningOf } from "../vocabulary";
import type { Piece } from "./dictionary";
import { dishOf } from "./dishes";
import type { Joining } from "./joined";

/** What is usually seen in bunches or by the basket, and one of it. */
const single: Partial<Record<ThingName, ThingName>> = {
  bouquet: "rose",
  roses: "rose",
  sunflowers: "sunflower",
  tulips: "tulip",
  lilies: "lily",
  lotuses: "lotus",
  peonies: "peony",
  daisies: "daisy",
  camellias: "camellia",
  chrysanthemums: "chrysanthemum",
  buns: "bun",
  "toy 🍌": "banana",
};

/** What flowers that only grow somewhere are, once they are counted. */
const inBunches: Record<string, ThingName> = { blossom: "camellias", lotus: "lotuses" };

const tells = ({ meaning, tag }: Piece) =>
  meaning ? /^(?:colour|idea|feeling)$/.test(meaning.kind) : /^[anu]/.test(tag);

const measured = /^[一二两三四五六七八九十几\d]+[大小]?([朵枝支个只根束把捧])$/;

/** "三个包子" and "一朵红玫瑰" are counted one by one, "一笼包子" and "一束玫瑰" aren't; none of them grows anywhere. */
export const withPortions = (pieces: readonly Piece[]): Piece[] =>
  pieces.map((piece, index) => {
    const { kind, draws = {} } = piece.meaning ?? {};
    const { thing = inBunches[draws.setting ?? ""], tint } = draws;
    if (!kind || !thing || piece.text.endsWith("篮")) return piece;
    const number = pieces.slice(0, index).findLast((before) => !tells(before));
    const [, measure = ""] = measured.exec(number?.text ?? "") ?? [];
    const usual = kind === "plant" ? thing : undefined;
    const own = /[束把捧]/.test(measure) ? usual : (single[thing] ?? usual);
    return measure && own ? { ...piece, meaning: { kind, draws: { thing: own, tint } } } : piece;
  });

const halving = /^(?:切开|剖开|掰开|切半|对半|半[个只颗块]|一半)$/;

/** "半个苹果" and "切开的苹果" show their inside, and so does "旁边切开一个" of the apples named before. */
export function withHalves(pieces: readonly Piece[]): readonly Piece[] {
  if (pieces.some(({ meaning }) => meaning?.kind === "person")) return pieces;
  const halfOf = ({ meaning }: Piece): Meaning | undefined => {
    const name = meaning?.draws.thing;
    return name && name in halves
      ? { kind: "food", draws: { thing: halves[name as keyof typeof halves] } }
      : undefined;
  };
  const isJoined = ({ text }: Piece) => text === "的" || halving.test(text);
  return pieces.map((piece, index) => {
    const others = pieces.slice(index + 1);
    const next = others.find((other) => !isJoined(other));
    if (!halving.test(piece.text)) {
      const before = pieces.slice(0, index).findLast(({ text }) => text !== "的");
      const half = before && halving.test(before.text) && halfOf(piece);
      return half ? { ...piece, meaning: half } : piece;
    }
    if (next && halfOf(next)) return { ...piece, meaning: { kind: "idea", draws: {} } };
    const half = pieces.slice(0, index).map(halfOf).findLast(Boolean);
    return half ? { ...piece, tag: "n", meaning: half } : piece;
  });
}

/**
 * What a noun is by the measure word before it: "一块蛋糕" was cut from a whole one, "一盘青菜" is cooked, and "一杯茶" needs no
 * pot.
 */
const servings: readonly (readonly [measure: RegExp, thing: ThingName, as: string])[] = [
  [/[块角]$/, "toy 🎂", "慕斯蛋糕"],
  [/[摞叠]$/, "emptyBowl", "一摞碗"],
  [/[盘碟份]$/, "toy 🥬", "炒青菜"],
  [/[杯盏]$/, "tea", "茶盏"],
  [/壶$/, "bottle", "白酒"],
  [/瓶$/, "toy 🍷", "汽水"],
  [/瓶$/, "toy 🍺", "汽水"],
];

/** "一盆红色的月季" grows in its pot, and "一瓶白玫瑰" stands in a vase. */
function planted(piece: Piece, index: number, pieces: readonly Piece[]): Meaning | undefined {
  if (piece.meaning?.kind !== "plant") return undefined;
  const at = pieces.findLastIndex(
    (one, at) => at < index && /^[一二两三四五几][盆瓶]$/.test(one.text),
  );
  if (at < 0) return undefined;
  const isTold = pieces.slice(at, index).every((one) => one.text === "的" || describes(one));
  if (!isTold || index === at + 1) return undefined;
  return pieces[at]!.text.endsWith("盆") ? inPot(piece) : inVase(piece);
}

function inVase({ meaning }: Piece): Meaning | undefined {
  const { thing, tint } = meaning?.draws ?? {};
  return thing && isPosy(thing)
    ? { kind: "plant", draws: { thing: `${thing} in toy 🏺`, tint } }
    : undefined;
}

export function asServed(piece: Piece, index: number, pieces: readonly Piece[]): Piece {
  const grown = planted(piece, index, pieces);
  if (grown) return { ...piece, meaning: grown };
  // "一盘鸡"
  const before =
    piece.meaning?.kind === "animal" ? textOf(pieces.slice(Math.max(0, index - 2), index)) : "";
  const [vessel] = /(?<=[一两三几半][大小]?)[锅盘碗煲]$/.exec(before) ?? [];
  const dish = vessel && dishOf(vessel + piece.text);
  if (dish) return { ...piece, meaning: dish };
  const { thing } = piece.meaning?.draws ?? {};
  const own = servings.filter(([, name]) => name === thing);
  if (own.length === 0) return piece;
  const { text = "" } = pieces.findLast(({ tag }, at) => at < index && /^[mx]/.test(tag)) ?? {};
  const [, , as] = own.find(([measure]) => measure.test(text)) ?? [];
  return as ? { ...piece, meaning: meaningOf(as) } : piece;
}

/** What has no form of its own there is seen by its leaves. */
function inPot({ text, meaning }: Piece): Meaning | undefined {
  const { thing = /花$/.test(text) ? "camellias" : undefined, tint } = meaning?.draws ?? {};
  return thing && isPosy(thing)
    ? { kind: "plant", draws: { thing: `${thing} in toy 🪴`, tint } }
    : meaningOf("盆栽");
}

/** What goods and flowers are counted by, and stand in. */
const vessels: Record<string, string> = {
  盒: "箱子",
  箱: "箱子",
  筐: "篮子",
  篮: "篮子",
  桶: "水桶",
  瓶: "花瓶",
  缸: "水缸",
};

/** What stands right behind a number and its measure word. */
export const counted: Joining = (before, piece) => {
  const { kind } = piece.meaning ?? {};
  const [, number = "", measure = ""] = /^([一二两三四五几])(.?.)$/.exec(before.text) ?? [];
  // "一盒草莓" and "一盒新鲜的草莓" are a box with strawberries in it; what people hold is the strawberries.
  const isBoxed = /[盒箱筐篮]/.test(measure) && /food|feeling/.test(kind ?? "") && before.at === 0;
  const meaning = isBoxed || kind === "plant" ? meaningOf(vessels[measure] ?? "") : undefined;
  if (meaning) {
    const box = { text: measure, at: before.at + 1, tag: "n", meaning };
    return [{ ...before, text: number }, box, piece];
  }
  // "一杯手冲咖啡" is made by nobody there.
  const made =
    kind === "act" && (before.text === "的" || /[杯碗盘份束壶]$/.test(measure))
      ? meaningOf(piece.text.slice(-2))
      : undefined;
  if (made?.kind === "food") return [before, { ...piece, tag: "n", meaning: made }];
  // "一盆兰花" grows in its pot.
  return kind === "plant" && measure === "盆"
    ? [before, { ...piece, meaning: inPot(piece) }]
    : undefined;
};
