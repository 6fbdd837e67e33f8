import type { Brief } from "../../../texts/brief";
import type { Dice } from "../../../texts/dice";

/** Plain words and their old counterparts; the longer ones first. */
const words = new Map(
  `
要下雨 将雨|会下雨 将雨|记得带伞 勿忘携伞|记得带 勿忘携|早点 早些|带伞 携伞|带上 携|昨天晚上 昨夜|昨晚 昨夜|没睡好 未得安寝|睡得很好 酣眠|打瞌睡 昏昏欲睡|上课 听讲|一直 终日|迟到 后至|下单 订货|排队 列队而候|堵车 车马塞途|外卖 外送之食|手机 掌中机|老板 东家|客人 宾客|生意 买卖|到很晚 至深夜|觉得很累 身心俱倦|觉得很冷 寒意侵人|想睡觉 欲就寝|天气很好 天朗气清|天气真好 天朗气清|天气很冷 天寒甚矣|天气很热 暑气逼人|天气不好 天色阴晦
很好吃 甚美|很好喝 甚美|好吃 味美|一个 一|一位 一|一把 一柄|老人 老翁|借给 借予|送给 赠予|很高兴认识你 幸会足下|对不起 得罪得罪|没关系 无妨|谢谢你 多谢足下|谢谢 承蒙厚意|再见 就此别过
我和朋友一起 余与友人同|我们一起 吾辈同|一起去 同往|一起 共|看花 赏花|看书 读书|看月亮 望月|看雪 观雪
想喝 欲饮|想吃 欲食|喝酒 饮酒|喝茶 品茗|喝水 饮水|吃饭 用饭|睡觉 就寝|睡不着 辗转难眠|起床 起身|洗澡 沐浴
回家 归家|出门 出户|上班 当值|加班 夜值|下班 散值|工作 案牍|学习 向学|考试 应试|上学 入塾|旅行 远游
不知道 不知|没有 无|不能 不可|不要 勿|不想 不欲|不会 未能|不好 不佳|很多 甚众|很好 甚佳|很美 甚美|很累 倦甚
很高兴 甚悦|很开心 甚悦|很难过 怆然|很想 甚念|非常 甚|特别 尤|漂亮 清丽|高兴 欣然|开心 欣然|难过 悲戚|生气 愠怒
今天晚上 今夕|今天早上 今晨|今天 今日|明天 明日|昨天 昨日|晚上 夜间|早上 清晨|中午 日中|下午 午后|现在 今|以前 昔日|以后 日后
周末 休沐之日|春天 春日|夏天 夏日|秋天 秋日|冬天 冬日|下雨 雨落|下雪 雪落|刮风 风起|太阳 日|月亮 明月|星星 星斗
山上 山中|海边 海滨|河边 水滨|家里 家中|城市 城中|朋友 友人|老师 先生|同学 同窗|孩子 稚子|妈妈 家母|爸爸 家父|妻子 内子|丈夫 外子
我们 吾辈|你们 诸君|他们 彼等|自己 己身|这里 此处|那里 彼处|这个 此|那个 彼|为什么 何故|什么 何物|怎么 如何|多少 几何|哪里 何处
如果 若|因为 盖因|所以 故|但是 然|虽然 虽|而且 且|已经 既|应该 当|可以 可|需要 须|喜欢 喜|希望 愿|觉得 自觉|知道 知|认为 以为
开始 始|结束 毕|完成 告成|帮助 相助|告诉 告|看见 见|听见 闻|找到 得|离开 去|忘记 忘|记得 勿忘|努力 勉力|奶茶 乳茶|手机 掌中机|电影 影戏|衣服 衣裳|东西 物事|事情 事|时候 时|非常好 甚善
我 余|你 君|他 彼|她 伊人|和 与|去 往|看 观|吃 食|喝 饮|说 曰|走 行|跑 奔|想 思|给 予|买 购|累 倦|很 甚|太 过于|都 皆|也 亦|是 乃|在 于|吗 乎|了 |的 之|把 将|只 惟|还 尚|就 便|没 未|不 不`
    .trim()
    .split(/[|\n]/)
    .map((pair) => {
      const [plain = "", old = ""] = pair.split(" ");
      return [plain, old] as const;
    }),
);
const longest = Math.max(...[...words.keys()].map((word) => word.length));

function translate(text: string) {
  const notes: string[] = [];
  let old = "";
  let changed = 0;
  for (let place = 0; place < text.length; ) {
    let length = Math.min(longest, text.length - place);
    while (length > 1 && !words.has(text.slice(place, place + length))) length -= 1;
    const plain = text.slice(place, place + length);
    const word = words.get(plain) ?? plain;
    if (length > 1 && word !== plain) notes.push(`${word}：${plain}`);
    old += word;
    if (word !== plain) changed += length;
    place += length;
  }
  return { old, notes, share: changed / text.replace(/[^\p{L}]/gu, "").length };
}

/** What hasn't changed is no translation. */
const least = 0.55;

export function toClassical({ text }: Brief, dice: Dice): string | undefined {
  const { old, notes, share } = translate(text.replace(/[。！!]+$/, ""));
  if (share < least) return undefined;
  const ending = dice.pick(["，岂不快哉！", "，足慰平生。", "，亦一乐也。"]);
  const sad = dice.pick(["，奈何奈何。", "，徒唤奈何。"]);
  const isSad = /累|瞌睡|没睡|加班|难过|冷|病|苦|生气|离开|睡不着|不好/.test(text);
  return [
    "【文言】",
    `${old}。`,
    "",
    "【雅趣版】",
    `${old}${isSad ? sad : ending}`,
    "",
    "【注释】",
    ...[...new Set(notes)].slice(0, 6).map((note) => `· ${note}`),
    "",
    dice.pick(["朗读时在逗号处稍停，古意自来。", "用作题字或朋友圈时，可以只取第一句。"]),
  ].join("\n");
}
