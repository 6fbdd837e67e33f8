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
  for (const story of tell("小熊和月亮", "小熊抬头找{月亮}。它躲在云后面。"))
    expect(story).toContain("{月亮}");
});

test.each([
  ["卖红薯的父亲和考上大学的女儿", "女儿考上大学的那天"],
  ["想当船长的小老鼠", "小老鼠想当船长。"],
  ["保安和流浪狗", "流浪狗缩在门口"],
  ["卖油郎智斗财主", "财主路过村子"],
  ["小兔子过生日，谁也没来", "小兔子谁也没有告诉"],
  ["外婆的菜园", "外婆从来不让人乱动菜园"],
  ["贪心的渔夫", "渔夫是出了名的贪心"],
])("a story of %s is about them", (theme, told) => {
  for (const story of tell(theme)) expect(story).toContain(told);
});

test("who names an event has to tell how it goes on", () => {
  expect(() => tell("外卖员捡到一部旧手机")).toThrow("请再写两三句情节");
});
