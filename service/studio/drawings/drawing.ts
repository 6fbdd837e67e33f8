import { type Canvas, type Image, loadImage } from "@napi-rs/canvas";
import { drawComic } from "../pages/comic";
import { drawEmblem } from "../pages/emblems";
import { keepPhoto, paintAfter } from "../photos/references";
import { sitterOf } from "../photos/sitter";
import { type Brief, readBrief } from "../picture/brief";
import { paint } from "../picture/picture";
import { namesSubject, spokenIn, studioWords, titleOf } from "../picture/promptWords";
import { applyLook, type LookName, lookFor, looks } from "./looks";
import { gridIn, paintPanels } from "./panels";

type Mode = 0 | 1 | 2;

export interface Drawing {
  look: LookName;
  /** A picture that the drawing goes by, and how: 2 freely, 1 for its face, 0 for its subject. */
  reference?: { photo: Uint8Array; mode: Mode };
  /** What it shows, in words that the studio knows; without them the text tells. */
  scene?: string;
}

interface Wish extends Drawing {
  text: string;
  seed: number;
  width: number;
  height: number;
}

/** Draws what a user described, in the chosen style. */
export async function drawPrompt({ text, seed, width, height, ...wish }: Wish): Promise<Canvas> {
  const { reference, scene = studioWords(text) } = wish;
  const look = lookFor(wish.look, text);
  const title = titleOf(text, seed);
  const page = reference ? undefined : drawPage(text, seed, width, height, wish);
  if (page) return page;
  const { style: _, ...words } = readBrief(`${scene} ${look.words ?? ""}`, seed);
  const brief = { ...words, headroom: title.isAsked ? 0.2 : look.headroom };
  const [, across, down] = gridIn(text) ?? [];
  const canvas = reference
    ? drawAfter(
        await loadImage(reference.photo),
        modeFor(reference.mode, text),
        brief,
        width,
        height,
      )
    : across && down
      ? paintPanels(brief, across, down, width, height)
      : paint(brief, width, height);
  applyLook(canvas, look, seed, title);
  return canvas;
}

/** Some prompts ask for more than a picture: a family's name as an emblem, or a comic with its lines. */
function drawPage(
  text: string,
  seed: number,
  width: number,
  height: number,
  { scene, look }: Drawing,
): Canvas | undefined {
  const [, sign] = /“(.)”/u.exec(text) ?? [];
  if (sign && /字|姓|头像/.test(text)) {
    const canvas = drawEmblem(scene ?? studioWords(text), seed, width, height, sign);
    applyLook(canvas, looks[look], seed, { title: sign, isAsked: false });
    return canvas;
  }
  const spoken = spokenIn(text);
  if (!text.includes("漫画") || spoken.length < 3) return undefined;
  const story = [text, ...spoken.map(({ before }) => before)].map((part) => studioWords(part));
  const lines = spoken.map(({ line }) => line).join("\n");
  const hand = look === "clear" || look === "soft" ? undefined : looks[look];
  return drawComic(scene ?? story.join("；"), seed, width, height, lines, hand);
}

/** "换上西装" or "放在樱花树下" speaks of what the photo shows. */
const modeFor = (mode: Mode, prompt: string): Mode =>
  mode === 2 && !namesSubject(prompt) ? 1 : mode;

/** Shows the photo's subject, all of it or from near, or something new in the photo's colours. */
function drawAfter(photo: Image, mode: Mode, brief: Brief, width: number, height: number) {
  if (mode === 2) return paintAfter(photo, brief, width, height);
  const { face, ...figure } = sitterOf(photo);
  if (!face) return keepPhoto(photo, brief, width, height);
  return paint({ ...brief, sitter: mode === 1 ? { ...figure, face } : figure }, width, height);
}
