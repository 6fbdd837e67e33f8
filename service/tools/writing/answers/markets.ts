import type { Brief } from "../../../texts/brief";
import type { Dice } from "../../../texts/dice";

/** Residents in ten thousands, by the last census. */
const residents = `
北京 2189 上海 2487 广州 1868 深圳 1756 成都 2094 重庆 3205 天津 1387 武汉 1233 杭州 1194
西安 1295 苏州 1275 郑州 1260 南京 931 长沙 1005 青岛 1007 宁波 940 合肥 937 昆明 846 沈阳 907
济南 920 东莞 1047 佛山 950 福州 829 厦门 516 哈尔滨 1001 长春 907 石家庄 1124 南昌 626 南宁 874
贵阳 599 太原 530 兰州 436 海口 287 大连 745 无锡 746 常州 528 南通 773 温州 957 嘉兴 540
金华 705 绍兴 527 台州 662 泉州 878 珠海 244 中山 442 惠州 604 徐州 908 临沂 1102 潍坊 939
烟台 710 洛阳 706 赣州 897 遵义 661 绵阳 487 襄阳 526 宜昌 402 桂林 493 湛江 698 汕头 550
扬州 456 盐城 671 济宁 836 衡阳 664 唐山 772 邯郸 941 南阳 971 呼和浩特 345 银川 286 西宁 247
乌鲁木齐 405 全国 141178`;
const cities = new Map(
  [...residents.matchAll(/(\S+) (\d+)/g)].map(([, city = "", count]) => [city, Number(count)]),
);

/** Who could buy at all, as a part of all people, how often a year, and for how much. */
const groups: [sign: RegExp, who: string, part: number, times: number, price: number][] = [
  [/老年|老人|养老|助浴|助餐|适老/, "60岁以上的人", 0.19, 12, 80],
  [/摄影|照相|写真|婚纱/, "会去照相的家庭", 0.15, 1, 600],
  [/宠物|猫|狗/, "养宠物的人", 0.12, 8, 90],
  [/母婴|婴儿|早教|托育|月嫂|产后/, "3岁以下孩子的家庭", 0.03, 12, 150],
  [/儿童|孩子|亲子|少儿|托管|辅导/, "有14岁以下孩子的家庭", 0.17, 10, 120],
  [/美甲|美容|美发|理发|护肤/, "会去店里打理自己的人", 0.35, 8, 90],
  [/健身|瑜伽|游泳|运动/, "经常锻炼的人", 0.2, 24, 40],
  [/咖啡|奶茶|茶饮|甜品/, "常喝现做饮品的人", 0.3, 40, 16],
  [/餐|饭|面|火锅|小吃|烧烤|早餐/, "常在外面吃饭的人", 0.5, 50, 25],
  [/洗车|汽车|修车/, "有车的人", 0.25, 12, 35],
  [/家政|保洁|维修|洗衣/, "会请人做家务的家庭", 0.1, 12, 120],
  [/民宿|露营|旅游|旅行/, "每年出门玩的人", 0.4, 2, 400],
];

/** In ten thousands. */
const told = (amount: number) =>
  amount >= 10_000 ? `${(amount / 10_000).toFixed(1)}亿` : `${Math.round(amount)}万`;

/** Reckons a market from its people; nothing where nobody knows how many there are, or who would buy. */
export function reckonMarket({ text, subject }: Brief, dice: Dice): string | undefined {
  const group = groups.find(([sign]) => sign.test(text));
  const city = [...cities.keys()].find((name) => text.includes(name));
  const own = /(\d+)万人/.exec(text)?.[1];
  const people = own ? Number(own) : cities.get(city ?? "");
  if (!group || !people) return undefined;
  const [, who, part, times, price] = group;
  const business = text.split("，").find((clause) => group[0].test(clause)) ?? subject;
  const paying = 0.2;
  const buyers = people * part * paying;
  const size = buyers * times * price;
  return [
    `${business.replace(/^(?:我?们?想要?|准备|打算)?(?:开|做|办)?一?[家个间]?/, "")}·规模估算`,
    "",
    "【算法】人口 × 相关人群 × 愿意付钱的比例 × 一年几次 × 每次多少钱",
    "",
    `1. ${city ?? "当地"}人口：约${told(people)}人${own ? "" : "（第七次人口普查）"}`,
    `2. ${who}，按${Math.round(part * 100)}%算：${told(people * part)}人`,
    `3. 其中愿意付钱的，先假设${paying * 100}%：${told(buyers)}人`,
    `4. 每人一年${times}次，每次${price}元：一年${times * price}元`,
    "",
    `👉 大约${told(size)}元／年`,
    "",
    "【假设变了会怎样】",
    `· 只有一成人愿意付钱：${told(size / 2)}元`,
    `· 次数少三成：${told(size * 0.7)}元`,
    `· 每次多花两成：${told(size * 1.2)}元`,
    "",
    "第2到第4步的比例、次数和价格都是假设。找十位这样的人问一问，把数字换成您问到的，再乘一遍。",
    "",
    dice.pick([
      "💡 数一数三公里内的同类店，乘以每天的客流，看两种算法差多少。",
      "💡 先看您一天最多能接多少单：市场再大，赚的也只是接得住的那一部分。",
    ]),
  ].join("\n");
}
