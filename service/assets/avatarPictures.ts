import { avatarExamples } from "@/avatars/talking/avatarCatalogue";
import type { Job } from "../../studio/studio";

/** Who is seen on an example, and what they say there. */
const people: Record<number, { text: string; seed: number; speech: string }> = {
  1: {
    text: "女生 西装 盘发 办公室 特写",
    seed: 3,
    speech: "大家好，很高兴在这里见到你。今天有一个好消息，想第一时间告诉你。",
  },
  2: {
    text: "先生 毛衣 客厅 暖光 特写",
    seed: 8,
    speech: "嗨，欢迎回来。坐下来喝杯茶，我们慢慢聊一聊最近发生的事情。",
  },
};

/** The films of people who can be made to speak, by their address below "/avatars/". */
export const avatarPictures = new Map<string, Job>(
  avatarExamples.flatMap(({ id }): [string, Job][] => {
    const person = people[id];
    if (!person) throw new Error(`nothing says who is seen on the example ${id}`);
    const film = { kind: "film", ...person, width: 720, height: 1280, seconds: 0 } as const;
    return [
      [`${id}.mp4`, film],
      [`${id}.jpg`, { kind: "frame", film: { ...film, width: 360, height: 640 }, second: 1 }],
    ];
  }),
);
