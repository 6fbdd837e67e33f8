import type { Job } from "./jobs";
import { withMemory } from "./memory";
import { Impossible } from "./refusal";

const photo = new Uint8Array([1, 2]);
const speaker: Job = { kind: "speaker", photo };
const clear: Job = { kind: "retouch", photo, change: { kind: "sharpen" } };

test.each<[string, Job, Job, number]>([
  ["the same photo", speaker, { ...speaker, photo: new Uint8Array([1, 2]) }, 1],
  ["a picture that its proof has shown", clear, { ...clear }, 1],
  ["another photo", speaker, { ...speaker, photo: new Uint8Array([1, 3]) }, 2],
  [
    "a place where another film may lie",
    { kind: "face", film: "a" },
    { kind: "face", film: "a" },
    2,
  ],
])("looks again only where the answer may differ: %s", async (_, first, second, times) => {
  const draw = jest.fn(async () => Buffer.from("true"));
  const ask = withMemory(draw);
  await ask(first);
  await ask(second);
  expect(draw).toHaveBeenCalledTimes(times);
});

test.each([
  ["a refusal stays", new Impossible("照片里没有看到清晰的正脸"), 1],
  ["what broke is tried again", new Error("out of memory"), 2],
])("%s", async (_, error, times) => {
  const draw = jest.fn().mockRejectedValue(error);
  const ask = withMemory(draw);
  for (let time = 0; time < 2; time++) await expect(ask(speaker)).rejects.toBe(error);
  expect(draw).toHaveBeenCalledTimes(times);
});
