import { readFile, writeFile } from "node:fs/promises";
import { join } from "node:path";
import { createCanvas } from "@napi-rs/canvas";
import { openPhoto } from "../photos/openPhoto";
import { Impossible } from "../refusal";
import { range } from "../renderer/curves";
import { copyOf } from "../renderer/paint";
import { inFolder } from "../scratch";
import { type Caption, ENTRANCE, inTurn, showCaption } from "./captions";
import { codec, encode } from "./film";
import { RATE } from "./reel";
import { noteOf } from "./story";

/** A part of a film or picture that was brought. */
interface Cutting {
  file: Uint8Array;
  isFilm: boolean;
  /** From which second of the film. One that is too short begins again. */
  from: number;
  seconds: number;
  /** What it shows, in words. */
  text?: string;
}

/** Films and pictures, cut, joined and heard under one sound. */
export interface Montage {
  width: number;
  height: number;
  cuttings: readonly Cutting[];
  /** The bytes of a sound file. */
  sound: Uint8Array;
  captions: readonly Caption[];
  /** Whole sentences, where they are known. */
  said?: readonly Caption[];
  /** How one becomes the next. */
  enters: "cut" | "fade" | "flash";
}

/** Only these are read: others could name further files to be read with them. */
const readable = "mov,matroska,avi,mpegts,jpeg_pipe";
const entrances = {
  cut: "null",
  fade: "fade=in:st=0:d=0.35",
  flash: "fade=in:st=0:d=0.3:color=white",
};

export const assemble = (montage: Montage, tell: (done: number) => void): Promise<Uint8Array> =>
  inFolder(async (folder) => {
    const { cuttings, sound } = montage;
    const make = (...options: string[]) =>
      encode(
        options.flatMap((part) => part.split(" ")),
        [],
        folder,
      );
    const keep = (name: string, content: string | Uint8Array) =>
      writeFile(join(folder, name), content);
    for (const [index, cutting] of cuttings.entries()) {
      try {
        await keep("brought", cutting.isFilm ? cutting.file : await asPhoto(cutting.file));
        const options = cuttingOptions(montage, cutting, index);
        await make(...options, `${codec} -r ${RATE} -an ${index}.ts`);
      } catch {
        // What a damaged file is about is of no use to anyone.
        throw new Impossible("有一份素材无法读取，请更换后重新生成方案");
      }
      tell((0.8 * (index + 1)) / cuttings.length);
    }
    await keep("films", cuttings.map((_, index) => `file '${index}.ts'\n`).join(""));
    await keep("sound", sound);
    await keep("captions", await drawCaptions(montage, keep));
    const whole = cuttings.reduce((sum, { seconds }) => sum + seconds, 0);
    await make(
      "-f concat -i films -f concat -i captions -i sound",
      "-filter_complex [0:v][1:v]overlay[seen] -map [seen] -map 2:a",
      `${codec} -r ${RATE} -af apad -c:a aac -b:a 128k -t ${whole} -movflags +faststart`,
      ...noteOf({ seen: inTurn(cuttings.map(wordsOf)), said: montage.said ?? montage.captions }),
      "film.mp4",
    );
    return readFile(join(folder, "film.mp4"));
  });

/** A photo as films have it: upright, and on white where it is clear. */
const asPhoto = async (photo: Uint8Array) => copyOf(await openPhoto(photo)).encode("jpeg", 95);

const wordsOf = ({ text = "", seconds }: Cutting) => ({ text, seconds });

/** By so much a picture grows while it is seen. */
const NEARER = 0.2;

/** It fills the frame. To a picture the camera comes nearer, and from the next one it goes away. */
function cuttingOptions({ width, height, enters }: Montage, cutting: Cutting, index: number) {
  const { isFilm, from, seconds } = cutting;
  const fill = (zoom: number) =>
    `scale=${Math.ceil(width * zoom)}:${Math.ceil(height * zoom)}:force_original_aspect_ratio=increase`;
  const pictures = Math.ceil(seconds * RATE);
  const way = index % 2 === 0 ? `on/${pictures}` : `(1-on/${pictures})`;
  const [x, y] = ["(iw-iw/zoom)/2", "(ih-ih/zoom)/2"];
  const seen = isFilm
    ? `fps=${RATE},${fill(1)},crop=${width}:${height}`
    : // Twice as large it moves without shaking.
      `${fill(2)},crop=${2 * width}:${2 * height},zoompan=z=1+${NEARER}*${way}:x=${x}:y=${y}:d=${pictures}:s=${width}x${height}:fps=${RATE}`;
  const entrance = index === 0 ? entrances.cut : entrances[enters];
  return [
    isFilm ? `-stream_loop -1 -ss ${from}` : "",
    `-format_whitelist ${readable} -i brought`,
    `-t ${seconds} -vf ${seen},setsar=1,${entrance}`,
  ].filter((options) => options !== "");
}

/** What can be read lies over the film as a picture, until something else can be. Gives the list of those pictures. */
async function drawCaptions(
  { width, height, captions }: Montage,
  keep: (name: string, content: Uint8Array) => Promise<void>,
): Promise<string> {
  const canvas = createCanvas(width, height);
  const pen = canvas.getContext("2d");
  const entrance = range(ENTRANCE * RATE + 1).map((picture) => picture / RATE);
  const turns = captions.flatMap(({ begins, ends, isTitle }) => [
    ...(isTitle ? entrance : [0]).map((since) => begins + since),
    ends,
  ]);
  const times = [...new Set([0, ...turns])].sort((one, other) => one - other);
  const entries: string[] = [];
  for (const [index, time] of times.entries()) {
    const name = `caption${index}.png`;
    pen.clearRect(0, 0, width, height);
    showCaption(pen, captions, time);
    await keep(name, await canvas.encode("png"));
    const seconds = (times[index + 1] ?? time + 1) - time;
    entries.push(`file '${name}'\nduration ${seconds.toFixed(3)}\n`);
  }
  return entries.join("");
}
