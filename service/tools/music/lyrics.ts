import { firstOf } from "../../refusal";
import { writeByBook } from "../../texts/bookTexts";
import { toldIn, withoutMe } from "./told";

const book = "歌词创作";

interface Song {
  topic: string;
  seed: number;
  /** How long it takes to sing. */
  seconds: number;
}

/** Singers come back to the chorus where there is time left. */
const formFor = (seconds: number) =>
  seconds < 40 ? "只有副歌" : seconds < 76 ? "一段词" : seconds < 150 ? "两段词" : "三段词";

/** What is sung of those of whom the book knows nothing closer. */
const anybody = "平常的日子";

/** Calls a shop, and whom a song is for, by their names. */
const named = (lyrics: string, name: string) =>
  name
    ? lyrics.replaceAll("我们这里", name).replaceAll("亲爱的你", `亲爱的${withoutMe(name)}`)
    : lyrics;

/** Begins as songs about such things do, and goes on with all that was told. */
export function writeLyrics({ topic, seed, seconds }: Song): string {
  const { lines, subject, name } = toldIn(topic);
  // Four lines are a verse by themselves; fewer go on with the same scene.
  const form = `${formFor(seconds)} ${lines.length < 4 ? "讲得少" : "讲得多"}`;
  const write = (about: string, around: string) => () =>
    writeByBook(book, about, { seed, room: 0.5, around, given: { 讲到: lines } });
  // That somebody has died may be told last.
  const ways = [write(subject, [form, ...lines].join("，")), write(subject, form)];
  return named(firstOf(ways, write(anybody, form)), name);
}
