import { smooth } from "../renderer/curves";
import type { Dot } from "../renderer/paint";
import type { Shape } from "../talking/mouth";
import { added, type Bearing } from "../talking/sway";
import { beatAt, type Play, type Swell, upright } from "./faces";

/** A face that somebody pulls. What isn't named stays as it is. */
interface Grimace {
  mouth?: Shape;
  /** How far each eye is shut, and each brow lifted. */
  eyes?: Dot;
  brows?: Dot;
  bearing?: Partial<Bearing>;
  swells?: readonly Swell[];
  /** So often it comes and goes while its turn lasts. */
  times?: number;
}

const cheeks: Swell[] = [
  [-0.62, -0.2, 0.75, 0.42],
  [0.62, -0.2, 0.75, 0.42],
];
const eyeballs: Swell[] = [
  [-0.45, -1, 0.55, 0.5],
  [0.45, -1, 0.55, 0.5],
];

// biome-ignore format: one face a line
const grimaces = {
  gasp: { mouth: { open: 1, wide: -0.7 }, brows: [1, 1], bearing: { nod: -0.1, down: -0.05 }, swells: [[0, 0.1, 1.3, 0.42]] },
  winkLeft: { mouth: { open: 0.2, wide: 1 }, eyes: [1, 0], bearing: { lean: 0.13, aside: 0.05 }, swells: [[0.45, -1, 0.85, 0.5]] },
  winkRight: { mouth: { open: 0.2, wide: 1 }, eyes: [0, 1], bearing: { lean: -0.13, aside: -0.05 }, swells: [[-0.45, -1, 0.85, 0.5]] },
  laugh: { mouth: { open: 0.9, wide: 1 }, eyes: [0.8, 0.8], bearing: { down: 0.07, nod: 0.08 }, swells: [[0, 0, 1.8, 0.34]], times: 2 },
  longNose: { mouth: { open: 0.45, wide: -1 }, bearing: { turn: 0.13, aside: 0.04 }, swells: [[0, -0.4, 0.9, 0.5]] },
  shrink: { mouth: { open: 0.45, wide: -1 }, bearing: { turn: -0.13, aside: -0.04 }, swells: [[0, -0.5, 1.9, -0.5]] },
  brows: { mouth: { open: 0.1, wide: 0.8 }, brows: [1, 1], times: 4 },
  leftBrow: { mouth: { open: 0, wide: 0.6 }, brows: [1, -0.4], bearing: { lean: 0.06 }, times: 2 },
  rightBrow: { mouth: { open: 0, wide: 0.6 }, brows: [-0.4, 1], bearing: { lean: -0.06 }, times: 2 },
  cheeks: { mouth: { open: 0, wide: -0.8 }, brows: [0.6, 0.6], swells: cheeks },
  eyeballs: { mouth: { open: 0.3, wide: -0.6 }, brows: [0.8, 0.8], swells: eyeballs },
  kiss: { mouth: { open: 0.15, wide: -1 }, eyes: [1, 1], bearing: { nod: -0.05, lean: 0.08 }, swells: [[0, 0, 0.7, 0.45]], times: 2 },
  smirk: { mouth: { open: 0, wide: 0.9 }, brows: [0, 1], bearing: { turn: 0.1, lean: -0.07 } },
  peck: { mouth: { open: 0.25, wide: -1 }, bearing: { nod: 0.14, down: 0.16 }, swells: [[0, 0, 0.8, 0.5]], times: 4 },
  crow: { mouth: { open: 1, wide: -0.9 }, eyes: [0.7, 0.7], bearing: { nod: -0.16, down: -0.12 }, swells: [[0, 0, 0.9, 0.45]] },
  ma: { mouth: { open: 1, wide: 0 }, bearing: { lean: 0.1, aside: 0.06 } },
  yi: { mouth: { open: 0.15, wide: 1 }, brows: [1, 1], bearing: { lean: -0.1, aside: -0.06 } },
  ya: { mouth: { open: 0.9, wide: 0.4 }, bearing: { lean: 0.1, aside: 0.06 } },
  hei: { mouth: { open: 0.5, wide: 0.9 }, brows: [0.8, 0.8], bearing: { nod: -0.1, down: -0.06 } },
  swingLeft: { mouth: { open: 0.4, wide: -0.4 }, eyes: [1, 1], bearing: { lean: -0.16, aside: -0.1, turn: -0.1 } },
  swingRight: { mouth: { open: 0.4, wide: -0.4 }, eyes: [1, 1], bearing: { lean: 0.16, aside: 0.1, turn: 0.1 } },
  strain: { mouth: { open: 0, wide: 1 }, brows: [1, 1], bearing: { nod: -0.08 }, times: 3 },
  yawn: { mouth: { open: 1, wide: -0.3 }, brows: [0.7, 0.7], bearing: { nod: -0.12, down: -0.05 } },
  droop: { mouth: { open: 0.1, wide: -0.3 }, bearing: { nod: 0.12, down: 0.12, lean: 0.12 } },
  scrunch: { mouth: { open: 0.3, wide: 1 }, brows: [-0.6, -0.6], swells: [[0, -0.7, 1.2, -0.4]] },
} satisfies Record<string, Grimace>;
type GrimaceName = keyof typeof grimaces;

/** What is played to a title. */
interface Act {
  faces: readonly GrimaceName[];
  /** How long each face lasts. */
  beats: number;
  /** Whether the eyes never open. */
  isBlind?: true;
}

const usual: Act = {
  beats: 2,
  faces: ["gasp", "winkLeft", "winkRight", "laugh", "longNose", "shrink", "brows", "cheeks"],
};

// biome-ignore format: one title a line
const acts: Record<string, Act> = {
  欢快抖眉毛: { beats: 2, faces: ["brows", "leftBrow", "brows", "rightBrow"] },
  面部狂欢: { beats: 1, faces: ["gasp", "cheeks", "winkLeft", "shrink", "laugh", "eyeballs", "winkRight", "longNose"] },
  吗咿呀嘿: { beats: 1, faces: ["ma", "yi", "ya", "hei"] },
  序曲: { beats: 2, faces: ["swingLeft", "swingRight", "gasp"] },
  序曲2: { beats: 1, faces: ["swingLeft", "swingRight", "swingLeft", "swingRight", "eyeballs", "gasp"] },
  公鸡舞: { beats: 2, faces: ["peck", "peck", "crow"] },
  霸总卖萌: { beats: 2, faces: ["smirk", "winkLeft", "kiss", "cheeks"] },
  活力崽崽: { beats: 1, faces: ["laugh", "hei", "laugh", "gasp"] },
  萌宝秀: { beats: 2, faces: ["cheeks", "kiss", "eyeballs", "winkRight"] },
  表情恶搞: { beats: 2, faces: ["shrink", "longNose", "scrunch", "eyeballs", "cheeks"] },
  不能睁开眼: { beats: 2, isBlind: true, faces: ["strain", "yawn", "droop"] },
};

/** Whether the eyes have to shut for what such a title says. */
export const needsEyes = (title: string) => acts[title]?.isBlind ?? false;

/** Makes faces to the music, as the title says. Templates that share one begin with another face. */
export function grimacing(title: string, seed: number): Play {
  const { faces, beats, isBlind } = acts[title] ?? usual;
  const first = title in acts ? 0 : seed % faces.length;
  return (time) => {
    const turn = beatAt(time) / beats;
    const name = faces[(Math.floor(turn) + first) % faces.length]!;
    const { mouth, eyes, brows, bearing, swells = [], times = 1 }: Grimace = grimaces[name];
    const part = (turn * times) % 1;
    const strength = smooth(0, 0.22, part) * smooth(1, 0.85, part);
    const shake = 0.03 * Math.sin(time * 26);
    const strongly = ([left, right]: Dot = [0, 0]): Dot => [left * strength, right * strength];
    const { open = 0, wide = 0 } = mouth ?? {};
    return {
      mouth: { open: open * strength, wide: wide * strength },
      eyes: isBlind ? [1, 1] : strongly(eyes),
      brows: strongly(brows),
      bearing: added(upright, { ...bearing, lean: shake + (bearing?.lean ?? 0) }, strength),
      swells: swells.map(([aside, below, reach, far]) => [aside, below, reach, far * strength]),
    };
  };
}
