import { execFile } from "node:child_process";
import { extname } from "node:path";
import { promisify } from "node:util";
import * as v from "valibot";
import { ffprobe } from "../../studio/studio";
import { readPicture } from "./pictureSize";

export interface Measures {
  mime: string;
  /** As displayed; 0 for sounds. */
  width: number;
  height: number;
  /** 0 for pictures. */
  durationMs: number;
}

const unreadable: Measures = {
  mime: "application/octet-stream",
  width: 0,
  height: 0,
  durationMs: 0,
};

/**
 * Looks into a file. Tools price by what it holds, so a photo that is wrongly named ".png" is a jpeg
 * here; what is no picture, film or sound at all says so in its type, and no tool takes it.
 */
async function look(path: string, name: string): Promise<Measures> {
  const picture = await readPicture(path);
  if (picture) return { ...picture, durationMs: 0 };
  return (await readRecording(path, name)) ?? unreadable;
}

const measured = new Map<string, Promise<Measures>>();

/** The same content is looked into once. */
export function measure(file: { path: string; sha256: string }, name: string): Promise<Measures> {
  const key = `${file.sha256} ${extname(name)}`;
  const measures = measured.get(key) ?? look(file.path, name);
  measured.set(key, measures);
  measures.catch(() => measured.delete(key));
  return measures;
}

/** The types of each container, with pictures that move and without. */
const containers = new Map([
  ["mov,mp4,m4a,3gp,3g2,mj2", { film: "video/mp4", sound: "audio/mp4" }],
  ["matroska,webm", { film: "video/webm", sound: "audio/webm" }],
  ["mp3", { sound: "audio/mpeg" }],
  ["wav", { sound: "audio/wav" }],
  ["aac", { sound: "audio/aac" }],
  ["ogg", { sound: "audio/ogg" }],
  ["flac", { sound: "audio/flac" }],
]);

async function readRecording(path: string, name: string): Promise<Measures | undefined> {
  const { format, streams } = await probe(path);
  // Among enough random bytes some always look like music.
  if (!format || format.probe_score <= 1) return;
  const types: { film?: string; sound: string } | undefined = containers.get(format.format_name);
  // A song's cover is a picture too.
  const film = streams.find(
    ({ codec_type, disposition }) => codec_type === "video" && !disposition?.attached_pic,
  );
  const mime = film ? types?.film : types?.sound;
  if (!mime) return;
  const seconds = Number(format.duration ?? (await lastMoment(path))) || 0;
  const { width = 0, height = 0, side_data_list: notes = [] } = film ?? {};
  const isOnItsSide = notes.some(({ rotation = 0 }) => rotation % 180 !== 0);
  const size = isOnItsSide ? { width: height, height: width } : { width, height };
  const isQuickTime = mime === "video/mp4" && /\.mov$/i.test(name);
  return {
    mime: isQuickTime ? "video/quicktime" : mime,
    ...size,
    durationMs: Math.round(1000 * seconds),
  };
}

const probed = v.object({
  format: v.optional(
    v.object({
      format_name: v.string(),
      probe_score: v.number(),
      duration: v.optional(v.string()),
    }),
  ),
  streams: v.optional(
    v.array(
      v.object({
        codec_type: v.optional(v.string()),
        width: v.optional(v.number()),
        height: v.optional(v.number()),
        disposition: v.optional(v.object({ attached_pic: v.optional(v.number()) })),
        side_data_list: v.optional(v.array(v.object({ rotation: v.optional(v.number()) }))),
      }),
    ),
    [],
  ),
});

async function probe(path: string) {
  const shown =
    "format=format_name,probe_score,duration:stream=codec_type,width,height:stream_disposition=attached_pic:stream_side_data=rotation";
  return v.parse(probed, JSON.parse(await ask(path, "-of", "json", "-show_entries", shown)));
}

/** Recorders that write as they go leave the length out. */
async function lastMoment(path: string): Promise<number> {
  const shown = "packet=pts_time,duration_time";
  const packets = (await ask(path, "-of", "csv=p=0", "-show_entries", shown)).trim().split("\n");
  const [start, length] = packets.at(-1)?.split(",") ?? [];
  return Number(start) + (Number(length) || 0);
}

const run = promisify(execFile);

/** Only the containers that we know: others may name further files or addresses to be read. */
const known = ["-format_whitelist", [...containers.keys()].join(",")];

/** The tool ran, and gave up or broke over the file. */
const unreadableFile = v.object({ code: v.nullable(v.number()) });

/** What a file says of itself, as the measuring program writes it. */
export async function ask(path: string, ...questions: string[]): Promise<string> {
  try {
    const options = { maxBuffer: 64 * 1024 ** 2 };
    return (await run(ffprobe, ["-v", "quiet", ...known, ...questions, path], options)).stdout;
  } catch (error) {
    if (v.is(unreadableFile, error)) return "{}";
    throw error;
  }
}
