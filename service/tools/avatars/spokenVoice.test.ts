import type { TeamFile } from "../../orders/family";
import { readVoice } from "./spokenVoice";

const second = 24_000;
const longest = { samples: 180 * second, length: "不超过3分钟", part: 18 * second };
const record = { id: 1, workspaceId: 1, parentId: 0, kind: "file", status: "ready" } as const;
const sound: TeamFile = {
  record: { ...record, name: "配音.wav", mime: "audio/wav", size: 9 },
  ...{ sha256: "", width: 0, height: 0, durationMs: 0, path: __filename },
};

/** Reads a voice of this length, whatever the file holds. */
const read = (samples: number, loudness = 9) =>
  readVoice(sound, async () => Buffer.alloc(44 + 2 * samples, loudness), longest);

test.each([
  [432_000, [432_000]],
  [432_001, [216_000, 216_001]],
  [4_320_000, Array(10).fill(432_000)],
])("a voice of %i values is spoken in as few parts as can be", async (samples, lengths) => {
  const { voice } = await read(samples);
  expect(voice.parts.map((part) => part.samples)).toEqual(lengths);
  expect(voice.parts.at(-1)?.endSample).toBe(samples);
});

test.each([
  [48_000, "当前为2.0秒"],
  [4_320_001, "不超过3分钟"],
])("a voice of %i values is refused", async (samples, message) => {
  await expect(read(samples)).rejects.toThrow(message);
});

test("hours of sound are refused without being opened", async () => {
  const open = jest.fn();
  const hour = { ...sound, durationMs: 3_600_000 };
  await expect(readVoice(hour, open, longest)).rejects.toThrow("不超过3分钟");
  expect(open).not.toHaveBeenCalled();
});

test("a voice that nobody can hear has no price", async () => {
  await expect(read(72_000, 0)).rejects.toThrow("听不到声音");
});
