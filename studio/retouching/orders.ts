import { join } from "node:path";
import { Impossible } from "../refusal";
import type { Piece } from "../words/cut";
import { listsIn } from "../words/lists";
import type { Draws, Tint } from "../words/meanings";
import type { Shade } from "./colours";
import { type Word, wordsOf } from "./orderWords";
import { partsOf } from "./partsOf";
import { kindsOf, partsIn, placeIn, regionOf, tell } from "./telling";

/** Parts of a photo. What has no name here is a thing. */
export type Region =
  | ("photo" | "background" | "people" | "thing" | "writing" | "damage" | "spots" | "sky")
  | "creases"
  | ("hair" | "lips" | "eyes" | "nose" | "teeth" | "skin" | "face" | "waist" | "arms" | "leg")
  | ("legs" | "dress" | "top");

/** What can be done to a photo or a part of it. */
export type Act =
  | ("identity" | "figurine" | "remove" | "hairdo" | "blur" | "sharpen")
  | ("enlarge" | "crop" | "widen" | "repair" | "smooth" | "smaller" | "larger" | "smile" | "flip")
  | ("lighter" | "darker" | "warmer" | "colder" | "vivid" | "muted" | "grey" | "cinema" | "fresh")
  | (
      | "nicer"
      | "press"
      | "crisp"
      | "flat"
      | "deeper"
      | "paler"
      | "balanced"
      | "coloured"
      | "upright"
    );

/** One thing that is asked for: what is to happen, and where. */
export interface Order {
  /** All that asks for it, and what it is asked of: "左边的黑狗". */
  text: string;
  phrase: string;
  acts: readonly Act[];
  region: Region;
  /** What the region is called. */
  name: string;
  /** Who or which of several is meant: "左边", "男人". */
  which: readonly string[];
  /** What somebody is to have on. */
  worn?: Draws;
  tint?: Tint;
  shade?: Shade;
  /** Not another colour, but more of it. */
  isMore: boolean;
  /** Places, hours, seasons and weather, as they were said. */
  scene: readonly Piece[];
  /** All that was said of them: "鱼塘边上，有柳树". */
  place: string;
  style?: Draws;
  /** The sides of a photo that is to be cut, as its width by its height. */
  shape?: number;
  /** What is to be written, and what it is to replace. */
  quote?: string;
  old?: string;
  /** What stays as it is, though the whole photo changes. */
  spared?: Region;
  /** Another order brings a new ground. */
  isBeforeGround?: boolean;
  /** Decides what it leaves open. */
  seed?: number;
}

/** What people can ask for instead of what can't be done, with some parts of a photo and with all others. */
const possible = "可以说“背景换成海边”、“上衣改成蓝色”、“调亮一点”、“虚化背景”或“去掉文字”";
const cloth =
  "衣服只能换颜色或熨平，例如“上衣改成白色”；要换成另一件，请到服装商拍上传那件衣服的照片";
const instead = new Map<Region, string>([
  ["top", cloth],
  ["legs", cloth],
  ["dress", cloth],
  ["hair", "发型改不了，只能换颜色，例如“头发染成栗棕色”"],
  ["people", "人的动作改不了，可以“戴墨镜”或“微笑”"],
]);

export function refuse({ text, name, region }: Pick<Order, "text" | "name" | "region">): never {
  if (text === name)
    throw new Impossible(`请说说“${name}”要怎么改，例如“${name}调亮一点”；${possible}`);
  throw new Impossible(
    `还不会“${text.slice(0, 24)}”，${instead.get(region) ?? `请去掉这句再试；${possible}`}`,
  );
}

function refuseWords(lost: readonly Word[], all: readonly Word[]): never {
  const added = all.flatMap(({ kind }, at) =>
    kind === "戴" ? (all.slice(at).find((word) => /[物疑人]/.test(word.kind)) ?? []) : [],
  );
  const isDeed = lost.some(({ meaning }) => meaning?.draws.pose ?? meaning?.draws.play);
  const isClothing = lost.some(({ meaning }) => meaning?.kind === "clothing");
  const named = new Set([
    ...all.map(regionOf),
    ...(isDeed ? ["people"] : []),
    ...(isClothing ? ["top"] : []),
  ]);
  const [advice = `请换个说法，或去掉${lost.length > 1 ? "这些" : "这个"}词；${possible}`] = [
    ...(lost.some((word) => added.includes(word))
      ? ["照片里能加的只有文字、帽子和眼镜，例如“左上角写新品”"]
      : []),
    ...[...instead].flatMap(([region, text]) => (named.has(region) ? text : [])),
  ];
  throw new Impossible(`还不懂“${phrasesOf(lost)}”在这里要怎么改，${advice}`);
}

/** What was said, with words that stand together as one: "爆炸头". */
function phrasesOf(words: readonly Word[]): string {
  const sorted = [...new Set(words)].sort((one, other) => one.at - other.at);
  const isApart = ({ at }: Word, before?: Word) => before && before.at + before.text.length < at;
  return sorted
    .map((word, index) => (isApart(word, sorted[index - 1]) ? `”、“${word.text}` : word.text))
    .join("");
}

const [short = [], ...rows] = listsIn(join(__dirname, "orders.txt")).values();
const ways = rows.flat().map((row) => {
  const inFull = (way: string, each: string) => {
    const [sign = "", said = ""] = each.split(" => ");
    return way.replace(new RegExp(sign, "g"), () => said);
  };
  return new RegExp(short.reduce(inFull, row), "dg");
});

/** Words as the grammar sees them. Of what is wrong it only knows whose fault that is, and "太花" speaks of no flower. */
function signsOf(words: readonly Word[], isState: (word: Word) => boolean): string {
  let isTooMuch = false;
  const signs = words.map((word) => {
    isTooMuch = isState(word) && (isTooMuch || word.kind === "太");
    const isFault = isState(word) && !/[人物部底字景时帽哪数上的和色]/.test(word.kind);
    return isTooMuch || isFault ? "坏" : word.kind;
  });
  return signs.join("");
}

/** What was said of a place, from "换成" on. */
function placeOf(scene: readonly Piece[], all: readonly Word[]): string {
  const [first, last] = [scene[0], scene.at(-1)];
  if (!first || !last) return "";
  const before = all.findLast(({ kind, at }) => at < first.at && /[成放底部人句]/.test(kind));
  const said = all
    .filter(({ at }) => at > (before?.at ?? -1) && at <= last.at)
    .map(({ text }) => text)
    .join("");
  // Nobody sees whose "我们镇上的小学教室" is.
  return said.replace(/^[我你他她]们?[^，]*?的/, "");
}

/** Nobody says more words than these without a comma, and of more there would be too many ways to read them. */
const longest = 40;

/** An order, where it was said, and whether it only tells what is wrong. */
interface Found {
  index: number;
  isWrong: boolean;
  order: Order;
}

/** The orders that some words make. A word that nothing can be done with is told. */
function read(wish: string, all: readonly Word[], isState: (word: Word) => boolean): Order[] {
  const words = all.filter(({ kind }) => kind !== "闲");
  /** What was said from one word to another, with "那只" and "我" before them. */
  const said = ([first, ...others]: readonly Word[], behind = /^/) => {
    if (!first) return "";
    const last = others.at(-1) ?? first;
    const before = all.slice(0, all.indexOf(first));
    const start = before.findLastIndex(({ kind, tag }) => kind !== "闲" || !/^[rmq]/.test(tag));
    const end = last.at + last.text.length;
    return wish.slice(all[start + 1]!.at, end) + behind.exec(wish.slice(end))![0];
  };
  const found: Found[] = [];
  const lost: Word[] = [];
  let signs = signsOf(words, isState);
  if (signs.split("句").some((clause) => clause.length > longest))
    throw new Impossible("一句话里说得太多了，请用逗号把想改的地方分开说");
  for (const way of ways)
    for (const { 0: whole, index, indices } of signs.matchAll(way)) {
      const { things = [0, 0], told = [0, 0] } = indices!.groups!;
      const asked = words.slice(...told);
      const isWrong = asked[0] !== undefined && isState(asked[0]);
      const text = said(words.slice(index, index + whole.length), /^[^，,；;。！!？?\n]*/);
      for (const part of partsIn(words.slice(...things))) {
        const { order, useless } = tell(
          { text, phrase: said(part), ...placeIn(part) },
          asked,
          isWrong,
        );
        if (!isWrong) lost.push(...useless);
        order.place = placeOf(order.scene, all);
        // "照片有点旧" and "菜拍得不好看" ask for nothing by themselves.
        const isVain =
          isWrong &&
          /^(?:photo|thing)$/.test(order.region) &&
          order.acts.every((act) => act === "nicer");
        if (!isVain) found.push({ index, isWrong, order });
      }
      signs = signs.slice(0, index) + "句".repeat(whole.length) + signs.slice(index + whole.length);
    }
  lost.push(...words.filter((word, at) => /[疑物景]/.test(signs[at]!) && !isState(word)));
  if (lost.length > 0) refuseWords(lost, all);
  return found
    .filter((one) => !isAnswered(one, found))
    .sort((one, other) => one.index - other.index)
    .map(({ order }) => order);
}

/** "脸很黑，人亮一点" asks for light only once. */
const isAnswered = ({ isWrong, order: { region, acts } }: Found, all: readonly Found[]) =>
  isWrong &&
  /^(?:face|skin)$/.test(region) &&
  all.some(
    ({ isWrong, order }) =>
      !isWrong &&
      /^(?:people|photo)$/.test(order.region) &&
      acts.every((act) => order.acts.includes(act)),
  );

/** What is to be written may stand behind a colon, before what tells how: "加字：早安，来杯咖啡，用红色". */
const quoted = (wish: string) =>
  wish
    .replace(/"([^"]*)"/g, "“$1”")
    // "加上去" and "放到左上角去" take nothing away.
    .replace(/([上进]|到[^，,。；！!“”]+)去(?=$|[，,。；！!])/g, "$1")
    .replace(
      /([加写][^，,。：:“「『]*)[：:]\s*([^“”「」『』]+?)(?=[，,](?:[用字]|放[在到中上下左右]|[^，,]*色)|$)/,
      "$1“$2”",
    )
    // Long numbers are there to be read: "加上电话13800000000".
    .replace(/(加上?)(?:日期)?([^，,。！!“”]*\d[\d年月日.:-]{3,}[^，,。！!“”]*)/, "$1“$2”")
    // "盒子上写小满"
    .replace(
      /(写[上着]?)(?![上着真字个一])([^\s，,。！!“”「」『』字]{1,8})(?=$|[，,。！!])/,
      "$1“$2”",
    );

/**
 * Whether what seems to stand beside an order asks for something itself: "磨皮", "傍晚的" and "有海鸥", but not "显得好看", "想去日本"
 * or "我家有猫".
 */
const asks = (words: readonly Word[]) =>
  /^[闲多]*(?:定|时+的?闲*)$/.test(kindsOf(words)) ||
  (/^[闲物景和色的]*[物景]的?$/.test(kindsOf(words)) &&
    /^[^我你他她家]*[有满]/.test(words.map(({ text }) => text).join(""))) ||
  (words.every(({ kind, text }) => !/[疑物数]/.test(kind) && !/[别不]|^去$/.test(text)) &&
    words.some(({ kind, value }) => /[做大烫去戴形]/.test(kind) && value !== "nicer"));

/** Reads an instruction. */
export function ordersIn(said: string): Order[] {
  const wish = quoted(said);
  const words = wordsOf(wish);
  const roles = new Map<Word, string>();
  for (const { role, text, at } of partsOf(wish)) {
    const own = words.filter((word) => word.at >= at && word.at < at + text.length);
    const isLast = /^$|^[，,；;。！!？?\n]/.test(wish.slice(at + text.length));
    // "干净的" in "干净的白色" says nothing.
    for (const word of own)
      roles.set(
        word,
        role !== "beside" || asks(own) || (!isLast && !/[疑物]/.test(word.kind)) ? role : "idle",
      );
  }
  const isState = (word: Word) => roles.get(word) === "state";
  const readBut = (idle: RegExp) =>
    read(
      wish,
      words.filter((word) => !idle.test(roles.get(word) ?? "")),
      isState,
    );
  const asked = readBut(/spared|idle/);
  // "好看一点" is asked for if nothing else is.
  const orders = asked.length > 0 || /[别不]/.test(wish) ? asked : readBut(/spared/);
  const spared = words.find(
    (word) => roles.get(word) === "spared" && /[人物部底字]/.test(word.kind),
  );
  const isBeforeGround = orders.some(
    ({ region, tint, scene }) =>
      region === "background" && (tint !== undefined || scene.length > 0),
  );
  return orders.map((order) => ({
    ...order,
    isBeforeGround,
    ...(order.region === "photo" && spared && { spared: regionOf(spared) }),
  }));
}
