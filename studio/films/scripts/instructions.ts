import type { Shot } from "../../picture/brief";
import { find } from "../../picture/words";
import type { Act } from "../acting";
import type { Weather } from "../air/air";
import type { Take } from "../takes";

type Words<T> = readonly (readonly [RegExp, T])[];

const acts: Words<Act> = [
  [/跳舞|起舞|舞蹈|热舞/, { dance: "sway" }],
  [/转了?一?圈|旋转着|裙摆飞扬/, { play: "twirl" }],
  [/拔.{0,3}剑|挥剑|打斗|出拳|格斗|比武/, { play: "fight" }],
  [/回头|回眸|转头|转身|转过/, { play: "turn" }],
  [/行礼|鞠躬|作揖/, { play: "bow" }],
  [/欢呼|雀跃|庆祝|跳起来|举起双手/, { play: "cheer" }],
  [/挥手|招手|打招呼/, { play: "greet" }],
  [/张开双臂|拥抱|迎接|欢迎/, { play: "welcome" }],
  [/唱歌|唱着|歌唱/, { play: "sing" }],
  [/(?<![小])[走跑追奔骑]|散步|漫步|冲到|前行/, { play: "stride" }],
  [/拿[起出着]|捧|展示|推荐|介绍|递/, { play: "offer" }],
];

/** What someone does who is told of so. */
export const actTold = (text: string): Act | undefined => find(text, acts);

const approaches: Words<Take["near"]> = [
  [/拉远|拉开|后退|拉升/, [1.4, 1]],
  [/推近|推进|推向|推门|拉近|靠近|穿过/, [1, 1.44]],
  [/不动|静止|固定|稳定/, [1.02, 1.03]],
];
const ways: Words<Take["drift"]> = [
  [/环绕|围绕|绕着|旋转/, [0.12, 0]],
  [/向左|左移/, [-0.14, 0]],
  [/向右|右移|横移|移到|沿着|跟随|跟着|侧面/, [0.14, 0]],
  [/下移|下降|从高处/, [0, 0.12]],
  [/上移|上升|升起|抬起|仰/, [0, -0.12]],
];

/** How the camera moves, where a clause speaks of it. */
export function cameraIn(text: string): Partial<Pick<Take, "near" | "drift">> {
  const told = text.match(/[^，。；]*(?:镜头|画面|视角)[^。；]*/g)?.join() ?? "";
  const near = find(told, approaches),
    drift = find(told, ways);
  return { ...(near && { near }), ...(drift && { drift }) };
}

const weathers: Words<Weather> = [
  [/雨停|放晴/, "dust"],
  [/[细暴大小]雨|下雨|雨[夜巷水中天丝]/, "rain"],
  [/花瓣|落花|樱花/, "petals"],
  [/落叶|秋叶|枫叶/, "leaves"],
  [/雪花|[大小飘下]雪|雪地|风雪/, "snow"],
  [/热气|蒸汽|白雾|香气/, "steam"],
  [/萤火|光点|星光/, "fireflies"],
  [/火光|火花|火把|孔明灯|烟花/, "sparks"],
  [/彩带|彩纸|气球/, "confetti"],
  [/骏马|马群|奔马|骑马|[一匹]马/, "horses"],
  [/仙鹤|白鹤|飞鸟|海鸥|鸟群/, "birds"],
];
export const weatherIn = (text: string): Weather | undefined => find(text, weathers);

const distances: Words<Shot> = [
  [/特写/, "close"],
  [/远景|全景|大远景/, "far"],
  [/全身|中景/, "full"],
  [/近景/, "half"],
];
export const distanceIn = (text: string): Shot | undefined => find(text, distances);
