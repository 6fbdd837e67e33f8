/** What the assistant recommends. Each card stands for a list of instructions in the tool catalog. */
export const assistantCards = [
  { key: "video", title: "视频创作", icon: "🎬", color: "#282049" },
  { key: "photo", title: "拍照识万物", icon: "📸", color: "#15243d" },
  { key: "song", title: "歌曲创作", icon: "♫", color: "#0b1a38" },
  { key: "novel", title: "小说创作", icon: "✍", color: "#241842" },
  { key: "commerce", title: "带货视频", icon: "♧", color: "#2d1731" },
] as const;

export type AssistantCard = (typeof assistantCards)[number];
