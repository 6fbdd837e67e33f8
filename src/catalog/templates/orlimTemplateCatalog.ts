import rows from "./templates.json";

/** A finished work that a user can start a creation of the same style from. */
export interface OrlimTemplate {
  id: number;
  title: string;
  insId: number;
  otherSupport: number;
  paramList?: string[];
}

export const orlimTemplates: OrlimTemplate[] = rows;

/** The text from which a template's sample was made, or the empty text. */
export async function orlimTemplateText(id: number): Promise<string> {
  const prompts: Record<string, { prompt: string; userPrompt: string } | undefined> = (
    await import("./templatePrompts.json")
  ).default;
  const entry = prompts[id];
  return entry?.userPrompt || entry?.prompt || "";
}
