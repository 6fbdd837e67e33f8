import { orlimTemplateData } from "@/templates/orlimTemplateData";
import { orlimTemplatePrompts } from "@/templates/orlimTemplatePrompts";
import { cut, readings } from "../../studio/studio";
import { templateSample } from "../assets/samples";
import { demandPossible } from "./wishes";

/** Whether the catalog has this template for a tool. */
export const isTemplate = (insId: number, { id, title }: { id: number; title: string }) =>
  orlimTemplateData.rows.some((row) => row.insId === insId && row.id === id && row.title === title);

/**
 * What a template's sample shows, in words that the studio knows. A picture made from it shows the same with what its
 * user has changed; who has rewritten most of it wants something else.
 */
export function templateScene(template: { id: number } | undefined, prompt: string) {
  const row = orlimTemplateData.rows.find(({ id }) => id === template?.id);
  const own = row && orlimTemplatePrompts[row.id]?.prompt;
  if (!own) return undefined;
  const { look } = templateSample(row);
  const [before, after] = changed(unwritten(own), unwritten(prompt));
  if (Math.max(before.length, after.length) > own.length * mostChanged) return undefined;
  // What nobody can draw is named, but not what the template itself says in its poetic way.
  const added = cut(after).map((piece) => (own.includes(piece.text) ? "" : piece.text));
  const refusal = readings.undrawable(added.join(""));
  demandPossible(refusal && { ...refusal, rest: undefined });
  return before !== "" && look.includes(before)
    ? look.replace(before, after)
    : [look, after].filter(Boolean).join("，");
}

const mostChanged = 0.4;
const unwritten = (prompt: string) => prompt.replace(/“[^”]*”/g, "“”").trim();

/** The words between what two texts begin and end with. */
function changed(own: string, other: string): [before: string, after: string] {
  const [one, two] = [own, other].map((text) => cut(text).map((piece) => piece.text));
  if (!one || !two) return ["", ""];
  while (one.length > 0 && one[0] === two[0]) {
    one.shift();
    two.shift();
  }
  while (one.length > 0 && one.at(-1) === two.at(-1)) {
    one.pop();
    two.pop();
  }
  const plain = (words: string[]) => words.join("").replace(/^[，。、“”]+|[，。、“”]+$/g, "");
  return [plain(one), plain(two)];
}
