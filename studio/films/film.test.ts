import { execFileSync } from "node:child_process";
import { writeFileSync } from "node:fs";
import { join } from "node:path";
import { ffprobe } from "../ffmpeg";
import { dances } from "../figures/poses";
import { readBrief } from "../picture/brief";
import { inFolder } from "../scratch";
import { saveSound } from "../sounds/files";
import { type Act, perform } from "./acting";
import { cut, shoot, tellingOf } from "./film";
import type { Action } from "./order";
import { plays } from "./plays";
import { takesOf } from "./takes";

const size = [48, 64] as const;
const acts: [string, Act][] = [
  ...Object.keys(plays).map((play): [string, Act] => ["女生 T恤 全身", { play } as Act]),
  ...Object.keys(dances).map((dance): [string, Act] => ["女生 T恤 全身", { dance } as Act]),
  ["猫 草原", { play: "greet" }],
  ["猫 草原", { dance: "sway" }],
  ["香水", { play: "offer" }],
];

test("people, animals and things move in every act", () => {
  const still = acts.filter(([text, act]) => {
    const draw = perform(readBrief(text, 1), act, ...size);
    return !draw || draw(0, 0).data().equals(draw(1.6, 0).data());
  });
  expect(still).toEqual([]);
});

test("animals chase on four legs, and do on two what people do", () => {
  expect(readBrief("小狗追蝴蝶", 1).subject).toMatchObject({ kind: "animal", runs: true });
  expect(readBrief("熊猫打太极", 1).subject).toMatchObject({ person: { age: "boy" } });
});

test.each<[string, Action]>([
  ["one picture", { seconds: 6 }],
  ["a speech", { seconds: 6, speech: "大家好" }],
  ["a song", { seconds: 6, sings: true }],
  ["several scenes", { seconds: 6, scenes: ["奶奶 室内", "海 风景"] }],
])("the takes of %s fill the film", (_, action) => {
  for (const text of ["女生 裙 全身", "女生 口红", "猫", "香水", "海 风景"]) {
    const takes = takesOf(readBrief(text, 3), 6, action);
    expect(takes.reduce((sum, { seconds }) => sum + seconds, 0)).toBeCloseTo(6);
  }
});

test("a film with a picture that can't be drawn fails, however many came before", async () => {
  const pictures = {
    width: 32,
    height: 32,
    count: 24,
    at(index: number) {
      if (index === 12) throw new Error("no paint");
      return new Uint8Array(32 * 32 * 4);
    },
  };
  await expect(shoot(pictures, 0, 1, () => {})).rejects.toThrow("no paint");
});

test.each([
  ["no parts", undefined],
  ["one part", [239]],
  ["two parts", [99, 239]],
  ["six parts", [39, 79, 119, 159, 199, 239]],
])("a few pictures of a film with %s show its end", (_, ends) => {
  const film = { width: 32, height: 32, count: 240, ends, at: () => new Uint8Array() };
  const told = tellingOf(film, 4);
  expect(told.at(-1)).toBe(239);
  expect(new Set(told).size).toBe(4);
  if (ends && ends.length < 4) expect(told).toEqual(expect.arrayContaining(ends));
});

test.each([1, 9])("a film of 2 1/4 s stays so long under a sound of %i s", async (seconds) => {
  const pictures = { width: 32, height: 32, count: 54, at: () => new Uint8Array(32 * 32 * 4) };
  const parts = await Promise.all([0, 1, 2].map((part) => shoot(pictures, part, 3, () => {})));
  const sound = await saveSound([[new Float32Array(44_100 * seconds)]], 44_100);
  const film = await cut(parts, { sound });
  const length = await inFolder(async (folder) => {
    const file = join(folder, "film.mp4");
    writeFileSync(file, film);
    const shown = "-v error -of csv=p=0 -show_entries format=duration".split(" ");
    return Number(execFileSync(ffprobe, [...shown, file]));
  });
  expect(length).toBe(2.25);
});

test("people stay the same from scene to scene", () => {
  const [first, second] = takesOf(readBrief("女生 卫衣 街", 4), 6, {
    seconds: 6,
    change: "magic",
    scenes: ["仙女 云海"],
  });
  const person = (take = first) =>
    take?.brief.subject.kind === "person" ? take.brief.subject.person : undefined;
  expect(person(second)?.seed).toBe(person()?.seed);
  expect(person(second)?.costume).toBe("fairy");
});
