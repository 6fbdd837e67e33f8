import type { TemplateFamily } from "../templateFamily";

/** Short plays, some of them with the user's own face. */
export const dramaTemplates: TemplateFamily[] = [
  {
    insId: 405,
    categories: [68],
    ratio: 0.56,
    isFilm: true,
    // biome-ignore format: one template a line
    rows: [
      { id: 222072, title: "重生后我成了女将军", hot: true },
      { id: 222069, title: "凤印落谁家", hot: true },
      { id: 190021, title: "退婚当天他后悔了" },
      { id: 190024, title: "小师妹才是大魔王" },
      { id: 190034, title: "假千金的打脸日记" },
      { id: 190042, title: "末世来临我有超市" },
      { id: 222070, title: "外卖员是首富千金", hot: true },
      { id: 222071, title: "穿成反派他亲妹" },
      { id: 222073, title: "长公主今日休夫", hot: true },
      { id: 222074, title: "我在冥府开奶茶店" },
      { id: 222075, title: "全家偷听我心声" },
      { id: 222076, title: "闪婚老公是消防员" },
      { id: 222077, title: "八零年代卖盒饭" },
      { id: 222078, title: "师父他总想飞升" },
      { id: 222089, title: "错位婚书" },
      { id: 222090, title: "午夜出租车" },
    ],
  },
  {
    insId: 428,
    categories: [68],
    ratio: 1.78,
    isFilm: true,
    duration: 30,
    proportion: 1017,
    mode: 0,
    // biome-ignore format: one template a line
    rows: [
      { id: 222082, title: "重启人生", references: 1, hot: true },
      { id: 222081, title: "婆婆撑场", references: 1, hot: true },
      { id: 222079, title: "五十岁正好", references: 1 },
      { id: 222087, title: "我的好兄弟", references: 2 },
      { id: 222080, title: "银龄压轴", references: 1 },
      { id: 222083, title: "开始永远不晚", references: 1 },
      { id: 222085, title: "老哥练过", references: 1 },
      { id: 222086, title: "舞王回归", references: 2 },
      { id: 222088, title: "公园棋王", references: 1 },
      { id: 222084, title: "一竿封神", references: 1 },
    ],
  },
  {
    insId: 427,
    categories: [68, 54],
    ratio: 1.78,
    isFilm: true,
    duration: 30,
    proportion: 1017,
    // biome-ignore format: one template a line
    rows: [
      { id: 222068, title: "婚礼MV｜十里红妆", references: 2, hot: true },
    ],
  },
];
