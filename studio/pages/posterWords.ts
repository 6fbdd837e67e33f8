import { type Missing, undrawable } from "../picture/canDraw";
import { titleOf } from "../picture/writing";
import { shop } from "../words/placeWords";
import { readWish } from "../words/readWish";
import { lengthOf } from "./collage";
import { type Part, partsOf, textsOf } from "./partsOf";
import { unplacedOf } from "./posterFoot";
import { isHeading, priced, takeList } from "./posterLists";
import { sceneWith, seenOn } from "./posterScene";

/** What is printed on a poster, from the largest to the smallest. */
export interface PosterWords {
  title: string;
  /** A sentence that goes with the title. */
  line: string;
  /** Price and advantage. */
  offer: string;
  /** What it offers, or reminds people of, is larger than its title. */
  isSale: boolean;
  /** A list of what is sold: "豆浆2元". */
  prices: string[];
  /** The numbers of a programme, or rules: each has a row of its own. */
  items: string[];
  /** When, where, and other small print, in the order in which it was told. */
  notes: string[];
}

/** What people go to, whatever it costs. */
const event =
  /招[^牌手]|启事|^寻|[丢捡]|走失|开[课讲]|[课班会赛展营日]$|讲座|领养|集市|活动|通知|演出|求[租购助职]|搭子/;
/** A feast, and who is needed, are more than who has them. */
const cause = /招(?![牌手待财生])|聘|节$|启事/;
const notice = /通知|公告|告示/;
const greeting = /[祝贺谢]|拜年|快乐/;
/** So much is read at a glance: as an offer, on a round mark, and on the band below the title. */
const WIDE = 14,
  ROUND = 8,
  BAND = 16;

/** "地址写人民路12号" and "电话：138…" are one note, and so are two short lines: "位置好，人流量大". */
function joined(prompt: string, parts: readonly Part[]): Part[] {
  const all: Part[] = [];
  let end = 0;
  for (const part of parts.filter(({ role }) => role !== "order")) {
    const last = all.at(-1);
    const between = prompt.slice(end, part.at);
    const isField = /\S/.test(between) || /^[\d -]+$/.test(part.text);
    const isNote = part.role === "note" && isField && !/[，,。；;！!？?\n”"」』]/.test(between);
    const isLine = part.role === "line" && between === "，";
    const text = `${last?.text}${isLine ? between : " "}${part.text}`;
    if (last?.role === part.role && (isNote || (isLine && lengthOf(text) < WIDE))) last.text = text;
    else all.push({ ...part });
    end = part.at + part.text.length;
  }
  return all;
}

/** Whether a text says more than what is printed already: of "小学运动会" people have to know. */
const isNews = (text: string, printed: string) =>
  text.length > 2 && [...text].filter((sign) => !`${printed}店馆的`.includes(sign)).length > 1;

/** Rules and steps that nobody has numbered; some only begin alike: "不轻信，不透露，不转账". */
function itemsBelow(parts: readonly Part[]): Part[] {
  const isItem = ({ role, text }: Part) => /line|note|title/.test(role) && !/\d{2}/.test(text);
  const start = parts.findIndex(
    ({ role, text }) =>
      /about|order|title/.test(role) && isHeading(text) && !(role === "order" && isBare(text)),
  );
  if (start >= 0) {
    const items = parts.slice(start + 1).filter(isItem);
    return items.length > 1 || items[0]?.text.includes("、") ? items : [];
  }
  const isAlike = (one: Part, other?: Part) => one.text.trim()[0] === other?.text.trim()[0];
  const alike = parts
    .filter(isItem)
    .filter((part, at, all) => isAlike(part, all[at - 1]) || isAlike(part, all[at + 1]));
  return alike.length > 2 ? alike : [];
}

/** What a prompt tells, part by part, and what of it is set as a list. */
function tellingOf(prompt: string) {
  const { items, rest } = takeList(prompt);
  const read = partsOf(prompt);
  const below = items.length > 0 ? [] : itemsBelow(read);
  const others = read.filter((part) => !below.includes(part));
  // "不要奔跑、不要跳水" are two rules.
  const rules = below.length === 1 ? below[0]!.text.split("、") : below.map(({ text }) => text);
  return { parts: joined(rest, others), items: [...items, ...rules.map((text) => text.trim())] };
}

/** "荤菜5元素菜2元" are two. */
function eachPrice(text: string): string[] {
  const each = text.split(/(?<=\d[元块])(?=\p{Script=Han}{2,4}\d)/u);
  return each.every((one) => priced.test(one)) ? each : [text];
}

/** What has the first price, and what stands in the list. */
function offersIn(parts: readonly Part[]) {
  const told = textsOf(parts, "offer").flatMap(eachPrice);
  const listed = textsOf(parts, "offer", "note")
    .flatMap(eachPrice)
    .filter((text) => priced.test(text) && (told.includes(text) || /[元块]/.test(text)));
  const prices = listed.length > 1 ? listed : [];
  const [price, ...offers] = told.filter((text) => !prices.includes(text));
  // "原价68元，现价39元" is one offer.
  const now =
    price?.startsWith("原价") && /\d[元块折]|现价/.test(offers[0] ?? "") ? offers.shift() : "";
  return { prices, price: now ? `${price}，${now}` : price, offers };
}

/** The largest words, and a line that goes with them. */
function headOf(parts: readonly Part[], price?: string) {
  const [headline, ...titles] = textsOf(parts, "title");
  const [name] = textsOf(parts, "name");
  const abouts = textsOf(parts, "about");
  const goods = textsOf(parts, "goods");
  const isNamed = headline === undefined && name !== undefined;
  // "我的面包店“麦香小屋”元旦开业" tells around the name what it is about.
  const about = isNamed ? abouts.join("") : (abouts.shift() ?? "");
  const lines = [...titles, ...(isNamed ? [] : abouts), ...textsOf(parts, "line")];
  if (price === undefined) lines.unshift(...goods);
  // "腊月二十三过小年，都早点回来" begins with what it is about.
  const [opening = ""] = parts.slice(0, 1).map(({ text }) => text.trim());
  const [, sold = ""] = priced.exec(eachPrice(opening)[0] ?? "") ?? [];
  // "阿香面馆，招洗碗工一名" is about the work there.
  const causes = isNamed || price !== undefined ? cause : event;
  const subject = [about, ...lines].find((text) => causes.test(text));
  // "大床房168元，江边旅馆" tells last who has it.
  const seller = textsOf(parts, "note").find((text) => shop.test(text) && !/^[在到]/.test(text));
  // "风筝，老刘手工风筝" is called the latter.
  const full = lines.find((text) => about !== "" && text.endsWith(about));
  const first = [headline ?? subject ?? name ?? full, about];
  first.push(/\d/.test(opening) ? (seller ?? sold) : opening);
  const all = [...first, ...lines, ...textsOf(parts, "goods", "offer"), ...textsOf(parts, "note")];
  const whole = all.find((text) => text) ?? "";
  // "老李修鞋 配钥匙 早8点到晚6点" is a title with its notes.
  const [title = "", ...more] = lengthOf(whole) > WIDE ? whole.split(/\s+/) : [whole];
  const isTold = about !== whole && isNews(about, title + lines.join(""));
  if (isTold) lines.unshift(about);
  if (isNamed && name !== whole) lines.unshift(name);
  const others = lines.filter((text) => text !== whole);
  const line = lineOf(others, title, about);
  const rest = [...more, ...others.filter((text) => text !== line)];
  return { title, whole, about, line, rest, isCalled: headline !== undefined };
}

/** Of a notice everything counts, and only a wish goes below its title. "三只" alone tells little. */
function lineOf(lines: readonly string[], title: string, about: string): string {
  const isShort = (text: string) =>
    lengthOf(text) <= BAND && (!notice.test(title) || text === about || greeting.test(text));
  const fitting = lines.filter(isShort);
  return fitting.find((text) => text.length > 3) ?? fitting[0] ?? "";
}

/** "提醒" and "通知" alone tell nothing. */
const isBare = (title: string) =>
  /^(?:温馨|友情|安全|紧急)?(?:提[醒示]|注意|警[告示]|通知|公告)$/.test(title);

/** The words that a prompt wants on its poster. Where it names none, the poster says what it is for. */
export function readPosterWords(prompt: string, seed: number): PosterWords {
  const { parts, items } = tellingOf(prompt);
  const { prices, price, offers } = offersIn(parts);
  const { title, whole, about, line, rest, isCalled } = headOf(parts, price);
  const isSold = price !== undefined && price !== whole && !/^免|免费$/.test(price);
  const isSale = isSold && !isCalled && !event.test(about);
  // "羽绒服清洗15元一件" begins with its title.
  const told = price?.startsWith(title) ? price.slice(title.length) : price;
  const offer = told ? [...textsOf(parts, "goods"), told].join(" ") : "";
  const isLarge = lengthOf(offer) <= (isSale ? WIDE : ROUND);
  const small = [
    ...rest,
    ...(isLarge ? [] : [offer]),
    ...offers,
    ...textsOf(parts, "note", "name"),
  ];
  const placeOf = (text: string) => prompt.indexOf(text.split(" ")[0]!);
  const notes = small
    .filter((text) => text !== whole && text !== line && !prices.includes(text))
    .sort((one, other) => placeOf(one) - placeOf(other));
  const words = {
    line,
    offer: isLarge ? offer : "",
    isSale: isSale && isLarge,
    prices,
    items,
    notes,
  };
  if (isBare(title) && prices.length === 0 && price === undefined) return newsFirst(title, words);
  return { title: title || titleOf(prompt.includes("海报") ? "" : prompt, seed).title, ...words };
}

/** Of a notice the news are largest, as long as they are few. */
function newsFirst(title: string, words: Omit<PosterWords, "title">): PosterWords {
  const [first = "", second = "", ...others] =
    words.items.length > 0 ? words.items : [...words.notes, words.line].filter(Boolean);
  if (first === "" || others.length > 1 || lengthOf(first) > WIDE) return { title, ...words };
  const line = lengthOf(second) <= BAND ? second : "";
  const notes = line ? others : [second, ...others];
  return { ...words, title, offer: first, line, isSale: true, items: [], notes };
}

export const sceneOf = (prompt: string) => sceneWith(partsOf(prompt));

/** What nobody can do, place or draw of all that a prompt asks for. What is read needn't be seen. */
export function undrawnOn(prompt: string): Missing | undefined {
  const parts = partsOf(prompt);
  const vain = parts.find(({ role }) => role === "vain");
  if (vain) return { name: vain.text, at: vain.at, kind: "thing", isSide: true };
  // "做个海报" names nothing to read and nothing to see.
  if (parts.every(({ role }) => role === "order")) return { name: prompt.trim(), at: 0 };
  const unplaced = unplacedOf(readPosterWords(prompt, 0));
  if (unplaced) return { name: unplaced, at: 0, kind: "thing", isSide: true };
  const seen = seenOn(parts);
  if (seen !== "") return undrawable(readWish(seen));
  // What is sold or done somewhere needn't be seen; but an animal that it is about must be.
  const missing = undrawable(readWish(sceneWith(parts).scene));
  return missing?.kind === "animal" ? missing : undefined;
}
