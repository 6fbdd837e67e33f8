import { createCanvas, loadImage } from "@napi-rs/canvas";
import { createEasel } from "./easel";
import { readBrief } from "./picture/brief";

const easel = createEasel(4);
afterAll(() => easel.close());

const size = { width: 72, height: 96 };

/** How many shades a picture has. */
async function shadesOf(file: Buffer) {
  const picture = await loadImage(file);
  const pen = createCanvas(picture.width, picture.height).getContext("2d");
  pen.drawImage(picture, 0, 0);
  const { data } = pen.getImageData(0, 0, picture.width, picture.height);
  const shades = new Set<number>();
  for (let at = 0; at < data.length; at += 4)
    shades.add(((data[at]! >> 4) << 8) | ((data[at + 1]! >> 4) << 4) | (data[at + 2]! >> 4));
  return shades.size;
}

const words = `汉服美女全身 仙女云海 将军铠甲全身 旗袍奶奶 婚礼情侣 苗族姑娘 女医生 西装爷爷 健身男增肌 大衣街头全身 卫衣少年跳舞
  毛衣母女 花裙小女孩 T恤男孩 大衣服装单品 猫咪 狗狗 兔子 熊猫 狐狸 小熊 口红 香水 精华 面霜 手机 耳机 手表 包包 运动鞋 奶茶 咖啡
  茶 拉面 包子 蛋糕 樱桃 西瓜 礼盒 房车 沙发 果汁 麦克风 唱片 钢琴 地球仪 电脑 卧室 厨房 书房 咖啡馆 客厅 雪地风景 城市夜景
  藏族姑娘 蒙古族小伙 傣族姑娘全身 彝族奶奶 维吾尔姑娘 斗篷仙女鹿角 女将军头盔背影 小虎唐装 金毛和橘猫 小狮子皇冠披风 暹罗猫墨镜 小芽 蘑菇 云朵精灵
  小星星 水滴 小龙 雪人 机器人 仙人掌 汤圆 小火苗 草莓精灵 桃子 橙汁 台灯 冰箱贴 水晶桃子 小鸡 企鹅 红墙 银杏 沙漠 荷塘 梯田 花海 落地窗 星河 海底 灯会 梅花 林间`;

test("every subject that words can name is drawn", async () => {
  const shades = await Promise.all(
    words.split(/\s+/).map(async (text) => {
      const picture = await easel.draw({ kind: "picture", text, seed: 3, ...size });
      return [text, await shadesOf(picture)] as const;
    }),
  );
  expect(shades.filter(([, count]) => count < 60)).toEqual([]);
});

test("the same words and seed give the same picture, another seed another one", async () => {
  const draw = (seed: number) => easel.draw({ kind: "picture", text: "猫咪草原", seed, ...size });
  const [first, again, other] = await Promise.all([draw(7), draw(7), draw(8)]);
  expect(first.equals(again)).toBe(true);
  expect(first.equals(other)).toBe(false);
});

test("a film has pictures and sound", async () => {
  const film = await easel.draw({
    kind: "film",
    text: "跳舞女孩舞台",
    seed: 1,
    seconds: 0.5,
    dance: "sway",
    width: 96,
    height: 160,
  });
  const boxes = film.toString("latin1");
  expect(boxes.slice(4, 8)).toBe("ftyp");
  expect(boxes).toContain("vide");
  expect(boxes).toContain("soun");
});

test("what cannot be drawn fails alone", async () => {
  const broken = easel.draw({
    kind: "train",
    photo: Buffer.from("no picture"),
    isWoman: false,
    strength: 1,
  });
  await expect(broken).rejects.toThrow();
  const next = easel.draw({ kind: "picture", text: "猫", seed: 1, ...size });
  await expect(next).resolves.toBeInstanceOf(Buffer);
});

test("nobody waits for an easel that was closed", async () => {
  const other = createEasel(1);
  const draw = () => other.draw({ kind: "picture", text: "猫", seed: 1, ...size });
  const orders = Promise.allSettled([draw(), draw()]);
  await other.close();
  expect((await orders).map(({ status }) => status)).toEqual(["rejected", "rejected"]);
});

test.each([
  [
    "汉服少女在竹林",
    { setting: "forest", subject: { kind: "person", person: { costume: "hanfu" } } },
  ],
  ["主播介绍口红", { subject: { kind: "person", holds: "lipstick" } }],
  ["熊猫", { subject: { kind: "animal", animal: "panda" } }],
  ["女孩抱着白猫", { subject: { pet: "cat", hugs: true, coats: [expect.any(Array)] } }],
  ["女孩抱着花，旁边一只狗", { subject: { pet: "dog", hugs: false } }],
  ["香水新品", { setting: "studio", subject: { kind: "thing", thing: "perfume" } }],
  [
    "婚礼情侣",
    { subject: { person: { age: "woman" }, beside: [{ age: "man", costume: "suit" }] } },
  ],
])("%s names its subject, clothes and place", (text, brief) => {
  expect(readBrief(text, 2)).toMatchObject(brief);
});

test("who ordered a picture does not wait for the covers", async () => {
  const done: string[] = [];
  const paint = (name: string, isOfCatalog: boolean) =>
    easel
      .draw({ kind: "picture", text: name, seed: 1, width: 60, height: 80 }, isOfCatalog)
      .then(() => done.push(name));
  // To start a thread takes longer than all covers, so each has something to do before.
  await Promise.all([..."猫狗熊"].map((name) => paint(name, true)).concat(paint("马", false)));
  done.length = 0;
  const covers = Array.from({ length: 12 }, (_, at) => paint(`仙女 ${at}`, true));
  await Promise.all([...covers, paint("仙女", false)]);
  expect(done.indexOf("仙女")).toBeLessThan(6);
});

const stage = { kind: "film", text: "舞台", seed: 1 } as const;

test("who ordered a picture does not wait for all films", async () => {
  const alone = createEasel(1);
  const film = { ...stage, seconds: 0.5, width: 96, height: 160 };
  const told = jest.fn();
  const films = Promise.allSettled([alone.draw(film), alone.draw(film, false, told)]);
  await alone.draw({ kind: "picture", text: "猫", seed: 1, ...size });
  expect(told).not.toHaveBeenCalled();
  await alone.close();
  await films;
});

test("nobody waits for a price until the proofs of others are drawn", async () => {
  const alone = createEasel(1);
  const film = { ...stage, seconds: 8, width: 720, height: 1280 };
  const done: string[] = [];
  const told = (name: string) => () => done.push(name);
  await Promise.all([
    ...[1, 2, 3].map((seed) =>
      alone.draw({ kind: "strip", of: { ...film, seed } }).then(told("proof")),
    ),
    alone.draw({ kind: "frame", film: { ...film, ...size }, second: 0 }).then(told("price")),
  ]);
  expect(done.at(-1)).toBe("proof");
  await alone.close();
});

test("an ordered film comes before samples, and of those the last one", async () => {
  const alone = createEasel(1);
  const done: string[] = [];
  const size = { width: 96, height: 160 };
  const shoot = (name: string, isOfCatalog = true) =>
    alone
      .draw({ kind: "film", text: "舞台", seed: 1, seconds: 0.2, ...size }, isOfCatalog)
      .then(() => done.push(name));
  await Promise.all([shoot("begun"), shoot("left"), shoot("shown"), shoot("ordered", false)]);
  expect(done).toEqual(["begun", "ordered", "shown", "left"]);
  await alone.close();
});

test("while a film is made, covers and pictures are drawn", async () => {
  const two = createEasel(2);
  const draw = (isOfCatalog: boolean) =>
    two.draw({ kind: "picture", text: "猫", seed: 1, ...size }, isOfCatalog);
  // A busy machine may take longer to start a thread than to make a film.
  await Promise.all([draw(true), draw(false)]);
  const film = two.draw({
    kind: "film",
    text: "舞台",
    seed: 1,
    seconds: 8,
    width: 192,
    height: 320,
  });
  const done: string[] = [];
  const told = (name: string) => () => done.push(name);
  await Promise.all([
    film.then(told("film")),
    draw(true).then(told("cover")),
    draw(false).then(told("picture")),
  ]);
  expect(done.at(-1)).toBe("film");
  await two.close();
});
