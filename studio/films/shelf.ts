import { openPhoto } from "../photos/openPhoto";
import { findFace } from "../photos/sight";
import { type Brief, readBrief } from "../picture/brief";
import { paintScene } from "../picture/picture";
import { range } from "../renderer/curves";
import { blank, copyOf, type Pen, type Picture } from "../renderer/paint";
import { readWish } from "../words/readWish";
import type { Caption } from "./captions";
import { accompanied } from "./companions";
import { alone as inMiddle, layTable, looksAt, putGoods, type Room } from "./counter";
import { goodsOn } from "./goods";
import type { Film } from "./order";
import { cameraIn } from "./scripts/camera";
import { glassOf, sculpted } from "./sculpted";
import { blurInto } from "./showcase";
import type { Production, Take } from "./take";

type Layers = NonNullable<Take["layers"]>;

/** Before whoever talks of them, and above what can be read. */
const ahead: Room = { wide: 0.3, high: 0.13, foot: 0.8, middle: 0.27 };

/** Cuts come on the beats of the music, after three seconds and after two. */
const cutAt = (index: number) => 3 * Math.ceil(index / 2) + 2 * Math.floor(index / 2);
const cuts = range(20);
/** Nobody takes in less. */
const shortest = 0.9;

/** Paints them once, however many takes show them. */
function once(paint: Layers): Layers {
  let painted: ReturnType<Layers> | undefined;
  return (width, height) => {
    painted ??= paint(width, height);
    return painted;
  };
}

/** What a shop sells, from its photo: by itself, before people, and in their hands. `seen` is what is told to be there. */
function createShelf(photo: Picture, { width }: Film, script: string, seen: readonly Caption[]) {
  const goods = goodsOn(copyOf(photo, 1000));
  const { words, text } = readWish(script.replace(/旁白：|[“”]/g, ""));
  const foods = words.filter(({ kind, draws }) => kind === "food" && draws.thing);
  // Honey only tells what is in "蜂蜜百香果水".
  const food = foods.find(({ at, text }, index) => foods[index + 1]?.at !== at + text.length);
  const sold = food ?? words.find(({ draws }) => draws.thing);
  const thing = sold?.draws.thing;
  // Where goods come from is often said: "自家果园的苹果".
  const origin = readBrief(text, 1);
  const places = [origin, readBrief(food ? "厨房 白天" : "棚拍", 2)];
  const looks = looksAt(goods, width, food !== undefined);

  /** On a table in one of the places. */
  const standing = (place: Brief | undefined, own: typeof goods, look = looks[0]) =>
    once((...size) => {
      const pen = blank(...size);
      if (place)
        blurInto(pen, paintScene({ ...place, subject: { kind: "view" } }, ...size).back, 0.006);
      putGoods(pen, own, place ? inMiddle : ahead, layOn(pen), look);
      return { back: pen.canvas };
    });
  const layOn = (pen: Pen) => (foot: number, rear: number) =>
    layTable(pen, foot, rear, origin.colours.second);
  const pictures = range(looks.length * places.length).map((turn) =>
    standing(places[(turn >> 1) % places.length], goods, looks[turn % looks.length]),
  );
  const table = standing(undefined, goods);
  const formed = thing && goods.way === "stands" ? sculpted(goods.picture, thing) : undefined;
  const drink = formed && glassOf(goods.picture);

  /** What is told to be in a cup was made of it. */
  const drinkIn = (told: string) => {
    const [before, after] = food ? told.split(food.text) : [];
    return after !== undefined && /[杯壶][^，。、和]*$/.test(before ?? "") ? drink : undefined;
  };
  /** With what else is told to be there meanwhile. */
  const beside = (from: number, to: number) =>
    seen
      .filter(({ begins, ends }) => begins < to && ends > from)
      .map(({ text }) => accompanied(goods, text, thing, drinkIn(text)))
      .findLast((all) => all !== goods);

  /** By itself for so long, each time from elsewhere. */
  function shown(begins: number, seconds: number): Take[] {
    const ends = begins + seconds;
    const inside = cuts.filter(
      (index) => cutAt(index) > begins + shortest && cutAt(index) < ends - shortest,
    );
    const times = [begins, ...inside.map(cutAt), ends];
    const first = cuts.findLast((index) => cutAt(index) <= begins + shortest) ?? 0;
    return times.slice(1).map((end, index) => {
      const from = times[index]!;
      const all = beside(from, end);
      return {
        brief: { ...origin, subject: { kind: "view" } },
        act: { play: "muse" },
        enters: "cut",
        weather: "clear",
        seconds: end - from,
        layers: all ? standing(origin, all) : pictures[(first + index) % pictures.length],
        near: index % 2 ? [1.1, 1.02] : [1, 1.09],
      };
    });
  }

  /** Whoever has in their hands what is sold has that of the photo; before others it is on a table. */
  function withPeople(take: Take, at: number): Take {
    const { brief } = take;
    const { subject } = brief;
    if (subject.kind !== "person") return take;
    const before = seen.filter(({ begins }) => begins <= at).map(({ text }) => text);
    const told = before.at(-1) ?? "";
    // Whoever drinks has what was brought before.
    const cup = /喝/.test(told) && before.some(drinkIn) ? subject.holds : undefined;
    const made = new Map([
      ...(thing && formed ? [[thing, drinkIn(told) ?? formed] as const] : []),
      ...(cup && drink ? [[cup, drink] as const] : []),
    ]);
    const own = { ...brief, subject: { ...subject, made } };
    const had = [subject.holds, ...(subject.laid ?? [])];
    if (had.some((name) => name && made.has(name)))
      return { ...take, brief: own, layers: undefined };
    return {
      ...take,
      brief: own,
      layers(...size) {
        const { back, front } = paintScene(brief, ...size);
        const pen = blank(...size);
        if (front) pen.drawImage(front, 0, 0);
        pen.drawImage(table(...size).back, 0, 0);
        return { back, front: pen.canvas };
      },
    };
  }

  return { shown, withPeople };
}

/** Goods can't act: what is said of them is seen as cuts, and whoever is told of has them. */
export async function sellGoods(film: Film, script: string, production: Production) {
  const [picture] = film.pictures ?? [];
  if (!(picture instanceof Uint8Array)) return production;
  const photo = await openPhoto(picture);
  const isGuided = Object.keys(cameraIn(script)).length > 0;
  if (isGuided || findFace(copyOf(photo, 600))) return production;
  const takes = () => {
    const shelf = createShelf(photo, film, script, production.seen);
    let [begins, now] = [0, 0];
    const parts = production.takes().flatMap((take) => {
      const at = now;
      now += take.seconds;
      if (take.brief.subject.kind === "view" && !take.fate) return [];
      const alone = at > begins ? shelf.shown(begins, at - begins) : [];
      begins = now;
      return [...alone, shelf.withPeople(take, at)];
    });
    return begins < now ? [...parts, ...shelf.shown(begins, now - begins)] : parts;
  };
  return { ...production, takes };
}
