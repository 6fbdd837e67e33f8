import { createCanvas } from "@napi-rs/canvas";
import { createEasel } from "../../easel";
import { openTestEyes } from "../../photos/testing/openTestEyes";
import { readSound } from "../../sounds/files";
import type { Film } from "../order";
import { produce } from "../production";
import type { Take } from "../take";
import { beatsOf } from "./beats";
import { readScreenplay } from "./screenplay";

const drama = `场景：雪山脚下的军营，黄昏，大雪。
镜头一（远景）：女将军走过风雪。
镜头二（近景）：副将说：“您回来了。”
女将军说：“我回来了。”
镜头三（特写）：她慢慢回头。`;

const play = `人物：沈孤鸿（剑客）、阿菱（少女）
第一幕 竹林，清晨
沈孤鸿（冷笑）：你来了。
阿菱："师父，跟我回家。"
旁白：那一年，她十六岁。
第二幕 客栈，夜
「我不走。」沈孤鸿说。`;

test.each([
  ["counts its shots", drama, ["副将:man", "女将军:woman"], 3],
  ["tells on", "女店主包着花。她抬头说：“欢迎光临。”镜头慢慢拉远。", ["女店主:woman"], 2],
  ["only shows something", "雪山日出", [], 1],
  ["has a silence in it", "女生说：“……”他说：“你好。”", ["他:man"], 1],
  ["is a play", play, ["沈孤鸿:man", "阿菱:woman", undefined, "沈孤鸿:man"], 2],
])("a script that %s", (_, script, speakers, count) => {
  const { scene, shots } = readScreenplay(script);
  expect(shots).toHaveLength(count);
  const spoken = beatsOf(scene, shots).filter(({ line }) => line);
  const names = spoken.map(({ roles: [who] }) => who && `${who.name}:${who.age}`);
  expect(names).toEqual(speakers);
});

beforeAll(openTestEyes);

const follow = (script: string, film: Partial<Film> = {}) =>
  produce({ text: "", seed: 5, width: 96, height: 128, seconds: 10, script, ...film });

const peopleIn = (takes: readonly Take[]) =>
  takes.flatMap(({ brief: { subject } }) => (subject.kind === "person" ? subject.person : []));

test("people stay the same through a drama", async () => {
  const silent = drama.replace(/说：“[^”]*”/g, "走来");
  const { takes } = await follow(silent);
  const people = peopleIn(takes());
  expect(people.length).toBe(3);
  expect(new Set(people.map(({ seed }) => seed)).size).toBe(2);
});

test("a line is heard over the music, which plays on to the end", async () => {
  const easel = createEasel(2);
  const hear = async (line: string) => {
    const script = `场景：室内，白天。\n镜头一：女生说：“${line}”`;
    const film = { text: "", script, seed: 1, width: 32, height: 32, seconds: 8 };
    const [sound] = await readSound(await easel.draw({ kind: "film", ...film }), 8000);
    return sound ?? new Float32Array();
  };
  const [one, other] = await Promise.all([hear("春天来了"), hear("我们去看海")]);
  await easel.close();
  const loudest = (from: number, to: number, of: (at: number) => number) =>
    Math.max(
      ...Array.from({ length: (to - from) * 8000 }, (_, at) => Math.abs(of(from * 8000 + at))),
    );
  const apart = (at: number) => one[at]! - other[at]!;
  expect(loudest(0, 2, apart)).toBeGreaterThan(loudest(6, 7, apart) * 4);
  expect(loudest(6, 7, (at) => one[at]!)).toBeGreaterThan(0.02);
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
