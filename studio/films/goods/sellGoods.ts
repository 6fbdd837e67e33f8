import { hasPerson } from "../../photos/hasPerson";
import { openClear } from "../../photos/openPhoto";
import { type Brief, readBrief } from "../../picture/brief";
import { paintScene } from "../../picture/picture";
import { range } from "../../renderer/curves";
import { blank, copyOf, type Picture } from "../../renderer/paint";
import { createRandom, seedOf } from "../../renderer/random";
import type { Part } from "../../renderer/sculpt";
import type { ThingName } from "../../things/things";
import { readWish, type Word } from "../../words/readWish";
import type { Caption } from "../captions";
import type { Film } from "../order";
import { once } from "../photos/photoLayers";
import { cameraIn } from "../scripts/camera";
import type { Production, Take } from "../take";
import { accompanied } from "./companions";
import { alone, type Look, layGround, looksAt, putGoods, type Room } from "./counter";
import { type Goods, goodsOn, isLoose, soldIn } from "./goods";
import { colourOf, glassOf, sculpted } from "./sculpted";
import { blurBehind } from "./showcase";

/** Before whoever talks of them, and above what can be read. */
const ahead: Room = { wide: 0.3, high: 0.13, foot: 0.8, middle: 0.27 };

/** Cuts come on the beats of the music, after three seconds and after two. */
const rhythms = [
  [3, 2],
  [2, 3],
] as const;
const cuts = range(20);

/** Where goods look well, if nobody says where they are. */
const places = {
  food: ["厨房", "餐厅", "院子", "阳台", "花园"],
  other: ["棚拍", "客厅", "书房", "阳台"],
};
/** Nobody takes in less. */
const shortest = 0.9;

/** "泡蜂蜜水", "下午茶来一杯" */
const drunk = /[来喝泡冲榨][^，。]{0,2}(?:杯|水(?!果))|(?<!多)汁/;

/** What a shop sells, as its photo shows it and its text tells of it. */
function readStock(photo: Picture, script: string, words: readonly Word[], seed: number) {
  const sold = soldIn(words);
  // Where clothes are told of, anything else may only be printed on them.
  const hasClothes = words.some(({ kind }) => kind === "clothing");
  const goods = goodsOn(copyOf(photo, 1000), hasClothes ? undefined : sold);
  // The painted thing in whose place it is, and what somebody wears who has it on.
  const { thing, costume } = sold?.draws ?? {};
  const isFood = sold?.kind === "food";
  // What it is like in hands, and what is made of it where the words have it in a cup.
  const formed = thing && goods.way === "stands" ? sculpted(goods.picture, thing) : undefined;
  const drink = formed && isFood ? glassOf(goods.picture) : undefined;
  const drinkIn = (told: string) => {
    const [before = "", after] = sold ? told.split(sold.text) : [];
    const isInCup = after !== undefined && /[杯壶][^，。、和]*$/.test(before);
    return isInCup || drunk.test(told) ? drink : undefined;
  };
  // Decides what the words leave open: other goods are seen elsewhere and in another order.
  const random = createRandom(seedOf(script) + seed);
  const all = places[isFood ? "food" : "other"];
  const first = random.pick(all);
  const others = all.filter((place) => place !== first);
  // Where it comes from is often said first, and then where it goes: "自家大棚的番茄，送到小区".
  const from = words.find(({ kind, draws }) => kind === "place" && draws.setting);
  const origin = readBrief(`${from?.text ?? first} 白天`, 1);
  const elsewhere = readBrief(`${random.pick(others)} 白天`, 2);
  return { goods, thing, random, costume, origin, elsewhere, formed, drinkIn };
}
type Stock = ReturnType<typeof readStock>;

/** On a table: in a place, or before whoever is in the picture. */
const onTable = ({ origin }: Stock, goods: Goods, place?: Brief, look?: Look) =>
  once((...size) => {
    const pen = blank(...size);
    if (place) blurBehind(pen, { ...place, subject: { kind: "view" } }, goods);
    const layBelow = (rear: number) => layGround(pen, rear, origin.colours.second);
    putGoods(pen, goods, place ? alone : ahead, layBelow, look);
    return { back: pen.canvas };
  });

/** Shows goods by themselves for so long, each time from elsewhere. */
function createCuts(stock: Stock, seen: readonly Caption[], comesLoose: boolean) {
  const { goods, thing, random, origin, elsewhere, drinkIn } = stock;
  const [whole = "whole", ...more] = looksAt(goods, comesLoose);
  const looks = [whole, ...(random.chance(0.5) ? more : more.toReversed())];
  const pictures = range(looks.length * 2).map((turn) =>
    onTable(stock, goods, turn < looks.length ? origin : elsewhere, looks[turn % looks.length]),
  );
  const [long, short] = random.pick(rhythms);
  const cutAt = (index: number) => long * Math.ceil(index / 2) + short * Math.floor(index / 2);
  // What was seen last is noted again while somebody speaks.
  const told = seen.filter(({ text }, index) => text !== seen[index - 1]?.text);
  /** With what else is told to be there from then on. */
  const besideOthers = (from: number, to: number) => {
    const all = told
      .filter(({ begins }) => begins >= from - shortest && begins < to - shortest)
      .map(({ text }) => accompanied(goods, text, thing, drinkIn(text)))
      .findLast((one) => one !== goods);
    return all && onTable(stock, all, origin);
  };
  return (begins: number, ends: number): Take[] => {
    const inside = cuts.filter(
      (index) => cutAt(index) > begins + shortest && cutAt(index) < ends - shortest,
    );
    const times = [begins, ...inside.map(cutAt)];
    const first = cuts.findLast((index) => cutAt(index) <= begins + shortest) ?? 0;
    return times.map((from, index) => {
      const to = times[index + 1] ?? ends;
      return {
        brief: { ...origin, subject: { kind: "view" } },
        act: { play: "muse" },
        enters: "cut",
        weather: "clear",
        seconds: to - from,
        layers: besideOthers(from, to) ?? pictures[(first + index) % pictures.length],
        near: index % 2 ? [1.24, 1.04] : [1, 1.2],
      };
    });
  };
}

/** Whoever has in their hands what is sold has that of the photo; before others it is on a table. */
function createHolders(stock: Stock, seen: readonly Caption[]) {
  const { goods, thing, costume, formed, drinkIn } = stock;
  const table = onTable(stock, goods);

  /** What they have, by the names of what would be painted in its place. */
  function madeFor(at: number, holds?: ThingName): Map<ThingName, Part[]> {
    const told = seen.filter(({ begins }) => begins <= at).map(({ text }) => text);
    const now = told.at(-1) ?? "";
    // Whoever drinks has what was brought before.
    const drink = drinkIn(now) ?? (/喝/.test(now) ? told.map(drinkIn).find(Boolean) : undefined);
    return new Map([
      ...(thing && formed ? [[thing, drinkIn(now) ?? formed] as const] : []),
      ...(holds && drink ? [[holds, drink] as const] : []),
    ]);
  }

  return (take: Take, at: number): Take => {
    const { brief } = take;
    const { subject } = brief;
    if (subject.kind !== "person") return take;
    const { holds, inside, laid = [] } = subject;
    const made = madeFor(at, holds);
    // Light from the other side would throw the shadow of their arm on all of their front.
    const { person } = subject;
    const main = costume && colourOf(goods.picture);
    const dressed = main ? { ...person, costume, colours: { ...person.colours, main } } : person;
    const side = holds ? -1 : brief.side;
    const own = { ...brief, side, subject: { ...subject, person: dressed, made } };
    const hasGoods = [holds, inside, ...laid].some((name) => name && made.has(name));
    if (hasGoods) return { ...take, brief: own, layers: undefined };
    return {
      ...take,
      brief: own,
      layers(...size) {
        const { back, front } = paintScene(own, ...size);
        const pen = blank(...size);
        if (front) pen.drawImage(front, 0, 0);
        pen.drawImage(table(...size).back, 0, 0);
        return { back, front: pen.canvas };
      },
    };
  };
}

/** Goods can't act: what is said of them is seen as cuts, and whoever is told of has them. */
export async function sellGoods(film: Film, script: string, production: Production) {
  const [picture] = film.pictures ?? [];
  if (!(picture instanceof Uint8Array)) return production;
  const photo = await openClear(picture);
  if (hasPerson(photo)) return production;
  const { seen } = production;
  const { words } = readWish(script.replace(/旁白：|[“”]/g, ""));
  const comesLoose = await isLoose(photo, soldIn(words));
  const isGuided = Object.keys(cameraIn(script)).length > 0;
  const takes = () => {
    const stock = readStock(photo, script, words, film.seed);
    const shown = createCuts(stock, seen, comesLoose);
    const withGoods = createHolders(stock, seen);
    const whole = onTable(stock, stock.goods, stock.origin);
    let [begins, now] = [0, 0];
    const parts = production.takes().flatMap((take) => {
      const at = now;
      now += take.seconds;
      const isAlone = take.brief.subject.kind === "view";
      if (isAlone && !isGuided) return [];
      const before = at > begins ? shown(begins, at) : [];
      begins = now;
      // Whoever tells the camera where to go wants no other cuts.
      return [...before, isAlone ? { ...take, layers: whole } : withGoods(take, at)];
    });
    return begins < now ? [...parts, ...shown(begins, now)] : parts;
  };
  return { ...production, takes };
}
