import { refusalIn } from "../../refusal";
import { writeByBook } from "../../texts/bookTexts";
import { closingFor } from "./closings";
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

/** A song is about what its wish begins with: whoever leaves school sings of that, and not of the canteen. */
function writeAround({ topic, seed, seconds }: Song): string {
  const write = (about: string) =>
    writeByBook(book, about, { seed, room: 0.5, around: formFor(seconds) });
  const beginning = topic.split(/[，。！；,;\n]/, 2).join("，");
  const known = [beginning, topic].find((about) => !refusalIn(() => write(about)));
  return write(known ?? anybody);
}

/** Calls a shop, and whom a song is for, by their names. */
const named = (lyrics: string, name: string) =>
  name ? lyrics.replaceAll("我们这里", name).replaceAll("亲爱的你", `亲爱的${name}`) : lyrics;

/** So many lines are a verse by themselves. */
const verse = 3;

/** Begins as songs about such things do, and goes on with all that was told. */
export function writeLyrics(song: Song): string {
  const { lines, name } = toldIn(song.topic);
  const parts = named(writeAround(song), name)
    .split("\n\n")
    .map((part) => part.split("\n"));
  const place = parts.findLast(([heading]) => heading?.includes("主歌")) ?? parts[0] ?? [];
  const [heading = "", ...others] = place;
  const closing = lines.length % 2 === 0 ? [] : closingFor(lines.at(-2) ?? "", song.seed);
  place.splice(0, place.length, heading, ...lines, ...(lines.length < verse ? others : closing));
  return parts.map((part) => part.join("\n")).join("\n\n");
}

/** The lyrics by themselves, for a song of two minutes. */
export const writeSong = (topic: string, seed: number) =>
  writeLyrics({ topic, seed, seconds: 120 });
