import { plannedClip } from "@/desktop/testing/plannedClip";
import { createService } from "../../service";

const service = createService({ now: Date.now });

interface Wish {
  prompt: string;
  count?: number;
  duration?: string;
}

/** What the desktop client would say in clips about a wish, and what it lacks for that. */
async function plan({ prompt, count = 1, duration = "自动" }: Wish) {
  const { ask, input } = await plannedClip(service);
  const parameters = { ...input.parameters, duration };
  const { value } = await ask({ action: "draft", input: { ...input, prompt, count, parameters } });
  const { summary, missing, estimate } = value.draft;
  const texts = summary.flatMap((line: string) => /^第 \d+ 份文案：(.+)$/.exec(line)?.[1] ?? []);
  return { texts, missing: missing.join(), estimate: estimate.label };
}

test.each([
  ["介绍明前龙井，清明前手工采摘，回甘持久", "小于15秒", ["明前龙井", "手工采摘", "回甘持久"]],
  ["手工牛肉酱，牛肉粒大，不加防腐剂，一瓶29元", "30-45秒", ["牛肉粒大", "不加防腐剂", "29元"]],
  [
    "家里有老人的看看这款防滑拖鞋。四十九块钱一双，两双包邮，尺码从三十五到四十四都有。",
    "自动",
    ["四十九块钱一双", "两双包邮", "三十五到四十四"],
  ],
])("a clip about %s in %s says all that was told", async (prompt, duration, told) => {
  const { texts, missing } = await plan({ prompt, duration });
  expect(missing).toBe("");
  for (const words of told) expect(texts).toEqual([expect.stringContaining(words)]);
});

test("each clip says it in another way, and is paid for that", async () => {
  const three = await plan({ prompt: "推荐这款蓝牙耳机，降噪好，续航三十小时", count: 3 });
  expect(new Set(three.texts).size).toBe(3);
  expect(three.estimate).toMatch("普通算力 12");
});

test("clips that say the same pay for it once", async () => {
  const { texts, estimate } = await plan({ prompt: "招聘店员，月薪5000", count: 5 });
  expect(texts.length).toBeLessThan(5);
  expect(estimate).toMatch(`普通算力 ${5 * 2 + texts.length * 2}，`);
});

test("nobody pays for a minute of silence", async () => {
  const { texts, missing } = await plan({ prompt: "推荐这款耳机，降噪好", duration: "90-120秒" });
  expect([texts, missing]).toEqual([[], expect.stringContaining("请补充文案或改选更短的时长")]);
});
