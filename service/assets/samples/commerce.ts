import type { GoodsKey } from "@/commerce/catalog/goods";
import type { PlotKey } from "@/commerce/catalog/plots";

/** How films sell where no sample says so, by the tool that makes them. */
export const toolManners: Record<number, "talk" | "diary" | "visit" | undefined> = {
  4: "talk",
  5: "diary",
  6: "visit",
};

/** What the templates of the commerce edition sell, in words that the studio knows. */
export const goodsLooks: Record<GoodsKey, string> = {
  coffee: "黑咖啡",
  tea: "茶",
  milktea: "奶茶",
  juice: "橙汁",
  noodles: "牛肉面",
  buns: "包子",
  dumplings: "水饺",
  bread: "吐司",
  cake: "蛋糕 粉色",
  mooncake: "月饼",
  cherry: "车厘子",
  peach: "水蜜桃",
  lipstick: "口红 红色",
  perfume: "香水",
  serum: "精华",
  cream: "面霜",
  sunscreen: "防晒霜",
  shampoo: "洗发水",
  thermos: "保温杯 绿色",
  pillow: "枕头 蓝色",
  candle: "蜡烛",
  lamp: "台灯",
  umbrella: "雨伞 蓝色",
  magnet: "冰箱贴",
  sofa: "沙发",
  gift: "礼盒 红色",
  headphones: "耳机",
  watch: "手表",
  phone: "手机",
  bag: "背包",
  sneaker: "运动鞋",
  bouquet: "花束",
  dress: "裙 粉色",
  cardigan: "开衫 米色",
  trench: "风衣",
  suit: "西装",
  qipao: "旗袍 绿色",
  hanfu: "汉服",
  hoodie: "卫衣",
  shirt: "白衬衫",
  jacket: "夹克",
  sportswear: "运动服",
  childdress: "裙 粉色",
  childhoodie: "卫衣 黄色",
  noodleshop: "牛肉面",
  coffeeshop: "咖啡",
  flowershop: "花束",
  bookshop: "橘猫",
  homestay: "海边",
  breakfast: "包子",
  teahouse: "茶",
  dessert: "蛋糕",
  hotpot: "火锅面",
};

/** Who shows the goods, and where. Each template takes the next ones. */
export const sellers = [
  "女生 长发 毛衣 米色",
  "女生 短发 衬衫 白色",
  "小伙 卫衣 蓝色",
  "女生 丸子头 裙 粉色",
  "女生 卷发 西装",
  "先生 衬衫",
  "女生 马尾 T恤 黄色",
  "女生 刘海 毛衣 红色",
  "小伙 鸭舌帽 T恤",
  "女生 贝雷帽 大衣",
  "妈妈 盘发 开衫",
];

export const salesPlaces = [
  "窗 清晨",
  "客厅 暖光",
  "街 黄昏",
  "花园 白天",
  "厨房 清晨",
  "城市 夕阳",
  "咖啡馆 白天",
  "卧室 暖光",
  "草原 清晨",
  "街 霓虹",
  "海边 夕阳",
  "书房 暖光",
  "棚拍 粉色背景",
];

/** Where goods stand alone. */
export const productStages = [
  "棚拍",
  "客厅 白天",
  "布景",
  "窗 清晨",
  "棚拍 粉色背景",
  "客厅 暖光",
  "棚拍 绿色背景",
  "棚拍 蓝色背景",
  "窗 黄昏",
  "棚拍 米色背景",
];

/** The people of a story, by the id of its sample. */
export const storyLooks: Record<number, readonly string[]> = {
  57: ["女生 毛衣 客厅 暖光", "婆婆 毛衣 厨房 暖光", "女生 盘发 衬衫 厨房 白天"],
  28: ["仙女 云海 晨", "仙尊 汉服 白色 云海 夜", "剑客 汉服 雪山 黄昏"],
  27: ["霸总 西装 办公室 夜", "女生 礼服 红色 城市 夜", "女生 卷发 西装 办公室 白天"],
  26: ["贵妃 簪花 汉服 红墙 黄昏", "娘娘 凤冠 汉服 宫殿 夜", "公主 汉服 粉色 花园 白天"],
  29: ["女生 马尾 校服 操场 白天", "少年 校服 教室 黄昏", "女生 双马尾 校服 图书馆 白天"],
  25: ["女生 大衣 街 雨夜", "先生 大衣 城市 夜", "女生 长发 风衣 咖啡馆 黄昏"],
  22: ["女生 毛衣 室内 暖光", "少年 卫衣 街 夜", "奶奶 毛衣 窗 黄昏"],
};

/** The people of a plot, where it isn't just somebody with the goods. */
export const plotLooks: Partial<Record<PlotKey, readonly string[]>> = {
  duo: ["情侣 毛衣 花园 黄昏", "情侣 衬衫 咖啡馆 白天", "情侣 大衣 街 夜"],
  wedding: ["婚礼 花园 黄昏", "婚礼 海边 夕阳", "婚礼 花园 白天"],
  friends: ["闺蜜 毛衣 客厅 暖光", "闺蜜 裙 花园 白天", "闺蜜 T恤 卧室 白天"],
  boss: ["霸总 西装 办公室 夜", "霸总 西装 办公室 白天"],
  chase: ["情侣 大衣 街 雨夜", "情侣 风衣 城市 夕阳", "情侣 毛衣 街 雪夜"],
  queen: ["女生 卷发 西装 办公室 夜", "女生 礼服 红色 城市 夜", "女生 长发 西装 办公室 白天"],
  trip: ["女生 草帽 裙 海边 白天", "女生 草帽 裙 海边 夕阳", "小伙 鸭舌帽 T恤 草原 清晨"],
};

/** Where and how clothes are worn, by the id of their sample. */
// biome-ignore format: four a line
export const clothesLooks: Record<number, string> = {
  13: "街 白天 回眸", 80: "公园 白天 挥手", 79: "商场 白天", 78: "街 黄昏",
  77: "卧室 白天", 76: "海边 夕阳", 75: "街 白天 抬头", 74: "街 黄昏",
  73: "城市 白天", 71: "棚拍 粉色", 70: "街 白天", 68: "街 霓虹",
  67: "卧室 暖光", 63: "棚拍 蓝色 挥手", 50: "江南 烟雨", 49: "办公室 白天",
  48: "花海 黄昏", 47: "棚拍", 46: "舞台 起舞", 45: "咖啡馆 白天",
  44: "银杏", 43: "花园 黄昏", 42: "街 夕阳", 41: "街 黄昏 侧脸",
  40: "城市 夕阳", 39: "商场 暖光", 38: "枫林", 36: "街 夜 回眸",
  14: "客厅 白天", 12: "街 清晨 侧脸", 11: "院子 白天", 10: "窗 黄昏",
  9: "小镇 黄昏", 8: "古城 黄昏", 7: "城市 黄昏", 6: "庭院 白天",
  4: "海边 白天", 69: "街 夕阳", 64: "卧室 白天", 61: "城市 白天",
  59: "街 夜", 58: "街 黄昏", 17: "办公室 白天", 16: "草原 清晨",
  15: "街 霓虹", 34: "花园 白天", 33: "乡村 黄昏", 31: "公园 白天",
  30: "街 白天",
};

/** Who wears them there, where that isn't a young woman. */
export const wearers: Record<number, string> = {
  69: "小伙",
  64: "少年",
  61: "小伙",
  59: "小伙",
  58: "先生",
  17: "先生",
  16: "小伙",
  15: "先生",
  34: "妈妈",
  33: "奶奶",
  31: "小女孩",
};

/** What is worn in the sample itself. */
export const sampleClothes = [
  "裙",
  "风衣",
  "西装",
  "毛衣 米色",
  "卫衣",
  "裙 粉色",
  "大衣",
  "衬衫 白色",
];

/** Those who can play in any template. */
export const actorLooks = {
  woman: [
    "女生 长发 T恤 白色",
    "女生 短发 毛衣",
    "女生 丸子头 T恤",
    "女生 卷发 衬衫 白色",
    "女生 马尾 卫衣",
    "女生 刘海 毛衣 米色",
    "妈妈 盘发 衬衫",
    "女生 双马尾 T恤 黄色",
    "女生 长发 西装",
    "女生 短发 眼镜 衬衫",
    "女生 卷发 裙",
    "女生 辫子 毛衣 蓝色",
  ],
  man: [
    "小伙 T恤 白色",
    "先生 西装",
    "少年 卫衣",
    "先生 眼镜 衬衫 白色",
    "小伙 毛衣",
    "先生 大衣",
    "小伙 衬衫 蓝色",
    "少年 T恤 黄色",
    "大叔 衬衫",
    "小伙 夹克",
    "先生 毛衣 米色",
    "小伙 运动服",
  ],
} as const;
