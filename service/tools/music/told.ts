import { createPeople, readWish } from "../../../studio/studio";
import { bookOf } from "../../texts/bookTexts";
import { clausesOf, readRequest } from "../../texts/wish";
import { writeLyrics } from "../writing/songs";

type Song = Parameters<typeof writeLyrics>[0];

/** What stands before a name, or before what a song is to be about: "店名小满火锅", "歌里有月亮和星星". */
const naming = /^(?:[店队]名|品牌|名字)(?:是|叫)?/;
const asking = /^(?:歌词?|里面|内容)[里中]?(?:要|会)?(?:有|写到?|唱到?|提到)/;
const book = () => bookOf("歌词创作");

const longest = 12;
const short = 4;

/** What users tell beside the subject of a song, as lines that can be sung. */
function linesOf(topic: string): string[] {
  const { matter } = readRequest(topic, book());
  const lines: string[] = [];
  for (const [index, clause] of clausesOf(matter).entries()) {
    // Songs are sung to whom they are about: "她种了一院子丝瓜".
    const line = clause
      .replace(naming, "")
      .replace(asking, "")
      .replace(/^[他她]/, "你")
      // "做物流的" tells who sings.
      .replace(/^([做卖开干跑].{1,5})的$/, "我们$1")
      .replace(/^它/, "");
    const isSubject = index === 0 && line === clause;
    if (isSubject || /[歌曲唱]/.test(line) || line.length > longest) continue;
    const last = lines.at(-1);
    if (last && last.length + line.length < 2 * short) lines[lines.length - 1] = `${last} ${line}`;
    else lines.push(line);
  }
  return lines;
}

/** Whether a song speaks of all that a line names. */
const isSung = (line: string, lyrics: string) =>
  readWish(line)
    .words.filter(({ text, kind }) => text.length > 1 && kind !== "feeling")
    .every(({ text }) => lyrics.includes(text));

/** A song about all of a topic, or about its subject alone where that speaks of more of it: "摇篮曲，歌里有月亮和星星". */
function writeAbout(song: Song, told: readonly string[]): string {
  const { matter } = readRequest(song.topic, book());
  const [subject = matter] = clausesOf(matter);
  const whole = writeLyrics(song);
  const count = (lyrics: string) => told.filter((line) => isSung(line, lyrics)).length;
  if (count(whole) === told.length) return whole;
  try {
    const alone = writeLyrics({ ...song, topic: subject });
    return count(alone) > count(whole) ? alone : whole;
  } catch {
    // Some subjects need what else is told of them.
    return whole;
  }
}

/** Whom it is about a song calls by their name: "小狗豆豆". */
function withName(lyrics: string, topic: string): string {
  const people = createPeople(topic);
  const told = people.read(topic);
  const hero = people.rolesIn(told).find(people.isNamed);
  const title = told.words.find(({ at, text }) => at + text.length === hero?.word.at);
  const isCalled = !hero || !title || lyrics.includes(hero.name);
  return isCalled ? lyrics : lyrics.replaceAll(title.text, hero.name);
}

/** Sings of a topic. What the song doesn't speak of by itself is sung in the user's own words. */
export function writeTold(song: Song): string {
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
