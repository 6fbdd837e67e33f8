/** The voices of the desktop client. The studio reads from a name how it sounds. */
export const voices = [
  { id: "voice-warm-woman", name: "温柔女声" },
  { id: "voice-lively-woman", name: "活泼女声" },
  { id: "voice-news-woman", name: "播音女声" },
  { id: "voice-steady-man", name: "沉稳男声" },
  { id: "voice-sunny-man", name: "阳光男声" },
  { id: "voice-child", name: "童声" },
];
