import { orlimTemplateData } from "@/templates/orlimTemplateData";
import { orlimTemplatePrompts } from "@/templates/orlimTemplatePrompts";
import { templateSample } from "../assets/samples";

/** Whether the catalog has this template for a tool. */
export const isTemplate = (insId: number, { id, title }: { id: number; title: string }) =>
  orlimTemplateData.rows.some((row) => row.insId === insId && row.id === id && row.title === title);

/**
 * What a template's sample shows, in words that the studio knows. A picture made from it shows the same,
 * as long as its prompt changes no more than what is to be written.
 */
export function templateScene(template: { id: number } | undefined, prompt: string) {
  const row = orlimTemplateData.rows.find(({ id }) => id === template?.id);
  const own = row && orlimTemplatePrompts[row.id]?.prompt;
  return own && unwritten(own) === unwritten(prompt) ? templateSample(row).look : undefined;
}

const unwritten = (prompt: string) => prompt.replace(/“[^”]*”/g, "“”").trim();
