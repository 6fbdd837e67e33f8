/** Voices that every team can let its stories be told by. */
export const storyVoices = [
  { id: "tarvo-story-woman", name: "知性女声" },
  { id: "tarvo-story-man", name: "沉稳男声" },
  { id: "tarvo-story-girl", name: "甜美少女" },
  { id: "tarvo-story-boy", name: "阳光少年" },
  { id: "tarvo-story-grandfather", name: "和蔼爷爷" },
  { id: "tarvo-story-child", name: "童声" },
];

export const storyVoice = (voiceId?: string) => storyVoices.find(({ id }) => id === voiceId);
