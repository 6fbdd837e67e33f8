import { execFileSync } from "node:child_process";
import { serialize } from "node:v8";
import { ffmpeg, type Painter, readings } from "@studio/studio";
import { picture } from "@/library/testing/member";

const run = (options: string) => execFileSync(ffmpeg, `-v error ${options}`.split(" "));

const sources = {
  film: "-f lavfi -i color=size=16x16:rate=1:duration=1 -c:v mpeg4 -movflags frag_keyframe+empty_moov -f mp4 pipe:1",
  speech: "-f lavfi -i anullsrc=r=24000:cl=mono -t 3 -f wav pipe:1",
  talk: "-f lavfi -i color=size=16x16:rate=1:duration=3 -c:v mpeg4 -movflags frag_keyframe+empty_moov -f mp4 pipe:1",
  song: "-f lavfi -i anullsrc=r=8000:cl=mono -t 1 -f mp3 pipe:1",
  /** Clear at its left edge. */
  retouch:
    "-f lavfi -i color=size=64x64,format=rgba,geq=r=0:g=0:b=0:a=255*X -frames:v 1 -c:v png -f image2pipe pipe:1",
};
const made: { [kind in keyof typeof sources]?: Buffer } = {};
/** What is as good as something else here. */
const alike: Record<string, string | undefined> = {
  live: "talk",
  performance: "film",
  mix: "speech",
  montage: "film",
  track: "speech",
  music: "song",
};

const isMade = (source: string): source is keyof typeof sources => source in sources;

const told = {
  cues: { seconds: 2, cues: [] },
  voice: { pitch: 200 },
  face: 1,
  speaker: true,
  sex: "woman",
  sight: {},
  performable: true,
};
const isTold = (kind: string): kind is keyof typeof told => kind in told;

/** Brings the smallest picture, film or sound at once: the studio has tests of its own. */
export const quickPainter: Painter = {
  async draw(job) {
    const { kind } = job;
    if (kind === "reading")
      return serialize(Reflect.apply(readings[job.name], undefined, job.given));
    if (isTold(kind)) return Buffer.from(JSON.stringify(told[kind]));
    const source = alike[kind] ?? kind;
    if (!isMade(source)) return Buffer.from(picture());
    made[source] ??= run(sources[source]);
    return made[source];
  },
};
