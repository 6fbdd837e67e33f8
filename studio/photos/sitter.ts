import { type Canvas, createCanvas, type SKRSContext2D } from "@napi-rs/canvas";
import type { Mood } from "../picture/mood";
import { mix, white } from "../renderer/colour";
import { blank, copyOf, type Picture, ramp, spot } from "../renderer/paint";
import { cutFigure, type Figure } from "./figure";
import { drawnOn } from "./mask";
import type { PetFace } from "./pets";
import { type Face, findFace } from "./sight";
import type { Model } from "./stand";

/** Someone from a photo, who takes the place of a painted figure. */
export interface Sitter extends Figure {
  face?: Face;
  /** Set where they wear other clothes. */
  model?: Model;
  /** Set where it is an animal that wears something. */
  pet?: PetFace;
}

/** The longer side of a photo: more than this a phone never shows. */
export const LARGEST = 1600;

export function sitterOf(photo: Picture): Sitter {
  const canvas = copyOf(photo, LARGEST);
  const { width, height } = canvas;
  const whole = { picture: canvas, left: 0, right: width, top: 0, foot: height };
  const face = findFace(canvas);
  return {
    ...(cutFigure(canvas) ?? whole),
    ...(face && { face }),
  };
}

interface Place {
  size: number;
  x: number;
  y: number;
}

interface Scene {
  mood: Mood;
  /** The part of the height that stays free above the head. */
  headroom?: number;
}

/** Where the photo of a sitter lies on the picture. */
export const placeOf = (
  sitter: Sitter,
  width: number,
  height: number,
  { headroom = 0 }: Pick<Scene, "headroom">,
): Place =>
  upToSides(
    sitter,
    width,
    sitter.face
      ? beforeCamera(sitter, sitter.face, width, height, headroom)
      : onGround(sitter, width, height),
  );

/** Puts the sitter where a close portrait has its figure, in the light of the scene. */
export function seat(sitter: Sitter, width: number, height: number, scene: Scene): Canvas {
  const { mood } = scene;
  const pen = blank(width, height);
  const { picture } = sitter;
  const { size, x, y } = placeOf(sitter, width, height, scene);
  pen.drawImage(picture, x, y, picture.width * size, picture.height * size);
  const lit = light(pen.canvas, mood);
  const isStanding = y + sitter.foot * size < height - 2;
  if (!isStanding) return lit;
  const ground = createCanvas(width, height);
  const shade = ground.getContext("2d");
  const foot = y + sitter.foot * size,
    half = ((sitter.right - sitter.left) * size) / 2;
  spot(shade, x + sitter.left * size + half, foot, half * 1.1, height * 0.035, [0, 0, 0], 0.55);
  shade.drawImage(lit, 0, 0);
  return ground;
}

/** What the photo cuts off has to be cut off by the picture as well. */
const cutsOf = ({ left, right, top, foot, picture: { width, height } }: Sitter) => ({
  isLeftCut: left < width * 0.015,
  isRightCut: right > width * 0.985,
  isTopCut: top < height * 0.015,
  isFootCut: foot > height * 0.985,
});

/** So far from its sides the eyes may lie, in parts of the width of a picture. */
const ASIDE = 0.4;

/** The eyes where portraits have them, and nobody ends within the picture. */
function beforeCamera(
  sitter: Sitter,
  { eyes, mouth }: Face,
  width: number,
  height: number,
  headroom: number,
): Place {
  const { picture, foot } = sitter;
  const { isLeftCut, isRightCut, isTopCut } = cutsOf(sitter);
  const wanted = 0.118 * Math.min(height, width * 1.45);
  const near = wanted / Math.hypot(mouth[0] - eyes[0], mouth[1] - eyes[1]);
  const line = height * (0.38 + headroom);
  const enough = Math.max(
    near,
    (height - line) / (foot - eyes[1]),
    isTopCut ? line / eyes[1] : 0,
    isLeftCut ? (ASIDE * width) / eyes[0] : 0,
    isRightCut ? (ASIDE * width) / (picture.width - eyes[0]) : 0,
  );
  const both = isLeftCut && isRightCut ? width / picture.width : 0;
  const size = Math.max(both, Math.min(enough, near * 1.4));
  return {
    size,
    x: width / 2 - eyes[0] * size,
    y: Math.max(line - eyes[1] * size, height - foot * size),
  };
}

/** Where the photo cuts somebody off at a side, the picture ends too. */
function upToSides(sitter: Sitter, width: number, { size, x, y }: Place): Place {
  const { isLeftCut, isRightCut } = cutsOf(sitter);
  const left = isLeftCut ? Math.min(0, x) : x;
  return { size, y, x: isRightCut ? Math.max(left, width - sitter.picture.width * size) : left };
}

/** All of the figure, on the ground; what is too near for that fills the picture. */
function onGround(sitter: Sitter, width: number, height: number): Place {
  const { left, right, top, foot, picture } = sitter;
  const { isTopCut, isFootCut } = cutsOf(sitter);
  const size = isTopCut
    ? height / picture.height
    : Math.min((width * 0.9) / (right - left), (height * 0.74) / (foot - top));
  const floor = isFootCut || isTopCut ? height : height * 0.93;
  return { size, x: width / 2 - ((left + right) / 2) * size, y: floor - foot * size };
}

/** Where the photo ended within the picture, the figure fades. */
export function soften(pen: SKRSContext2D, left: number, right: number) {
  const { width, height } = pen.canvas;
  const reach = width * 0.09;
  pen.globalCompositeOperation = "destination-out";
  for (const [edge, inside] of [
    [left, left + reach],
    [right, right - reach],
  ] as const) {
    if (edge <= 0 || edge >= width) continue;
    pen.fillStyle = ramp(pen, [edge, 0], [inside, 0], [0, "#000"], [1, "rgba(0,0,0,0)"]);
    pen.fillRect(Math.min(edge, inside), 0, reach, height);
  }
  pen.globalCompositeOperation = "source-over";
}

/** The light of the scene on a figure. */
export const light = (figure: Canvas, { glow, sky, sun, night }: Mood): Canvas =>
  drawnOn(figure, (pen) => {
    const { width, height } = figure;
    const start = sun[0] < 0.5 ? 0 : width;
    for (const [operation, alpha, from, to] of [
      ["multiply", 0.12 + 0.21 * night, mix(glow, white, 0.5), mix(sky[1], white, 0.35)],
      ["soft-light", 0.24, glow, sky[0]],
    ] as const) {
      pen.globalCompositeOperation = operation;
      pen.globalAlpha = alpha;
      pen.fillStyle = ramp(pen, [start, 0], [width - start, height], [0, from], [1, to]);
      pen.fillRect(0, 0, width, height);
    }
  });
