import { demand } from "@/core/records";

type Prompts = typeof import("./orlimTemplatePrompts").orlimTemplatePrompts;

let prompts: Prompts | undefined;

/** The texts are many, so they are read when the first of them is needed. */
export async function loadTemplateTexts() {
  prompts ??= (await import("./orlimTemplatePrompts")).orlimTemplatePrompts;
}

/** The text that a template starts a creation with, or the empty text. */
export function templateText(id: number): string {
  demand(prompts, "模板文案尚未载入，请重试");
  const { userPrompt = "", prompt = "" } = prompts[id] ?? {};
  return userPrompt || prompt;
}
