import { createCanvas } from "@napi-rs/canvas";
import { createEasel } from "../../easel";
import { readSound } from "../../sounds/files";
import { produce } from "../production";
import type { Film } from "../reel";
import type { Take } from "../takes";
import { readScreenplay } from "./screenplay";

const drama = `场景：雪山脚下的军营，黄昏，大雪。
镜头一（远景）：女将军走过风雪。
镜头二（近景）：副将说：“您回来了。”
女将军说：“我回来了。”
镜头三（特写）：她慢慢回头。`;

test.each([
  ["counts its shots", drama, ["副将", "女将军"], 3],
  ["tells on", "女店主包着花。她抬头说：“欢迎光临。”镜头慢慢拉远。", ["她"], 2],
  ["only shows something", "雪山日出", [], 1],
  ["has a silence in it", "女生说：“……”他说：“你好。”", ["他"], 1],
])("a script that %s", (_, script, speakers, count) => {
  const { shots } = readScreenplay(script);
  expect(shots).toHaveLength(count);
  expect(shots.flatMap(({ lines }) => lines.map(({ speaker }) => speaker))).toEqual(speakers);
});

const follow = (script: string, film: Partial<Film> = {}) =>
  produce({ text: "", seed: 5, width: 96, height: 128, seconds: 10, script, ...film });

const peopleIn = (takes: readonly Take[]) =>
  takes.flatMap(({ brief: { subject } }) => (subject.kind === "person" ? subject.person : []));

test("people stay the same through a drama", async () => {
  const silent = drama.replace(/“[^”]*”/g, "走来");
  const { takes } = await follow(silent);
  const people = peopleIn(takes());
  expect(people.length).toBe(3);
  expect(new Set(people.map(({ seed }) => seed)).size).toBe(2);
});

test("a line is heard over the music", async () => {
  const easel = createEasel(2);
  const hear = async (shot: string) => {
    const script = `场景：室内，白天。\n镜头一：${shot}`;
    const film = { text: "", script, seed: 1, width: 32, height: 32, seconds: 5 };
    const [sound] = await readSound(await easel.draw({ kind: "film", ...film }), 8000);
    return sound ?? new Float32Array();
  };
  const [music, speech] = await Promise.all([hear("女生走来。"), hear("女生说：“春天来了。”")]);
  await easel.close();
  const added = (from: number, to: number) =>
    Math.max(
      ...speech
        .slice(from * 8000, to * 8000)
        .map((value, at) => value - (music[from * 8000 + at] ?? 0)),
    );
  expect(added(0.4, 1.5)).toBeGreaterThan(added(3.5, 4.5) * 4);
});

const photo = createCanvas(60, 80).toBuffer("image/png");
const painted = (text: string) => ({ text, seed: 3, width: 60, height: 80 });

test.each<[string, string, Partial<Film>]>([
  ["more shots than there is time for", "女生走来。".repeat(30), { seconds: 5 }],
  ["a photo", "镜头推近", { pictures: [photo] }],
  ["two pictures", "慢慢变化", { pictures: [photo, painted("猫")], change: "fade" }],
  ["several pictures", "一起看海", { pictures: [painted("女生"), painted("猫"), photo, photo] }],
])("the takes of %s fill the film", async (_, script, film) => {
  const { takes, seconds } = await follow(script, film);
  expect(takes().reduce((sum, take) => sum + take.seconds, 0)).toBeCloseTo(seconds);
});

test("a film from one picture to another begins and ends with them", async () => {
  const pictures = [painted("女生 衬衫 城市"), painted("女生 汉服 庭院")];
  const { takes } = await follow("女生换上汉服", { pictures, change: "fade" });
  const worn = peopleIn(takes()).map(({ costume }) => costume);
  expect(worn).toEqual(["shirt", "hanfu"]);
});
