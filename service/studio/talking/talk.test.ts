import { execFileSync } from "node:child_process";
import { mkdtempSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import ffmpeg from "@ffmpeg-installer/ffmpeg";
import { readBrief } from "../picture/brief";
import { paint } from "../picture/picture";
import { saveSound } from "../sounds/files";
import { faceOn } from "./faces";
import { openFrames } from "./frames";
import { cutMouth, darknessOf } from "./mouths";
import { faceIn, talk } from "./talk";

const folder = mkdtempSync(join(tmpdir(), "talk-"));
afterAll(() => rmSync(folder, { recursive: true }));

const rate = 24_000;
/** Silence, then a voice. */
const sound = Float32Array.from({ length: 1.2 * rate }, (_, at) =>
  at < 0.6 * rate ? 0 : 0.4 * Math.sin((2 * Math.PI * 400 * at) / rate),
);

test("a face keeps quiet and speaks with the sound, for as long as that lasts", async () => {
  const [picture, film, spoken] = ["face.png", "film.mp4", "spoken.mp4"].map((name) =>
    join(folder, name),
  ) as [string, string, string];
  const face = paint(readBrief("女生 衬衫 棚拍 特写", 3), 360, 480);
  writeFileSync(picture, face.toBuffer("image/png"));
  const still = `-v error -loop 1 -i ${picture} -t 1 -r 25 -pix_fmt yuv420p ${film}`;
  execFileSync(ffmpeg.path, still.split(" "));
  expect(await faceIn(film)).toBe(1);

  const voice = await saveSound([[sound]], rate);
  writeFileSync(spoken, await talk({ film, voice }, () => {}));
  const frames = await openFrames(spoken, 25, 10);
  expect(frames.count).toBe(30);
  const [silent, speaking] = await Promise.all(
    [10, 25].map(async (index) => {
      const frame = await frames.at(index);
      const seen = faceOn(frame);
      return seen ? darknessOf(cutMouth(frame, seen)) : 0;
    }),
  );
  await frames.close();
  expect(speaking).toBeGreaterThan(2 * (silent ?? 0) + 1);
});
