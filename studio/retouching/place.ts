import { type Canvas, createCanvas } from "@napi-rs/canvas";
import { findBody } from "../photos/joints";
import { alphaOf, drawnOn, extended, frameOf, putBehind, without } from "../photos/mask";
import { findAllFaces } from "../photos/sight";
import { outlineOn } from "../photos/subject";
import { type Brief, readBrief } from "../picture/brief";
import { asMissing, undrawable } from "../picture/canDraw";
import { type Mood, moodOf } from "../picture/mood";
import { paintScene } from "../picture/picture";
import { type Refusal, refusalOf } from "../picture/possible";
import { isWhole, shownAt } from "../places/settings";
import { css, mix, scale, white } from "../renderer/colour";
import { blank, blurred, copyOf, cropped } from "../renderer/paint";
import { luma, pixelsOf } from "../renderer/pixels";
import { createRandom } from "../renderer/random";
import { readWish, type Word } from "../words/readWish";
import { firm, type Ground } from "./ground";
import { addGrain, outOfFocus } from "./lens";
import { tune } from "./light";

/** The longer side at which a place is painted: it lies out of focus. */
const painted = 1000;
/** A lens is so wide, in metres: what is far behind somebody becomes discs of this size beside them. */
const opening = 0.06;
/** Where painted land begins, in parts of a picture's height. */
const horizon = 0.58;

/** A place as words tell it, as a lens shows it behind someone. */
export const placeOf =
  (place: string, seed: number): Ground =>
  (photo) => {
    const { metre, foot, isWhole } = standingOn(photo);
    const { scene, mood } = sceneOf(place, copyOf(photo, painted), seed);
    const size = scene.height / photo.height;
    // Whoever asks for a place wants to see it.
    const far = 0.15 * opening * metre * size;
    const [end, begin] = [foot * size, horizon * scene.height];
    const soft = outOfFocus(
      scene,
      (_, row) => far * Math.min(1, Math.max(0.8, (end - row) / Math.max(1, end - begin))),
      5 * mood.night,
    );
    const pen = blank(photo.width, photo.height);
    pen.filter = "saturate(0.7)";
    pen.drawImage(soft, 0, 0, photo.width, photo.height);
    addGrain(pen.canvas, photo);
    return {
      ground: pen.canvas,
      lit: (subject) => {
        const shown = litBy(pen.canvas, tinted(firm(subject), mood));
        return isWhole ? onFeet(shown, metre) : shown;
      },
    };
  };

/** The same ground, out of focus but for the floor beside the feet. What the subject hides doesn't shine around it. */
export const softGround: Ground = (photo) => {
  const free = withoutSubject(copyOf(photo, painted));
  const { metre, foot, head } = standingOn(photo);
  const size = free.height / photo.height;
  const far = 0.5 * opening * metre * size;
  const ground = outOfFocus(
    free,
    (_, row) => far * Math.min(1, Math.max(0.1, (foot * size - row) / ((foot - head) * size))),
    2,
  );
  return { ground };
};

/** A photo on which what is beside the subject reaches over its place. */
function withoutSubject(photo: Canvas): Canvas {
  const { width, height } = photo;
  const subject = outlineOn(photo);
  const beside = subject ? without(photo, subject) : photo;
  const pen = extended(beside, [0.014], Math.max(width, height));
  pen.drawImage(beside, 0, 0);
  putBehind(pen.canvas, photo);
  return pen.canvas;
}

/** A wish for somebody at a place, by day unless words say otherwise. */
const here = "女孩全身站在";
function briefOf(place: string, seed: number): Brief {
  const isTold = readWish(place).words.some(({ draws }) => draws.mood);
  return readBrief(`${here}${place}${isTold ? "" : "，白天"}`, seed);
}

/** What words tell of a place and its picture wouldn't show, and the nearest place that it would. */
export function missingAt(place: string, seed: number): Refusal | undefined {
  const missing = refusalOf(`${here}${place}`, (wish) => {
    const telling = readWish(wish);
    const own = telling.words.filter(({ at }) => at >= here.length);
    const brief = briefOf(wish.slice(here.length), seed);
    const lost = own.find((word) => !isSeenAt(brief, word));
    if (lost) return asMissing(lost, telling);
    const isPlace = own.some(({ draws }) => draws.setting ?? draws.land ?? draws.mood);
    return isPlace ? undrawable(telling) : { name: wish.slice(here.length), at: here.length };
  });
  return missing && { ...missing, rest: missing.rest?.replace(here, "") };
}

/** Only what belongs to a place is painted there, and nobody who does something. */
function isSeenAt({ setting, room, land = [] }: Brief, { kind, part, draws }: Word): boolean {
  if (draws.isPlain || draws.thing === shownAt(setting)) return true;
  if (kind === "person") return part !== "subject";
  if (draws.animal ?? draws.pose) return false;
  if (draws.land && !isWhole(setting)) return draws.land.every((name) => land.includes(name));
  if (draws.setting) return draws.setting === setting && (!draws.room || draws.room === room);
  return draws.thing === undefined;
}

/**
 * What is behind someone at a place, and its light. Skies and seas have little that chance could place: it also chooses
 * how near to them one stands. The side with the sun is left out: nobody takes a photo into it, and out of focus it
 * would be a plate.
 */
function sceneOf(place: string, { width, height }: Canvas, seed: number) {
  const brief = briefOf(place, seed);
  const mood = moodOf(brief);
  const [sunny] = mood.sun;
  const { back } = paintScene(brief, width, height);
  const near = createRandom(seed).between(1.12, 1.25) / Math.max(sunny, 1 - sunny);
  const left = sunny > 0.5 ? 0 : near - 1;
  const pen = blank(width, height);
  pen.drawImage(back, -left * width, (1 - near) * height, near * width, near * height);
  return { scene: pen.canvas, mood };
}

/** How large someone is on a photo, how high their head is, and how far down they stand, even below it. */
function standingOn(photo: Canvas) {
  const [face] = findAllFaces(photo);
  const body = face && findBody(photo, face);
  if (body) {
    const feet = Math.max(...body.ankles.map(([, y]) => y));
    const isWhole = body.ankles.some(([, , seen]) => seen > 0.5) && feet < 0.98 * photo.height;
    const foot = isWhole ? feet : body.nose[1] + 1.6 * body.metre;
    return { metre: body.metre, head: body.nose[1], foot, isWhole };
  }
  const outline = outlineOn(photo) ?? photo;
  const frame = frameOf(alphaOf(copyOf(outline).getContext("2d")), outline.width, 128);
  const size = photo.width / outline.width;
  const isWhole = frame.foot < 0.98 * outline.height;
  return {
    metre: size * (frame.foot - frame.top),
    head: size * frame.top,
    foot: size * frame.foot,
    isWhole,
  };
}

/** The colour of the light there falls on whoever stands in it; what is black stays so. */
const tinted = (subject: Canvas, { light, night }: Mood): Canvas =>
  drawnOn(subject, (pen) => {
    const strongest = Math.max(...light.keyColour);
    const colour = mix(white, scale(light.keyColour, 1 / strongest), 0.4);
    pen.globalCompositeOperation = "multiply";
    pen.fillStyle = css(scale(colour, 1 - 0.25 * night));
    pen.fillRect(0, 0, subject.width, subject.height);
  });

/** As light as the ground behind them, part of the way, and with a rim on which its light falls. */
function litBy(ground: Canvas, subject: Canvas): Canvas {
  const { width, height } = subject;
  const [theirs, own] = [ground, subject].map(lightOn) as [number, number];
  tune(subject, {
    light: Math.min(1.2, Math.max(0.85, (Math.log(own) / Math.log(theirs)) ** 0.4)),
  });
  const reach = 0.012 * Math.max(width, height);
  const around = blurred(ground, 2 * reach).getContext("2d");
  around.globalCompositeOperation = "destination-out";
  around.drawImage(blurred(subject, reach), 0, 0);
  return drawnOn(subject, (pen) => {
    pen.globalCompositeOperation = "source-atop";
    pen.globalAlpha = 0.35;
    pen.drawImage(around.canvas, 0, 0);
  });
}

/** How light a picture looks where it isn't clear. */
function lightOn(picture: Canvas): number {
  const dots = pixelsOf(copyOf(picture, 200)).data.filter((dot) => dot >>> 24 > 200);
  const sum = dots.reduce((all, dot) => all + luma(dot), 0);
  return Math.min(0.9, Math.max(0.05, sum / Math.max(1, dots.length) / 255));
}

/** With the shade that falls on the ground around the feet. */
function onFeet(subject: Canvas, metre: number): Canvas {
  const { width, height } = subject;
  const { left, right, foot } = frameOf(alphaOf(subject.getContext("2d")), width, 128);
  const top = Math.round(foot - 0.5 * metre);
  const legs = cropped(subject, { left, right, top, foot });
  const shade = legs.getContext("2d");
  shade.globalCompositeOperation = "source-in";
  shade.fillStyle = "#0b0a12";
  shade.fillRect(0, 0, legs.width, legs.height);
  const pen = createCanvas(width, height).getContext("2d");
  for (const [high, soft, alpha] of [
    [0.22, 0.04, 0.4],
    [0.08, 0.012, 0.5],
  ] as const) {
    pen.globalAlpha = alpha;
    pen.filter = `blur(${soft * metre}px)`;
    // Lying on the ground, legs are as flat as it looks from there.
    const flat = high * metre;
    pen.drawImage(legs, left, foot - 0.03 * metre - 0.8 * flat, right - left, flat);
  }
  pen.globalAlpha = 1;
  pen.filter = "none";
  pen.drawImage(subject, 0, 0);
  return pen.canvas;
}
