import type { CostumeName } from "../../clothes/costumes";
import { range } from "../../renderer/curves";
import { isShared } from "../../things/dishes";
import { isVessel } from "../../things/filled";
import { holdOf } from "../../things/holding";
import { drinks, fruit } from "../../things/sorts";
import { heapsOf, isFurniture, isLarge, type ThingName } from "../../things/things";
import type { Word } from "../../words/readWish";
import { drawn } from "../../words/seen";
import { dyed, dyedAs } from "../schemes";
import { isAt } from "../spots";
import type { Shown, Subject } from "../subject";

export const PLATE: ThingName = "toy 🍽",
  BOWL: ThingName = "emptyBowl";

/** What carts are told to have on them. */
const full = /^[装堆拉载运]/;

/** What a wish is about that names nobody. */
export function thingIn(words: readonly Word[]): ThingName | undefined {
  // Of who sits on a chair or stands before a mirror one sees what they do.
  const within = words.filter((word) => {
    const { thing } = word.draws;
    const isThere = word.part !== "where" || (thing && !/[🪑🪞]/u.test(thing));
    return isThere && !isSummary(word, words);
  });
  const isMain = ({ kind, draws }: Word) => draws.thing && /animal|thing|food/.test(kind ?? "");
  const still = within.filter(({ kind }) => kind !== "act");
  const food = words.find(({ kind, draws }) => kind === "food" && draws.thing);
  // A chair is behind what stands on the table, unless the wish begins with it.
  const mains = within.filter(isMain);
  const isBehind = (word: Word) => isSeat(word.draws.thing) && word !== words[0];
  // Of "装满橙子的三轮车" one sees the cart first.
  const isLaden = (word: Word) =>
    words.some(({ by, what, text }) => what && by === word && full.test(text));
  const main = (mains.find(isLaden) ?? mains.find((word) => !isBehind(word)) ?? mains[0])?.draws
    .thing;
  if (food && main === PLATE) return food.draws.thing;
  return main ?? drawn(still, "thing", "plant");
}

/** So many things have room beside each other. */
const MOST = 8;

const isSeat = (name?: ThingName) => name !== undefined && isFurniture(name) && isLarge(name);

/** Clothes that nobody wears, as shops show them. */
export function garmentIn(
  clothes: readonly Word[],
  all: readonly Word[],
  costume?: CostumeName,
): Subject | undefined {
  // "下雪的城墙挂着灯笼" is about no pullover.
  if (clothes.length === 0) return undefined;
  // "一顶草帽" and "红色连衣裙" ask for nobody who wears them.
  const isAlone = !all.some(({ kind }) => kind === "act");
  const isSeen =
    isAlone || clothes.some(({ draws }) => Object.keys(draws).length === 0) || all.some(isSold);
  if (!isSeen) return undefined;
  const [thing, ...others] = clothes.flatMap(({ draws }) => accessoryOf(draws) ?? []);
  const colour = all.find(({ kind, draws }) => kind === "colour" && draws.tint !== undefined);
  const tint = colour && dyedAs(colour);
  if (thing) return { kind: "thing", thing, others, tint };
  return costume && { kind: "garment", costume };
}

/** What lies or hangs somewhere is worn by nobody. */
export const isSold = ({ text }: Word) =>
  /^(?:叠|挂(?!满)|摆|放|铺|平铺|主图|产品|商品|新款|单品|电商)/.test(text);

export const accessoryOf = ({ outfit, headwear, glasses }: Word["draws"]): ThingName | undefined =>
  outfit === "scarf"
    ? "toy 🧣"
    : headwear === "wreath"
      ? "wreath"
      : headwear
        ? `toy ${headwear === "straw" ? "👒" : "🧢"}`
        : glasses && `toy ${glasses === "dark" ? "🕶" : "👓"}`;

/** "一箱橙子，切开两半" tells of the oranges. */
export const isAfterThing = (words: readonly Word[], place: number) =>
  words.some(
    ({ kind, part, at }) => /^(?:thing|food)$/.test(kind ?? "") && part === "subject" && at < place,
  );

/** What is only a name for all that is listed beside it. */
const summary =
  /^(?:水果|蔬菜|零食|美食|小吃|甜品|点心|海鲜|饮料|饮品|早餐|午餐|晚餐|早饭|午饭|晚饭|年夜饭|下午茶|烘焙)$/;

/** "水果，有苹果和香蕉" are an apple and a banana. */
export const isSummary = ({ text }: Word, words: readonly Word[]) =>
  summary.test(text) &&
  words.some(
    (word) =>
      word.kind === "food" &&
      word.part !== "of" &&
      !summary.test(word.text) &&
      (text !== "水果" ||
        /^(?:fruits|spikes)/.test(word.draws.thing ?? "") ||
        fruit.test(word.draws.thing ?? "")),
  );

/** So many pieces lie on a plate of their kind. */
const FULL = 4;

/** "草莓奶茶和抹茶奶茶" are two of a kind. */
function countOf({ draws, count, isOne }: Word, words: readonly Word[], before = 0): number {
  const alike = words.filter((word) => word.draws.thing === draws.thing);
  const isDyed = (word: Word) => words.some(({ kind, of }) => kind === "colour" && of === word);
  // Nobody fries one stick of dough without saying so.
  const isFull = count === 1 && !isOne && isShared(draws.thing ?? "");
  const own = isFull ? FULL : draws.thing ? heapsOf(draws.thing, count) : count;
  return alike.length > 1 && alike.every(isDyed) ? before + own : Math.max(before, own);
}

/** Shoes are made and sold in pairs. */
const isPair = /[👟👠👡👞🥾👢🥿]/u;

/** What stands there of what a word tells: of flowers a bunch, but a field is behind it. */
const standingOf = ({ kind, draws, text }: Word): ThingName | undefined => {
  const isBunch =
    kind === "plant" && draws.setting === "blossom" && !draws.isPlain && !/[田海丛地]$/.test(text);
  return draws.thing ?? (isBunch ? "camellias" : undefined);
};

/** How many there are of each thing that one would see beside the first. */
function countsIn(words: readonly Word[], first: ThingName): Map<ThingName, number> {
  const counts = new Map<ThingName, number>();
  for (const word of words) {
    const { kind, draws } = word;
    if (isSummary(word, words)) continue;
    const worn = kind === "clothing" && word.part !== "of" && accessoryOf(draws);
    const name = standingOf(word) ?? worn;
    if (name && isSeat(name) && !isLarge(first)) continue;
    // A volcano stands beside its dinosaur.
    const isSight = kind === "place" && !draws.land && first.startsWith("beast");
    if (name && (isSight || /^(?:animal|thing|food|plant|clothing)$/.test(kind ?? "")))
      counts.set(name, countOf(word, words, counts.get(name)));
  }
  // Food has its own plate.
  if (words.some(({ kind, draws }) => kind === "food" && draws.thing)) counts.delete(PLATE);
  if (holdOf(first).grip === "table") counts.delete(BOWL);
  if (counts.has("sofa")) counts.delete("pillow");
  // Of the tree that birds are in one sees a branch.
  if (isPerched(words, first)) counts.delete("fruitTree");
  for (const [name, count] of counts) if (isPair.test(name)) counts.set(name, 2 * count);
  return counts;
}

const isBoat = (name: ThingName) => /^trawler$|[⛵🚤🚢🛶]/u.test(name);
const isBird = (name: ThingName) => /^beast (?:magpie|swallow|[🐦🕊🦜🦉🦅])/u.test(name);

/** Whether words put birds on a branch; on one of a plum tree they always are. */
const isPerched = (words: readonly Word[], thing: ThingName) =>
  isBird(thing) &&
  words.some(
    (word) =>
      (isAt("tree")(word) && word.draws.thing === thing) || word.draws.land?.includes("plum"),
  );

/** What is done with things that come to lie or stand on something. */
const laying = /^(?:放|摆|堆|加|盖|卧|窝|铺|撒|[点装]?缀|插|顶|淋|码|飘|漂|浮|开|长)/;
const covering = /^[铺撒缀][满着]|满$/;

/** Whether words put something on a thing: "面上放个荷包蛋", "蛋糕插着七根蜡烛", "三轮车上装满了西瓜", "马驮着麻袋". */
function isOn(load: Word, bearer: Word, put: Word | undefined): boolean {
  const { thing = "bouquet" } = bearer.draws;
  const { text = "", by } = put ?? {};
  if (thing === "toy 🎂" && load.draws.thing === "candle") return true;
  if (/[🛺🛻]/u.test(thing)) return full.test(text);
  if (thing.startsWith("beast ")) return by === bearer && /^[背驮扛顶]/.test(text);
  if (isVessel(thing) || isLarge(thing) || isLarge(load.draws.thing ?? thing)) return false;
  const { spot = "" } = load;
  const [above, on] = spot.split(/(上面?)$/);
  const isThere = on !== undefined && (above === "" || above?.endsWith(bearer.text));
  return isThere || (by === bearer && laying.test(text) && !drinks.test(load.draws.thing ?? ""));
}

/** Nobody counts the candles and berries on a cake unless it matters. */
const SEVERAL = 5;
const isSmall = (name: ThingName) =>
  name === "candle" || name.startsWith("balls") || fruit.test(name);

/** All that words put on a thing, each as often as it is counted, and whether it covers it. */
function loadsOn(words: readonly Word[], thing: ThingName): Partial<Shown> {
  const bearer = words.find(({ draws }) => draws.thing === thing);
  const told = new Set([...words, ...words.flatMap(({ what }) => what ?? [])]);
  const found = [...told].flatMap((load) => {
    const put = words.find(({ what }) => what === load);
    const { thing: name } = load.draws;
    const isLoad = name && name !== thing && /^(?:food|thing|plant)$/.test(load.kind ?? "");
    return isLoad && bearer && isOn(load, bearer, put) ? [{ load, name, put }] : [];
  });
  const loads = found.flatMap(({ load: { count, isOne }, name }) =>
    range(isSmall(name) && count === 1 && !isOne ? SEVERAL : count).map(() => name),
  );
  const isStrewn = found.some(({ put }) => covering.test(put?.text ?? ""));
  return { loads, isStrewn, isLaden: loads.length > 0 };
}

/** How a thing is there: in the air, on the water, on a branch, or with others on it. */
function wayOf(words: readonly Word[], thing: ThingName): Partial<Shown> {
  const swims =
    isBoat(thing) ||
    (/beast [🦆🪿🦢]/u.test(thing) &&
      words.some(
        ({ spot = "", draws: { isAfloat, pose } }) =>
          isAfloat || pose === "swim" || /[河湖塘池江溪水][里中面上]/.test(spot),
      ));
  return {
    swims,
    // Nobody has to say of a plane that it flies, or of a whale that it swims.
    isAfloat:
      (!swims && drawn(words, "isAfloat")) ?? /plane|beast [🐉🐋🐬🦈]|[🚀🛸🚁]/u.test(thing),
    isPerched: isPerched(words, thing),
    isFront: drawn(words, "isFront"),
  };
}

/** A thing with what is beside it, and how it is there. */
export function shownIn(words: readonly Word[], first: ThingName): Shown {
  const counts = countsIn(words, first);
  const laden = loadsOn(words, first);
  for (const load of laden.loads ?? []) counts.delete(load);
  const isOne = words.some(({ draws, isOne }) => isOne && draws.thing === first);
  // Nobody orders a picture of a single strawberry without saying so.
  const isHeap =
    counts.size < 2 &&
    !isOne &&
    counts.get(first) === 1 &&
    /persimmon|[🍎🍑🍒🍋🍊🍐🥭🥝🥚]$/u.test(first);
  counts.set(first, isHeap ? 2 : (counts.get(first) ?? 1) - 1);
  // First one of each, then more of them.
  const others = range(MOST).flatMap((more) =>
    [...counts].flatMap(([name, count]) => (count > more ? [name] : [])),
  );
  const tints = tintsIn(words);
  // Only a closed book shows the colour of its cover.
  const shown = first === "book" && tints.has(first) ? "volume" : first;
  const colours = words.filter((word) => isColour(word) && word.of?.draws.thing === first);
  const each = words.flatMap((word) => {
    const own = colours.find(({ of }) => of === word)?.draws.tint;
    return own === undefined ? [] : [dyed(own)];
  });
  return {
    thing: shown,
    tint: tints.get(first),
    tints,
    others: [...others.slice(0, MOST - 1), ...(laden.loads ?? [])],
    isOne,
    small: words.flatMap(({ text, of }) => (/碟$/.test(text) && of?.draws.thing) || []),
    ...wayOf(words, first),
    ...laden,
    ...(each.length > 1 && { each }),
    isMixed: colours.some(({ draws }) => draws.tint === undefined),
  };
}

const isColour = ({ kind }: Word) => kind === "colour";
/** The hue by which words name beige. */
const CREAM = 75;

/** The colours that words give to things; rice is white by itself. */
export const tintsIn = (words: readonly Word[], near?: ThingName) =>
  new Map(
    // What words say comes last, and counts.
    words
      .toSorted((one, other) => Number(isColour(one)) - Number(isColour(other)))
      .flatMap((word) => {
        // Carps are red, and lilies white.
        const own = /animal|plant/.test(word.kind ?? "") && word.draws.tint;
        if (own && word.draws.thing) return [[word.draws.thing, dyed(own)] as const];
        const thing = word.of && standingOf(word.of);
        const { tint: said } = word.draws;
        // Cream is in a cake.
        const isOwn = word.of?.kind === "food" && (said === "white" || said === CREAM);
        const tint = word.kind === "colour" && said !== undefined && !isOwn && dyed(said);
        if (!tint || !thing) return [];
        // Of a flower in its pot the pot keeps its own colour.
        const grown = word.of?.kind === "plant" ? (thing.split(" in ")[0] as ThingName) : thing;
        return [[thing === "car" && near ? near : grown, tint] as const];
      }),
  );
