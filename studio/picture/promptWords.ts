import { nobody } from "./words";

type Names = readonly (readonly [RegExp, string])[];

/** Whom prompts are about, with the words that the studio knows for them. */
const people: Names = [
  [/宇航员|太空人/, "男 宇航服 太空"],
  [/贵妃|皇后|宫女|妃子/, "王妃"],
  [/木兰|女将军|女战士/, "女将军 头盔 铠甲 雪山 半身"],
  [/将军|骑士|战士|机甲|副将|小兵|士兵/, "将军 铠甲"],
  [/仙女|仙子|嫦娥|神女/, "仙女"],
  [/公主|王后|女王/, "公主"],
  [/爷爷[和跟、]?奶奶|奶奶[和跟、]?爷爷|老两口|老夫妻/, "爷爷奶奶"],
  [/小女孩|小姑娘|女童|女儿|妹妹/, "小女孩"],
  [/小男孩|小朋友|男童|儿子|弟弟|小孙子|宝宝|(?<!的)孩子们?(?=[和在骑抱跑])/, "小男孩"],
  [/奶奶|[外婆]婆/, "奶奶"],
  [/爷爷|外公|老人/, "爷爷"],
  [/侠客|剑客|书生|仙尊|仙君|道长/, "剑客"],
  [/妈妈[^，。；]*(?:儿子|男孩)|(?:儿子|男孩)[^，。；]*妈妈|母子/, "母子"],
  [/妈妈[^，。；]*(?:宝宝|孩子|女儿)|(?:宝宝|孩子|女儿)[^，。；]*妈妈|亲子|母女/, "母女"],
  [/爸爸[^，。；]*(?:儿子|男孩)|(?:儿子|男孩)[^，。；]*爸爸|父子/, "父子"],
  [/爸爸[^，。；]*(?:宝宝|孩子|女儿)|(?:宝宝|孩子|女儿)[^，。；]*爸爸|父女/, "父女"],
  [/新娘/, "新娘"],
  [/结婚照|婚纱照/, "情侣 婚礼"],
  [/情侣|夫妻/, "情侣"],
  [/一家[三四五]口|一家人|全家/, "全家"],
  [/老师|教师/, "女 衬衫"],
  [/男[^，。；]{0,2}(?:医生|护士)/, "男 医生"],
  [/医生|护士/, "女 医生"],
  [/厨师(?!帽)/, "男 厨师帽 衬衫"],
  [/快递员|外卖员|骑手/, "男 鸭舌帽 卫衣"],
  [/保安|门卫/, "男 衬衫"],
  [/总裁|老板|店长/, "先生 西装"],
  [
    /少女|女孩|女生|女子|女郎|女人|美女|姑娘|妈妈|姐姐|阿姨|女士|儿媳|妻子|太太|模特|主播|博主|学生|同学|白领|歌手|舞者|她/,
    "女",
  ],
  [
    /少年|男孩|男生|男子|男人|帅哥|小丑|男士|先生|大叔|小伙|哥哥|工人|农民|警察|消防员|年轻人|爸爸|程序员|丈夫|父亲|船长|他(?!们)|[一有]个?人(?![们物气山])/,
    "男",
  ],
];

const species =
  "橘猫 暹罗猫 小熊猫 熊猫 猫 柯基 哈士奇 萨摩耶 泰迪 金毛 柴犬 狗 犬 兔 狐 老虎 小虎 狮子 考拉 仓鼠 小鹿 小猪 北极熊 熊 企鹅 小鸡 恐龙 雪人 机器人";
const animals: Names = [
  [/刺猬|松鼠|精灵|怪兽/, "小精灵"],
  [/(?<!小)鹿(?!角)/, "小鹿"],
  [/宠物(?![狗猫犬])/, "猫"],
  [/(?<!恐)龙(?![井虾眼门])/, "小龙"],
  ...species.split(" ").map((name) => [new RegExp(name), name] as const),
];

const goods: Names = [
  [/汽车|[小轿跑]车/, "汽车"],
  [/飞机|客机/, "飞机"],
  [/火车|高铁|列车/, "火车"],
  [/圣诞树/, "圣诞树"],
  [/(?:一只|小)[^，。；]{0,3}鸟/, "仙鹤"],
  [/[足皮]球(?!场)|(?<=[追玩]).?球/, "足球"],
  [/(?:一?[束朵盆把捧]|花瓶)[^，。；]{0,3}向日葵|^向日葵$/, "向日葵花束"],
  [/奶茶|奶昔|果茶/, "奶茶"],
  [/咖啡(?![馆店厅色])|拿铁|可可/, "咖啡"],
  [/茶(?![馆园室山色])/, "茶"],
  [/香水/, "香水"],
  [/蜡烛|香薰/, "蜡烛"],
  [/(?<!舞)台灯|阅读灯/, "台灯"],
  [/口红/, "口红"],
  [/面[霜膜]|乳液|护手霜/, "面霜"],
  [/护肤|精华|防晒|洗发水|沐浴/, "精华"],
  [/花束|捧花|一束(?!光)|玫瑰|鲜花|郁金香|康乃馨/, "花束"],
  [/面包|吐司|法棍|可颂|牛角包|烘焙/, "面包"],
  [/粽子/, "粽子"],
  [/月饼/, "月饼"],
  [/饺子|馄饨/, "饺子"],
  [/蛋糕|甜品/, "蛋糕"],
  [/橙(?![色红黄])/, "橙汁"],
  [/汽水|气泡水|果汁|饮料|[啤红]酒/, "饮料"],
  [/(?<!樱)桃(?![花红色])/, "桃子"],
  [/苹果(?!手机|电脑)/, "苹果"],
  [/冰[淇激]淋|甜筒|雪糕/, "冰淇淋"],
  [/汉堡/, "汉堡"],
  [/[披比]萨/, "披萨"],
  [/米饭|盖饭|炒饭/, "米饭"],
  [/草莓|柠檬|樱桃|水果/, "水果"],
  [/西瓜/, "西瓜"],
  [/包子|小笼|早餐|点心/, "包子"],
  [/拉面|牛肉面|面馆|火锅|面条|小吃|美食/, "美食"],
  [/手表/, "手表"],
  [/耳机/, "耳机"],
  [/手机/, "手机"],
  [/电脑/, "电脑"],
  [/运动鞋|球鞋|高跟鞋|鞋/, "鞋"],
  [/手提包|手袋|背包|皮包|包包/, "包包"],
  [/礼盒|礼物/, "礼盒"],
  [/冰箱贴|文创/, "冰箱贴"],
  [/沙发/, "沙发"],
  [/(?<!降落)伞/, "雨伞"],
  [/保温杯/, "保温杯"],
  [/抱枕/, "抱枕"],
  [/钢琴/, "钢琴"],
];

/** What a picture shows when there is nobody and nothing to look at. */
const views =
  /山水|瀑布|长卷|风景|园林|城市|街道|便利店|海边|星空|建筑|古镇|水乡|[木小]屋|大厦|高楼/;

/** Looks of things that sound like people. */
const manners = /帅气?|仙气|男女|[男女]性|[男女]款|姐|妃/;

/** Kinds of pictures, passers-by, and what would be taken for a small friend or a colour of clothes. */
const asides =
  /仙鹤|[白黑灰蓝]色的?[雾烟云光]|美食摄影|宠物|数码|儿童绘本|绘本|漫画|插画|海报|封面|孩子|人们|行人|店员|水滴|水珠|蓝天/;
const misleading = new RegExp(
  [asides, manners, ...[...people, ...animals, ...goods].map(([pattern]) => pattern)]
    .map(({ source }) => source)
    .join("|"),
  "g",
);

/** What is seen through a window is not where a picture plays, and what is to be written isn't seen. */
const outside = /窗外[^，。；]*/g;
const written = /“[^”]*”|「[^」]*」|《[^》]*》/g;
/** Places that the studio knows by other names. */
const places: Names = [
  [
    /厨房|书房|[餐木书]桌|卧室|客厅|咖啡[馆店厅]|茶室|书店|地铁|教室|[上讲]课|黑板|图书馆|实验室|宿舍|[书衣][架柜]/,
    "室内",
  ],
  [/酒店|大[堂厅]|商场|车厢|[面餐茶]馆|[花饭酒]店|店[里内]|柜台|阳台/, "室内"],
  [/公司|电梯|会议|面试/, "办公室"],
  [/[小老]街|巷子|夜市|小摊|早餐铺|公交站|站台/, "街"],
  [/古镇|水乡|石桥|乌篷船/, "水乡"],
  [/江南|雨巷/, "庭院"],
  [/[木小]屋/, "木屋"],
  [/高楼|大厦|摩天/, "城市"],
  [/深色|[黑暗深][^，。；]{0,3}背景|背景[^，。；]{0,3}[黑暗深]/, "暗调"],
  [/露营|帐篷|体育场|球场|操场|校园/, "草原"],
  [/院子|小院/, "庭院"],
  [/春节|新年|舞狮|元宵|庙会/, "灯会"],
  [/山[谷顶坡]|峡谷|悬崖|长城|热气球/, "高山"],
  [/河边|湖/, "江"],
  [/灯塔|帆船|轮船|鲸|海豚/, "海"],
  [/火箭|飞船|月球|行星|星际|身后是星空/, "星河"],
  [/自行车|摩托|电动车/, "街"],
  [/蝴蝶|花朵|[开鲜]花|花上|盆栽/, "花园"],
];

const giving = /(?:送给?|献给|适合|像)$/;
const holding = /[拿捧端抱举握持喝吃戴敲看用背提撑打][^，。；]{0,6}$/;

interface Found {
  words: string;
  at: number;
  end: number;
}

/** Each that a prompt names, in its order; of names within names the longest. */
function findAll(prompt: string, names: Names): Found[] {
  const found = names.flatMap(([pattern, words]): Found[] => {
    const { index: at, 0: name } = pattern.exec(prompt) ?? { index: 0, 0: "" };
    return name ? [{ words, at, end: at + name.length }] : [];
  });
  return found
    .filter((one) => !found.some((other) => isWithin(one, other)))
    .sort((one, other) => one.at - other.at);
}

const isWithin = (one: Found, other: Found) =>
  other.at <= one.at && one.end <= other.end && other.end - other.at > one.end - one.at;

/** In "草莓奶昔" the last word tells what it is; what is in a gift box is worth more than the box. */
const isSaid = ({ end }: Found, index: number, all: Found[]) => {
  const next = all[index + 1];
  return next?.at !== end || next.words === "礼盒";
};

/** The last colour before a thing, or that of the clothes. */
const colourIn = (text: string) => {
  const [, colour] = /.*([红橙黄绿蓝紫粉白黑灰])[色裙衫袍衣衬西]/.exec(text) ?? [];
  return colour ? `${colour}色` : "";
};
const clothes = /[^，。；]*[裙衫袍衣装裤]|[^，。；]*(?:外套|夹克|披风|斗篷|服(?!务))/;
const clauseBefore = (prompt: string, at: number) =>
  /[^，。；]*$/.exec(prompt.slice(0, at))?.[0] ?? "";

/** People come first, then animals, each with what belongs to them; then things. */
function subjectOf(prompt: string): string | undefined {
  // Who rides isn't seen.
  if (/自驾|敞篷|房车|露营车/.test(prompt)) return "房车 田野";
  const things = findAll(prompt, goods).filter(isSaid);
  const [animal, friend] = findAll(prompt, animals);
  const person = findAll(prompt, people).find(({ at, end }) => {
    const reach = prompt[end] === "的" ? end + 9 : end + 1;
    const isOwner =
      things.some((thing) => thing.at >= end && thing.at < reach) ||
      /^的?(?:卧室|房间|宿舍|衣柜)/.test(prompt.slice(end));
    return !isOwner && !giving.test(prompt.slice(0, at));
  });
  const [thing] = things;
  if (person) {
    const held = things.find(({ at }) => holding.test(clauseBefore(prompt, at)));
    const colour = colourIn(clothes.exec(prompt)?.[0] ?? "");
    return [person, held ?? animal].map((each) => each?.words).join(" ") + colour;
  }
  if (animal) return [animal, friend, thing].map((each) => each?.words).join(" ");
  return thing && `${thing.words} ${colourIn(clauseBefore(prompt, thing.at))}`;
}

/** Whom a prompt is about: "男" or "女" for anyone, or someone in particular. */
export const roleIn = (prompt: string): string | undefined => findAll(prompt, people)[0]?.words;

export const namesSubject = (prompt: string) => subjectOf(prompt) !== undefined;

/**
 * A prompt in the studio's own words: whom or what it is about, and then what it tells of place, hour and
 * colour. Where it names nothing, it is about something else.
 */
export function studioWords(prompt: string, otherwise = nobody): string {
  const scene = prompt.replace(outside, "窗").replace(written, " ");
  const subject = subjectOf(scene) ?? (views.test(scene) ? "风景" : otherwise);
  const [place] = findAll(scene, places);
  return `${subject} ${scene.replace(misleading, " ")} ${place?.words ?? ""}`;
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

/** What stands over the door of a shop: its name, or what is sold there. */
export function shopIn(prompt: string): string {
  const { title, isAsked } = titleOf(prompt, 0);
  const [kind] = /[^，。；、的一家个间座]{1,5}[店馆铺坊屋]/.exec(prompt) ?? ["小店"];
  return isAsked ? title : kind;
}

/** What is said in a comic stands in quotation marks, each line after what happens. */
export const spokenIn = (text: string) =>
  [...text.matchAll(/([^“”]*)“([^”]+)”/g)].map(([, before = "", line = ""]) => ({ before, line }));
