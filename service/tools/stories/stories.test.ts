import { storyTabs } from "../novels/options";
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
  ["保安和流浪狗", "保安没有带伞，流浪狗没有家"],
  ["卖油郎智斗财主", "财主"],
  ["小兔子过生日，谁也没来", "小兔子"],
  ["外婆的菜园", "外婆说什么也不肯搬"],
  ["贪心的渔夫", "渔夫是出了名的贪心"],
  ["女儿的婚礼", "女儿的婚礼"],
  ["小刺猬理发", "小刺猬要理发"],
  ["卖豆腐的姑娘和贪心的县官", "卖豆腐的姑娘递上一条围裙"],
  ["父亲的军大衣", "谁也不许扔，是军大衣"],
  ["木匠和他的三个徒弟", "他的三个徒弟都等着接"],
  ["异地恋五年终于结婚", "异地恋五年终于结婚"],
])("a story of %s is about that", (theme, told) => {
  for (const story of tell(theme)) expect(story).toContain(told);
});

test("whom a theme names is called as they are", () => {
  for (const story of tell(
    "夜班护士",
    "护士守了一夜，病人终于醒了。她把窗帘拉开，倒了一杯热水。",
    "治愈故事",
  ))
    expect(story).not.toContain("他");
  for (const story of tell("不爱刷牙的小熊", "", "儿童故事")) expect(story).toContain("它");
});

test.each(["月老牵错了红线", "图书馆的猫", "量子力学"])(
  "who names %s has to tell what happens",
  (theme) => {
    expect(() => tell(theme)).toThrow("请再写两三句情节");
  },
);
