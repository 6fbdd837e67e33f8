import type { SampleFamily } from "../samples";

/** What goes with songs, slides and readings. */
export const words: SampleFamily[] = [
  {
    kind: "song",
    // biome-ignore format: one sample a line
    samples: {
      221064: { look: "女生 长发 裙 唱歌 舞台 夜 半身" },
      222171: { look: "男生 毛衣 麦克风 室内 暖光 半身" },
      221083: { look: "奶奶 草帽 衬衫 海边 夕阳 半身" },
      222173: { look: "女生 耳机 大衣 街 霓虹 特写" },
    },
  },
  {
    kind: "film",
    // biome-ignore format: one sample a line
    samples: {
      221084: { look: "钢琴 室内 夜" },
      222172: { look: "荷塘 风景 夜" },
    },
  },
  {
    kind: "picture",
    // biome-ignore format: one sample a line
    samples: {
      221085: { look: "少年 T恤 校园 黄昏" },
      221068: { look: "香水 棚拍 绿色" },
      221086: { look: "女生 裙 海边 白天 全身" },
      221087: { look: "女生 棚拍 特写 粉色" },
      221088: { look: "电脑 室内 白天" },
    },
  },
  {
    kind: "speech",
    // biome-ignore format: one sample a line
    samples: {
      221089: { look: "男生 毛衣 麦克风 室内 灯光" },
    },
  },
];
