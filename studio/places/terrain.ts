import { createCanvas } from "@napi-rs/canvas";
import { type Colour, fromLight, mix, tone } from "../renderer/colour";
import { range, smooth } from "../renderer/curves";
import { type Roughness, roughness } from "../renderer/noise";
import type { Scene } from "./scenery";

interface Ground extends Roughness {
  /** How much there is across the height of a picture. */ fine: number;
  /** Mountains that stand out: how many, how wide, and their height by the distance from the middle, 0 to 1. */
  peaks?: { count: number; wide: number; shape(away: number): number };
  /** What covers it at a height and a steepness, both 0 to 1; `grain` differs from place to place. */
  cover(high: number, steep: number, grain: number): Colour;
}

const rock = tone(0.47, 0.03, 265),
  snow = tone(0.98, 0.01, 250),
  pine = tone(0.4, 0.09, 148),
  grassy = tone(0.62, 0.16, 128);

const sloping = (away: number) => (1 - away) ** 1.15;

const grounds = {
  snowy: {
    fine: 3,
    sharp: 1,
    grit: 0.44,
    peaks: { count: 6, wide: 0.42, shape: sloping },
    cover: (high, steep, grain) =>
      mix(
        mix(pine, rock, smooth(0.08, 0.22, high)),
        snow,
        smooth(0.14, 0.3, high + 0.2 * (grain - 0.5)) * smooth(0.78, 0.58, steep),
      ),
  },
  green: {
    fine: 3,
    sharp: 0.8,
    peaks: { count: 7, wide: 0.42, shape: sloping },
    cover: (_high, steep, grain) =>
      mix(mix(pine, grassy, 0.2 + 0.35 * grain), rock, 0.5 * smooth(0.6, 0.8, steep)),
  },
  hills: {
    fine: 1.2,
    grit: 0.34,
    cover: (_high, steep, grain) => mix(grassy, pine, 0.1 + 0.2 * grain + 0.5 * steep),
  },
  /** One old fire mountain with snow on its head. */
  volcano: {
    fine: 4,
    sharp: 0.6,
    peaks: { count: 1, wide: 0.75, shape: (away) => Math.min(0.93, 1.08 * (1 - away) ** 1.5) },
    cover: (high, _steep, grain) =>
      mix(tone(0.45, 0.06, 262), snow, smooth(0.5, 0.62, high + 0.22 * (grain - 0.5))),
  },
  /** Steep rocks that stand alone, as along the rivers of the south. */
  karst: {
    fine: 4,
    sharp: 0.3,
    peaks: { count: 13, wide: 0.13, shape: (away) => Math.sqrt(1 - away ** 2.6) },
    cover: (high, steep, grain) => mix(mix(pine, grassy, 0.35 * grain), rock, 0.3 * steep * high),
  },
  /** Red rock with flat tops. */
  mesa: {
    fine: 3.4,
    sharp: 0.5,
    peaks: { count: 6, wide: 0.2, shape: (away) => smooth(1, 0.7, away) * 0.8 + 0.2 * (1 - away) },
    cover: (high) =>
      mix(tone(0.66, 0.12, 50), tone(0.5, 0.12, 35), 0.5 + 0.5 * Math.sin(high * 45)),
  },
  /** What a waterfall comes from. */
  cliff: {
    fine: 5,
    sharp: 0.9,
    peaks: { count: 1, wide: 0.36, shape: (away) => 0.86 * smooth(1, 0.45, away) },
    cover: (_high, steep, grain) => mix(mix(pine, grassy, 0.4 * grain), rock, 0.85 * steep),
  },
  dunes: {
    fine: 1.5,
    grit: 0.15,
    levels: 3,
    peaks: { count: 8, wide: 0.55, shape: (away) => (1 - away) ** 1.1 },
    cover: () => tone(0.82, 0.09, 72),
  },
} satisfies Record<string, Ground>;

export type GroundName = keyof typeof grounds;

/** The mountains that a landscape can have, the highest first. */
export const heights = ["snowy", "volcano", "karst", "mesa", "green", "hills"] as const;

interface Relief {
  /** Where its foot lies, and how far its summits stand above that. */ y: number;
  rise: number;
  /** 0 near to 1 at the horizon. */
  far: number;
  /** It goes on below its foot. */
  isFloor?: boolean;
}

const ROWS = 140,
  /** What is far off needs no more dots than these. */
  TALLEST = 760;

/** How high the ground is at each place; rows lead away from the viewer. */
function survey(
  { wide, mood, random }: Scene,
  ground: Ground,
  width: number,
  unit: number,
  isFloor?: boolean,
) {
  const { fine, peaks } = ground;
  const rough = roughness(random, ground);
  const [sunX, sunY] = mood.sun;
  // The highest stands off the middle, where the sun is not.
  const summits = range(peaks?.count ?? 0).map((index) => ({
    x: index === 0 ? wide * (sunX < 0.5 ? 0.63 : 0.37) : wide * random.between(-0.05, 1.05),
    z: index === 0 ? 0.62 : random.between(0.35, 0.85),
    high: index === 0 ? 1 : random.between(0.4, 0.82),
  }));
  const heights = new Float32Array(width * ROWS),
    grains = new Float32Array(width * ROWS);
  for (let row = 0; row < ROWS; row++) {
    const back = row / (ROWS - 1);
    const rises = smooth(0, peaks ? 0.2 : 0.75, back);
    for (let column = 0; column < width; column++) {
      const x = column / unit;
      const bumpy = rough(x * fine, back * fine);
      let high = peaks ? 0 : bumpy * 1.2 - 0.1;
      for (const summit of summits) {
        const across = (x - summit.x) / peaks!.wide,
          away = Math.hypot(across, (back - summit.z) / 0.6) * (0.72 + 0.56 * bumpy);
        if (away < 1) high = Math.max(high, summit.high * peaks!.shape(away));
      }
      if (peaks) high = high * (0.62 + 0.76 * bumpy) + 0.1 * bumpy;
      // A gap where the sun stands low.
      const gap = sunY > 0.3 && !isFloor ? 0.9 * Math.exp(-(((x - sunX * wide) / 0.19) ** 4)) : 0;
      heights[row * width + column] = rises * (1 - gap) * high;
      grains[row * width + column] = bumpy;
    }
  }
  // Single dots would stand out as needles.
  for (let at = 1; at < heights.length - 1; at++)
    if (at % width && (at + 1) % width)
      heights[at] = (heights[at - 1]! + 2 * heights[at]! + heights[at + 1]!) / 4;
  return { heights, grains };
}

/** Mountains or hills in the light of the hour; what is near hides what is behind it. */
export function relief(scene: Scene, name: GroundName, { y, rise, far, isFloor }: Relief) {
  const { pen, wide, mood } = scene;
  const ground: Ground = grounds[name];
  const unit = Math.min(pen.canvas.height, TALLEST);
  const width = Math.ceil(wide * unit),
    height = Math.ceil(rise * 1.15 * unit);
  const { heights, grains } = survey(scene, ground, width, unit, isFloor);
  const canvas = createCanvas(width, height);
  const image = canvas.getContext("2d").createImageData(width, height);
  const { data } = image;
  const { sky, even = [0, 0, 0] } = mood.light;
  // The lamps that light people don't reach so far.
  const keyColour = mix(mood.light.keyColour, mood.light.sky, 0.7 * mood.night);
  const side = mood.sun[0] < 0.5 ? -1 : 1,
    dim = 1 + 0.25 * mood.night,
    steepness = rise * unit * 0.19,
    depth = ROWS * rise * 0.75;
  for (let column = 0; column < width; column++) {
    const left = column > 2 ? -3 : 0,
      right = column < width - 3 ? 3 : 0;
    let top = height;
    for (let row = 0; row < ROWS - 1; row++) {
      const at = row * width + column,
        high = heights[at]!;
      const line = height * (1 - high * 0.8 - (row / ROWS) * 0.02);
      if (line >= top || line < 0) continue;
      const across = (heights[at + right]! - heights[at + left]!) * steepness,
        away = (heights[at + width]! - high) * depth,
        long = Math.hypot(across, away, 1);
      const facing = (-side * across * 0.8 + away * 0.25 + 0.5) / long;
      const cover = ground.cover(high, 1 - 1 / long, grains[at]!);
      const light = 0.06 + 1.3 * Math.max(0, facing),
        veil = Math.min(1, far * (1 - 0.5 * high) + 0.2 * (1 - high) ** 6);
      const first = Math.floor(line);
      for (let part = 0; part < 3; part++) {
        const shine = sky[part]! * 0.5 + keyColour[part]! * light + 0.75 * even[part]!;
        const lit = cover[part]! * dim * shine;
        const seen = 255 * fromLight(Math.min(1, lit + (mood.haze[part]! - lit) * veil));
        for (let dot = first; dot < top; dot++) data[(dot * width + column) * 4 + part] = seen;
      }
      for (let dot = first + 1; dot <= Math.min(top, height - 1); dot++)
        data[(dot * width + column) * 4 + 3] = 255;
      // A crest ends within its dot.
      data[(first * width + column) * 4 + 3] = 255 * (first + 1 - line);
      top = first;
    }
  }
  canvas.getContext("2d").putImageData(image, 0, 0);
  pen.drawImage(canvas, 0, y - height / unit, width / unit, height / unit);
  if (!isFloor) return;
  // Its lowest rows are too thin to be smooth.
  const low = Math.ceil(unit * 0.016);
  const foot = [0, y - low / unit, width / unit, 1.1 - y + low / unit] as const;
  pen.drawImage(canvas, 0, height - low - 1, width, 1, ...foot);
}
