import { cut } from "../../studio/studio";
import { introduces } from "./account";
import { type Brief, isTold, sortPhrases, unnamed } from "./brief";
import { compose } from "./compose";
import { createDice } from "./dice";
import { wordsOf } from "./fields";
import { type Form, fittingTables, type Tables } from "./form";
import { petitionOf } from "./petition";
import { remarksOn } from "./remarks";
import { inLines, saidTo } from "./verses";

interface Options {
  seed: number;
  /** How long the text is where the user hasn't asked for a length: from 0 to 1. */
  room?: number;
}

/** Writes about what the user asked for, in their words and as long as they asked. */
export function writeText(form: Form, wish: Brief, { seed, room = 0.5 }: Options): string {
  const brief = form.text.includes("{speaker}") ? wish : aboutSpeaker(wish);
  const { text, subject, thing, points, field, length } = brief;
  // Who has introduced themselves doesn't do so again.
  const account = brief.account.filter((phrase) => !brief.speaker || !introduces(phrase));
  const isSentence = thing !== subject;
  const words = wordsOf(field);
  // Who tells enough needs nothing of what is usually said.
  const usual = (phrases: Tables[string] = [], most: number) =>
    points.length > 1 ? [] : createDice(seed).shuffled(phrases).slice(0, most);
  const isAccount = isTold(brief);
  const verses = saidTo(account);
  const sorted = sortPhrases(brief);
  const first = {
    ...sorted,
    follow: [...new Set(sorted.item.flatMap((item) => remarksOn("follow", item)[0] ?? []))].slice(
      0,
      3,
    ),
    account: isAccount ? account : [],
    stanza: verses.said.map(inLines),
    tag: topicsIn(text).slice(0, 3),
    // A poem has three thoughts at least.
    few: ["", "", ""].slice(verses.said.length),
    untold: isAccount ? [] : ["", "", "", ""],
    merits: usual(words.merit, 2),
    tips: usual(words.tip, 3),
    advised: usual([""], 1),
  };
  const signs = [isSentence ? "整句" : "", field === "life" ? "未知" : "", isAccount ? "细说" : ""];
  const own = fittingTables(form, [text, ...signs].join("\n"));
  const merits = own.merit?.length ? own.merit : words.merit;
  const tables: Tables = {
    account,
    name: [nameOf(brief, verses.name)],
    ...petitionOf(brief),
    point: merits,
    good: merits,
    item: merits,
    follow: [],
    tail: remarksOn("tail", text),
    choice: [choice.exec(text)?.[1] ?? subject],
    ...words,
    ...own,
    merit: merits,
    subject: [subject],
    thing: [thing],
    text: [text.replace(/[。！!？?，,]+$/, "")],
    seconds: [/(\d+)\s*秒/.exec(text)?.[1] ?? "45"],
    more: [points.map((point) => `，${point}`).join("")],
  };
  const write = (size: number, attempt = 0) =>
    compose({ ...form, tables, first, room: size, dice: createDice(seed + attempt) });
  if (!length) return write(room);
  const drafts = sizes.flatMap((size, attempt) => [
    write(size, attempt),
    write(size, attempt + 99),
  ]);
  const distance = (draft: string) => Math.abs(lengthOf(draft) - length);
  const [closest = ""] = drafts.sort((one, other) => distance(one) - distance(other));
  return shortened(closest, length);
}

/** What somebody can't decide on: "要不要回老家养蜂". */
const choice = /(?:要不要|该不该|应不应该|值不值得|是否|能不能)([^，,。？?！!]{2,24})/;

/** What a text is called: whom it is for, what it is about, or how it begins. */
function nameOf({ thing, subject, account: [first = subject] }: Brief, reader?: string): string {
  if (reader) return `写给${reader}`;
  const [beginning = ""] = first.replace(/^我想(.)\1/, "").split("，");
  return thing === unnamed ? beginning : thing;
}

/** What people would look for to find a text: its things, places and occasions. */
const topicsIn = (text: string) => [
  ...new Set(
    cut(text).flatMap(({ text: word, tag, meaning }) =>
      word.length > 1 && /^(?:n[sz]?|vn)$/.test(tag) && meaning?.kind !== "person" ? word : [],
    ),
  ),
];

/** Where nobody speaks to others, who the user is belongs to what they tell. */
function aboutSpeaker(brief: Brief): Brief {
  const { speaker, subject, points } = brief;
  if (!speaker || speaker === subject) return brief;
  return { ...brief, subject: speaker, thing: speaker, points: [subject, ...points] };
}

const sizes = [0, 0.15, 0.3, 0.5, 0.7, 0.9, 1.2, 1.6, 2.2, 3, 4];

/** In characters, as users count them. */
export const lengthOf = (text: string) => text.replace(/\s/g, "").length;

/** Takes out whole sentences, the later ones of the longest paragraph first, until the text fits. */
function shortened(text: string, length: number): string {
  let paragraphs = text
    .split("\n\n")
    .map((paragraph) => paragraph.match(/[^。！？\n]+[^\p{L}\p{N}]*/gu) ?? [paragraph]);
  const total = () => lengthOf(paragraphs.flat().join(""));
  while (total() > length * 1.1) {
    const longest = paragraphs.reduce((one, other) =>
      lengthOf(other.join("")) > lengthOf(one.join("")) ? other : one,
    );
    if (longest.length > 1) longest.pop();
    else if (paragraphs.length > 2)
      paragraphs = paragraphs.filter((paragraph) => paragraph !== longest);
    else break;
  }
  return paragraphs.map((sentences) => sentences.join("").trim()).join("\n\n");
}
