import { languageTexts } from "./languageTexts";

/** What one of them is called on the pages; all but the first four is in the language itself. */
export interface TranslationLanguage {
  id: number;
  code: string;
  title: string;
  /** The letter under which lists have it. */
  initials: string;
  name?: string;
  /** Asks for speech, and says how to begin. */
  tips?: string;
  operationTips?: string;
  buttonTips?: string;
  content?: string;
}

const textsOf = (code: string) => {
  const texts = languageTexts.find((row) => row.code === code);
  if (!texts) throw new Error(`no texts for the language ${code}`);
  return texts;
};

const traditional = {
  name: "中文（繁体）",
  initials: "Z",
  tips: "請說中文（繁體）",
  operationTips: "點擊下方按鈕開始",
  buttonTips: "確認",
  content: "正在傾聽中...",
};

/** The languages that photos are translated from and into. Orders name them, so no row changes. */
export const photoTranslationLanguages = {
  profileId: 336,
  languages: [
    ["auto", "自动检测"],
    ["en", "英语"],
    ["zh", "中文"],
    ["cht", "中文（繁体）"],
    ["jp", "日语"],
    ["kor", "韩语"],
    ["may", "马来语"],
    ["th", "泰语"],
    ["ara", "阿拉伯语"],
    ["vie", "越南语"],
    ["hi", "印地语"],
    ["pt", "葡萄牙语"],
    ["fra", "法语"],
    ["de", "德语"],
    ["it", "意大利语"],
    ["spa", "西班牙"],
    ["ru", "俄语"],
    ["nl", "荷兰语"],
    ["dan", "丹麦语"],
    ["swe", "瑞典语"],
    ["id", "印尼语"],
    ["pl", "波兰语"],
    ["rom", "罗马尼亚语"],
    ["tr", "土耳其语"],
    ["el", "希腊语"],
    ["hu", "匈牙利语"],
  ].map(([code = "", title = ""], index) => ({ id: 1018308 + index, title, code })),
};

function forPhotos(row: { id: number; title: string; code: string }): TranslationLanguage {
  if (row.code === "auto") return { ...row, initials: "Z" };
  return { ...(row.code === "cht" ? traditional : textsOf(row.code)), ...row };
}

const interpreted = ["zh", "en"].map((code, index): TranslationLanguage => {
  const { buttonTips: _, ...texts } = textsOf(code);
  return { id: 1018334 + index, ...texts };
});

/** By the mode of the tool: two people, a photo, or one who listens. */
export const translationLanguageCatalog = {
  profiles: {
    335: languageTexts.map((texts, index): TranslationLanguage => ({ id: index + 1, ...texts })),
    336: photoTranslationLanguages.languages.map(forPhotos),
    337: interpreted,
  },
};

export type TranslationMode = keyof typeof translationLanguageCatalog.profiles;
