import { createHash } from "node:crypto";
import { refuse } from "../../refusal";
import { writeByBook } from "../../texts/bookTexts";
import { createDice } from "../../texts/dice";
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

/** No platform is asked: whatever there is about a video follows from its link, always the same. */
export function videoAt(url: string): Video {
  if (!/douyin\.com$/.test(new URL(url).hostname))
    refuse(400, "暂时不能读取快手的视频，请换一条抖音链接。");
  const hash = createHash("sha256").update(url).digest();
  const seed = hash.readUInt32BE(0);
  const dice = createDice(seed);
  const isStory = dice.pick([true, false]);
  const title = dice.pick(isStory ? Object.keys(stories) : topics);
  const words = isStory
    ? writeStory({ theme: title, kind: stories[title] ?? "", seed, room: 0.2 })
    : writeByBook("聊聊", title, { seed, room: 0.5 });
  return {
    platform: "douyin",
    videoId: `7${String(hash.readBigUInt64BE(8)).padStart(20, "0").slice(-18)}`,
    title: isStory ? `故事｜${title}` : `聊聊${title}`,
    words: words.replace(/\n+/g, "\n"),
    voice: dice.pick(voices),
  };
}
