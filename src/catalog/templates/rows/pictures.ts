/*
 * Lists the templates that yield still pictures, grouped into families whose rows share a tool, a
 * category and a kind of sample. Four families spread the same drawing settings and differ in
 * category and sample; the poster family spells out its own. A row adds only what is particular to
 * one template.
 */
import type { TemplateFamily } from "../templateFamily";

/**
 * The ratio and the last parameter state the same shape, 3:4 being 0.75, so change them together.
 * The spread copies only the reference to paramList, so changing that array in place would reach
 * all four families.
 */
const drawing = { insId: 306, ratio: 0.75, paramList: ["通用智能3.0", "3:4"] };

/**
 * Keys written after the spread win, so a family can override a drawing setting by naming it
 * below. The poster family's paramList has one more entry in front, so a position there doesn't
 * match the same position in drawing.
 */
export const pictureTemplates: TemplateFamily[] = [
  {
    ...drawing,
    categories: [43],
    sample: "surname",
    // biome-ignore format: one template a line
    rows: [
      { id: 95001, title: "林姓头像", look: "竹林" },
      { id: 95002, title: "王姓头像", look: "山水" },
      { id: 95003, title: "李姓头像", look: "桃花" },
      { id: 95004, title: "陈姓头像", look: "云海", hot: true },
    ],
  },
  {
    ...drawing,
    categories: [42],
    sample: "picture",
    // biome-ignore format: one template a line
    rows: [
      { id: 98001, title: "森林里的小精灵", look: "小精灵 森林 清晨", hot: true },
      { id: 98002, title: "云朵邮差", look: "卡通精灵 云端 蓝色" },
      { id: 98003, title: "草莓味小怪兽", look: "小怪兽 粉色 草原" },
    ],
  },
  {
    ...drawing,
    categories: [41],
    sample: "picture",
    // biome-ignore format: one template a line
    rows: [
      { id: 97001, title: "柯基的春游日", look: "柯基 草原 白天" },
      { id: 97002, title: "熊猫老师下班了", look: "熊猫 竹林 黄昏", hot: true },
      { id: 97003, title: "雪地里的小狐狸", look: "狐狸 雪 清晨" },
    ],
  },
  {
    ...drawing,
    categories: [40],
    sample: "comic",
    // biome-ignore format: one template a line
    rows: [
      { id: 99001, title: "少年侠客初下山", look: "少年 剑客 高山", hot: true },
      { id: 99002, title: "转学生的秘密", look: "女生 T恤 校园 教室" },
      { id: 99020, title: "公主今天不上朝", look: "公主 宫 红色" },
    ],
  },
  {
    insId: 314,
    categories: [44],
    ratio: 0.75,
    sample: "poster",
    styleId: 1040,
    modelId: 1040,
    paramList: ["创意海报", "通用智能3.0", "3:4"],
    // biome-ignore format: one template a line
    rows: [
      { id: 96020, title: "桃花宴", look: "美女 汉服 桃花", hot: true },
      { id: 96001, title: "焕亮新生", look: "精华 护肤品" },
      { id: 96002, title: "一夏冰", look: "果汁 绿色 夏", hot: true },
      { id: 96003, title: "追光者", look: "少年 运动 城市 清晨" },
    ],
  },
];
