/*
 * Holds data only: seven families of portrait templates, each with one category of its own, 45 to
 * 50 and 59. What the families have in common is spread into each from one object, so a family
 * writes down just its category and its rows. Flattening them with `withFamily` gives each row the
 * fields of its family and keeps the written order. Ids share their first two digits within a
 * family, from 11 for category 45 to 17 for category 59, and have gaps: 110013 is followed by
 * 110016. An id therefore can't be worked out from a row's place.
 */
import type { TemplateFamily } from "../templateFamily";

/**
 * Supplies the two fields that `TemplateFamily` demands besides `categories` and `rows`, so
 * leaving one out here fails the type check of the array below. A ratio of 0.75 is width by
 * height: a sample 300 wide is 400 high. The spread stands first in each family, so a field
 * written after it would win, and `withFamily` lets a row's own field win over both. Row 110003,
 * for one, becomes insId 307, ratio 0.75 and categories [45], plus its own id, title and `hot`. A
 * change of either value reaches all seven families at once.
 */
const portrait = { insId: 307, ratio: 0.75 };

/** Portraits of the user. Their ids are those of the portrait tool. */
export const portraitTemplates: TemplateFamily[] = [
  {
    ...portrait,
    categories: [45],
    // biome-ignore format: one template a line
    rows: [
      { id: 110001, title: "心里有片森林" },
      { id: 110002, title: "少年与山海" },
      { id: 110003, title: "江南入梦来", hot: true },
      { id: 110004, title: "心有群山" },
      { id: 110005, title: "城市的回声" },
      { id: 110006, title: "云上的梦" },
      { id: 110007, title: "长安旧梦" },
      { id: 110008, title: "秋日来信" },
      { id: 110009, title: "追风少年" },
      { id: 110010, title: "雨巷" },
      { id: 110011, title: "晨雾里的她" },
      { id: 110012, title: "都市夜归人" },
      { id: 110013, title: "一人一剑一江湖" },
      { id: 110016, title: "时光旅人" },
    ],
  },
  {
    ...portrait,
    categories: [46],
    // biome-ignore format: one template a line
    rows: [
      { id: 120001, title: "蓝底职业证件照", hot: true },
      { id: 120002, title: "白底求职证件照" },
      { id: 120003, title: "学生入学证件照" },
      { id: 120017, title: "律师形象照" },
      { id: 120018, title: "医生工作照" },
    ],
  },
  {
    ...portrait,
    categories: [47],
    // biome-ignore format: one template a line
    rows: [
      { id: 130001, title: "九天云上仙", hot: true },
      { id: 130002, title: "长安月下人" },
      { id: 130003, title: "白衣剑客" },
      { id: 130004, title: "桃花坞里" },
      { id: 130005, title: "江湖夜雨" },
      { id: 130006, title: "大唐贵妃", hot: true },
      { id: 130007, title: "青山入画" },
      { id: 130008, title: "女将军归来" },
      { id: 130009, title: "月下飞天" },
      { id: 130010, title: "竹林听风" },
      { id: 130011, title: "金殿华章" },
      { id: 130012, title: "蓬莱有梦" },
      { id: 130013, title: "塞上少年将" },
      { id: 130014, title: "庭院深深" },
      { id: 130015, title: "雪落长安", hot: true },
      { id: 130016, title: "水墨丹青" },
      { id: 130017, title: "红衣如火" },
    ],
  },
  {
    ...portrait,
    categories: [48],
    // biome-ignore format: one template a line
    rows: [
      { id: 140001, title: "金融街清晨" },
      { id: 140002, title: "黑白商务肖像" },
      { id: 140003, title: "深灰布景" },
      { id: 140004, title: "杂志封面" },
      { id: 140005, title: "暮色天际线" },
      { id: 140006, title: "清晨第一班" },
      { id: 140008, title: "窗边的决定" },
      { id: 140009, title: "风衣与街灯" },
      { id: 140010, title: "夜色归途" },
      { id: 140012, title: "设计师肖像" },
      { id: 140013, title: "城市之巅", hot: true },
      { id: 140014, title: "金色时刻" },
      { id: 140015, title: "黑白人物志" },
      { id: 140017, title: "讲台上的她" },
      { id: 140019, title: "雪国来信" },
      { id: 140021, title: "从容" },
      { id: 140022, title: "霓虹合伙人" },
      { id: 140024, title: "落地窗前的总裁", hot: true },
    ],
  },
  {
    ...portrait,
    categories: [49],
    // biome-ignore format: one template a line
    rows: [
      { id: 150001, title: "猫主子登基照" },
      { id: 150002, title: "狗狗的毕业照", hot: true },
      { id: 150003, title: "兔兔的春日写真" },
      { id: 150004, title: "花园小主人" },
      { id: 150005, title: "草原旅行家" },
      { id: 150007, title: "雪地初见" },
      { id: 150008, title: "窗台午后" },
      { id: 150009, title: "竹林寻宝" },
      { id: 150010, title: "海边的风" },
      { id: 150011, title: "影棚大明星" },
      { id: 150012, title: "樱花树下" },
    ],
  },
  {
    ...portrait,
    categories: [50],
    // biome-ignore format: one template a line
    rows: [
      { id: 160001, title: "雪域高原的风" },
      { id: 160002, title: "苗岭银饰少女", hot: true },
      { id: 160003, title: "泼水节的傣家人" },
      { id: 160004, title: "草原上的歌" },
      { id: 160005, title: "火把节之夜" },
      { id: 160006, title: "雪山下的少年" },
      { id: 160007, title: "银冠与晨雾" },
      { id: 160008, title: "孔雀之乡" },
      { id: 160009, title: "云岭人家" },
      { id: 160011, title: "圣湖之畔" },
      { id: 160012, title: "节日的红" },
      { id: 160014, title: "高山牧歌" },
    ],
  },
  {
    ...portrait,
    categories: [59],
    // biome-ignore format: one template a line
    rows: [
      { id: 170001, title: "随风成花" },
      { id: 170002, title: "旗袍与落英", hot: true },
      { id: 170003, title: "春风十里" },
      { id: 170004, title: "云端花信" },
      { id: 170005, title: "落日玫瑰" },
      { id: 170006, title: "宫墙花影" },
      { id: 170007, title: "晚风樱吹雪" },
      { id: 170010, title: "雪中红梅" },
      { id: 170011, title: "飞花入梦" },
      { id: 170012, title: "白纱尽处是春天" },
    ],
  },
];
