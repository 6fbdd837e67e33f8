import { randomUUID } from "node:crypto";
import { voiceWritingTopic } from "@/sounds/writing/voiceWritingInput";
import { createService } from "../../service";
import { signIn } from "../../testing/signIn";

/** What is said about a topic, or why it has no price. */
async function write(topic: string): Promise<string> {
  const call = await signIn(createService({ now: Date.now }), "13600000327");
  const { teamId } = (await call("commerce/workspace")).value;
  const form = { profileId: 327, model: "qwen-plus", topic: voiceWritingTopic(327, topic, 200) };
  const { value: quote } = await call("mobile/voice-writing/quote", { teamId, ...form });
  if (quote.error) return quote.error;
  const order = { teamId, requestId: randomUUID(), quoteToken: quote.quoteToken };
  return (await call("mobile/voice-writing/submit", order)).value.content;
}

test.each([
  ["招聘奶茶店店员，包吃住，月薪5000", ["奶茶店店员", "包吃住", "月薪5000"]],
  ["空气炸锅，容量大，烤鸡翅不用放油", ["空气炸锅", "容量大", "烤鸡翅不用放油"]],
  ["介绍我家的黄酒，陈三年，适合送礼", ["给大家介绍一下我家的黄酒", "适合送礼"]],
  ["我是卖龙井茶的，请从产地、口感等角度介绍", ["龙井茶", "说到产地", "说到口感"]],
])("what is spoken about %s says nothing else", async (topic, words) => {
  const text = await write(topic);
  for (const word of words) expect(text).toContain(word);
  expect(text).not.toMatch(/汤汁|收纳|截止时间|认识一下我/);
});

test("a question that only the user can answer gets no price", async () => {
  expect(await write("二手车怎么挑不上当")).toContain("请把想说的两三点也写进来");
});
