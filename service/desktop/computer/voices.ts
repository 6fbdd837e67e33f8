/** The voices of the desktop client. The studio reads from a name how it sounds. */
export const voices = [
  { id: "voice-warm-woman", name: "温柔女声" },
  { id: "voice-lively-woman", name: "活泼女声" },
  { id: "voice-news-woman", name: "播音女声" },
  { id: "voice-steady-man", name: "沉稳男声" },
  { id: "voice-sunny-man", name: "阳光男声" },
  { id: "voice-child", name: "童声" },
];

/** What they speak, and what to know of that before anything is written. */
export const narrationLanguages = [
  { id: "中文", note: "" },
  { id: "英语", note: "请自行填写英语文案，并选择“逐字使用文案”" },
];
