export interface HomeTool {
  title: string;
  otherSupport: number;
  /** One of the badge pictures; an empty one stands for none. */
  badge?: "hot-a" | "hot-b" | "hot-c" | "";
  supportQuality?: boolean;
  chooseId?: number;
  /** The name under which sharing the tool is rewarded. */
  gift?: string;
}

/** Every tool of the front, by its profile id. */
export const homeTools = {
  301: { title: "文生视频", otherSupport: 1002, supportQuality: true },
  302: { title: "首尾帧生视频", otherSupport: 1003 },
  303: { title: "多图融合视频", otherSupport: 1004 },
  305: { title: "创意特效", otherSupport: 1006 },
  306: { title: "AI绘图", otherSupport: 31 },
  307: { title: "人像写真", otherSupport: 2001 },
  308: { title: "照片增肌", otherSupport: 15, gift: "照片增肌" },
  309: { title: "老照片修复", otherSupport: 22 },
  310: { title: "画质变清晰", otherSupport: 23 },
  311: { title: "AI修图", otherSupport: 2002 },
  312: { title: "服装商拍", otherSupport: 34 },
  314: { title: "创意海报", otherSupport: 3002 },
  315: { title: "AI扩图", otherSupport: 3003 },
  316: { title: "AI抠图", otherSupport: 3004 },
  317: { title: "歌词创作", otherSupport: 4001 },
  318: { title: "主题写歌", otherSupport: 4002 },
  319: { title: "歌词写歌", otherSupport: 4003 },
  320: { title: "纯音乐创作", otherSupport: 4004 },
  323: { title: "PPT创作", otherSupport: 3 },
  324: { title: "文案配音", otherSupport: 2 },
  327: { title: "口播数字人", otherSupport: 6001, badge: "" },
  329: { title: "宠物唱歌", otherSupport: 6003 },
  330: { title: "对口型唱歌", otherSupport: 6004 },
  331: { title: "表情模仿秀", otherSupport: 6005 },
  334: { title: "AI翻译", otherSupport: 7002 },
  338: { title: "AI装修", otherSupport: 2003 },
  339: { title: "小说推文视频", otherSupport: 8001, badge: "hot-a", chooseId: 340 },
  346: { title: "照片数字人", otherSupport: 6006 },
  347: { title: "AI唱歌跳舞", otherSupport: 3005 },
  348: {
    title: "带货视频",
    otherSupport: 1001,
    badge: "hot-a",
    supportQuality: true,
    gift: "带货视频",
  },
  401: { title: "更多功能", otherSupport: 7001 },
  404: { title: "AI情感视频", otherSupport: 8001, chooseId: 415 },
  405: { title: "AI短剧", otherSupport: 1002, supportQuality: true },
  408: { title: "图生视频", otherSupport: 1001, supportQuality: true, gift: "图生视频" },
  417: { title: "探店视频", otherSupport: 1001, supportQuality: true, gift: "探店视频" },
  418: {
    title: "剧情带货",
    otherSupport: 1001,
    badge: "hot-a",
    supportQuality: true,
    gift: "剧情带货",
  },
  419: { title: "电商详情页", otherSupport: 2002 },
  420: { title: "AI形象改造", otherSupport: 2002 },
  422: {
    title: "爆款复刻",
    otherSupport: 1007,
    badge: "hot-c",
    supportQuality: true,
    gift: "爆款视频",
  },
  427: { title: "AI婚礼故事", otherSupport: 1004, badge: "hot-b" },
  428: { title: "人生剧场", otherSupport: 1004, badge: "hot-b" },
} satisfies Record<number, HomeTool>;
