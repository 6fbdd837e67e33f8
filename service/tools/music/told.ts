import { orlimMusicCatalog } from "@/sounds/music/musicTool";
import { createPeople, readWish } from "../../../studio/studio";
import { bookOf } from "../../texts/bookTexts";
import { clausesOf, readRequest } from "../../texts/wish";
import { writeLyrics } from "./lyrics";

type Song = Parameters<typeof writeLyrics>[0];

/** What stands before a name, or before what a song is to be about: "店名小满火锅", "她叫朵朵", "歌里有月亮和星星". */
const naming = /^(?:(?:[店队]名|品牌|名字)(?:是|叫)?|[他她它]?(?:小名)?叫)/;
const asking = /^(?:歌词?|里面|内容)[里中]?(?:要|会)?(?:有|写到?|唱到?|提到)/;
const book = () => bookOf("歌词创作");

/** Who sings it is heard, and not sung of. */
const singer = /[，,、\s]*[男女童]声(?:[演独来]?唱)?(?=[，,。\s]|$)/g;
/** How long something lasted, and how old somebody is: "毕业十年", "朵朵三岁". */
const spans =
  /(?:(?![的了是])\p{Script=Han}){0,2}(?:\d+|[一二三四五六七八九十百]+)(?:周年|[年岁])(?!级)/gu;

/** Whom or what a song is about, where the order itself tells: "写一首怀念外婆的歌", "给爸爸七十大寿的歌". */
const order =
  /(?:(?:帮我|请)?[写做作来唱](?:一[首支个])?|^[送献]?给|^祝)([^，。！？]{2,12}?)唱?的歌曲?(?=[，。！？]|$)/;
const addressee = /^(?:我?想)?给([^，。！？]{1,8}?)[写做唱来]一?[首支个]歌(?=[，。！？]|$)/;
const withSubject = (topic: string) =>
  topic
    .replace(addressee, "$1")
    .replace(order, (told, about: string) =>
      readWish(about).words.some(({ kind = "" }) => /person|animal|place|thing/.test(kind))
        ? about.replace(/^[给为]/, "")
        : told,
    );

const styles = (orlimMusicCatalog(318) ?? []).flatMap(({ styleList }) =>
  styleList.map(({ styleName }) => styleName),
);

/** How a song is to sound nobody sings: "流行风格", "要好记", "快一点", "轻轻的". "要毕业了" tells what happens. */
function isManner(line: string): boolean {
  if (/^(?:.{1,2}一?[点些]|(.)\1的)$/.test(line)) return true;
  if (/^要(?![去做当]).{1,4}$/.test(line) && !line.endsWith("了")) return true;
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
  const lines = (clausesOf(topic)[0]?.match(spans) ?? []).map((span) => `一转眼${span}`);
  // Two of them may be too long for one line: "在院子里吃西瓜、听外婆讲故事".
  const clauses = clausesOf(matter).flatMap((clause) =>
    clause.length > longest ? clause.split("、") : clause,
  );
  for (const [index, clause] of clauses.entries()) {
    // Songs are sung to whom they are about: "她种了一院子丝瓜", "谢谢他陪我".
    const line = clause
      .replace(naming, "")
      .replace(asking, "")
      .replace(/(?<![其吉])[他她](?!们)/g, "你")
      // "做物流的" tells who sings.
      .replace(/^([做卖开干跑].{1,5})的$/, "我们$1")
      .replace(/^它/, "")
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
  const { words } = readWish(line);
  if (words.length === 0) return lyrics.includes(line);
  return (
    (line.match(spans) ?? []).every((span) => lyrics.includes(span.slice(-2))) &&
    words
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

/** So many are called whom one loves; "小狗天天陪我" tells no name. */
const twice = /^(\p{Script=Han})\1(?=[写做唱过，。！]|$|[\d一二三四五六七八九十]+岁)/u;

/** Whom it is about a song calls by their name: "小狗豆豆". */
function withName(lyrics: string, topic: string): string {
  const people = createPeople(topic);
  const told = people.read(topic);
  // "金毛多多" is called so by nobody else.
  const called = told.words.find(
    ({ kind, at, text }) => kind === "animal" && twice.test(topic.slice(at + text.length)),
  );
  const [own] = twice.exec(topic.slice((called?.at ?? 0) + (called?.text.length ?? 0))) ?? [];
  if (called && own) return lyrics.replaceAll(called.text, own);
  const hero = people.rolesIn(told).find((role) => role.name.length > 1 && people.isNamed(role));
  if (!hero || lyrics.includes(hero.name)) return lyrics;
  // In "女儿朵朵" she is met by the first word, in "小狗豆豆" by the second.
  const title =
    hero.word.text === hero.name
      ? told.words.find(({ at, text }) => at + text.length === hero.word.at)
      : hero.word;
  return title ? lyrics.replaceAll(title.text, hero.name) : lyrics;
}

/** Sings of a topic. What the song doesn't speak of by itself is sung in the user's own words. */
export function writeTold({ topic, ...form }: Song): string {
  const song = { ...form, topic: withSubject(topic.replace(singer, "")) };
  const told = linesOf(song.topic);
  const [, shop] = /店名(?:是|叫)?([^，。！？\s]+)/.exec(song.topic) ?? [];
  const written = writeAbout(song, told);
  const lyrics = withName(shop ? written.replaceAll("我们这里", shop) : written, song.topic);
  const missing = told.filter((line) => !isSung(line, lyrics));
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
