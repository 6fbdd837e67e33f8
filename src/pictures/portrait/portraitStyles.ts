import { portraitTemplates } from "@/templates/rows/portraits";

interface Style {
  id: number;
  title: string;
  /** What its example shows, in words that the studio knows. */
  look: string;
}

/** The styles that are not among the templates. Drafts and records name a style by its id for good. */
// biome-ignore format: one style a line
const moreStyles: Style[] = [
  { id: 110014, title: "青春的形状", look: "姑娘 卫衣 花海 白天 挥手" },
  { id: 110015, title: "外婆的老屋", look: "奶奶 毛衣 庭院 黄昏" },
  { id: 120004, title: "精修证件照", look: "女生 休闲西装 蓝底" },
  { id: 120005, title: "精修证件照", look: "男生 西装 蓝底" },
  { id: 120006, title: "精修证件照", look: "女生 毛衣 白底" },
  { id: 120007, title: "精修证件照", look: "男生 毛衣 灰底" },
  { id: 120008, title: "精修证件照", look: "女生 衬衫 白底" },
  { id: 120009, title: "精修证件照", look: "男生 衬衫 蓝底" },
  { id: 120010, title: "精修证件照", look: "姑娘 西装 红底" },
  { id: 120011, title: "精修证件照", look: "小伙 西装 红底" },
  { id: 120012, title: "精修证件照", look: "小男孩 衬衫 白底" },
  { id: 120013, title: "精修证件照", look: "小女孩 毛衣 红底" },
  { id: 120014, title: "精修证件照", look: "女生 大衣 灰底" },
  { id: 120015, title: "精修证件照", look: "爷爷 西装 蓝底" },
  { id: 120016, title: "精修证件照", look: "奶奶 毛衣 白底" },
  { id: 130018, title: "白鹭洲头", look: "书生 江 黄昏 背影 远景" },
  { id: 140007, title: "会议之前", look: "女生 休闲西装 落地窗 白天 写真" },
  { id: 140011, title: "创始人", look: "小伙 毛衣 室内 抱臂 半身" },
  { id: 140016, title: "胶片里的绅士", look: "先生 西装 室内 胶片 侧脸 写真" },
  { id: 140018, title: "海边假日", look: "先生 大衣 海 黄昏 仰望 写真" },
  { id: 140020, title: "晴空之下", look: "小伙 西装 城市 白天 叉腰 半身" },
  { id: 140023, title: "简历头像", look: "小伙 衬衫 棚拍 写真" },
  { id: 150006, title: "森林来客", look: "狐 林间 清晨 特写" },
  { id: 160010, title: "花海盛装", look: "民族 姑娘 苗族 花海 白天 半身" },
  { id: 160013, title: "风雨桥边", look: "彝族 姑娘 江 黄昏 侧脸 写真" },
  { id: 170008, title: "少年与花", look: "少年 毛衣 草原 金色 侧脸" },
  { id: 170009, title: "月光花海", look: "仙女 花环 天灯 夜" },
];

/** What people like best, the first first. */
export const popularPortraits = [
  140024, 130001, 170001, 110003, 160002, 150002, 130006, 140005, 120004, 170007, 110007, 130009,
  140013, 150001, 160001, 120005, 130004, 170004, 140009, 110005, 130008, 160005, 140022, 150004,
  170002, 130017, 110010, 120010, 140014, 160008, 130011, 150006, 170009, 140001, 110002, 130002,
  140004, 160010, 120017, 130015, 170005, 110012, 140010, 150009, 130014, 160004, 140015, 120018,
  130003, 170012, 110008, 140017, 150012, 130016, 160011, 140019,
];

interface PortraitChannel {
  id: number;
  name: string;
  /** The first two digits of its styles. */
  digits: number;
  /** How its portraits are made: one scene, or a page that puts pictures together. */
  layout: "picture" | "exposure" | "card" | "petals";
  /** What its banner shows, if it has one. */
  banner?: string;
}

// biome-ignore format: one channel a line
export const portraitChannels: PortraitChannel[] = [
  { id: 103, name: "仙侠国风", digits: 13, layout: "picture", banner: "仙女 云海 清晨 写真" },
  { id: 105, name: "商务形象", digits: 14, layout: "picture", banner: "女总裁 西装 城市 金色 写真" },
  { id: 102, name: "双重曝光", digits: 11, layout: "exposure" },
  { id: 106, name: "花瓣消散", digits: 17, layout: "petals", banner: "姑娘 汉服 樱花 黄昏 写真" },
  { id: 107, name: "民族风情", digits: 16, layout: "picture", banner: "苗族 姑娘 草原 金色 写真" },
  { id: 101, name: "证件照", digits: 12, layout: "card" },
  { id: 104, name: "萌宠写真", digits: 15, layout: "picture" },
];

const all: Style[] = [...portraitTemplates.flatMap(({ rows }) => rows), ...moreStyles];

/** Every style, in the order of the ids. The account service reads them too. */
export const portraitStyles = portraitChannels
  .flatMap(({ id: channelId, digits, layout }) =>
    all
      .filter(({ id }) => Math.floor(id / 10_000) === digits)
      .map(({ id, title, look }) => ({
        id,
        title,
        look,
        layout,
        categoryIds: popularPortraits.includes(id) ? [100, channelId] : [channelId],
      })),
  )
  .sort((one, other) => one.id - other.id);

export type PortraitStyle = (typeof portraitStyles)[number];
