import { createPeople, isOldTimes, type Piece } from "../../../studio/studio";
import { compose } from "../../texts/compose";
import { createDice } from "../../texts/dice";
import { master } from "./cast";
import { tales } from "./tales";
import { family, isToldOf, type Theme } from "./theme";
import { isThing } from "./thing";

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
  [/^民间|传说|神话/, ["民间"]],
  [/^悬疑/, ["悬疑"]],
  [/^亲情/, ["亲人", "生活"]],
  [/^励志(?=.*(?:[爸妈]|父|母|奶奶|爷爷))/, ["亲人", "逆袭", "生活"]],
  [
    /^(?:情感|治愈|励志)(?=.*(?:[爸妈]|父|母|婆婆|公公|岳|(?<!老[爷奶]?)[爷奶]|外[公婆]|姥))/,
    ["亲人", "生活", "逆袭"],
  ],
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

/** What is done to somebody matters, however short the word. */
const strong = /^[等找追骗恨偷抢娶嫁救]$/;

/** These words of a theme can't be left out. */
export const isTold = ({ text, tag, meaning }: Piece) =>
  (text.length > 1 || /thing|animal|plant|food/.test(meaning?.kind ?? "") || strong.test(text)) &&
  (/^(?:[nvail]|$)/.test(tag) || strong.test(text) || /年前$|年后$/.test(text)) &&
  !usual.test(text);
const usual =
  /^(?:害羞|逆袭|交到|流动|善良|聪明|勤劳|老实|贫穷|可怜|重新|故事|传说|机会|让给|陌生|遇到|路上|下班|来历|由来|起源|丢|弄丢|秘密|普通|平凡|最后|学会|喜欢|成为|变成|没有|发现|一个|人生|不[想爱肯会敢要]|第一|慌|回归|惊艳|全场|傻眼|震惊|别人|大家|自己|来临|以后|遇到|记得|当天|那天|开局|都市|县城|小镇|全家人?|山顶|海边|街角|巷口|村口|楼下|路边|河边|小区|.{0,2}门口|地铁口|路口|胡同|街头)/;

/** Where and when something happens only has to be said. */
export const isAside = ({ text, tag, meaning }: Piece) =>
  /^(?:t|s|f|m)/.test(tag) ||
  /^(?:place|hour|weather|season)$/.test(meaning?.kind ?? "") ||
  /.[口边里上下旁门]$/.test(text);

/** "修船" is cut into two words and is one thing that is done; "卖油郎" is somebody. */
const isSplitDeed = (piece: Piece, next?: Piece, last?: Piece) =>
  /^v/.test(piece.tag) &&
  /^n/.test(next?.tag ?? "") &&
  piece.text.length + (next?.text.length ?? 0) === 2 &&
  !/^[郎翁匠工人客师]$/.test(last?.text ?? "");

/** The words of a theme that a sign names, or whose kind it does. */
function namedIn({ pieces, name, friend }: Theme, sign: RegExp): readonly Piece[] {
  const spans = [...name.matchAll(sign)].map(({ index, 0: found }) => [
    index,
    index + found.length,
  ]);
  return pieces.filter(
    (piece) =>
      spans.some(([from = 0, to = 0]) => from < piece.at + piece.text.length && to > piece.at) ||
      (!friend && `#${isThing(piece) ? "thing" : piece.meaning?.kind}`.match(sign)),
  );
}

const isKin = (person: string) => family.test(person) || /婆婆|公公|岳[父母]/.test(person);

/** Whom a tale is about: whom its theme names, if they can be, or somebody of its own. */
function heroFor(
  { group, bars, who, hero }: Tale,
  { beast, person, pieces }: Theme,
  named: readonly Piece[],
) {
  // A cat has no work to lose.
  const someone = beast && person?.endsWith(beast) ? undefined : person;
  // Who breaks their grandfather's teapot tells of him.
  const relative = pieces.find(({ text }) => isKin(text))?.text;
  const role = /童话|动物/.test(group)
    ? (beast ?? person)
    : group === "亲人" && person === "我"
      ? relative
      : someone;
  if (!role || role === "我") return role ?? hero;
  const isNamed = named.some(({ text }) => role.includes(text));
  return who || bars === "=" || (bars === "!" && !isNamed) ? hero : role;
}

/** Who has a husband is a woman, whatever her name. */
const wife = /未婚夫|前夫|丈夫|老公|婆婆|婆家|闺蜜|千金|新郎/;

const inclined = /^(?:不[爱想肯会]|不愿意?|讨厌|爱|想要?|梦想|一定要|学会?)/;

/** What stands in the slots of a tale. */
function tablesFor(tale: Tale, { name, pieces, person, friend }: Theme, hero: string, it: string) {
  // "图书馆的猫" is no library, and "穿越到古代开火锅店" no restaurant.
  const isPlace =
    /[店馆铺摊堂厅坊房院屋]$/.test(name) && pieces.slice(0, -1).every(({ tag }) => tag !== "v");
  // Who names what is sold means where: "一碗馄饨".
  const sold = it.replace(/^(?:阅读|[借看]书|诗集)$/, "旧书");
  return {
    hero: [hero],
    他: [
      wife.test(name) && hero === tale.hero
        ? "她"
        : calledAfter(hero, /童话|动物/.test(tale.group)),
    ],
    it: [it],
    shop: [`${it.replace(/店$/, "")}店`],
    place: [isPlace ? name : sold.replace(/[饨饼宵吃锅烤浆书]$/, "$&店")],
    act: [it.replace(inclined, "")],
    friend: [friend ?? ""],
    foe: [master.exec(name)?.[0] ?? "财主"],
    who: [(tale.bars !== "=" && person) || (tale.who ?? "")],
    theme: [name],
    year: [/第[三四五六七八九十\d]+年/.exec(name)?.[0] ?? "第三年"],
  };
}

const often = 3;

/** Whether a tale itself is about each word of a theme, and doesn't only repeat it. */
function isWhole({ group, text, sign }: Tale, theme: Theme, hero: string, told: string): boolean {
  const { name, pieces, friend = "" } = theme;
  // In daily life one word tells what a tale is about; a riddle needs all of them.
  const isPlain = group !== "人们";
  const signs = sign.source.match(/\p{Script=Han}{2,}/gu) ?? [];
  // What is named again and again takes part.
  const isCentral = text.split("{it}").length > often;
  const isAbout = (piece: Piece) =>
    (isCentral && told.split(piece.text).length > often) ||
    text.includes(piece.text) ||
    (isPlain &&
      signs.some((word) => piece.text.includes(word) || word.includes(piece.text)) &&
      isToldOf(piece, told.replaceAll(name, ""), sign)) ||
    hero.includes(piece.text) ||
    friend.includes(piece.text);
  return pieces.every((piece, at) => {
    const [next, last] = pieces.slice(at + 1);
    if (next && isSplitDeed(piece, next, last))
      return (
        isAbout({ ...next, text: piece.text + next.text }) || (isAbout(piece) && isAbout(next))
      );
    // What a theme is the name of can't be left out, however short.
    const isHead = at === pieces.length - 1 && isThing(piece);
    return (
      (!isTold(piece) && !isHead) ||
      isAbout(piece) ||
      name.includes(piece.text + hero) ||
      (isAside(piece) && told.replaceAll(name, "").includes(piece.text))
    );
  });
}

/** How well a tale is known to fit: what is told of a kind of thing fits least. */
const fitOf = ({ sign: { source } }: Tale, it: string) =>
  it.length + (source.includes("#") ? 0 : 0.5);

const isDeed = ({ text, tag, meaning }: Piece) =>
  /^v/.test(tag) && /act|feat/.test(meaning?.kind ?? "act") && !/^[是有让给把被在用会]$/.test(text);

/** A tale told of a theme, if it takes up all that the theme names. */
function tell(tale: Tale, theme: Theme, seed: number) {
  const { person, friend } = theme;
  const named = namedIn(theme, tale.sign);
  const isOpen =
    (tale.group !== "亲人" ||
      !person ||
      isKin(person) ||
      (person === "我" && theme.pieces.some(({ text }) => isKin(text)))) &&
    (friend || !tale.text.includes("{friend}"));
  // Only what is lost, or somebody's, goes off on its own.
  const isTheirs =
    !tale.sign.source.includes("#thing") ||
    /丢|不见/.test(theme.name) ||
    (named.at(-1) === theme.pieces.at(-1) && theme.pieces.at(-2)?.text === "的");
  if (named.length === 0 || !isOpen || !isTheirs) return undefined;
  const hero = heroFor(tale, theme, named);
  // What is told of any mother isn't what this one does.
  const isAnybody = named.every(({ text }) => hero.includes(text));
  if (isAnybody && theme.pieces.some((piece) => isDeed(piece) && !hero.includes(piece.text)))
    return undefined;
  const it = named
    .filter(({ text }) => !hero.includes(text))
    .map(({ text }) => text)
    .join("");
  if (it === "" && tale.text.includes("{it}")) return undefined;
  const opening = tale.openings[seed % tale.openings.length] ?? "";
  const story = compose({
    text: opening + tale.text.replaceAll(" / ", "\n"),
    tables: tablesFor(tale, theme, hero, it),
    room: 0,
    dice: createDice(seed),
  });
  const isMet =
    !friend || friend.endsWith(hero) || story.includes(friend.split("的").at(-1) ?? friend);
  // The usual beginning tells of no theme.
  if (!isMet || !isWhole(tale, theme, hero, story.slice(opening.length))) return undefined;
  return { story, fits: fitOf(tale, it) };
}

/** "她" for whoever is one, and "它" for whoever lives in a fairy tale and is no child. */
export function calledAfter(hero: string, isFairy = false): string {
  if (hero === "我") return hero;
  if (/两口子|们$|[兄姐]弟$|[母父][女子]$|姐妹$/.test(hero)) return "他们";
  if (/(?:娘子?|嫂子?|妇|[卖歌舞绣]女|姑|婆)$/.test(hero)) return "她";
  if (/[农医]$|^小[明刚华强亮]$/.test(hero)) return "他";
  if (/^小[红丽芳美]$/.test(hero)) return "她";
  const people = createPeople(hero);
  const age = people.rolesIn(people.read(hero))[0]?.age ?? "";
  if (/woman|girl|grandmother/.test(age)) return "她";
  return isFairy && /^(?:animal)?$/.test(age) ? "它" : "他";
}

/** The tales that fit a theme best, those of its own kind first. */
export function talesOf(theme: Theme, kind: string, seed: number): string[] {
  const own = groupsOf(kind, theme.name);
  // Where people live, animals don't talk. A theme about one alone is theirs, whatever its kind.
  const isBeast = theme.beast && (theme.person ?? theme.beast) === theme.beast;
  const isFairy = own[0] === "童话" || isBeast;
  const others = isFairy ? ["童话", "动物"] : /民间|悬疑/.test(own[0] ?? "") ? [] : ["人们"];
  // No telephone rings in a palace.
  const isOld = own[0] !== "童话" && !theme.name.includes("婚") && isOldTimes(theme.name);
  const groups = [...own, ...others].filter(
    (group) => !isOld || !/生活|亲人|人们|悬疑/.test(group),
  );
  const found = groups
    .map((group) =>
      known.filter((tale) => tale.group === group).flatMap((tale) => tell(tale, theme, seed) ?? []),
    )
    .find((tales) => tales.length > 0);
  const best = Math.max(0, ...(found ?? []).map(({ fits }) => fits));
  return (found ?? []).filter(({ fits }) => fits === best).map(({ story }) => story);
}
