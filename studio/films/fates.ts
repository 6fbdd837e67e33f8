import type { Canvas } from "@napi-rs/canvas";
import type { Brief } from "../picture/brief";
import { moodOf } from "../picture/mood";
import { smooth } from "../renderer/curves";
import { apart, type Pen } from "../renderer/paint";
import { createRandom } from "../renderer/random";
import { render } from "../renderer/render";
import { placed, turned } from "../renderer/space";
import { reachOf } from "../things/holding";
import { shapeThing, type ThingName } from "../things/things";
import type { Telling, Word } from "../words/readWish";

/** What becomes of a thing, where a picture of it would tell nothing. */
export interface Fate {
  thing: ThingName;
  way: keyof typeof ways;
  count: number;
}

/** Where a thing is at a second of so many, how large, and how far it is turned; 1 is the height of the picture. */
interface Place {
  x: number;
  foot: number;
  size: number;
  turn: number;
  /** How high it holds its wings. */
  beat?: number;
  /** It looks to the left. */
  isMirrored?: boolean;
}

const ways = {
  /** Up from the hands, and down again. */
  thrown: (time: number, index: number): Place => {
    const way = (time / 1.8 + index * 0.3) % 1;
    const x = (index - 1) * (0.06 + 0.12 * way);
    return { x, foot: 0.4 - 1.6 * way * (1 - way), size: 0.1, turn: (index + 1) * way * 3 };
  },
  fallen: (time: number): Place => {
    const way = smooth(0.7, 1.2, time) ** 2;
    return { x: -0.08 * way, foot: 0.86 - 0.03 * way, size: 0.3, turn: 1.5 * way };
  },
  /** Up from the ground, and round in the sky; one alone is larger than each of a flock. */
  flown: (time: number, index: number, _: number, count: number): Place => {
    const rise = smooth(0.3, 3, time - 0.1 * index);
    const round = index * 2.4 + 0.8 * time;
    const start = 0.12 * (index - (count - 1) / 2);
    return {
      x: start + (0.8 * Math.sin(round) - start) * rise,
      foot: 0.92 + 0.05 * Math.sin(index * 5) - (0.42 + 0.34 * ((index * 0.618) % 1)) * rise,
      size: (count > 3 ? 0.22 : 0.4) * (1 - (count > 3 ? 0.45 : 0.2) * rise),
      turn: 0,
      beat: 0.8 + 0.2 * Math.sin(time * 16 + index * 2),
      isMirrored: rise > 0 && Math.cos(round) < 0,
    };
  },
  grown: (time: number, _: number, seconds: number): Place => ({
    x: 0,
    foot: 0.88,
    size: 0.08 + 0.42 * smooth(0, seconds * 0.85, time),
    turn: 0,
  }),
};

const signs = {
  flown: /飞(?![机快船盘])|升[上到起]/,
  thrown: /抛(?!弃)|扔(?:向天|[上起])/,
  fallen: /[打吹冲推碰撞踢砸摔跌刮][倒翻碎破坏垮塌]|倒[下塌]|掉[下到在]/,
  grown: /长[大高出成]|种[出活]|发芽|绽放/,
} satisfies Partial<Record<Fate["way"], RegExp>>;

const flying = /^beast (?:magpie|swallow|[🐦🕊🦆🦢🪿🦜])|[🎈🪁]/u;

const thingOf = ({ kind, part, text, draws: { thing, headwear } }: Word): ThingName | undefined => {
  if (kind === "plant" && !thing) return text.endsWith("树") ? "toy 🌳" : "toy 🌱";
  if (kind === "clothing" && headwear) return headwear === "mortarboard" ? "toy 🎓" : "toy 🧢";
  return part === "where" || !/thing|food|plant/.test(kind ?? "") ? undefined : thing;
};

/** What a part of a script tells of a thing that is thrown, falls or grows. */
export function fateIn({ text, words }: Telling): Fate | undefined {
  const clauseAt = (at: number) => text.slice(0, at).split(/[，。；！？]/).length;
  for (const way of ["flown", "fallen", "thrown", "grown"] as const) {
    const at = text.search(signs[way]);
    // Children grow up beside their toys.
    const isMeant = (word: Word) =>
      clauseAt(word.at) === clauseAt(at) && (way !== "grown" || word.kind === "plant");
    const near = at < 0 ? [] : words.filter(isMeant);
    if (way === "flown") {
      const one = near.find(({ draws }) => flying.test(draws.thing ?? ""));
      const isOne =
        one && (!one.draws.thing?.startsWith("beast") || /一[只个]$/.test(text.slice(0, one.at)));
      if (one?.draws.thing) return { thing: one.draws.thing, way, count: isOne ? 1 : FLOCK };
      continue;
    }
    const things = near.flatMap((word) => thingOf(word) ?? []);
    // "种子长成向日葵"
    const thing = way === "grown" ? things.at(-1) : things[0];
    if (thing) return { thing, way, count: way === "thrown" ? 3 : 1 };
  }
  return undefined;
}

/** Whether a thing breaks that nobody can draw: then one would only see who did it. */
export const isLost = (telling: Telling) =>
  signs.fallen.test(telling.text) && !isFalling(telling) && !fateIn(telling);

export const isFalling = ({ text }: Pick<Telling, "text">) =>
  /[摔跌滑绊晕昏]倒(?!的)|[摔绊滑]了?一?(?:[跤跟]|下(?!子))|倒下|跌坐|瘫坐/.test(text);

const SIZE = 320;
const FLOCK = 13;

/** Draws it over a picture at any second. */
export function createFate({ thing, way, count }: Fate, brief: Brief, seconds: number) {
  let canvas: Canvas | undefined;
  function shape(): Canvas {
    const { main, accent } = brief.colours;
    const random = createRandom(brief.seed);
    const shaped = shapeThing(thing, { main, accent, random, isAloft: way === "flown" });
    // From above one sees what is flat, too; and of what flies both wings.
    const parts = placed(shaped, way === "flown" ? turned(0.6, -0.1) : turned(0.4, -0.45));
    const { left, right, top } = reachOf(parts);
    const zoom = SIZE / Math.max(-top, right - left) / 1.1;
    const camera = {
      zoom,
      x: SIZE / 2 - ((left + right) / 2) * zoom,
      y: SIZE * 0.97,
      distance: 40,
    };
    return render(SIZE, SIZE, camera, moodOf(brief).light, parts);
  }
  return (pen: Pen, time: number) => {
    canvas ??= shape();
    const shown = canvas;
    const { width, height } = pen.canvas;
    for (let index = 0; index < count; index++) {
      const place: Place = ways[way](time, index, seconds, count);
      const { x, foot, size, turn, beat = 1, isMirrored } = place;
      const side = Math.min(size * height, width * size * 1.6);
      const spot = [width / 2 + x * height, foot * height, side, turn] as const;
      apart(pen, spot, () => {
        if (isMirrored) pen.scale(-1, 1);
        pen.drawImage(shown, -0.5, -beat, 1, beat);
      });
    }
  };
}
