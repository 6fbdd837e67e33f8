import { type Canvas, createCanvas } from "@napi-rs/canvas";
import { marksOn } from "../photos/marks";
import { findMuzzles } from "../photos/muzzles";
import { subjectOn } from "../photos/subject";
import { Impossible } from "../refusal";
import { type Colour, css } from "../renderer/colour";
import { copyOf, type Dot, fall, flow, meanOf, type Picture } from "../renderer/paint";
import { pixelsOf } from "../renderer/pixels";
import { faceOn, sizeOf } from "../talking/faces";
import { featuresOn } from "../talking/features";
import { createLid } from "../talking/lids";
import { createMouth } from "../talking/mouth";

/** The head of someone on a photo, upright and with nothing around it. */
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

/** Places on a face, as far as a head is cut out along them. */
interface Outline {
  eyes: Dot;
  mouth: Dot;
  /** From ear to ear, along the jaw. */
  jaw: readonly Dot[];
}

/** From the eyes down to the chin on the picture of a head, in dots. */
const CHIN = 168;
/** How much of the photo is around the eyes, in the same measure. */
const ASIDE = 1.8,
  ABOVE = 2.5,
  BELOW = 1.6;

function personOn(photo: Picture): Outline | undefined {
  const face = faceOn(photo);
  if (!face || sizeOf(face) < 12) return undefined;
  const { sides, jaws, heights, sure } = marksOn(photo, face);
  if (sure < 0) return undefined;
  return { ...face, jaw: [sides[0], jaws[0], heights[3]!, jaws[1], sides[1]] };
}

/** Of an animal, the jaw is as broad as the eyes are apart. */
function petOn(photo: Picture): Outline | undefined {
  const [muzzle] = findMuzzles(photo);
  if (!muzzle) return undefined;
  const [one, other] = muzzle.eyes;
  const eyes: Dot = [(one[0] + other[0]) / 2, (one[1] + other[1]) / 2];
  const across: Dot = [other[0] - one[0], other[1] - one[1]];
  const at = (aside: number, below: number): Dot => [
    eyes[0] + across[0] * aside - across[1] * below,
    eyes[1] + across[1] * aside + across[0] * below,
  ];
  const jaw = [at(-1.25, 0.2), at(-0.95, 0.85), at(0, 1.25), at(0.95, 0.85), at(1.25, 0.2)];
  return { eyes, mouth: at(0, 0.62), jaw };
}

/** Fails, in words for the user, where nobody looks out of a photo. `figure` is what it shows, cut out. */
export function headOn(photo: Picture, figure?: Canvas): Head {
  const copy = copyOf(photo, 1600);
  const outline = personOn(copy) ?? petOn(copy);
  if (!outline) throw new Impossible("照片里没有看到清晰的正脸，请换一张正面照片");
  const { eyes, mouth, jaw } = outline;
  const scale = CHIN / Math.hypot(jaw[2]![0] - eyes[0], jaw[2]![1] - eyes[1]);
  const turn = Math.atan2(eyes[0] - mouth[0], mouth[1] - eyes[1]);
  const middle: Dot = [ASIDE * CHIN, ABOVE * CHIN];
  const canvas = createCanvas(2 * ASIDE * CHIN, (ABOVE + BELOW) * CHIN);
  const pen = canvas.getContext("2d");
  pen.imageSmoothingQuality = "high";
  pen.translate(...middle);
  pen.rotate(-turn);
  pen.scale(scale, scale);
  pen.translate(-eyes[0], -eyes[1]);
  pen.drawImage(copy, 0, 0);
  const whole = copyOf(canvas);
  const [cos, sin] = [Math.cos(turn), Math.sin(turn)];
  const onHead = ([x, y]: Dot): Dot => {
    const across = (x - eyes[0]) * scale,
      down = (y - eyes[1]) * scale;
    return [middle[0] + across * cos + down * sin, middle[1] + down * cos - across * sin];
  };
  const colourAt = (x: number, y: number, size: number): Colour => {
    const side = size * CHIN;
    const [left, top] = [middle[0] + x * CHIN - side / 2, middle[1] + y * CHIN - side / 2];
    return meanOf(whole, left, top, side, side);
  };
  pen.globalCompositeOperation = "destination-in";
  pen.drawImage(figure ?? subjectOn(copy) ?? copy, 0, 0, copy.width, copy.height);
  pen.resetTransform();
  pen.drawImage(shapeOf(jaw.map(onHead), canvas), 0, 0);
  const hair = colourAt(0, -0.85, 0.2);
  return {
    look: createLook(whole, canvas),
    back: () => filled(canvas, hair),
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
  pen.fillStyle = css(colour);
  pen.fillRect(0, 0, canvas.width, canvas.height);
  return canvas;
}

/** The face down to the jaw, and hair that ends softly beside it. */
function shapeOf(jaw: readonly Dot[], { width, height }: Canvas): Canvas {
  const mask = createCanvas(width, height);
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

/** Moves the mouth and the eyelids of a head that was cut out of a picture. */
function createLook(whole: Canvas, shape: Canvas): Head["look"] {
  const still = pixelsOf(whole);
  const features = featuresOn(whole, still);
  if (!features) return () => shape;
  const { place, lips, eyes, hasTeeth } = features;
  const speak = createMouth(still, place, lips, { hasTeeth });
  const lids = eyes.map((eye) => createLid(still, place, eye));
  const looks = new Map<string, Canvas>();
  return (open, shut) => {
    const [wide, low] = [Math.round(open * 4) / 4, Math.round(shut)];
    const name = `${wide} ${low}`;
    const known = looks.get(name);
    if (known) return known;
    const { width, height } = still;
    const face = { width, height, data: still.data.slice() };
    if (wide > 0) speak(face, place, { open: wide, wide: 0 });
    if (low > 0) for (const close of lids) close(face, low);
    const canvas = createCanvas(width, height);
    const pen = canvas.getContext("2d");
    const image = pen.createImageData(width, height);
    image.data.set(new Uint8Array(face.data.buffer));
    pen.putImageData(image, 0, 0);
    pen.globalCompositeOperation = "destination-in";
    pen.drawImage(shape, 0, 0);
    looks.set(name, canvas);
    return canvas;
  };
}
