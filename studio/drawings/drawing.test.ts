import { createCanvas, loadImage } from "@napi-rs/canvas";
import { createEasel } from "../easel";
import { type Brief, readBrief } from "../picture/brief";
import { titleOf } from "../picture/writing";
import { canArrange, type Drawing } from "./drawing";
import { type LookName, looks } from "./looks";

const easel = createEasel(3);
afterAll(() => easel.close());

const wish = { text: "女孩", seed: 2, width: 60, height: 80 };
const draw = async (drawing: Partial<Drawing>) => {
  const file = await easel.draw({ kind: "drawing", ...wish, look: "clear", ...drawing });
  return file.toString("base64");
};

test("each style gives a picture of its own", async () => {
  const isLook = (name: string): name is LookName => name in looks;
  const names = Object.keys(looks).filter(isLook);
  const pictures = await Promise.all(names.map((look) => draw({ look })));
  expect(new Set(pictures).size).toBe(names.length);
});

test("each use of a photo changes the drawing, whatever its shape", async () => {
  const uses = [
    [90, 120],
    [12000, 2],
    [1, 1],
  ].flatMap(([width = 1, height = 1]) => {
    const pen = createCanvas(width, height).getContext("2d");
    pen.fillStyle = "#20c060";
    pen.fillRect(0, 0, width, height);
    const photo = pen.canvas.toBuffer("image/png");
    return ([0, 1, 2] as const).map((mode) => ({ reference: { photo, mode } }));
  });
  const [plain, ...drawings] = await Promise.all([draw({}), ...uses.map(draw)]);
  expect(drawings).not.toContain(plain);
});

test("a drawing to colour in has black lines on white, and words in the same ink", async () => {
  const text = "涂色画，一只橘猫坐在红色的沙发上，写“早安”";
  const job = { kind: "drawing", look: "clear", text, seed: 1, width: 180, height: 240 } as const;
  const picture = await loadImage(await easel.draw(job));
  const pen = createCanvas(picture.width, picture.height).getContext("2d");
  pen.drawImage(picture, 0, 0);
  const { data } = pen.getImageData(0, 0, picture.width, picture.height);
  const dots = Array.from({ length: data.length / 4 }, (_, dot) =>
    data.subarray(dot * 4, dot * 4 + 3),
  );
  const share = (isSo: (dot: Uint8ClampedArray) => boolean) =>
    dots.filter(isSo).length / dots.length;
  expect(share((dot) => Math.max(...dot) - Math.min(...dot) > 24)).toBe(0);
  expect(share(([red = 0]) => red > 225)).toBeGreaterThan(0.6);
  expect(share(([red = 255]) => red < 60)).toBeGreaterThan(0.02);
});

test.each([
  ["一座高塔，上面写“早安”，中间写“晚安”", "晚安"],
  ["一只小狗，写上“生日快乐🎂”", "🎂"],
])("“%s” is refused, because there is no room or no sign for “%s”", (text, name) => {
  expect(() => canArrange({ ...wish, text, look: "clear" })).toThrow(`「${name}」`);
});

test("people like on a photograph are drawn only after one", () => {
  expect(() => canArrange({ ...wish, look: "photo" })).toThrow("选一张照片");
  expect(canArrange({ ...wish, text: "一杯咖啡", look: "photo" })).toBe(true);
  expect(() => canArrange({ ...wish, text: "一盘饺子，像照片一样", look: "clear" })).toThrow(
    "去掉「像照片一样」",
  );
});

test.each([
  ["橘猫叼着绳子救出一只小狗，人们惊叹", { kind: "animal", animal: "tabby", friends: ["dog"] }],
  ["清晨的咖啡店里，一只橘猫在打瞌睡，窗外下雨", { kind: "animal", animal: "tabby" }],
  ["海边回头微笑的少女", { kind: "person" }],
  ["戴耳机的男生坐在地铁里看书", { person: { headwear: "headphones" }, holds: "book" }],
  ["外婆的手工小笼包", { kind: "thing", thing: "buns" }],
  ["一杯草莓奶昔，粉色背景", { kind: "thing", thing: "toy 🧋" }],
  ["新品海报，一瓶气泡水立在碎冰上，柠檬环绕", { kind: "thing", thing: "beerBottle" }],
  ["儿童绘本：小熊种下一颗种子", { kind: "animal", animal: "bear" }],
  ["青绿山水长卷的一角", { kind: "view" }],
  ["秋天的森林小路，阳光洒下来", { kind: "view" }],
  ["一辆帅气的红色自行车", { thing: "toy 🚲", tint: expect.anything() }],
  ["写着“妈妈我爱你”的一面墙", { kind: "view" }],
  ["女生卧室，粉色少女风", { kind: "room", room: "bedroom" }],
  ["男士手表，黑色表盘", { kind: "thing", thing: "toy ⌚" }],
  ["一个人站在山顶看日出", { kind: "person" }],
  ["爸爸背着女儿在公园散步", { person: { age: "man" }, baby: { age: "girl" } }],
  ["一家三口在海边", { beside: [{ age: "man" }, { age: "girl" }] }],
  ["一家咖啡店的午后", { kind: "room" }],
  ["三个大妈跳广场舞", { beside: [{ age: "grandmother" }, { age: "grandmother" }] }],
  ["医生给小男孩听诊", { person: { age: "woman" }, beside: [{ age: "boy" }], holds: "toy 🩺" }],
  ["猫在窗台上睡觉", { kind: "animal", lies: true, sleeps: true }],
  ["奶奶织毛衣，旁边睡着一只猫", { holds: "knitting", dozes: true }],
  ["奶奶坐在藤椅上，脚边趴着一只猫", { pose: "sit", pet: "cat" }],
  ["胖橘猫晒太阳", { kind: "animal", animal: "tabby" }],
  ["熊猫吃竹子", { kind: "animal", beside: ["bamboo"], holds: "mouth" }],
  ["古代书生在竹林里弹琴", { pose: "pluck", holds: "zither" }],
  ["一筐苹果，旁边切开一个", { others: ["half toy 🍎"] }],
  ["土鸡蛋，一篮子", { thing: "toy 🥚 in basket" }],
  ["妈妈切开一个苹果", { kind: "person" }],
  ["一盘家常菜", { kind: "thing", thing: expect.stringMatching(/^cooked/) }],
  ["一辆红色跑车", { kind: "thing", thing: "racer" }],
  ["一只母鸡带着两只小鸡", { thing: "beast 🐔", others: Array(2).fill("beast young 🐔") }],
  ["三个包子", { thing: "bun", others: ["bun", "bun"] }],
  ["女孩拿着一朵红色的玫瑰", { holds: "rose" }],
  [
    "我爸和我妈在散步",
    { person: { age: "man", years: 55 }, beside: [{ age: "woman", years: 55 }] },
  ],
  [
    "妈妈生气了，儿子哭了",
    { person: { feels: { tears: true } }, beside: [{ feels: { frown: 1 } }] },
  ],
  [
    "穿格子衬衫的爸爸和穿碎花裙的妈妈",
    { person: { colours: { weave: "checks" } }, beside: [{ colours: { weave: "flowers" } }] },
  ],
  ["我和表妹站在店里欢迎客人", { person: { age: "woman" }, beside: [{ age: "woman" }] }],
])("“%s” is about what a reader would say", (prompt, subject) => {
  expect(readBrief(prompt, 1).subject).toMatchObject(subject);
});

test.each<[string, Partial<Brief>]>([
  ["夜晚，书店门口的流浪猫", { setting: "shopfront", sign: "书店" }],
  ["一对新人在教堂门口拍照", { setting: "meadow", land: ["church"] }],
  ["下雪天，奶奶在包饺子", { room: "kitchen", mood: "snow", weather: undefined }],
  ["火车窗外是大海，女孩托着腮", { room: "carriage" }],
  ["古代集市，商贩叫卖", { setting: "alley" }],
  ["一碗冒着热气的牛肉面", { setting: "table", weather: "steam" }],
])("“%s” plays where a reader would say", (prompt, place) => {
  expect(readBrief(prompt, 1)).toMatchObject(place);
});

test.each([
  ["左上角大标题“冰一夏”，右下角写“第二件半价”", "冰一夏"],
  ["竖排题字：万里赴戎机，关山度若飞。国风厚涂", "万里赴戎机，关山度若飞"],
])("“%s” asks for writing", (prompt, title) => {
  expect(titleOf(prompt, 1)).toEqual({ title, isAsked: true });
});
