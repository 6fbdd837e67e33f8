import { createPeople, type Piece } from "../../../studio/studio";
import { readWish, textOf, type Wish } from "../../texts/wish";
import { commonWords } from "./books";
import type { Words } from "./themeWords";

/** Someone whom a theme names, with all that belongs to how it calls them: "退休教师". */
interface Someone {
  at: number;
  text: string;
  isAnimal?: boolean;
  /** Something is done to them: "供出大学生". */
  isObject?: boolean;
}

/** What a story is to be about. */
export interface Theme extends Wish {
  hero?: Someone;
  /** Who of a family is in it. */
  relative?: Someone;
  /** What could be somebody in a fairy tale. */
  wonder?: Someone;
  deed?: Words;
  /** Who else is in it, and whom they meet. */
  other?: Someone;
  friend?: Someone;
}

const isSomeone = ({ text, tag, meaning }: Piece) =>
  (/^(?:person|animal)$/.test(meaning?.kind ?? "") && tag !== "r") ||
  (/^(?:n|$)/.test(tag) &&
    !meaning &&
    [...commonWords("是人"), ...commonWords("家里人")].some((end) => text.endsWith(end)));

const isDeed = ({ tag, meaning }: Piece) => /^v/.test(tag) || meaning?.kind === "act";

/** "县官与卖油郎" are two, each for himself. */
const joins = ({ text, tag }: Piece) => tag === "c" || (tag === "p" && sidesOf(text).length > 1);

/** "独居老人" is cut into what they do and who they are, "红衣女孩" into what they wear. */
function describes(piece?: Piece, before?: Piece): boolean {
  if (!piece) return false;
  const isFirst = !before || /^(?:u|x)/.test(before.tag) || joins(before);
  return isDeed(piece) ? isFirst : isSomeone(piece) || /^[nabzl]/.test(piece.tag);
}

function peopleIn(pieces: readonly Piece[]): Someone[] {
  return pieces.flatMap((piece, index) => {
    // "一个人" is nobody whom one could call so.
    const isCounted = piece.text.length === 1 && pieces[index - 1]?.tag === "m";
    if (!isSomeone(piece) || isCounted || isSomeoneAfter(pieces, index)) return [];
    let first = index;
    // Of "管理员" and "送奶工" the last sign alone is nobody.
    if (piece.text.length === 1 && piece.meaning?.kind !== "animal" && first > 0) first -= 1;
    while (describes(pieces[first - 1], pieces[first - 2])) first -= 1;
    const at = pieces[first]?.at ?? 0;
    const text = textOf(pieces.slice(first, index + 1));
    // "接到了前妻", "收留了一个姑娘".
    const before = pieces.slice(0, first).findLast(({ tag }) => !/^(?:m|u[lz])/.test(tag));
    return {
      at,
      text,
      isAnimal: piece.meaning?.kind === "animal",
      isObject: before !== undefined && (isDeed(before) || (before.tag === "p" && !joins(before))),
    };
  });
}

/** "盲人按摩师" is one man, in three words. */
const isSomeoneAfter = (pieces: readonly Piece[], index: number) => {
  const end = pieces.findIndex(
    ({ text, tag, meaning }, at) =>
      at > index &&
      (!/^[nl]/.test(tag) ||
        (tag === "n" && meaning?.kind === "act") ||
        commonWords("相遇").includes(text)),
  );
  return pieces.slice(index + 1, end < 0 ? undefined : end).some(isSomeone);
};

const isRelative = (name: string) =>
  commonWords("家里人").some((relative) => name.endsWith(relative));

export const isMaster = (name: string) =>
  commonWords("财主").some((master) => name.endsWith(master));

/** Who tells a story is its hero, unless it is about their family; "四十岁下岗，她靠卖包子买了房" is about her. */
const narratorIn = (text: string): Someone | undefined => {
  const found = /我(?!们)/.exec(text) ?? /(?<=^|，)[他她](?!们)/.exec(text);
  return found ? { at: found.index, text: found[0] } : undefined;
};

/** What lives in fairy tales only: "小火车", "会唱歌的石头". */
function wonderIn(pieces: readonly Piece[]): Someone | undefined {
  const small = pieces.findIndex(({ text }) => text === "小");
  const [piece, name] = [pieces[small], pieces[small + 1]];
  if (piece && name) return { at: piece.at, text: piece.text + name.text };
  // No school is called small, and no time.
  const thing = pieces.find(
    ({ text, meaning }) => text.startsWith("小") && meaning?.kind === "thing",
  );
  if (thing) return { at: thing.at, text: thing.text };
  const last = pieces.at(-1);
  const isAlive = pieces.at(-2)?.text === "的" && /^[vm]/.test(pieces[0]?.tag ?? "");
  return last && isAlive ? { at: last.at, text: last.text } : undefined;
}

/** What somebody in a fairy tale does, whatever it is: "小猫钓鱼比赛". */
function deedOf(text: string, hero: Someone, pieces: readonly Piece[]): Words | undefined {
  const at = hero.at + hero.text.length;
  const first = pieces.find((piece) => piece.at === at);
  const deed = text.slice(at);
  return first && isDeed(first) && /^[^，的了不没]{2,6}$/.test(deed)
    ? { at, text: deed, open: deed }
    : undefined;
}

/** "姥姥家的枣树" is about her as well. */
function hostIn(pieces: readonly Piece[]): Someone | undefined {
  const relatives = commonWords("家里人");
  const home = pieces.find(({ text }) => relatives.some((name) => text === `${name}家`));
  return home && { at: home.at, text: home.text.slice(0, -1) };
}

/** "旧书店和失眠的人" are two. */
export const sidesOf = (text: string) => text.split(/[和与跟]/);

/** What has a door for everybody. */
export const isShop = (name: string) => /[店馆铺摊堂厅坊房院屋]$/.test(name);

export function readTheme(text: string): Theme {
  const wish = readWish(text);
  const people = peopleIn(wish.pieces);
  const relative = people.find(({ text: name }) => isRelative(name)) ?? hostIn(wish.pieces);
  const wonder = people.length === 0 ? wonderIn(wish.pieces) : undefined;
  const doers = people.filter(({ isObject }) => !isObject);
  // In folk tales the master is the one who gets the worst of it.
  const leading = narratorIn(text) ?? doers.find((someone) => !isMaster(someone.text)) ?? doers[0];
  // Of "旧书店和失眠的人" the second comes to the first.
  const isGuest = sidesOf(text).length > 1 && sidesOf(text).some(isShop);
  const hero = isGuest ? undefined : leading;
  const other = isGuest ? leading : people.find((someone) => someone !== hero);
  const isMet =
    isGuest ||
    (other && commonWords("相遇").some((word) => text.slice(0, other.at).includes(word)));
  const doer = hero ?? wonder;
  const deed = doer && deedOf(text, doer, wish.pieces);
  return { ...wish, hero, relative, wonder, deed, other, ...(isMet && { friend: other }) };
}

/** How somebody is called after their name; whoever lives in a fairy tale and is no child is "它". */
export function pronounOf(name: string, isFairy: boolean): string {
  if (/^[我他她]$/.test(name)) return name;
  const people = createPeople(name);
  const [role] = people.rolesIn(people.read(name));
  if (isFairy && (!role || role.age === "animal")) return "它";
  const isShe = commonWords("女的").some((sign) => name.includes(sign));
  return isShe || /woman|girl|grandmother/.test(role?.age ?? "") ? "她" : "他";
}
