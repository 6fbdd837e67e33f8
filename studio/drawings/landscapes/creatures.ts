import { join } from "node:path";
import { type Colour, css, hex, mix } from "../../renderer/colour";
import { apart, type Dot, disc } from "../../renderer/paint";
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

/** Those that landscapes have too, as if the sheet ended below them. */
const bamboo: Paint = (scroll) => paintBamboo({ ...scroll, high: 9 }, [0, 0.6], 1.15, 4);
const lotus: Paint = (scroll) => paintLotus({ ...scroll, wide: 1.5, high: 0.5 }, 0, 0.62, 2);
const plum: Paint = (scroll) => paintTree({ ...scroll, high: 9 }, [-0.35, 0.55], 1.05, "plum", 1);

/** What is painted by itself: in the water, or as it grows. */
export interface Study {
  way: "swims" | "grows";
  paint: Paint;
  colour: Colour;
}

/** By the signs of its words. */
// biome-ignore format: a short table
const studies: readonly (readonly [sign: RegExp, way: Study["way"], paint: Paint, colour: string])[] = [
  [/虾$/, "swims", drawn("shrimp"), "#22201e"],
  [/[金锦红]鱼$|锦鲤$|红鲤|有余$|龙门$/, "swims", drawn("carp"), "#c23a22"],
  [/^(?:小?鱼|鱼儿|鱼群|[鲤鲫草青]鱼)$/, "swims", drawn("carp"), "#22201e"],
  [/^葡萄$/, "grows", drawn("grapes"), "#5a3a6e"],
  [/^兰[花草]?$/, "grows", drawn("orchid"), "#22201e"],
  [/^竹子?$/, "grows", bamboo, "#22201e"],
  [/^[荷莲][花叶塘池]$/, "grows", lotus, "#d8667e"],
  [/^(?:梅花?|红梅)$/, "grows", plum, "#b3202c"],
];

/** What is painted for a word, in its usual colour. */
export function studyOf(word: string): Study | undefined {
  const [, way, paint, colour] = studies.find(([sign]) => sign.test(word)) ?? [];
  return way && paint && colour ? { way, paint, colour: hex(colour) } : undefined;
}

/** One that is seen in a landscape, and looks to one side. */
export function paintCreature(name: string, scroll: Scroll, [x, y]: Dot, size: number, side = 1) {
  apart(scroll.pen, [x, y, size], () => {
    scroll.pen.scale(side, 1);
    drawn(name)(scroll, hex("#d8506a"));
  });
}
