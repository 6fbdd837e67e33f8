import { musicFrom } from "./novelMusic";
import { novelStyles, proportions, subtitleStyles } from "./novelStyles";

interface Tab {
  insId: number;
  name: string;
  /** What the story may be about. */
  hint: string;
  theme: string;
  plot: string;
  /** The style and the category of music that it starts with, where those aren't the usual ones. */
  styles?: [fine: number, plain: number];
  music?: number;
}

const common = "都市现代、东方玄幻、古风仙侠、儿童绘本、国风武侠等各种";
const askForTheme = "请确定一个主题，AI将根据主题创作内容。 例如：";
const askForPlot = "请输入内容梗概，约定内容范围，AI将优先根据您的要求进行内容创作 例如：";

const stories: Tab[] = [
  {
    insId: 340,
    name: "小说推文",
    hint: common,
    theme: "一个木匠的传说",
    plot: "一位出身寒微的木匠，通过奇遇仙人，学习到了高超的木匠手艺，制作出非常多新奇的木器，最终俘获女神的芳心，有情人最终骑着木头做的仙鹤，避世隐居。",
  },
  {
    insId: 341,
    name: "民间故事",
    hint: "神话传说、乡村奇谈、历史典故等各种",
    theme: "渡口的老船夫",
    plot: "老船夫救起一只受伤的白鹤，多年后大水冲垮了桥，白鹤领着鸟群衔来木头，全村人平安过了河。",
    styles: [1094, 1081],
    music: 74,
  },
  {
    insId: 342,
    name: "儿童故事",
    hint: "睡前童话、动物寓言、成长启蒙等各种",
    theme: "怕黑的小狐狸",
    plot: "小狐狸向月亮借了一盏灯，后来发现别的小动物也怕黑，就把灯挂在森林最高的树上。",
    styles: [1087, 1080],
    music: 73,
  },
  {
    insId: 343,
    name: "悬疑故事",
    hint: "推理探案、都市怪谈、古宅疑云等各种",
    theme: "消失的末班车",
    plot: "司机每晚都遇到同一位乘客，她总在没有站牌的地方下车，直到他翻到一张三十年前的旧报纸。",
    styles: [1096, 1082],
    music: 77,
  },
];

const feelings: Tab[] = [
  {
    insId: 415,
    name: "情感视频",
    hint: "恋爱、婚姻、友情、成长等各种情感",
    theme: "没有寄出的信",
    plot: "她整理旧屋时发现父亲写给自己的三十封信，每年生日一封，最后一封停在她离家的那一年。",
    music: 71,
  },
  {
    insId: 413,
    name: "治愈故事",
    hint: "日常温暖、陌生人的善意、和自己和解等各种",
    theme: "深夜的小面馆",
    plot: "加班到凌晨的年轻人走进一家小面馆，老板多给他加了一个鸡蛋，说今天是他第一百次来。",
    styles: [1095, 1080],
    music: 71,
  },
  {
    insId: 414,
    name: "励志故事",
    hint: "逆境坚持、创业打拼、重新出发等各种",
    theme: "四十岁学游泳的母亲",
    plot: "母亲一辈子怕水，为了陪女儿看海，瞒着家人每天清晨去学游泳，最后自己游到了浮标边。",
    music: 77,
  },
  {
    insId: 416,
    name: "亲情故事",
    hint: "父母子女、祖孙陪伴、故乡团圆等各种",
    theme: "外婆的存折",
    plot: "外婆去世后留下一本存折，每一笔都写着日期和用途，全是给外孙女攒的车票钱。",
    styles: [1085, 1076],
    music: 71,
  },
];

/** All styles, beginning with the one that suits a tab best. */
const stylesFrom = (styles: typeof novelStyles.fine, firstId?: number) =>
  [...styles].sort((one, other) => Number(other.id === firstId) - Number(one.id === firstId));

function modesOf({ hint, theme, plot, styles = [1086, 1077] }: Tab) {
  const shared = {
    storyTitle: askForTheme + theme,
    storyContent: askForPlot + plot,
    maxToken: 2000,
    subTitleList: subtitleStyles,
    subtitleInfo: "字幕颜色/字号示例",
    proportionList: proportions,
  };
  return [
    {
      id: 1,
      name: "尊享",
      desc: "画面更精美，动态视频更惊艳",
      content: `支持${hint}文案内容`,
      ...shared,
      styleList: stylesFrom(novelStyles.fine, styles[0]),
    },
    {
      id: 0,
      name: "普通",
      desc: "更具性价比，可转动态视频",
      content: `支持${hint}小说内容`,
      ...shared,
      styleList: stylesFrom(novelStyles.plain, styles[1]),
    },
  ];
}

const complete = (tab: Tab) => ({
  insId: tab.insId,
  name: tab.name,
  configList: modesOf(tab),
  music: musicFrom(tab.music ?? 70),
});

/** What a story can become, by the entries of the home page. Shipped rows never change or go away. */
export const novelTabRows = { 339: stories.map(complete), 404: feelings.map(complete) };

export type NovelTabRow = ReturnType<typeof complete>;
