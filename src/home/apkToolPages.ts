/**
 * Gives the title and the kind of page for each tool id listed here. The type of the record
 * includes undefined, so a caller has to deal with an id that has no page. A kind may serve
 * several tools, as repair does for 309 and 310, so it takes the id to tell them apart. Titles may
 * differ from those of the home catalog: 308 is AI增肌 here and 照片增肌 there.
 */
interface ApkToolPage {
  title: string;
  /** The family of the tool's page. */
  kind: string;
}

/** The tools that have a page of their own, by the id under which every catalog names them. */
export const apkToolPages: Record<number, ApkToolPage | undefined> = {
  231: { title: "AI语音通话", kind: "voiceCall" },
  300: { title: "图生视频", kind: "legacyImageVideo" },
  304: { title: "照片跳舞视频", kind: "legacyDance" },
  305: { title: "创意特效", kind: "effects" },
  307: { title: "人像写真", kind: "portrait" },
  308: { title: "AI增肌", kind: "muscle" },
  309: { title: "老照片修复", kind: "repair" },
  310: { title: "照片画质修复", kind: "repair" },
  311: { title: "AI修图", kind: "imageEdit" },
  312: { title: "服装商拍", kind: "fashion" },
  314: { title: "海报设计", kind: "poster" },
  315: { title: "AI扩图", kind: "upload" },
  316: { title: "AI抠图", kind: "upload" },
  317: { title: "歌词创作", kind: "lyrics" },
  318: { title: "主题写歌", kind: "song" },
  319: { title: "歌词写歌", kind: "song" },
  320: { title: "纯音乐创作", kind: "instrumental" },
  323: { title: "智能PPT", kind: "ppt" },
  324: { title: "AI文本配音", kind: "speech" },
  327: { title: "口播数字人", kind: "avatar" },
  329: { title: "宠物唱歌", kind: "digitalSong" },
  330: { title: "对口型唱歌", kind: "digitalSong" },
  331: { title: "表情模仿秀", kind: "digitalSong" },
  332: { title: "一键成片", kind: "legacyStory" },
  334: { title: "AI翻译", kind: "translate" },
  338: { title: "家装设计", kind: "interior" },
  346: { title: "照片数字人", kind: "photoAvatar" },
  347: { title: "AI唱歌跳舞", kind: "dance" },
  419: { title: "电商详情页", kind: "imageEdit" },
  420: { title: "形象改造", kind: "imageEdit" },
  427: { title: "AI婚礼故事", kind: "wedding" },
  428: { title: "人生剧场", kind: "lifeTheatre" },
};
