import type { Creature, OutfitName } from "../animals/pets";
import type { CostumeName } from "../clothes/costumes";
import type { HeadwearName } from "../clothes/headwear";
import type { HairStyle } from "../figures/hair";
import type { Age } from "../figures/person";
import type { PoseName } from "../figures/poses";
import type { RoomName } from "../places/rooms";
import type { SettingName } from "../places/settings";
import { type Colour, tone } from "../renderer/colour";
import type { ThingName } from "../things/things";
import type { Brief, Shot } from "./brief";
import type { MoodName } from "./mood";
import type { StyleName } from "./styles";

type Words<T> = readonly (readonly [RegExp, T])[];

/** The first entry whose words stand in the text. */
export const find = <T>(text: string, words: Words<T>): T | undefined =>
  words.find(([pattern]) => pattern.test(text))?.[1];

/** The entry that the text names first. */
export function firstIn<T>(text: string, words: Words<T>): T | undefined {
  const found = words
    .map(([pattern, value]) => ({ at: text.search(pattern), value }))
    .filter(({ at }) => at >= 0);
  return found.sort((one, other) => one.at - other.at)[0]?.value;
}

const animals: Words<Creature> = [
  [/小芽|种子精灵/, "sprout"],
  [/蘑菇/, "mushroom"],
  [/云宝|云朵精灵/, "cloud"],
  [/星星精灵|小星星/, "star"],
  [/水滴|史莱姆|果冻/, "drop"],
  [/小龙|恐龙|龙宝/, "dragon"],
  [/雪人/, "snowman"],
  [/机器人/, "robot"],
  [/仙人掌/, "cactus"],
  [/汤圆|团子/, "dumpling"],
  [/小火苗|火焰精灵/, "flame"],
  [/草莓精灵|莓莓/, "strawberry"],
  [/小鸡|小鸭/, "chick"],
  [/企鹅/, "penguin"],
  [/小熊猫/, "redpanda"],
  [/熊猫/, "panda"],
  [/橘猫/, "tabby"],
  [/暹罗猫?/, "siamese"],
  [/猫|喵/, "cat"],
  [/柯基/, "corgi"],
  [/哈士奇|二哈/, "husky"],
  [/萨摩耶/, "samoyed"],
  [/泰迪|贵宾犬/, "poodle"],
  [/金毛/, "retriever"],
  [/狗|犬|柴/, "dog"],
  [/兔/, "rabbit"],
  [/狐狸?/, "fox"],
  [/老虎|小虎|虎宝/, "tiger"],
  [/狮子|小狮/, "lion"],
  [/考拉|树袋熊/, "koala"],
  [/仓鼠/, "hamster"],
  [/小鹿|梅花鹿/, "deer"],
  [/小猪|猪猪/, "pig"],
  [/北极熊/, "polar"],
  [/熊/, "bear"],
  [/小精灵|卡通精灵|怪兽|精灵宝/, "spirit"],
  [/宠物|萌宠/, "cat"],
];

export const outfits: Words<OutfitName> = [
  [/西装|礼服|绅士/, "suit"],
  [/唐装|汉服|新年装/, "brocade"],
  [/披风|龙袍|斗篷/, "cape"],
  [/雨衣/, "raincoat"],
  [/毛衣/, "jumper"],
  [/围巾/, "scarf"],
  [/铃铛/, "bell"],
  [/领结|蝴蝶结/, "bow"],
  [/墨镜/, "shades"],
];

/** The animals that words name, each once, in their order. */
export function animalsIn(text: string): Creature[] {
  const found: { animal: Creature; at: number }[] = [];
  let rest = text;
  for (const [pattern, animal] of animals) {
    const at = rest.search(pattern);
    if (at < 0) continue;
    found.push({ animal, at });
    rest = rest.replaceAll(new RegExp(pattern, "g"), (name) => " ".repeat(name.length));
  }
  return found.sort((one, other) => one.at - other.at).map(({ animal }) => animal);
}

export const goods: Words<ThingName> = [
  [/口红|唇/, "lipstick"],
  [/香水/, "perfume"],
  [/精华|护肤|美妆/, "serum"],
  [/面霜|乳霜/, "cream"],
  [/手机壳|手机|数码/, "phone"],
  [/圣诞树/, "tree"],
  [/向日葵花束/, "sunflowers"],
  [/[足皮]球/, "ball"],
  [/苹果/, "apple"],
  [/冰淇淋/, "icecream"],
  [/汉堡/, "burger"],
  [/披萨/, "pizza"],
  [/米饭/, "rice"],
  [/耳机/, "headphones"],
  [/麦克风|唱歌|歌手|配音|播音/, "microphone"],
  [/唱片|专辑/, "record"],
  [/钢琴|纯音乐/, "piano"],
  [/地球仪|翻译/, "globe"],
  [/电脑|幻灯片|PPT/, "laptop"],
  [/手表|腕表/, "watch"],
  [/包包|手袋|皮包/, "bag"],
  [/鞋/, "sneaker"],
  [/奶茶/, "bubbletea"],
  [/咖啡(?!馆|厅|店)/, "coffee"],
  [/茶(?!园|馆)/, "tea"],
  [/面条|拉面|火锅|小吃|美食|牛肉面/, "noodles"],
  [/粽子/, "zongzi"],
  [/月饼/, "mooncake"],
  [/饺子/, "dumplings"],
  [/面包/, "bread"],
  [/蜡烛/, "candle"],
  [/台灯/, "lamp"],
  [/冰箱贴/, "magnet"],
  [/桃子/, "peach"],
  [/橙汁/, "juice"],
  [/花束/, "bouquet"],
  [/包子|点心|早餐/, "buns"],
  [/蛋糕|甜品|生日/, "cake"],
  [/樱桃|水果/, "fruit"],
  [/西瓜/, "melon"],
  [/礼盒|礼物/, "gift"],
  [/露营车|房车/, "van"],
  [/汽车/, "car"],
  [/飞机/, "plane"],
  [/火车/, "train"],
  [/沙发/, "sofa"],
  [/雨伞/, "umbrella"],
  [/机车|摩托/, "motorbike"],
  [/仙鹤|白鹤/, "crane"],
  [/保温杯/, "thermos"],
  [/抱枕/, "pillow"],
  [/饮料|果汁|酒(?!店)|瓶/, "bottle"],
];

export const rooms: Words<RoomName> = [
  [/卧室/, "bedroom"],
  [/厨房|餐厅/, "kitchen"],
  [/书房|工作室/, "study"],
  [/咖啡馆|咖啡厅|咖啡店/, "cafe"],
  [/客厅|装修|家居/, "living"],
];

/** Keeps people out of a picture whose words name only things that the studio can't show, or a season. */
export const nobody = "无人";

export const ages: Words<Age> = [
  [/小女孩|女童|萌娃|女儿/, "girl"],
  [/小男孩|男童|儿童|孩子|宝宝/, "boy"],
  [/奶奶|外婆|老太/, "grandmother"],
  [/爷爷|外公|老人|老爷/, "grandfather"],
  [/女|姑娘|仙(?!人掌)|公主|妃|皇后|新娘|妈妈|姐|美人|主播|模特|达人/, "woman"],
  [/霸总|总裁|男|先生|少爷|少年|小伙|将军|帅|书生|剑客|父亲|爸爸/, "man"],
];

export const wear: Words<CostumeName> = [
  [/铠甲/, "armour"],
  [/斗篷|披风/, "cloak"],
  [/藏族|蒙古族/, "robe"],
  [/傣族/, "sarong"],
  [/彝族|维吾尔/, "waistcoat"],
  [/衬衫/, "shirt"],
  [/西装外套|休闲西装/, "blazer"],
  [/仙(?!人掌)|飞天|神女/, "fairy"],
  [/盔甲|将军|战士|武将/, "armour"],
  [/旗袍|民国/, "qipao"],
  [/婚纱|新娘|礼服|婚礼/, "gown"],
  [/汉服|和服|古风|古装|国[风潮]|宫|公主|书生|剑客|江湖|王妃/, "hanfu"],
  [/民族|苗族|藏族|傣族|彝族/, "festival"],
  [/医生|白大褂/, "doctor"],
  [/宇航服/, "spacesuit"],
  [/西装|商务|霸总|总裁|职场|律师/, "suit"],
  [/运动|健身|跑步|篮球|足球|瑜伽/, "sport"],
  [/大衣|风衣|夹克|秋/, "coat"],
  [/卫衣|街头|潮流|嘻哈|赛博/, "hoodie"],
  [/毛衣|冬|雪/, "knit"],
  [/裙|夏|海边|田园|春/, "dress"],
  [/T恤|校园|青春|跳舞/, "tee"],
  [/证件照|形象照/, "suit"],
];

export const hats: Words<HeadwearName> = [
  [/苗族|银冠/, "silver"],
  [/藏族|皮帽/, "fur"],
  [/蒙古族|珊瑚/, "beads"],
  [/傣族|簪花/, "blossoms"],
  [/彝族|头帕/, "turban"],
  [/维吾尔|小花帽/, "doppa"],
  [/凤冠/, "phoenix"],
  [/斗笠/, "bamboo"],
  [/乌纱/, "official"],
  [/头纱/, "veil"],
  [/草帽/, "straw"],
  [/贝雷帽/, "beret"],
  [/毛线帽/, "beanie"],
  [/鸭舌帽|棒球帽/, "cap"],
  [/学士帽/, "mortarboard"],
  [/厨师帽/, "chef"],
  [/皇冠|王冠/, "crown"],
  [/宇航服/, "visor"],
  [/头盔/, "helmet"],
  [/安全帽/, "hardhat"],
  [/生日帽/, "party"],
  [/鹿角/, "antlers"],
  [/花环|花冠/, "wreath"],
];

/** How people hold themselves, where the words say it. */
export const bearings: Words<PoseName> = [
  [/回眸|回头/, "glance"],
  [/侧脸|侧颜|侧影/, "aside"],
  [/背影/, "away"],
  [/仰望|抬头/, "upward"],
  [/低头|垂眸/, "lowered"],
  [/托腮|沉思/, "think"],
  [/抱臂/, "crossed"],
  [/叉腰/, "hip"],
  [/挥手|招手/, "wave"],
  [/作揖|行礼/, "clasp"],
  [/漫步|走来/, "walk"],
];

export const places: Words<SettingName> = [
  [/雪.*木屋|木屋.*雪/, "snowhut"],
  [/木屋/, "hut"],
  [/水乡/, "watertown"],
  [/红墙|宫墙/, "wall"],
  [/银杏|枫|落叶|秋叶/, "autumn"],
  [/沙[漠丘]|大漠|敦煌|戈壁/, "desert"],
  [/荷塘|荷花|莲/, "lotus"],
  [/梯田|茶山|茶园/, "terraces"],
  [/花海|花田|向日葵|薰衣草|油菜花/, "blossom"],
  [/落地窗|办公室|会议室/, "office"],
  [/星河|银河|太空|宇宙|星球/, "galaxy"],
  [/海底|水下/, "reef"],
  [/暗调|布景/, "canvas"],
  [/灯会|天灯|花灯|孔明灯/, "lanterns"],
  [/梅花|红梅|踏雪寻梅/, "plum"],
  [/仙境|云端|云海|天宫|仙侠/, "heaven"],
  [/宫|古城|长安|大唐/, "palace"],
  [/水墨|山水|江(?!南)|高山|雪山/, "mountains"],
  [/花园|园林|桃花|樱花|庭院|江南/, "garden"],
  [/街|霓虹|夜市|赛博/, "street"],
  [/舞台|演唱会|跳舞|舞蹈|唱歌/, "stage"],
  [/证件照|影棚|纯色|棚拍/, "studio"],
  [/海|沙滩/, "sea"],
  [/草[原地坪坡]|公园|田野|乡村|田园|麦田/, "meadow"],
  [/雪/, "snow"],
  [/竹/, "forest"],
  [/森林|树林|林间/, "woods"],
  [/城市|都市|大厦|写字楼|商务|总裁|霸总|职场/, "city"],
  [/室内|房间|家里|教室|窗/, "room"],
];

/** Not what keeps it off, nor what comes after it. */
export const rainy = /雨(?![伞衣鞋靴后过花])/;

export const hours: Words<MoodName> = [
  [/霓虹|赛博|夜景/, "neon"],
  [/清晨|早晨|日出|晨/, "dawn"],
  [/黄昏|晚霞|傍晚/, "dusk"],
  [/夕阳|日落|金色|秋/, "golden"],
  [/夜|月[光亮]|圆月|星空/, "night"],
  [/水墨|雾|烟雨|江南/, "mist"],
  [/雪|冬/, "snow"],
  [rainy, "rain"],
  [/灯光|烛|暖光/, "lamp"],
  [/棚|证件照|纯色/, "studio"],
  [/白天|晴|夏|春|阳光/, "day"],
];

export const looks: Words<StyleName> = [
  [/水墨/, "ink"],
  [/油画/, "oil"],
  [/漫画|动漫风/, "comic"],
  [/素描|线稿/, "sketch"],
  [/像素/, "pixel"],
  [/老照片|复古|胶片/, "film"],
  [/黑白/, "mono"],
];

/** What a text says of the colours behind its subject. */
export const background = /背景[^，。；]{0,6}|[^，。； ]{0,5}背景/;
const shade = /[^，。； ]{0,5}色[调系]/;

export const tints: Words<number> = [
  [/[米棕驼杏]色|奶油色/, 70],
  [/红(?!墙|梅)/, 25],
  [/橙/, 55],
  [/黄(?!昏)|金(?![属毛融])/, 85],
  [/绿|青/, 155],
  [/蓝/, 250],
  [/紫/, 300],
  [/粉/, 5],
];

export const plains: Words<Colour> = [
  [/白色/, tone(0.94, 0.012, 90)],
  [/黑色/, tone(0.22, 0.015, 260)],
  [/[灰银]色/, tone(0.62, 0.01, 250)],
];

export const shots: Words<Shot> = [
  [/大特写/, "face"],
  [/远景|天地之间/, "far"],
  [/全身|跳舞|舞蹈|走秀|奔跑|穿搭/, "full"],
  [/半身|带货|手持|展示|介绍|主播/, "half"],
  [/头像|特写|证件照|写真|妆/, "close"],
];

/** How a woman or girl has her hair cut, where the words say it. */
export const cuts: Words<HairStyle> = [
  [/短发/, "bob"],
  [/长发/, "long"],
  [/卷发|羊毛卷|大波浪/, "curls"],
  [/双马尾/, "twins"],
  [/马尾/, "ponytail"],
  [/丸子头|盘发/, "bun"],
  [/刘海/, "bangs"],
  [/辫/, "braids"],
];
export const namesHair = (text: string) => find(text, cuts) !== undefined;

/** What hair is dyed in, where the words say it. */
const dye = /[白银金粉红橙蓝绿紫]色?的?(?=[长短卷直头秀]{0,2}发(?![展布光生]))/;
const dyes: Words<Colour> = [
  [/[白银]/, tone(0.9, 0.01, 250)],
  [/金/, tone(0.8, 0.1, 85)],
  [/粉/, tone(0.76, 0.12, 0)],
  [/红/, tone(0.45, 0.15, 28)],
  [/橙/, tone(0.65, 0.15, 50)],
  [/蓝/, tone(0.5, 0.12, 255)],
  [/绿/, tone(0.55, 0.1, 160)],
  [/紫/, tone(0.5, 0.13, 305)],
];
export const dyeIn = (text: string) => find(dye.exec(text)?.[0] ?? "", dyes);
/** For the colours of clothes. */
export const withoutDye = (text: string) => text.replace(dye, "");

/** Who stands together, the first in front. */
export const groups: Words<readonly [Age, ...Age[]]> = [
  [/爷爷奶奶|老两口|白头/, ["grandmother", "grandfather"]],
  [/全家/, ["woman", "man", "girl"]],
  [/婚礼|情侣|夫妻|恋人|新郎/, ["woman", "man"]],
  [/闺蜜|姐妹/, ["woman", "woman"]],
  [/父女/, ["man", "girl"]],
  [/父子/, ["man", "boy"]],
  [/母子/, ["woman", "boy"]],
  [/母女|亲子/, ["woman", "girl"]],
];

/** The colour of the background, where the words name it. */
export function groundIn(text: string): Brief["ground"] {
  const [words = ""] = background.exec(text) ?? shade.exec(text) ?? [];
  return firstIn(words, tints) ?? (words.includes("白") ? "white" : undefined);
}
