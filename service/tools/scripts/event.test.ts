import { readWish } from "../../texts/wish";
import { eventOf } from "./event";

test.each([
  ["小熊不想把玩具分给弟弟", true],
  ["开网约车接到了前妻", true],
  ["断了一只手的女孩开了花店", true],
  ["丢了尾巴的小松鼠", false],
  ["爷爷留下的果园", false],
  ["贪心的兄弟和会下金蛋的鸭子", false],
])("%s: it is %s that it tells what happens", (theme, isEvent) => {
  expect(eventOf(readWish(theme)) !== undefined).toBe(isEvent);
});
