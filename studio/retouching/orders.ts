import { Impossible } from "../refusal";
import { cut, type Piece } from "../words/cut";
import type { Draws, Meaning, Tint } from "../words/meanings";

/** What can be done to a photo or a part of it, by the words that ask for it. */
const acts = {
  identity: /^(?:证件照|[一两二1-2]寸照|签证照|登记照)$/,
  figurine: /^(?:手办|公仔|玩偶|摆件)$/,
  remove:
    /^(?:去掉|去除|消除|移除|[Pp]掉|移走|删除|删掉|删去|擦除|擦掉|抹掉|抹去|清除|拿掉|摘掉|不要|消失)$/,
  blur: /^(?:虚化|模糊|失焦|打码|马赛克)$/,
  sharpen: /^(?:变清晰|清晰|清楚|高清|锐化|画质|放大)$/,
  crop: /^(?:裁剪|剪裁|裁成|裁切|裁|截取|留)$/,
  repair: /^(?:修复|翻新)$/,
  smooth: /^(?:磨皮|美颜|美白|祛痘|光滑|细腻)$/,
  slim: /^(?:瘦脸|瘦|小脸)$/,
  smile: /^(?:.*笑.*|开心|高兴)$/,
  flip: /^(?:翻转|镜像|转向)$/,
  lighter: /^(?:亮|变亮|明亮|曝光|浅|淡)$/,
  darker: /^(?:暗|变暗|昏暗|深)$/,
  warmer: /^暖(?:色|色调|调)?$/,
  colder: /^冷(?:色|色调|调)?$/,
  vivid: /^(?:鲜艳|饱和度?|亮丽)$/,
  grey: /^黑白(?:照片?)?$/,
  cinema: /^电影感?$/,
  fresh: /^(?:清新|日系)$/,
} satisfies Record<string, RegExp>;
type Act = keyof typeof acts;

/** Parts of a photo by their names. What has none of them is a thing, and no name at all means the whole photo. */
const regions = {
  photo: /^(?:照片|相片|图片|图|头像|原图|画面|整体|整张|整个|全图)$/,
  background: /^(?:背景|后面|身后|周围|底色?)$/,
  people: /^(?:人|人物|人像|主体)$/,
  writing: /^(?:水印|文字|字|字幕|logo|日期|标题|招牌|店名)$/i,
  damage: /^(?:划痕|折痕|污渍|灰尘)$/,
  spots: /^(?:痘痘?|痘印|斑点?|雀斑|皱纹|瑕疵)$/,
  sky: /^(?:天空|天|天上)$/,
  hair: /^(?:头发|发色|刘海|长发|短发|卷发)$/,
  lips: /^(?:嘴唇|口红|唇色?|嘴巴?)$/,
  skin: /^(?:皮肤|肤色)$/,
  face: /^(?:脸|脸部|脸色|面部)$/,
  legs: /裤子?$|^半身裙$/,
  dress: /^(?:裙子|连衣裙|长裙|短裙|旗袍|婚纱|裙)$/,
  top: /^(?:衣服|上衣|外套|T恤|衬衫|衬衣|毛衣|夹克|西装|卫衣|大衣|羽绒服|背心|制服|衣)$/i,
} satisfies Record<string, RegExp>;
export type Region = keyof typeof regions | "thing";

/** Words of this tool that dictionaries cut in two or take for others. */
const own = new Map<string, Meaning>(
  [
    ...["磨皮", "美颜", "美白", "瘦脸", "打码", "P掉", "p掉", "过度", "加点"],
    ...["一寸照", "两寸照", "二寸照", "签证照", "登记照"],
  ].map((word) => [word, { kind: "act", draws: {} }]),
);
own.set("卡通", { kind: "style", draws: { look: "anime" } });
own.set("栗棕色", { kind: "colour", draws: { tint: 70 } });
own.set("染黑", { kind: "colour", draws: { tint: "black" } });
own.set("藏青色", { kind: "colour", draws: { tint: 265 } });
for (const ground of ["大理石", "木板", "木地板", "木纹", "桌子"])
  own.set(ground, { kind: "place", draws: {} });

/** Where in a clause it is said that something is to go. */
export const removing = new RegExp(acts.remove.source.slice(1, -1));
const becoming =
  /^(?:换成?|改成?|变成?|改为|变为|换为|换上|换到|转成?|染成?|做成|成|放到?|放在|摆在|站到?|站在|来到)$/;
const keeping = /保持|保留|不变|不动|突出|协调|自然过渡|补全|(?:不要|别)(?:改|动|变)/;
/** "两个人" is a choice as well. */
const counting = /^[两二三四五六七八九\d]+[个位名只]?$/;
/** "桌子上", "花园里". */
const within = /^.?[上里中]$/;
/** They tell nobody from somebody else. */
const anybody = /^(?:[我你他她它]们?|人|人物|人像|主体|模特)$/;
const tellingSide = /^(?:最?[左右]|[左右上下]+[边侧面角方]+|中间|顶部|底部)$/;
/** "太亮了" tells what is wrong, and "降低亮度" turns it around as well. */
const wrong = /^(?:太|有点|有些|过于|过度|偏|低|降低|减少|减弱)$/;
const more = /^(?:再|更|更加|稍微|一?点儿?|一?些)$/;
/** Words that only hold others together. */
const link =
  /^(?:帮|帮忙|请|想|想要|要|能|可以|让|使|将|弄|做|搞|调|调整|调成|提|压|提高|增加|增强|修|修改|处理|涂|拍|有|是|一下|颜色|色调?|度|光线|效果|感觉?|风格|样子|质感|插画|彩色|原色|所有|全部?|都|只|很|自然|真实|露出|另一边|萌趣?|趣|加|加点|写|张|个|高|纯|起来)$/;

/** Clothes that can be asked for in a colour. "换成黑色西装" wants a suit, and not a black shirt. */
const plain = /^(?:衣服|上衣|裤子|头发)$/;

const shapes: readonly (readonly [RegExp, number])[] = [
  [/正?方形|方图/, 1],
  [/横[屏版图]/, 4 / 3],
  [/竖[屏版图]/, 3 / 4],
];

/** "黄椒变成红椒" names twice what becomes red. */
const twice =
  /[红橙黄绿青蓝紫粉白黑灰]色?的?(\p{Script=Han}{1,3})((?:变|换|改)[成为])([红橙黄绿青蓝紫粉白黑灰])色?的?\1/u;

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
  /** Its tuning is to be turned around: what is too light gets darker. */
  isReversed: boolean;
  /** What stays as it is, though the whole photo changes. */
  spared?: Region;
}

type Draft = { -readonly [Key in keyof Order]: Order[Key] };

/** What people can ask for instead of what can't be done. */
export const possible = "可以试试换背景、给衣服或头发换颜色、调明暗、虚化、裁剪、去掉文字、变清晰";

/** "细" and "帽" say little without what stands before them: "腰细", "圣诞帽". */
function refuseWord({ text, tag }: Piece, before: Piece | undefined, name: string) {
  const whole = /^a/.test(tag) ? name : before?.meaning ? before.text : "";
  const word = text.length > 1 ? text : whole + text;
  throw new Impossible(`还不懂“${word}”在这里要怎么改，请换个说法，或去掉这个词，也${possible}`);
}

/** Reads an instruction, clause by clause. A word that nothing can be done with is told. */
export function ordersIn(text: string): Order[] {
  const orders: Order[] = [];
  const isOne = /证件照|寸照|签证照|登记照/.test(text);
  const clauses = isOne
    ? [text]
    : text.split(/[，,；;。！!\n]|然后|同时|(?<!合)并且?(?![排列])|再把/);
  let begun: Draft | undefined;
  for (const [index, whole] of clauses.map((part) => part.trim()).entries()) {
    if (whole === "") continue;
    const clause = askedIn(whole);
    if (clause === "") {
      const last = (begun ?? orders.at(-1)) as Draft | undefined;
      if (last) last.spared = sparedIn(whole);
      continue;
    }
    const hasNext = clauses.slice(index + 1).some((next) => next.trim() !== "");
    if (orders.length + (begun ? 1 : 0) > 0 && onlyTellsHow(clause)) continue;
    const order = read(clause, hasNext);
    if (begun && goesOn(begun, order)) {
      const { region, name, which } = order.region === "photo" ? begun : order;
      Object.assign(order, { region, name, which });
    } else if (begun) orders.push(begun);
    begun = isUnfinished(order) ? order : undefined;
    if (!begun) orders.push(order);
  }
  return begun ? [...orders, begun] : orders;
}

/** "再自然一点", "背景干净一点" and "做头像用" ask for nothing else than what was said before them. */
const onlyTellsHow = (clause: string) =>
  /^(?:用于|用来|方便|适合)|用$/.test(clause) ||
  (tidy.test(clause) &&
    cut(clause.replace(tidy, " "), own).every(({ text }) =>
      [link, more, regions.photo, regions.background, /^ $/].some((words) => words.test(text)),
    ));
const tidy = /自然|真实|干净|整洁/;

/** What a clause asks for beside what is to stay: "把背景换成蓝色" in "把背景换成蓝色保持五官不变". */
function askedIn(clause: string): string {
  if (!keeping.test(clause) || /只保留/.test(clause)) return clause;
  const asked = clause.replace(/(?:并|但|同时)?(?:保持|保留).*$/, "");
  const isAsking = ({ text }: Piece) =>
    becoming.test(text) || Object.values(acts).some((words) => words.test(text));
  return asked !== clause && cut(asked, own).some(isAsking) ? asked : "";
}

/** It tells what is wrong or what there is, or begins what the next clause ends: "裁剪一下，只留脸". */
const isUnfinished = ({ text, acts, region, shape }: Order) =>
  /太|有点|有些|过于|过度|有.+的$/.test(text) ||
  (acts.join() === "crop" && region === "photo" && shape === undefined) ||
  (acts.join() === "remove" && region === "background");

function goesOn(begun: Order, { acts, region, tint, scene }: Order): boolean {
  if (begun.acts.join() === "remove")
    return region === "photo" && (tint !== undefined || scene.length > 0);
  if (begun.acts.join() === "crop") return acts.includes("crop");
  return region === "photo" || region === begun.region || acts.join() === "crop";
}

/** "人保留彩色" spares somebody; "构图保持不变" asks for nothing. */
function sparedIn(clause: string): Region | undefined {
  if (/协调|过渡|突出/.test(clause)) return undefined;
  const names = cut(clause.replace(keeping, " ")).filter(
    ({ text, tag }) => /^[ns]/.test(tag) && !link.test(text),
  );
  const region = names.length === 1 ? regionOf(names[0]!) : undefined;
  return region === "thing" || region === "photo" ? undefined : region;
}

function regionOf({ text, tag, meaning }: Piece): Region | undefined {
  const known = Object.entries(regions).find(([, names]) => names.test(text))?.[0];
  if (known) return known as Region;
  if (meaning?.kind === "person") return "people";
  const isThing = /^(?:thing|animal|food|plant|clothing|body)$/.test(meaning?.kind ?? "");
  return isThing || (!meaning && /^n/.test(tag)) ? "thing" : undefined;
}

function read(clause: string, hasNext: boolean): Draft {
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
    isReversed: false,
    ...(quote && { quote }),
    ...(shape && { shape }),
  };
  const known = shape ? bare.replace(/\d+\s*[:：比]\s*\d+|正?方形|方图|[横竖][屏版图]/, " ") : bare;
  // "太暗" is no word of its own, and "油画风格" is known as "油画".
  const spaced = known.replace(/太/g, "太 ").replace(/风格|效果|质感/g, " ");
  const pieces = cut(spaced, own).filter(
    (piece, index, all) =>
      piece.text.trim() !== "" && !isMeasure(piece, all[index - 1], all[index + 1]),
  );
  if (pieces.some(({ text }) => acts.remove.test(text))) return readRemoval(order, pieces);
  const turn = pieces.findIndex(({ text }) => becoming.test(text));
  const isComplaint = hasNext && pieces.some(({ text }) => wrong.test(text));
  const isColour = namesColour(pieces.slice(turn + 1));
  for (const [index, piece] of pieces.entries()) {
    const [before, next] = [pieces[index - 1], pieces[index + 1]];
    // "浅灰色" is cut in two.
    if (/^[浅淡深]$/.test(piece.text) && next?.meaning?.draws.tint !== undefined) continue;
    const isResult = turn >= 0 && index > turn;
    if (isResult && isColour && next) continue;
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
    if (!take(order, said) && !isComplaint) refuseWord(piece, before, order.name);
  }
  // Other words may take the place of those on a photo; what is added stands by itself.
  if (quote && turn < 0) order.region = "photo";
  return order;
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

/** Finds out what a word says; false if it is of no use here. */
function take(order: Draft, piece: Said): boolean {
  const { text, tag, meaning, shade, isWanted, isResult, isPlace } = piece;
  const { tint, look, style, mood } = meaning?.draws ?? {};
  const isKind = (kinds: RegExp) => kinds.test(meaning?.kind ?? "");
  const act = Object.entries(acts).find(([, words]) => words.test(text))?.[0] as Act | undefined;
  const wall = /^([白红蓝灰黑绿粉黄紫])底$/.exec(text)?.[1];
  if (wrong.test(text)) order.isReversed = true;
  else if (more.test(text)) order.isMore = true;
  else if (tellingSide.test(text) || counting.test(text)) order.which = [...order.which, text];
  else if (text === "纯色" || wall) {
    order.region = "background";
    order.tint = wall ? cut(`${wall}色`)[0]!.meaning!.draws.tint! : "white";
  } else if (tint !== undefined) {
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
    (isPlace && regionOf(piece) !== "background") ||
    link.test(text) ||
    becoming.test(text) ||
    /^(?:[urpqmxycwe]|d$|f$)/.test(tag)
  )
    return true;
  else return takeRegion(order, piece);
  return true;
}

function takeRegion(order: Draft, piece: Said): boolean {
  const region = regionOf(piece);
  if (!region) return false;
  if (region === "photo" || (region === order.region && !piece.isResult)) return true;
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
