import { readVoiceWritingInput, voiceWritingProfiles } from "@/sounds/writing/voiceWritingInput";
import { type Brief, readBrief } from "../../texts/brief";
import { readForm } from "../../texts/form";
import { type TextTool, textFamily, writers } from "../../texts/textFamily";
import { writeText } from "../../texts/writeText";

const frame = (middle: string) =>
  readForm(`
{opening}
${middle}
{ending}
@opening
[卖|店|产品|介绍|推荐] 今天认真跟大家聊聊{subject}。 / 很多朋友问我，{subject}到底好在哪儿？ / 先别划走，给我一分钟，讲讲{subject}。
说起{subject}，我有一肚子话想讲。 / 今天只聊一件事：{subject}。 / 关于{subject}，我想说几句心里话。
@turn
如果你也{pain}，那接下来的话，请听完。 / 我以前也{pain}，后来才慢慢明白过来。 / 这段话，说给{who}听。
@before
下单之前，先把这几件事听明白。 / 好不好，我一样一样讲给你听。 / 懂行的人，都会先看这几点。
@=order
第一 / 第二 / 第三 / 还有 / 最后
@advice
给你一个小建议：{tip}。 / 记住一句话：{tip}。
@ending
[卖|店|产品|介绍|推荐] 想了解更多，评论区告诉我。 / 心动的朋友点个关注，有问题随时问我。
觉得有用，就点个关注，我们下次接着聊。 / 你是怎么想的？评论区告诉我。 / 愿你今天，也能{aim}。`);

/** What someone says into the camera; of the second kind where the user names what to speak about. */
const usual = frame("{turn}\n*2-5 {order}，{point}。{detail}\n{advice}");
const fromAngles = frame("{before}\n*point {point}");

/** What there is to say of a thing from an angle. */
const angles: [RegExp, string][] = [
  [/产地|原料|来源/, "好东西都讲出身，源头选得严，后面才走不了样"],
  [/颜色|外观|外形|颜值|设计/, "拿到手先看一眼，干净、自然，不靠滤镜也好看"],
  [/口感|味道|香气/, "第一口不抢不冲，越往后越有回味，这才是耐品的好味道"],
  [/营养|健康|成分/, "成分清清楚楚，没有多余的负担，自己吃放心，送家人也安心"],
  [/价格|性价比|优惠/, "不玩虚的，每一分钱都花在看得见的地方"],
  [/材质|面料|做工|工艺|质量|品质/, "细节最骗不了人，摸一摸、用一用，差别马上就知道"],
  [/功能|功效|效果|作用/, "不夸大，不神化，用上几天，你自己会有答案"],
  [/服务|售后/, "有问题随时找我，买得放心，用得也省心"],
  [/人群|适合|场景/, "自己用、送朋友、孝敬长辈，都拿得出手"],
];

const tellOf = (angle: string) => {
  const told = angles.find(([sign]) => sign.test(angle))?.[1];
  return `说到${angle}，${told ?? "我们从来不将就，愿意多花一点心思"}。`;
};

/** "我是卖龙井茶的，请从产地、口感等角度…" */
function readWish(topic: string): { brief: Brief; isFromAngles: boolean } {
  const brief = readBrief(topic);
  const goods = /(?:卖|做|经营)([^，,。的]{1,16})的/.exec(topic)?.[1];
  const named = /从([^，,。]+?)等?(?:几个|多个)?(?:角度|方面)/.exec(topic)?.[1];
  const points = named?.split(/[、和与]/).filter((angle) => angle !== "") ?? [];
  const subject = goods ?? brief.subject;
  if (points.length === 0) return { brief: { ...brief, subject }, isFromAngles: false };
  return { brief: { ...brief, subject, points: points.map(tellOf) }, isFromAngles: true };
}

const sentence = /[^。！？]+[。！？]*/gu;

/** Takes out sentences, but neither the first line nor the last, until the text is short enough. */
function shorterThan(limit: number, text: string): string {
  const lines = text.split("\n").filter((line) => line !== "");
  const ending = lines.pop() ?? "";
  const whole = () => [...lines, ending].join("\n");
  while (whole().length >= limit && lines.length > 1) {
    const sentences = lines.pop()?.match(sentence) ?? [];
    if (sentences.length > 1) lines.push(sentences.slice(0, -1).join(""));
  }
  return whole().length < limit ? whole() : `${whole().slice(0, limit - 2)}。`;
}

const toolOf = (profileId: number): TextTool => ({
  profileId,
  title: "口播文案",
  write(order, seed, model) {
    const { topic, maxCharacters } = readVoiceWritingInput(order, profileId);
    const { brief, isFromAngles } = readWish(topic);
    const room = (writers[model].room * maxCharacters) / 250;
    const form = isFromAngles ? fromAngles : usual;
    return shorterThan(
      maxCharacters,
      writeText(form, { ...brief, length: undefined }, { seed, room }),
    );
  },
});

/** Writes what is to be spoken. Its length is always below the one that was asked for. */
export const voiceWriting = textFamily({
  path: "mobile/voice-writing",
  tools: voiceWritingProfiles.map(toolOf),
});
