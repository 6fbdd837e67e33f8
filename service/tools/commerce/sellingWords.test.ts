import { staged } from "./directions";
import { givenName, nameIn } from "./goodsNames";
import { mannerOf } from "./manners";
import { productIn } from "./productName";
import { leastSeconds, readScreenplay, scriptIn, sell } from "./screenplay";

test.each([
  ["保温杯 2.png", "保温杯"],
  ["headphones.jpg", "耳机"],
  ["Nuvora.png", "Nuvora"],
  ["棉衣.jpg.jpg", "棉衣"],
  ["outwear-3.jpg", undefined],
  ["IMG_2034.jpg", undefined],
  ["a8f3c2.webp", undefined],
  ["mmexport1690.jpg", undefined],
  ["AI绘图-20261230-223412 (1).jpg", undefined],
  ["拿铁 (1).jpg", "拿铁"],
  ["（新款）保温杯.jpg", "保温杯"],
])("a product on %s is called %s", (fileName, name) => {
  expect(givenName(fileName)).toBe(name);
});

test.each([
  ["双铃超响，夜里能看清时间", "闹钟.jpg", "闹钟"],
  ["青苹果脆甜", "苹果.jpg", "苹果"],
  ["雪纺连衣裙，收腰显瘦", "衣服.jpg", "雪纺连衣裙"],
  ["沙瓤番茄酸甜", "新品.jpg", "沙瓤番茄"],
  ["Loud, and glows at night", "闹钟.jpg", "Alarm clock"],
])("%s on %s sells %s", async (text, fileName, name) => {
  expect(await nameIn(text, fileName)).toBe(name);
});

test("a film sells in the language of the shop, by the name of the product", () => {
  const said = (text: string, called?: string) =>
    sell(text, { manner: mannerOf(4), seconds: 10, seed: 3, called })
      .map((scene) => scene.said)
      .join(" ");
  expect(said("商品名称\n-马克杯\n核心卖点\n主卖点：倒热水不烫手")).toMatch(/马克杯.*倒热水不烫手/);
  expect(said("早上装热水，晚上还烫口", "保温杯")).toMatch(/这款保温杯|保温杯到底/);
  expect(said("黄彩椒 脆甜 可以生吃")).toContain("黄彩椒，脆甜，可以生吃");
  const english = said("Wireless headphones\nQuiet on the subway");
  expect(english).toMatch(/Wireless headphones.*Quiet on the subway/);
  expect(english).not.toMatch(/\p{Script=Han}/u);
});

test.each([
  ["北欧草莓酸奶，1000克大桶装", "草莓酸奶"],
  ["我们家的手工辣椒酱，无添加", "辣椒酱"],
  ["秋冬必备的羊毛围巾，不扎脖子", "羊毛围巾"],
  ["早上装热水，晚上还烫口", undefined],
  ["千万别买了，我已经回购三次", undefined],
  ["Creamy oat drink. Great in coffee.", "Creamy oat drink"],
  ["Love your skin again", undefined],
  ["鲜榨橙汁，一瓶四颗鲜橙", "橙汁"],
  ["搭配牛仔裤的白衬衫", "衬衫"],
  ["孕妇能用的洗发水", "洗发水"],
  ["黄彩椒，可以生吃，做沙拉特别好", "彩椒"],
])("%s names its product only where that is sure", (text, name) => {
  expect(productIn(text)).toBe(name);
});

test("all that a shop writes is said, once, and nothing fits that takes longer", () => {
  const text =
    "牛肉酱，三小时慢火熬制。拌面拌饭都香。两瓶29.9元包邮。开盖后冷藏可放三十天。老人孩子都能吃";
  const scenes = sell(text, { manner: mannerOf(4), seconds: 8, seed: 1 });
  const said = scenes.map((scene) => scene.said).join();
  for (const part of text.split(/[，。]/)) expect(said.split(part)).toHaveLength(2);
  expect(leastSeconds(scenes)).toBeGreaterThan(6);
});

test("the shortest film names what it sells", () => {
  const text =
    "商品名称：保温杯\n卖点：出门带着它，走到哪里都喝得上水；少买几瓶水，一个月就省出来了";
  const [first] = sell(text, { manner: mannerOf(4), seconds: 4, seed: 1 });
  expect(first?.said).toMatch(/^保温杯，出门/);
});

test.each([
  ["自家果园的青苹果，又脆又甜，现摘现发", "旁白：“自家果园的青苹果，又脆又甜，现摘现发”"],
  ["送女朋友，孕妇也能吃", "旁白：“送女朋友，孕妇也能吃”"],
  ["镜头推近苹果。又脆又甜，现摘现发。", "镜头推近苹果。\n旁白：“又脆又甜，现摘现发。”\n"],
  ["一个小伙子在果园里摘苹果", "一个小伙子在果园里摘苹果"],
  ["老板娘说：快来买！", "老板娘说：快来买！"],
  ["妈妈拿着苹果笑，又脆又甜", "妈妈拿着苹果笑。\n旁白：“又脆又甜”\n"],
  ["土茄子，旁边放一碗米饭", "\n旁白：“土茄子”\n旁边放一碗米饭"],
])("of %s only what happens is played", (text, script) => {
  expect(scriptIn(text)).toBe(script);
});

test.each([
  ["沙瓤番茄。穿围裙的大姐来讲，在菜地里", "菜地，穿围裙的大姐说：“沙瓤番茄”"],
  ["香蕉软糯香甜，背景音乐欢快一点", "背景音乐欢快一点。\n旁白：“香蕉软糯香甜”"],
  ["中长款棉衣，妈妈穿的，带帽子", "中长款棉衣，妈妈穿的，带帽子"],
  ["卖点：55英寸大屏，开机无广告", "卖点：55英寸大屏，开机无广告"],
  ["出差用的水壶，机场也能灌水，阿姨们都说好", "出差用的水壶，机场也能灌水，阿姨们都说好"],
])("in %s it is told how to sell, or what is said", (text, script) => {
  expect(staged(text)).toBe(script);
});

test("what a film can't follow is refused by name, and not read aloud", () => {
  expect(() => staged("青苹果脆甜，语速慢一点，有激情")).toThrow("「语速慢一点」「有激情」");
});

test("directions of a script are not read aloud", async () => {
  const script = "镜头1：厨房\n口播：早餐来一碗。\n小美：真浓！\n字幕：59元包邮";
  const { scenes, speakers } = await readScreenplay(script, { draw: fail });
  expect(scenes.flatMap(({ said }) => said || [])).toEqual(["早餐来一碗。", "真浓！"]);
  expect([speakers, scenes.at(-1)?.title]).toEqual([["小美"], "59元包邮"]);
});

const fail = () => Promise.reject(new Error("short texts are read at once"));
