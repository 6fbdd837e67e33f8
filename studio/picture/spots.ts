import { type Colour, hex } from "../renderer/colour";
import { range } from "../renderer/curves";
import type { ThingName } from "../things/things";
import type { Word } from "../words/readWish";

/** Places of their own that a picture has for things, by how words end that tell of them. */
const spots = {
  wall: /墙[上壁]?上?$/,
  tree: /(?:树[上枝]|枝[头上])$/,
  /** There is room for small ones only. */
  ledge: /(?:屋檐|荷叶)上?$/,
  table: /(?:[桌几柜架]子?|案板|(?:[柜灶吧银窗讲]|梳妆)台|台面)上$/,
  sofa: /沙发上?$/,
  sky: /(?:天[上空边]|空中|头顶上?)$/,
  water: /(?:桥[下底]|[河溪湖池塘江][里中面上下]|水[里中面]|池塘|小[河溪])$/,
  far: /(?:身后|后面|远[处方]|[海湖江河溪][上里中面]|桥下)$/,
  /** Before the handlebars of whoever rides. */
  basket: /[车前][筐篮篓]里?$/,
} as const;
type Spot = keyof typeof spots;

export const isAt =
  (spot: Spot) =>
  ({ spot: told = "" }: Pick<Word, "spot">) =>
    spots[spot].test(told);

/** The things that words put there, each as often as it is counted. */
export const thingsAt = (spot: Spot, words: readonly Word[]): ThingName[] =>
  words
    .filter(isAt(spot))
    .flatMap(({ count, draws: { thing } }) =>
      range(thing ? Math.min(3, count) : 0).map(() => thing!),
    );

/** "桥下有两条小鱼" */
export const isSwimming = (word: Word) =>
  isAt("water")(word) && (word.draws.thing?.startsWith("beast") ?? false);

/** Fruit on a tree that isn't red. */
const ripe = {
  "🍊": "#f08a20",
  "🍑": "#f09a88",
  "🍐": "#c8c850",
  "🍋": "#f0d030",
  "🌰": "#8a5a2a",
  persimmon: "#ea6a1c",
};

/** The colour of what grows on a tree. */
export function fruitOf(name = ""): Colour | undefined {
  const [dish] = /#\w+/.exec(name) ?? [];
  const [, colour = dish] = Object.entries(ripe).find(([sign]) => name.includes(sign)) ?? [];
  return colour ? hex(colour) : undefined;
}
