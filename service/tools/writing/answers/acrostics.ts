import type { Brief } from "../../../texts/brief";
import type { Dice } from "../../../texts/dice";

/** Lines by their first character, all with the same rhyme. */
const lines = new Map(
  `生逢盛世万般兴 日照高楼喜气盈 快意春风伴你行 乐声一曲贺康宁 新岁梅开雪正晴 年年有余福满庭 好景良辰伴客行 春到人间万物兴
中庭月色照人明 秋水长天一色清 节节高升步步赢 国泰民安享太平 庆贺声中百事兴 元宵灯火满春城 旦复旦兮日月明 端阳艾叶满门青
午后荷风送笛声 圣贤有道自心明 诞辰红烛照双星 福星高照万家灯 寿比青松岁岁荣 安居乐业万事兴 康庄大道任君行 健步登山气自宁
平步青云上玉京 吉日良辰喜事迎 祥云瑞气绕门庭 如鱼得水任纵横 意气风发再启程 万里晴空展大鹏 事业有成步步赢 顺水行舟一路平
心想事成百愿成 想得前程似锦明 成竹在胸自从容 功到自然处处迎 前路花开伴笑声 程途万里有光明 似水流年总是情 锦绣前程任你行
恭逢喜事百花迎 喜上眉梢笑语盈 发奋图强事竟成 财源广进四时兴 一帆风顺向前行 帆扬碧海趁潮平 风送花香入画屏 大展宏图万里程
吉星高照福盈庭 利达三江四海兴 步步高升似锦程 高山流水遇知音 升起朝阳万里晴 爱在心头暖意生 你我同心万事成 我有清茶待友朋
妈亲手暖一盏灯 爸爸肩头有晚晴 老树新花岁岁荣 师恩似海总关情 谢却繁华见真情 感恩一路有人迎 友谊长存似酒醇 情深似海月长明
永结同心伴此生 结伴同游万里程 同舟共济任潮生 百年好合两心倾 合家欢乐笑盈盈 开门见喜百事兴 业精于勤志自成 兴旺家声代代承
金榜题名喜气生 榜上有名万里鹏 题诗一首贺君成 名扬四海众人称 学海扬帆破浪行 考场得意笔如风 梦里花开次第明 家和人乐万事兴
王者之风自不惊 李花如雪映春庭 张帆远航万里行 刘郎归处好风迎 陈年佳酿味更清 杨柳依依送晚晴 赵璧无瑕映日明 黄鹤楼头笛一声
周道如砥任驰行 吴山越水总含情 徐行不问雨和晴 孙枝挺秀映阶青 朱门喜气绕雕楹 马到功成捷报迎 林间鸟语报春晴 何处春风不送行
小楼昨夜听春声 明月清风伴此生 红日东升万里明 丽日和风满画屏 华灯初上照归程 伟业千秋众志成 强者心中有远征 芳草连天碧色清
文章锦绣笔花生 静看花开落有声 敏而好学事竟成 军歌嘹亮振长城 杰出英才众口称 涛声依旧伴君行 超然物外自心清 雨过天青万里晴`
    .split(/\s+/)
    .map((line) => [line.slice(0, 1), line] as const),
);

/** For names and rare characters. */
const endings = [
  "得东风万事成",
  "伴清风入画屏",
  "随明月到门庭",
  "映朝霞喜气盈",
  "乘好运步青云",
  "与春光一路行",
];

/** Hides the user's characters at the beginnings of the lines. */
export function writeAcrostic({ text, subject }: Brief, dice: Dice): string | undefined {
  const quoted = /[“"「《]([^”"」》]+)[”"」》]/.exec(text)?.[1];
  const letters = [...(quoted ?? subject.replace(/^祝(?=.{4})/, ""))].filter((letter) =>
    /\p{Script=Han}/u.test(letter),
  );
  if (letters.length < 2 || letters.length > 8) return undefined;
  const rest = dice.shuffled(endings);
  const verses = letters.map(
    (letter, index) =>
      (letters.indexOf(letter) === index && lines.get(letter)) ||
      `${letter}${rest[index % rest.length]}`,
  );
  const hidden = letters.join("");
  return [
    `《${hidden}》`,
    "",
    ...verses.map(
      (verse, index) => `${verse}${index % 2 === 1 || index === verses.length - 1 ? "。" : "，"}`,
    ),
    "",
    `（每句第一个字连起来，就是“${hidden}”）`,
    "",
    `💌 附言：${dice.pick(["愿诗里的好运，一句一句都成真。", "纸短情长，祝福藏在每一行的开头。", "把它念出来，比发出去更动人。"])}`,
  ].join("\n");
}
