import { execFileSync } from "node:child_process";
import { mkdtempSync, readFileSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { dirname, join } from "node:path";
import { createCanvas } from "@napi-rs/canvas";
import { createEasel } from "../easel";
import { ffmpeg } from "../ffmpeg";
import { openTestEyes } from "../photos/testing/openTestEyes";
import { readBrief } from "../picture/brief";
import { paint } from "../picture/picture";
import { pixelsOf } from "../renderer/pixels";
import { inFolder } from "../scratch";
import { saveSound } from "../sounds/files";
import { faceOn } from "./faces";
import { openFrames } from "./frames";
import { darknessOn } from "./mouth";
import { placeOf } from "./place";

const folder = mkdtempSync(join(tmpdir(), "talk-"));
const easel = createEasel(2);
beforeAll(openTestEyes);
afterAll(async () => {
  await easel.close();
  rmSync(folder, { recursive: true });
});

const [picture, film, spoken] = ["face.png", "film.mp4", "spoken.mp4"].map((name) =>
  join(folder, name),
) as [string, string, string];

const rate = 24_000;
/** Silence, then a voice. */
const sound = Float32Array.from({ length: 1.2 * rate }, (_, at) =>
  at < 0.6 * rate ? 0 : 0.4 * Math.sin((2 * Math.PI * 400 * at) / rate),
);

const paintFace = () => paint(readBrief("女生 衬衫 棚拍 特写", 3), 360, 480).toBuffer("image/png");

function filmFace() {
  writeFileSync(picture, paintFace());
  const still = `-y -v error -loop 1 -i ${picture} -t 1 -r 25 -pix_fmt yuv420p ${film}`;
  execFileSync(ffmpeg, still.split(" "));
  return film;
}

test.each([
  ["a film", (voice: Buffer) => easel.draw({ kind: "talk", film: filmFace(), voice })],
  ["a photo", (voice: Buffer) => easel.draw({ kind: "live", photo: paintFace(), voice })],
])(
  "the face of %s keeps quiet and speaks with the sound, as long as that lasts",
  async (_, speak) => {
    writeFileSync(spoken, await speak(await saveSound([[sound]], rate)));
    const [silent = 0, speaking] = await inFolder(async (place) => {
      const frames = await openFrames(spoken, 25, 10, place);
      expect(Math.abs(frames.count - 30)).toBeLessThan(2);
      return Promise.all(
        [10, 25].map(async (index) => {
          const frame = await frames.at(index);
          const face = faceOn(frame);
          return face ? darknessOn(pixelsOf(frame), placeOf(face)) : 0;
        }),
      );
    });
    expect(speaking).toBeGreaterThan(2 * silent + 1);
  },
);

test("on a grey photo the mouth is grey inside, too", async () => {
  const grey = createCanvas(360, 480);
  const pen = grey.getContext("2d");
  pen.filter = "grayscale(1)";
  pen.drawImage(paint(readBrief("女生 衬衫 棚拍 特写", 3), 360, 480), 0, 0);
  const voice = await saveSound([[sound]], rate);
  writeFileSync(
    spoken,
    await easel.draw({ kind: "live", photo: grey.toBuffer("image/png"), voice }),
  );
  const most = await inFolder(async (place) => {
    const { data } = pixelsOf(await (await openFrames(spoken, 25, 10, place)).at(25));
    return data.reduce((most, dot) => Math.max(most, (dot & 255) - ((dot >>> 8) & 255)), 0);
  });
  expect(most).toBeLessThan(14);
});

test("it is known in which part of a film a face can be seen", async () => {
  const seen = await easel.draw({ kind: "face", film: filmFace() });
  expect(JSON.parse(String(seen))).toBe(1);
});

test.each([
  ["one person", "女生 衬衫 棚拍 特写", true],
  ["an animal", "熊猫 竹林 特写", true],
  ["two people", "情侣 毛衣 室内 特写", true],
  ["nobody", "香水 棚拍", false],
])("of %s it is known whether they can speak", async (_, text, canSpeak) => {
  const photo = paint(readBrief(text, 3), 480, 640).toBuffer("image/png");
  expect(JSON.parse(String(await easel.draw({ kind: "speaker", photo })))).toBe(canSpeak);
});

test("nobody speaks on a photo of a single dot", async () => {
  const photo = createCanvas(1, 1).toBuffer("image/png");
  expect(JSON.parse(String(await easel.draw({ kind: "speaker", photo })))).toBe(false);
});

test("it is known whose voice fits: of painted people by their words, of others by their face", async () => {
  const sexOn = async (photo: Uint8Array) =>
    JSON.parse(String(await easel.draw({ kind: "sex", photo })));
  const text = "虚构模特的参考照，素色背景。性别：男，年龄段：青年";
  const size = { width: 360, height: 480 };
  const wish = { kind: "page", layout: "character", title: "", text, seed: 3, ...size } as const;
  const samples = join(dirname(require.resolve("@vladmandic/face-api/package.json")), "demo");
  const friends = readFileSync(join(samples, "sample2.jpg"));
  const nobody = paint(readBrief("香水 棚拍", 3), 480, 640).toBuffer("image/png");
  const seen = [await sexOn(await easel.draw(wish)), await sexOn(friends), await sexOn(nobody)];
  expect(seen).toEqual(["man", "woman", null]);
});
