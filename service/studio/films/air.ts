import type { SKRSContext2D } from "@napi-rs/canvas";
import type { Brief } from "../picture/brief";
import type { Mood } from "../picture/mood";
import { type Colour, css, mix, tone, white } from "../renderer/colour";
import { spot } from "../renderer/paint";
import { createRandom } from "../renderer/random";

/** What flies, falls or floats in a film. */
type Air = {
  colours: readonly Colour[];
  count: number;
  /** Heights of the picture in a second, downwards, and widths aside. */
  fall: number;
  wind: number;
  size: number;
  /** Shines instead of being lit. */
  glows?: boolean;
};

const petal = tone(0.86, 0.09, 5);

const petals: Air = {
  colours: [petal, mix(petal, white, 0.4)],
  count: 44,
  fall: 0.11,
  wind: 0.07,
  size: 0.011,
};
const leaves: Air = {
  colours: [tone(0.72, 0.14, 75), tone(0.64, 0.15, 45), tone(0.7, 0.13, 110)],
  count: 22,
  fall: 0.1,
  wind: 0.08,
  size: 0.012,
};
const snow: Air = { colours: [white], count: 130, fall: 0.14, wind: 0.03, size: 0.006 };
const sparks: Air = {
  colours: [tone(0.86, 0.14, 70), tone(0.78, 0.17, 45)],
  count: 40,
  fall: -0.09,
  wind: 0.02,
  size: 0.005,
  glows: true,
};
const fireflies: Air = { ...sparks, colours: [tone(0.93, 0.16, 110)], count: 26, fall: -0.02 };
const dust: Air = {
  colours: [white],
  count: 34,
  fall: -0.015,
  wind: 0.015,
  size: 0.004,
  glows: true,
};
const confetti: Air = {
  colours: [tone(0.85, 0.15, 85), tone(0.7, 0.2, 350), tone(0.75, 0.14, 230)],
  count: 46,
  fall: 0.16,
  wind: 0.02,
  size: 0.008,
};

function airOf({ setting, mood }: Brief, { night }: Mood): Air {
  if (mood === "snow" || setting === "snow") return snow;
  if (setting === "garden" || setting === "heaven") return petals;
  if (setting === "stage") return confetti;
  if (setting === "palace") return night > 0.5 ? sparks : petals;
  if (setting === "meadow" || setting === "forest" || setting === "mountains")
    return night > 0.5 ? fireflies : mood === "golden" ? leaves : petals;
  return night > 0.5 ? sparks : dust;
}

/** Moves the air of a picture; what is near flies before the figure, the rest behind it. */
export function createAir(brief: Brief, mood: Mood, width: number, height: number) {
  const { colours, count, fall, wind, size, glows = false } = airOf(brief, mood);
  const random = createRandom(brief.seed + 5);
  const pieces = Array.from({ length: count }, () => ({
    x: random.next(),
    y: random.next(),
    depth: random.next() ** 2,
    phase: random.between(0, 6),
    colour: random.pick(colours),
  }));
  const round = (at: number) => ((at % 1) + 1) % 1;
  return (pen: SKRSContext2D, time: number, isNear: boolean) => {
    pen.save();
    if (glows) pen.globalCompositeOperation = "screen";
    for (const { x, y, depth, phase, colour } of pieces) {
      if (depth > 0.4 !== isNear) continue;
      const pace = 0.6 + 1.2 * depth,
        sway = 0.02 * Math.sin(time * 1.7 + phase);
      const left = (round(x + brief.side * wind * time * pace + sway) * 1.2 - 0.1) * width,
        top = (round(y + fall * time * pace) * 1.2 - 0.1) * height,
        big = size * (0.6 + 1.7 * depth) * height;
      if (glows) {
        const shine = 0.5 + 0.5 * Math.sin(time * 2.3 + phase * 2);
        spot(pen, left, top, big * 2.4, big * 2.4, colour, 0.35 + 0.5 * shine);
        continue;
      }
      pen.fillStyle = css(colour, 0.92 - 0.35 * depth);
      pen.beginPath();
      const flat =
        fall > 0.13 && size < 0.007 ? 1 : 0.25 + 0.5 * Math.abs(Math.sin(time * 3 + phase));
      pen.ellipse(left, top, big, big * flat, phase + time * 1.4, 0, 7);
      pen.fill();
    }
    pen.restore();
  };
}
