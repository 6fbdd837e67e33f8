import { type Voice, voices } from "@/paid/voices/voices";
import type { Job } from "../../studio/studio";

const kinds: Record<Voice["categoryId"], string> = { 1: "女", 2: "男", 3: "小女孩" };

/** Who is seen for a voice, where more is known of them than that. */
const figures: Record<number, string> = {
  173: "小老虎",
  144: "棕熊 围巾",
  143: "男 铠甲 皇冠",
  137: "男 卫衣 鸭舌帽",
  156: "女 西装 盘发",
  158: "将军 铠甲",
  136: "总裁 西装",
  139: "少年 T恤",
  138: "书生 汉服",
  142: "少年 毛衣",
  154: "姐姐 长裙 卷发",
  155: "女 衬衫 盘发",
  157: "男 大衣",
  150: "奶奶 毛衣",
  131: "小男孩 T恤",
  127: "女 T恤 马尾",
  151: "女 毛衣 短发",
  149: "女 卫衣 丸子头",
  152: "女 礼服 长发",
  153: "女 T恤 马尾",
  141: "爷爷 大衣",
  140: "男 毛衣",
};

/** A face and a sentence in each voice, by the address below "/voices/". */
export const voicePictures = new Map<string, Job>(
  voices.flatMap(({ id, name, categoryId }): [string, Job][] => {
    const text = `${figures[id] ?? kinds[categoryId]} 影棚 大特写`;
    const greeting = `你好，我是${name.replace("(童)", "")}。把你的故事交给我，我来慢慢讲给大家听。`;
    return [
      [`${id}.jpg`, { kind: "picture", text, seed: id, width: 168, height: 168 }],
      [`${id}.mp3`, { kind: "speech", text: greeting, voice: name, format: "mp3" }],
    ];
  }),
);
