/*
 * Builds the full list of portrait styles from two sources: the rows of the portrait templates and
 * the further styles listed here. The first two digits of a style's id decide its channel, and the
 * channel supplies the layout and a category. Styles among the popular ones also get category 100.
 * The result is sorted by id, so neither the order of the sources nor that of the channels shows
 * in it.
 */
import { portraitTemplates } from "../templates/rows/portraits";

/**
 * The template rows are assigned to this type as well, so each of them must have these three
 * fields; whatever else a row holds, such as hot, is left behind when the final list is built.
 */
interface Style {
  /**
   * Six digits, of which the first two choose the channel: 130000 to 139999 belong to digits 13.
   * Moving a style to another channel would therefore mean a new id, which breaks whatever was
   * saved under the old one.
   */
  id: number;
  /**
   * Not unique: 120004 and 120005 have the same title, so find a style by its id.
   */
  title: string;
  /** What its example shows, in words that the studio knows. */
  look: string;
}

/** The styles that are not among the templates. Drafts and records name a style by its id for good. */
// biome-ignore format: one style a line
const moreStyles: Style[] = [
  { id: 110004, title: "心有群山", look: "先生 毛衣" },
  { id: 110005, title: "城市的回声", look: "女生 大衣" },
  { id: 110006, title: "云上的梦", look: "仙女" },
  { id: 110007, title: "长安旧梦", look: "公主 汉服" },
  { id: 110008, title: "秋日来信", look: "女生 毛衣" },
  { id: 110009, title: "追风少年", look: "少年 T恤" },
  { id: 110010, title: "雨巷", look: "旗袍 姑娘" },
  { id: 110011, title: "晨雾里的她", look: "女生 裙" },
  { id: 110012, title: "都市夜归人", look: "先生 西装" },
  { id: 110013, title: "一人一剑一江湖", look: "剑客 先生" },
  { id: 110014, title: "青春的形状", look: "姑娘 卫衣" },
  { id: 110015, title: "外婆的老屋", look: "奶奶 毛衣" },
  { id: 110016, title: "时光旅人", look: "先生 风衣" },
  { id: 120004, title: "精修证件照", look: "女生 西装" },
  { id: 120005, title: "精修证件照", look: "男生 西装" },
  { id: 120006, title: "精修证件照", look: "女生 毛衣" },
  { id: 120007, title: "精修证件照", look: "男生 毛衣" },
  { id: 120008, title: "精修证件照", look: "女生 T恤" },
  { id: 120009, title: "精修证件照", look: "男生 T恤" },
  { id: 120010, title: "精修证件照", look: "姑娘 西装" },
  { id: 120011, title: "精修证件照", look: "小伙 西装" },
  { id: 120012, title: "精修证件照", look: "小男孩 毛衣" },
  { id: 120013, title: "精修证件照", look: "小女孩 毛衣" },
  { id: 120014, title: "精修证件照", look: "女生 大衣" },
  { id: 120015, title: "精修证件照", look: "爷爷 西装" },
  { id: 120016, title: "精修证件照", look: "奶奶 毛衣" },
  { id: 120017, title: "律师形象照", look: "女律师 西装" },
  { id: 120018, title: "医生工作照", look: "女医生" },
  { id: 130004, title: "桃花坞里", look: "仙女 桃花 清晨 写真" },
  { id: 130005, title: "江湖夜雨", look: "剑客 先生 竹林 夜 写真" },
  { id: 130006, title: "大唐贵妃", look: "王妃 宫 黄昏 写真" },
  { id: 130007, title: "青山入画", look: "姑娘 汉服 山水 清晨 写真" },
  { id: 130008, title: "女将军归来", look: "女将军 铠甲 雪山 黄昏 写真" },
  { id: 130009, title: "月下飞天", look: "仙女 云海 夜 写真" },
  { id: 130010, title: "竹林听风", look: "书生 竹林 清晨 写真" },
  { id: 130011, title: "金殿华章", look: "公主 汉服 宫 金色 写真" },
  { id: 130012, title: "蓬莱有梦", look: "仙女 海 日出 写真" },
  { id: 130013, title: "塞上少年将", look: "将军 少年 铠甲 草原 黄昏 写真" },
  { id: 130014, title: "庭院深深", look: "姑娘 汉服 庭院 黄昏 写真" },
  { id: 130015, title: "雪落长安", look: "公主 汉服 雪 写真" },
  { id: 130016, title: "水墨丹青", look: "姑娘 汉服 水墨 写真" },
  { id: 130017, title: "红衣如火", look: "姑娘 汉服 红 宫 夜 写真" },
  { id: 130018, title: "白鹭洲头", look: "书生 江 黄昏 写真" },
  { id: 140003, title: "深灰布景", look: "总裁 西装 棚拍 写真" },
  { id: 140004, title: "杂志封面", look: "女总裁 西装 棚拍 写真" },
  { id: 140005, title: "暮色天际线", look: "女总裁 西装 城市 黄昏 写真" },
  { id: 140006, title: "清晨第一班", look: "先生 西装 城市 清晨 写真" },
  { id: 140007, title: "会议之前", look: "女生 西装 室内 白天 写真" },
  { id: 140008, title: "窗边的决定", look: "先生 西装 室内 暖光 写真" },
  { id: 140009, title: "风衣与街灯", look: "女生 风衣 街 写真" },
  { id: 140010, title: "夜色归途", look: "先生 大衣 街 夜 写真" },
  { id: 140011, title: "创始人", look: "小伙 毛衣 室内 写真" },
  { id: 140012, title: "设计师肖像", look: "女生 毛衣 棚拍 写真" },
  { id: 140013, title: "城市之巅", look: "霸总 西装 城市 夜 写真" },
  { id: 140014, title: "金色时刻", look: "女总裁 西装 城市 金色 写真" },
  { id: 140015, title: "黑白人物志", look: "女生 西装 棚拍 黑白 写真" },
  { id: 140016, title: "胶片里的绅士", look: "先生 西装 室内 胶片 写真" },
  { id: 140017, title: "讲台上的她", look: "女生 西装 舞台 写真" },
  { id: 140018, title: "海边假日", look: "先生 大衣 海 黄昏 写真" },
  { id: 140019, title: "雪国来信", look: "女生 大衣 雪 写真" },
  { id: 140020, title: "晴空之下", look: "小伙 西装 城市 白天 写真" },
  { id: 140021, title: "从容", look: "爷爷 西装 室内 写真" },
  { id: 140022, title: "霓虹合伙人", look: "女生 西装 街 霓虹 写真" },
  { id: 140023, title: "简历头像", look: "小伙 西装 棚拍 写真" },
  { id: 150004, title: "花园小主人", look: "猫 花园 白天" },
  { id: 150005, title: "草原旅行家", look: "狗 草原 金色" },
  { id: 150006, title: "森林来客", look: "狐 森林 清晨" },
  { id: 150007, title: "雪地初见", look: "兔 雪 黄昏" },
  { id: 150008, title: "窗台午后", look: "猫 室内 白天" },
  { id: 150009, title: "竹林寻宝", look: "熊猫 竹林 白天" },
  { id: 150010, title: "海边的风", look: "狗 海 黄昏" },
  { id: 150011, title: "影棚大明星", look: "猫 棚拍" },
  { id: 150012, title: "樱花树下", look: "狗 樱花 清晨" },
  { id: 160004, title: "草原上的歌", look: "民族 姑娘 草原 金色 写真" },
  { id: 160005, title: "火把节之夜", look: "彝族 姑娘 草原 黄昏 写真" },
  { id: 160006, title: "雪山下的少年", look: "藏族 少年 雪山 清晨 写真" },
  { id: 160007, title: "银冠与晨雾", look: "苗族 姑娘 竹林 清晨 写真" },
  { id: 160008, title: "孔雀之乡", look: "傣族 姑娘 竹林 白天 写真" },
  { id: 160009, title: "云岭人家", look: "彝族 先生 山水 写真" },
  { id: 160010, title: "花海盛装", look: "民族 姑娘 樱花 白天 写真" },
  { id: 160011, title: "圣湖之畔", look: "藏族 姑娘 海 金色 写真" },
  { id: 160012, title: "节日的红", look: "苗族 姑娘 红 庭院 写真" },
  { id: 160013, title: "风雨桥边", look: "民族 姑娘 江 黄昏 写真" },
  { id: 160014, title: "高山牧歌", look: "民族 小伙 草原 白天 写真" },
  { id: 170003, title: "春风十里", look: "女生 裙 花园 春" },
  { id: 170004, title: "云端花信", look: "仙女 云海" },
  { id: 170005, title: "落日玫瑰", look: "女生 裙 海 黄昏" },
  { id: 170006, title: "宫墙花影", look: "公主 汉服 宫 黄昏" },
  { id: 170007, title: "晚风樱吹雪", look: "姑娘 汉服 樱花 黄昏" },
  { id: 170008, title: "少年与花", look: "少年 毛衣 草原 金色" },
  { id: 170009, title: "月光花海", look: "仙女 花园 夜" },
  { id: 170010, title: "雪中红梅", look: "姑娘 汉服 红 雪" },
  { id: 170011, title: "飞花入梦", look: "旗袍 姑娘 庭院 清晨" },
];

/** What people like best, the first first. */
export const popularPortraits = [
  140024, 130001, 170001, 110003, 160002, 150002, 130006, 140005, 120004, 170007, 110007, 130009,
  140013, 150001, 160001, 120005, 130004, 170004, 140009, 110005, 130008, 160005, 140022, 150004,
  170002, 130017, 110010, 120010, 140014, 160008, 130011, 150006, 170009, 140001, 110002, 130002,
  140004, 160010, 120017, 130015, 170005, 110012, 140010, 150009, 130014, 160004, 140015, 120018,
  130003, 170012, 110008, 140017, 150012, 130016, 160011, 140019,
];

/**
 * Ties a range of style ids to a category and a layout. Digits must differ between channels, or
 * the styles in that range would be listed twice. A style whose digits match no channel drops out
 * of the final list without an error, so a new range of ids needs a channel here too.
 */
interface PortraitChannel {
  /**
   * Goes into the categoryIds of its styles. Keep 100 free, since that number marks the popular
   * styles.
   */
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

/**
 * Duplicates aren't removed, so an id must stand either in a template row or in moreStyles, not in
 * both. For example, 140024 comes from the templates: divided by 10,000 and rounded down it gives
 * 14, hence channel 105 and the layout "picture", and being popular it gets the categories 100 and
 * 105. 110004 comes from moreStyles, gives 11 and isn't popular, so it gets the layout "exposure"
 * and category 102 alone. Only membership in popularPortraits counts here; its ranking doesn't
 * reach the result.
 */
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

/**
 * Derived from the list, so a field added to the mapping above appears here by itself. The layout
 * keeps its four exact values because portraitChannels has a declared type; without that it would
 * widen to any string.
 */
export type PortraitStyle = (typeof portraitStyles)[number];
