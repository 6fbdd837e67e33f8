import { firstOf } from "../../refusal";
import { writeByBook } from "../../texts/bookTexts";
import { toldIn } from "./told";

const book = "歌词创作";

interface Song {
  topic: string;
  seed: number;
  /** How long it takes to sing. */
  seconds: number;
}

/** Singers come back to the chorus where there is time left. */
const formFor = (seconds: number) =>
  seconds < 40 ? "只有副歌" : seconds < 76 ? "一段" : seconds < 150 ? "两段" : "三段";

/** What is sung of those of whom the book knows nothing closer. */
const anybody = "平常的日子";

/** So many lines are a verse by themselves; fewer go on with the same scene. */
const verse = 4;

/** Calls a shop, and whom a song is for, by their names. */
function named(lyrics: string, name: string): string {
  const own = name.replace(/^我(?:的|家)?(?!们)/, "");
  return name ? lyrics.replaceAll("我们这里", name).replaceAll("亲爱的你", `亲爱的${own}`) : lyrics;
}

/** Begins as songs about such things do, and goes on with all that was told. */
export function writeLyrics({ topic, seed, seconds }: Song): string {
  const { lines, subjects, name } = toldIn(topic);
  const around = `${formFor(seconds)} ${lines.length < verse ? "讲得少" : "讲得多"}`;
  const options = { seed, room: 0.5, around, given: { 讲到: lines } };
  const write = (about: string) => () => writeByBook(book, about, options);
  return named(firstOf(subjects.filter(Boolean).map(write), write(anybody)), name);
}
