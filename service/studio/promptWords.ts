/** Whom or what a prompt may be about, with the words that the studio knows for it. */
const subjects: [RegExp, string][] = [
  [/姓氏头像/, "山水 风景"],
  [/自驾|敞篷|汽车|小车|房车/, "汽车 田野"],
  [/贵妃|皇后|宫女|妃子/, "王妃"],
  [/木兰|女将军|女战士/, "女将军 铠甲 雪山"],
  [/将军|骑士|战士|机甲|机器人/, "将军 铠甲"],
  [/仙女|仙子|嫦娥|神女/, "仙女"],
  [/小女孩|小姑娘|女童/, "小女孩"],
  [/小男孩|小朋友|男童|小孙子|宝宝/, "小男孩"],
  [/奶奶|外婆/, "奶奶"],
  [/爷爷|外公|老人/, "爷爷"],
  [/侠客|剑客|书生/, "剑客"],
  [/新娘/, "新娘"],
  [/情侣|夫妻/, "情侣"],
  [/一家三口|一家人/, "一家"],
  [/少女|女孩|女生|女子|女郎|女人|美女|姑娘|妈妈|模特/, "女"],
  [/少年|男孩|男生|男子|男人|帅哥|小丑|年轻人|爸爸/, "男"],
  [/熊猫/, "熊猫"],
  [/猫/, "猫"],
  [/狗|犬|柯基|柴犬/, "狗"],
  [/兔/, "兔"],
  [/狐/, "狐"],
  [/熊/, "熊"],
  [/精灵|怪兽|刺猬|小龙|恐龙/, "小精灵"],
  [/奶茶/, "奶茶"],
  [/咖啡/, "咖啡"],
  [/茶(?!馆|园)/, "茶"],
  [/香水|香薰|台灯|阅读灯/, "香水 棚拍"],
  [/口红/, "口红"],
  [/面霜|护肤|精华/, "精华"],
  [/蛋糕|甜品/, "蛋糕"],
  [/汽水|气泡水|橙汁|果汁|饮料|啤酒|红酒/, "饮料"],
  [/桃(?!花)|橙|草莓|苹果|柠檬|樱桃|水果/, "水果"],
  [/西瓜/, "西瓜"],
  [/包子|小笼|早餐|点心/, "包子"],
  [/拉面|牛肉面|面馆|火锅|面条|小吃|美食/, "美食"],
  [/手表/, "手表"],
  [/耳机/, "耳机"],
  [/手机/, "手机"],
  [/运动鞋|球鞋|高跟鞋|鞋/, "鞋"],
  [/手袋|背包|包包/, "包包"],
  [/礼盒|礼物|冰箱贴|文创/, "礼盒"],
  [/沙发/, "沙发"],
];
/** What a picture shows when there is nobody and nothing to look at. */
const views = /山水|瀑布|长卷|风景|园林|城市|街道|便利店|海边|星空|建筑/;

/** Kinds of pictures and passers-by. */
const asides = /儿童绘本|绘本|漫画|插画|海报|封面|孩子|人们|行人|店员/;
const misleading = new RegExp(
  [asides, ...subjects.map(([pattern]) => pattern)].map(({ source }) => source).join("|"),
  "g",
);

/**
 * A prompt in the studio's own words. It names many things; the picture is about the first of them, and
 * the rest tells of place, hour and colour. Where it names nothing, it is about something else.
 */
export function studioWords(prompt: string, otherwise = ""): string {
  const found = subjects
    .map(([pattern, words]) => ({ words, at: prompt.search(pattern) }))
    .filter(({ at }) => at >= 0)
    .sort((one, other) => one.at - other.at);
  const [subject] = found;
  const isView = !subject && views.test(prompt);
  return `${subject?.words ?? (isView ? "风景" : otherwise)} ${prompt.replace(misleading, " ")}`;
}

const sayings = ["清风徐来", "岁月静好", "春和景明", "花好月圆", "山高水长", "万物可爱"];

export interface Title {
  title: string;
  /** The prompt says what is to be written. */
  isAsked: boolean;
}

/** A few signs to write on a picture: what the prompt asks for, a short beginning of it, or a saying. */
export function titleOf(prompt: string, seed: number): Title {
  const asked =
    /[“"「《]([^”"」》]{1,16})[”"」》]/.exec(prompt)?.[1] ??
    /(?:写着|题字|台词|标题)：([^。]{2,16})/.exec(prompt)?.[1];
  if (asked) return { title: asked, isAsked: true };
  const [beginning = ""] = prompt.match(/[\p{L}\p{N}]+/u) ?? [];
  const isShort = beginning.length >= 2 && beginning.length <= 7;
  const saying = sayings[seed % sayings.length] ?? "";
  return { title: isShort ? beginning : saying, isAsked: false };
}
