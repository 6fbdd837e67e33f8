import { type Canvas, createCanvas } from "@napi-rs/canvas";
import { BEATS } from "../films/acting";
import type { Pictures } from "../films/film";
import { RATE } from "../films/reel";
import type { Dot, Picture } from "../renderer/paint";
import { pixelsOf } from "../renderer/pixels";
import { smooth } from "../renderer/sculpt";
import { createBlinks } from "../talking/bearing";
import { featuresOn } from "../talking/features";
import { createLid } from "../talking/lids";
import { createMouth, type Shape } from "../talking/mouth";
import type { Place } from "../talking/place";
import { type Bearing, createSway } from "../talking/sway";

interface Size {
  width: number;
  height: number;
  seconds: number;
}

/** How a face is at a second: its mouth, each eye so far shut, and how the head is held. */
interface Mien {
  mouth: Shape;
  eyes: readonly [number, number];
  bearing: Bearing;
}

type Play = (time: number) => Mien;

/** A picture just large enough to fill a film. */
function covering(picture: Picture, { width, height }: Size): Canvas {
  const part = Math.max(width / picture.width, height / picture.height);
  const canvas = createCanvas(Math.ceil(picture.width * part), Math.ceil(picture.height * part));
  const pen = canvas.getContext("2d");
  pen.imageSmoothingQuality = "high";
  pen.drawImage(picture, 0, 0, canvas.width, canvas.height);
  return canvas;
}

/** A face is at least so large, compared to how wide the film is. */
const NEAR = 0.11;

/** What of it the film shows: the face is in the middle, as far as the picture reaches. */
function around(whole: Canvas, face: Place, { width, height }: Size) {
  const zoom = Math.min(2, Math.max(1, (NEAR * width) / face.unit));
  const place = { ...face, x: face.x * zoom, y: face.y * zoom, unit: face.unit * zoom };
  const start = (wanted: number, room: number) => Math.round(Math.max(0, Math.min(room, wanted)));
  const left = start(place.x - 0.5 * width, whole.width * zoom - width),
    top = start(place.y - 0.55 * height, whole.height * zoom - height);
  const canvas = createCanvas(width, height);
  const pen = canvas.getContext("2d");
  pen.imageSmoothingQuality = "high";
  pen.drawImage(whole, -left, -top, whole.width * zoom, whole.height * zoom);
  const moved = ([x, y]: Dot): Dot => [x * zoom - left, y * zoom - top];
  return { canvas, moved, place: { ...place, x: place.x - left, y: place.y - top } };
}

/** Whoever looks out of a picture sings or makes faces there; nothing if nobody does. */
export function animateFace(picture: Picture, size: Size, play: Play): Pictures | undefined {
  const { width, height, seconds } = size;
  const whole = covering(picture, size);
  const features = featuresOn(whole, pixelsOf(whole));
  if (!features) return undefined;
  const { lips, eyes, head, hasTeeth, others = [] } = features;
  const { canvas, moved, place } = around(whole, features.place, size);
  const still = pixelsOf(canvas);
  const speak = createMouth(still, place, lips, { hasTeeth });
  const lids = eyes.map((eye) => createLid(still, place, eye));
  const sway = createSway(
    still,
    { ...place, unit: head * place.unit },
    others.map(({ eyes, mouth }) => ({ eyes: moved(eyes), mouth: moved(mouth) })),
  );
  // Bending looks at one row more than there is.
  const face = { width, height, data: new Uint32Array(width * (height + 1) + 1) };
  const frame = createCanvas(width, height);
  const inside = frame.getContext("2d");
  const image = inside.createImageData(width, height);
  const bent = new Uint32Array(image.data.buffer);
  const pen = createCanvas(width, height).getContext("2d");

  /** The camera leans and nods along, and shows nearly all of the photo. */
  function film(beat: number) {
    inside.putImageData(image, 0, 0);
    const size = 1.03 + 0.01 * Math.cos(beat * Math.PI * 2);
    pen.resetTransform();
    pen.translate(width / 2, height * 0.6);
    pen.rotate(0.01 * Math.sin((beat * Math.PI) / 2));
    pen.scale(size, size);
    pen.drawImage(frame, -width / 2, -height * 0.6);
    return pen.canvas.data();
  }

  return {
    width,
    height,
    count: Math.round(seconds * RATE),
    at(index) {
      const { mouth, eyes: shut, bearing } = play(index / RATE);
      face.data.set(still.data);
      speak(face, place, mouth);
      lids.forEach((close, eye) => {
        const far = shut[eye] ?? 0;
        if (far > 0.05) close(face, far);
      });
      sway(face, bent, bearing);
      return film(beatAt(index / RATE));
    },
  };
}

const beatAt = (time: number) => (time * BEATS) / 60;

/** The head goes with the music. */
function swaying(beat: number, open: number): Bearing {
  const side = Math.sin((beat * Math.PI) / 2),
    bob = Math.abs(Math.sin((beat * Math.PI) / 2));
  return {
    lean: 0.08 * side,
    turn: 0.06 * Math.sin((beat * Math.PI) / 4),
    nod: 0.05 * bob - 0.04 * open,
    aside: 0.06 * side,
    down: 0.05 * bob,
    breath: 0.03 * bob,
  };
}

/** Sings: `mouth` tells how it stands at a second of the song. */
export function singing(mouth: (time: number) => Shape, { seconds }: Size): Play {
  const shut = createBlinks(7, seconds);
  return (time) => {
    const eyes = shut(time),
      shape = mouth(time);
    return { mouth: shape, eyes: [eyes, eyes], bearing: swaying(beatAt(time), shape.open) };
  };
}

const calm: Bearing = { lean: 0, turn: 0, nod: 0, aside: 0, down: 0, breath: 0 };

/** One face after the other, two beats each. */
const miens: readonly {
  mouth: Shape;
  eyes: readonly [number, number];
  bearing: Partial<Bearing>;
}[] = [
  { mouth: { open: 1, wide: -0.7 }, eyes: [0, 0], bearing: { nod: -0.1, down: -0.05 } },
  { mouth: { open: 0.2, wide: 1 }, eyes: [1, 0], bearing: { lean: 0.13, aside: 0.05 } },
  { mouth: { open: 0.2, wide: 1 }, eyes: [0, 1], bearing: { lean: -0.13, aside: -0.05 } },
  { mouth: { open: 0.9, wide: 1 }, eyes: [0.8, 0.8], bearing: { down: 0.07, nod: 0.08 } },
  { mouth: { open: 0.45, wide: -1 }, eyes: [0, 0], bearing: { turn: 0.13, aside: 0.04 } },
  { mouth: { open: 0.45, wide: -1 }, eyes: [0, 0], bearing: { turn: -0.13, aside: -0.04 } },
];

/** Makes faces to the music. Each example begins with another one. */
export function grimacing(seed: number): Play {
  return (time) => {
    const beat = beatAt(time) / 2;
    const index = Math.floor(beat) + (seed % miens.length);
    const now = miens[index % miens.length]!;
    const strength = smooth(0, 0.22, beat % 1) * smooth(1, 0.85, beat % 1);
    const shake = 0.03 * Math.sin(time * 26) * strength;
    const bearing = Object.entries({ ...calm, ...now.bearing }).map(([way, far]) => [
      way,
      far * strength + (way === "lean" ? shake : 0),
    ]);
    const { open, wide } = now.mouth;
    return {
      mouth: { open: open * strength, wide: wide * strength },
      eyes: [now.eyes[0] * strength, now.eyes[1] * strength],
      bearing: { ...calm, ...Object.fromEntries(bearing) },
    };
  };
}
