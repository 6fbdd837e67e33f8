import { join } from "node:path";
import { cutOf } from "../fashion/patterns";
import { cut, type Piece } from "../words/cut";
import { listsIn } from "../words/lists";
import type { Draws, Meaning } from "../words/meanings";
import { meaningOf } from "../words/vocabulary";

/**
 * A word of an order. Its kind is the first sign of its heading; no list has things (物), places (景), hours (时) and what
 * can't be done (疑).
 */
export interface Word extends Piece {
  kind: string;
  /** What it stands for: a region, or what is to be done. */
  value: string;
}

type Known = Pick<Word, "kind" | "value" | "meaning">;

function meaningIn(kind: string, value: string, word: string): Meaning {
  if (kind === "时") return { kind: "hour", draws: { mood: value as Draws["mood"] } };
  if (kind === "色") return { kind: "colour", draws: { tint: Number(value) || "white" } };
  if (kind === "画") return { kind: "style", draws: { look: value as Draws["look"] } };
  return kind === "景"
    ? { kind: "place", draws: {} }
    : (meaningOf(word) ?? { kind: "idea", draws: {} });
}

const lexicon = new Map<string, Known>();
for (const [heading, rows] of listsIn(join(__dirname, "orderWords.txt")))
  for (const row of rows) {
    const kind = heading.charAt(0);
    const [, value = "", words = ""] = /^(?:(\S*)：)?(.*)$/.exec(row) ?? [];
    for (const word of words.toLowerCase().split(" ")) {
      const known = { kind, value, meaning: meaningIn(kind, value, word) };
      lexicon.set(word, known);
      // "磨个皮" and "磨一下皮"
      if (kind === "做" && word.length === 2)
        for (const gap of ["个", "一下"]) lexicon.set([...word].join(gap), known);
    }
  }

/** The longest first, so that none is taken for a part of another. */
const names = new Map(
  [...lexicon]
    .filter(([word]) => word.length > 1)
    .sort(([one], [other]) => other.length - one.length)
    .map(([word, { meaning }]) => [word, meaning!]),
);

/** Where clothes are worn that can be dyed; what only makes somebody look like another is put on. */
function garmentIn(text: string, { costume, headwear, glasses, isPlain }: Draws) {
  if (headwear ?? glasses) return undefined;
  const cut = cutOf(costume, text);
  if (cut) return cut.kind === "trousers" ? "legs" : cut.kind === "top" ? "top" : "dress";
  return isPlain || text.endsWith("衣") ? "top" : undefined;
}

/** What kind of word it is that no list has, and what it stands for. */
function kindOf({ text, tag, meaning }: Piece): readonly [kind: string, value?: string] {
  const { tint, headwear, outfit, glasses, look, style, mood, setting, years } =
    meaning?.draws ?? {};
  const garment = meaning?.kind === "clothing" && garmentIn(text, meaning.draws);
  // "年轻十岁"
  if (years !== undefined) return ["多"];
  if (tint !== undefined) return ["色"];
  if (look ?? style) return ["画"];
  if (garment) return ["部", garment];
  if (headwear ?? outfit ?? glasses) return ["帽"];
  if (/^(?:place|occasion)$/.test(meaning?.kind ?? "")) return ["景"];
  if (/^(?:hour|season|weather)$/.test(meaning?.kind ?? "") || (mood && !setting)) return ["时"];
  if (meaning?.kind === "person") return ["人", text];
  const isThing = /^(?:thing|animal|food|plant|body)$/.test(meaning?.kind ?? "");
  if (isThing || (!meaning && /^n/.test(tag))) return ["物"];
  return [/^(?:[urpqmxycwe]|d$|f$)/.test(tag) ? "闲" : "疑"];
}

/** Dictionaries take "调亮" and "白墙" for one word each. */
function divided({ text, at, meaning }: Piece): Word[] | undefined {
  const tint = meaning?.draws.tint;
  if (meaning && meaning.kind !== "idea" && tint === undefined) return undefined;
  // No part of a foreign word is one of ours.
  if (/^\w+$/.test(text)) return undefined;
  for (let end = text.length - 1; end > 0; end--) {
    const [before = [], after = []] = [text.slice(0, end), text.slice(end)].map((part) =>
      cut(part).flatMap(explain),
    );
    const isKnown = [...before, ...after].every(
      (word) => word.kind === "色" || lexicon.has(word.text),
    );
    // "浅灰色" is one colour, but in "天蓝一点" the sky gets one.
    const isOne =
      /[色闲]/.test(after[0]!.kind) && (before[0]!.kind !== "部" || text.endsWith("色"));
    if (isKnown && !(tint !== undefined && isOne))
      return [...before, ...after].map((word) => ({ ...word, at }));
  }
  return undefined;
}

function explain(piece: Piece): Word[] {
  // "笑一笑"
  const known = lexicon.get(piece.text.replace(/^(.)一\1$/, "$1"));
  if (known) return [{ ...piece, ...known }];
  if (/^[两二三四五六七八九\d]+[个位名只]?$|^[俩仨]$/.test(piece.text))
    return [{ ...piece, kind: "数", value: "" }];
  const [kind, value = ""] = kindOf(piece);
  return divided(piece) ?? [{ ...piece, kind, value }];
}

/**
 * What stands for itself: quoted words, sides such as 16:9, and the ends of clauses. Nothing is made larger in
 * "放大理石上" and "放大桌子上".
 */
const literal =
  /(太(?!阳)|放(?=大[理海草街桌树])|[“「『][^”」』]*[”」』]|\d+\s*[:：比x×*]\s*\d+|正?方形|方图|横[屏版图]|竖[屏版图]|[，,；;。！!？?\n])/;

export function wordsOf(wish: string): Word[] {
  let start = 0;
  return wish.split(literal).flatMap((text, index) => {
    const at = start;
    start += text.length;
    if (index % 2 === 0)
      return cut(text.toLowerCase(), names)
        .filter((piece) => piece.text.trim())
        .flatMap(explain)
        .map((word) => ({ ...word, at: at + word.at }));
    const known = lexicon.get(text);
    if (known) return [{ ...known, text, at, tag: "" }];
    const kind = /^[“「『]/.test(text) ? "文" : /^[，,；;。！!？?\n]/.test(text) ? "句" : "形";
    return [{ text, at, tag: "", kind, value: text.replace(/[“”「」『』]/g, "") }];
  });
}
