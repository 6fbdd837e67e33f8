import type { LookName } from "../drawings/looks";
import { hex, tone, white } from "../renderer/colour";
import type { Guise } from "./dancers";
import { type Exit, exits } from "./exits";
import type { MovementName } from "./movements";
import { movements } from "./movements";
import { type Overlay, overlays } from "./overlays";

/** Someone who dances along. Places are in halves of a head, to the right and towards the viewer. */
export interface Partner {
  x: number;
  z?: number;
  /** Another one, in these words; otherwise the dancer again. */
  words?: string;
  /** Comes in on this beat. */
  from?: number;
  isMirrored?: true;
  size?: number;
  guise?: Guise;
}

/** What happens in a film, beside what is danced. */
export interface Act {
  movement: MovementName;
  /** The dancer's body and clothes, from the beat on which they change. */
  guise?: Guise;
  changes?: number;
  partners?: readonly Partner[];
  /** How the whole picture is drawn from then on. */
  look?: LookName;
  /** The camera stays near, or stays away. */
  stays?: "near" | "far";
  /** What lies over the picture, and how the dancer leaves it in the end. */
  over?: Overlay;
  leaves?: Exit;
  /** Swells and shrinks with the beat. */
  squeezes?: true;
  /** The ground comes nearer while the dancer stays. */
  pulls?: true;
  /** Seen through a round lens. */
  isRound?: true;
}

const strong: Guise["build"] = {
  shoulderX: 1.5,
  neck: 1.7,
  broad: 1.45,
  waist: 1.2,
  arms: 2.1,
  bust: 0.25,
};

const gold = hex("#e8b23a"),
  lemon = hex("#ffd32e"),
  grey = hex("#7d7f86"),
  red = hex("#b3261e"),
  ink = hex("#2a2320");

const change = 3;

/** All that is no dance by itself. */
const effects = {
  figurine: { movement: "statue", over: overlays.showcase, stays: "far", look: "clay" },
  duel: { movement: "boxing", partners: [{ x: 4, isMirrored: true }], stays: "far" },
  muscles: {
    movement: "flexing",
    guise: {
      costume: "sport",
      build: strong,
      colours: { main: red, second: tone(0.2, 0.02, 250), accent: gold },
    },
    changes: change,
    over: overlays.flashes,
  },
  emoji: {
    stays: "far",
    movement: "hop",
    partners: [
      {
        x: 3,
        z: 1,
        size: 0.62,
        from: 2,
        guise: { skin: lemon, colours: { main: gold, second: gold, accent: white } },
      },
    ],
  },
  flowers: { movement: "wings", over: overlays.petals, leaves: exits.fly },
  fisheye: { movement: "sway", stays: "near", isRound: true },
  farewell: { movement: "spin", leaves: exits.scatter, stays: "far" },
  beam: { movement: "posing", leaves: exits.beam, stays: "far" },
  boyfriends: {
    movement: "hearts",
    partners: [
      { x: -3.1, z: -1, words: "少年 T恤 白色" },
      { x: 3.1, z: -1, words: "霸总 西装 黑色" },
    ],
    over: overlays.hearts,
    stays: "far",
  },
  girlfriends: {
    movement: "hearts",
    partners: [
      { x: -3.1, z: -1, words: "女生 长发 毛衣 粉色" },
      { x: 3.1, z: -1, words: "女生 马尾 卫衣 白色" },
    ],
    over: overlays.hearts,
    stays: "far",
  },
  clones: {
    movement: "boxing",
    partners: [
      { x: -3, z: -1.5, from: 2 },
      { x: 3, z: -1.5, from: 3 },
      { x: -5.4, z: -3.5, from: 4 },
      { x: 5.4, z: -3.5, from: 5 },
    ],
    stays: "far",
  },
  vanish: { movement: "disco", leaves: exits.smoke, stays: "far" },
  fame: { movement: "posing", over: overlays.flashes },
  vertigo: { movement: "posing", stays: "near", pulls: true },
  curls: { movement: "hearts", stays: "near", guise: { hair: "curls" }, changes: change },
  longHair: { movement: "sleeves", stays: "near", guise: { hair: "long" }, changes: change },
  squeeze: { movement: "sway", squeezes: true },
  monkeyKing: {
    movement: "boxing",
    guise: { costume: "armour", hat: "crown", colours: { main: gold, second: ink, accent: gold } },
    changes: change,
    over: overlays.sparks,
  },
  anime: { movement: "sway", look: "anime", changes: change },
  tears: { movement: "sway", stays: "near", over: overlays.tears },
  belly: {
    movement: "hop",
    guise: { build: { waist: 2.3, hips: 1.5, broad: 1.2 } },
    changes: 2,
    squeezes: true,
  },
  pixels: { movement: "march", look: "pixel", changes: change },
  skeleton: {
    movement: "robot",
    guise: {
      isBare: true,
      colours: { main: tone(0.12, 0.01, 260), second: tone(0.1, 0.01, 260), accent: white },
    },
    stays: "far",
  },
  wolf: {
    movement: "disco",
    guise: {
      ears: grey,
      skin: tone(0.72, 0.01, 60),
      costume: "coat",
      colours: { main: tone(0.35, 0.01, 60), second: tone(0.25, 0.01, 60), accent: white },
    },
    changes: change,
    over: overlays.moon,
  },
  clay: { movement: "twist", look: "clay", changes: change },
  comic: { movement: "disco", look: "comic", changes: change },
  yellow: { movement: "hop", look: "flat", guise: { skin: lemon }, changes: change },
} satisfies Record<string, Act>;

type EffectName = keyof typeof effects;

/** On the photo itself, which sings or makes faces. */
const faces = ["sing", "grimace"] as const;
export type FaceAct = (typeof faces)[number];

export type ActName = MovementName | EffectName | FaceAct;

export const isOfFace = (act: ActName): act is FaceAct => faces.some((face) => face === act);

const isEffect = (act: string): act is EffectName => act in effects;
const isMovement = (act: string): act is MovementName => act in movements;

export function findAct(act: ActName): Act {
  if (isEffect(act)) return effects[act];
  return { movement: isMovement(act) ? act : "sway" };
}
