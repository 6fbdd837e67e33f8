import { type Part, partsOf } from "../renderer/sculpt";
import { here, moved, placed, stretched } from "../renderer/space";
import { birds } from "./birds";
import { boats } from "./boats";
import { cars } from "./cars";
import { cattle } from "./cattle";
import { asTopping, type Cooked, cooked, isCooked, isTopping } from "./cooked";
import { cooking } from "./cooking";
import { cosmetics } from "./cosmetics";
import { crafts } from "./crafts";
import { cycles } from "./cycles";
import { inDew } from "./dew";
import { type Dish, dished, grown, isFruit } from "./dishes";
import { everyday } from "./everyday";
import { festive } from "./festive";
import { type Content, contentOf, type FilledName, filled, isFilled, type Load } from "./filled";
import { fires } from "./fires";
import { food, teaForGuests } from "./food";
import { fruitPlate, fruits, peachBuns, strawberryPlate, watermelon } from "./fruits";
import { goods } from "./goods";
import { holdOf, isYoung } from "./holding";
import { household } from "./household";
import { insects } from "./insects";
import { lorries } from "./lorries";
import { machines } from "./machines";
import type { Make, Making } from "./making";
import { dumpling, meals } from "./meals";
import { blossoms, nature, posies } from "./nature";
import { friedBuns, platters } from "./platters";
import { playthings } from "./playthings";
import { flowerpot, potPlants } from "./potPlants";
import { props } from "./props";
import { assorted, type SetName, sets } from "./sets";
import { shoes } from "./shoes";
import { fish } from "./sorts";
import { cakeCandle, pastries, sweets } from "./sweets";
import { tools } from "./tools";
import { shapeToy, type Toy } from "./toys";
import { travel } from "./travel";
import { treetops } from "./treetops";
import { vegetables } from "./vegetables";
import { waters } from "./waters";
import { work } from "./work";
import { workshop } from "./workshop";
import { yard } from "./yard";

/** Every thing that can stand on a podium or lie in a hand. */
export const things = {
  ...birds,
  ...boats,
  ...cattle,
  ...cooking,
  ...cosmetics,
  ...crafts,
  ...cycles,
  ...everyday,
  ...festive,
  ...fires,
  ...food,
  ...fruits,
  friedBuns,
  fruitPlate,
  peachBuns,
  ...meals,
  ...sweets,
  ...goods,
  ...household,
  ...insects,
  ...lorries,
  ...machines,
  ...nature,
  ...playthings,
  ...props,
  ...shoes,
  ...tools,
  ...travel,
  ...cars,
  ...treetops,
  ...vegetables,
  ...waters,
  ...work,
  ...workshop,
  ...yard,
};

/** One thing by itself. */
export type SingleName = keyof typeof things | Toy | Dish;
export type ThingName = SingleName | SetName | FilledName;

const isMade = (name: ThingName): name is keyof typeof things => name in things;
const isDish = (name: ThingName): name is Dish => name.includes("#");
const isSet = (name: ThingName): name is SetName => name in sets;

/** Whether a name is one of these; a sign stands for its toy. */
const among = (...rows: readonly string[]) => {
  const all = new Set(rows.flatMap((row) => row.split(" ")));
  return (name: string) => all.has(name.replace(/^(?:toy|dragon) /, ""));
};

/** What looks different in the air. */
export const aloft = (name: ThingName): ThingName => (name === "crane" ? "flyingCrane" : name);

/** On a table it lies, and doesn't stand on its end. */
export const isLong = (name: ThingName) =>
  /^(?:umbrella|sword|brush|dipper|rollingPin|toy [🥢🔪🥄🍴🖊🖋✏🌹])$/u.test(name);

/** So many different ones lie in a bag. */
const BITS = 5;

export function shapeThing(name: ThingName, making: Making): Part[] {
  if (isMade(name)) return partsOf(name, things[name](making));
  if (isSet(name)) {
    const own = { ...making, tint: undefined };
    return partsOf(name, assorted(sets[name].map((one) => shapeThing(one, own))));
  }
  if (isFilled(name)) {
    const { inside, vessel } = contentOf(name);
    const [plant = ""] = inside;
    if (vessel === "toy 🪴" && plant in potPlants)
      return partsOf(name, shapeThing(plant as ThingName, making));
    const shape = (name: string): Content[] => {
      const swims = fish.test(name.replace("toy", "beast"));
      const one = swims ? name.replace("toy", "beast") : name;
      // A pot of white jasmine is no white pot.
      const tint = making.tints?.get(one) ?? (vessel === "toy 🪴" ? making.tint : undefined);
      const own = { ...making, tint };
      const posy = one in posies ? posies[one as keyof typeof posies] : undefined;
      const whole = isFruit(one) ? grown(one) : posy;
      const parts = whole?.(own) ?? shapeThing(one as ThingName, own);
      // Of what is on a plate elsewhere only the bits are in there.
      if (one.includes("#") && !isCooked(one) && !isFruit(one))
        return parts
          .slice(-BITS)
          .map((bit) => ({ parts: [{ ...bit, place: stretched(2.4, 2.4, 2.4) }] }));
      return [
        {
          parts: making.isWet ? inDew(parts) : parts,
          isPosy: posy !== undefined || one in blossoms,
          swims,
        },
      ];
    };
    const body =
      vessel === "toy 🪴" ? flowerpot({ ...making, tint: undefined }) : shapeThing(vessel, making);
    return partsOf(name, filled(vessel, body, inside.flatMap(shape)));
  }
  if (isYoung(name))
    return partsOf(name, shapeThing(name.replace("young ", "") as ThingName, making));
  return partsOf(name, isDish(name) ? dished(name)(making) : shapeToy(name, making.tint));
}

/** One of what is usually served by the plate. */
const alone: Partial<Record<ThingName, Make>> = {
  "toy 🥟": () => [dumpling(here)],
  "toy 🍄": () => shapeToy("toy 🍄"),
  zongzi: (making) => things.zongzi(making).slice(1, 4),
  buns: (making) => things.bun({ ...making, count: 1 }).slice(-1),
  peachBuns: (making) => things.peachBuns(making).slice(-4),
};
export const shapeAlone = (name: ThingName, making: Making): Part[] =>
  alone[name]?.(making) ?? shapeThing(name, making).slice(isDish(name) && !isCooked(name) ? -1 : 0);

/** How what has another form by itself is cut for a dish. */
const cutFor: Partial<Record<ThingName, string>> = {
  "toy 🍳": "egg#fbf6ec",
  "toy 🥚": "half#f6ead8",
  "toy 🍄": "cap#8a5a34",
  "toy 🥒": "strip#6aa84a",
  "toy 🥕": "strip#e87a2c",
  "toy 🍅": "wedge#d8361c",
  "toy 🥬": "leaf#8fb85a",
  "toy 🌶": "bean#c8200c",
  "toy 🥜": "bean#c98f4a",
  "toy 🥩": "slice#7a3a20",
  greens: "leaf#4f8f2c",
  herbs: "bean#4f9a2c",
  ham: "slice#d8705c",
  meat: "slice#7a3a20",
  roast: "chunk#b8601c",
  lettuce: "leaf#7ab04a",
};

/** A thing as it lies on another, without a plate of its own. */
export function shapeOnTop(name: ThingName, making: Making): Load {
  const cut = cutFor[name];
  const dish: Cooked | false = cut
    ? `cooked top #f4ead0 ${cut}`
    : isTopping(name) && asTopping(name);
  const own = name === "candle" ? cakeCandle : dish && cooked(dish);
  const stands = name === "candle" || /[🍭🍡🚩]/u.test(name);
  // Of a flower only the bloom.
  if (name in blossoms) {
    const bloom = placed(shapeThing(name, making).slice(3), moved(0, 2.05));
    return { parts: partsOf(name, bloom), size: 0.3, stands: true };
  }
  return own
    ? { parts: partsOf(name, own(making)), size: 1, stands: true }
    : {
        parts: shapeAlone(name, making),
        size: (isDish(name) ? 0.4 : 0.6) * holdOf(name).size,
        stands,
      };
}

const served: Partial<Record<ThingName, Make>> = {
  ...platters,
  ...pastries,
  "toy 🍓": strawberryPlate,
  "toy 🍉": watermelon,
  "toy 🍟": dished("sticks #e8b040 #f2c860"),
  liddedBowl: teaForGuests,
};

/** A thing as it is on a table: what one eats lies on a plate. */
export const shapeServed = (name: ThingName, making: Making): Part[] =>
  partsOf(name, (served[name] ?? ((own) => shapeThing(name, own)))(making));

/** Blown up from a small picture, it only looks right from the front. */
export const isCushion = (name: ThingName) =>
  name.startsWith("toy ") && !(isMade(name) || isFilled(name) || name in served);

const vehicles = among(
  "car cabrio racer train steamTrain trawler plane 🚂 🚌 🚐 🏍 🚲 🛵 🛴 🚤 ⛵ 🛶 🚢 🚀 🛸 🚁 🚜 🚓 🚕 🛻 🚛",
);
export const isVehicle = (name: ThingName | undefined = "perfume") =>
  name in lorries || vehicles(name);

const onWheels = among("car cabrio racer 🚌 🚐 🏍 🚲 🛵 🛴 🚓 🚕");
/** What needs a road. */
export const isOnWheels = (name: ThingName) => name in lorries || onWheels(name);

const small = among(
  "dragonfly silkworm magpie swallow",
  "🐸 🐟 🐠 🐢 🦋 🐝 🐞 🐌 🦀 🦐 🐛 🐦 🐦‍⬛ 🕊 🦜 🐿 🐁 🦔 🦎 🐍 🦇 🦉 🐓 🐔 🦆 🪿",
  "🐜 🦗 🕷 🪲 🦂 🦟 🪰",
);
/** Animals that fit into a hand. */
export const isSmall = (name: ThingName) =>
  name.startsWith("beast ") && small(name.replace(/^beast (?:young )?/, ""));

/** Animals beside which people are small. */
export const great = /^beast [🐘🦒🦕🦖🐉🐋🦏🦛]/u;

const furniture = among(
  "cradle rockingHorse rockingChair hammock floorLamp sofa piano easel",
  "fridge washer fan aircon appliances treadmill 🚪 🪟 🚽 🗄 🎄 🪑 🛏 🛁 🪜",
);
const outdoors = among(
  "balloonArch sedan seesaw hoop crane flyingCrane couplets laundry tree fruitTree fence",
  "🏗 🚦 🚡 🪨 🎡 🎠 🎢 🏰 🗼 🗽 🌋 ⛪ ⛺ 🌍 🪐 🌈 🛖 🏠 🏡 ⛲ ⛱ 🛝 🦽 🛷 ⛩ 🎪 🏪 🛕 🏯 🌴",
);
/** They stand on the ground, and not on a podium. */
export const isLarge = (name: ThingName) =>
  [isVehicle, furniture, outdoors].some((isOne) => isOne(name)) ||
  name in yard ||
  name.startsWith("beast ");

/** Too large for a hand or a table. */
export const isBig = (name: ThingName) => isLarge(name) && !isSmall(name);

/** It burns on the ground, outdoors. */
export const isFire = (name?: ThingName) => name === "toy 🔥";

/** Fruit lies there by threes, a pot has its cups, and a heap burns as one fire. */
export const heapsOf = (name: ThingName, count: number) =>
  isFire(name)
    ? 1
    : /^(?:fruits|spikes) |^(?:tea|liddedBowl|zongzi)$|[🥟🍓]/u.test(name)
      ? Math.ceil(count / 3)
      : count;

/** No words can change their colours. */
export const hasOwnColours = (name: ThingName | undefined) =>
  (name !== undefined && isSet(name)) ||
  /^(?:cooked .*|flag|paper|friedBuns|harvest|hotpot|leeks|chives|noodles|meat|roast|ham|sushi|fruitPlate|peachBuns|macarons|toy [🥟🍢🥩🍉🍚🍳🍲🥣📰🌏])$/u.test(
    name ?? "",
  );

/** What every room has. */
export const isFurniture = (name: ThingName | undefined) =>
  /^(?:sofa|lamp|toy [🪑🛏🪴🖼📺🪞])$/u.test(name ?? "");

/** What hangs in the sky. */
export const isInSky = (name: ThingName) => /^toy [🌍🪐🌈🛰]/u.test(name);
