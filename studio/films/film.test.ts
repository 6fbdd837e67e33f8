import { dances } from "../figures/poses";
import { readBrief } from "../picture/brief";
import { type Act, perform } from "./acting";
import { shoot } from "./film";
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
