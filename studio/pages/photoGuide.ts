import type { Canvas } from "@napi-rs/canvas";
import { readBrief, type Wish, withShot } from "../picture/brief";
import { paint } from "../picture/picture";
import { blank, boxes, type Dot, disc, fall } from "../renderer/paint";
import { write } from "../renderer/shapes";
import { drawCharacter } from "./character";
import { card, collage, type Page, type Scene } from "./collage";

/** Someone else is on the photo, the face is turned away, or it can't be made out. */
const faults = [
  { words: "侧脸" },
  { words: "情侣 毛衣 室内 白天", isOther: true },
  { words: "", filter: "blur(2.5px) brightness(0.4)" },
];

/** Shows without words which photo of someone is good, and which aren't. */
export const drawPhotoGuide = ({ text, seed, width, height }: Wish): Canvas =>
  collage((page) => {
    const { pen, tall } = page;
    boxes(pen, fall(pen, 0, tall, "#f4f6fa", "#dfe5ef"))`0 0 300 ${tall}`;
    card(page, (width, height) => drawCharacter({ text, seed, width, height }), [14, 14, 184, 272]);
    mark(page, [177, 265], 15, "#1fae6e", "√");
    for (const [index, { words, isOther = false, filter }] of faults.entries()) {
      const brief = withShot(readBrief(isOther ? words : `${text} ${words}`, seed), "close");
      const top = 14 + index * 93;
      card(
        page,
        seen((width, height) => paint(brief, width, height), filter),
        [210, top, 76, 86],
      );
      mark(page, [273, top + 73], 10, "#e5484d", "×");
    }
  })(width, height);

/** A picture as a bad camera takes it. */
const seen =
  (what: Scene, filter = "none"): Scene =>
  (width, height) => {
    const pen = blank(width, height);
    pen.filter = filter;
    pen.drawImage(what(width, height), 0, 0);
    return pen.canvas;
  };

/** A sign in a coloured disc. */
function mark(page: Page, [x, y]: Dot, radius: number, colour: string, sign: string) {
  disc(page.pen, x, y, radius * 1.16, "#fff");
  disc(page.pen, x, y, radius, colour);
  write(page, sign, x, y, { size: radius * 1.5, weight: 900, align: "center" });
}
