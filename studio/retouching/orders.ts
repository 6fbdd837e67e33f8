import { Impossible } from "../refusal";
import { cut, type Piece } from "../words/cut";
import type { Draws, Tint } from "../words/meanings";
import { partsOf } from "./partsOf";
import {
  type Act,
  acts,
  anybody,
  becoming,
  counting,
  link,
  more,
  opposites,
  own,
  plain,
  type Region,
  regions,
  removing,
  shapes,
  tellingSide,
  twice,
  wearing,
  within,
  wrong,
} from "./terms";

/** One thing that is asked for: what is to happen, and where. */
export interface Order {
  /** The clause that asks for it. */
  text: string;
  acts: readonly Act[];
  region: Region;
  /** What the region is called. */
  name: string;
  /** Who or which of several is meant: "左边", "男人". */
  which: readonly string[];
  /** What somebody is to have on. */
  worn?: Draws;
  tint?: Tint;
  shade?: "pale" | "deep";
  /** Not another colour, but more of it. */
  isMore: boolean;
  /** Places, hours, seasons and weather, as they were said. */
  scene: readonly Piece[];
  style?: Draws;
  /** The sides of a photo that is to be cut, as its width by its height. */
  shape?: number;
  /** What is to be written. */
  quote?: string;
  /** What stays as it is, though the whole photo changes. */
  spared?: Region;
  /** The next order brings another ground. */
  isBeforeGround?: boolean;
  /** Decides what it leaves open. */
  seed?: number;
}

type Draft = { -readonly [Key in keyof Order]: Order[Key] } & {
  /** It tells what is wrong: what is too light gets darker. */
  isReversed: boolean;
};

/** What people can ask for instead of what can't be done. */
const possible =
  "可以试试换背景、给衣服或头发换颜色、瘦脸瘦腰、戴帽子、调明暗、虚化、裁剪、加字、去掉文字、变清晰";

export function refuse({ text }: Order): never {
  throw new Impossible(`还不会“${text.slice(0, 24)}”，${possible}`);
}

/** "细" and "帽" say little without what stands before them: "腰细", "圣诞帽". */
function refuseWord({ text, tag }: Piece, before: Piece | undefined, name: string) {
  const whole = /^a/.test(tag) ? name : before?.meaning ? before.text : "";
  const word = text.length > 1 ? text : whole + text;
  throw new Impossible(`还不懂“${word}”在这里要怎么改，请换个说法，或去掉这个词，也${possible}`);
}

/** Reads an instruction, clause by clause. A word that nothing can be done with is told. */
export function ordersIn(wish: string): Order[] {
  const orders: Draft[] = [];
  const clauses = clausesOf(written(wish));
  const spared = sparedIn(clauses.find(({ role }) => role === "spared")?.text ?? "");
  let begun: Draft | undefined;
  for (const { role, text } of clauses) {
    if (role === "spared") continue;
    const last = orders.at(-1);
    const order = read(text, role === "state");
    if (last?.quote && isOfLetters(order)) {
      const { acts, tint = last.tint, shade = last.shade } = order;
      const which = [...last.which, ...order.which];
      Object.assign(last, { acts: [...last.acts, ...acts], tint, shade, which });
      continue;
    }
    if (begun && goesOn(begun, order)) {
      const { region, name, which } = order.region === "photo" ? begun : order;
      Object.assign(order, { region, name, which });
    } else if (begun) orders.push(begun);
    begun = role === "state" || isUnfinished(order) ? order : undefined;
    if (!begun) orders.push(order);
  }
  const all = begun ? [...orders, begun] : orders;
  return all.map((order, index) => ({
    ...order,
    ...(order.region === "photo" && spared && { spared }),
    isBeforeGround: bringsGround(all[index + 1]),
  }));
}

/** The clauses of a wish by what they are there for, without what only stands beside them. */
function clausesOf(wish: string) {
  const parts = partsOf(wish);
  const told = parts.reduceRight((text, part) => {
    const [before, rest] = [text.slice(0, part.at), text.slice(part.at + part.text.length)];
    return part.role === "beside" && !asksIn(part.text, rest) ? before + rest : text;
  }, wish);
  // "好看一点" is asked for if nothing else is.
  const clauses =
    split(told).length > 0 ? split(told) : split(wish).filter((text) => !/[别不]/.test(text));
  // All that is told of a photo for papers is one thing.
  const whole = /证件照|寸照|签证照|登记照/.test(told) ? [clauses.join("，")] : clauses;
  return whole.flatMap((text) => {
    const role = parts.find((part) => part.text === text)?.role;
    const things = role === "state" || role === "spared" ? [text] : thingsIn(text);
    return things.map((thing) => ({ role, text: thing }));
  });
}

/** What begins so asks for something, whatever else it sounds like. */
const surely = /^(?:再|请|[给帮].)*(?:[加戴添]|[换改变]成|把|去掉)/;

/** "我身后的" in "去掉我身后的路人" tells who is meant, and "干净的" in "换成干净的白色" nothing. */
const tellsWhich = (part: string) =>
  !/^(?:..|.+的)$/.test(part) ||
  /[左右旁]/.test(part) ||
  cut(part, own).some((piece) => /^(?!thing)./.test(regionOf(piece) ?? ""));

/** Whether something that seems to stand beside an order belongs to it. */
const asksIn = (part: string, rest: string) =>
  surely.test(part) || (/^[^，,；;。！!？?\n]/.test(rest) && tellsWhich(part));

const split = (text: string) =>
  text
    .split(/(?:[，,；;。！!？?\n]|然后|同时|(?<!合)并且?(?![排列])|再把)(?![^“「『]*[”」』])/)
    .map((clause) => clause.trim())
    .filter((clause) => clause !== "");

/**
 * "弄亮点" is "弄亮一点" and "磨个皮" is "磨皮". What is to be written may stand behind a colon, before what tells how:
 * "加字：早安，来杯咖啡，用红色".
 */
const written = (wish: string) =>
  wish
    .replace(/(?<![一有早晚点])点儿?(?=[，,。！!]|$)(?![^“「『]*[”」』])/g, "一点")
    .replace(/(?<=[磨瘦美])个(?=[皮脸颜白腰])/g, "")
    .replace(/"([^"]*)"/g, "“$1”")
    .replace(
      /([加写][^，,：:“「『]*)[：:]\s*([^“”「」『』]+?)(?=[，,](?:[用字]|放[在到]|[^，,]*色)|$)/,
      "$1“$2”",
    );

/**
 * "把日期和左上角的字去掉" asks for two things. What is of one kind and at one place is one thing, such as "猫和狗".
 */
function thingsIn(clause: string): string[] {
  if (/[“"「『]/.test(clause)) return [clause];
  const pieces = cut(clause, own);
  const isEnd = ({ text }: Piece) =>
    becoming.test(text) ||
    /^(?:[把将都]|全部?)$/.test(text) ||
    Object.values(acts).some((words) => words.test(text));
  const and = pieces.findIndex(({ text }) => /^(?:[和跟与及、]|以及|还有)$/.test(text));
  if (and < 1) return [clause];
  const from = pieces.findLastIndex((piece, at) => at < and && isEnd(piece)) + 1;
  const end = pieces.findIndex((piece, at) => at > and && isEnd(piece));
  const to = end < 0 ? pieces.length : end;
  const [first, second] = [pieces.slice(from, and), pieces.slice(and + 1, to)];
  const [one, other] = [first, second].map((part) => part.findLast(regionOf));
  const isApart = second.some(({ text }) => tellingSide.test(text));
  if (!one || !other || (regionOf(one) === regionOf(other) && !isApart)) return [clause];
  const textOf = (part: readonly Piece[]) => part.map(({ text }) => text).join("");
  const [begin, rest] = [textOf(pieces.slice(0, from)), textOf(pieces.slice(to))];
  return [begin + textOf(first) + rest, ...thingsIn(begin + textOf(second) + rest)];
}

const bringsGround = (order?: Order) =>
  order?.region === "background" && (order.tint !== undefined || order.scene.length > 0);

/** "字大一点", "用红色" and "放在上面" tell how something is to be written. */
const isOfLetters = ({ region, acts, quote, tint, which }: Order) =>
  /^(?:photo|writing)$/.test(region) &&
  !quote &&
  (acts.length > 0 || tint !== undefined || which.length > 0) &&
  acts.every((act) => /^(?:larger|smaller)$/.test(act));

/** It begins what the next clause ends: "裁剪一下，只留脸". */
const isUnfinished = ({ acts, region, shape }: Order) =>
  (acts.join() === "crop" && region === "photo" && shape === undefined) ||
  (acts.join() === "remove" && region === "background");

function goesOn(begun: Order, { acts, region, tint, scene }: Order): boolean {
  if (begun.acts.join() === "remove")
    return region === "photo" && (tint !== undefined || scene.length > 0);
  if (begun.acts.join() === "crop") return acts.includes("crop");
  return region === "photo" || region === begun.region || acts.join() === "crop";
}

/** Whoever stays in colour on "人保留彩色". */
function sparedIn(clause: string): Region | undefined {
  const [region] = cut(clause).flatMap((piece) => regionOf(piece) ?? []);
  return region === "thing" || region === "photo" ? undefined : region;
}

function regionOf({ text, tag, meaning }: Piece): Region | undefined {
  const known = Object.entries(regions).find(([, names]) => names.test(text))?.[0];
  if (known) return known as Region;
  if (meaning?.kind === "person") return "people";
  const isThing = /^(?:thing|animal|food|plant|clothing|body)$/.test(meaning?.kind ?? "");
  return isThing || (!meaning && /^n/.test(tag)) ? "thing" : undefined;
}

function read(clause: string, isState: boolean): Draft {
  const quote = /[“"「『]([^”"」』]+)[”"」』]/.exec(clause)?.[1];
  const bare = clause.replace(/[“"「『].*[”"」』]/, " ").replace(twice, "$1$2$3色");
  const [, wide, high] = /(\d+)\s*[:：比]\s*(\d+)/.exec(bare) ?? [];
  const shape =
    wide && high ? Number(wide) / Number(high) : shapes.find(([names]) => names.test(bare))?.[1];
  const order: Draft = {
    text: clause,
    acts: [],
    region: "photo",
    name: "",
    which: [],
    isMore: false,
    scene: [],
    isReversed: isState,
    ...(quote && { quote }),
    ...(shape && { shape }),
  };
  const known = shape ? bare.replace(/\d+\s*[:：比]\s*\d+|正?方形|方图|[横竖][屏版图]/, " ") : bare;
  // "太暗" is no word of its own, and "油画风格" is known as "油画".
  const spaced = known
    .replace(/(?<!不)太/g, "太 ")
    .replace(/[偏发泛](?=[红橙黄绿青蓝紫粉白黑暗])/g, "偏 ")
    .replace(/风格|效果|质感/g, " ");
  const pieces = cut(spaced, own).filter(
    (piece, index, all) =>
      piece.text.trim() !== "" && !isMeasure(piece, all[index - 1], all[index + 1]),
  );
  if (pieces.some(({ text }) => acts.remove.test(text))) return readRemoval(order, pieces);
  const turn = pieces.findIndex(({ text }) => becoming.test(text));
  const puts = pieces.findIndex(({ text }) => wearing.test(text));
  const isColour = namesColour(pieces.slice(turn + 1));
  for (const [index, piece] of pieces.entries()) {
    const [before, next] = [pieces[index - 1], pieces[index + 1]];
    // "浅灰色" is cut in two.
    if (/^[浅淡深]$/.test(piece.text) && next?.meaning?.draws.tint !== undefined) continue;
    const isResult = turn >= 0 && index > turn;
    if (isResult && isColour && next) continue;
    const { headwear, outfit, glasses } = piece.meaning?.draws ?? {};
    if (puts >= 0 && index > puts && (headwear || outfit || glasses)) {
      order.worn = piece.meaning!.draws;
      continue;
    }
    if (
      puts >= 0 &&
      index > puts &&
      /^(?:thing|food|animal|plant|person)$/.test(piece.meaning?.kind ?? "")
    )
      throw new Impossible(`还不会往照片里加“${piece.text}”，${possible}`);
    // "小皇冠" and "顶草帽"
    if (puts >= 0 && index > puts && /^[小大顶]$/.test(piece.text)) continue;
    const isSoft = isResult && isColour && index > turn + 1;
    const said: Said = {
      ...piece,
      shade:
        shadeOf(piece.text) ??
        shadeOf(/^.$/.test(before?.text ?? "") ? before!.text : "") ??
        (isSoft ? "pale" : undefined),
      isWanted: index > turn,
      isResult,
      // "桌上的杯子" is told by what it is, and "放在桌上" by where it is to be.
      isPlace:
        !(isResult && pieces.slice(index + 1).every(({ text }) => within.test(text))) &&
        (within.test(next?.text ?? "") || /.[上里]$/.test(piece.text)),
    };
    if (!take(order, said) && !isState) refuseWord(piece, before, order.name);
  }
  // "夜景调亮一点" asks for no night.
  if (turn < 0 && order.acts.length > 0)
    order.scene = order.scene.filter(({ text }) => text !== pieces[0]?.text);
  // Other words may take the place of those on a photo; what is added stands by itself.
  if (quote && turn < 0) order.region = "photo";
  if (order.isReversed) order.acts = order.acts.map((act) => opposites[act] ?? act);
  return isState ? { ...order, scene: [], tint: undefined } : order;
}

/** "这条裙子" has no stick in it: what stands between "这" and a thing only counts it. */
const isMeasure = ({ text, meaning }: Piece, before?: Piece, next?: Piece) =>
  text.length === 1 &&
  !meaning &&
  /^[这那哪每]$/.test(before?.text ?? "") &&
  /^[^v]/.test(next?.tag ?? "");

/** The last word of "雾霾蓝" and "薄荷绿" is the colour: mist and a plant tell how soft it is. */
function namesColour(pieces: readonly Piece[]): boolean {
  const name = pieces.map(({ text }) => text).join("");
  return name.length <= 4 && pieces.at(-1)?.meaning?.draws.tint !== undefined;
}

const shadeOf = (text: string) =>
  /^[浅淡]/.test(text) ? "pale" : /^[深暗藏墨酒]/.test(text) ? "deep" : undefined;

/** A word of a clause, and what its place there makes of it. */
interface Said extends Piece {
  shade: Order["shade"];
  /** Not only what is there already, as "白天" in "把白天改成晚上". */
  isWanted: boolean;
  /** What something is to become. */
  isResult: boolean;
  /** It only tells where something is. */
  isPlace: boolean;
}

/** Of "左边的黑狗" only the last word tells what is to go; whoever takes it away looks at the others. */
function readRemoval(order: Draft, pieces: readonly Piece[]): Draft {
  const named = pieces.filter(
    (piece) => !removing.test(piece.text) && !link.test(piece.text) && regionOf(piece),
  );
  const last = named.at(-1);
  const region = last ? regionOf(last)! : "photo";
  if (pieces.some(({ text }) => becoming.test(text)))
    throw new Impossible("请用逗号分开说，例如“去掉背景，换成海边”");
  const which = pieces.filter(({ text }) => tellingSide.test(text)).map(({ text }) => text);
  return { ...order, acts: ["remove"], region, name: last?.text ?? "", which };
}

/** What is too white is too light, and what is too yellow too warm. */
function excessOf(tint: Tint): Act {
  if (typeof tint === "string") return tint === "white" ? "lighter" : "darker";
  return tint < 120 || tint > 300 ? "warmer" : "colder";
}

/** Finds out what a word says; false if it is of no use here. */
function take(order: Draft, piece: Said): boolean {
  const { text, tag, meaning, shade, isWanted, isResult, isPlace } = piece;
  const { tint, look, style, mood } = meaning?.draws ?? {};
  const isKind = (kinds: RegExp) => kinds.test(meaning?.kind ?? "");
  const act = Object.entries(acts).find(([, words]) => words.test(text))?.[0] as Act | undefined;
  const region = regionOf(piece);
  const [, colour, end] = /^([白红蓝灰黑绿粉黄紫])([底字])$/.exec(text) ?? [];
  if (wrong.test(text)) order.isReversed = true;
  else if (/^不[够太]?$/.test(text)) order.isReversed = false;
  else if (more.test(text)) order.isMore = true;
  else if (tellingSide.test(text) || counting.test(text)) order.which = [...order.which, text];
  else if (text === "纯色" || colour) {
    order.region = end === "字" ? "photo" : "background";
    order.tint = colour ? cut(`${colour}色`)[0]!.meaning!.draws.tint! : "white";
  } else if (tint !== undefined && order.isReversed) {
    // "照片太黄了"
    order.acts = [...order.acts, excessOf(tint)];
  } else if (tint !== undefined && isWanted && order.tint !== undefined && order.tint !== tint)
    throw new Impossible(`请用逗号分开说每样东西改成什么颜色，例如“上衣改成白色，裤子改成${text}”`);
  else if (tint !== undefined) {
    // "黑色上衣" in "把黑色上衣改成白色" tells which one is meant.
    if (isWanted) order.tint = tint;
    else order.which = [...order.which, text];
    if (shade) order.shade = shade;
  } else if (act) {
    if (isWanted) order.acts = [...order.acts, act];
  } else if (look ?? style) order.style = meaning!.draws;
  else if (isKind(/^(?:hour|season|weather|occasion)$/) || (mood && !isKind(/place|person/))) {
    if (isWanted) order.scene = [...order.scene, piece];
  } else if (!isPlace && (isKind(/^place$/) ? isWanted : isResult && meaning?.draws.setting))
    order.scene = [...order.scene, piece];
  // People in the background aren't those in front.
  else if (
    region !== "background" &&
    (isPlace ||
      link.test(text) ||
      becoming.test(text) ||
      wearing.test(text) ||
      (region !== "people" && /^(?:[urpqmxycwe]|d$|f$)/.test(tag)))
  )
    return true;
  else return takeRegion(order, piece);
  return true;
}

function takeRegion(order: Draft, piece: Said): boolean {
  const region = regionOf(piece);
  if (!region) return false;
  // "她的照片" isn't she, and what lies "在白色背景上" stays as it is.
  const isWhole = region === "photo" && anybody.test(order.name);
  if (isWhole || (region === "background" && piece.isResult)) {
    Object.assign(order, { region, name: piece.text });
    return true;
  }
  if (region === "photo" || (region === order.region && !piece.isResult)) return true;
  if (piece.isResult && /^(?:top|legs|dress)$/.test(region) && !plain.test(piece.text))
    throw new Impossible(
      `修图只能给衣服换颜色；要换成另一件“${piece.text}”，请到“服装商拍”上传那件衣服的照片`,
    );
  if (piece.isResult && !/^(?:background|writing)$/.test(region) && !plain.test(piece.text))
    return false;
  const isWithin = order.region === "background" && region !== "sky";
  if (order.region === "people" || isWithin) {
    if (!anybody.test(order.name)) order.which = [...order.which, order.name];
  }
  // Nothing turns into another thing, but the sky is always behind.
  else if (!/^(?:photo|background|writing)$/.test(order.region)) return false;
  order.region = region;
  order.name = piece.text;
  return true;
}
