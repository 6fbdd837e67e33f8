import type { Random } from "../../renderer/random";
import { withNamed } from "./named";
import { type Style, type StyleName, styles } from "./styles";

/** Which words ask for which style; the first that is found decides. */
const signs: [RegExp, StyleName][] = [
  [/国风电子|古风电子/, "guofeng"],
  [
    /古风|国风|樱花|芒种|江南|汉服|戏曲|水墨|古筝|古琴|二胡|琵琶|葫芦丝|(?<!长)[笛箫]|品茶|茶[道园艺]/,
    "guofeng",
  ],
  [/喜庆|新年|春节|过年|节日|[锣大]鼓|鼓[乐队]|唢呐|婚礼|festive/i, "festive"],
  [/民谣|吉他|folk|LeftCoast/i, "folk"],
  [/流行摇滚|摇滚|朋克|rock|AllOrNothing/i, "rock"],
  [/说唱|嘻哈|hip ?hop|\brap\b/i, "rap"],
  [/迪斯科|disco|律动/i, "disco"],
  [/雷鬼|reggae/i, "reggae"],
  [/巴塞诺瓦|波萨|bossa/i, "bossa"],
  [/爵士|酒吧|蓝调|R&B|布鲁斯|福音|jazz/i, "jazz"],
  [/摇篮|晚安|睡|八音盒|宝宝|幻日|lullaby/i, "lullaby"],
  [/像素|街机|游戏|8 ?bit/i, "game"],
  [/小步舞|中世纪|城堡|宫廷|圆舞/, "court"],
  [/西域|沙漠|大漠|敦煌/, "desert"],
  [/搞怪|古怪|布谷|洗脑|跳跃|滑稽|幽默/, "playful"],
  [/悬疑|紧张|神秘|恐怖|惊悚|Dark|Enemy/i, "suspense"],
  [/热血|激昂|激动|振奋|爆燃|励志|鼓舞|觉醒|冒险|历险|Conflict|Ascendancy/i, "hero"],
  [/大气|史诗|交响|震撼|灾难|沉重|Apocalyptic|Silverbird|Expelled|cinematic/i, "cinematic"],
  [/悲伤|伤感|苦恼|爱恨|思念|EMO|失恋|孤独/i, "sorrow"],
  [/电子|DJ|卡点|科技|未来|贝斯|爆火|热门|热点|Cyber|Rift|电音/i, "electronic"],
  [/下午茶|lofi|lo-fi|放松|咖啡|知识|怀旧|慵懒/i, "lofi"],
  [/轻快|流行|快乐|活力|兴奋|阳光|清晨|早晨|森林|花园|pop/i, "pop"],
  [/钢琴|舒缓|温暖|抒情|轻音乐|平静|浪漫|梦幻|安静|治愈/, "piano"],
];

type Scale = Style["scale"];

/** Feelings that change a style, whichever it is: its pace, or one scale for another. */
const feelings: [RegExp, { pace?: number; scales?: Partial<Record<Scale, Scale>> }][] = [
  [/悲伤|伤感|苦恼|思念|EMO|失恋|孤独/i, { scales: { bright: "sad" } }],
  [/快乐|欢快|阳光|喜悦/, { scales: { sad: "bright" } }],
  [/轻快|欢快|活力|兴奋|快节奏/, { pace: 1.1 }],
  [/舒缓|平静|放松|安静|缓慢|慢[歌板速节]/, { pace: 0.88 }],
];

/** "慢一点", but neither "别太慢" nor "慢慢长大". */
const slow = /(?<![太不别慢]|不要)(?:缓慢|慢(?:[歌板速节]|一?[点些]|(?=[，。、的\s]|$)))/;
const quiet = /(?<!不|不要|别太?)(?:安静|宁静|静谧)/;
/** Beats in a minute that are slow in every style. */
const SLOW = 70;

/** Who asks for something slow hears few notes, and who asks for quiet no drums. */
function calm(style: Style, wish: string): Style {
  const { drums, ...others } = style;
  const calmer = quiet.test(wish) ? others : style;
  if (!slow.test(wish)) return calmer;
  const [from, to] = style.beats;
  const pace = Math.min(1, SLOW / to);
  return { ...calmer, flow: 0, beats: [from * pace, to * pace] };
}

/** The style that a wish asks for: the first line that names one decides, and lyrics where no other does. */
export function styleOf(wish: string, random: Random, lyrics = ""): Style {
  const words = `${wish}\n${lyrics}`;
  const [named] = words
    .split("\n")
    .flatMap((line) => signs.find(([sign]) => sign.test(line))?.[1] ?? []);
  const common = ["pop", "piano", "folk", "lofi"] as const;
  let style: Style = styles[named ?? random.pick(common)];
  for (const [sign, { pace = 1, scales = {} }] of feelings) {
    if (!sign.test(words)) continue;
    const [slow, quick] = style.beats;
    const scale = scales[style.scale] ?? style.scale;
    style = { ...style, scale, beats: [slow * pace, quick * pace] };
  }
  return withNamed(calm(style, wish), wish);
}
