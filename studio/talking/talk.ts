import { readFile, writeFile } from "node:fs/promises";
import { join } from "node:path";
import { codec, dotsIn, encode } from "../films/film";
import { marksOn } from "../photos/marks";
import { openEyes } from "../photos/openCv";
import type { Face } from "../photos/sight";
import { Impossible } from "../refusal";
import type { Picture } from "../renderer/paint";
import { pixelsOf } from "../renderer/pixels";
import { inFolder } from "../scratch";
import { readSound } from "../sounds/files";
import { SPEECH_RATE } from "../sounds/mix";
import { faceOn, followFace } from "./faces";
import { type Frames, openFrames } from "./frames";
import { lipsOn } from "./lipEdges";
import { lipsOf } from "./lips";
import { createMouth, darknessOn } from "./mouth";
import { placeOf } from "./place";

export interface Talk {
  /** Where an mp4 film of a person lies on this machine. */
  film: string;
  /** What the person says; the bytes of a file. */
  voice: Uint8Array;
}

/** Pictures in a second. */
const RATE = 25;
/** So many seconds of a film are used at most: its pictures lie on the disk while the person speaks. */
const LONGEST_FILM = 119;

/** In which part of its first seconds a film shows a face that could speak, 0 to 1. */
export const faceIn = (film: string): Promise<number> =>
  inFolder(async (folder) => {
    await openEyes();
    const frames = await openFrames(film, 1, 6, folder);
    let seen = 0;
    for (let index = 0; index < frames.count; index++) if (faceOn(await frames.at(index))) seen++;
    return seen / Math.max(1, frames.count);
  });

/** The person of a film says something else. It is as long as that: a short film goes back and forth. */
export async function talk({ film, voice }: Talk, tell: (done: number) => void) {
  const [sound] = await readSound(voice, SPEECH_RATE);
  const seconds = sound!.length / SPEECH_RATE;
  const lips = lipsOf(sound!, SPEECH_RATE);
  const count = Math.ceil(seconds * RATE);
  return inFolder(async (folder) => {
    const frames = await openFrames(film, RATE, Math.min(seconds, LONGEST_FILM), folder);
    const { faces, speak } = await watch(frames);
    const { width, height } = await frames.at(0);
    async function* pictures() {
      for (let index = 0; index < count; index++) {
        const place = backAndForth(index, frames.count);
        const face = faces(place);
        const picture = pixelsOf(await frames.at(place));
        if (face) speak(picture, placeOf(face), lips(index / RATE));
        if (index % RATE === 0) tell(index / count);
        yield new Uint8Array(picture.data.buffer);
      }
    }
    const heard = join(folder, "voice"),
      file = join(folder, "film.mp4");
    await writeFile(heard, voice);
    const input = dotsIn(width, height, RATE).split(" ");
    const output = `${codec} -c:a aac -b:a 128k -movflags +faststart`.split(" ");
    await encode([...input, "-i", heard, ...output, file], pictures());
    return readFile(file);
  });
}

function backAndForth(index: number, count: number): number {
  const last = count - 1;
  if (last === 0) return 0;
  const place = index % (2 * last);
  return place <= last ? place : 2 * last - place;
}

/** Follows a face, and finds where its mouth is most nearly shut: the person may be speaking already. */
async function watch(frames: Frames) {
  await openEyes();
  let shut: { picture: Picture; face: Face } | undefined,
    least = Number.POSITIVE_INFINITY;
  const faces = await followFace(frames, (picture, face) => {
    const darkness = darknessOn(pixelsOf(picture), placeOf(face));
    if (darkness < least) [shut, least] = [{ picture, face }, darkness];
  });
  if (!shut) throw new Impossible("视频里没有看到清晰的正脸，请换一段人物视频");
  const { picture, face } = shut;
  const pixels = pixelsOf(picture),
    place = placeOf(face);
  const lips = lipsOn(pixels, place, marksOn(picture, face));
  return { faces, speak: createMouth(pixels, place, lips, { isLaid: true }) };
}
