import dramas from "./prompts/dramas.json";
import goods from "./prompts/goods.json";
import motions from "./prompts/motions.json";
import pictures from "./prompts/pictures.json";
import portraits from "./prompts/portraits.json";
import speeches from "./prompts/speeches.json";
import stories from "./prompts/stories.json";
import words from "./prompts/words.json";

interface TemplatePrompt {
  /** What the sample was made from. */
  prompt: string;
  /** What users are offered instead, where they are to say or sing something themselves. */
  userPrompt: string;
}

type Texts = Record<string, string>;
const made: Texts = { ...goods, ...dramas, ...motions, ...pictures, ...portraits, ...stories };
const offered: Texts = { ...speeches, ...words };

const entries = (texts: Texts, entry: (text: string) => TemplatePrompt) =>
  Object.entries(texts).map(([id, text]) => [id, entry(text)] as const);

/** By the template's id. It is big, so `templateText` reads it when the first text is needed. */
export const orlimTemplatePrompts: Record<string, TemplatePrompt | undefined> = Object.fromEntries([
  ...entries(made, (prompt) => ({ prompt, userPrompt: "" })),
  ...entries(offered, (userPrompt) => ({ prompt: "", userPrompt })),
]);
