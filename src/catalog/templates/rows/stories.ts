import type { TemplateFamily } from "../templateFamily";

/** Stories that become films. */
export const storyTemplates: TemplateFamily[] = [
  {
    insId: 339,
    categories: [61],
    ratio: 0.75,
    sample: "film",
    // biome-ignore format: one template a line
    rows: [
      { id: 221060, title: "灯塔守夜人的信", look: "爷爷 大衣 海 夜", hot: true },
      { id: 221043, title: "当铺只收遗憾", look: "女生 旗袍 民国 街 夜", hot: true },
      { id: 180013, title: "狐狸借走了月亮", look: "狐狸 雪 星空夜" },
    ],
  },
  {
    insId: 332,
    otherSupport: 8002,
    categories: [61],
    ratio: 0.75,
    sample: "film",
    // biome-ignore format: one template a line
    rows: [
      { id: 180015, title: "村口那棵老槐树", look: "爷爷 乡村 夕阳" },
      { id: 180020, title: "少年与断剑", look: "少年 剑客 竹林 雾" },
    ],
  },
];
