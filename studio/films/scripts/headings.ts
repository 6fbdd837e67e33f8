import { canSpeak, createPeople, isLabel, type People } from "../../words/people";
import { readWish, type Word } from "../../words/readWish";
import { posted } from "./notices";

/** Everyone whom a text names. */
export function namesIn(text: string): string[] {
  const people = createPeople(text);
  return people.rolesIn(people.read(text)).map(({ name }) => name);
}

/** "职场妈妈的一天" tells what is to be seen, and nobody says so. */
export const isAbout = (name: string) =>
  /的[^的，]{1,5}$/.test(name) && !canSpeak(name) && !/着.+的/.test(name);

/** Whether a sentence only tells what happens, or what is offered, and nobody says it. */
export function isTold(sentence: string, people: People): boolean {
  if (/^“|[我你您咱吧吗呢啊呀！？]/.test(sentence)) return false;
  const { deeds, words } = people.read(sentence);
  const isAlive = (word?: Word) =>
    word?.part === "subject" && (word.kind ? /person|animal/.test(word.kind) : canSpeak(word.text));
  const isFelt = isAlive(words[0]) && words.some(({ kind }) => kind === "feeling");
  return isFelt || deeds.some(({ who }) => isAlive(who)) || posted.test(sentence);
}

const number = "[一二三四五六七八九十\\d]+";

/** How scripts count their shots: "镜头一", "第2幕", "0-3秒", "1.". */
export const mark = `[【\\[]?(?:(?:镜头|分镜|场景)${number}(?![转变])|第${number}[幕场镜集]|\\d+\\s*[-~—至到]\\s*\\d+\\s*[秒s]|(?<![^\\n])\\d{1,2}[.、](?!\\d))[】\\]]?`;

export const marks = new RegExp(`(?<![【\\[])(?=${mark})`);

/** With what a shot begins that tells nothing of it. */
export const marked = new RegExp(`^(?:${mark}|场景)`);

/** "霸总甜宠剧：" tells what it is, and nothing that happens. */
export const titled =
  /^\s*(?!场景|镜头|时间|地点)[^，。：\n]{0,12}(?:剧|片|广告|故事|视频|动画|脚本|剧本|文案|探店|种草|测评|日常|祝福|vlog)[：:]/i;

/** "奶茶的三步做法：第一步，…" begins with what it is called, and so does "龟兔赛跑：兔子跑得飞快，…". */
export const heading = /^\s*([^，。：“”\n]{2,14})[：:](?=([^，。！？：\n]*(?:[，。！？：]|$)))/;

/** Whether the film is called so, and nobody says what stands behind it. */
export const isHeading = (name: string, next: string) =>
  isAbout(name) ||
  (!canSpeak(name) &&
    !isLabel(name) &&
    !marked.test(name) &&
    !/地址|价$|电话|时间|店名|[说问喊道叫]$/.test(name) &&
    (namesIn(name).length === 0 ? /[，。！？：]$/.test(next) : isTold(next, createPeople(next))) &&
    readWish(name).words.every(({ part }) => part !== "where"));

/** Their names tell where a film plays. */
export const shops = /[店馆厅院宿吧]/;

/** "咖啡馆叫慢时光" and "店名叫“慢时光”" give it its name. */
const shopName =
  /名?叫[做作]?“([^”，。！？…]{1,12})”|(?<=[店馆铺厅坊吧宿牌字])名?叫[做作]?([^，。！？“”\n]{2,12})(?=[，。！？\n]|$)/g;

/** What scripts call words that nobody is named for. */
const unseen = /(?<=^|[\s。！？；，”])(?:口播|台词|配音|解说词?)(?=[：:])/gm;

/** Puts what the film or its shop is called into quotes, as what is to be read. */
export const withNames = (script: string) =>
  script
    .replace(/【(画面|场景|旁白|口播|台词|配音|字幕)】[：:]?/g, "$1：")
    .replace(unseen, "旁白")
    .replace(titled, "")
    .replace(heading, (told, name: string, next: string) => {
      const isStyle = readWish(name).words.every(({ kind }) => kind === "style");
      if (isStyle) return `${name}，`;
      const hero = isAbout(name) ? (namesIn(name)[0] ?? "") : "";
      return isHeading(name, next) ? `字幕“${name}”\n${hero}` : told;
    })
    .replace(shopName, (_, quoted?: string, name?: string) => `名“${quoted ?? name}”`);
