import { type Canvas, createCanvas } from "@napi-rs/canvas";
import { marksOn } from "../photos/marks";
import { findMuzzles } from "../photos/muzzles";
import { findPet, type PetFace } from "../photos/pets";
import { subjectOn } from "../photos/subject";
import { type Colour, css, scale } from "../renderer/colour";
import { copyOf, type Dot, fall, flow, halo, meanOf, type Picture, ramp } from "../renderer/paint";
import { pixelsOf } from "../renderer/pixels";
import { dots } from "../renderer/sculpt";
import { faceOn, sizeOf } from "../talking/faces";
import { featuresOn } from "../talking/features";
import { createLid } from "../talking/lids";
import { createMouth } from "../talking/mouth";
import { hairOn } from "./hair";

/** A head, upright and with nothing around it. */
export interface Head {
  /** How it looks with the mouth so far open and the eyes so far shut, 0 to 1. */
  look(open: number, shut: number): Canvas;
  /** The same from behind. */
  back(): Canvas;
  /** Hair that falls over the shoulders. */
  locks?: Canvas;
  /** The middle of the eyes on it, and how far below them the chin ends. */
  eyes: Dot;
  chin: number;
  skin: Colour;
  hair: Colour;
}

/** Where a head is on a picture: its eyes, and its jaw from ear to ear by way of the chin. */
export interface Outline {
  eyes: Dot;
  jaw: readonly Dot[];
  /** How far the top of the head is above the eyes, compared to the chin below them. */
  crown: number;
}

/** From the eyes down to the chin on the picture of a head, in dots. */
const CHIN = 168;
/** How much is seen around the eyes, in the same measure. */
const ASIDE = 1.8,
  ABOVE = 2.5,
  BELOW = 2.3;
const middle: Dot = [ASIDE * CHIN, ABOVE * CHIN];

/** Puts a head where heads are, and cuts it out of any picture of the same person. */
export function createFrame({ eyes, jaw, crown }: Outline) {
  const chin = jaw[2]!;
  const size = CHIN / Math.hypot(chin[0] - eyes[0], chin[1] - eyes[1]);
  const turn = Math.atan2(eyes[0] - chin[0], chin[1] - eyes[1]);
  const [cos, sin] = [Math.cos(turn), Math.sin(turn)];

  function place(picture: Picture, width = picture.width): Canvas {
    const canvas = createCanvas(2 * ASIDE * CHIN, (ABOVE + BELOW) * CHIN);
    const pen = canvas.getContext("2d");
    pen.imageSmoothingQuality = "high";
    const isCut = eyes[1] * size < crown * CHIN;
    if (isCut) {
      const [x, y] = [middle[0] - 1.3 * CHIN, middle[1] - crown * CHIN];
      pen.roundRect(x, y, 2.6 * CHIN, canvas.height, 1.1 * CHIN);
      pen.clip();
    }
    pen.translate(...middle);
    pen.rotate(-turn);
    pen.scale(size, size);
    pen.translate(-eyes[0], -eyes[1]);
    const height = (width * picture.height) / picture.width;
    pen.drawImage(picture, 0, 0, width, height);
    // A photo may end within the hair, which then goes on a little.
    pen.scale(1, -1);
    if (isCut) pen.drawImage(picture, 0, -2, width, height);
    return canvas;
  }

  const line = jaw.map(([x, y]): Dot => {
    const across = (x - eyes[0]) * size,
      down = (y - eyes[1]) * size;
    return [middle[0] + across * cos + down * sin, middle[1] + down * cos - across * sin];
  });
  return { place, line };
}

/** The face down to the jaw, with its hair. What else is beside it ends softly so far below the ears. */
export function shapeOf(jaw: readonly Dot[], soft = 0.8, hair?: Canvas): Canvas {
  const mask = createCanvas(2 * ASIDE * CHIN, (ABOVE + BELOW) * CHIN);
  const { width, height } = mask;
  const pen = mask.getContext("2d");
  const [first, , chin, , last] = jaw;
  const top = (first![1] + last![1]) / 2,
    half = (last![0] - first![0]) / 2;
  if (hair) pen.drawImage(hair, 0, 0);
  pen.fillStyle = fall(pen, top, top + soft * CHIN, "#000", "#0000");
  pen.fillRect(chin![0] - 1.6 * half, top - 0.1 * CHIN, 3.2 * half, height);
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
  const person = personOn(copy);
  const outline = person ?? animalOn(copy);
  if (!outline) return undefined;
  const { place, line } = createFrame(outline);
  const whole = place(copy);
  const subject = subjectOn(copy);
  if (!subject) return createHead(whole, movable(whole, shapeOf(line)));
  const figure = place(softened(subject));
  const hair = person && hairOn(whole, figure, line);
  const locks = hair && within(whole, within(figure, hair));
  const head = createHead(whole, movable(whole, within(figure, shapeOf(line, 0.2, hair))));
  return { ...head, ...(locks && { locks }) };
}

/** A figure that fades where its photo ends beside it or below. */
function softened(figure: Canvas): Canvas {
  const { width, height } = figure;
  const pen = figure.getContext("2d");
  const soft = 0.05 * Math.min(width, height);
  pen.globalCompositeOperation = "destination-out";
  for (const [from, to] of [
    [
      [0, 0],
      [soft, 0],
    ],
    [
      [width, 0],
      [width - soft, 0],
    ],
    [
      [0, height],
      [0, height - soft],
    ],
  ] as const) {
    pen.fillStyle = ramp(pen, from, to, [0, "#000"], [1, "#0000"]);
    pen.fillRect(0, 0, width, height);
  }
  return figure;
}

function personOn(photo: Picture): Outline | undefined {
  const face = faceOn(photo);
  if (!face || sizeOf(face) < 12) return undefined;
  const { sides, jaws, heights, sure } = marksOn(photo, face);
  const chin = heights[3];
  if (sure < 0 || !chin) return undefined;
  return { eyes: face.eyes, jaw: [sides[0], jaws[0], chin, jaws[1], sides[1]], crown: 1.2 };
}

/** The cheeks and the chin of painted animals, and of those on photos; the eyes are 1 apart. */
const painted = dots`-1.4 0.25, -1 0.85, 0 1.1, 1 0.85, 1.4 0.25`,
  real = dots`-1.15 0.3, -0.8 0.95, 0 1.32, 0.8 0.95, 1.15 0.3`;

function animalOn(photo: Picture): Outline | undefined {
  const [muzzle] = findMuzzles(photo);
  if (muzzle) return around(muzzle, painted);
  const pet = findPet(photo);
  return pet && around(pet, real);
}

function around({ eyes: [one, other] }: Pick<PetFace, "eyes">, jaw: readonly Dot[]): Outline {
  const eyes: Dot = [(one[0] + other[0]) / 2, (one[1] + other[1]) / 2];
  const across: Dot = [other[0] - one[0], other[1] - one[1]];
  const at = ([aside, below]: Dot): Dot => [
    eyes[0] + across[0] * aside - across[1] * below,
    eyes[1] + across[1] * aside + across[0] * below,
  ];
  return { eyes, jaw: jaw.map(at), crown: 0.85 };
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
