import type { Decor } from "../places/furniture";
import { type Colour, hex, tone } from "../renderer/colour";
import { cut, type Piece } from "../words/cut";
import type { Tint } from "../words/meanings";
import { readWish } from "../words/readWish";
import { dyeOf } from "./colours";
import type { Lounge } from "./lounges";

/** The colours of a style, and what its living rooms have instead of plain sofas. */
export type Style = Decor & { lounge?: Lounge };

const decor = (
  wall: string,
  floor: string,
  cloth: string,
  accent: string,
  wood: string,
  lounge?: Lounge,
): Style => ({
  wall: hex(wall),
  floor: hex(floor),
  cloth: hex(cloth),
  accent: hex(accent),
  wood: hex(wood),
  ...(lounge && { lounge }),
});

const modern = decor("#eff0f0", "#c9c4bc", "#8d9399", "#33414f", "#a98e74");

/** Styles of furnishing by the words that name them: their walls, floor, cloth, accents and wood. */
const decors: readonly (readonly [names: RegExp, decor: Style])[] = [
  [/禅意|日式|侘寂/, decor("#e6dfd0", "#b39a78", "#cfc4ae", "#5d6b52", "#8a6a48", "low")],
  [/中式科技/, decor("#dfe3e6", "#70665e", "#43566b", "#c0392f", "#4b3428", "carved")],
  [/新中式|中式|中国风/, decor("#ece5d8", "#7a5238", "#3f6f73", "#b5382e", "#5a3420", "carved")],
  [/轻奢|奢华/, decor("#e9e4df", "#b9aca0", "#3e5c6e", "#c79a4b", "#6d5442")],
  [/工业|loft/i, decor("#b9b2aa", "#8b8178", "#7d4a2d", "#2f3337", "#6b4a32")],
  [/原木|木质/, decor("#f1eadc", "#d0a877", "#e4d8c0", "#7f9168", "#c8ad88")],
  [/北欧|ins/i, decor("#f0f1ef", "#d5bd9c", "#8fa6b3", "#e0b24c", "#caa67a")],
  [/奶油|奶咖/, decor("#f5ead9", "#e0cbac", "#f0dfc8", "#d99b7c", "#d6b48c")],
  [
    /美式|欧式|法式|复古|田园/,
    decor("#e8dfc9", "#8a5a38", "#7c3f35", "#4f6b4f", "#6a3f26", "rolled"),
  ],
  [/现代|简约|极简|黑白灰/, modern],
  [/地中海|海洋/, decor("#f2f5f6", "#d9c8a8", "#3c7fa6", "#e8b54f", "#b88f63")],
];

/** What can have a colour of its own: "红色沙发", "墙刷成浅绿色". */
const parts = {
  cloth: /沙发|床|椅|布艺/,
  wall: /墙/,
  floor: /地板|地面|地砖/,
  wood: /木(?!板)|家具|柜/,
} satisfies Partial<Record<keyof Decor, RegExp>>;

const oak = hex("#c99f6c");
/** What "深色木家具" and "橡木" are made of. */
const woods: readonly (readonly [names: RegExp, colour: Colour])[] = [
  [/深色|胡桃|红木/, hex("#5a3a24")],
  [/浅色|橡|松|桦/, hex("#d2b088")],
];

/** Paint on a wall is paler than cloth of that name. */
const colourOf = (tint: Tint, clause: string, isPaint = false): Colour => {
  const shade = /[浅淡米]/.test(clause) ? "pale" : /深/.test(clause) ? "deep" : undefined;
  return isPaint && typeof tint === "number"
    ? tone(shade === "pale" ? 0.88 : 0.8, shade === "pale" ? 0.05 : 0.08, tint)
    : dyeOf(tint, shade);
};

const withSpaces = (wish: string) => wish.replace(/([白红黑灰蓝绿粉黄紫])(?=墙)/g, "$1色 ");

/** The parts of a room that a wish gives a colour to, each in a clause of its own. */
function coloursIn(wish: string): Partial<Decor> {
  // "白墙" is one word.
  const clauses = withSpaces(wish).split(/[，,。；;、\n]/);
  const told = clauses.flatMap((clause) => {
    const [part] = Object.entries(parts).find(([, names]) => names.test(clause)) ?? [];
    if (!part || clause.length > 11) return [];
    // "原木" and "深色" wood have colours of their own.
    const { draws } =
      readWish(clause).words.find(
        ({ text, draws }) => draws.tint !== undefined && !/木|^[深浅]色$/.test(text),
      ) ?? {};
    if (draws?.tint !== undefined) return [[part, colourOf(draws.tint, clause, part === "wall")]];
    if (part === "wood" || /木/.test(clause)) {
      const wood = woods.find(([names]) => names.test(clause))?.[1];
      if (wood || part === "floor") return [[part, wood ?? oak]];
    }
    return [];
  });
  return Object.fromEntries(told);
}

/** Whether a wish gives sofas, beds and the like a colour of their own. */
export const dyesCloth = (wish: string): boolean => "cloth" in coloursIn(wish);

/** The style that a wish names first, in the colours that it asks for. */
export function decorIn(wish: string): Style | undefined {
  const found = decors
    .map(([names, of]) => ({ at: wish.search(names), of }))
    .filter(({ at }) => at >= 0)
    .sort((one, other) => one.at - other.at);
  const told = coloursIn(wish);
  // Whoever names none wants nothing fancy, but another one that nobody knows is no plain room.
  const style = found[0]?.of ?? (/[风式]/.test(wish) ? undefined : modern);
  return style && { ...style, ...told };
}

/** Words of a wish that ask for nothing by themselves. */
const plain =
  /^(?:风格?|式|感|色调?|颜色|房间|房子|室内|装修|设计|整体|效果|氛围|空间|搭配|[深浅]色|地方|[大小]?户型|[实胡桃红橡松桦]*木[头料材质]?|木?家具|布艺|温馨|简单|干净|大气|高级|明亮|自然|卧室|客厅|厨房|书房|餐厅|庭院|别墅|外观)$/;

const denying = /^(?:不要|去掉|没有|拆掉|换掉)$/;

/**
 * The first thing that a wish names and that won't be there: what doesn't come into the room can only have another
 * colour.
 */
export function missingIn(wish: string, coming: Pick<RegExp, "test">): string | undefined {
  const named = decors.reduce(
    (text, [names]) => text.replace(new RegExp(names, "gi"), " "),
    withSpaces(wish).replace(/[，,。；;、\n]/g, " "),
  );
  const tinted = coloursIn(wish);
  const isDyed = (text: string) =>
    Object.entries(parts).some(([part, names]) => names.test(text) && part in tinted);
  const pieces = cut(named);
  const missing = pieces.findIndex(({ text, tag, meaning }, index) => {
    // "一张书桌" is a thing, though people are found at it.
    const isCounted = meaning?.kind === "place" && pieces[index - 1]?.tag === "m";
    const isThing = isCounted || /^(?:thing|plant|animal|food|clothing)$/.test(meaning?.kind ?? "");
    // "毛坯房" tells what the room is.
    const isOfRoom = pieces[index + 1]?.meaning?.kind === "place";
    const isUnknown = !meaning && /^n/.test(tag) && text.length > 1 && !isOfRoom;
    const isDenied = denying.test(text);
    const isOther = (isThing || isUnknown) && !plain.test(text) && !coming.test(text);
    return isDenied || (isOther && !isDyed(text));
  });
  return missing < 0 ? undefined : nameOf(missing, pieces);
}

/** As users wrote it, so that they find it again: "雕花大床" is neither a flower nor any bed. */
function nameOf(place: number, pieces: readonly Piece[]): string {
  const [before, word, next] = [-1, 0, 1].map((step) => pieces[place + step]);
  const { text = "" } = word ?? {};
  const tellsOfNext = text.length === 1 && next?.meaning?.kind === "thing";
  const isCompound = tellsOfNext && before?.text.length === 1 && before.meaning?.kind === "act";
  const named = [
    isCompound ? before : undefined,
    word,
    tellsOfNext || denying.test(text) ? next : undefined,
  ];
  return named.map((piece) => piece?.text ?? "").join("");
}
