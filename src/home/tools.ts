interface Tool {
  title: string;
  /** What its own page calls it, where that is something else. */
  pageTitle?: string;
  /** The kind of its page, if it is one of those with a page of their own. */
  page?: string;
  /** What the app opens for it otherwise. */
  opens?: "drawing" | "video" | "novel" | "analysis";
  /** It is a tab on the page of this tool. */
  tabOf?: number;
  /** How many photos it takes at most. */
  photos?: number;
  /** The photos may come from the camera. */
  camera?: true;
}

export interface HomeTool extends Tool {
  /** The kind of creation, by the service's numbers. */
  otherSupport: number;
  /** One of the badge pictures; an empty one stands for none. */
  badge?: "hot-a" | "hot-b" | "hot-c" | "";
  supportQuality?: true;
  chooseId?: number;
}

/** The tools that have a card on the home page, by the id under which everything else names them. */
export const homeTools = {
  301: { title: "文生视频", otherSupport: 1002, opens: "video", supportQuality: true },
  302: { title: "首尾帧生视频", otherSupport: 1003, opens: "video", photos: 2, camera: true },
  303: { title: "多图融合视频", otherSupport: 1004, opens: "video", photos: 4, camera: true },
  305: { title: "创意特效", otherSupport: 1006, page: "effects", photos: 1 },
  306: { title: "AI绘图", otherSupport: 31, opens: "drawing", photos: 1 },
  307: { title: "人像写真", otherSupport: 2001, page: "portrait", photos: 1 },
  308: {
    title: "照片增肌",
    pageTitle: "AI增肌",
    otherSupport: 15,
    page: "muscle",
    photos: 1,
  },
  309: { title: "老照片修复", otherSupport: 22, page: "repair", photos: 1 },
  310: {
    title: "画质变清晰",
    pageTitle: "照片画质修复",
    otherSupport: 23,
    page: "repair",
    photos: 1,
  },
  311: { title: "AI修图", otherSupport: 2002, page: "imageEdit", photos: 1 },
  312: { title: "服装商拍", otherSupport: 34, page: "fashion", photos: 3, camera: true },
  314: { title: "创意海报", pageTitle: "海报设计", otherSupport: 3002, page: "poster", photos: 1 },
  315: { title: "AI扩图", otherSupport: 3003, page: "upload", photos: 1 },
  316: { title: "AI抠图", otherSupport: 3004, page: "upload", photos: 1 },
  317: { title: "歌词创作", otherSupport: 4001, page: "lyrics" },
  318: { title: "主题写歌", otherSupport: 4002, page: "song" },
  319: { title: "歌词写歌", otherSupport: 4003, page: "song" },
  320: { title: "纯音乐创作", otherSupport: 4004, page: "instrumental" },
  323: { title: "PPT创作", pageTitle: "智能PPT", otherSupport: 3, page: "ppt" },
  324: { title: "文案配音", pageTitle: "AI文本配音", otherSupport: 2, page: "speech" },
  327: { title: "口播数字人", otherSupport: 6001, page: "avatar", badge: "" },
  329: { title: "宠物唱歌", otherSupport: 6003, page: "digitalSong", photos: 1 },
  330: { title: "对口型唱歌", otherSupport: 6004, page: "digitalSong", photos: 1 },
  331: { title: "表情模仿秀", otherSupport: 6005, page: "digitalSong", photos: 1 },
  334: { title: "AI翻译", otherSupport: 7002, page: "translate" },
  338: { title: "AI装修", pageTitle: "家装设计", otherSupport: 2003, page: "interior", photos: 1 },
  339: { title: "小说推文视频", otherSupport: 8001, opens: "novel", badge: "hot-a", chooseId: 340 },
  346: { title: "照片数字人", otherSupport: 6006, page: "photoAvatar", photos: 1 },
  347: { title: "AI唱歌跳舞", otherSupport: 3005, page: "dance", photos: 2 },
  348: {
    title: "带货视频",
    otherSupport: 1001,
    opens: "video",
    photos: 1,
    camera: true,
    badge: "hot-a",
    supportQuality: true,
  },
  401: { title: "更多功能", otherSupport: 7001 },
  404: { title: "AI情感视频", otherSupport: 8001, opens: "novel", chooseId: 415 },
  405: { title: "AI短剧", otherSupport: 1002, opens: "video", supportQuality: true },
  408: {
    title: "图生视频",
    otherSupport: 1001,
    opens: "video",
    photos: 1,
    camera: true,
    supportQuality: true,
  },
  417: {
    title: "探店视频",
    otherSupport: 1001,
    opens: "video",
    photos: 1,
    camera: true,
    supportQuality: true,
  },
  418: {
    title: "剧情带货",
    otherSupport: 1001,
    opens: "video",
    photos: 1,
    camera: true,
    badge: "hot-a",
    supportQuality: true,
  },
  419: { title: "电商详情页", otherSupport: 2002, page: "imageEdit", photos: 1 },
  420: {
    title: "AI形象改造",
    pageTitle: "形象改造",
    otherSupport: 2002,
    page: "imageEdit",
    photos: 1,
  },
  422: {
    title: "爆款复刻",
    otherSupport: 1007,
    opens: "analysis",
    badge: "hot-c",
    supportQuality: true,
  },
  427: { title: "AI婚礼故事", otherSupport: 1004, page: "wedding", photos: 4, badge: "hot-b" },
  428: { title: "人生剧场", otherSupport: 1004, page: "lifeTheatre", photos: 4, badge: "hot-b" },
} satisfies Record<number, HomeTool>;

/** Templates and lists lead to these. */
const otherTools = {
  231: { title: "AI语音通话", page: "voiceCall" },
  300: { title: "图生视频", page: "legacyImageVideo", photos: 1 },
  304: { title: "照片跳舞视频", page: "legacyDance", photos: 1 },
  332: { title: "一键成片", page: "legacyStory" },
  340: { title: "小说推文", opens: "novel", tabOf: 339 },
  341: { title: "民间故事", opens: "novel", tabOf: 339 },
  342: { title: "儿童故事", opens: "novel", tabOf: 339 },
  343: { title: "悬疑故事", opens: "novel", tabOf: 339 },
  413: { title: "治愈故事", opens: "novel", tabOf: 404 },
  414: { title: "励志故事", opens: "novel", tabOf: 404 },
  415: { title: "情感视频", opens: "novel", tabOf: 404 },
  416: { title: "亲情故事", opens: "novel", tabOf: 404 },
  // The photos of 334 are sent and ordered under this id.
  336: { title: "AI翻译", tabOf: 334, photos: 1 },
} satisfies Record<number, Tool>;

/** Every tool, with all that the app knows of it. */
export const tools: Record<number, (Tool & Partial<HomeTool>) | undefined> = {
  ...homeTools,
  ...otherTools,
};

interface ApkToolPage {
  title: string;
  kind: string;
}

/** The tools that have a page of their own. */
export const apkToolPages: Record<number, ApkToolPage | undefined> = Object.fromEntries(
  Object.entries(tools).flatMap(([id, tool]) =>
    tool?.page ? [[id, { title: tool.pageTitle ?? tool.title, kind: tool.page }]] : [],
  ),
);
