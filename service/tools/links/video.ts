import { createHash } from "node:crypto";
import { refuse } from "../../refusal";
import { readBrief } from "../../texts/brief";
import { createDice } from "../../texts/dice";
import { readForm } from "../../texts/form";
import { writeText } from "../../texts/writeText";
import { writeStory } from "../stories/storyWriter";

/** What someone says in a short video, and how. */
interface Video {
  platform: string;
  /** The platform's number for it. */
  videoId: string;
  title: string;
  words: string;
  voice: string;
}

/** With the kind of each story. */
const stories: Record<string, string> = {
  外婆的存折: "亲情",
  深夜的小面馆: "治愈",
  渡口的老船夫: "民间",
  怕黑的小狐狸: "儿童",
  没有寄出的信: "情感",
  消失的末班车: "悬疑",
  修伞的老人: "治愈",
  海边的灯塔: "治愈",
};
const topics = [
  "早起",
  "在家做饭",
  "第一次露营",
  "手冲咖啡",
  "整理房间",
  "跑步",
  "存钱",
  "学英语",
  "和孩子沟通",
  "换季护肤",
  "开一家小店",
  "养猫",
];
const voices = ["温柔女声", "成熟男声", "知性女声", "阳光男声"];

const talk = readForm(`
{hook}
关于{subject}，我走过不少弯路。{detail}{detail}
今天只说三件事。
*3 第{一}，{tip}。{why}
{detail}
{close}
@hook 你是不是也这样，{pain}？先别急着划走，这条视频可能会帮到你。 / 如果你{pain}，请一定听我把话说完。 / 说句心里话，{subject}这件事，真的没有你想的那么难。
@why 别小看这一步，大多数人就是输在了这里。 / 我试了一个月，变化比想象中大得多。 / 做起来不费劲，难的是愿意开始。 / 这是一位前辈告诉我的，我一直记到现在。
@close 好了，今天就聊到这里。觉得有用，就把它分享给正需要的人。 / 从今天开始试一试，一周以后，回来告诉我你的感受。 / 慢慢来，我们都在变好的路上。
`);

/** No platform is asked: whatever there is about a video follows from its link, always the same. */
export function videoAt(url: string): Video {
  if (!/douyin\.com$/.test(new URL(url).hostname))
    refuse(400, "暂时不能读取快手的视频，请换一条抖音链接。");
  const hash = createHash("sha256").update(url).digest();
  const seed = hash.readUInt32BE(0);
  const dice = createDice(seed);
  const isStory = dice.next() < 0.5;
  const title = dice.pick(isStory ? Object.keys(stories) : topics);
  const words = isStory
    ? writeStory({ theme: title, kind: stories[title] ?? "", seed, room: 0.2 })
    : writeText(talk, readBrief(title), { seed });
  return {
    platform: "douyin",
    videoId: `7${String(hash.readBigUInt64BE(8)).padStart(20, "0").slice(-18)}`,
    title: isStory ? `故事｜${title}` : `聊聊${title}`,
    words: words.replace(/\n+/g, "\n"),
    voice: dice.pick(voices),
  };
}
