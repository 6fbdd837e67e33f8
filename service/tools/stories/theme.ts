import {
  createPeople,
  cut,
  type Kind,
  type Role,
  readWish,
  type Word,
} from "../../../studio/studio";
import { fieldOf } from "../../texts/fields";
import type { courses } from "./worlds";

const kin = /[爸妈]|父|母|爷|奶|外[公婆]|姥|女儿|儿子|孙/;

const things = new Set<Kind | undefined>(["place", "thing", "plant", "food", "hour", "weather"]);

export interface Theme {
  /** What its user has to tell, nobody here can make up. */
  kind: keyof typeof courses | "untold";
  name: string;
  hero?: string;
  isAnimal?: boolean;
  /** What is told of the hero, and what they do by that. */
  deed?: string;
  act?: string;
  /** Whom the hero meets, what is told of them, and where it happens. */
  friend?: string;
  friendDeed?: string;
  spot?: string;
  event?: string;
}

/** What stands where it stands. */
const stays = /[筒亭椅桥树井塔站台街巷路灯墙门岛湖]$/;
/** Where somebody can be: in a library or a lift, but not in a book. */
const placeIn = (name: string) =>
  cut(name).find(({ text, meaning }) => meaning?.kind === "place" || /[梯车船楼屋]$/.test(text))
    ?.text;
/** What somebody is like decides what happens to them. */
const characters: [sign: RegExp, kind: keyof typeof courses, only?: "animal"][] = [
  [/^(?:总是?)?(?:不敢|怕|害怕|胆小|害羞|不爱说话)/, "shy", "animal"],
  [/聪明|机智|机灵/, "wise"],
  [/贪心|小气|吝啬|抠门/, "greedy"],
  [/撒谎|说谎|骗人/, "liar"],
  [
    /^(?:爱(?:打呼噜|睡懒觉|迟到|插队|吃糖|熬夜|发脾气|生气|哭|偷懒|吹牛|捣蛋|抱怨|告状|炫耀|插嘴)|挑食)$/,
    "vice",
  ],
];

/** What can get lost, and be found again. */
const isObject = (word?: Word): word is Word =>
  word?.kind === "thing" || /[机琴表灯伞盒箱信书笔刀剑碗壶钟照戒鞋帽包]$/.test(word?.text ?? "");

/** What goes wrong for somebody: "丢了牙齿", "迷路了". */
const mishap = /丢(?!三)|迷路|不见|没|病|摔|碎|忘|被|受伤|吵架|输了|哭/;
const contest = /^(.{2,6}?)(?:智斗|巧斗|巧治|戏弄|智取)(.{2,6})$/;
const learning = /^(.{1,4}岁)的?(.{2,4}?)((?:学|考(?=驾照|研|大学|证)).{2,8})$/;
const achieving = /^(?:学|考上|当上|学会|成为|拿下|赢得|参加|登上)/;

const intangible =
  /[爱心话梦脸手眼笑声泪]$|背影|味道|故事|秘密|生日|婚|一生|名字|时光|离|去世|店|铺|馆/;

/** "卖油郎智斗财主" */
function ofContest(name: string): Theme | undefined {
  const [, hero, friend] = contest.exec(name) ?? [];
  return hero ? { kind: "wise", name, hero, friend } : undefined;
}

/** "聋哑女孩想当舞蹈老师" */
function ofDreamer(name: string): Theme | undefined {
  const [, hero, act = ""] =
    /^([^想的，]{2,8}?)(?:一直|总|很|也)?想要?((?:当|做|成为|学|考|开|去|飞|变成).{1,10})$/.exec(
      name,
    ) ?? [];
  const isAnimal = hero !== undefined && readWish(hero).head?.kind === "animal";
  return hero ? { kind: isAnimal ? "wish" : "hope", name, hero, isAnimal, act } : undefined;
}

/** "四十岁女人学游泳" */
function ofLearner(name: string): Theme | undefined {
  const [, age, hero, skill] = learning.exec(name) ?? [];
  return hero ? { kind: "learner", name, hero, deed: `${age}${skill}` } : undefined;
}

/** In tales things live too: "爱哭的小云朵", "小牙刷大冒险". */
function ofToy(name: string, hero: string): Theme {
  const [told = "", act = ""] = name.split(hero);
  const deed = told.replace(/的$/, "");
  const character = characters.find(([sign]) => sign.test(deed));
  const toy = { name, hero, isAnimal: true, deed, act: act || deed.replace(/^爱/, "") };
  return { ...toy, kind: act ? "event" : (character?.[1] ?? "someone") };
}

/** What somebody in the family has kept: "外婆的存折". */
function ofFamily(name: string): Theme | undefined {
  const [, friend = "", spot = ""] =
    /^(?:我的?)?([^的和与跟]{1,4}?)(?:亲手|手工)?[做煮包种织缝写]?的([^的]{2,6})$/.exec(name) ?? [];
  const isNoun = spot.length === 2 || cut(spot).at(-1)?.tag.startsWith("n");
  const isKept = isNoun && !intangible.test(spot);
  if (!isKept || !kin.test(friend)) return undefined;
  const isDish = fieldOf(spot) === "food";
  return { kind: isDish ? "taste" : "legacy", name, friend, spot };
}

/** "消失的末班车" ends with what it is about, a sentence begins with it. */
function ofThing(name: string, head: Word | undefined): Theme {
  const ends = head !== undefined && name.endsWith(head.text);
  const kinds: [isSo: boolean, kind: Theme["kind"]][] = [
    [/[店铺馆摊坊]$/.test(name) && !/开[^的]+$/.test(name), "shop"],
    [stays.test(name), "spot"],
    [ends && isObject(head), "object"],
  ];
  const kind = kinds.find(([isSo]) => isSo)?.[1] ?? "untold";
  return { kind, name, spot: placeIn(name), ...(head && !ends && { event: name }) };
}

/** Two who meet: what they are to each other decides what happens. */
function ofPair(name: string, [first, second]: readonly Role[]): Theme {
  const [one, other] = [first, second].map((role) => role?.name ?? "");
  const beasts = [first, second].filter((role) => role?.age === "animal").length;
  const [deed, friendDeed] = name.split(/[和与跟]/).map((part) => /^(.{2,})的/.exec(part)?.[1]);
  const told = { name, deed, friendDeed, isAnimal: beasts === 2, hero: one, friend: other };
  if (beasts === 2) return { ...told, kind: "friends" };
  // Somebody takes in an animal, and not the other way round.
  if (beasts === 1)
    return first?.age === "animal"
      ? { ...told, kind: "pair", hero: other, friend: one }
      : { ...told, kind: "pair" };
  if (![one, other].every((each) => kin.test(each ?? ""))) return { ...told, kind: "people" };
  return { ...told, kind: deed && friendDeed ? "kin" : "family" };
}

const dream = /^(?:一?[只个位])?(?:很|一直|总|最)?(?:想要?|梦想)(?![家念起到])(.{2,})的(.+)$/;

/** What somebody does by what is told of them: "会酿酒". */
function habitIn(told: string): string | undefined {
  const [, skill] = /^(?:最?爱|最?喜欢|会|能|天天|每天|专门|努力|学)(.{2,})$/.exec(told) ?? [];
  const [first] = cut(told);
  const isVerb = first?.meaning?.kind === "act" || first?.tag.startsWith("v");
  const isDone = isVerb && told.length > 2 && !/^[怕不没被失迷忘丢想]/.test(told);
  return skill ?? (isDone ? told : undefined);
}

/** Animals do all sorts of things; of people only what they want or learn can be told. */
function ofDeed(told: Omit<Theme, "kind"> & { act: string }): Theme {
  if (told.isAnimal && /^寻?找(?:[妈爸哥姐弟妹爷奶]|朋友|主人|家人)/.test(told.act))
    return { ...told, kind: "search" };
  if (told.isAnimal && !/报恩|报仇|结婚|娶|嫁/.test(told.act)) return { ...told, kind: "event" };
  if (!achieving.test(told.act)) return { ...told, kind: "untold" };
  return { ...told, kind: "hope", act: told.act.replace(/^学(?!会)/, "学会") };
}

/** What animals don't want to do, can't do yet, or what has gone wrong for them. */
function ofAnimal(name: string, hero: string, told: string): Theme | undefined {
  const animal = { name, hero, isAnimal: true };
  const duty = /(?:不爱|不想|不肯|不愿意?|讨厌|总不)([^的]{2,5})/.exec(name)?.[1];
  if (duty) return { ...animal, kind: "naughty", deed: `不爱${duty}`, act: duty };
  const skill = /^(?:总是?)?不会(.{1,6})$/.exec(told)?.[1];
  if (skill) return { ...animal, kind: "wish", act: `学会${skill}` };
  const isLast = name.endsWith(hero);
  const happened = isLast ? told : name.slice(name.indexOf(hero) + hero.length);
  if (!mishap.test(happened)) return undefined;
  return { ...animal, kind: "mishap", event: isLast ? `${hero}${told}了` : name };
}

/** "小青蛙" and "小火龙" are called so in whole. */
function beastIn(name: string, beast: string): string {
  const before = beast.length > 1 ? "[小老大][^的和与跟]?" : "[^的和与跟]{1,2}";
  return new RegExp(`(?:^|[的和与跟])(${before}${beast})`).exec(name)?.[1] ?? beast;
}

/** Whom a theme tells of, and what of them: "怕黑的小狐狸". A whole sentence is what happens. */
export function readTheme(theme: string): Theme {
  const name = theme
    .replace(/^关于|的(?:故事|传说|一天|日记|奇遇)$/g, "")
    .replace(/^一[个位只名]/, "");
  return ofContest(name) ?? ofDreamer(name) ?? ofLearner(name) ?? ofFamily(name) ?? ofSomeone(name);
}

function ofSomeone(name: string): Theme {
  const people = createPeople(name);
  const telling = people.read(name);
  const { head, words } = telling;
  const [, thing = ""] = /(?:^|的)(小[^的，]{1,3}?)(?:$|大?冒险|旅行)/.exec(name) ?? [];
  const isAlive = head?.kind === "person" || head?.kind === "animal";
  if ((!head || !isAlive) && thing && !stays.test(thing) && !/[店铺馆摊坊镇村屋院]$/.test(thing))
    return ofToy(name, thing);
  if (!head || !isAlive) return ofThing(name, head);
  // "小猫米粒" is called so.
  const called = name.slice(head.at + head.text.length);
  const isCalled =
    called.length > 0 &&
    called.length <= 2 &&
    cut(called).every(({ meaning, tag }) => !meaning && !/^[vcpu]/.test(tag));
  const role = people.rolesIn(telling)[0]?.name ?? head.text;
  const hero = isCalled ? called : head.kind === "animal" ? beastIn(name, role) : role;
  // "电梯总停在十三楼" has nobody in it.
  if (hero.length < 2) return { kind: "untold", name, spot: placeIn(name), event: name };
  // "第四个人" is nobody whose story could be told.
  if (hero === "人") return { kind: "untold", name };
  const [, told = ""] = /^(.+)的/.exec(name.slice(0, name.lastIndexOf(hero))) ?? [];
  const isAnimal = head.kind === "animal" || words.every(({ kind }) => kind !== "person");
  // "爷爷的修车铺" is a place with somebody in it.
  if (/的.{1,6}[店铺馆摊坊]$/.test(name)) return { kind: "shop", name, hero };
  const isPair = people.rolesIn(telling).length > 1 && /[和与跟]/.test(name);
  if (isPair) return ofPair(name, people.rolesIn(telling));
  const [, one, other] = /^([^的]{1,4})[和与跟]([^的]{1,4})$/.exec(name) ?? [];
  if (isAnimal && one) return { kind: "friends", name, hero: one, friend: other, isAnimal };
  const [, wish, dreamer = ""] = dream.exec(name) ?? [];
  if (wish) {
    const isBeast = people.read(dreamer).head?.kind === "animal";
    return { kind: isBeast ? "wish" : "hope", name, hero: dreamer, isAnimal: isBeast, act: wish };
  }
  const own = isAnimal && ofAnimal(name, hero, told);
  if (own) return own;
  if (/岁.*[学考]/.test(told)) return { kind: "learner", name, hero, deed: told };
  const character = characters.find(
    ([sign, , only]) => sign.test(told) && (only !== "animal" || isAnimal),
  );
  if (character)
    return { kind: character[1], name, hero, isAnimal, deed: told, act: told.replace(/^爱/, "") };
  // "小蚂蚁搬家" is what happens, and "会酿酒" what someone does every day.
  if (called.length > 1 && called.length < 7 && !isCalled && !/^[的和与跟]/.test(called))
    return ofDeed({ name, hero, isAnimal, act: called });
  const act = habitIn(told);
  if (act) return { kind: "habit", name, hero, isAnimal, deed: told, act };
  if (name.endsWith(hero)) {
    const isPlaced = words.some((word) => word !== head && things.has(word.kind));
    const isTold = told.length > 1 && !isPlaced;
    return {
      kind: !isTold ? "someone" : isAnimal ? "trait" : "deed",
      name,
      hero,
      isAnimal,
      deed: told,
    };
  }
  const isOwner = name.slice(head.at + head.text.length).startsWith("的");
  return isOwner ? { kind: "untold", name } : { kind: "untold", name, hero, isAnimal, event: name };
}
