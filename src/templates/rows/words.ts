import type { TemplateFamily, TemplateRow, TemplateSample } from "../templateFamily";

const popular = (insId: number, sample: TemplateSample, row: TemplateRow): TemplateFamily => ({
  insId,
  categories: [63],
  ratio: 0.75,
  sample,
  rows: [row],
});

/** Works that begin with words: songs, slides, readings, and pictures that a sentence changes. */
// biome-ignore format: one template a line
export const wordTemplates: TemplateFamily[] = [
  popular(318, "song", { id: 221064, title: "写给十年后的自己", look: "女生 长发 裙 唱歌 舞台 夜 半身" }),
  popular(318, "song", { id: 222171, title: "给妈妈唱首歌", look: "男生 毛衣 麦克风 室内 暖光 半身" }),
  popular(319, "song", { id: 221083, title: "外婆的澎湖湾新唱", look: "奶奶 草帽 衬衫 海边 夕阳 半身" }),
  popular(319, "song", { id: 222173, title: "末班地铁", look: "女生 耳机 大衣 街 霓虹 特写" }),
  popular(320, "film", { id: 221084, title: "雨夜钢琴小品", look: "钢琴 室内 夜" }),
  popular(320, "film", { id: 222172, title: "夏夜竹椅晚风", look: "荷塘 风景 夜" }),
  popular(317, "picture", { id: 221085, title: "毕业季民谣歌词", look: "少年 T恤 校园 黄昏" }),
  popular(419, "picture", { id: 221068, title: "一张图变详情页", look: "香水 棚拍 绿色" }),
  popular(311, "picture", { id: 221086, title: "路人一键消失", look: "女生 裙 海边 白天 全身" }),
  popular(420, "picture", { id: 221087, title: "十二种发型试一遍", look: "女生 棚拍 特写 粉色" }),
  popular(323, "picture", { id: 221088, title: "季度复盘十页说清", look: "电脑 室内 白天" }),
  popular(324, "speech", { id: 221089, title: "深夜电台开场白", look: "男生 毛衣 麦克风 室内 灯光" }),
];
