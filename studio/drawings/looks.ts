import type { Canvas } from "@napi-rs/canvas";
import type { Person } from "../figures/person";
import type { Title } from "../picture/writing";
import { copyOf } from "../renderer/paint";
import { createRandom } from "../renderer/random";
import { cover, type Effects, emboss, finish, type Sheet } from "./effects";
import { type HandName, redraw } from "./hands";
import { crosses, gears, printTitle } from "./ornaments";
import { brushwork } from "./strokes";

/** A style: what it shows, and how it turns a finished picture into one of its own. */
export interface Look extends Effects {
  /** What is shown where the prompt names nothing else, in words that the studio knows. */
  words?: string;
  /** The part of the height that stays free above a figure. */
  headroom?: number;
  /** What is smaller in parts of the picture is lost between its strokes. */
  least?: number;
  /** It has a place of its own for a title. */
  writes?: true;
  /** What people's heads are like. */
  heads?: Pick<Person, "head" | "cartoon">;
  /** What its figures are made of. */
  made?: "steel";
  /** How it is drawn, where that isn't painted first. */
  hand?: HandName;
}

interface Given extends Partial<Title>, Partial<Pick<Sheet, "faces">> {
  title: string;
  /** It was drawn by the hand of its look already. */
  isDrawn?: boolean;
}

export function applyLook(
  canvas: Canvas,
  look: Look,
  seed: number,
  { title, faces, isDrawn = false }: Given,
) {
  const { width, height } = canvas;
  const pen = canvas.getContext("2d");
  pen.save();
  if (look.hand && !isDrawn)
    pen.drawImage(redraw(look.hand, copyOf(canvas), { seed, inks: [] }), 0, 0);
  finish({ canvas, pen, width, height, random: createRandom(seed), title, faces }, look);
  pen.restore();
}

const steel: Look = {
  grade: "contrast(1.14) saturate(0.85) brightness(1.04)",
  light: ["soft-light", 0.7, "#1b6678", "#e87a34"],
  corners: "rgba(3,10,16,0.75)",
};

export const looks = {
  /** The studio's own hand, in clear light. */
  clear: { grade: "contrast(1.07) saturate(1.12)" },
  /** The same in pastel, through a soft lens. */
  soft: {
    grade: "saturate(1.15) brightness(1.03)",
    light: ["soft-light", 0.5, "#ffc4dc", "#a9b8f0"],
    over: (sheet) =>
      cover(sheet, "soft-light", 0.5, `blur(${sheet.width / 50}px) brightness(1.15)`),
  },
  /** A photograph: the colours of daylight, a little deeper in the corners. */
  photo: {
    grade: "saturate(1.02) contrast(1.1)",
    light: ["soft-light", 0.3, "#ffe2c0", "#4a6478"],
    corners: "rgba(12,10,14,0.35)",
    grain: 0.1,
  },
  /** Old gardens and dresses in warm light. */
  palace: {
    words: "汉服 园林",
    heads: { head: 1.45, cartoon: 0.8 },
    grade: "saturate(1.12) contrast(1.06)",
    light: ["soft-light", 0.25, "#ffe2a0", "#a82a1c"],
  },
  /** Painted film scenery: flat light, fresh greens, brown lines. */
  meadow: {
    words: "草原 晴",
    heads: { head: 1.1, cartoon: 0.5 },
    flat: 0.55,
    grade: "saturate(1.15) brightness(1.03)",
    light: ["soft-light", 0.35, "#9fdcff", "#a8d860"],
    lines: "#7a5238",
  },
  /** A page with a large title. */
  poster: { headroom: 0.12, writes: true, grade: "contrast(1.1) saturate(1.2)", over: printTitle },
  /** Crayon on rough paper. */
  crayon: {
    words: "草原",
    heads: { head: 1.25, cartoon: 0.7 },
    hand: "book",
    grade: "saturate(1.3)",
    light: ["soft-light", 0.4, "#fff0c4", "#ffc7b0"],
    grain: 0.3,
  },
  /** Wet washes that run together. */
  wash: { words: "桃花 晴", hand: "water", grain: 0.2 },
  /** Old silk: ink with a breath of colour. */
  silk: { words: "水墨", hand: "silk", grain: 0.16 },
  /** Clean lines, and shade that ends at an edge. */
  anime: {
    heads: { head: 1.4, cartoon: 1 },
    flat: 0.6,
    grade: "saturate(1.18) brightness(1.03)",
    lines: "#6a4258",
  },
  /** Cold and dark, with something that can't be seen at the edges. */
  dread: {
    grade: "saturate(0.45) contrast(1.2) brightness(1.08)",
    light: ["soft-light", 0.9, "#123f3a", "#3a0d14"],
    corners: "rgba(0,4,6,0.86)",
    grain: 0.22,
  },
  /** Film of an old case: hardly any colour, hard light. */
  noir: {
    grade: "saturate(0.2) contrast(1.36) brightness(0.98)",
    light: ["soft-light", 0.7, "#1b2c44", "#c08a4a"],
    corners: "rgba(4,6,12,0.8)",
    grain: 0.2,
  },
  /** A coloured print from an old book of tales. */
  tale: {
    flat: 0.6,
    grade: "saturate(0.95) contrast(0.95) brightness(1.08)",
    light: ["multiply", 0.55, "#f8e6c0", "#e4c08a"],
    lines: "#4a2c1c",
    grain: 0.14,
  },
  /** Inked lines over clean colours. */
  inked: { flat: 0.5, grade: "saturate(1.28) contrast(1.06) brightness(1.05)", lines: "#20141e" },
  /** A page to be read aloud from: light colours and a soft line. */
  bedtime: {
    flat: 0.8,
    grade: "saturate(1.15) contrast(0.9) brightness(1.08)",
    light: ["soft-light", 0.55, "#fff0c4", "#ffc7b0"],
    lines: "#8a5a52",
    grain: 0.08,
  },
  /** Cold blue against firelight. */
  wuxia: { ...steel, words: "江湖 高山 夜" },
  /** The same wherever and whenever it plays. */
  swords: steel,
  /** Black ink on white paper, with a breath of colour. */
  ink: { words: "水墨", hand: "brush" },
  /** Thick paint, laid on with a broad brush. */
  impasto: {
    least: 0.006,
    heads: { cartoon: 0.6 },
    grade: "saturate(1.25) contrast(1.12)",
    light: ["soft-light", 0.45, "#ffd9a0", "#3a2a7a"],
    over: brushwork(0.5),
  },
  /** Oil on canvas: one sees each stroke. */
  oil: { least: 0.006, grade: "saturate(1.25) contrast(1.08)", over: brushwork(1) },
  /** Kneaded by hand: soft forms with a dull shine, and the marks of fingers. */
  clay: { grade: "saturate(1.25) brightness(1.04)", over: emboss, grain: 0.1 },
  /** Flat colours without a line. */
  flat: { flat: 0.55, tones: 12, grade: "saturate(1.1) brightness(1.05)" },
  /** Cheap inks on newsprint. */
  comic: {
    words: "城市 白天",
    flat: 0.45,
    style: "comic",
    grade: "saturate(1.4) contrast(1.12)",
    light: ["multiply", 0.5, "#fff0b8", "#ffe0a0"],
  },
  /** Steel in cold light, its edges lit. */
  mecha: {
    words: "铠甲 赛博 霓虹",
    made: "steel",
    light: ["soft-light", 0.4, "#39d2ff", "#16264a"],
  },
  /** A game of thirty years ago. */
  pixel: { style: "pixel", least: 0.02 },
  /** Pencil on paper. */
  sketch: { style: "sketch" },
  /** Black and white film. */
  mono: { style: "mono" },
  /** Drawn in lines, each by its own hand. */
  outline: { hand: "outline" },
  chalk: { hand: "chalk" },
  papercut: { hand: "papercut" },
  pencil: { hand: "pencil" },
  woodcut: { hand: "woodcut" },
  sticker: { hand: "sticker" },
  mark: { hand: "mark" },
  /** Sewn in crosses. */
  stitch: { flat: 0.7, grade: "saturate(1.2)", over: crosses, least: 0.01 },
  /** Brass, soot and turning wheels. */
  brass: {
    words: "大衣 暖光",
    grade: "sepia(0.72) contrast(1.22) saturate(1.25) brightness(0.92)",
    light: ["soft-light", 0.6, "#ffc46a", "#3a1c0a"],
    over: gears,
    corners: "rgba(24,12,4,0.72)",
  },
} satisfies Record<string, Look>;

export const isInk = ({ hand }: Look) => hand === "brush" || hand === "silk";

/** What landscapes are painted in, and what a few strokes show. */
export const isBrushwork = (look: Look) => isInk(look) || look.hand === "water";

export type LookName = keyof typeof looks;
