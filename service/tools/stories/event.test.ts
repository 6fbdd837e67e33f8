import { eventOf } from "./event";
import { readTheme } from "./theme";

test.each([
  ["小熊不想把玩具分给弟弟", "小熊不想把玩具分给弟弟"],
  ["开网约车接到了前妻", "我开网约车接到了前妻"],
  ["打更人半夜看见两个月亮", "打更人半夜看见两个月亮"],
  ["丢了尾巴的小松鼠", "小松鼠丢了尾巴"],
  ["一本会自动书写的日记", "一本日记会自动书写"],
  ["断了一只手的女孩开了花店", "断了一只手的女孩开了花店"],
  ["爷爷留下的果园", undefined],
  ["贪心的兄弟和会下金蛋的鸭子", undefined],
  ["老街的理发店", undefined],
])("what happens in %s is %s", (theme, event) => {
  expect(eventOf(readTheme(theme))).toBe(event);
});
