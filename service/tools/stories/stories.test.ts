import { storyTabs } from "../novels/options";
import { plots } from "./plots/book";
import { writeStory } from "./storyWriter";

const tell = (theme: string, plot?: string, surroundings?: string) =>
  [1, 2, 3].map((seed) => writeStory({ theme, plot, surroundings, seed, room: 0.5 }));

test.each(storyTabs.map(({ name, configList }) => ({ name, example: configList[0] })))(
  "$name tells what its example asks for",
  ({ name, example }) => {
    const [, theme = ""] = example?.storyTitle.split("例如：") ?? [];
    const [, plot = ""] = example?.storyContent.split("例如：") ?? [];
    const free = tell(theme, "", name);
    const planned = tell(theme, plot, name);
    for (const story of [...free, ...planned]) {
      expect(story.length).toBeGreaterThan(120);
      expect(story).not.toMatch(/[{}]|undefined|。。/);
    }
    expect(new Set(free).size).toBeGreaterThan(1);
    for (const part of plot.replace(/。$/, "").split("，"))
      for (const story of planned) expect(story).toContain(part);
  },
);

test("a plan is told in scenes where somebody speaks", () => {
  const plan = "我在夜市摆摊，第一天只卖了七杯。城管来了，我推着车就跑。后来我攒钱租下一个小店面。";
  for (const story of tell("三家奶茶店", plan, "励志故事")) {
    expect(story).toContain("第一天只卖了七杯");
    expect(story.match(/“/g)?.length).toBeGreaterThan(2);
  }
});

test("a story never grows longer than its field", () => {
  const [story = ""] = tell("长路", "他走在路上，看见了很多人。".repeat(150));
  expect(story.length).toBeLessThanOrEqual(2000);
  expect(story).toMatch(/。$/);
});

test("braces that users write stay in the story", () => {
  for (const story of tell(
    "小熊和月亮",
    "小熊抬头找{月亮}。它躲在云后面。小熊爬上山顶，喊了三声。云笑着让开了。",
  ))
    expect(story).toContain("{月亮}");
});

test.each([
  ["想当船长的小老鼠", "小老鼠"],
  ["保安和流浪狗", "是它养的我"],
  ["卖油郎智斗财主", "财主"],
  ["小兔子过生日，谁也没来", "小兔子"],
  ["外婆的菜园", "外婆说什么也不肯离开菜园"],
  ["贪心的渔夫", "渔夫是出了名的贪心"],
  ["女儿的婚礼", "女儿的婚礼那天"],
  ["小刺猬理发", "理发店里有一把会转的椅子"],
  ["卖豆腐的姑娘和贪心的县官", "欠豆腐一板"],
  ["父亲的军大衣", "脱下来，盖在了我的身上"],
  ["木匠和他的三个徒弟", "他的三个徒弟都等着接"],
  ["异地恋五年终于结婚", "信号"],
  ["爷爷每天在校门口等我放学", "我放学啦"],
  ["被公司裁员以后，我回村养鸡", "我决定养鸡"],
])("a story of %s is about that", (theme, told) => {
  for (const story of tell(theme)) expect(story).toContain(told);
});

test("what is sold somewhere isn't taken for the place", () => {
  for (const story of tell("一碗馄饨", "", "小说推文"))
    expect(story).toContain("馄饨店只有四张桌子");
});

test("whom a theme names is called as they are", () => {
  for (const story of tell(
    "夜班护士",
    "护士守了一夜，病人终于醒了。她把窗帘拉开，倒了一杯热水。",
    "治愈故事",
  ))
    expect(story).not.toContain("他");
  for (const story of tell("不爱刷牙的小熊", "", "儿童故事")) expect(story).toContain("它");
  for (const story of tell("外卖员在雨夜救了一只流浪猫"))
    expect(story).not.toContain("外卖员在雨夜");
});

test.each(["月老牵错了红线", "图书馆的猫", "量子力学"])(
  "who names %s has to tell what happens",
  (theme) => {
    expect(() => tell(theme)).toThrow("请再写两三句情节");
  },
);

test("plots and their parts have nothing open that no role fills", () => {
  for (const { roles, text, parts } of plots) {
    const needed = roles.map((role) => role.replace("?", "")).filter((role) => parts.has(role));
    const rows = needed.flatMap((role) => (parts.get(role) ?? []).map((part) => ({ role, part })));
    const script = [text, ...rows.flatMap(({ part }) => part.lines)].join();
    for (const [, slot = ""] of script.matchAll(/\{([^{}]+)\}/g)) {
      const [, role = "", line] = /^(\D+)(\d)?$/.exec(slot) ?? [];
      if (!line) expect(["hero", "他", "friend", "她", "foe", "first", ...needed]).toContain(role);
      for (const { part } of line ? rows.filter((row) => row.role === role) : [])
        expect([slot, part.lines.length >= Number(line)]).toEqual([slot, true]);
    }
  }
});
