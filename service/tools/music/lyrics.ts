import { writeByBook } from "../../texts/bookTexts";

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

export const writeLyrics = ({ topic, seed, seconds }: Song) =>
  writeByBook(book, topic, { seed, room: 0.5, around: formFor(seconds) });

/** The lyrics by themselves, for a song of two minutes. */
export const writeSong = (topic: string, seed: number) =>
  writeLyrics({ topic, seed, seconds: 120 });
