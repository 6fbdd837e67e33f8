/** What the assistant recommends. Each card stands for a list of instructions. */
export const assistantCards = [
  { key: "video", title: "视频创作", icon: "🎬", color: "#282049" },
  { key: "photo", title: "拍照识万物", icon: "📸", color: "#15243d" },
  { key: "song", title: "歌曲创作", icon: "♫", color: "#0b1a38" },
  { key: "novel", title: "小说创作", icon: "✍", color: "#241842" },
  { key: "commerce", title: "带货视频", icon: "♧", color: "#2d1731" },
] as const;

/**
 * Because the list is const, key is a union of the five literal keys and not just string. A new
 * card therefore also needs its list in assistantSuggestions, or the lookup by key no longer
 * compiles.
 */
export type AssistantCard = (typeof assistantCards)[number];

/** What the assistant proposes for each of its cards. */
export const assistantSuggestions = {
  video: [
    "拍一条下雨天咖啡馆里的治愈短片，十五秒，竖屏",
    "把我的旅行照片做成有转场的回忆视频",
    "写一个三十秒的反转小剧场脚本",
    "给宠物做一条会说话的搞笑视频",
  ],
  photo: [
    "这朵花叫什么名字，怎么养",
    "帮我看看这道菜用了哪些食材",
    "这张老照片是在哪里拍的",
    "这个标志是什么意思",
  ],
  song: [
    "写一首送给妈妈的生日歌，温暖的民谣",
    "用“夏天、单车、晚霞”写一段副歌",
    "做一段适合读书时听的钢琴曲",
    "把这首诗改成国风歌词",
  ],
  novel: [
    "写一个只收遗憾的当铺的故事",
    "给悬疑小说想三个出人意料的结尾",
    "把这段对话改得更有张力",
    "为女主角写一段出场描写",
  ],
  commerce: [
    "给手工小笼包写一条十五秒的带货口播",
    "列出这款耳机的五个卖点和开场白",
    "写一个闺蜜送礼的剧情带货脚本",
    "帮新开的茶馆想一条探店文案",
  ],
};

/**
 * The names are what the preferences store and check against. Renaming or removing one makes
 * records that hold it unreadable, and their owners start again from the defaults. The default
 * voice must stay in this list, or a reset is refused; the compiler won't notice, since the names
 * are plain strings here.
 */
export const assistantVoices = [
  { name: "柔美女友", description: "温柔细腻，像在耳边说话" },
  { name: "阳光学长", description: "清爽明朗，适合讲解和陪聊" },
  { name: "知心姐姐", description: "沉稳亲切，娓娓道来" },
  { name: "元气少女", description: "活泼轻快，带一点小俏皮" },
  { name: "磁性大叔", description: "低沉有力，适合讲故事" },
  { name: "京腔大爷", description: "爽朗幽默，一口地道京味儿" },
  { name: "新闻主播", description: "字正腔圆，节奏清晰" },
  { name: "软萌童声", description: "天真可爱，适合睡前故事" },
];

export const instructionPlaceholder = "我已准备好，请下达你的指令";
