import { type Canvas, createCanvas } from "@napi-rs/canvas";
import { findBody } from "../photos/joints";
import { alphaOf, drawnOn, extended, frameOf, putBehind, widened, without } from "../photos/mask";
import { findAllFaces } from "../photos/sight";
import { outlineOn } from "../photos/subject";
import { blank, blurred, copyOf, cropped } from "../renderer/paint";
import { luma, partsOf, pixelsOf } from "../renderer/pixels";
import { demandGround, firm, type Ground, replaceGround } from "./ground";
import { addGrain, outOfFocus } from "./lens";
import { tune } from "./light";
import type { lookFrom } from "./views";

/** The longer side at which a place is shown: it lies out of focus. */
export const fine = 1000;
/** A lens is so wide, in metres: what is far behind somebody becomes discs of this size beside them. */
export const opening = 0.06;
/** A place by its photo, as a lens shows it behind someone whose head is as high as the camera. */
export const seenAt =
  (look: Awaited<ReturnType<typeof lookFrom>>): Ground =>
  (photo) => {
    const standing = standingOn(photo);
    const { foot, head } = standing;
    const eyes = head + Math.min(0.12 * (foot - head), 0.12 * photo.height);
    const { scene, dot } = look(copyOf(photo, fine), eyes / photo.height);
    return before(
      outOfFocus(scene, () => dot, 2),
      photo,
      standing,
    );
  };

/** A ground with the grain of a photo, whose light falls on whoever stands before it. */
export function before(
  scene: Canvas,
  photo: Canvas,
  { metre, isWhole }: ReturnType<typeof standingOn>,
) {
  const pen = blank(photo.width, photo.height);
  if (isGrey(photo)) pen.filter = "grayscale(1)";
  pen.drawImage(scene, 0, 0, photo.width, photo.height);
  pen.filter = "none";
  addGrain(pen.canvas, photo);
  const lit = (subject: Canvas) => {
    const shown = litBy(pen.canvas, firm(subject));
    return isWhole ? onFeet(shown, metre) : shown;
  };
  return { ground: pen.canvas, lit };
}

/** Black-and-white photos get such places, too. */
function isGrey(photo: Canvas): boolean {
  const { data } = pixelsOf(copyOf(photo, 100));
  const coloured = data.filter((dot) => Math.max(...partsOf(dot)) - Math.min(...partsOf(dot)) > 15);
  return coloured.length < 0.05 * data.length;
}

/** The same ground, out of focus but for the floor beside the feet. What the subject hides doesn't shine around it. */
const softGround: Ground = (photo) => {
  const free = withoutSubject(copyOf(photo, fine));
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

export function blurBehind(photo: Canvas): () => void {
  demandGround(photo);
  return replaceGround(photo, softGround);
}

/** A photo on which what is beside the subject reaches over its place. */
function withoutSubject(photo: Canvas): Canvas {
  const { width, height } = photo;
  const subject = outlineOn(photo);
  // Loose hair reaches beyond it, and would shine as well.
  const room = subject && widened(subject, 0.01 * Math.max(subject.width, subject.height)).canvas;
  const beside = room ? without(photo, room) : photo;
  const pen = extended(beside, [0.05, 0.014], Math.max(width, height));
  pen.drawImage(beside, 0, 0);
  putBehind(pen.canvas, photo);
  return pen.canvas;
}

/** How large someone is on a photo, how high their head is, and how far down they stand, even below it. */
export function standingOn(photo: Canvas) {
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
    pen.globalAlpha = 0.22;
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
