import { createCanvas, loadImage } from "@napi-rs/canvas";
import { createEasel } from "../../easel";
import { openTestEyes } from "../../photos/testing/openTestEyes";
import { readBrief } from "../../picture/brief";
import { paint } from "../../picture/picture";
import { type Figure, peopleOn } from "../../picture/subject";
import { readSound } from "../../sounds/files";
import { readWish } from "../../words/readWish";
import type { Film } from "../order";
import { produce } from "../production";
import { isSpoken, readFilm, readScript } from "../scripts/beats";
import { secondsToFill, secondsToTell } from "../scripts/outline";
import { readScreenplay } from "../scripts/screenplay";
import type { Take } from "../take";
import { createCast } from "./cast";
import { unplayable } from "./unplayable";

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

const talk = `咖啡店里，林默：你来了。阿菱（低头）：嗯。阿菱站起来，走向门口。`;

test.each([
  ["lets people speak within a line", talk, ["林默:man", "阿菱:woman"], 2],
  ["counts its shots", drama, ["副将:man", "女将军:woman"], 3],
  ["tells on", "女店主包着花。她抬头说：“欢迎光临。”镜头慢慢拉远。", ["女店主:woman"], 2],
  ["only shows something", "雪山日出", [], 1],
  ["names the speaker after the line", "“快走！”侍卫跑进来对皇帝喊道。", ["侍卫:man"], 1],
  ["has a silence in it", "女生说：“……”他说：“你好。”", ["他:man"], 1],
  [
    "tells what follows a line",
    "老师：谁来回答？小明举起手。老师：你说。",
    ["老师:woman", "老师:woman"],
    2,
  ],
  ["is a play", play, ["沈孤鸿:man", "阿菱:woman", undefined, "沈孤鸿:man"], 2],
])("a script that %s", (_, script, speakers, count) => {
  expect(readScreenplay(script).shots).toHaveLength(count);
  const spoken = readScript(script).beats.filter(({ line }) => line);
  const names = spoken.map(({ roles: [who] }) => who && `${who.name}:${who.age}`);
  expect(names).toEqual(speakers);
});

beforeAll(openTestEyes);

test("whoever speaks in a car sits there beside the other", () => {
  const script = "教练车上，女学员很紧张。教练说：“踩刹车！”女学员说：“哪个？”";
  const { beats, whole } = readFilm(script);
  const pictureOf = createCast({ seed: 1, script }, whole);
  const seen = beats.map((beat) => pictureOf(beat).subject as Figure);
  expect(seen.map(({ speaker }) => speaker)).toEqual([undefined, 1, 0]);
  expect(
    new Set(
      seen.map((subject) =>
        peopleOn(subject)
          .map(({ seed }) => seed)
          .join(),
      ),
    ).size,
  ).toBe(1);
});

test("whoever is told of together stands together, and keeps their place", async () => {
  const script = "医生在病房里工作，护士给她递上一杯水。医生笑了。";
  const { takes } = await follow(script);
  const seen = takes().map(({ brief }) => brief);
  const beside = seen.map(({ subject }) =>
    subject.kind === "person" ? subject.beside?.map(({ age }) => age) : undefined,
  );
  expect(beside).toContainEqual(["woman"]);
  for (const { setting } of seen) expect(setting).toBe(seen[0]?.setting);
});

const follow = (script: string, film: Partial<Film> = {}) =>
  produce({ text: "", seed: 5, width: 96, height: 128, seconds: 10, script, ...film });

const peopleIn = (takes: readonly Take[]) =>
  takes.flatMap(({ brief: { subject } }) => (subject.kind === "person" ? subject.person : []));

test("goods keep their colour, and offers can be read to the end", async () => {
  const { takes, captions } = await follow(
    "镜头1：新款小白鞋在转台上。镜头2：小白鞋在桌上。\n字幕：到手价99元",
  );
  const looks = takes().map(({ brief: { subject, colours } }) =>
    JSON.stringify([subject.kind === "thing" && subject.tint, colours]),
  );
  expect(looks.length).toBeGreaterThan(1);
  expect(new Set(looks).size).toBe(1);
  expect(captions.at(-1)?.ends).toBe(10);
});

test("what two do beside each other is seen at once, and few words fill no long film", () => {
  expect(readFilm("小女孩骑自行车，爸爸在后面扶着她").beats).toHaveLength(1);
  expect(secondsToFill("女生说：“大家好。”")).toBeLessThan(5);
  expect(secondsToFill("女生说：“大家好。”她跑远了。")).toBeGreaterThan(10);
});

test("what people speak of is there all the time", async () => {
  const talk = "客人吃早饭，对老板娘说，你这蜂蜜是假的吧。老板娘说，你尝一口。客人尝了一口，笑了。";
  const { takes } = await follow(talk);
  for (const { brief } of takes()) expect(JSON.stringify(brief.subject)).toContain("🍯");
});

test("a bowl that stands in a yard is seen there", async () => {
  const { takes } = await follow("清晨的小院子，太阳慢慢照进来，桌上一碗米线");
  const seen = takes().map(({ brief: { subject, setting } }) => `${subject.kind} ${setting}`);
  expect(new Set(seen)).toEqual(new Set(["thing garden"]));
});

test("what is held stays in hands, and a room keeps its colours", async () => {
  const { takes } = await follow("卧室里，女孩提着灯笼走来。男孩走来。女孩点头。");
  const seen = takes().map(({ brief }) => brief);
  const held = seen.map(({ subject }) => subject.kind === "person" && subject.holds);
  expect(held.at(-1)).toBe("toy 🏮");
  expect(new Set(seen.map(({ colours }) => JSON.stringify(colours))).size).toBe(1);
});

test("what people wear in one film changes nothing in other wishes", () => {
  const drawn = () => JSON.stringify(readWish("海边的少女").words);
  const before = drawn();
  const script = "女孩在海边骑自行车";
  const { beats, whole } = readScript(script);
  beats.map(createCast({ seed: 1, script }, whole));
  expect(drawn()).toBe(before);
});

test("people stay the same through a drama", async () => {
  const silent = drama.replace(/说：“[^”]*”/g, "走来");
  const { takes } = await follow(silent);
  const people = peopleIn(takes());
  expect(people.length).toBeGreaterThan(2);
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

test("whoever is on a photo opens their mouth for their own lines only", async () => {
  const easel = createEasel(2);
  const face = paint(readBrief("女生 衬衫 棚拍 特写", 3), 240, 320).toBuffer("image/png");
  const see = async (who: string) => {
    const script = `${who}说：“啊啊啊啊”`;
    const film = {
      text: "",
      script,
      seed: 5,
      width: 240,
      height: 320,
      seconds: 4,
      pictures: [face],
    };
    const pen = createCanvas(240, 320).getContext("2d");
    pen.drawImage(await loadImage(await easel.draw({ kind: "frame", film, second: 0.6 })), 0, 0);
    return (top: number) => pen.getImageData(110, top, 20, 10).data;
  };
  const [own, told] = await Promise.all([see("女生"), see("旁白")]);
  await easel.close();
  const apart = (top: number) =>
    own(top).reduce((sum, part, at) => sum + Math.abs(part - told(top)[at]!), 0);
  const [mouth, shirt] = [186, 280].map(apart);
  expect(mouth).toBeGreaterThan(10 * shirt!);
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

test("whoever kneels does so before the one who answers, and a couple stays one", async () => {
  const proposal = "男孩单膝跪地，说：“嫁给我吧。”女孩说：“我愿意。”";
  const seenIn = async (script: string) =>
    (await follow(script))
      .takes()
      .map(({ brief }) => peopleOn(brief.subject).map(({ seed }) => seed));
  for (const people of await seenIn(proposal)) expect(people).toHaveLength(2);
  const seen = await seenIn(`${proposal}新郎给新娘戴上戒指，大家鼓掌。`);
  expect(seen.at(-1)?.toSorted()).toEqual(seen.at(-2)?.toSorted());
});

test("a film from one picture to another begins and ends with them", async () => {
  const pictures = [painted("女生 衬衫 城市"), painted("女生 汉服 庭院")];
  const { takes } = await follow("女生换上汉服", { pictures, change: "fade" });
  const worn = peopleIn(takes()).map(({ costume }) => costume);
  expect(worn).toEqual(["shirt", "hanfu"]);
});

test.each([
  ["妈妈说你怎么才回来，女儿低着头说我迷路了。", ["你怎么才回来。", "我迷路了。"]],
  ["【问为什么】（7秒）\n台词：怎么讲都留着，别纠正", ["怎么讲都留着，别纠正"]],
  ["她大喊快跑！两个人冲进雨里。", ["快跑！"]],
  ["老师说他是最聪明的学生。小狗不会说话。", []],
  ["主播拿着口红介绍：姐妹们，它不沾杯！最后镜头给到口红。", ["姐妹们，它不沾杯！"]],
  ["小李抱着文件跑进来：客户签了！老板站起来：太好了。", ["客户签了！", "太好了。"]],
  ["小兔子迷路了。大熊说：别怕。小兔子高兴地跳起来。", ["别怕。"]],
  ["镜头1：妈妈做饭。口播：来一碗酸奶。", ["来一碗酸奶。"]],
  ["【画面】妈妈做饭\n【口播】来一碗酸奶。", ["来一碗酸奶。"]],
  ["旁白：妈妈，生日快乐！", ["妈妈，生日快乐！"]],
  ["龟兔赛跑：兔子跑得飞快，乌龟跟在后面。", ["龟兔赛跑"]],
])("%s is said without quotes too", (script, said) => {
  const { shots } = readScreenplay(script);
  expect(shots.flatMap(({ lines }) => lines.map(({ words }) => words))).toEqual(said);
});

test.each([
  ["小男孩拿着绿色气球，在草地上奔跑", "run"],
  ["小女孩撑着红伞，慢慢走过石板路", "stride"],
])("%s: nothing changes its colour on the way", async (script, play) => {
  const { takes } = await follow(script);
  const shown = takes();
  const [first, last] = [shown[0], shown.at(-1)];
  const tints = [first, last].map(
    (take) => take?.brief.subject.kind === "person" && take.brief.subject.tints,
  );
  expect(tints[0]).toEqual(tints[1]);
  expect(tints[0]).not.toEqual(new Map());
  expect(shown.map(({ act }) => act)).toContainEqual({ play });
});

test.each([
  ["妈妈抱着宝宝看日出，爸爸端来一杯牛奶", ["woman", "man"]],
  ["妈妈包饺子，爸爸擀皮", ["woman", "man"]],
])("%s: whoever was there still is", async (script, ages) => {
  const { takes } = await follow(script);
  const last = takes().at(-1)!.brief.subject;
  expect(peopleOn(last).map(({ age }) => age)).toEqual(ages);
});

test("lines and pictures take their time, however short the film", () => {
  const line = "你这些年到底去了哪里，我找了你整整十年。";
  expect(secondsToTell(`他说：“${line}”她说：“${line}”`)).toBeGreaterThan(5);
  expect(secondsToTell("一只猫在窗边睡觉。")).toBeLessThan(2);
});

test("what is said in quotes stays one line, whatever it tells", () => {
  const [shot] = readScreenplay("奶奶说：“不结也行。没有人问我，睡了没有。”").shots;
  expect(shot?.lines.map(({ words }) => words)).toEqual(["不结也行。没有人问我，睡了没有。"]);
});

test("letters and prices stand over the picture, and nobody says them", async () => {
  const script = "产品：耳机\n卖点：降噪\n价格：199元\n结尾出现文字“今天下单”";
  const { captions, said } = await follow(script);
  expect(captions.map(({ text }) => text)).toEqual(["降噪", "价格：199元", "今天下单"]);
  expect(said).toEqual([]);
});

test("goods on a photo needn't be drawn, but what people do there", () => {
  expect(unplayable("女生戴着这块腕表微笑", true)).toBeUndefined();
  expect(unplayable("女生拿着它吹奏巴松管", true)?.name).toMatch(/^吹奏/);
});

test("whoever tells a story isn't seen, and a minister wears another robe than his emperor", () => {
  const script = "皇帝坐着。旁白：天下大乱。大臣：皇上！皇帝：传旨。";
  const { beats, whole } = readScript(script);
  expect(beats.map(isSpoken)).toEqual([false, true, true]);
  const pictureOf = createCast({ seed: 1, script }, whole);
  const robes = beats.map(pictureOf).map(({ subject }) => {
    return subject.kind === "person" ? String(subject.person.colours.main) : "";
  });
  expect(robes[0]).toBe(robes[2]);
  expect(robes[0]).not.toBe(robes[1]);
});

test.each([
  ["男孩一脚把球踢进球门", "踢进", "小男孩在踢球"],
  ["师傅修好了自行车", "修好自行车", "师傅在修自行车"],
  ["小狗对小女孩说：我们出去玩吧", "小狗说话", undefined],
  ["女孩打开冰箱", "打开冰箱", undefined],
  ["爷爷坐在门口", "坐", undefined],
  ["妹妹吃蛋糕，嘴上全是奶油", "奶油", undefined],
  ["乌篷船从石拱桥下划出来", "从石拱桥下划出来", undefined],
])("%s: what nobody would see happen is refused by its name", (script, name, rest) => {
  const refusal = unplayable(script);
  expect(refusal?.name).toContain(name);
  if (rest) expect(refusal).toMatchObject({ rest });
});

test.each([
  "女生拆开礼物盒",
  "渔船一条接一条开出渔港",
  "黑猫趴在阳台上晒太阳，伸个懒腰，打个哈欠",
  "孩子们跑进教室",
  "服务员在倒咖啡",
  "两个老朋友在公园长椅上聊天，落叶飘下来",
  "奶奶坐在院子里剥豆子，孙子说：奶奶，我饿了。奶奶说：马上开饭。",
])("%s: all of it is seen on one picture", async (script) => {
  expect(unplayable(script)).toBeUndefined();
  const { takes } = await follow(script);
  const seen = takes().map(({ brief }) => [
    brief.setting,
    ...peopleOn(brief.subject).map(({ seed }) => seed),
  ]);
  expect(new Set(seen.map(String)).size).toBe(1);
});

test("a story goes on elsewhere with the same people, and what they say is heard", async () => {
  const story = "老大爷来早餐店吃早饭，老板娘说大爷没事，明天再给。第二天大爷提着青菜来了";
  expect(unplayable(story)).toBeUndefined();
  const { takes, captions, said } = await follow(story, { seconds: 15 });
  expect(said?.map(({ text }) => text).join()).toContain("明天再给");
  expect(captions.map(({ text }) => text)).toContain("第二天");
  const [first, last] = [takes()[0], takes().at(-1)].map((take) => take?.brief.subject as Figure);
  expect(last?.holds).toBe("greens");
  expect(last?.person).toEqual(first?.person);
});

test.each([
  ["小女孩在草地上跳舞，然后弹钢琴", 2],
  ["爷爷修自行车。镜头切到厨房，奶奶在做饭", 2],
  ["猫趴在桌上，这时主人开门回来了", 2],
  ["女儿抱住爸爸，说你终于回来了，爸爸拿出一个布娃娃", 2],
  ["孙女送给爷爷一束花，爷爷高兴得哭了", 2],
  ["妈妈回到家，女儿煮了一碗面给妈妈吃，女儿说：妈妈辛苦了。妈妈抱住了女儿", 3],
])("%s: what can't be seen at once is seen in turn, with the same people", (script, count) => {
  expect(unplayable(script)).toBeUndefined();
  const { beats, whole } = readFilm(script);
  expect(new Set(beats.map(({ scene }) => scene)).size).toBe(count);
  const pictureOf = createCast({ seed: 1, script }, whole);
  const seen = beats.flatMap((beat) => peopleOn(pictureOf(beat).subject));
  const looks = new Set(seen.map(({ seed, colours }) => `${seed} ${colours.main}`));
  expect(looks.size).toBe(new Set(seen.map(({ age }) => age)).size);
});
