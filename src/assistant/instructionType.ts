import type { AssistantPreferences } from "./assistantPreferences";

const sizes = { 大: 18, 中: 16, 小: 14 };

/** The type in which the user's instruction is shown. */
export const instructionType = (font: AssistantPreferences["font"]) => ({
  fontSize: sizes[font],
  lineHeight: 22,
});

export const instructionPlaceholder = "我已准备好，请下达你的指令";
