import { onlyRepeats } from "./added";
import { readBook } from "./book";
import { toldPart } from "./instructions";
import { readRequest, readWish } from "./wish";
import { writeFrom } from "./write";

const book = readBook(`
For whoever reads this.

== 轻词
- 今天

== 坏消息
# 走了、去世
# 猫、狗＋丢了
- 坏消息

== 看心情
- 回应

== 归类
# 坏了、漏水
- 问题

== 请补充
- 还不会写“{没讲到}”。

== 格式
# 报告
- 【{题目}】

做完的
1. {要点：其他？}

坏了的
1. {要点：问题？}
# 诗
- {诗}
～ 再见。
# 猫、狗
- {原话}
{回应}
# 猫、狗＋走了
- {原话}

== 诗
# 月亮
- 月亮很圆。
# 山
- 山很高。

== 回应
# 猫
- 喵。
# 狗
- 汪。
`);
const write = (text: string, room = 0) => writeFrom(book, readWish(text), { seed: 1, room });

test.each([
  ["what fits most of a wish", "猫在睡觉", "猫在睡觉。\n喵。"],
  ["nothing cheerful to bad news", "猫今天走了", "猫今天走了。"],
  [
    "each clause where it belongs, and no heading alone",
    "报告，擦了窗，扫了地",
    "【报告】\n\n做完的\n1. 擦了窗\n2. 扫了地",
  ],
  [
    "every clause",
    "报告，水管漏水，扫了地",
    "【报告】\n\n做完的\n1. 扫了地\n\n坏了的\n1. 水管漏水",
  ],
  ["what users put in braces", "狗在叫{回应}", "狗在叫{回应}。\n汪。"],
])("writes %s", (_, wish, text) => {
  expect(write(wish)).toBe(text);
});

test("where a cat is lost, nothing is said that fits any cat", () => {
  expect(() => write("猫今天丢了")).toThrow("还不会写");
});

test("a heading of one sign is about the wish, and not about how much was told", () => {
  const book = readBook("== 格式\n# 猫\n- {原话}\n# 猫＋说\n- 猫说了什么？");
  const wish = readWish("猫在睡觉", "有细节 说得少");
  expect(writeFrom(book, wish, { seed: 1, room: 0 })).toBe("猫在睡觉。");
});

test("a place can be filled for one kind of clause", () => {
  const book = readBook(
    "== 归类\n# 想当\n- 愿望\n== 格式\n- {原话}{问题：愿望}\n== 问题\n# 厨师\n- 咸不咸？\n# 司机\n- 稳不稳？",
  );
  const ask = (text: string) => writeFrom(book, readWish(text), { seed: 1, room: 0 });
  expect(ask("做了十年厨师，想当司机")).toBe("做了十年厨师，想当司机。稳不稳？");
  expect(ask("做了十年厨师")).toBe("做了十年厨师。咸不咸？");
});

test("who never does a thing isn't told about it", () => {
  const book = readBook("== 格式\n# 迟到\n- 下次早点。\n# 老张\n- {原话}");
  const tell = (text: string) => writeFrom(book, readWish(text), { seed: 1, room: 0 });
  expect(tell("老张从不迟到")).toBe("老张从不迟到。");
  expect(tell("迟到了")).toBe("下次早点。");
});

test.each([
  ["养了十二年的猫，昨天没了", "慢慢说。"],
  ["爷爷说没就没了", "慢慢说。"],
  ["妈妈包的饺子，卖光就没了", "趁热。"],
  ["包子五块钱三个，过了今天就没了", "趁热。"],
])("only who lives can be lost: %s", (wish, text) => {
  const book = readBook(
    "== 格式\n# 不在了、没了\n- 慢慢说。\n# 都可以\n- {尾}\n== 尾\n# 〈吃的〉\n- 趁热。",
  );
  expect(writeFrom(book, readWish(wish), { seed: 1, room: 0 })).toBe(text);
});

test.each([
  ["养了五年的猫，昨晚死了", "慢慢说。"],
  ["猫累死了", "真好玩。"],
])("only who has died is mourned: %s", (wish, text) => {
  const book = readBook("== 格式\n# 猫＋去世\n- 慢慢说。\n# 猫－去世\n- 真好玩。");
  expect(writeFrom(book, readWish(wish), { seed: 1, room: 0 })).toBe(text);
});

test("a line that may be left out is there where there is room", () => {
  expect(write("月亮的诗")).toBe("月亮很圆。");
  expect(write("月亮的诗", 1)).toBe("月亮很圆。\n再见。");
});

test("no recipe leaves out what there is to eat", () => {
  const recipes = readBook(
    "== 要讲到\n- 吃的\n== 请补充\n- 还不会做“{没讲到}”。\n== 格式\n# 番茄\n- 番茄切块。\n# 鸡蛋、火腿\n- 打匀。",
  );
  const tell = (wish: string) => () => writeFrom(recipes, readWish(wish), { seed: 1, room: 0 });
  expect(tell("老公要吃番茄，不吃鸡蛋")).not.toThrow();
  expect(tell("番茄和白菜")).toThrow("还不会做“白菜”");
});

test("what no heading speaks of is refused", () => {
  expect(() => write("火车")).toThrow("还不会写“火车”");
});

const remarks = (fitting: string) =>
  readBook(`
== 要贴切
${fitting}

== 请补充
- 还不会写“{没讲到}”。

== 格式
- {原话}
{感想}
{感想？}

== 感想
# 爷爷
- 爷爷的手很巧。
# 收音机
- 先听见的是沙沙声。
# 都可以
- 这一天值得记下来。
`);

test.each([
  ["爷爷在院子里拆洗旧风扇", false],
  ["爷爷修收音机", true],
  // What only belongs to it may stay unsaid.
  ["爷爷的收音机，外壳裂了，旋钮掉了", true],
  ["风扇坏了", false],
])("%s is sold only if the remarks are about it", (wish, isSold) => {
  const tell = (fitting: string) => () =>
    writeFrom(remarks(fitting), readWish(wish), { seed: 1, room: 0 });
  expect(tell("")).not.toThrow();
  if (isSold) expect(tell("- 是")).not.toThrow();
  else expect(tell("- 是")).toThrow("风扇");
});

test("where only the remarks have to fit, it is no matter what they are about", () => {
  const tell = (wish: string) => () =>
    writeFrom(remarks("- 接话"), readWish(wish), { seed: 1, room: 0 });
  expect(tell("风扇修好了，爷爷擦了擦手")).not.toThrow();
  expect(tell("风扇坏了")).toThrow("风扇");
});

test("where all of the wish has to be asked for, a part of it isn't enough", () => {
  const tell = (fitting: string) => () =>
    writeFrom(remarks(fitting), readWish("爷爷修风扇"), { seed: 1, room: 0 });
  expect(tell("- 是")).not.toThrow();
  expect(tell("- 全")).toThrow("风扇");
});

test("a turn within a clause begins a point of its own", () => {
  const book = readBook(
    "== 转折\n- 但是\n== 去掉\n- 但是\n== 归类\n# 但是\n- 要改\n== 格式\n- 好：{要点：其他}\n改：{要点：要改}",
  );
  const { matter } = readRequest("老张手快但是爱迟到", book);
  expect(writeFrom(book, readWish(matter), { seed: 1, room: 0 })).toBe("好：老张手快\n改：爱迟到");
});

/** Titles that quote their user whole, with remarks on grandparents, noodles and wedding dresses. */
const titles = (fitting: string) =>
  readBook(`
== 轻词
- 想要、名字

== 要贴切
- ${fitting}

== 格式
- {题目}，{尾}

== 尾
# 奶奶
- 看看奶奶。
# 米线
- 趁热。
# 霸气
- 让开。
`);

test.each([
  ["给奶奶补拍婚纱照", false, "who is in it says nothing of what happens"],
  ["学校后门的米线", true, "the last word of a name is what it is about"],
  ["米线店的奶奶的手机", false, "and no other"],
  ["我开店的，想要霸气的名字", true, "the clause that asks decides"],
  ["我卖米线的，怎么磨刀", false, "and not what it is asked about"],
])("%s: sold %s, as %s", (wish, isSold) => {
  const tell = () => writeFrom(titles("是"), readWish(wish), { seed: 1, room: 0 });
  if (isSold) expect(tell).not.toThrow();
  else expect(tell).toThrow("请再写");
});

test("the next heading is tried where the best one misses the point", () => {
  const wish = readWish("奶奶的米线店", "");
  const book = readBook(
    "== 要贴切\n- 是\n== 格式\n- {尾}\n== 尾\n# 奶奶\n- 看看奶奶。\n# 米线店\n- 趁热。",
  );
  expect(writeFrom(book, wish, { seed: 1, room: 0 })).toBe("趁热。");
});

test("versions say other things of the same, or there is only one", () => {
  const book = readBook(
    "== 格式\n- {诗}\n{尾}\n== 诗\n# 火车\n- 汽笛响了，灯往后退。\n- 窗外的田野一格一格地过。\n# 月亮\n- 月亮照着井。\n== 尾\n- 晚安。\n- 再见。",
  );
  const versionsOf = (text: string) =>
    new Set([0, 1, 2, 3].map((seed) => writeFrom(book, readWish(text), { seed, room: 0 })));
  const [one = "", other = "", ...more] = versionsOf("月亮下的火车");
  expect([one, other].map((text) => text.split("\n")[0]).sort()).toEqual([
    "汽笛响了，灯往后退。",
    "窗外的田野一格一格地过。",
  ]);
  expect(more).toEqual([]);
  expect(versionsOf("月亮").size).toBe(1);
});

test.each([
  ["我开花店的，今天到了百合", "今天到了百合。"],
  ["34岁开货车的，腰疼", "腰疼。"],
  ["我自己种的，十块钱三斤", "我自己种的，十块钱三斤。"],
])("who only says who they are isn't quoted: %s", (wish, text) => {
  const book = readBook("== 格式\n- {原话}");
  expect(writeFrom(book, readWish(wish), { seed: 1, room: 0 })).toBe(text);
});

test("a word belongs to the heading that lists few others", () => {
  const book = readBook(
    "== 格式\n# 收银员\n- {表}\n== 表\n# 店员、导购、收银员\n- 销量\n# 收银员、收款员\n- 账款",
  );
  const tell = (seed: number) => writeFrom(book, readWish("收银员"), { seed, room: 0 });
  expect([1, 2, 3, 4, 5, 6].map(tell)).toEqual(Array(6).fill("账款"));
});

test("a heading can name a kind, and a word of its own counts more", () => {
  const book = readBook(
    "== 格式\n# 〈吃的〉\n- {词}，香。\n# 米线\n- 烫。\n# 〈钱〉\n- {词}，值。",
  );
  const tell = (text: string) => writeFrom(book, readWish(text), { seed: 1, room: 0 });
  expect([tell("西瓜"), tell("米线"), tell("一斤22")]).toEqual([
    "西瓜，香。",
    "烫。",
    "一斤22，值。",
  ]);
});

test("nobody says 他 of a woman, unless somebody else is meant", () => {
  const book = readBook("== 格式\n- {劝}\n== 劝\n# 生气\n- 哄他。\n# 都可以\n- 听对方说完。");
  const tell = (text: string) => writeFrom(book, readWish(text), { seed: 1, room: 0 });
  expect([tell("老公生气"), tell("老婆生气")]).toEqual(["哄他。", "听对方说完。"]);
});

const letters = readBook("== 文体\n- 朋友圈\n== 场合\n- 申请、感谢信\n== 格式\n- {原话}");
test.each([
  ["给民宿拍个宣传视频", "民宿"],
  ["我开花店的，拍一个母亲节怎么选花的视频", "我开花店的，母亲节怎么选花"],
  ["给公众号写一篇关于冬天养生的文章", "冬天养生"],
  ["想学剪视频", "想学剪视频"],
  ["写一份感谢信给帮我找回孩子的保安", "写一份感谢信给帮我找回孩子的保安"],
  ["送3单 800 没人看", "送3单，800，没人看"],
  ["合同到期了 让房东退定金 写个东西给他", "合同到期了，退定金"],
])("of %s the matter is %s", (written, matter) => {
  expect(readRequest(written, letters).matter).toBe(matter);
});

/** None of these is among the examples. */
test.each([
  ["刚录完我奶奶学滑板的视频", "我奶奶学滑板"],
  ["写一篇关于春天的作文", "春天"],
  ["帮我润色一下", ""],
  ["能不能写得专业点", ""],
  ["不想说是面试", ""],
  ["写个咖啡店的辞职信", "咖啡店"],
  ["发给老婆", ""],
  ["写给老婆的", ""],
  ["提醒大家打流感疫苗", "打流感疫苗"],
  ["贴发票", "贴发票"],
  ["介绍明前龙井", "明前龙井"],
  ["给妹妹买了条裙子", "给妹妹买了条裙子"],
  ["七百字左右", ""],
  ["袖口脱线", "袖口脱线"],
  ["煮七分钟", "煮七分钟"],
  ["帮我推广一家火锅店", "火锅店"],
  ["卖一碗面挣三块", "卖一碗面挣三块"],
  ["重点说分量足", "分量足"],
])("of %s the user tells: %s", (clause, told) => {
  expect(toldPart(clause)).toBe(told);
});

test.each([
  ["今天带女儿去海边。今天就记这一件。", "今天带女儿去海边", true],
  ["今天带女儿去海边。浪一来，烦恼先退了一步。", "今天带女儿去海边", false],
  [
    "五月十日统一发货。",
    "会议讨论了新品上市的时间，最后决定五月十日统一发货，由客服准备说明。",
    false,
  ],
])("%s says nothing new to %s: %s", (text, wish, isRepeated) => {
  expect(onlyRepeats(text, wish)).toBe(isRepeated);
});
