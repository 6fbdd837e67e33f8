import type { Canvas } from "@napi-rs/canvas";
import { recast } from "../films/takes";
import { type Brief, isOldStyle, readBrief, type Wish } from "../picture/brief";
import { moodOf } from "../picture/mood";
import { paint } from "../picture/picture";
import { type Colour, css, mix, tone, white } from "../renderer/colour";
import type { Typeface } from "../renderer/fonts";
import { apart, boxes, disc, fall, sweep } from "../renderer/paint";
import { createRandom } from "../renderer/random";
import { board, write } from "../renderer/shapes";
import { card, collage, cover, type Page, rowsOf, type Scene, shadow, subtitle } from "./collage";

/** What announces a film, beside its first picture. */
export interface Bill {
  design: "offer" | "drama" | "talk" | "change" | "blend" | "print";
  title: string;
  /** Said in it, or told of it. */
  line?: string;
  /** Further pictures, in words. */
  prints?: readonly string[];
}

type Design = (page: Page, bill: Wish & Bill, brief: Brief) => void;

export function drawBill(bill: Wish & Bill): Canvas {
  const brief = readBrief(bill.text, bill.seed);
  return collage((page) => designs[bill.design](page, bill, brief))(bill.width, bill.height);
}

const show =
  (brief: Brief): Scene =>
  (width, height) =>
    paint(brief, width, height);

const designs: Record<Bill["design"], Design> = {
  /** Large letters over the foot of the picture; in a wide one they stand at the left. */
  drama(page, { title, line = "", seed }, brief) {
    const { pen, tall } = page;
    const isWide = tall < 240;
    // Nobody stands behind a title at the left.
    cover(page, show(isWide ? { ...brief, aside: 0.22 } : brief));
    const rows = rowsOf(title, isWide ? 5 : 4);
    const longest = Math.max(...rows.map((row) => [...row].length));
    const room = isWide ? 150 : 262;
    const size = Math.min(room / longest, isWide ? 44 : 78);
    const foot = isWide ? tall * 0.5 + size * (rows.length - 1) * 0.55 : tall - (line ? 66 : 44);
    shade(page, brief, isWide);
    const random = createRandom(seed);
    const hot = random.pick([tone(0.9, 0.14, 88), tone(0.88, 0.07, 20), tone(0.93, 0.05, 230)]);
    apart(pen, [isWide ? 14 + room / 2 : 150, foot, 1, isWide ? 0 : -0.045], () => {
      rows.forEach((row, index) => {
        const y = -(rows.length - 1 - index) * size * 1.08 - (isWide ? 0 : size * 0.3);
        emboss(page, row, y, size, isOldStyle(brief) ? "brush" : "sans", hot);
      });
    });
    if (line === "") return;
    const small = Math.min(isWide ? 9 : 17, (isWide ? 140 : 268) / [...line].length);
    const x = isWide ? 14 + room / 2 : 150;
    write(page, line, x, isWide ? foot + size * 0.95 : tall - 34, { size: small, align: "center" });
  },

  /** The goods, or the shop, on a card that lies over the film. Goods alone need none. */
  offer(page, { line = "", prints: [goods = ""] = [] }, brief) {
    const { pen, tall } = page;
    cover(page, show(brief));
    if (brief.subject.kind !== "person") return;
    const offered = recast(goods, brief);
    const deep = mix(moodOf(brief).sky[0], [0, 0, 0], 0.85);
    boxes(pen, fall(pen, tall * 0.62, tall, css(deep, 0), css(deep, 0.8)))`0 0 300 ${tall}`;
    const top = tall - 92;
    pen.save();
    shadow(page, 14, 4, 0.4);
    pen.fillStyle = "rgba(255,255,255,0.96)";
    board(pen, [14, top], [272, 78], 18);
    pen.restore();
    card(page, show(offered), [22, top + 8, 62, 62], { round: 12, rim: 0 });
    write(page, goods, 98, top + 27, { size: 22, weight: 800, colour: "#1d1f26" });
    const call = offered.subject.kind === "room" ? "到店看看 ›" : "同款好物 ›";
    write(page, call, 98, top + 55, { size: 17, weight: 700, colour: "#f0392b" });
    if (line === "") return;
    const size = Math.min(21, 270 / line.length);
    pen.save();
    shadow(page, 6, 1, 0.9);
    write(page, line, 150, top - 24, { size, weight: 800, align: "center" });
    pen.restore();
  },

  /** Someone speaking, with what they say at the foot. */
  talk(page, { line = "" }, brief) {
    cover(page, show(brief));
    subtitle(page, line);
  },

  /** What it has become, and a small print of what it was. */
  change(page, { prints = [] }, brief) {
    const { pen, tall } = page;
    const [after = ""] = prints.slice(-1);
    cover(page, show(recast(after, brief)));
    const size = 96,
      y = tall - size * 1.25 - 18;
    card(page, show(brief), [18, y, size, size * 1.25], { round: 14, rim: 4 });
    pen.save();
    shadow(page, 8, 2);
    disc(pen, 18 + size + 4, y + size * 0.62, 15, "#fff");
    pen.restore();
    const arrow = { size: 30, weight: 900, colour: "#2862ff", align: "center" } as const;
    write(page, "›", 18 + size + 4, y + size * 0.6, arrow);
  },

  /** One of its further pictures. */
  print: (page, { prints: [text = ""] = [] }, brief) => cover(page, show(recast(text, brief))),

  /** The film above the pictures that it was made from. */
  blend(page, { prints = [] }, brief) {
    const { tall } = page;
    const isWide = tall < 240;
    cover(page, show(brief));
    const size = isWide ? 44 : 74,
      gap = isWide ? 10 : 16;
    const left = (300 - prints.length * size - (prints.length - 1) * gap) / 2;
    prints.forEach((text, index) => {
      const x = left + index * (size + gap);
      card(page, show(recast(text, brief)), [x, tall - size - 18, size, size], { round: 12 });
      if (index === 0) return;
      const plus = { size: 22, weight: 900, align: "center" } as const;
      write(page, "+", x - gap / 2, tall - size / 2 - 18, plus);
    });
  },
};

/** Darkens what letters stand on, in the colours of the hour. */
function shade({ pen, tall }: Page, brief: Brief, isWide: boolean) {
  const deep = mix(moodOf(brief).sky[0], [0.004, 0.003, 0.01], 0.88);
  pen.fillStyle = isWide
    ? sweep(pen, 0, 210, css(deep, 0.85), css(deep, 0.55), css(deep, 0))
    : fall(pen, tall * 0.5, tall, css(deep, 0), css(deep, 0.75), css(deep, 0.95));
  pen.fillRect(0, 0, 300, tall);
}

/** A row of letters that shine from light to `hot`, with a dark edge. */
function emboss(page: Page, row: string, y: number, size: number, face: Typeface, hot: Colour) {
  const { pen } = page;
  const shine = [white, mix(hot, white, 0.3), hot].map((colour) => css(colour));
  const bright = fall(pen, y - size / 2, y + size / 2, ...shine);
  const type = { size, face, weight: 900, align: "center", halo: "rgba(22,10,16,0.9)" } as const;
  for (const colour of ["rgb(22,10,16)", bright]) write(page, row, 0, y, { ...type, colour });
}
