import { readVoiceWritingInput, voiceWritingProfiles } from "@/sounds/writing/voiceWritingInput";
import { refuse } from "../../refusal";
import { type Brief, readBrief } from "../../texts/brief";
import { readForm } from "../../texts/form";
import { type TextTool, textFamily, writers } from "../../texts/textFamily";
import { writeText } from "../../texts/writeText";

/** What someone says into the camera: what the user has told, or what there is to say of a thing. */
const form = readForm(`
*speaker 大家好，我是{speaker}。
{opening}
*account {account}{pitch}。
*untold {tip}。
{ending}
@opening
[招聘|招人|急招|诚聘|底薪|月薪|五险] 想找工作的朋友停一下，看看合不合适。 / 招人啦！我们想找合适的人一起干。
[自我介绍|介绍一?下?(?:自己|我(?![的们家养开做卖]))] 第一次见面，先让大家认识一下我。
[^祝|祝你|祝大家|[日年节]快乐|感谢|感恩] 有几句话，一直想当面说。 / 今天不聊别的，只说几句心里话。
[细说] 先别划走，给我一分钟。 / 今天认真跟大家说几句。 / 很多朋友问我，今天一次说清。
先别划走，给我一分钟，讲讲{thing}。 / 今天认真跟大家聊聊{thing}。
@ending
[招聘|招人|急招|诚聘|底薪|月薪|五险] 有没有经验都可以来，想来的朋友评论区留言，或者直接私信我。
[托管|辅导|课|培训|幼儿园|接送] 想先来看看的，私信我约个时间。
[修|检查|保养|提醒|注意|记得|别] 有拿不准的，拍张照片发给我，我帮你看。
[下单|包邮|前\\d+[单名]|发货|一[袋斤箱盒瓶]] 要的朋友点下面的链接，或者评论区打个“要”。
[折|优惠|限时|只限|周年|开业|活动|特价] 想来的朋友现在就收藏，有问题评论区问我。
[^祝|祝你|祝大家|[日年节]快乐|感谢|感恩] 也祝看到这里的你，一切都好。
[教你|教大家|技巧|方法|经验|避坑] 觉得有用，就点个关注，我们下次接着聊。
[卖|店|厂|公司|产品|介绍|推荐|元|发货|现发] 心动的朋友点个关注，有问题随时问我。 / 想了解更多，评论区告诉我。
觉得有用，就点个关注，我们下次接着聊。 / 你是怎么想的？评论区告诉我。`);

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
  return `说到${angle}，${told ?? "我们从来不将就，愿意多花一点心思"}`;
};

/** What the writer is asked to do, and how whoever speaks does it. */
const orders: [RegExp, string][] = [
  // The opening does so.
  [/^(?:自我介绍|介绍一?下?我?自己)(?:，|$)/, ""],
  [/^(?:请|帮我?忙?)*(推荐|安利)(?:一?下)?(?![信函人官]|.?$)/, "给大家$1"],
  [/^(?:请|帮我?忙?)*介绍(?![信人费])(?:一?下)?(?=.{2})/, "给大家介绍一下"],
  [/^(?:请|帮我?忙?)*(?:宣传|推广)(?:一下|(?=我|一[款个家种]|这))/, "给大家介绍一下"],
  [/^[给为](我.{1,12}?)[打做]一?[个条]?(?:广告|宣传|推广)(?=，|$)/, "给大家介绍一下$1"],
  [/^夸+(?=我)/, "今天想夸夸"],
];

/** "介绍我的火锅店" becomes "给大家介绍一下我的火锅店". */
const present = (phrase: string) =>
  orders.reduce((said, [order, done]) => said.replace(order, done), phrase);

/** "我是卖龙井茶的，请从产地、口感等角度…" */
function readWish(topic: string): Brief {
  const told = readBrief(topic);
  const account = told.account.map(present).filter((phrase) => phrase !== "");
  const brief = { ...told, account };
  const named = /从([^，,。]+?)等?(?:几个|多个)?(?:角度|方面)/.exec(topic)?.[1];
  const wanted = named?.split(/[、和与]/).filter((angle) => angle !== "") ?? [];
  if (wanted.length === 0) return brief;
  return { ...brief, account: [`今天只说${brief.thing}`, ...wanted.map(tellOf)] };
}

/** Asks something, or only says what is to be spoken of. */
const bare =
  /怎[么样]|如何|为什么|吗$|^(?:请|帮我?忙?)*(?:分享|介绍|推荐|安利|宣传|推广|[聊讲说谈](?:一?下|[聊讲说谈]))/;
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

/** What can be spoken about a topic, as long as the options say. */
export function writeSpeech(
  topic: string,
  { length, ...options }: Parameters<typeof writeText>[2] & { length?: number },
): string {
  const brief = readWish(topic);
  if (brief.points.length === 0 && (bare.test(topic) || brief.field === "life"))
    refuse(400, "请把想说的两三点也写进来，例如特点、价格或做法，才能写成口播");
  return writeText(form, { ...brief, length }, options);
}

const toolOf = (profileId: number): TextTool => ({
  profileId,
  title: "口播文案",
  write(order, seed, model) {
    const { topic, maxCharacters } = readVoiceWritingInput(order, profileId);
    const room = (writers[model].room * maxCharacters) / 250;
    return shorterThan(maxCharacters, writeSpeech(topic, { seed, room }));
  },
});

/** Writes what is to be spoken. Its length is always below the one that was asked for. */
export const voiceWriting = textFamily({
  path: "mobile/voice-writing",
  tools: voiceWritingProfiles.map(toolOf),
});
