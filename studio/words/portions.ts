import type { ThingName } from "../things/things";
import type { Piece } from "./cut";

/** What is usually seen in bunches or by the basket, and one of it. */
const single: Partial<Record<ThingName, ThingName>> = {
  bouquet: "rose",
  roses: "rose",
  sunflowers: "sunflower",
  tulips: "tulip",
  lilies: "lily",
  peonies: "peony",
  buns: "bun",
  "toy 🍌": "banana",
};

const tells = ({ meaning, tag }: Piece) =>
  meaning ? /^(?:colour|idea|feeling)$/.test(meaning.kind) : /^[anu]/.test(tag);

/** "三个包子" and "一朵红玫瑰" are counted one by one, "一笼包子" and "一束玫瑰" aren't. */
export const withPortions = (pieces: readonly Piece[]): Piece[] =>
  pieces.map((piece, index) => {
    const { meaning } = piece;
    const one = meaning?.draws.thing && single[meaning.draws.thing];
    if (!one) return piece;
    const number = pieces.slice(0, index).findLast((before) => !tells(before));
    const isEach = /^[一二两三四五六七八九十几\d]+[朵枝支个只根]$/.test(number?.text ?? "");
    return isEach
      ? { ...piece, meaning: { ...meaning, draws: { ...meaning.draws, thing: one } } }
      : piece;
  });
