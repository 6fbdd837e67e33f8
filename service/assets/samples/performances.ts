import { playImageCatalog } from "@/videos/dance/playImageCatalog";
import { type EffectProfile, effectProfiles, effectTool } from "@/videos/effects/effectTools";
import type { JobOf } from "../../../studio/studio";

type Act = JobOf<"performance">["act"];

/** Who is seen in the samples, and where, in words that the studio knows. */
const casts = {
  dancers: [
    "女生 马尾 卫衣 舞台 全身",
    "女生 长发 裙 粉色 海边 夕阳 全身",
    "少年 T恤 街 霓虹 全身",
    "女生 丸子头 运动 蓝色 操场 白天 全身",
    "小伙 卫衣 红色 城市 黄昏 全身",
    "奶奶 毛衣 花园 白天 全身",
    "女生 贝雷帽 毛衣 黄色 棚拍 全身",
    "姑娘 汉服 红色 古城 白天 全身",
    "爷爷 衬衫 庭院 白天 全身",
    "女生 短发 T恤 白色 街 白天 全身",
  ],
  children: [
    "小女孩 裙 粉色 花园 白天 全身",
    "小男孩 T恤 黄色 操场 白天 全身",
    "小女孩 毛衣 红色 室内 全身",
    "小男孩 卫衣 蓝色 公园 白天 全身",
    "小女孩 花环 裙 花海 全身",
    "小男孩 运动 舞台 全身",
  ],
  girls: [
    "小女孩 裙 白色 舞台 全身",
    "小女孩 公主 裙 粉色 花海 全身",
    "小女孩 辫 裙 黄色 花园 白天 全身",
  ],
  fighters: [
    "少年 汉服 黑色 竹林 雾 全身",
    "女生 运动 红色 操场 白天 全身",
    "剑客 先生 雪山 全身",
    "爷爷 汉服 白色 庭院 清晨 全身",
  ],
  pets: [
    "橘猫 室内 暖光 特写",
    "柯基 草原 白天 特写",
    "兔 花海 白天 特写",
    "金毛 海边 夕阳 特写",
    "布偶猫 舞台 灯光 特写",
    "二哈 雪 特写",
  ],
  couples: ["女生 长发 大衣 雪 全身", "女生 裙 白色 花海 夕阳 全身", "女生 裙 蓝色 海边 黄昏 全身"],
  festive: [
    "小女孩 汉服 红色 灯会 夜 全身",
    "姑娘 旗袍 红色 灯会 夜 全身",
    "少年 汉服 红色 古城 夜 全身",
    "奶奶 簪花 毛衣 红色 灯会 夜 全身",
  ],
  winter: [
    "女生 毛线帽 大衣 雪 全身",
    "女生 贝雷帽 大衣 红色 银杏 全身",
    "少年 毛衣 雪 全身",
    "女生 长发 毛衣 白色 室内 暖光 全身",
  ],
  singers: [
    "女生 长发 裙 舞台 灯光 特写",
    "小伙 T恤 城市 夜 特写",
    "奶奶 簪花 毛衣 草原 夕阳 特写",
    "爷爷 头帕 衬衫 梯田 黄昏 特写",
    "女生 辫 裙 绿色 花海 白天 特写",
    "少年 卫衣 街 霓虹 特写",
    "女生 贝雷帽 毛衣 室内 暖光 特写",
    "先生 西装 舞台 灯光 特写",
  ],
  faces: [
    "女生 贝雷帽 毛衣 黄色 棚拍 特写",
    "霸总 西装 粉色 棚拍 特写",
    "小女孩 花环 裙 花园 特写",
    "先生 休闲西装 办公室 特写",
    "小男孩 T恤 蓝色 棚拍 特写",
  ],
};
type Cast = keyof typeof casts;

/** What is danced to which title; what isn't named follows from its id. */
const dances: [act: Act, titles: RegExp][] = [
  ["seal", /海豹|企鹅|小鸭/],
  ["yangge", /过年|中国年|秧歌|锣鼓|春到|团圆|年货|舞狮|福字|高高的灯笼|灯笼舞|东北摇/],
  ["hearts", /手势|比心|红包|财神|拜|找朋友/],
  ["brush", /刷牙/],
  ["claps", /拍手|拍拍|洗手|小星星/],
  ["shoulders", /抖肩|蒙古|草原/],
  ["boxing", /功夫|长拳|醉拳|打气球/],
  ["sleeves", /水袖|千年|太极|江南|天鹅|晚安|孔雀|扇子/],
  ["spin", /转|圆舞|风车|彩虹/],
  ["twist", /扭|恰恰|草裙|科目/],
  ["robot", /机械|定格|太空/],
  ["march", /操|踏步|小马|火车|大象/],
  ["hop", /蹦|跳|兔|青蛙|爆竹|雨点/],
  ["wings", /海草|波浪|小鸡|飞机|泡泡|裙摆/],
  ["slide", /侧滑|螃蟹|探戈|甩|小猫步/],
  ["disco", /广场|大花轿|踩点|顺风|点头/],
  ["together", /牵手/],
  ["posing", /写真|自拍|雪落|秋叶|围巾|暖炉/],
];
const anyDance: Act[] = ["sway", "disco", "twist", "seal", "hop", "slide"];

const danceTo = (title: string, id: number): Act =>
  dances.find(([, titles]) => titles.test(title))?.[0] ?? anyDance[id % anyDance.length] ?? "sway";

/** Who performs in each category or group. */
const castOf: Record<number, Cast> = {
  1: "children",
  2: "festive",
  5: "dancers",
  6: "fighters",
  9: "singers",
  11: "couples",
  13: "winter",
  16: "pets",
  17: "festive",
  18: "girls",
};
const photoCasts: Record<number, Cast> = { 7: "dancers", 11: "children", 14: "festive" };
const songCasts = { 329: "pets", 330: "singers", 331: "faces" } as const;

/** Works that lead to these templates say who performs in them. */
const stars: Record<number, string> = {
  91639: "先生 休闲西装 办公室 特写",
  91654: "二哈 雪 特写",
  91659: "橘猫 室内 暖光 特写",
  91663: "兔 花海 白天 特写",
  91667: "橘猫 花海 白天 特写",
  91670: "柯基 草原 白天 特写",
  92002: "霸总 西装 粉色 棚拍 特写",
  92005: "小女孩 花环 裙 花园 特写",
};

/** What happens in each effect, and to whom. */
const effects: Record<number, [act: Act, look: string]> = {
  67: ["figurine", "少年 卫衣 棚拍 特写"],
  68: ["duel", "少年 汉服 黑色 竹林 特写"],
  69: ["champion", "先生 衬衫 舞台 灯光 特写"],
  59: ["emoji", "女生 T恤 花园 白天 特写"],
  61: ["flowers", "女生 裙 室内 白天 特写"],
  62: ["fisheye", "柯基 草原 白天 特写"],
  58: ["farewell", "先生 西装 舞台 灯光 特写"],
  60: ["beam", "女生 大衣 街 霓虹 特写"],
  63: ["boyfriends", "女生 裙 粉色 海边 夕阳 特写"],
  64: ["girlfriends", "少年 衬衫 校园 白天 特写"],
  65: ["clones", "少年 汉服 黑色 竹林 雾 特写"],
  57: ["vanish", "女生 风衣 街 夜 特写"],
  55: ["fame", "女生 礼服 舞台 灯光 特写"],
  56: ["vertigo", "女生 大衣 城市 黄昏 特写"],
  42: ["twist", "小伙 卫衣 街 霓虹 全身"],
  27: ["muscles", "少年 T恤 操场 白天 特写"],
  32: ["curls", "女生 衬衫 棚拍 黄色 特写"],
  28: ["longHair", "女生 短发 T恤 街 白天 特写"],
  10: ["squeeze", "小女孩 毛衣 粉色 棚拍 特写"],
  36: ["monkeyKing", "少年 T恤 山水 特写"],
  40: ["anime", "女生 长发 裙 田野 白天 特写"],
  43: ["tears", "女生 长发 毛衣 室内 夜 特写"],
  44: ["belly", "小伙 T恤 黄色 棚拍 特写"],
  45: ["pixels", "少年 T恤 室内 夜 特写"],
  46: ["skeleton", "小伙 卫衣 黑色 舞台 夜 特写"],
  47: ["hop", "少年 运动 草原 白天 全身"],
  48: ["wolf", "先生 风衣 森林 夜 特写"],
  50: ["clay", "女生 丸子头 毛衣 棚拍 特写"],
  51: ["sway", "女生 卫衣 粉色 棚拍 全身"],
  53: ["comic", "女生 短发 风衣 城市 夜 特写"],
  54: ["yellow", "先生 T恤 室内 白天 特写"],
};

interface Sample {
  id: number;
  title: string;
  act: Act;
  look: string;
  /** Where two photos are put in. */
  companion?: string;
  ratio: number;
}

interface Item {
  id: number;
  title: string;
  ratio?: number;
  uploadNum?: number;
}

/** Whether a title tells of someone: a golden retriever, a grandmother, any cat. */
function isNamed(title: string, look: string): boolean {
  const [who = ""] = look.split(" ");
  return title.includes(who) || (who.endsWith("猫") && title.includes("猫"));
}

function sampleOf({ id, title, ratio = 0.56, uploadNum = 1 }: Item, act: Act, cast: Cast): Sample {
  const looks = casts[cast];
  const named = looks.find((look) => isNamed(title, look));
  const look = stars[id] ?? named ?? looks[id % looks.length] ?? "";
  return { id, title, act, look, ratio, ...(uploadNum > 1 && { companion: "小伙 毛衣" }) };
}

/** A dance is shown by whoever dances in the last category that lists it: the first holds all kinds. */
const danceSamples = playImageCatalog.flatMap(({ id: category, items }) =>
  items
    .filter(({ isStill }) => !isStill)
    .map((item) => {
      const cast = castOf[category] ?? "dancers";
      const act = cast === "singers" ? "sing" : danceTo(item.title, item.id);
      return sampleOf(item, act, cast);
    }),
);

const effectSamples = (profileId: EffectProfile) =>
  effectTool(profileId).groups.flatMap(({ id: group, items }) =>
    items.map((item): Sample => {
      if (profileId === 305) {
        const [act, look] = effects[item.id] ?? ["sway", ""];
        return { ...item, act, look, ratio: 0.56 };
      }
      if (profileId === 304)
        return sampleOf(item, danceTo(item.title, item.id), photoCasts[group] ?? "dancers");
      const act = profileId === 331 ? "grimace" : "sing";
      return sampleOf({ ...item, ratio: 0.75 }, act, songCasts[profileId]);
    }),
  );

/** What the film of each template shows, by its id. */
export const performances = new Map(
  [...danceSamples, ...effectProfiles.flatMap(effectSamples)].map((sample) => [sample.id, sample]),
);
