import type PptxGenJS from "pptxgenjs";
import type { PptOutline } from "@/writing/slides/pptTask";
import { drawIcon } from "./icons";
import type { Look } from "./looks";
import { type Box, font, numbered, write } from "./words";

export type Page = PptOutline["textList"][number]["chapter_content"][number];
type Point = Page["chapter_detail_content_title"][number];

/** What a page consists of below its title. */
interface Body {
  slide: PptxGenJS.Slide;
  look: Look;
  points: Point[];
}

const left = 0.8;
const top = 2.15;
const width = 11.73;
const height = 4.3;
const gap = 0.3;

/** Shows points in a form that suits how many there are, and what they say. */
export function drawPoints(slide: PptxGenJS.Slide, look: Look, page: Page, place: number) {
  const points = page.chapter_detail_content_title;
  const isWay = /步|流程|路线|阶段|过程|安排|从.+到/.test(page.chapter_detail_page_title);
  const isBrief = points.every(
    (point) => point.subtitle.length <= 12 && point.content.length <= 50,
  );
  const hasWay = isWay && isBrief && points.length > 2;
  const forms = hasWay ? [drawWay] : (formsFor[points.length] ?? [drawRows]);
  forms[place % forms.length]?.({ slide, look, points });
}

function drawStatement({ slide, look, points }: Body) {
  for (const { subtitle, content } of points) {
    slide.addShape("rect", { x: left, y: 2.6, w: 0.09, h: 2.9, fill: { color: look.accent } });
    write(slide, subtitle, [left + 0.55, 2.6, 10.6, 1], { size: 40, bold: true, color: look.ink });
    write(slide, content, [left + 0.55, 3.85, 9.6, 1.7], { size: 22, color: look.body });
  }
}

/** Cards beside each other; the first one stands out. */
function drawColumns({ slide, look, points }: Body) {
  const size = (width - gap * (points.length - 1)) / points.length;
  points.forEach(({ subtitle, content }, index) => {
    const x = left + index * (size + gap);
    const isFirst = index === 0;
    const inner = size - 0.8;
    const color = isFirst ? "FFFFFF" : look.ink;
    fill(slide, [x, top, size, height], isFirst ? look.deep : look.soft);
    const place: Box = [x + size - 1.25, top + height - 1.25, 0.85, 0.85];
    drawIcon(slide, subtitle + content, place, isFirst ? look.second : look.accent);
    write(slide, numbered(index), [x + 0.4, top + 0.4, inner, 0.75], {
      size: 36,
      bold: true,
      color: isFirst ? look.second : look.accent,
    });
    write(slide, subtitle, [x + 0.4, top + 1.25, inner, 0.6], { size: 24, bold: true, color });
    write(slide, content, [x + 0.4, top + 1.95, inner, 2.1], {
      size: 19,
      color: isFirst ? "FFFFFF" : look.body,
    });
  });
}

/** One below the other, with a line between them. */
function drawRows({ slide, look, points }: Body) {
  const step = height / points.length;
  points.forEach(({ subtitle, content }, index) => {
    const y = top + index * step;
    const line = { color: look.muted, width: 0.5, transparency: 55 };
    if (index > 0) slide.addShape("line", { x: left, y, w: width, h: 0, line });
    const middle = { valign: "middle" } as const;
    write(slide, numbered(index), [left, y, 1.1, step], {
      ...middle,
      size: Math.min(36, step * 26),
      bold: true,
      color: index === 0 ? look.second : look.accent,
    });
    write(slide, subtitle, [left + 1.3, y, 3.2, step], {
      ...middle,
      size: 24,
      bold: true,
      color: look.ink,
    });
    write(slide, content, [left + 4.8, y + 0.08, width - 4.8, step - 0.16], {
      ...middle,
      size: 19,
      color: look.body,
    });
  });
}

/** Two beside two. */
function drawGrid({ slide, look, points }: Body) {
  const [w, h] = [(width - gap) / 2, (height - gap) / 2];
  points.forEach(({ subtitle, content }, index) => {
    const x = left + (index % 2) * (w + gap);
    const y = top + Math.floor(index / 2) * (h + gap);
    fill(slide, [x, y, w, h], look.soft);
    badge(slide, look, index, [x + 0.35, y + 0.36, 0.62, 0.62]);
    write(slide, subtitle, [x + 1.25, y + 0.34, w - 1.6, 0.6], {
      size: 22,
      bold: true,
      color: look.ink,
    });
    write(slide, content, [x + 1.25, y + 0.94, w - 1.6, h - 1.08], { size: 17, color: look.body });
  });
}

/** Steps along a line. */
function drawWay({ slide, look, points }: Body) {
  const size = width / points.length;
  const y = top + 1;
  const line = { color: look.accent, width: 2, transparency: 55 };
  slide.addShape("line", { x: left + 0.35, y, w: width - size, h: 0, line });
  points.forEach(({ subtitle, content }, index) => {
    const x = left + index * size;
    badge(slide, look, index, [x, y - 0.4, 0.8, 0.8]);
    write(slide, subtitle, [x, y + 0.8, size - 0.35, 0.75], {
      size: 24,
      bold: true,
      color: look.ink,
    });
    write(slide, content, [x, y + 1.45, size - 0.35, 1.8], { size: 18, color: look.body });
  });
}

/** The first point on a coloured field, the others beside it. */
function drawLead({ slide, look, points: [first, ...others] }: Body) {
  const field = 4.4;
  const step = height / others.length;
  if (!first) return;
  fill(slide, [left, top, field, height], look.accent);
  const place: Box = [left + field - 1.6, top + height - 1.6, 1.15, 1.15];
  drawIcon(slide, first.subtitle + first.content, place, "FFFFFF");
  write(slide, first.subtitle, [left + 0.45, top + 0.45, field - 0.9, 0.7], {
    size: 30,
    bold: true,
    color: "FFFFFF",
  });
  write(slide, first.content, [left + 0.45, top + 1.25, field - 0.9, height - 1.6], {
    size: 20,
    color: "FFFFFF",
  });
  others.forEach(({ subtitle, content }, index) => {
    const [x, y] = [left + field + 0.6, top + index * step];
    const w = width - field - 0.6;
    const mark = { x, y: y + 0.25, w: 0.07, h: step - 0.5, fill: { color: look.second } };
    slide.addShape("rect", mark);
    write(slide, subtitle, [x + 0.4, y + 0.22, w - 0.4, 0.55], {
      size: 24,
      bold: true,
      color: look.ink,
    });
    write(slide, content, [x + 0.4, y + 0.85, w - 0.4, step - 1.05], {
      size: 19,
      color: look.body,
    });
  });
}

/** By the number of points. Pages that follow each other look different. */
const formsFor: Record<number, ((body: Body) => void)[] | undefined> = {
  1: [drawStatement],
  2: [drawColumns, drawRows],
  3: [drawColumns, drawRows, drawLead],
  4: [drawGrid, drawRows],
};

const fill = (slide: PptxGenJS.Slide, [x, y, w, h]: Box, color: string) =>
  slide.addShape("roundRect", { x, y, w, h, rectRadius: 0.12, fill: { color } });

const badge = (slide: PptxGenJS.Slide, look: Look, index: number, [x, y, w, h]: Box) =>
  slide.addText(String(index + 1), {
    ...{ x, y, w, h },
    shape: "ellipse",
    fill: { color: index === 0 ? look.second : look.accent },
    color: "FFFFFF",
    fontFace: font,
    bold: true,
    fontSize: 18,
    align: "center",
    valign: "middle",
    margin: 0,
  });
