type Words = [sign: RegExp, words: string][];

/** Places as the painter knows them, by what stories say of them. */
const places: Words = [
  [/雪山|雪地|踏雪|雪原/, "雪地里"],
  [/皇宫|宫殿|宫里|大殿|朝堂/, "宫殿前"],
  [/竹林/, "竹林里"],
  [/森林|树林|林子|松树|大树/, "森林里"],
  [/沙漠|大漠/, "沙漠里"],
  [/海边|大海|海上|港口|灯塔|沙滩|甲板/, "海边"],
  [/江边|河边|湖边|渡口|河水|船夫|桥/, "江边"],
  [/山顶|山上|山里|悬崖|山谷|高山/, "高山上"],
  [/田野|村口|村里|村子|田里|草地|草原/, "乡村的田野"],
  [/庭院|院子|花园|园子|桃花/, "庭院里"],
  [/公司|办公室|会议|加班|老板/, "办公室里"],
  [/公交|末班车|马路|街|巷|路灯|摆摊|收摊|站牌|路口/, "街边"],
  [/古城|城墙|客栈|镇上|集市/, "古城的街上"],
  [/城市|楼下|天台|高楼|小区/, "城市里"],
  [/天空|云里|云端|星星|月亮/, "星空下的草原"],
  [/厨房|屋|房|家里|店|馆|床|门口|灯下|桌|沙发|医院|教室|学校/, "室内"],
];

const hours: Words = [
  [/清晨|早上|天亮|天快亮|日出|一早/, "清晨"],
  [/黄昏|傍晚|夕阳|日落/, "黄昏"],
  [/夜|月光|月亮|星星|凌晨|晚上/, "夜晚"],
  [/中午|白天|阳光|正午/, "白天"],
];

const weathers: Words = [
  [/下雨|雨水|大雨|雨夜|暴雨|淋/, "下雨"],
  [/下雪|大雪|雪花|飘雪|雪里|雪中|雪夜|风雪/, "下雪"],
];

const bearings: Words = [
  [/回头|转身|回过头/, "回头"],
  [/低头|哭|难过|叹|沉默/, "低头"],
  [/抬头|仰|望着天|看着天/, "抬头"],
  [/挥手|招手|告别|喊/, "挥手"],
  [/想|琢磨|犹豫|发呆/, "沉思"],
  [/走|跑|追|赶路/, "走来"],
  [/鞠躬|行礼|跪|作揖/, "行礼"],
];

/** From near and far in turn, so that no picture looks like the one before it. */
const views = ["半身", "特写", "全身", "半身", "远景"];

const find = (text: string, words: Words) => words.find(([sign]) => sign.test(text))?.[1];

/** What was said last of place, hour and weather. */
export interface Setting {
  place: string;
  hour: string;
}

/** Where a part of a story plays. What it doesn't say is as it was before. */
export function settingOf(text: string, before: Setting, isOld: boolean): Setting {
  const place = find(text, places) ?? before.place;
  return {
    place: (isOld && inOldTimes[place]) || place,
    hour: find(text, hours) ?? before.hour,
  };
}

/** What stood there before there were street lamps. */
const inOldTimes: Record<string, string | undefined> = {
  街边: "古城的街上",
  城市里: "古城的街上",
  办公室里: "宫殿前",
  室内: "庭院里",
};

/** An empty room tells nothing. */
export const needsSomeone = ({ place }: Setting) => /室内|办公室|庭院/.test(place);

/** What the picture of a part shows, in words that the user can correct. */
export function describeScene(text: string, { place, hour }: Setting, name: string, index: number) {
  const view = name ? views[index % views.length] : "风景";
  const subject = name === "我" ? "主角" : name;
  return [subject, find(text, bearings), place, hour, find(text, weathers), view]
    .filter(Boolean)
    .join("，");
}
