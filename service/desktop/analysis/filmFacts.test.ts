import { execFileSync } from "node:child_process";
import { mkdirSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import { ffmpeg } from "../../../studio/studio";
import { temporaryFolder } from "../../temporaryFolder";
import { readFilmFacts, writePhoneCopy } from "./filmFacts";

/** A second of moving pictures in a file of its own. */
function film(name: string, options: string): string {
  const folder = temporaryFolder();
  mkdirSync(folder, { recursive: true });
  const path = join(folder, name);
  const pictures = "-v error -f lavfi -i testsrc=s=45x81:d=1";
  writeFileSync(path, execFileSync(ffmpeg, `${pictures} ${options} pipe:1`.split(" ")));
  return path;
}

test("films of any size get a copy for phones, also as recorders write them", async () => {
  const recorded = film("film.webm", "-c:v vp8 -f webm");
  expect(await readFilmFacts(recorded, 1.2)).toMatchObject({ length: 1.2, cuts: [] });
  const copy = `${recorded}.mp4`;
  await writePhoneCopy(recorded, copy);
  expect((await readFilmFacts(copy, 0)).length).toBeCloseTo(1, 1);
});
