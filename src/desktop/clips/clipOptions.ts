/** The languages in which voices of the desktop client's own and cloned ones speak. */
const originalAISystemLanguages = ["中文", "英语", "粤语", "日语", "韩语"];
const cloneLanguages =
  "中文 英文 日语 韩语 德语 法语 俄语 葡萄牙语 西班牙语 意大利语 泰语 印尼语 越南语 马来语 菲律宾语 阿拉伯语".split(
    " ",
  );

const languageNames = cloneLanguages.map((name) => (name === "英文" ? "英语" : name));
export const originalAILanguages = [...new Set([...originalAISystemLanguages, ...languageNames])];

export const clipDurations = [
  "自动",
  "小于15秒",
  "15-30秒",
  "30-45秒",
  "45-60秒",
  "60-90秒",
  "90-120秒",
] as const;

/** What the text is: what is wanted, or what is to be said word for word. */
export const clipCopyModes = [
  { id: "brief", label: "根据要求策划" },
  { id: "exact", label: "逐字使用文案" },
] as const;

export const clipPackagingLevels = ["不包装", "少量", "中度", "丰富"] as const;

export const fewestMedia = 6;
export const mostMedia = 500;
export const mostClips = 5;
export const longestPrompt = 10_000;
