import type { SKRSContext2D } from "@napi-rs/canvas";
import { type Colour, mix, tone, white } from "../../renderer/colour";
import { createRandom } from "../../renderer/random";
import type { Brief } from "../brief";
import type { Mood } from "../mood";
import { bird, type DrawPiece, drop, flake, leaf, shining, wisp } from "./pieces";

/** What flies, falls, floats or runs in a film. */
interface Air {
  colours: readonly Colour[];
  count: number;
  /** Heights of the picture in a second, downwards, and widths aside. */
  fall: number;
  wind: number;
  size: number;
  /** They stay in so much of the picture, from above, and behind the figure. */
  high?: number;
  /** Petals and flakes, where there is none. */
  draw?: DrawPiece;
}

const petal = tone(0.86, 0.09, 5);

// biome-ignore format: one weather a line
const weathers = { petals: { colours: [petal, mix(petal, white, 0.4)], count: 44, fall: 0.11, wind: 0.07, size: 0.011 },
  leaves: { colours: [tone(0.72, 0.14, 75), tone(0.64, 0.15, 45), tone(0.7, 0.13, 110)], count: 22, fall: 0.1, wind: 0.08, size: 0.012 },
  snow: { colours: [white], count: 240, fall: 0.16, wind: 0.03, size: 0.008, draw: flake },
  rain: { colours: [tone(0.9, 0.03, 240)], count: 150, fall: 1.9, wind: 0.12, size: 0.0014, draw: drop },
  steam: { colours: [white], count: 15, fall: -0.13, wind: 0, size: 0.05, draw: wisp },
  sparks: { colours: [tone(0.86, 0.14, 70), tone(0.78, 0.17, 45)], count: 40, fall: -0.09, wind: 0.02, size: 0.005, draw: shining(1) },
  fireflies: { colours: [tone(0.93, 0.16, 110)], count: 26, fall: -0.02, wind: 0.02, size: 0.005, draw: shining(1) },
  dust: { colours: [tone(0.95, 0.05, 85)], count: 20, fall: -0.015, wind: 0.015, size: 0.003, draw: shining(0.35) },
  confetti: { colours: [tone(0.85, 0.15, 85), tone(0.7, 0.2, 350), tone(0.75, 0.14, 230)], count: 46, fall: 0.16, wind: 0.02, size: 0.008 },
  birds: { colours: [white, tone(0.45, 0.03, 250)], count: 14, fall: 0, wind: 0.09, size: 0.03, high: 0.8, draw: bird },
  clear: { colours: [white], count: 0, fall: 0, wind: 0, size: 0 },
} satisfies Record<string, Air>;
export type Weather = keyof typeof weathers;

type Scene = Pick<Brief, "seed" | "side" | "setting" | "mood" | "weather">;

function usualWeather({ setting, mood, weather }: Scene, { night }: Mood): Weather {
  if (weather) return weather;
  if (mood === "snow") return "snow";
  // Below mountains in snow there may be meadows.
  if (setting === "snow") return "clear";
  if (setting === "stage") return "confetti";
  if (/^(?:garden|heaven|palace)$/.test(setting)) return night > 0.5 ? "sparks" : "petals";
  if (setting === "meadow" || setting === "forest" || setting === "mountains")
    return night > 0.5 ? "fireflies" : mood === "golden" ? "leaves" : "petals";
  return night > 0.5 ? "sparks" : "dust";
}

/** Where steam comes from, how high it rises, and how broad it is. */
export type Source = readonly [x: number, y: number, rise?: number, broad?: number];

/** Moves the air of a picture; what is near flies before the figure, the rest behind it. Steam rises from a source. */
export function createAir(
  brief: Scene,
  mood: Mood,
  width: number,
  height: number,
  weather = usualWeather(brief, mood),
  [fromX, fromY, rise = 0.28, broad = 0.16]: Source = [0.5, 0.62],
) {
  const air: Air = weathers[weather];
  const { colours, count, fall, wind, size, high = 1, draw = leaf } = air;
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
    for (const { x, y, depth, phase, colour } of pieces) {
      // Petals and leaves would hide a face, and a dish stands before whoever cooks it.
      const isBefore = weather === "steam" || (depth > 0.4 && draw !== leaf && high === 1);
      if (isBefore !== isNear) continue;
      const pace = 0.6 + 1.2 * depth,
        sway = 0.02 * Math.sin(time * 1.7 + phase);
      const [across, down] = [
        round(x + brief.side * wind * time * pace + sway),
        round(y + fall * time * pace),
      ];
      const [left, top] =
        weather === "steam"
          ? [fromX + (across - 0.5) * broad * (1.4 - down), fromY - rise * (1 - down)]
          : [across * 1.2 - 0.1, high * (down * 1.2 - 0.1)];
      pen.save();
      draw(pen, {
        x: left * width,
        y: top * height,
        rise: 1 - down,
        size: size * (0.6 + 1.7 * depth) * height,
        side: brief.side,
        depth,
        phase,
        colour,
        time,
      });
      pen.restore();
    }
  };
}
