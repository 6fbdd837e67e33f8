import { createPeople, type Piece } from "../../../studio/studio";
import { compose } from "../../texts/compose";
import { createDice } from "../../texts/dice";
import { tales } from "./tales";
import { family, type Theme } from "./theme";

interface Tale {
  group: string;
  /** How it can begin, so that nobody gets the same twice. */
  openings: string[];
  sign: RegExp;
  hero: string;
  /** What they are. */
  who?: string;
  /** Whom of a theme it can't be about: nobody but who the sign names ("!"), or nobody at all ("="). */
  bars: string;
  text: string;
}

const readTale = (group: string, openings: string[], row: string): Tale[] => {
  const [, signs, hero, who, bars = "", text] =
    /^(.+?) \(([^()/!=]+)(?:\/([^()/!=]+))?([!=]?)\) = (.+)$/.exec(row) ?? [];
  if (!signs || !hero || !text) return [];
  return [{ group, openings, sign: new RegExp(signs, "g"), hero, who, bars, text }];
};
const known = tales
  .split(/^# /m)
  .slice(1)
  .flatMap((block) => {
    const [head = "", ...rows] = block.split("\n");
    const [group = "", openings = ""] = head.split(" = ");
    return rows.flatMap((row) => readTale(group, ["", ...openings.split(" / ")], row));
  });

/** Where tales are looked for first, by the kind of story that its user has chosen and by its theme. */
const groupsFor: [sign: RegExp, groups: string[]][] = [
  [/^儿童/, ["童话"]],
  [/^民间|传说|神话/, ["民间", "生活"]],
  [/^悬疑/, ["悬疑"]],
  [/^亲情/, ["亲人", "生活"]],
  [/^(?:情感|治愈|励志)(?=.*(?:[爸妈]|父|母|(?<!老[爷奶]?)[爷奶]|外[公婆]|姥))/, ["亲人", "生活"]],
  [/^(?:情感|治愈|励志)/, ["生活", "逆袭"]],
  [/^/, ["逆袭", "生活", "亲人", "悬疑", "民间"]],
];

const groupsOf = (kind: string, theme: string) =>
  groupsFor.find(([sign]) => sign.test(kind + theme))?.[1] ?? [];

/** How a story of this kind can begin; only who was there remembers it. */
export function openingFor(kind: string, told: string, seed: number): string {
  const group = groupsOf(kind, told).find((each) => each !== "亲人" || /我/.test(told));
  const { openings = [] } = known.find((tale) => tale.group === group) ?? {};
  return openings[seed % openings.length] ?? "";
}

/** These words of a theme can't be left out. */
const isTold = ({ text, tag, meaning }: Piece) =>
  (text.length > 1 || /thing|animal|plant|food/.test(meaning?.kind ?? "")) &&
  /^(?:[nvail]|$)/.test(tag) &&
  !usual.test(text);
const usual =
  /^(?:故事|传说|秘密|普通|平凡|最后|学会|喜欢|成为|变成|没有|发现|一个|人生|不[想爱肯会敢要]|第一|别人|大家|自己|来临|以后|遇到|记得|当天|那天|开局|都市|县城|小镇|全家人?|山顶|海边|街角|巷口|村口|楼下|路边|河边)/;

/** "修船" is cut into two words and is one thing that is done; "卖油郎" is somebody. */
const isSplitDeed = (piece: Piece, next?: Piece, last?: Piece) =>
  /^v/.test(piece.tag) &&
  /^n/.test(next?.tag ?? "") &&
  piece.text.length + (next?.text.length ?? 0) === 2 &&
  last?.text.length !== 1;

/** Of an unknown word its last sign tells what it is: "军大衣", "假牙". */
const isThing = ({ tag, text, meaning }: Piece) =>
  !meaning &&
  tag.startsWith("n") &&
  /[衣帽鞋包箱盒杯碗刀笔灯伞椅桌床被镜锅壶缸罐篮本票证牌机针锁牙枕扇]$/.test(text);

/** The words of a theme that a sign names, or whose kind it does. */
function namedIn(pieces: readonly Piece[], theme: string, sign: RegExp): Piece[] {
  const spans = [...theme.matchAll(sign)].map(({ index, 0: found }) => [
    index,
    index + found.length,
  ]);
  return pieces.filter(
    (piece) =>
      spans.some(([from = 0, to = 0]) => from < piece.at + piece.text.length && to > piece.at) ||
      `#${isThing(piece) ? "thing" : piece.meaning?.kind}`.match(sign),
  );
}

/** Whom a tale is about: whom its theme names, if they can be, or somebody of its own. */
function heroFor(
  { group, bars, who, hero }: Tale,
  { beast, person }: Theme,
  named: readonly Piece[],
) {
  const role = (/童话|动物/.test(group) && beast) || person;
  if (!role || role === "我") return role ?? hero;
  const isNamed = named.some(({ text }) => role.includes(text));
  return who || bars === "=" || (bars === "!" && !isNamed) ? hero : role;
}

const inclined = /^(?:不[爱想肯会]|不愿意?|讨厌|爱|想要?|梦想|一定要|学会?)/;

/** A tale told of a theme, if it takes up all that the theme names. */
function tell(tale: Tale, theme: Theme, seed: number) {
  const { name, pieces, person, friend } = theme;
  const named = tale.sign.source === "#deed" ? theme.deed : namedIn(pieces, name, tale.sign);
  const isOpen =
    (tale.group !== "亲人" || !person || family.test(person)) &&
    (friend || !tale.text.includes("{friend}"));
  if (named.length === 0 || !isOpen) return undefined;
  const hero = heroFor(tale, theme, named);
  const it = named
    .filter(({ text }) => !hero.includes(text))
    .map(({ text }) => text)
    .join("");
  if (it === "" && tale.text.includes("{it}")) return undefined;
  // "图书馆的猫" is no library, and "穿越到古代开火锅店" no restaurant.
  const isPlace =
    /[店馆铺摊堂厅坊房院屋]$/.test(name) && pieces.slice(0, -1).every(({ tag }) => tag !== "v");
  const tables = {
    hero: [hero],
    他: [calledAfter(hero, /童话|动物/.test(tale.group))],
    it: [it],
    place: [isPlace ? name : it],
    act: [it.replace(inclined, "")],
    friend: [friend ?? ""],
    who: [(tale.bars !== "=" && person) || (tale.who ?? "")],
    theme: [name],
  };
  const opening = tale.openings[seed % tale.openings.length] ?? "";
  const text = opening + tale.text.replaceAll(" / ", "\n");
  const story = compose({ text, tables, room: 0, dice: createDice(seed) });
  // The usual beginning tells of no theme.
  const told = story.slice(opening.length);
  const isSaid = (words: string, ...cut: Piece[]) =>
    told.includes(words) ||
    cut.some((piece) => named.includes(piece) || name.includes(piece.text + hero));
  const isWhole = pieces.every((piece, at) => {
    const [next, last] = pieces.slice(at + 1);
    if (next && isSplitDeed(piece, next, last)) return isSaid(piece.text + next.text, piece, next);
    return !isTold(piece) || isSaid(piece.text, piece);
  });
  const isMet = !friend || friend.endsWith(hero) || story.includes(friend);
  return isWhole && isMet ? { story, fits: it.length } : undefined;
}

/** "她" for whoever is one, and "它" for whoever lives in a fairy tale and is no child. */
export function calledAfter(hero: string, isFairy = false): string {
  if (hero === "我") return hero;
  const people = createPeople(hero);
  const age = people.rolesIn(people.read(hero))[0]?.age ?? "";
  if (/woman|girl|grandmother/.test(age)) return "她";
  return age === "animal" || (isFairy && age === "") ? "它" : "他";
}

/** The tales that fit a theme best, those of its own kind first. */
export function talesOf(theme: Theme, kind: string, seed: number): string[] {
  const own = groupsOf(kind, theme.name);
  const groups = theme.beast || own[0] === "童话" ? [...own, "童话", "动物"] : [...own, "人们"];
  const found = groups
    .map((group) =>
      known.filter((tale) => tale.group === group).flatMap((tale) => tell(tale, theme, seed) ?? []),
    )
    .find((tales) => tales.length > 0);
  const best = Math.max(0, ...(found ?? []).map(({ fits }) => fits));
  return (found ?? []).filter(({ fits }) => fits === best).map(({ story }) => story);
}
