import JSZip from "jszip";
import PptxGenJS from "pptxgenjs";
import type { PptOutline } from "@/writing/slides/pptTask";
import { type Look, lookFor } from "./looks";
import { contentsTitle, coverTitle, defineMasters, pageTitle, writeTitle } from "./masters";
import { drawMotif } from "./motifs";
import { drawPoints } from "./points";
import { font, numbered, write } from "./words";

/** Draws a presentation of an outline. The same outline always gives the same bytes. */
export async function drawDeck(outline: PptOutline) {
  const { title, textList } = outline;
  const look = lookFor(title);
  const deck = new PptxGenJS();
  deck.layout = "LAYOUT_WIDE";
  deck.theme = { headFontFace: font, bodyFontFace: font };
  deck.title = title;
  deck.author = deck.company = "Tarvo AI";
  defineMasters(deck, look);
  drawCover(deck, look, outline);
  drawContents(deck, look, outline);
  let place = 0;
  textList.forEach(({ chapter_content }, index) => {
    for (const page of chapter_content) {
      const slide = deck.addSlide({ masterName: "内容" });
      drawHead(slide, look, outline, index);
      writeTitle(slide, page.chapter_detail_page_title, pageTitle);
      drawPoints(slide, look, page, place);
      place += 1;
    }
  });
  return timeless(await deck.write({ outputType: "nodebuffer" }));
}

function drawCover(deck: PptxGenJS, look: Look, { title, contents }: PptOutline) {
  const slide = deck.addSlide({ masterName: "封面" });
  drawMotif(slide, look);
  slide.addShape("rect", { x: 0.9, y: 1.5, w: 0.9, h: 0.09, fill: { color: look.second } });
  writeTitle(slide, title, coverTitle);
  const rows = [contents.slice(0, 3), contents.slice(3)].map((row) => row.join("  ·  "));
  write(slide, rows.join("\n"), [0.9, 4.5, 6.4, 1.2], {
    size: 17,
    color: "FFFFFF",
    transparency: 25,
  });
}

function drawContents(deck: PptxGenJS, look: Look, { title, contents }: PptOutline) {
  const slide = deck.addSlide({ masterName: "目录" });
  writeTitle(slide, "目录", contentsTitle);
  write(slide, title, [0.9, 1.95, 2.9, 3], { size: 16, color: "FFFFFF", transparency: 25 });
  const step = Math.min(1.25, 5.7 / contents.length);
  const top = (7.5 - step * contents.length) / 2;
  contents.forEach((name, index) => {
    const y = top + index * step;
    const middle = { valign: "middle", bold: true } as const;
    write(slide, numbered(index), [5.3, y, 1, step], {
      ...middle,
      size: 30,
      color: index === 0 ? look.second : look.accent,
    });
    write(slide, name, [6.5, y, 6, step], { ...middle, size: 24, color: look.ink });
  });
}

/** Which chapter it is, and how far the talk has come. */
function drawHead(slide: PptxGenJS.Slide, look: Look, { contents }: PptOutline, chapter: number) {
  const name = `${numbered(chapter)}  ${contents[chapter]}`;
  write(slide, name, [0.8, 0.55, 8, 0.3], { size: 13, bold: true, color: look.accent });
  const size = 0.42;
  contents.forEach((_, index) => {
    const x = 12.53 - (contents.length - index) * (size + 0.08) + 0.08;
    const color = index === chapter ? look.accent : look.muted;
    const transparency = index === chapter ? 0 : 70;
    slide.addShape("rect", { x, y: 0.66, w: size, h: 0.06, fill: { color, transparency } });
  });
}

const beginning = new Date(2026, 0, 1);

/** The library writes down when it made the file, and each part of it. */
async function timeless(file: Parameters<typeof JSZip.loadAsync>[0]) {
  const zip = await JSZip.loadAsync(file);
  const core = await zip.file("docProps/core.xml")?.async("string");
  const always = core?.replace(/\d{4}-\d\d-\d\dT[\d:]+Z/g, "2026-01-01T00:00:00Z");
  zip.file("docProps/core.xml", always ?? "");
  for (const entry of Object.values(zip.files)) entry.date = beginning;
  return new Uint8Array(await zip.generateAsync({ type: "arraybuffer", compression: "DEFLATE" }));
}
