import type { TemplateFamily } from "../templateFamily";

const portrait = { insId: 307, ratio: 0.75 };

/** Portraits of the user. Their ids are those of the portrait tool. */
export const portraitTemplates: TemplateFamily[] = [
  {
    ...portrait,
    categories: [45],
    sample: "exposure",
    // biome-ignore format: one template a line
    rows: [
      { id: 110001, title: "心里有片森林", look: "美女 森林" },
      { id: 110002, title: "少年与山海", look: "少年 雪山" },
      { id: 110003, title: "江南入梦来", look: "美女 旗袍 江南", hot: true },
    ],
  },
  {
    ...portrait,
    categories: [46],
    sample: "card",
    // biome-ignore format: one template a line
    rows: [
      { id: 120001, title: "蓝底职业证件照", look: "女生 西装", hot: true },
      { id: 120002, title: "白底求职证件照", look: "男生 西装" },
      { id: 120003, title: "学生入学证件照", look: "小女孩 T恤" },
    ],
  },
  {
    ...portrait,
    categories: [47],
    sample: "picture",
    // biome-ignore format: one template a line
    rows: [
      { id: 130001, title: "九天云上仙", look: "仙女 云海 清晨 写真", hot: true },
      { id: 130002, title: "长安月下人", look: "公主 汉服 宫 夜 写真" },
      { id: 130003, title: "白衣剑客", look: "剑客 先生 雪山 半身" },
    ],
  },
  {
    ...portrait,
    categories: [48],
    sample: "picture",
    // biome-ignore format: one template a line
    rows: [
      { id: 140024, title: "落地窗前的总裁", look: "总裁 西装 城市 黄昏 半身", hot: true },
      { id: 140001, title: "金融街清晨", look: "女总裁 西装 城市 清晨 半身" },
      { id: 140002, title: "黑白商务肖像", look: "先生 西装 棚拍 黑白" },
    ],
  },
  {
    ...portrait,
    categories: [49],
    sample: "picture",
    // biome-ignore format: one template a line
    rows: [
      { id: 150001, title: "猫主子登基照", look: "猫 宫 金色" },
      { id: 150002, title: "狗狗的毕业照", look: "狗 棚拍 蓝色", hot: true },
      { id: 150003, title: "兔兔的春日写真", look: "兔 花园 春" },
    ],
  },
  {
    ...portrait,
    categories: [50],
    sample: "picture",
    // biome-ignore format: one template a line
    rows: [
      { id: 160002, title: "苗岭银饰少女", look: "苗族 姑娘 山水 清晨 写真", hot: true },
      { id: 160001, title: "雪域高原的风", look: "藏族 姑娘 雪山 写真" },
      { id: 160003, title: "泼水节的傣家人", look: "傣族 姑娘 绿色 花园 写真" },
    ],
  },
  {
    ...portrait,
    categories: [59],
    sample: "petals",
    // biome-ignore format: one template a line
    rows: [
      { id: 170001, title: "随风成花", look: "仙女 桃花" },
      { id: 170002, title: "旗袍与落英", look: "美女 旗袍 园林", hot: true },
      { id: 170012, title: "白纱尽处是春天", look: "新娘 花园 春" },
    ],
  },
];
