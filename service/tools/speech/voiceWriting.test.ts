import { randomUUID } from "node:crypto";
import { voiceWritingTopic } from "@/sounds/writing/voiceWritingInput";
import { createService } from "../../service";
import { signIn } from "../../testing/signIn";

/** What is said about a topic, or why it has no price. */
async function write(topic: string, limit = 200): Promise<string> {
  const call = await signIn(createService({ now: Date.now }), "13600000327");
  const { teamId } = (await call("commerce/workspace")).value;
  const form = { profileId: 327, model: "qwen-plus", topic: voiceWritingTopic(327, topic, limit) };
  const { value: quote } = await call("mobile/voice-writing/quote", { teamId, ...form });
  if (quote.error) return quote.error;
  const order = { teamId, requestId: randomUUID(), quoteToken: quote.quoteToken };
  return (await call("mobile/voice-writing/submit", order)).value.content;
}

test.each([
  ["招聘奶茶店店员，包吃住，月薪5000", ["奶茶店店员", "包吃住", "月薪5000"], /链接|下单/],
  ["空气炸锅，容量大，烤鸡翅不用放油", ["空气炸锅", "容量大", "烤鸡翅不用放油"], /工资/],
  ["煮鸡蛋的方法：冷水下锅，水开后煮8分钟", ["冷水下锅", "水开后煮8分钟"], /链接|下单/],
  ["我奶奶昨天去世了，她爱给我织毛衣", ["我奶奶昨天去世了"], /链接|划走|衣柜/],
])("what is spoken about %s says all of it, and nothing out of place", async (topic, told, not) => {
  const text = await write(topic);
  for (const words of told) expect(text).toContain(words);
  expect(text).not.toMatch(not);
});

test("the app's own example speaks of each angle, or has no room for them", async () => {
  const example =
    "我是卖龙井茶的，请从产地、颜色、口感、营养价值等角度帮我创作一份产品介绍的口播文案，我要发在抖音账号上。";
  expect(await write(example, 300)).toMatch(/龙井茶.*产地.*颜色.*口感.*营养/s);
  expect(await write(example, 100)).toMatch("请改选更长的字数");
  expect(await write("我是卖龙井茶的，从产地和历史方面介绍", 300)).toMatch("“历史”");
});

test("a question that only the user can answer gets no price", async () => {
  expect(await write("二手车怎么挑不上当")).toContain("请把答案也写进来");
});

test("what is too long for its limit is refused, and never cut", async () => {
  const story = `${"今年的新米到了，每一袋都是当天现碾的，".repeat(6)}五斤39元`;
  expect(await write(story, 100)).toMatch("请改选更长的字数");
  expect(await write(story, 300)).toContain("五斤39元");
});
