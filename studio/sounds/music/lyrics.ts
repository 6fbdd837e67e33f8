import { type Run, readScript } from "../speech/script";

/** A line of a song, and whether it belongs to the chorus. */
export type Verse = { text: string; runs: readonly Run[]; isChorus: boolean };

const heading =
  /^\s*[[(（【《]?\s*(主歌|副歌|verse|chorus|hook|前奏|间奏|尾奏|intro|outro|bridge|桥段)[^\n]{0,6}$/i;
const chorus = /副歌|chorus|hook/i;

/**
 * The lines that are sung. Without headings every second group of four lines is the chorus, and so is
 * what comes back word for word.
 */
export function readLyrics(lyrics: string): Verse[] {
  let isHeaded = false,
    isChorus = false;
  const verses: Verse[] = [];
  for (const row of lyrics.split("\n")) {
    if (heading.test(row)) {
      isHeaded = true;
      isChorus = chorus.test(row);
      continue;
    }
    for (const { clauses } of readScript(row))
      for (const { runs, text } of clauses) verses.push({ text, runs, isChorus });
  }
  if (isHeaded) return verses;
  const known = new Set<string>(),
    repeated = new Set<string>();
  for (const { text } of verses) (known.has(text) ? repeated : known).add(text);
  return verses.map((verse, index) => ({
    ...verse,
    isChorus: repeated.size > 0 ? repeated.has(verse.text) : Math.floor(index / 4) % 2 === 1,
  }));
}
