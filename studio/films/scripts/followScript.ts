import { loadImage } from "@napi-rs/canvas";
import { layouts } from "../../pages/layouts";
import { namesSubject } from "../../picture/promptWords";
import type { Production } from "../production";
import type { Film } from "../reel";
import type { Painted } from "../takes";
import type { Beat, Timed } from "./beats";
import { type Cue, type Said, soundOf, speakLines } from "./dialogue";
import { direct } from "./direct";
import type { Shown } from "./putTogether";
import { readScreenplay, type Shot } from "./screenplay";

/** Less than this nobody can take in. */
const shortest = 1.7;
/** Silence before and after a line. */
const pause = 0.25;

/** Shows what a user wrote, shot by shot, and lets people say their lines. */
export async function followScript(film: Film, script: string): Promise<Production> {
  const { seed, seconds } = film;
  const { scene, shots } = readScreenplay(script);
  const pictures = await Promise.all((film.pictures ?? []).map(openPicture));
  const lines = shots.flatMap((shot) => shot.lines);
  const usual = await speakLines(lines, seed, 1);
  const hurry = lengthOf(usual) / (seconds * 0.85);
  const said = hurry > 1 ? await speakLines(lines, seed, Math.min(1.7, hurry)) : usual;
  const beats = timed(chosen(beatsOf(shots, said), seconds), seconds);
  const cues = beats.flatMap(({ said, begins }): Cue[] =>
    said && begins + 1 < seconds ? [{ ...said, begins: begins + pause }] : [],
  );
  const takes = () => direct(film, beats, scene || script, pictures);
  return { takes, ...soundOf(cues, { text: scene || script, seed, seconds }) };
}

async function openPicture(picture: Uint8Array | Painted): Promise<Shown> {
  if (picture instanceof Uint8Array) return loadImage(picture);
  const { layout } = picture;
  return layout ? layouts[layout](picture) : picture;
}

const lengthOf = (lines: readonly Said[]) =>
  lines.reduce((sum, { spoken }) => sum + spoken.seconds + 2 * pause, 0);

/** What happens in a shot comes before what is said in it. */
function beatsOf(shots: readonly Shot[], said: readonly Said[]): Beat[] {
  let next = 0;
  return shots.flatMap(({ text, lines }) => [
    ...(text ? [{ text }] : []),
    ...lines.map(({ speaker }) => ({ text: nameOf(speaker) || text, said: said[next++] })),
  ]);
}

/** Whoever is named by their office alone is taken for a man. */
const nameOf = (speaker: string) =>
  speaker && (namesSubject(speaker) ? speaker : `${speaker} 男生`);

const leastFor = ({ said }: Beat) => (said ? said.spoken.seconds + 2 * pause : shortest);
const needed = (beats: readonly Beat[]) => beats.reduce((sum, beat) => sum + leastFor(beat), 0);

/** As many as there is time for. The first and the last stay; what is said matters more than what happens. */
function chosen(beats: readonly Beat[], seconds: number): Beat[] {
  const left = [...beats];
  while (left.length > 1 && needed(left) > seconds) {
    const middle = left.slice(1, -1);
    const silent = middle.findLast(({ said }) => !said);
    const dropped = silent ?? middle.at(-1) ?? left.at(-1);
    left.splice(left.indexOf(dropped ?? left[0]!), 1);
  }
  return left;
}

/** What time is left over goes to all of them. */
function timed(beats: readonly Beat[], seconds: number): Timed[] {
  const more = (seconds - needed(beats)) / beats.length;
  let begins = 0;
  return beats.map((beat) => {
    const own = leastFor(beat) + more;
    begins += own;
    return { ...beat, seconds: own, begins: begins - own };
  });
}
