import { type Canvas, createCanvas } from "@napi-rs/canvas";
import { findBody } from "../photos/joints";
import { alphaOf, extended, frameOf } from "../photos/mask";
import { findAllFaces } from "../photos/sight";
import { outlineOn } from "../photos/subject";
import { readBrief } from "../picture/brief";
import { type Mood, moodOf } from "../picture/mood";
import { paintScene } from "../picture/picture";
import { css, mix, scale, white } from "../renderer/colour";
import { blank, copyOf, cropped, fall, halo } from "../renderer/paint";
import { createRandom } from "../renderer/random";
import { readWish } from "../words/readWish";
import { firm, type Ground } from "./ground";
import { addGrain, outOfFocus } from "./lens";

/** The longer side at which a place is painted: it lies out of focus. */
const painted = 1000;
/** A lens is so wide, in metres: what is far behind somebody becomes discs of this size beside them. */
const opening = 0.06;
/** Where painted land begins, in parts of a picture's height. */
const horizon = 0.58;

/** A place as words tell it, as a lens shows it behind someone. */
export const placeOf =
  (words: string, seed = 3): Ground =>
  (photo) => {
    const { metre, foot, middle, isWhole } = standingOn(photo);
    // Photos are taken by day, unless the wish says otherwise.
    const isTold = readWish(words).words.some(({ draws }) => draws.mood);
    const read = readBrief(isTold ? words : `${words} 白天`, seed);
    // The sun is where there is more room: behind a head it would be a halo.
    const isBehind = moodOf(read).sun[0] < 0.5 === middle < 0.5;
    const side = isBehind ? -read.side : read.side;
    const brief = { ...read, side, subject: { kind: "view" } as const };
    // Who shows their feet needs something to stand on.
    if (isWhole && brief.land?.includes("sea")) brief.land = [...brief.land, "sand"];
    const mood = moodOf(brief);
    const scene = paintedBehind(photo, brief, { sun: mood.sun, middle, seed });
    const size = scene.height / photo.height;
    // Whoever asks for a place wants to see it.
    const far = 0.3 * opening * metre * size;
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
        const shown = tinted(firm(subject), mood);
        return isWhole ? onFeet(shown, metre) : shown;
      },
    };
  };

/** The same ground, out of focus but for the floor beside the feet. What the subject hides doesn't shine around it. */
export const blurred: Ground = (photo) => {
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
  const beside = copyOf(photo).getContext("2d");
  const subject = outlineOn(photo);
  beside.globalCompositeOperation = "destination-out";
  if (subject) beside.drawImage(subject, 0, 0, width, height);
  const pen = extended(beside.canvas, [0.014], Math.max(width, height));
  pen.drawImage(beside.canvas, 0, 0);
  pen.globalCompositeOperation = "destination-over";
  pen.drawImage(photo, 0, 0);
  return pen.canvas;
}

/** A painted wall close behind someone, who throws a soft shade on it, and on the floor if they stand on it. */
export const wall =
  (colour: string): Ground =>
  (photo) => {
    const { width, height } = photo;
    const { metre, foot, isWhole } = standingOn(photo);
    const pen = blank(width, height);
    pen.fillStyle = colour;
    pen.fillRect(0, 0, width, height);
    const size = Math.max(width, height);
    const lamp = halo(pen, [0.3 * width, 0.2 * height], 0, 1.3 * size, [0, "#0000"], [1, "#0004"]);
    pen.fillStyle = lamp;
    pen.fillRect(0, 0, width, height);
    // The wall goes over into the floor without an edge, as in a photographer's room.
    const end = foot - 0.35 * metre;
    pen.fillStyle = fall(pen, end - 0.1 * metre, end + 0.1 * metre, "#0000", "#0002");
    if (isWhole) pen.fillRect(0, end - 0.1 * metre, width, height);
    addGrain(pen.canvas, photo);
    return {
      ground: pen.canvas,
      lit: (subject) => {
        const shown = firm(subject);
        if (isWhole) return onFeet(shown, metre);
        const shaded = blank(width, height);
        shaded.filter = `drop-shadow(${0.02 * size}px ${0.01 * size}px ${0.03 * size}px #0004)`;
        shaded.drawImage(shown, 0, 0);
        return shaded.canvas;
      },
    };
  };

/**
 * Skies and seas have little that chance could place: it also chooses how near to them one stands. The top is left out,
 * where the sun is by day: nobody takes a photo into it. When it is low, it is seen beside whoever is there.
 */
function paintedBehind(
  { width, height }: Canvas,
  brief: Parameters<typeof paintScene>[0],
  { sun, middle, seed }: Pick<Mood, "sun"> & { middle: number; seed: number },
): Canvas {
  const size = Math.min(1, painted / Math.max(width, height));
  const { back } = paintScene(brief, Math.round(width * size), Math.round(height * size));
  const random = createRandom(seed);
  const near = random.between(1.3, 1.5);
  const isLow = 1 - near * (1 - sun[1]) > 0;
  const beside = 0.35 * middle + (sun[0] > 0.5 ? 0.65 : 0);
  const left = isLow
    ? Math.min(near - 1, Math.max(0, near * sun[0] - beside))
    : random.between(0, near - 1);
  const pen = blank(back.width, back.height);
  pen.drawImage(
    back,
    -left * back.width,
    (1 - near) * back.height,
    near * back.width,
    near * back.height,
  );
  return pen.canvas;
}

/**
 * How large someone is on a photo, where across it and how high their head is, and how far down they
 * stand, even below it. */
function standingOn(photo: Canvas) {
  const [face] = findAllFaces(photo);
  const body = face && findBody(photo, face);
  if (body) {
    const feet = Math.max(...body.ankles.map(([, y]) => y));
    const isWhole = body.ankles.some(([, , seen]) => seen > 0.5) && feet < 0.98 * photo.height;
    const foot = isWhole ? feet : body.nose[1] + 1.6 * body.metre;
    const [x, head] = body.nose;
    return { metre: body.metre, head, foot, middle: x / photo.width, isWhole };
  }
  const outline = outlineOn(photo) ?? photo;
  const frame = frameOf(alphaOf(copyOf(outline).getContext("2d")), outline.width, 128);
  const size = photo.width / outline.width;
  const isWhole = frame.foot < 0.98 * outline.height;
  return {
    metre: size * (frame.foot - frame.top),
    head: size * frame.top,
    foot: size * frame.foot,
    middle: (frame.left + frame.right) / 2 / outline.width,
    isWhole,
  };
}

/** The colour of the light there falls on whoever stands in it; what is black stays so. */
function tinted(subject: Canvas, { light, night }: Mood): Canvas {
  const pen = copyOf(subject).getContext("2d");
  const strongest = Math.max(...light.keyColour);
  pen.globalCompositeOperation = "multiply";
  pen.fillStyle = css(
    scale(mix(white, scale(light.keyColour, 1 / strongest), 0.4), 1 - 0.4 * night),
  );
  pen.fillRect(0, 0, subject.width, subject.height);
  pen.globalCompositeOperation = "destination-in";
  pen.drawImage(subject, 0, 0);
  return pen.canvas;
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
