interface Declaration {
  value: string;
  label: string;
}

interface PlatformRules {
  name: string;
  /** The longest title, and the most topics. */
  title: number;
  topics: number;
  /** It has a short title instead of a description. */
  hasShortTitle?: true;
  /** It asks whether others may download the video. */
  asksDownload?: true;
  /** What an author can declare, beside nothing. */
  declarations: Record<string, string>;
}

export const matrixPlatforms = ["douyin", "kuaishou", "xiaohongshu", "tencent"] as const;
export type MatrixPlatform = (typeof matrixPlatforms)[number];

export const platformRules: Record<MatrixPlatform, PlatformRules> = {
  douyin: {
    name: "抖音",
    title: 30,
    topics: 5,
    asksDownload: true,
    declarations: {
      aigc: "内容由AI生成",
      personal_opinion: "内容为个人观点或见解",
      repost: "内容取自站外",
      marketing: "内容含营销推广信息",
      only_fun_new: "虚构演绎，仅供娱乐",
      maybe_unsuitable: "可能引人不适",
      dangerous_behavior: "危险行为，请勿模仿",
    },
  },
  kuaishou: { name: "快手", title: 50, topics: 3, declarations: {} },
  xiaohongshu: {
    name: "小红书",
    title: 20,
    topics: 10,
    declarations: { 1: "虚构演绎，仅供娱乐", 2: "笔记含AI合成内容", 3: "内容包含营销广告" },
  },
  tencent: { name: "视频号", title: 100, topics: 5, hasShortTitle: true, declarations: {} },
};

export const matrixPlatformNames: Record<MatrixPlatform, string> = {
  douyin: platformRules.douyin.name,
  kuaishou: platformRules.kuaishou.name,
  xiaohongshu: platformRules.xiaohongshu.name,
  tencent: platformRules.tencent.name,
};

const isPlatform = (id: string): id is MatrixPlatform => id in platformRules;

/** What an author can declare on a platform, nothing first. */
export function matrixDeclarations(platform: string): Declaration[] {
  if (!isPlatform(platform)) return [];
  const others = Object.entries(platformRules[platform].declarations);
  return [
    { value: "", label: "无附加声明" },
    ...others.map(([value, label]) => ({ value, label })),
  ];
}
