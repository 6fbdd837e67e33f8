import type { TemplateFamily } from "../templateFamily";

/** Pictures that begin to move, change or dance. */
export const motionTemplates: TemplateFamily[] = [
  {
    insId: 300,
    otherSupport: 1001,
    categories: [58],
    ratio: 0.56,
    sample: "film",
    duration: 5,
    mode: 0,
    // biome-ignore format: one template a line
    rows: [
      { id: 200057, title: "花瓣消失转场", look: "美女 裙 桃花 花园 黄昏", references: ["美女 裙 桃花 写真"] },
      { id: 221011, title: "花瓣消失转场", look: "仙女 云海 清晨", references: ["仙女 云海 写真"] },
      { id: 221012, title: "花瓣消失转场", look: "美女 旗袍 园林 夜", references: ["美女 旗袍 园林 写真"] },
      { id: 221013, title: "花瓣消失转场", look: "新娘 海边 黄昏", references: ["新娘 海边 写真"] },
      { id: 221014, title: "花瓣消失转场", look: "公主 汉服 宫 金色", references: ["公主 汉服 写真"] },
      { id: 221015, title: "花瓣消失转场", look: "美女 大衣 雪", references: ["美女 大衣 雪 写真"] },
      { id: 221016, title: "花瓣消失转场", look: "姑娘 民族 草原", references: ["姑娘 民族 写真"] },
    ],
  },
  {
    insId: 300,
    otherSupport: 1001,
    categories: [53],
    ratio: 0.75,
    sample: "film",
    duration: 5,
    mode: 0,
    // biome-ignore format: one template a line
    rows: [
      { id: 200004, title: "魔童戏鱼", look: "小男孩 汉服 红色 江 清晨", references: ["小男孩 汉服 写真"] },
      { id: 200010, title: "温馨小院", look: "奶奶 乡村 花园 白天", references: ["花园 风景"] },
      { id: 200022, title: "治愈自行车", look: "女生 裙 田野 金色", references: ["女生 田野 写真"] },
      { id: 200024, title: "温馨小院", look: "爷爷奶奶 乡村 黄昏", references: ["乡村 风景 黄昏"] },
      { id: 200056, title: "小丑语录", look: "小伙 西装 红色 舞台 夜" },
    ],
  },
  {
    insId: 300,
    otherSupport: 1001,
    categories: [41],
    ratio: 0.75,
    sample: "film",
    duration: 5,
    mode: 0,
    // biome-ignore format: one template a line
    rows: [
      { id: 200031, title: "猫咪搬砖", look: "猫 街 白天", references: ["猫 街"], hot: true },
      { id: 200039, title: "猫咪做饭", look: "橘猫 室内 暖光", references: ["橘猫 室内"], hot: true },
    ],
  },
  {
    insId: 408,
    categories: [58],
    ratio: 0.56,
    sample: "film",
    // biome-ignore format: one template a line
    rows: [
      { id: 221007, title: "回眸一笑百花开", look: "美女 汉服 粉色 桃花 清晨", references: ["美女 汉服 桃花 写真"], hot: true },
      { id: 221001, title: "海风吹起白裙子", look: "美女 裙 海边 金色", references: ["美女 海边 写真"] },
    ],
  },
  {
    insId: 304,
    otherSupport: 1005,
    categories: [58],
    ratio: 0.56,
    sample: "dance",
    // biome-ignore format: one template a line
    rows: [
      { id: 200045, title: "全网都在跳海豹舞", look: "女生 T恤 跳舞 舞台", templateId: 91852, hot: true },
      { id: 200046, title: "草原姑娘蒙古舞", look: "姑娘 民族 跳舞 草原", templateId: 91866 },
    ],
  },
  {
    insId: 305,
    categories: [53],
    ratio: 0.56,
    sample: "film",
    // biome-ignore format: one template a line
    rows: [
      { id: 200047, title: "把自己做成手办", look: "少年 卫衣 棚拍 全身", templateId: 67, hot: true },
      { id: 200048, title: "飞向花花世界", look: "小女孩 裙 花园 全身", templateId: 61 },
    ],
  },
  {
    insId: 302,
    categories: [54],
    ratio: 0.75,
    sample: "film",
    duration: 5,
    // biome-ignore format: one template a line
    rows: [
      { id: 200012, title: "从春天走到冬天", look: "女生 大衣 花园 春", references: ["女生 大衣 花园 春", "女生 大衣 雪"] },
      { id: 200014, title: "白天到夜晚的城", look: "城市 风景 白天", references: ["城市 风景 白天", "城市 夜景"] },
    ],
  },
  {
    insId: 303,
    categories: [54],
    ratio: 0.56,
    sample: "film",
    // biome-ignore format: one template a line
    rows: [
      { id: 200016, title: "我和狐狸去看极光", look: "女生 毛衣 雪 夜", references: ["女生 写真", "狐狸", "雪 夜景"], hot: true },
      { id: 200018, title: "猫咪坐上露营车", look: "猫 草原 夕阳", references: ["猫", "露营车"] },
    ],
  },
  {
    insId: 301,
    categories: [54],
    ratio: 1.78,
    sample: "film",
    // biome-ignore format: one template a line
    rows: [
      { id: 221063, title: "云海上的古城", look: "宫 风景 清晨" },
    ],
  },
];
