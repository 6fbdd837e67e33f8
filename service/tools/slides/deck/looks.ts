import type { Motif } from "./motifs";
import { speaksOf } from "./words";

/** The colours of a presentation, and what its cover shows. */
export interface Look {
  /** Behind the cover and what stands out. */
  deep: string;
  accent: string;
  /** Beside the accent, in small amounts. */
  second: string;
  /** Behind cards; `paper` is behind everything. */
  soft: string;
  paper: string;
  ink: string;
  body: string;
  muted: string;
  motif: Motif;
}

const plain = { paper: "FFFFFF", ink: "1E2430", body: "4A5363", muted: "8A93A3" };
const warm = { paper: "FFFDF9", ink: "2C2420", body: "5C514A", muted: "9C8F86" };

const looks: [signs: string, look: Look][] = [
  [
    "端午 中秋 春节 节日 传统 文化 非遗 国学 诗 历史 古 茶 书法 京剧",
    { ...warm, deep: "6E1F1B", accent: "B23A2E", second: "D9A441", soft: "F8EFE4", motif: "hills" },
  ],
  [
    "人工智能 科技 数据 软件 互联网 数码 编程 芯片 机器人 未来 自媒体 运营 直播 AI",
    {
      ...plain,
      deep: "0E1B3D",
      accent: "2F6BFF",
      second: "27C4D9",
      soft: "EEF4FF",
      motif: "orbits",
    },
  ],
  [
    "健康 医 环保 自然 绿 植物 农 养生 运动 健身 旅行 旅游 露营 公益 垃圾",
    {
      ...plain,
      deep: "123F35",
      accent: "1E8A6B",
      second: "F2B84B",
      soft: "EDF6F1",
      motif: "hills",
    },
  ],
  [
    "美食 餐 火锅 咖啡 面包 甜品 酒 宠物 婚 家 母亲 孩子 生日 爱 穿搭 美妆",
    {
      ...warm,
      deep: "7A3B2A",
      accent: "D9673F",
      second: "F0B26B",
      soft: "FCF1E8",
      motif: "bubbles",
    },
  ],
  [
    "课 教 学 培训 班会 知识 儿童 幼儿 读书 入职",
    {
      ...plain,
      deep: "2E2A66",
      accent: "5B53D6",
      second: "FFB13D",
      soft: "F2F1FD",
      motif: "bubbles",
    },
  ],
  [
    "财富 理财 投资 融资 金融 销售 营销 商业 招商 预算 保险",
    {
      ...plain,
      deep: "1D2B2A",
      accent: "A67C37",
      second: "D8BC85",
      soft: "F8F4EC",
      motif: "steps",
    },
  ],
];

const usual: Look = {
  ...plain,
  deep: "17305C",
  accent: "2560C9",
  second: "F28C38",
  soft: "EFF4FC",
  motif: "steps",
};

/** What suits the subject. */
export const lookFor = (title: string): Look =>
  looks.find(([signs]) => speaksOf(title, signs))?.[1] ?? usual;
