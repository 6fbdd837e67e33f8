import type { Path2D } from "@napi-rs/canvas";
import type { Mood } from "../picture/mood";
import { type Colour, css, mix, scale, white } from "../renderer/colour";
import { boxes, type Dot, disc, fall, flow, type Pen, spot } from "../renderer/paint";
import type { Random } from "../renderer/random";
import type { ThingName } from "../things/things";
import type { Tint } from "../words/meanings";

/** A place to paint: 1 high and `wide` wide. */
export type Scene = {
  pen: Pen;
  wide: number;
  mood: Mood;
  random: Random;
  /** The colour of a studio's background, where one is wanted. */
  ground?: Tint | undefined;
  /** What stands over the door of a shop, and what lies in its window. */
  sign?: string | undefined;
  sells?: ThingName | undefined;
  /** Nobody stands before it. */
  isOpen?: boolean;
  /** What is afloat is painted by itself, and moves. */
  isMoving?: boolean;
  /** The colours that words give to its parts. */
  paints?: ReadonlyMap<string, Colour> | undefined;
  /** Paints a part that words can name, and sees where that is. */
  watch?: (name: string, draw: () => void) => void;
};

/** Paints a part that words can name. */
export const paintPart = ({ watch }: Scene, name: string, draw: () => void) =>
  watch ? watch(name, draw) : draw();

export type Setting = {
  /** Everything behind the subject. */ back(scene: Scene): void;
  /** What hangs or flies in front of it. */
  front?(scene: Scene): void;
  /** Ships and balloons, so many seconds after the middle of their way. */
  afloat?(scene: Scene, time: number): void;
  /** How much the floor mirrors, 0 to 1. */
  wet?: number;
  /** What is painted there that words may name as a thing. */
  shows?: ThingName;
};

/** How a colour of the land looks at this hour. */
export const lit = ({ mood }: Pick<Scene, "mood">, colour: Colour) =>
  scale(colour, 1 - 0.68 * mood.night);

/** What grows in a colour that words give to it is of several shades. */
export function shadesOf({ paints }: Scene, name: string): readonly Colour[] | undefined {
  const paint = paints?.get(name);
  return paint && [paint, mix(paint, white, 0.2), scale(paint, 0.75)];
}

/** Colours one below the other between two heights; the last one goes on below them. */
export function wash({ pen, wide }: Scene, [top, foot]: Dot, ...colours: Colour[]) {
  boxes(pen, fall(pen, top, foot, ...colours))`0 ${top} ${wide} ${1 - top}`;
}

/** What lies below a line that leads across the scene. */
export function below(line: readonly Dot[]): Path2D {
  const land = flow(line);
  land.lineTo(line.at(-1)![0], 1.2);
  land.lineTo(line[0]![0], 1.2);
  return land;
}

type Puffs = {
  count: number;
  /** Between which heights they lie. */
  from: number;
  to: number;
  /** The smallest and the largest; and how high for their width. */
  size: Dot;
  flat?: number;
  colours: readonly Colour[];
  alpha?: number;
};

/** Soft spots all over a part of the scene: leaves, clouds or flowers. */
export function puffs({ pen, wide, random }: Pick<Scene, "pen" | "wide" | "random">, all: Puffs) {
  const { count, from, to, size, flat = 0.6, colours, alpha = 0.8 } = all;
  for (let puff = 0; puff < count; puff++) {
    const half = random.between(...size);
    const at = [random.next() * wide, random.between(from, to)] as const;
    spot(pen, ...at, half, half * flat, random.pick(colours), alpha);
  }
}

/** Lights out of focus. */
export function bokeh(
  { pen, wide, random }: Scene,
  colours: readonly Colour[],
  count: number,
  [top, bottom]: Dot,
  size = 0.03,
  strength = 0.5,
) {
  pen.save();
  pen.globalCompositeOperation = "screen";
  for (let light = 0; light < count; light++) {
    const x = random.next() * wide,
      y = random.between(top, bottom),
      radius = size * random.between(0.4, 1.2),
      colour = random.pick(colours);
    spot(pen, x, y, radius * 2.2, radius * 2.2, colour, strength * 0.4);
    disc(pen, x, y, radius, css(colour, strength * random.between(0.3, 0.9)));
  }
  pen.restore();
}
