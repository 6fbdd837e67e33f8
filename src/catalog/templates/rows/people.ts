import type { TemplateFamily } from "../templateFamily";

/** People who speak, and faces that sing. */
export const peopleTemplates: TemplateFamily[] = [
  {
    insId: 327,
    categories: [64],
    ratio: 0.56,
    sample: "speech",
    // biome-ignore format: one template a line
    rows: [
      { id: 210004, title: "三句话讲清一本好书", look: "女生 主播 毛衣 室内 暖光", hot: true },
      { id: 210001, title: "颈椎不好先改这三点", look: "女医生 白大褂 半身", seed: 3 },
      { id: 210006, title: "小店老板的开张致辞", look: "小伙 卫衣 半身 街 白天" },
      { id: 210008, title: "劳动合同避坑提醒", look: "律师 先生 西装 半身 城市" },
    ],
  },
  {
    insId: 346,
    categories: [64],
    ratio: 0.75,
    sample: "picture",
    // biome-ignore format: one template a line
    rows: [
      { id: 211002, title: "江南小姐姐数字人", look: "女生 旗袍 江南 园林 写真", hot: true },
    ],
  },
  {
    insId: 330,
    categories: [64],
    ratio: 0.75,
    sample: "speech",
    // biome-ignore format: one template a line
    rows: [
      { id: 200041, title: "奶奶开口唱苹果香", look: "奶奶 民族 草原 金色", templateId: 91661 },
    ],
  },
  {
    insId: 331,
    categories: [64],
    ratio: 0.75,
    sample: "speech",
    // biome-ignore format: one template a line
    rows: [
      { id: 200042, title: "霸总卖萌挑战", look: "霸总 西装 粉色 棚拍 特写", templateId: 92002 },
    ],
  },
  {
    insId: 329,
    categories: [41],
    ratio: 0.75,
    sample: "film",
    // biome-ignore format: one template a line
    rows: [
      { id: 200040, title: "我家猫会说唱", look: "猫 舞台 霓虹", templateId: 91659, hot: true },
    ],
  },
];
