import { execFileSync } from "node:child_process";
import { mkdtempSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { ffmpeg, ffprobe } from "../ffmpeg";
import { inTurn } from "./captions";
import { noteOf, readStory } from "./story";

test("a film keeps the note of what it tells, also when it is written anew", () => {
  const folder = mkdtempSync(join(tmpdir(), "story-"));
  const [film, copy] = [join(folder, "film.mp4"), join(folder, "copy.mp4")];
  const seen = inTurn([
    { text: "清晨的茶山", seconds: 2 },
    { text: "一杯“绿茶”", seconds: 3 },
  ]);
  const story = { seen, said: [{ text: "龙井好不好？", begins: 0.2, ends: 1.9 }] };
  const run = (options: string, ...others: string[]) =>
    execFileSync(ffmpeg, [...`-v error ${options}`.split(" "), ...others]);
  run("-f lavfi -i color=size=16x16:rate=1:duration=1 -c:v mpeg4", ...noteOf(story), film);
  run(`-i ${film} -c:v mpeg4`, copy);
  const shown = "-v error -of csv=p=0 -show_entries format_tags=comment";
  const note = execFileSync(ffprobe, [...shown.split(" "), copy])
    .toString()
    .trim();
  rmSync(folder, { recursive: true });
  expect(readStory(note)).toEqual(story);
  expect(["", "Lavf", btoa('{"seen":[{}],"said":[]}')].map(readStory)).toEqual([
    undefined,
    undefined,
    undefined,
  ]);
});
