import type { Brief } from "../../../texts/brief";
import type { Dice } from "../../../texts/dice";

/** Words that answer each other in a couplet; each also answers the one before it. */
const pairs = new Map<string, string[]>();
for (const pair of `
春风 秋月|春雨 秋霜|明月 清风|青山 绿水|白云 红叶|流水 高山|江南 塞北|天下 人间|千山 万水|千里 一帆|万里 千年|一江 两岸
桃花 柳叶|梅花 竹影|杨柳 芙蓉|燕子 莺儿|朝霞 暮雨|夕阳 晓月|细雨 斜阳|落花 飞絮|书山 学海|古道 长亭|小桥 曲径|人家 客舍
海 山|上 中|天 地|云 雾|雨 风|日 月|星 露|山 水|江 湖|海 河|春 秋|夏 冬|朝 暮|晨 夕|花 草|柳 荷|松 竹|梅 菊|桃 杏|莲 兰|鸟 鱼|燕 莺|龙 凤|虎 鹤
红 碧|绿 红|青 白|黄 紫|金 玉|黑 白|千 万|万 千|一 半|双 孤|三 九|百 千|两 三|大 小|高 低|长 短|远 近|新 旧|古 今|深 浅|明 暗|清 幽|香 艳
来 去|开 落|飞 舞|拂 映|吹 照|入 出|上 下|前 后|里 边|中 外|东 西|南 北|左 右|生 起|流 绕|笑 歌|看 听|读 吟|写 描|登 临|过 穿|满 盈|染 描|归 回|闻 见|含 带
人 客|心 意|情 思|梦 愁|酒 茶|诗 画|书 琴|灯 烛|门 窗|楼 阁|桥 亭|路 径|船 帆|家 国|城 村|雪 霜|石 泉|林 溪|叶 枝|声 影|色 光|岁 年|福 喜|寿 禄
柳 桃|柳 菊|山 川|绿 金|绿 清|拂 照|拂 染|风 云|有 无|不 未|如 似|为 作|自 独|同 共|常 永|欲 将|又 还|已 初|且 犹|多 少|好 佳|美 娇|静 闲|忙 闹|老 少|轻 重|冷 暖|寒 热|甜 苦
`
  .trim()
  .split(/[|\n]/)) {
  const [one = "", other = ""] = pair.split(" ");
  pairs.set(one, [...(pairs.get(one) ?? []), other]);
  pairs.set(other, [...(pairs.get(other) ?? []), one]);
}

/** Nothing where too many words have no answer. */
function answer(line: string, dice: Dice): string | undefined {
  let lower = "";
  let missing = 0;
  for (let place = 0; place < line.length; ) {
    const two = line.slice(place, place + 2);
    const length = pairs.has(two) ? 2 : 1;
    const word = line.slice(place, place + length);
    const free = (pairs.get(word) ?? []).filter(
      (other) => ![...other].some((letter) => `${line}${lower}`.includes(letter)),
    );
    if (free.length === 0) missing += 1;
    lower +=
      free.length > 0
        ? dice.pick(free)
        : dice.pick([..."云月松泉溪霞"].filter((letter) => !`${line}${lower}`.includes(letter)));
    place += length;
  }
  return missing * 5 <= line.length ? lower : undefined;
}

const headings = ["天人合一", "四时佳兴", "气象万千", "山水清音", "万象更新"];

/** No couplet that hangs beside a door is longer. */
const longest = 100;

export function matchCouplet({ text }: Brief, dice: Dice): string | undefined {
  const line = text.replace(/上联|[：:，,。！\s]/g, "");
  if (line.length > longest) return undefined;
  const answers = [0, 1, 2, 3, 4, 5].map(() => answer(line, dice));
  const lines = [...new Set(answers.filter((lower) => lower !== undefined))].slice(0, 3);
  if (lines.length === 0) return undefined;
  return [
    `上联：${line}`,
    "",
    ...lines.map((lower, index) => `下联${index + 1}：${lower}`),
    "",
    `横批：${dice.pick(headings)}`,
    "",
    "📖 对法",
    "逐字相对：名词对名词、动词对动词、数字对数字，上下联不重字。",
    dice.pick([
      "读一读末字的声调，上联末字宜仄，下联末字宜平，选最顺口的一句。",
      "贴在门上时，上联在右，下联在左。",
    ]),
  ].join("\n");
}
