import { orlimMusicCatalog } from "@/sounds/music/musicTool";
import { readWish } from "../../../studio/studio";
import { bookOf } from "../../texts/bookTexts";
import { clausesOf, readRequest } from "../../texts/wish";
import { forBook, type Hero, heroOf, withName } from "./hero";
import { writeLyrics } from "./lyrics";

type Song = Parameters<typeof writeLyrics>[0];

/** What stands before a name, or before what a song is to be about: "店名小满火锅", "她叫朵朵", "歌里有月亮和星星". */
const opening =
  /^(?:(?:[店队]名|品牌|名字)(?:是|叫)?|[他她它]?(?:小名)?叫|(?:歌词?|里面|内容)[里中]?(?:要|会)?(?:有|写到?|唱到?|提到)|它)/;
const book = () => bookOf("歌词创作");

/** Who sings it is heard, and not sung of. */
const singer = /[，,、\s]*[男女童]声(?:[演独来]?唱)?(?=[，,。\s]|$)/g;
/** How long something lasted, and how old somebody is, with what stands before that: "毕业十年", "朵朵三岁". */
const spans =
  /(?:(?![的了是])\p{Script=Han}){0,2}?((?:\d+|[一二三四五六七八九十百]+)(?:周年|[年岁]|大寿))(?!级)/gu;

/** What is sung before them. */
const passing = "一转眼";

/** Orders tell whom a song is for, or what it is about: "给女儿朵朵写一首生日歌", "写一首怀念外婆的歌". */
const order =
  /^(?:我?想)?(?:(?:[送献]?给|祝)(.+?)(?:[写做作来唱]一?[首支个](.*?))?|((?:帮我|请)?[写做作来唱]一?[首支个][给为]?)?(.+?))(?:唱?的)?歌曲?$/;

function isOccasion(text: string): boolean {
  const last = readWish(text).words.at(-1);
  return last?.kind === "occasion" && text.endsWith(last.text);
}
const isNamed = (about: string) =>
  readWish(about).words.some(({ kind = "" }) => /person|animal|place|thing/.test(kind));

/** What a clause tells of a song, without the order for it. */
function withoutOrder(clause: string, at: number): string {
  const [, who, what, ordered, about = ""] = order.exec(clause) ?? [];
  // Whom it is for was told before: "妹妹出嫁了，给她写首歌".
  if (at > 0) return ordered && isNamed(about) ? about : clause;
  if (what) return isOccasion(what) ? `${who}的${what}` : clause;
  const subject = who ?? about;
  const isWhole = what === "" || isOccasion(subject) || ((who ?? ordered) && isNamed(subject));
  return isWhole ? subject : clause;
}

const styles = (orlimMusicCatalog(318) ?? []).flatMap(({ styleList }) =>
  styleList.map(({ styleName }) => styleName),
);

/** How a song is to sound nobody sings: "流行风格", "要好记", "快一点", "轻轻的". "要毕业了" tells what happens. */
function isManner(line: string): boolean {
  if (/^(?:.{1,2}一?[点些]|(.)\1的|要(?![去做当]).{0,3}[^了])$/.test(line)) return true;
  const told = readWish(line).words.flatMap(({ kind = "", text }) =>
    /feeling|style/.test(kind) ? text : [],
  );
  const left = [...styles, ...told].reduce((text, name) => text.replace(name, ""), line);
  return left !== line && /^(?:[要来的点些一有偏风格曲歌音乐感觉节奏]|好[听唱记学])*$/.test(left);
}

const longest = 12;
const short = 4;

/** What users tell beside the subject of a song, as lines that can be sung. */
function linesOf(topic: string): string[] {
  const { matter } = readRequest(topic, book());
  const lines = (clausesOf(topic)[0]?.match(spans) ?? []).map((span) => passing + span);
  // Two of them may be too long for one line: "在院子里吃西瓜、听外婆讲故事".
  const clauses = clausesOf(matter).flatMap((clause) =>
    clause.length > longest ? clause.split("、") : clause,
  );
  for (const [index, clause] of clauses.entries()) {
    // Songs are sung to whom they are about: "她种了一院子丝瓜", "谢谢他陪我".
    const line = clause
      .replace(opening, "")
      .replace(/(?<![其吉])[他她](?!们)/g, "你")
      // "做物流的" tells who sings.
      .replace(/^([做卖开干跑].{1,5})的$/, "我们$1")
      .replaceAll("、", " ");
    const isSubject = index === 0 && line === clause && readWish(line).words.length > 0;
    if (isSubject || isManner(line) || /[歌曲唱]/.test(line) || line.length > longest) continue;
    const last = lines.at(-1);
    if (last && last.length + line.length < 2 * short) lines[lines.length - 1] = `${last} ${line}`;
    else lines.push(line);
  }
  return lines;
}

/** Whether a song speaks of all that a line names. One that names nothing stands in it as it is: "二二得四". */
function isSung(line: string, lyrics: string): boolean {
  const numbers = Array.from(line.matchAll(spans), ([, number = ""]) => number);
  const { words } = readWish(line);
  if (words.length === 0) return lyrics.includes(line);
  const others = line.startsWith(passing) ? [] : words;
  return (
    numbers.every((number) => lyrics.includes(number)) &&
    others
      .filter(({ text, kind }) => text.length > 1 && kind !== "feeling")
      .every(({ text }) => lyrics.includes(text))
  );
}

/** A song about all of a topic, or about its subject alone where that speaks of more of it: "摇篮曲，歌里有月亮和星星". */
function writeAbout(song: Song, told: readonly string[]): string {
  const { matter } = readRequest(song.topic, book());
  const [subject = matter] = clausesOf(matter);
  const whole = writeLyrics(song);
  const lines = [subject, ...told];
  const count = (lyrics: string) => lines.filter((line) => isSung(line, lyrics)).length;
  if (count(whole) === lines.length) return whole;
  try {
    const alone = writeLyrics({ ...song, topic: subject });
    return count(alone) > count(whole) ? alone : whole;
  } catch {
    // Some subjects need what else is told of them.
    return whole;
  }
}

/** Says for whom and when it is sung, where the lyrics leave that out. */
function dedication({ name, rest }: Hero, lyrics: string): string[] {
  const day = rest.replace(/^的|快乐.*$/g, "");
  const isSaid = lyrics.includes(name);
  const line = isOccasion(day) ? `今天是${name}的${day}` : day.endsWith("了") ? name + day : "";
  if (line !== "" && line.length <= longest) return isSaid && isSung(day, lyrics) ? [] : [line];
  return isSaid ? [] : [`这首歌唱给${name}`];
}

/** Sings of a topic. What the song doesn't speak of by itself is sung in the user's own words. */
export function writeTold({ topic: wish, ...form }: Song): string {
  const own = wish
    .replace(singer, "")
    .replace(/[^，。！？]+/g, withoutOrder)
    .replace(/^祝/, "");
  const hero = heroOf(own);
  const { topic, title } = forBook(own, hero);
  const told = linesOf(own);
  const shop = clausesOf(own)
    .find((clause) => clause.startsWith("店名"))
    ?.replace(opening, "");
  const written = writeAbout({ topic, ...form }, told);
  const local = shop ? written.replaceAll("我们这里", shop) : written;
  const lyrics = hero ? withName(local, title, hero) : local;
  const dedicated = hero ? dedication(hero, lyrics) : [];
  const sung = [lyrics, ...dedicated].join("\n");
  const missing = [
    ...dedicated,
    ...told.filter((line) => line !== `${hero?.title}${hero?.name}` && !isSung(line, sung)),
  ];
  const parts = lyrics.split("\n\n").map((part) => part.split("\n"));
  const verses = parts.filter(([heading = ""]) => !heading.includes("副歌"));
  const places = verses.length > 0 ? verses : parts.slice(0, 1);
  const each = Math.ceil(missing.length / places.length);
  for (const verse of places) {
    const own = missing.splice(0, Math.min(each, verse.length - 2));
    verse.splice(verse.length - own.length, own.length, ...own);
  }
  return parts.map((part) => part.join("\n")).join("\n\n");
}
