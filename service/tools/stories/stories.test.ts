/*
 * Checks what writeStory tells or refuses for given kinds, themes and plots. Stories come from
 * tell, which tries three seeds, so a promise holds for more than one pick. Refusals show as
 * thrown errors, and a part of their message tells whether the theme itself or only something near
 * it was offered. The last cases read the tale books directly and look for slots with unexpected
 * names.
 */
import { storyTabs } from "../novels/options";
import { taleBook } from "./books";
import { writeStory } from "./storyWriter";

/**
 * With a room of 0.5 pickStory chooses from the middle half by length: of eight sorted stories,
 * those at 2 to 5. One refusal throws for the whole list.
 */
const tell = (kind: string, theme: string, plot?: string) =>
  [1, 2, 3].map((seed) => writeStory({ kind, theme, plot, seed, room: 0.5 }));

test.each(storyTabs.map(({ name, configList }) => ({ name, example: configList[0] })))(
  "$name tells what its example asks for",
  ({ name, example }) => {
    const [, theme = ""] = example?.storyTitle.split("例如：") ?? [];
    const [, plot = ""] = example?.storyContent.split("例如：") ?? [];
    const free = tell(name.slice(0, 2), theme);
    const planned = tell(name.slice(0, 2), theme, plot);
    for (const story of [...free, ...planned]) {
      expect(story.length).toBeGreaterThan(120);
      expect(story).not.toMatch(/[{}]|undefined|。。/);
    }
    for (const story of planned) {
      const steps = plot
        .replace(/。$/, "")
        .split(/[，。]/)
        .map((step) => story.indexOf(step));
      expect(steps).toEqual([...steps].sort((one, other) => one - other));
      // A lost first step gives [-1, 0, 9], which is still in order, so order alone doesn't prove
      // that nothing was dropped.
      expect(steps).not.toContain(-1);
    }
  },
);

test.each([
  ["儿童", "想当船长的小老鼠", /小老鼠/],
  ["儿童", "小猫钓鱼", /小猫.*钓鱼/s],
  ["儿童", "不爱刷牙的小熊", /小熊.*牙.*它/s],
  ["民间", "卖油郎智斗财主", /卖油郎.*财主/s],
  ["民间", "木匠和他的三个徒弟", /木匠.*徒弟/s],
  ["悬疑", "末班地铁上的女人", /地铁|末班/],
  ["亲情", "父亲的军大衣", /父亲.*大衣/s],
  ["亲情", "爷爷每天在校门口等我放学", /爷爷.*放学/s],
  ["励志", "退伍兵回乡养蜂", /退伍兵.*蜂/s],
  ["小说", "被公司裁员以后，我回村养鸡", /公司.*鸡/s],
  ["治愈", "快递员和独居老人", /快递员.*老人/s],
  ["治愈", "老街的理发店", /理发/],
  ["悬疑", "搬进新租的房子，每天半夜三点都有人敲门", /半夜三点.*敲/s],
  ["励志", "被裁员后开网约车", /裁员.*网约车/s],
  ["小说", "开网约车接到了前妻", /开网约车接到了前妻。.*后视镜/s],
  ["民间", "村口老井每到下雨天就有人喊名字", /村口老井每到下雨天就有人喊名字/],
  ["亲情", "爸爸偷偷学用智能手机，就为了看我的直播", /爸爸.*手机.*直播/s],
  ["儿童", "丢了尾巴的小松鼠", /尾巴的小松鼠.*都回家啦/s],
  ["情感", "异地三年，最后一次他没来", /他没来。.*对不起/s],
  ["亲情", "爸爸第一次打视频电话", /爸爸.*镜头/s],
])("%s: a story of %s is about that", (kind, theme, told) => {
  for (const story of tell(kind, theme)) expect(story).toMatch(told);
});

test.each([
  ["情感", "月亮上的快递站"],
  ["民间", "手机成精"],
  ["悬疑", "量子力学"],
  ["情感", "他没有向我求婚"],
])("%s: who asks for %s is told that there is no such story", (kind, theme) => {
  expect(() => tell(kind, theme)).toThrow("还没有讲");
});

test.each(["儿童", "民间", "悬疑", "励志", "小说", "亲情", "情感", "治愈"])(
  "what is offered instead of another story of %s can be told",
  (kind) => {
    const offers =
      taleBook(kind)
        .get("能讲")
        ?.map(({ text }) => text) ?? [];
    // Titles on offer stand between “ and ”. If one couldn't be told, a refusal would only lead
    // its user to the next refusal.
    for (const [, theme = ""] of offers.join("").matchAll(/“([^”]+)”/g))
      expect(tell(kind, theme)[0]?.length).toBeGreaterThan(200);
  },
);

test("a word of the theme only takes a place that suits it", () => {
  expect(tell("民间", "两兄弟分家")[0]).toContain("弟弟只分到一间漏雨的草屋");
  const plot = "多年后在公交车上又遇到了，她带着孩子";
  expect(() => tell("情感", "初恋", plot)).toThrow("只写主题“初恋”");
});

test("a plot without an ending is told what can be: its theme, or what is near to it", () => {
  const plot = "妈妈有一台缝纫机。它一直没有修好。";
  expect(() => tell("亲情", "妈妈的缝纫机", plot)).toThrow("只写主题“妈妈的缝纫机”");
  expect(() => tell("亲情", "妈妈的量子力学", plot)).toThrow(/相近的.*妈妈/);
});

test("one sentence isn't a plan yet: its story is told whole", () => {
  // Its 26 signs are enough for isPlan, but two clauses aren't, so tellPlot is passed over and a
  // whole tale is told.
  const plot = "我们楼只有12层，可是驿站天天收到寄给1301的快递";
  for (const story of tell("悬疑", "13楼的快递", plot)) {
    expect(story).toMatch(/1301.*十二楼/s);
    expect(story.length).toBeGreaterThan(10 * plot.length);
  }
});

test("a plot of a few words is told or refused, and never dropped", () => {
  // The plot names no radio: talesOf wants the theme's goods in a tale for the plot alone, or else
  // reads theme and plot together.
  for (const story of tell("亲情", "爷爷的收音机", "被我弄坏了")) expect(story).toContain("收音机");
  expect(() => tell("儿童", "小猫种花", "花被偷了")).toThrow("只写主题“小猫种花”");
  // A manner leaves the premise empty, so the theme alone decides and the same seeds give the same
  // stories.
  for (const manner of ["温馨一点", "要搞笑"])
    expect(tell("儿童", "小兔子", manner)).toEqual(tell("儿童", "小兔子"));
});

test("a plot happens to those of its theme, and theme and plot aren't mixed up", () => {
  for (const plot of ["它的围巾丢了，到处找", "围巾丢了，后来找到了"])
    expect(() => tell("儿童", "一只怕黑的小刺猬学会自己睡觉", plot)).toThrow("现在就能讲");
  for (const story of tell("儿童", "爷爷的收音机", "被我弄坏了"))
    expect(story).toMatch(/^(?!.*小狐狸).*不是我/s);
});

test("what is said to the teller isn't told", () => {
  const order = (animal: string) => `给我女儿讲的，她怕打雷，故事里要有一只${animal}`;
  for (const story of tell("儿童", "不敢打雷的小乌云", order("小刺猬")))
    expect(story).toMatch(/^(?!.*女儿).*乌云.*刺猬/s);
  // Without a tale that has both, the message joins the end of the theme and the wanted animal
  // with "、".
  expect(() => tell("儿童", "不敢打雷的小乌云", order("恐龙"))).toThrow("小乌云、恐龙");
});

test("a plot stays in one piece, and what didn't happen has no ending", () => {
  const plot = "我在夜市摆摊，第一天只卖了七杯。城管说，这里不能摆，我推着车就跑。";
  for (const story of tell("励志", "奶茶", plot)) {
    expect(story.startsWith(`${plot}\n`)).toBe(true);
    // For these 33 signs mostRepeated asks for an ending of at least 48; this asks for at least
    // 66.
    expect(story.length).toBeGreaterThan(3 * plot.length);
  }
  expect(() => tell("情感", "他", "我等了他一个冬天。他一直没有道歉。")).toThrow("还没有讲");
});

test("nobody pays for their own plot", () => {
  // Forty times 15 signs are 600, which would take an ending of at least 858.
  const plot = "妈妈把金镯子卖了，给我交学费。";
  expect(() => tell("情感", "长路", plot.repeat(40))).toThrow("请缩短成三到六句");
});

const places = /^(?:[名伴物年岁天点万分]：.+|[名伴他物题]|词[二三四]?(?:：.+)?)$/;

test.each(["儿童", "民间", "悬疑", "励志", "小说", "亲情", "情感", "治愈"])(
  "every place in the book of %s stands for something",
  (name) => {
    const book = taleBook(name);
    const written = [...book.values()]
      .flat()
      .flatMap(({ text }) => text.match(/[^{}]+(?=\})/g) ?? []);
    // Filtering first makes a failure list the unknown places themselves.
    expect(written.filter((place) => !places.test(place))).toEqual([]);
  },
);
