import type { LandName } from "../places/land";
import type { Light } from "../renderer/camera";
import { type Colour, mix, scale, tone, white } from "../renderer/colour";
import type { Brief } from "./brief";

/** The hour and the weather: every colour and light of a picture follows from it. */
export type Mood = {
  /** From the top of the sky to the horizon. */ sky: readonly [Colour, Colour, Colour];
  /** What far things fade into. */
  haze: Colour;
  glow: Colour;
  /** Where sun or moon stands, 0 to 1 across and down. */
  sun: readonly [number, number];
  /** How much of the scene's own lamps shows, 0 by day. */
  night: number;
  /** What falls behind a window. */
  falls?: "rain" | "snow" | "fireworks" | undefined;
  /** What words tell of behind a window. */
  outside?: LandName | undefined;
  light: Light;
  /** How dark it is at the feet of people and things, up to 1. */
  shade: number;
};

type Recipe = Pick<Mood, "sky" | "glow" | "sun"> & {
  night?: number;
  key: readonly [Colour, number];
  fill: readonly [Colour, number];
  rim: readonly [Colour, number];
};

// biome-ignore format: its sky in one line, its light in the next
const recipes = {
  day: { glow: tone(0.98, 0.04, 95), sun: [0.25, 0.16],
    sky: [tone(0.6, 0.13, 250), tone(0.78, 0.09, 238), tone(0.93, 0.035, 215)],
    key: [tone(0.97, 0.04, 80), 0.85], fill: [tone(0.8, 0.05, 245), 0.62], rim: [tone(0.97, 0.03, 90), 0.7] },
  dawn: { glow: tone(0.96, 0.08, 60), sun: [0.7, 0.5],
    sky: [tone(0.72, 0.07, 265), tone(0.84, 0.07, 350), tone(0.93, 0.07, 55)],
    key: [tone(0.95, 0.06, 60), 0.75], fill: [tone(0.78, 0.07, 300), 0.62], rim: [tone(0.93, 0.09, 40), 1] },
  golden: { glow: tone(0.95, 0.13, 80), sun: [0.76, 0.42],
    sky: [tone(0.62, 0.08, 275), tone(0.78, 0.11, 40), tone(0.9, 0.13, 75)],
    key: [tone(0.94, 0.045, 70), 0.95], fill: [tone(0.78, 0.04, 290), 0.64], rim: [tone(0.93, 0.08, 75), 1.1] },
  dusk: { glow: tone(0.9, 0.15, 55), sun: [0.3, 0.58], night: 0.7,
    sky: [tone(0.32, 0.09, 268), tone(0.52, 0.11, 325), tone(0.8, 0.14, 50)],
    key: [tone(0.9, 0.06, 55), 0.8], fill: [tone(0.55, 0.1, 290), 0.5], rim: [tone(0.84, 0.11, 45), 1.1] },
  night: { glow: tone(0.93, 0.04, 100), sun: [0.74, 0.18], night: 1,
    sky: [tone(0.17, 0.06, 275), tone(0.25, 0.08, 265), tone(0.4, 0.09, 255)],
    key: [tone(0.86, 0.07, 70), 0.72], fill: [tone(0.5, 0.1, 265), 0.45], rim: [tone(0.75, 0.12, 240), 1.5] },
  neon: { glow: tone(0.75, 0.2, 345), sun: [0.5, 0.5], night: 1,
    sky: [tone(0.14, 0.06, 275), tone(0.22, 0.1, 285), tone(0.42, 0.16, 325)],
    key: [tone(0.82, 0.11, 20), 0.75], fill: [tone(0.5, 0.15, 290), 0.5], rim: [tone(0.8, 0.15, 210), 2.2] },
  mist: { glow: tone(0.97, 0.04, 60), sun: [0.68, 0.24],
    sky: [tone(0.86, 0.015, 200), tone(0.91, 0.015, 160), tone(0.95, 0.02, 100)],
    key: [tone(0.95, 0.02, 90), 0.72], fill: [tone(0.84, 0.02, 190), 0.7], rim: [tone(0.97, 0.01, 180), 0.7] },
  snow: { glow: tone(0.97, 0.04, 70), sun: [0.3, 0.3],
    sky: [tone(0.6, 0.085, 252), tone(0.8, 0.05, 245), tone(0.94, 0.03, 40)],
    key: [tone(0.95, 0.04, 70), 0.75], fill: [tone(0.82, 0.05, 255), 0.7], rim: [tone(0.95, 0.04, 250), 1] },
  rain: { glow: tone(0.85, 0.02, 220), sun: [0.4, 0.2], night: 0.2,
    sky: [tone(0.5, 0.03, 245), tone(0.64, 0.025, 235), tone(0.76, 0.02, 220)],
    key: [tone(0.88, 0.02, 230), 0.7], fill: [tone(0.74, 0.03, 240), 0.6], rim: [tone(0.92, 0.02, 220), 1] },
  storm: { glow: tone(0.62, 0.03, 220), sun: [0.4, 0.2], night: 0.45,
    sky: [tone(0.26, 0.03, 250), tone(0.38, 0.03, 245), tone(0.56, 0.025, 225)],
    key: [tone(0.84, 0.03, 230), 0.65], fill: [tone(0.64, 0.04, 240), 0.55], rim: [tone(0.9, 0.03, 220), 1] },
  lamp: { glow: tone(0.94, 0.1, 75), sun: [0.22, 0.25], night: 0.5,
    sky: [tone(0.4, 0.06, 50), tone(0.62, 0.08, 60), tone(0.8, 0.09, 70)],
    key: [tone(0.94, 0.04, 70), 0.85], fill: [tone(0.8, 0.02, 60), 0.6], rim: [tone(0.94, 0.05, 80), 0.8] },
  studio: { glow: white, sun: [0.28, 0.2],
    sky: [tone(0.7, 0.03, 250), tone(0.8, 0.025, 240), tone(0.88, 0.02, 230)],
    key: [tone(0.97, 0.02, 80), 0.8], fill: [tone(0.82, 0.015, 260), 0.6], rim: [white, 0.9] },
} satisfies Record<string, Recipe>;

export type MoodName = keyof typeof recipes;

/** What the light of a picture depends on. */
type Hour = Pick<Brief, "mood" | "side"> & Partial<Brief>;

/** Light from everywhere, in which colours are what they are. */
const even: Colour = [1.34, 1.13, 0.99];

/** A sky of one hue, as light as it is at that hour, and never so dark that nobody would see it. */
const skyOf = (hue: number, night: number): Mood["sky"] =>
  [0.55, 0.72, 0.88].map((light, part) => tone(light - 0.1 * night, 0.14 - 0.03 * part, hue)) as [
    Colour,
    Colour,
    Colour,
  ];

/** At night rooms have their lamps, and the dark is behind their windows. */
export function moodOf({
  mood,
  side: lean,
  setting,
  falls,
  hasFireworks,
  outside: seen,
  skyHue,
  flat = 0,
  style,
}: Hour): Mood {
  const outside: Recipe = recipes[mood];
  const { glow, night = 0 } = outside;
  const sky = skyHue === undefined ? outside.sky : skyOf(skyHue, night);
  const recipe = setting === "room" && night > 0.6 ? recipes.lamp : outside;
  const [x, y] = outside.sun;
  const sun = lean < 0 ? ([1 - x, y] as const) : outside.sun;
  // The sun stands behind the scene; the main light comes from its side, in front.
  const side = sun[0] < 0.5 ? -1 : 1;
  const [fill, amount] = recipe.fill;
  return {
    sky,
    glow,
    sun,
    night,
    falls: hasFireworks
      ? "fireworks"
      : (falls ??
        (mood === "storm" ? "rain" : /rain|snow/.test(mood) ? (mood as "rain") : undefined)),
    outside: seen,
    haze: mix(sky[1], sky[2], 0.6),
    shade: 1 - 0.7 * flat,
    light: {
      key: [side * 0.8, -0.62, 0.6],
      keyColour: scale(
        mix(recipe.key[0], [0.9, 0.88, 0.85], 0.8),
        recipe.key[1] * 1.3 * (1 - flat),
      ),
      sky: scale(fill, amount * (0.72 + 0.3 * night) * (1 - flat)),
      ground: scale(mix(fill, glow, 0.25), amount * 0.56 * (1 - flat)),
      rim: [-side * 0.85, -0.35, -0.45],
      rimColour: scale(recipe.rim[0], recipe.rim[1] * (1 - flat)),
      ...(flat > 0 && { even: scale(even, flat) }),
      isOnSteel: style === "steel",
    },
  };
}
