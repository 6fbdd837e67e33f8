import { type Brief, readBrief, withShot } from "../picture/brief";
import { paint, paintLayers } from "../picture/picture";
import { type Colour, mix, tone, white } from "../renderer/colour";
import { blank, boxes, fall, sweep } from "../renderer/paint";
import { createRandom } from "../renderer/random";
import { write } from "../renderer/shapes";
import { drawCharacter } from "./character";
import type { Layout } from "./collage";
import { drawComic } from "./comic";
import { drawEmblem } from "./emblems";
import { exposeTwice } from "./exposure";
import { drawPetals } from "./petals";
import { drawPhotoGuide } from "./photoGuide";

const facing = (brief: Brief): Brief =>
  brief.subject.kind === "person"
    ? { ...brief, subject: { ...brief.subject, pose: "front", expression: { smile: 0.5 } } }
    : brief;

/** What papers are taken before. */
// biome-ignore format: a short table
const grounds: [RegExp, Colour][] = [
  [/蓝底/, tone(0.62, 0.12, 245)], [/白底/, tone(0.95, 0.005, 250)], [/红底/, tone(0.55, 0.18, 27)],
  [/灰底/, tone(0.72, 0.01, 250)],
];

/** A small shop from across the street, with its name over the door. */
export function drawShopfront({ text, seed, width, height, title }: Parameters<Layout>[0]) {
  const scene = { subject: { kind: "view" }, setting: "shopfront", land: [], sign: title } as const;
  return paint({ ...readBrief(text, seed), ...scene }, width, height);
}

export const layouts = {
  comic: drawComic,

  /** A figure filled with a landscape. */
  exposure: exposeTwice,

  /** A portrait for papers: plain ground, even light. */
  card({ text, seed, width, height }) {
    const brief = facing(readBrief(`${text.replace(/.底/, "")} 证件照`, seed));
    const pen = blank(width, height);
    const [, ground] =
      grounds.find(([words]) => words.test(text)) ?? createRandom(seed).pick(grounds);
    boxes(pen, fall(pen, 0, height, mix(ground, white, 0.12), ground))`0 0 ${width} ${height}`;
    const face: Brief = { ...withShot(brief, "close"), mood: "studio" };
    const { subject } = paintLayers(face, width, height);
    if (subject) pen.drawImage(subject, 0, 0);
    return pen.canvas;
  },

  character: drawCharacter,

  photoGuide: drawPhotoGuide,

  surname: drawEmblem,

  shopfront: drawShopfront,

  /** A portrait whose far side blows away as petals. */
  petals: drawPetals,

  /** A wide strip with a title, and after a line break a few words, beside the subject. */
  banner({ text, seed, width, height, title = "" }) {
    // Nobody stands behind the title.
    const canvas = paint({ ...readBrief(text, seed), aside: 0.24 }, width, height);
    const pen = canvas.getContext("2d");
    const [name = "", words = ""] = title.split("\n");
    pen.fillStyle = sweep(pen, 0, width * 0.6, "rgba(0,0,0,0.6)", "rgba(0,0,0,0)");
    pen.fillRect(0, 0, width, height);
    write({ pen }, name, height * 0.19, height * 0.43, { size: height * 0.25, weight: 900 });
    const small = { size: height * 0.12, weight: 400, colour: "rgba(255,255,255,0.85)" };
    write({ pen }, words, height * 0.2, height * 0.7, small);
    return canvas;
  },
} satisfies Record<string, Layout>;

export type LayoutName = keyof typeof layouts;
