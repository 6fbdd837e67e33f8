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
  hairdressing,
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
  "可以换背景、给衣服或头发换颜色、瘦脸瘦腰、戴帽子或墨镜、调明暗、虚化、裁剪、加字、去掉文字、变清晰";

export function refuse({ text }: Order): never {
  throw new Impossible(`还不会“${text.slice(0, 24)}”，请去掉这句再试；${possible}`);
}

/** What can be done with a part of a photo, where something else was asked for. */
const chances: readonly (readonly [words: RegExp, chance: string])[] = [
  [/发|剪|烫|扎|辫|髻/, "头发可以“染成栗棕色”、“烫卷”、“加刘海”或“剪到齐肩”"],
  [/衣|裤|裙|衫|西装|外套|袖|领/, "衣服只能换颜色，例如“上衣改成白色”"],
  [/手|拿|抱|举|坐|站|抬|转/, "人的动作改不了，可以“戴草帽”、“戴墨镜”或“微笑”"],
];

/** "细" and "帽" say little without what stands before them: "腰细", "圣诞帽". */
function refuseWord(
  { text, tag }: Piece,
  before: Piece | undefined,
  { name, text: clause }: Order,
) {
  const whole = /^a/.test(tag) ? name : before?.meaning ? before.text : "";
  const word = text.length > 1 ? text : whole + text;
  const chance = chances.find(([words]) => words.test(clause))?.[1];
  throw new Impossible(
    `还不懂“${word}”在这里要怎么改，${chance ?? `请换个说法，或去掉这个词；${possible}`}`,
  );
}

/** "路人太抢镜了，去掉" asks to take away the one whom it complains about. */
const onlyRemoves = new RegExp(`^(?:帮我|给我|请|都|全)*(?:${removing.source})(?:[吧了]|一下)*$`),
  complaint = /(?:太|有点|有些|很|真|特别|好).+$/;

/** Reads an instruction, clause by clause. A word that nothing can be done with is told. */
export function ordersIn(wish: string): Order[] {
  const orders: Draft[] = [];
  const clauses = clausesOf(written(wish));
  const spared = sparedIn(clauses.find(({ role }) => role === "spared")?.text ?? "");
  let begun: Draft | undefined;
  for (const { role, text } of clauses) {
    if (role === "spared") continue;
    const last = orders.at(-1);
    const isBare = role !== "state" && begun && onlyRemoves.test(text);
    const order = read(
      isBare ? `去掉${begun!.text.replace(complaint, "")}` : text,
      role === "state",
    );
    if (last?.quote && isOfLetters(order)) {
      const { acts, tint = last.tint, shade = last.shade } = order;
      const which = [...last.which, ...order.which];
      Object.assign(last, { acts: [...last.acts, ...acts], tint, shade, which });
      continue;
    }
    if (last?.scene.some(isPlace) && isHourAlone(order)) {
      last.scene = [...last.scene, ...order.scene];
      continue;
    }
    if (last && last.scene.length === 0 && isColourAlone(order)) {
      const { region, name, which } = last;
      Object.assign(order, { region, name, which });
    }
    if (begun && goesOn(begun, order)) {
      const { region, name, which } = order.region === "photo" ? begun : order;
      Object.assign(order, { region, name, which });
    } else if (begun && !isBare && saysMuch(begun)) orders.push(begun);
    begun = role === "state" || isUnfinished(order) ? order : undefined;
    if (!begun) orders.push(order);
  }
  const all = begun ? [...orders, begun] : orders;
  const hours = partsOf(wish).flatMap(({ role, text }) => (role === "beside" ? hoursIn(text) : []));
  return all.map((order, index) => ({
    ...order,
    ...(order.scene.some(isPlace) &&
      !order.scene.some(isHour) && { scene: [...order.scene, ...hours] }),
    ...(order.region === "photo" && spared && { spared }),
    isBeforeGround: bringsGround(all[index + 1]),
  }));
}

const isPlace = ({ meaning }: Piece) => meaning?.kind === "place";
const isHour = ({ meaning }: Piece) => /^(?:mood|hour|season|weather)$/.test(meaning?.kind ?? "");

const telling = /最好|时候|那种|感觉|样子|气氛|一点儿?|想?要|[是有带的吧啊在]/g;

/** Of a place it may be told by itself when one is there: "换成海边，最好是傍晚", but not "晚上发群里". */
function hoursIn(clause: string): readonly Piece[] {
  const pieces = cut(clause.replace(telling, " "), own).filter(({ text }) => text.trim());
  return pieces.every(isHour) ? pieces : [];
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

/**
 * "我身后的" in "去掉我身后的路人" tells who is meant, "傍晚的" in "换成傍晚的海边" when, and "干净的" in "换成干净的白色"
 * nothing.
 */
const tellsWhich = (part: string) =>
  !/^(?:..|.+的)$/.test(part) ||
  /[左右旁]/.test(part) ||
  cut(part, own).some(
    (piece) =>
      /^(?:hour|season|weather|place|colour)$/.test(piece.meaning?.kind ?? "") ||
      /^(?!thing)./.test(regionOf(piece) ?? ""),
  );

/** "微笑" and "脸磨皮" ask for something by themselves, whatever stands before them. */
function isAct(part: string): boolean {
  const said = cut(part, own).filter(({ text }) => !link.test(text) && !more.test(text));
  const { nicer, ...clear } = acts;
  const isClear = ({ text }: Piece) => Object.values(clear).some((words) => words.test(text));
  const isSaid = (piece: Piece) => isClear(piece) || regionOf(piece) !== undefined;
  return said.some(isClear) && !nicer.test(part) && said.every(isSaid);
}

/** Whether something that seems to stand beside an order belongs to it. */
const asksIn = (part: string, rest: string) =>
  surely.test(part) ||
  (!/^[^，,；;。！!？?\n]/.test(rest) && isAct(part)) ||
  (/^[^，,；;。！!？?\n]/.test(rest) && tellsWhich(part));

const split = (text: string) =>
  text
    .split(/(?:[，,；;。！!？?\n]|然后|同时|(?<!合)并且?(?![排列])|再把)(?![^“「『]*[”」』])/)
    .flatMap(apart)
    .map((clause) => clause.trim())
    .filter((clause) => clause !== "");

/** "戴帽子的人" names somebody. */
const isAsked = (text: string) =>
  (/^(?:[加戴写]|.+[白红黑亮]一点$)/.test(text) && !/的[^，]+$/.test(text)) ||
  cut(text, own).some(
    ({ text }) => becoming.test(text) || Object.values(acts).some((words) => words.test(text)),
  );

/** "去掉水印和背景虚化" asks for two things, "去掉猫和狗" for one. */
function apart(clause: string): string[] {
  const and = [...clause.matchAll(/(?:和|以及|还有|并)(?![^“「『]*[”」』])/g)].find(
    ({ 0: word, index }) =>
      isAsked(clause.slice(0, index)) && isAsked(clause.slice(index + word.length)),
  );
  if (!and) return [clause];
  return [clause.slice(0, and.index), ...apart(clause.slice(and.index + and[0].length))];
}

/**
 * "弄亮点" is "弄亮一点", "磨个皮" is "磨皮" and "修一修" is "修一下". What is to be written may stand behind a colon, before what tells how:
 * "加字：早安，来杯咖啡，用红色".
 */
const written = (wish: string) =>
  wish
    .replace(
      /(?<![一二三四五六七八九十\d有早晚点])点儿?(?=的|[，,。！!]|$)(?![^“「『]*[”」』])/g,
      "一点",
    )
    .replace(/(?<=[磨瘦美])个(?=[皮脸颜白腰])/g, "")
    .replace(/(\p{Script=Han})一\1/gu, "$1一下")
    .replace(/到?(?:[齐及]肩|(?<=到)肩膀?)的?(?:短?发|短|长度|位置)?型?/g, "齐肩")
    .replace(/(?<=[^出过回来上下])去一下/g, "去掉")
    .replace(/(?<![放缩])([大小])字(?!体)/g, "字$1")
    .replace(/[^，,。；;]*抠(?:图|[出下]来?)(?=[，,。；;]|$)/g, "去掉背景")
    .replace(/"([^"]*)"/g, "“$1”")
    .replace(
      /([加写][^，,：:“「『]*)[：:]\s*([^“”「」『』]+?)(?=[，,](?:[用字]|放[在到中上下左右]|[^，,]*色)|$)/,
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

/** "那天天气不好" asks for nothing by itself. */
const saysMuch = ({ region, acts, isReversed }: Draft) =>
  region !== "photo" || acts.length > 0 || !isReversed;

const bringsGround = (order?: Order) =>
  order?.region === "background" && (order.tint !== undefined || order.scene.length > 0);

/** "字大一点", "用红色" and "放在上面" tell how something is to be written. */
const isOfLetters = ({ text, region, acts, quote, tint, which }: Order) =>
  /^(?:photo|writing)$/.test(region) &&
  !/[瘦细收]/.test(text) &&
  !quote &&
  (acts.length > 0 || tint !== undefined || which.length > 0) &&
  acts.every((act) => /^(?:larger|smaller)$/.test(act));

/** "栗棕色" behind "把头发烫卷" is said of the hair. */
const isColourAlone = ({ region, acts, quote, tint, scene, worn, style }: Order) =>
  region === "photo" &&
  tint !== undefined &&
  acts.length + scene.length === 0 &&
  !(quote || worn || style);

/** "最好是晚上" behind "换成海边" is said of the sea. */
const isHourAlone = ({ region, acts, tint, scene, worn, style, quote }: Order) =>
  region === "photo" &&
  scene.length > 0 &&
  scene.every(isHour) &&
  acts.length === 0 &&
  !(tint ?? worn ?? style ?? quote);

/** It begins what the next clause ends: "裁剪一下，只留脸". */
const isUnfinished = ({ acts, region, shape, tint, scene, worn, style, quote }: Order) =>
  // "衣服换个颜色，换成藏青的"
  (region !== "photo" &&
    acts.length + scene.length === 0 &&
    tint === undefined &&
    !(worn || style || quote)) ||
  (acts.join() === "crop" && region === "photo" && shape === undefined) ||
  (acts.join() === "remove" && region === "background");

function goesOn(begun: Order, { acts, region, tint, scene }: Order): boolean {
  if (begun.acts.join() === "remove")
    return (
      (region === "photo" || region === begun.region) && (tint !== undefined || scene.length > 0)
    );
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
  const shape = shapeIn(bare);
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
  const pieces = piecesIn(bare);
  if (pieces.some(({ text }) => acts.remove.test(text))) return readRemoval(order, pieces);
  const turn = pieces.findIndex(({ text }) => becoming.test(text));
  const puts = pieces.findIndex(({ text }) => wearing.test(text));
  for (const [index, piece] of pieces.entries()) {
    if (saysNothing(pieces, index, turn, isState)) continue;
    if (puts >= 0 && index > puts && takeWorn(order, piece)) continue;
    const isTaken = take(order, saidAt(pieces, index, turn));
    if (!isTaken && !isState) refuseWord(piece, pieces[index - 1], order);
  }
  // "夜景调亮一点" asks for no night.
  if (turn < 0 && order.acts.length > 0)
    order.scene = order.scene.filter(({ text }) => text !== pieces[0]?.text);
  // Other words may take the place of those on a photo; what is added stands by itself.
  if (quote && turn < 0) order.region = "photo";
  if (order.region === "photo" && order.tint !== undefined && clause.includes("染"))
    Object.assign(order, { region: "hair", name: "头发" });
  // Whoever stands behind gets out of focus with all that is there.
  const isBehind = order.which.some((word) => regions.background.test(word));
  if (order.region === "people" && isBehind && order.acts.join() === "blur")
    Object.assign(order, { region: "background", name: "背景", which: [] });
  if (order.isReversed) order.acts = order.acts.map((act) => opposites[act] ?? act);
  return isState ? { ...order, scene: [], tint: undefined } : order;
}

const sides = /(\d+)\s*[:：比]\s*(\d+)/;

function shapeIn(clause: string): number | undefined {
  const [, wide, high] = sides.exec(clause) ?? [];
  if (wide && high) return Number(wide) / Number(high);
  return shapes.find(([names]) => names.test(clause))?.[1];
}

/** The words of a clause. "太暗" is no word of its own, and "油画风格" is known as "油画". */
function piecesIn(clause: string): readonly Piece[] {
  const spaced = clause
    .replace(sides, " ")
    .replace(/正?方形|方图|[横竖](?:[屏版图]|的)/, " ")
    .replace(/(?<!不)太/g, "太 ")
    .replace(/[偏发泛](?=[红橙黄绿青蓝紫粉白黑暗])/g, "偏 ")
    .replace(/风格|效果|质感/g, " ");
  return cut(spaced, own).filter(
    (piece, index, all) =>
      piece.text.trim() !== "" && !isMeasure(piece, all[index - 1], all[index + 1]),
  );
}

/** Words that only shape others: "浅" in "浅灰色", "大" in "大草原", and "花" in "太花了". */
function saysNothing(pieces: readonly Piece[], index: number, turn: number, isState: boolean) {
  const [before, piece, next] = [pieces[index - 1], pieces[index]!, pieces[index + 1]];
  // "最好是晚上" asks for the night.
  if (index === 0 && piece.text === "最好" && next) return true;
  if (isState && before?.text === "太" && regionOf(piece) === "thing") return true;
  if (/^[浅淡深]$/.test(piece.text) && next?.meaning?.draws.tint !== undefined) return true;
  if (turn < 0 || index <= turn || !next) return false;
  return namesColour(pieces.slice(turn + 1)) || (/^[小大]$/.test(piece.text) && isPlace(next));
}

/** Takes what is to be worn, and the words that only count it: "小皇冠", "顶草帽", "副眼镜". */
function takeWorn(order: Draft, { text, meaning }: Piece): boolean {
  const { headwear, outfit, glasses } = meaning?.draws ?? {};
  if (headwear || outfit || glasses) {
    order.worn = meaning!.draws;
    return true;
  }
  if (/^(?:thing|food|animal|plant|person)$/.test(meaning?.kind ?? ""))
    throw new Impossible(`还不会往照片里加“${text}”，${possible}`);
  return /^(?:[小大]|一?[顶副])$/.test(text);
}

/** A word with what its place makes of it; what something becomes stands behind `turn`. */
function saidAt(pieces: readonly Piece[], index: number, turn: number): Said {
  const [before, piece, next] = [pieces[index - 1], pieces[index]!, pieces[index + 1]];
  const isResult = turn >= 0 && index > turn;
  const isSoft = isResult && index > turn + 1 && namesColour(pieces.slice(turn + 1));
  return {
    ...piece,
    shade:
      shadeOf(piece.text) ??
      shadeOf(/^.$/.test(before?.text ?? "") ? before!.text : "") ??
      (isSoft ? "pale" : undefined),
    isWanted: index > turn,
    isResult,
    // "桌上的杯子" is told by what it is, and "放在桌上" by where it is to be.
    isWhere:
      !(isResult && pieces.slice(index + 1).every(({ text }) => within.test(text))) &&
      (within.test(next?.text ?? "") || /.[上里]$/.test(piece.text)),
  };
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
  isWhere: boolean;
}

/** Of "左边的黑狗" only the last word tells what is to go; whoever takes it away looks at the others. */
function readRemoval(order: Draft, pieces: readonly Piece[]): Draft {
  // What nobody knows goes as little as what is named before it: "脸上的油光".
  const last = pieces.findLast(
    (piece) =>
      !removing.test(piece.text) &&
      !link.test(piece.text) &&
      (regionOf(piece) || /^n/.test(piece.tag)),
  );
  const region = last ? (regionOf(last) ?? "thing") : "photo";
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
  const { text, tag, meaning, shade, isWanted, isResult, isWhere } = piece;
  const { tint, look, style, mood } = meaning?.draws ?? {};
  const isKind = (kinds: RegExp) => kinds.test(meaning?.kind ?? "");
  const act = Object.entries(acts).find(([, words]) => words.test(text))?.[0] as Act | undefined;
  const region = regionOf(piece);
  const [, colour, end] = /^([白红蓝灰黑绿粉黄紫])([底字墙])$/.exec(text) ?? [];
  if (wrong.test(text)) order.isReversed = true;
  else if (/^不[够太]?$/.test(text)) order.isReversed = false;
  else if (more.test(text)) order.isMore = true;
  else if (tellingSide.test(text) || counting.test(text)) order.which = [...order.which, text];
  else if (text === "纯色" || colour) {
    order.region = end === "字" ? "photo" : "background";
    order.tint = colour ? cut(`${colour}色`)[0]!.meaning!.draws.tint! : "white";
    if (end === "墙") order.scene = [...order.scene, piece];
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
  } else if (act && !(hairdressing.test(act) && !isWanted)) {
    if (isWanted) order.acts = [...order.acts, act];
    if (hairdressing.test(act) && text !== "短")
      Object.assign(order, { region: "hair", name: "头发" });
  } else if (look ?? style) order.style = meaning!.draws;
  else if (isKind(/^(?:hour|season|weather|occasion)$/) || (mood && !isKind(/place|person/))) {
    if (isWanted) order.scene = [...order.scene, piece];
    // "换成蓝天" means the sky, if no other place is named.
    if (region === "sky" && isWanted && order.region === "photo")
      Object.assign(order, { region, name: text });
  } else if (!isWhere && (isKind(/^place$/) ? isWanted : isResult && meaning?.draws.setting))
    order.scene = [...order.scene, piece];
  // People in the background aren't those in front.
  else if (
    region !== "background" &&
    (isWhere ||
      link.test(text) ||
      becoming.test(text) ||
      wearing.test(text) ||
      ((!region || region === "thing") && /^(?:[urpqmxycwe]|d$|f$)/.test(tag)))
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
  // Nothing turns into another thing, but the sky is always behind, and "地板背景" is the ground.
  else if (!/^(?:photo|background|writing)$/.test(order.region) && region !== "background")
    return false;
  order.region = region;
  order.name = piece.text;
  return true;
}
