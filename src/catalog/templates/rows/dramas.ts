import type { TemplateFamily } from "../templateFamily";

/** Short plays, some of them with the user's own face. */
export const dramaTemplates: TemplateFamily[] = [
  {
    insId: 405,
    categories: [68],
    ratio: 0.56,
    sample: "film",
    // biome-ignore format: one template a line
    rows: [
      { id: 222072, title: "重生后我成了女将军", look: "女将军 铠甲 雪山 黄昏", hot: true },
      { id: 222069, title: "凤印落谁家", look: "王妃 汉服 红色 宫 夜", hot: true },
      { id: 190021, title: "退婚当天他后悔了", look: "先生 西装 城市 夜景" },
      { id: 190024, title: "小师妹才是大魔王", look: "仙女 紫色 仙侠 云海" },
      { id: 190034, title: "假千金的打脸日记", look: "女生 礼服 花园 夜", seed: 5 },
      { id: 190042, title: "末世来临我有超市", look: "少年 卫衣 街 霓虹" },
    ],
  },
  {
    insId: 428,
    categories: [68],
    ratio: 1.78,
    sample: "film",
    duration: 30,
    proportion: 1017,
    mode: 0,
    // biome-ignore format: one template a line
    rows: [
      { id: 222082, title: "重启人生", look: "女生 大衣 城市 清晨", references: ["女生 证件照"], hot: true },
      { id: 222081, title: "婆婆撑场", look: "奶奶 旗袍 红色 宫 灯光", references: ["奶奶 写真"], hot: true },
      { id: 222079, title: "五十岁正好", look: "妈妈 裙 蓝色 海边 金色", references: ["妈妈 写真"] },
      { id: 222087, title: "我的好兄弟", look: "少年 T恤 校园 夏", references: ["少年 头像", "小伙 头像"] },
      { id: 222080, title: "银龄压轴", look: "奶奶 旗袍 舞台 灯光", references: ["奶奶 头像"] },
      { id: 222083, title: "开始永远不晚", look: "爷爷 运动 草原 清晨", references: ["爷爷 头像"] },
      { id: 222085, title: "老哥练过", look: "先生 运动 街 夜", references: ["先生 头像"] },
      { id: 222086, title: "舞王回归", look: "先生 跳舞 舞台", references: ["先生 西装 头像", "女生 裙 头像"] },
      { id: 222088, title: "公园棋王", look: "爷爷 毛衣 园林 秋", references: ["爷爷 毛衣 头像"] },
      { id: 222084, title: "一竿封神", look: "先生 大衣 江 清晨", references: ["先生 大衣 头像"] },
    ],
  },
  {
    insId: 427,
    categories: [68, 54],
    ratio: 1.78,
    sample: "film",
    duration: 30,
    proportion: 1017,
    // biome-ignore format: one template a line
    rows: [
      { id: 222068, title: "婚礼MV｜十里红妆", look: "新娘 婚礼 古城 黄昏", references: ["女生 头像", "男生 头像"], hot: true },
    ],
  },
];
