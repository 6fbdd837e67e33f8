import { execFileSync } from "node:child_process";
import ffmpeg from "@ffmpeg-installer/ffmpeg";
import type { Painter } from "@service/studio/studio";
import { picture } from "@/library/testing/member";

const run = (options: string) => execFileSync(ffmpeg.path, `-v error ${options}`.split(" "));

const sources = {
  film: "-f lavfi -i color=size=16x16:rate=1:duration=1 -c:v mpeg4 -movflags frag_keyframe+empty_moov -f mp4 pipe:1",
  speech: "-f lavfi -i anullsrc=r=8000:cl=mono -t 1 -f wav pipe:1",
};
const made: { film?: Buffer; speech?: Buffer } = {};

const told = {
  cues: { seconds: 2, cues: [] },
  voice: { pitch: 200 },
};

/** Brings the smallest picture, film or speech at once: the studio has tests of its own. */
export const quickPainter: Painter = {
  async draw({ kind }) {
    if (kind === "cues" || kind === "voice") return Buffer.from(JSON.stringify(told[kind]));
    const source = kind === "mix" ? "speech" : kind;
    if (source !== "film" && source !== "speech") return Buffer.from(picture());
    made[source] ??= run(sources[source]);
    return made[source];
  },
};
