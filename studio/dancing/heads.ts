import { type Canvas, createCanvas } from "@napi-rs/canvas";
import { marksOn } from "../photos/marks";
import { findMuzzles } from "../photos/muzzles";
import { subjectOn } from "../photos/subject";
import { type Colour, css, scale } from "../renderer/colour";
import { copyOf, type Dot, fall, flow, halo, meanOf, type Picture } from "../renderer/paint";
import { pixelsOf } from "../renderer/pixels";
import { faceOn, sizeOf } from "../talking/faces";
import { featuresOn } from "../talking/features";
import { createLid } from "../talking/lids";
import { createMouth } from "../talking/mouth";

/** A head, upright and with nothing around it. */
export interface Head {
  /** How it looks with the mouth so far open and the eyes so far shut, 0 to 1. */
  look(open: number, shut: number): Canvas;
  /** The same from behind. */
  back(): Canvas;
  /** The middle of the eyes on it, and how far below them the chin ends. */
  eyes: Dot;
  chin: number;
  skin: Colour;
  hair: Colour;
  /** What is worn below. */
  cloth: Colour;
}

/** Where a head is on a picture: its eyes, and its jaw from ear to ear by way of the chin. */
export interface Outline {
  eyes: Dot;
  jaw: readonly [Dot, Dot, Dot, Dot, Dot];
}

/** From the eyes down to the chin on the picture of a head, in dots. */
const CHIN = 168;
/** How much is seen around the eyes, in the same measure. */
const ASIDE = 1.8,
  ABOVE = 2.5,
  BELOW = 1.6;
const middle: Dot = [ASIDE * CHIN, ABOVE * CHIN];

/** Puts a head where heads are, and cuts it out of any picture of the same person. */
export function createFrame({ eyes, jaw }: Outline) {
  const [, , chin] = jaw;
  const size = CHIN / Math.hypot(chin[0] - eyes[0], chin[1] - eyes[1]);
  const turn = Math.atan2(eyes[0] - chin[0], chin[1] - eyes[1]);
  const [cos, sin] = [Math.cos(turn), Math.sin(turn)];

  function place(picture: Picture, width = picture.width): Canvas {
    const canvas = createCanvas(2 * ASIDE * CHIN, (ABOVE + BELOW) * CHIN);
    const pen = canvas.getContext("2d");
    pen.imageSmoothingQuality = "high";
    pen.translate(...middle);
    pen.rotate(-turn);
    pen.scale(size, size);
    pen.translate(-eyes[0], -eyes[1]);
    pen.drawImage(picture, 0, 0, width, (width * picture.height) / picture.width);
    return canvas;
  }

  const line = jaw.map(([x, y]): Dot => {
    const across = (x - eyes[0]) * size,
      down = (y - eyes[1]) * size;
    return [middle[0] + across * cos + down * sin, middle[1] + down * cos - across * sin];
  });
  return { place, shape: shapeOf(line) };
}

/** The face down to the jaw, and hair that ends softly beside it. */
function shapeOf(jaw: readonly Dot[]): Canvas {
  const mask = createCanvas(2 * ASIDE * CHIN, (ABOVE + BELOW) * CHIN);
  const { width, height } = mask;
  const pen = mask.getContext("2d");
  const [first, , chin, , last] = jaw;
  const top = (first![1] + last![1]) / 2,
    half = (last![0] - first![0]) / 2;
  pen.fillStyle = fall(pen, top, chin![1] - 0.1 * CHIN, "#000", "#0000");
  pen.fillRect(chin![0] - 1.6 * half, 0, 3.2 * half, height);
  pen.fillStyle = "#000";
  pen.fillRect(0, 0, width, top - 0.1 * CHIN);
  pen.filter = `blur(${CHIN * 0.012}px)`;
  const face = flow(jaw);
  face.lineTo(last![0], top - 0.6 * CHIN);
  face.lineTo(first![0], top - 0.6 * CHIN);
  pen.fill(face);
  return mask;
}

/** What of a picture lies within a shape. */
export function within(picture: Canvas, shape: Canvas): Canvas {
  const canvas = copyOf(picture);
  const pen = canvas.getContext("2d");
  pen.globalCompositeOperation = "destination-in";
  pen.drawImage(shape, 0, 0);
  return canvas;
}

/** All of a head that follows from its picture; `whole` shows what is around it too. */
export function createHead(whole: Canvas, look: Head["look"]): Head {
  const colourAt = (x: number, y: number, size: number): Colour => {
    const side = size * CHIN;
    const [left, top] = [middle[0] + x * CHIN - side / 2, middle[1] + y * CHIN - side / 2];
    return meanOf(whole, left, top, side, side);
  };
  const hair = colourAt(0, -0.85, 0.2);
  return {
    look,
    back: () => filled(look(0, 0), hair),
    eyes: middle,
    chin: CHIN,
    skin: colourAt(0.2, 0.3, 0.14),
    hair,
    cloth: colourAt(0, 1.5, 0.2),
  };
}

function filled(shape: Canvas, colour: Colour): Canvas {
  const canvas = copyOf(shape);
  const pen = canvas.getContext("2d");
  pen.globalCompositeOperation = "source-atop";
  // Round, and lit from above.
  const light = halo(
    pen,
    [middle[0], middle[1] - 0.7 * CHIN],
    0,
    1.9 * CHIN,
    [0, css(colour)],
    [1, css(scale(colour, 0.25))],
  );
  pen.fillStyle = light;
  pen.fillRect(0, 0, canvas.width, canvas.height);
  return canvas;
}

/** The head of whoever looks out of a photo. */
export function headOn(photo: Picture): Head | undefined {
  const copy = copyOf(photo, 1600);
  const outline = personOn(copy) ?? animalOn(copy);
  if (!outline) return undefined;
  const { place, shape } = createFrame(outline);
  const whole = place(copy);
  const subject = subjectOn(copy);
  return createHead(whole, movable(whole, subject ? within(place(subject), shape) : shape));
}

function personOn(photo: Picture): Outline | undefined {
  const face = faceOn(photo);
  if (!face || sizeOf(face) < 12) return undefined;
  const { sides, jaws, heights, sure } = marksOn(photo, face);
  const chin = heights[3];
  if (sure < 0 || !chin) return undefined;
  return { eyes: face.eyes, jaw: [sides[0], jaws[0], chin, jaws[1], sides[1]] };
}

function animalOn(photo: Picture): Outline | undefined {
  const [muzzle] = findMuzzles(photo);
  if (!muzzle) return undefined;
  const [one, other] = muzzle.eyes;
  const eyes: Dot = [(one[0] + other[0]) / 2, (one[1] + other[1]) / 2];
  const across: Dot = [other[0] - one[0], other[1] - one[1]];
  const at = (aside: number, below: number): Dot => [
    eyes[0] + across[0] * aside - across[1] * below,
    eyes[1] + across[1] * aside + across[0] * below,
  ];
  return {
    eyes,
    jaw: [at(-1.4, 0.25), at(-1, 0.85), at(0, 1.1), at(1, 0.85), at(1.4, 0.25)],
  };
}

/** Moves the mouth and the eyelids of a head on a photo. */
function movable(whole: Canvas, shape: Canvas): Head["look"] {
  const still = pixelsOf(whole);
  const features = featuresOn(whole, still);
  const rest = within(whole, shape);
  if (!features) return () => rest;
  const { width, height } = still;
  const { place, lips, eyes, hasTeeth } = features;
  const speak = createMouth(still, place, lips, { hasTeeth });
  const lids = eyes.map((eye) => createLid(still, place, eye));
  return remembered((open, shut) => {
    const face = { width, height, data: still.data.slice() };
    if (open > 0) speak(face, place, { open, wide: 0 });
    if (shut > 0) for (const close of lids) close(face, shut);
    const canvas = createCanvas(width, height);
    const pen = canvas.getContext("2d");
    const image = pen.createImageData(width, height);
    image.data.set(new Uint8Array(face.data.buffer));
    pen.putImageData(image, 0, 0);
    return within(canvas, shape);
  });
}

/** A mouth opens in four steps, and eyes are open or shut: so few faces are drawn once each. */
export function remembered(draw: Head["look"]): Head["look"] {
  const looks = new Map<string, Canvas>();
  return (open, shut) => {
    const [wide, low] = [Math.round(open * 4) / 4, Math.round(shut)];
    const key = `${wide} ${low}`;
    const look = looks.get(key) ?? draw(wide, low);
    looks.set(key, look);
    return look;
  };
}
