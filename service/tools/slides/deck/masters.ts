import type PptxGenJS from "pptxgenjs";
import type { Look } from "./looks";
import { type Box, font, headingSize } from "./words";

interface Title {
  box: Box;
  /** In points, as long as the words fit. */
  size: number;
}

export const coverTitle: Title = { box: [0.9, 2, 6.6, 2.2], size: 46 };
export const contentsTitle: Title = { box: [0.9, 0.9, 3, 0.9], size: 36 };
export const pageTitle: Title = { box: [0.8, 0.95, 11.73, 0.8], size: 30 };

/** The words stand where the master has its title, which presentations list by it. */
export function writeTitle(slide: PptxGenJS.Slide, text: string, { box, size }: Title) {
  // Only a part of a text can have another size than the master.
  const fontSize = headingSize(text, box, size);
  slide.addText([{ text, options: { fontSize } }], { placeholder: "标题" });
}

/** The kinds of pages, from which users can also make their own. */
export function defineMasters(deck: PptxGenJS, look: Look) {
  const title = ({ box: [x, y, w, h], size: fontSize }: Title, color: string) => ({
    placeholder: {
      options: {
        name: "标题",
        type: "title" as const,
        ...{ x, y, w, h, fontSize, color },
        bold: true,
        align: "left" as const,
        valign: "middle" as const,
        margin: 0,
        fontFace: font,
      },
      text: "标题",
    },
  });
  deck.defineSlideMaster({
    title: "封面",
    background: { color: look.deep },
    objects: [title(coverTitle, "FFFFFF")],
  });
  deck.defineSlideMaster({
    title: "目录",
    background: { color: look.paper },
    objects: [
      { rect: { x: 0, y: 0, w: 4.3, h: 7.5, fill: { color: look.deep } } },
      { rect: { x: 4.3, y: 0, w: 0.09, h: 7.5, fill: { color: look.second } } },
      title(contentsTitle, "FFFFFF"),
    ],
  });
  deck.defineSlideMaster({
    title: "内容",
    background: { color: look.paper },
    objects: [title(pageTitle, look.ink)],
    slideNumber: {
      x: 12,
      y: 6.9,
      w: 0.55,
      h: 0.3,
      align: "right",
      fontSize: 11,
      color: look.muted,
    },
  });
}
