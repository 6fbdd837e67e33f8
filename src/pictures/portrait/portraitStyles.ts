import { portraitTemplates } from "@/templates/rows/portraits";

interface Style {
  id: number;
  title: string;
}

/** The styles that are not among the templates. Drafts and records name a style by its id for good. */
// biome-ignore format: one style a line
const moreStyles: Style[] = [
  { id: 110014, title: "青春的形状" },
  { id: 110015, title: "外婆的老屋" },
  { id: 120004, title: "精修证件照" },
  { id: 120005, title: "精修证件照" },
  { id: 120006, title: "精修证件照" },
  { id: 120007, title: "精修证件照" },
  { id: 120008, title: "精修证件照" },
  { id: 120009, title: "精修证件照" },
  { id: 120010, title: "精修证件照" },
  { id: 120011, title: "精修证件照" },
  { id: 120012, title: "精修证件照" },
  { id: 120013, title: "精修证件照" },
  { id: 120014, title: "精修证件照" },
  { id: 120015, title: "精修证件照" },
  { id: 120016, title: "精修证件照" },
  { id: 130018, title: "白鹭洲头" },
  { id: 140007, title: "会议之前" },
  { id: 140011, title: "创始人" },
  { id: 140016, title: "胶片里的绅士" },
  { id: 140018, title: "海边假日" },
  { id: 140020, title: "晴空之下" },
  { id: 140023, title: "简历头像" },
  { id: 150006, title: "森林来客" },
  { id: 160010, title: "花海盛装" },
  { id: 160013, title: "风雨桥边" },
  { id: 170008, title: "少年与花" },
  { id: 170009, title: "月光花海" },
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
  hasBanner?: true;
}

// biome-ignore format: one channel a line
export const portraitChannels: PortraitChannel[] = [
  { id: 103, name: "仙侠国风", digits: 13, hasBanner: true },
  { id: 105, name: "商务形象", digits: 14, hasBanner: true },
  { id: 102, name: "双重曝光", digits: 11 },
  { id: 106, name: "花瓣消散", digits: 17, hasBanner: true },
  { id: 107, name: "民族风情", digits: 16, hasBanner: true },
  { id: 101, name: "证件照", digits: 12 },
  { id: 104, name: "萌宠写真", digits: 15 },
];

const all: Style[] = [...portraitTemplates.flatMap(({ rows }) => rows), ...moreStyles];

/** Every style, in the order of the ids. */
export const portraitStyles = portraitChannels
  .flatMap(({ id: channelId, digits }) =>
    all
      .filter(({ id }) => Math.floor(id / 10_000) === digits)
      .map(({ id, title }) => ({
        id,
        title,
        categoryIds: popularPortraits.includes(id) ? [100, channelId] : [channelId],
      })),
  )
  .sort((one, other) => one.id - other.id);
