import type { Canvas } from "@napi-rs/canvas";
import { styles } from "../picture/styles";
import type { Title } from "../picture/writing";
import { createRandom } from "../renderer/random";
import {
  blots,
  cover,
  emboss,
  flatten,
  grade,
  hatch,
  lay,
  linesOf,
  noise,
  paperRim,
  type Sheet,
  tint,
  vignette,
} from "./effects";
import {
  display,
  gears,
  moonGate,
  panel,
  printTitle,
  sparkle,
  strokes,
  writeBeside,
  writeVerse,
} from "./ornaments";

export interface Look {
  /** What the style shows where the prompt names nothing else, in words that the studio knows. */
  words?: string;
  /** The part of the height that stays free above a figure. */
  headroom?: number;
  /** It has a place of its own for writing. */
  writes?: true;
  /** Turns the finished picture into one of this style. */
  finish(sheet: Sheet): void;
}

export function applyLook(
  canvas: Canvas,
  { finish, writes }: Look,
  seed: number,
  { title, isAsked, runsDown }: Title & { runsDown?: boolean },
) {
  const { width, height } = canvas;
  const pen = canvas.getContext("2d");
  const sheet = { canvas, pen, width, height, random: createRandom(seed), title };
  pen.save();
  finish(sheet);
  if (isAsked && !writes) {
    if (runsDown) writeBeside(sheet);
    else printTitle(sheet);
  }
  pen.restore();
}

function steel(sheet: Sheet) {
  grade(sheet, "contrast(1.2) saturate(0.85) brightness(1.12)");
  tint(sheet, "soft-light", 0.85, "#0f5a6c", "#e87a34");
  strokes(sheet);
  vignette(sheet, "rgba(3,10,16,0.75)");
}

/** Draws the lines of a picture over so many tones of it. Faces stay clear, however small they are. */
function outline(sheet: Sheet, colour: string, tones: number) {
  const lines = linesOf(sheet, 2.6, 24, colour);
  flatten(sheet, tones, sheet.height / 900);
  lay(sheet, lines, 0.7);
}

export const looks = {
  /** The studio's own hand, in clear light. */
  clear: {
    finish: (sheet) => grade(sheet, "contrast(1.07) saturate(1.12)"),
  },
  /** The same in pastel, through a soft lens. */
  soft: {
    finish(sheet) {
      grade(sheet, "contrast(0.88) saturate(0.95) brightness(1.05)");
      cover(sheet, "screen", 0.34, `blur(${sheet.width / 36}px) brightness(0.68)`);
      tint(sheet, "soft-light", 0.7, "#ffc4dc", "#a9b8f0");
    },
  },
  /** A photograph: muted, with grain and the light of an evening window. */
  photo: {
    finish(sheet) {
      grade(sheet, "saturate(0.6) contrast(1.24) brightness(0.98)");
      tint(sheet, "soft-light", 0.75, "#f2b878", "#1f4a66");
      noise(sheet, 0.3);
      vignette(sheet, "rgba(12,10,14,0.7)");
    },
  },
  /** A lacquered moon gate around the scene. */
  palace: {
    words: "汉服 园林",
    finish(sheet) {
      grade(sheet, "saturate(1.25) contrast(1.06)");
      tint(sheet, "soft-light", 0.35, "#ffe2a0", "#a82a1c");
      moonGate(sheet);
    },
  },
  /** Painted film scenery: flat light, fresh greens, brown lines. */
  meadow: {
    words: "草原 晴",
    finish(sheet) {
      const lines = linesOf(sheet, 3, 20, "#5a3b22");
      flatten(sheet, 9, sheet.width / 300);
      grade(sheet, "saturate(1.25) brightness(1.03)");
      tint(sheet, "soft-light", 0.45, "#9fdcff", "#a8d860");
      lay(sheet, lines, 0.8);
    },
  },
  /** A page with a large title. */
  poster: {
    headroom: 0.12,
    writes: true,
    finish(sheet) {
      grade(sheet, "contrast(1.1) saturate(1.2)");
      printTitle(sheet);
    },
  },
  /** Crayon on rough paper, with an uneven white rim. */
  crayon: {
    words: "草原",
    finish(sheet) {
      const lines = linesOf(sheet, 2.6, 16, "#7a4a3a");
      flatten(sheet, 10, sheet.width / 480);
      grade(sheet, "saturate(1.3) brightness(1.14) contrast(0.9)");
      lay(sheet, lines, 0.8);
      hatch(sheet);
      paperRim(sheet, 0.05, "#fffaf0");
      noise(sheet, 0.14);
    },
  },
  /** Wet washes that gather at their edges. */
  wash: {
    words: "汉服 桃花 晴",
    finish(sheet) {
      const lines = linesOf(sheet, 2.2, 14, "#4a5f78");
      flatten(sheet, 10, sheet.width / 420);
      grade(sheet, "saturate(1.3) brightness(1.12) contrast(0.84)");
      lay(sheet, lines, 0.95);
      blots(sheet);
      paperRim(sheet, 0.09, "#fbf8ef");
      noise(sheet, 0.16);
    },
  },
  /** Old silk: ink with a breath of colour, verse and seal. */
  silk: {
    words: "汉服 烟雨",
    writes: true,
    finish(sheet) {
      styles.ink(sheet.canvas);
      grade(sheet, "saturate(1.5) brightness(1.1)");
      tint(sheet, "multiply", 0.7, "#f3deb0", "#e2c48c");
      paperRim(sheet, 0.05, "#ecd5a2");
      noise(sheet, 0.16);
      writeVerse(sheet, "#2b2018");
    },
  },
  /** Clean lines, few tones of shade, a sparkle. */
  anime: {
    words: "校园",
    finish(sheet) {
      const lines = linesOf(sheet, 5, 18, "#3a2150");
      flatten(sheet, 6, sheet.width / 300);
      grade(sheet, "saturate(1.2) brightness(1.12)");
      tint(sheet, "soft-light", 0.6, "#8fd8ff", "#ff9fd0");
      lay(sheet, lines, 0.9);
      sparkle(sheet);
    },
  },
  /** Cold and dark, with something that can't be seen at the edges. */
  dread: {
    finish(sheet) {
      grade(sheet, "saturate(0.45) contrast(1.2) brightness(1.08)");
      tint(sheet, "soft-light", 0.9, "#123f3a", "#3a0d14");
      vignette(sheet, "rgba(0,4,6,0.86)");
      noise(sheet, 0.22);
    },
  },
  /** Film of an old case: hardly any colour, hard light. */
  noir: {
    finish(sheet) {
      grade(sheet, "saturate(0.2) contrast(1.36) brightness(0.98)");
      tint(sheet, "soft-light", 0.7, "#1b2c44", "#c08a4a");
      vignette(sheet, "rgba(4,6,12,0.8)");
      noise(sheet, 0.2);
    },
  },
  /** A coloured print from an old book of tales. */
  tale: {
    finish(sheet) {
      outline(sheet, "#4a2c1c", 12);
      grade(sheet, "saturate(0.95) contrast(0.95) brightness(1.08)");
      tint(sheet, "multiply", 0.55, "#f8e6c0", "#e4c08a");
      noise(sheet, 0.14);
    },
  },
  /** Inked lines over clean colours. */
  inked: {
    finish(sheet) {
      outline(sheet, "#20141e", 9);
      grade(sheet, "saturate(1.28) contrast(1.06) brightness(1.1)");
    },
  },
  /** A page to be read aloud from: light colours and a soft line. */
  bedtime: {
    finish(sheet) {
      outline(sheet, "#8a5a52", 14);
      grade(sheet, "saturate(1.15) contrast(0.84) brightness(1.2)");
      tint(sheet, "soft-light", 0.55, "#fff0c4", "#ffc7b0");
      noise(sheet, 0.08);
    },
  },
  /** Clean lines and flat shades, for the panels of a story. */
  cel: {
    finish(sheet) {
      const lines = linesOf(sheet, 3.2, 26, "#2a1c26");
      flatten(sheet, 7, sheet.width / 260);
      grade(sheet, "saturate(1.3) brightness(1.1)");
      lay(sheet, lines, 0.85);
    },
  },
  /** Cold blue against firelight, between drifting mist. */
  wuxia: { words: "江湖 高山 夜", finish: steel },
  /** The same wherever and whenever it plays. */
  swords: { finish: steel },
  /** Black ink on white paper. */
  ink: {
    words: "汉服 水墨",
    writes: true,
    finish(sheet) {
      styles.ink(sheet.canvas);
      grade(sheet, "grayscale(1) contrast(1.4) brightness(0.97)");
      paperRim(sheet, 0.12, "#f7f5ef");
      writeVerse(sheet, "#1c1b1a");
    },
  },
  /** Thick paint, laid on with a broad brush. */
  impasto: {
    finish(sheet) {
      grade(sheet, "saturate(1.2) contrast(1.05) brightness(1.05)");
      styles.oil(sheet.canvas);
      cover(sheet, "overlay", 0.22, "grayscale(1) contrast(1.4)");
    },
  },
  /** Kneaded by hand: soft forms with a dull shine, and the marks of fingers. */
  clay: {
    finish(sheet) {
      grade(sheet, `blur(${sheet.width / 260}px)`);
      emboss(sheet, sheet.width / 130);
      grade(sheet, "saturate(1.25) brightness(1.04)");
      noise(sheet, 0.1);
    },
  },
  /** Few flat colours without a line. */
  flat: {
    finish(sheet) {
      flatten(sheet, 6, sheet.width / 320);
      grade(sheet, "saturate(1.35) brightness(1.1) contrast(1.04)");
    },
  },
  /** Cheap inks on newsprint. */
  comic: {
    words: "城市 白天",
    writes: true,
    finish(sheet) {
      styles.comic(sheet.canvas);
      grade(sheet, "saturate(1.45) contrast(1.1)");
      tint(sheet, "multiply", 0.5, "#fff0b8", "#ffe0a0");
      panel(sheet);
    },
  },
  /** Steel, cold light and the lines of a head-up display. */
  mecha: {
    words: "铠甲 赛博 霓虹",
    finish(sheet) {
      grade(sheet, "saturate(0.42) contrast(1.25) brightness(1.12)");
      tint(sheet, "soft-light", 0.9, "#39d2ff", "#16264a");
      lay(sheet, linesOf(sheet, 2.4, 22, "#7defff"), 0.55);
      display(sheet);
    },
  },
  /** A game of thirty years ago. */
  pixel: { finish: ({ canvas }) => styles.pixel(canvas) },
  /** Pencil on paper. */
  sketch: { finish: ({ canvas }) => styles.sketch(canvas) },
  /** Black and white film. */
  mono: { finish: ({ canvas }) => styles.mono(canvas) },
  /** Brass, soot and turning wheels. */
  brass: {
    words: "大衣 暖光",
    finish(sheet) {
      grade(sheet, "sepia(0.72) contrast(1.22) saturate(1.25) brightness(0.92)");
      tint(sheet, "soft-light", 0.6, "#ffc46a", "#3a1c0a");
      gears(sheet);
      vignette(sheet, "rgba(24,12,4,0.72)");
    },
  },
} satisfies Record<string, Look>;

export type LookName = keyof typeof looks;
