import { join } from "node:path";
import { type Colour, css, hex, mix } from "../../renderer/colour";
import { dots, range, vecs } from "../../renderer/curves";
import { type Dot, disc, spot } from "../../renderer/paint";
import { listsIn } from "../../words/lists";
import { paintBamboo } from "./bamboo";
import { paintLotus } from "./lotus";
import { brush, type Scroll } from "./scroll";
import { paintTree } from "./trees";

/** Paints one of its kind around the middle of the sheet, about 1 wide; it looks to the left. */
type Paint = (scroll: Scroll, colour: Colour) => void;

/** How a brush is pressed on its way. Even strokes leave clean edges. */
const ways: Record<string, (part: number) => number> = {
  even: () => 1,
  pointed: (part) => 1 - 0.85 * part,
  leaf: (part) => Math.sin(Math.PI * part ** 0.8) + 0.03,
  grown: (part) => Math.sin(Math.PI * Math.min(1, part * 0.86 + 0.13)),
  wing: (part) => 0.15 + part ** 0.7,
};
const even = { rough: 0.02 };

const colourIn = (name: string, { ink, paper }: Scroll, own: Colour): Colour =>
  ({
    ink,
    paper,
    own,
    faint: mix(paper, own, 0.2),
    pale: mix(paper, own, 0.75),
    deep: mix(own, ink, 0.4),
  })[name] ?? hex(name);

/** Each stroke of a painting: its way, how broad it is, its colour, how dark, and how the brush is pressed. */
const paintings = listsIn(join(__dirname, "creatures.txt"));
const drawn =
  (name: string): Paint =>
  (scroll, own) => {
    for (const row of paintings.get(name) ?? []) {
      const [way = "", broad, paint = "", dark, press = ""] = row.split(" | ");
      const places = way.split(", ").map((place): Dot => {
        const [x = 0, y = 0] = place.split(" ").map(Number);
        return [x, y];
      });
      const colour = colourIn(paint, scroll, own);
      const [first] = places;
      if (press === "round" && first) disc(scroll.pen, ...first, Number(broad), css(colour));
      else
        brush(scroll, places, Number(broad), {
          ...even,
          colour,
          dark: Number(dark),
          press: ways[press],
        });
    }
  };

/** Soft down, hair by hair, around a head and a body. */
const chick: Paint = (scroll, down) => {
  const { pen, ink, random } = scroll;
  for (const [x, y, far] of vecs`0.1 0.05 0.24, -0.12 -0.16 0.15`) {
    for (const size of [1.2, 0.9, 0.6]) spot(pen, x, y, far * size, far * size * 0.85, down, 0.7);
    for (const _ of range(45)) {
      const turn = random.next() * 6.3;
      const [across, up] = [Math.cos(turn), Math.sin(turn)];
      const from: Dot = [x + across * far * 0.8, y + up * far * 0.72];
      const hair: Dot[] = [from, [from[0] + across * 0.045 + 0.015, from[1] + up * 0.04]];
      brush(scroll, hair, 0.009, { colour: mix(down, ink, 0.3), dark: 0.55 });
    }
  }
  drawn("chick")(scroll, down);
};

/** Leaves in wet ink with dark veins, at places that are also told which way they grow. */
function paintLeaves(
  scroll: Scroll,
  leaves: readonly (readonly [x: number, y: number, turn: number])[],
) {
  for (const [x, y, turn] of leaves) {
    const size = scroll.random.between(0.2, 0.32);
    const [across, down] = [Math.cos(turn) * size, Math.sin(turn) * size];
    const way = dots`${x} ${y}, ${x + across / 2} ${y + down / 2 - size * 0.1}, ${x + across} ${y + down}`;
    brush(scroll, way, size * 0.5, {
      ...even,
      dark: scroll.random.between(0.5, 0.8),
      press: ways.leaf,
    });
    brush(scroll, way, size * 0.035, { press: ways.pointed });
  }
}

/** Petals all around a heart, on a stalk with leaves. */
const flower =
  (petals: number, broad: number): Paint =>
  (scroll, own) => {
    const { random, ink, paper } = scroll;
    brush(scroll, dots`0 0, 0.05 0.3, 0 0.62`, 0.026, { ...even, dark: 0.8, press: ways.even });
    paintLeaves(scroll, vecs`0.04 0.26 0.3, 0.04 0.34 2.9, 0.04 0.46 -0.1, 0.04 0.52 3.3`);
    for (const index of range(3 * petals)) {
      const ring = [1, 0.72, 0.46][Math.floor(index / petals)]!;
      const turn = ((index + ring * 3) / petals) * Math.PI * 2;
      const far = 0.3 * ring * random.between(0.85, 1.1);
      const at = (part: number): Dot => [
        Math.cos(turn) * far * part,
        Math.sin(turn) * far * 0.8 * part,
      ];
      const colour = mix(mix(paper, own, 1 - 0.45 * ring), ink, random.between(0, 0.08));
      brush(scroll, [at(0.15), at(0.7), at(1)], broad * ring ** 0.4, {
        ...even,
        colour,
        press: ways.leaf,
      });
      brush(scroll, [at(0.3), at(1)], 0.007, { colour: mix(own, ink, 0.45), dark: 0.6 });
    }
    disc(scroll.pen, 0, 0, 0.03, css(hex("#c89a3c")));
  };

/** Three round fruits on their branch. */
const fruit: Paint = (scroll, own) => {
  const { pen, ink, paper } = scroll;
  brush(scroll, dots`-0.5 -0.42, -0.1 -0.3, 0.5 -0.4`, 0.035, { dark: 0.85, press: ways.pointed });
  paintLeaves(scroll, vecs`-0.25 -0.33 0.9, 0.1 -0.33 -0.7, 0.3 -0.33 0.4, -0.1 -0.33 2.6`);
  for (const [x, y] of dots`-0.2 0.02, 0.2 -0.04, 0.02 0.24`) {
    brush(scroll, dots`${x} ${y - 0.1}, ${x * 0.7} -0.31`, 0.016, { dark: 0.8, press: ways.even });
    disc(pen, x, y, 0.17, css(mix(paper, own, 0.86)));
    spot(pen, x + 0.04, y + 0.05, 0.12, 0.11, mix(own, ink, 0.25), 0.6);
    spot(pen, x - 0.06, y - 0.06, 0.06, 0.05, paper, 0.7);
    brush(scroll, dots`${x - 0.08} ${y - 0.14}, ${x} ${y - 0.16}, ${x + 0.08} ${y - 0.14}`, 0.045, {
      press: ways.leaf,
    });
  }
};

/** Those that landscapes have too, as if the sheet ended below them. */
const bamboo: Paint = (scroll) => paintBamboo({ ...scroll, high: 9 }, [0, 0.6], 1.15, 4);
const lotus: Paint = (scroll) => paintLotus({ ...scroll, wide: 2.4, high: 0.5 }, 0, 0.62, 2);
const plum: Paint = (scroll) => paintTree({ ...scroll, high: 9 }, [-0.35, 0.55], 1.05, "plum", 1);

/** What is painted by itself: in the water, on the ground, in the air, or as it grows. */
export interface Study {
  way: "swims" | "stands" | "flies" | "grows";
  paint: Paint;
  /** Its colour, where words name none. */
  usual: Colour;
}

/** By the signs of its words. */
// biome-ignore format: a short table
const studies: readonly (readonly [sign: RegExp, way: Study["way"], paint: Paint, colour: string])[] = [
  [/虾$/, "swims", drawn("shrimp"), "#22201e"],
  [/[金锦红]鱼$|锦鲤$|红鲤|有余$|龙门$/, "swims", drawn("carp"), "#c23a22"],
  [/^(?:小?鱼|鱼儿|鱼群|[鲤鲫草青]鱼)$/, "swims", drawn("carp"), "#22201e"],
  [/蟹$/, "stands", drawn("crab"), "#22201e"],
  [/公鸡$/, "stands", drawn("rooster"), "#a8482c"],
  [/^葡萄$/, "grows", drawn("grapes"), "#5a3a6e"],
  [/^(?:小鸡|雏鸡)/, "stands", chick, "#d8a548"],
  [/[雀鸟燕莺鹂]子?$/, "stands", drawn("bird"), "#6a4630"],
  [/^(?:[骏奔战白黑红]?马|马儿)$/, "stands", drawn("horse"), "#3c342c"],
  [/橘猫$/, "stands", drawn("cat"), "#cf8136"],
  [/猫咪?$/, "stands", drawn("cat"), "#35302b"],
  [/蝴蝶$/, "flies", drawn("butterfly"), "#e07a24"],
  [/菊花?$/, "grows", flower(22, 0.05), "#e8b04a"],
  [/^(?:牡丹|芍药)花?$|富贵/, "grows", flower(9, 0.2), "#d0486a"],
  [/^兰[花草]?$/, "grows", drawn("orchid"), "#22201e"],
  [/^竹子?$/, "grows", bamboo, "#22201e"],
  [/^[荷莲][花叶]$/, "grows", lotus, "#d8667e"],
  [/^(?:梅花?|红梅)$/, "grows", plum, "#b3202c"],
  [/^柿子?$|如意$/, "grows", fruit, "#e07a24"],
  [/^石榴$/, "grows", fruit, "#c23a22"],
  [/^(?:桃子?|寿桃|仙桃)$/, "grows", fruit, "#e08a7a"],
  [/^(?:枇杷|橘子|橙子)$/, "grows", fruit, "#e8b04a"],
];

export function studyOf(word: string): Study | undefined {
  const [, way, paint, colour] = studies.find(([sign]) => sign.test(word)) ?? [];
  return way && paint && colour ? { way, paint, usual: hex(colour) } : undefined;
}
