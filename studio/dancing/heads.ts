import { type Canvas, createCanvas } from "@napi-rs/canvas";
import { type Colour, css, scale } from "../renderer/colour";
import { copyOf, type Dot, fall, flow, halo, meanOf, type Picture } from "../renderer/paint";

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
}

/** Where a head is on a picture: its eyes, and its jaw from ear to ear by way of the chin. */
export interface Outline {
  eyes: Dot;
  jaw: readonly Dot[];
}

/** From the eyes down to the chin on the picture of a head, in dots. */
const CHIN = 168;
/** How much is seen around the eyes, in the same measure. */
const ASIDE = 1.8,
  ABOVE = 2.5,
  BELOW = 2.3;
const middle: Dot = [ASIDE * CHIN, ABOVE * CHIN];

/** Puts a head where heads are, and cuts it out of any picture of the same person. */
export function createFrame({ eyes, jaw }: Outline) {
  const chin = jaw[2]!;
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
    const height = (width * picture.height) / picture.width;
    pen.drawImage(picture, 0, 0, width, height);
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
export function shapeOf(jaw: readonly Dot[]): Canvas {
  const mask = createCanvas(2 * ASIDE * CHIN, (ABOVE + BELOW) * CHIN);
  const { width, height } = mask;
  const pen = mask.getContext("2d");
  const [first, , chin, , last] = jaw;
  const top = (first![1] + last![1]) / 2,
    half = (last![0] - first![0]) / 2;
  pen.fillStyle = fall(pen, top, top + 0.8 * CHIN, "#000", "#0000");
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
