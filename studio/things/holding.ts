import { range } from "../renderer/curves";
import type { Part } from "../renderer/sculpt";
import { here, put, type Vec, within } from "../renderer/space";
import { fruit } from "./sorts";
import type { ThingName } from "./things";

interface Hold {
  grip: Grip;
  /** How large it is beside people. */
  size: number;
}

/** Small things first; a sign stands for its toy. */
const table = [
  ["fist", 0.5, "💍 featherBall"],
  ["fist", 0.3, "earrings bangle lipstick 💄 🔑 💎 🐚 🧊 🪡 🏅 🎖"],
  ["fist", 0.3, "persimmon 🍪 🍎 🍊 🍑 🥭 🍐 🍋 🍅 🍬 🍫 🥮"],
  ["fist", 0.24, "eraser 🥚 🥜 🌰 🍒 🫐 🍓 🫛 🫘 🐌 🐛 🐞 🐜 🐝 🦗 🕷 🪲"],
  ["fist", 0.36, "perfume polish serum cream phone magnet 🎤 🖊 🖋 ✏ 💉 🚬 🌡 📱 🥢 🍼 🥄 🪒"],
  ["fist", 0.36, "⌚ 🧧 💅"],
  ["top", 0.36, "✂ 🪮"],
  ["fist", 0.75, "leeks chives flag bouquet sunflowers daisies tulips"],
  ["fist", 0.5, "rose sunflower tulip lily peony daisy camellia chrysanthemum"],
  ["fist", 0.75, "🏸 🎾 🥖 🚩 🌾 🍳 🪭"],
  ["fist", 0.72, "🐓 🐔 🦆"],
  ["fist", 0.85, "🪿 🦢"],
  ["both", 1, "🐑 🐐 🐖 🐷"],
  ["blade", 1.5, "sword 🗡 ⚔"],
  ["fist", 0.8, "tanghulu 🍡"],
  ["lap", 1.2, "erhu"],
  // Beside these others are small.
  ["fist", 1.5, "🐎 🐄 🐂 🐃 🫏 🦓 🐪 🐆 sofa fridge washer barberChair barberPole crock"],
  ["fist", 1.5, "scarecrow beehive rockingHorse rockingChair cradle 🎄 🪑 ⛺"],
  ["fist", 2.2, "🐘 🦒 🦕 🦖 🐉 🐋 🦏 🦛 well mill haystack firewood car cabrio racer"],
  ["fist", 2.2, "carriage forklift trawler 🚌 🚐 🚓 🚕 🚜 🛺"],
  ["fist", 2.6, "tanker mixer bin tipper craneLorry excavator bulldozer 🚚 🚒 🚑"],
  ["fist", 2.6, "plane train steamTrain"],
  ["fist", 2.4, "laundry piano fruitTree 🌴 🛖 🏠 🏡 🏰 🎡"],
  ["fist", 0.55, "coffee cup icedCoffee juice plumJuice lemonade americano bamboo"],
  ["fist", 0.55, "🍔 🥪 🍉 🍕 🥮 🧁 🍗 🍖 🌽 🍠 🥞 🥥 🥕 🦀"],
  ["table", 0.55, "noodles inkstone zither tea chess 🍜 🍛 🥗 🍝 🍱 🥩 🥘 🦞 🍣 🥟 🍤 🧇 🀄 🧩"],
  ["table", 0.6, "🍚 incense"],
  ["table", 0.3, "🥣"],
  ["table", 0.65, "🍲 👞 🪵 hotpot fruitPlate peachBuns sushi roast ham cakeSlice macarons"],
  ["ground", 1.1, "tub stump snowman"],
  ["ground", 0.75, "trough sandcastle"],
  ["ground", 1.75, "teaBush"],
  ["table", 0.8, "kneading dumplings cutting wok fryer soup grill feast hotpotFeast"],
  ["table", 0.8, "friedEgg pouring suds basin ironing sawing blocks whetstone"],
  ["both", 0.85, "knitting sewing mending papercut 👕 👗"],
  ["fist", 1, "leash"],
  ["fist", 1.3, "🪓"],
  ["long", 2.5, "hoe"],
  ["table", 0.55, "meat #"],
  ["table", 0.28, "dip"],
  ["both", 0.55, "volume 🦷 ⚽ 🏀 🏐 📕 📄 📜 📝 🗺 🧶 🎁 🏺 🧼 🎨 💌 🥧"],
  ["both", 0.8, "couplets careSet 📰"],
  ["neck", 0.5, "necklace kerchief scarf"],
  ["fist", 0.85, "lamp deskLamp"],
  ["table", 0.6, "oven espresso cooker blender kettle tower dryer rover projector charger sewer"],
  ["table", 0.6, "🖨 🖥 🛟 🛞"],
  ["table", 0.72, "buns friedBuns zongzi"],
  ["both", 0.72, "🐟 towels pillow laptop 💻 🎂 📦 🧸 doll 📚 🪴 🖼 🪗 🛡 🎃 🔮 🧱 🌱 📺 ⛲ 🧰"],
  ["both", 1.7, "dumbbell"],
  ["both", 0.62, "basket liddedBowl"],
  ["both", 0.5, "ingot"],
  ["fist", 0.9, "torch"],
  ["neck", 0.62, "tie"],
  ["open", 0.8, "book 📖"],
  ["hang", 0.62, "pouch hareLantern birdcage 🏮 👜 💼 🛍 🧺 🪣 🎐"],
  ["hang", 0.85, "can"],
  ["tip", 0.85, "shower"],
  ["drag", 1, "🧳"],
  ["long", 2, "vacuum"],
  ["long", 2.9, "🧹 mop"],
  ["long", 2.3, "cane"],
  ["long", 3.2, "spear"],
  ["long", 2.7, "staff pole"],
  ["strap", 1.5, "🎸 🪕"],
  ["strap", 0.95, "🥁 🪘"],
  ["chin", 1.05, "🎻"],
  ["back", 1, "🎒"],
  ["back", 1.5, "pannier"],
  ["oar", 2, "oar"],
  ["rod", 2.4, "rod"],
  ["rope", 1, "rope"],
  ["push", 2.5, "pram 🛒 🦽 ⛵ 🚤"],
  ["push", 3, "🚲 🛵 🛴 🏍"],
  ["mouth", 0.8, "flute 🎷 🎺 🪈"],
  ["mouth", 1, "🫧"],
  ["fist", 0.7, "wand"],
] as const;

/** Where a thing is that someone has or uses; how that looks stands in picture/inHands.ts. */
export type Grip = (typeof table)[number][0] | (typeof inUse)[number];
/** Nothing is always held so. */
const inUse = ["lips", "ear", "yoke", "keys", "foot", "palm", "shoulder"] as const;

const holds = new Map<string, Hold>(
  table.flatMap(([grip, size, names]) =>
    names.split(" ").map((name) => [name, { grip, size }] as const),
  ),
);

const usual: Hold = { grip: "fist", size: 0.46 };

/** What is in something is held as that is. */
const vessels = [
  [/^dip /, "dip"],
  [/^cooked soup /, "soup"],
  [/ in pouch$/, "pouch"],
  [/#/, "#"],
] as const;

/** How someone has a thing in their hands, and how large it is then. */
export function holdOf(name: ThingName): Hold {
  const [, sign = name.replace(/^.* /, "")] = vessels.find(([part]) => part.test(name)) ?? [];
  const hold = holds.get(sign) ?? usual;
  return isYoung(name) ? { ...hold, size: hold.size * 0.5 } : hold;
}

/** What some things are worked on with. */
const tools: readonly (readonly [RegExp, ThingName])[] = [
  [/^papercut$/, "toy ✂"],
  [/^whetstone$/, "toy 🔪"],
  [fruit, "toy 🔪"],
];
export const toolFor = (thing = "") => tools.find(([sort]) => sort.test(thing))?.[1];

/** The young of an animal, beside which it is large: "beast young 🐄". */
export const isYoung = (name: ThingName) => name.startsWith("beast young ");

/** How far a thing reaches: left, right, top and front; only where `counts` holds of a height, if that is given. */
export const reachOf = (parts: readonly Part[], counts: (y: number) => boolean = () => true) =>
  boundsOf(pointsOf(parts).filter(([, y]) => counts(y)));

export function boundsOf(points: readonly (readonly [x: number, y: number, z?: number])[]) {
  const reach = { left: 0, right: 0, top: 0, foot: 0, front: 0, back: 0 };
  for (const [x, y, z = 0] of points) {
    reach.left = Math.min(reach.left, x);
    reach.right = Math.max(reach.right, x);
    reach.top = Math.min(reach.top, y);
    reach.foot = Math.max(reach.foot, y);
    reach.front = Math.max(reach.front, z);
    reach.back = Math.min(reach.back, z);
  }
  return reach;
}

export const vecAt = (all: Float32Array, index: number): Vec => [
  all[3 * index]!,
  all[3 * index + 1]!,
  all[3 * index + 2]!,
];

/** All points of a thing at a place. A toy has some that are no numbers. */
export const pointsOf = (parts: readonly Part[], at = here): Vec[] =>
  parts.flatMap(({ sheet: { points }, place = here }) =>
    range(points.length / 3)
      .map((index) => put(within(at, place), vecAt(points, index)))
      .filter(([, y]) => !Number.isNaN(y)),
  );
