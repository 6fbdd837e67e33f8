import { planOrlimMusic } from "@/sounds/music/musicPlan";
import { secondsOf } from "./songs";

test.each([
  ["钢琴曲，时长80秒", 80],
  ["学习时听的轻音乐，一小时", 3600],
  ["适合睡前一小时听的音乐", 75],
])("a piece is as long as its words ask: %s", (userPrompt, seconds) => {
  const plan = planOrlimMusic({ insId: 320, prefabTag: [], title: "纯音乐", userPrompt });
  expect(secondsOf(plan)).toBe(seconds);
});
