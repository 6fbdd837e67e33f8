import { orlimTemplateData } from "@/templates/orlimTemplateData";
import { orlimTemplatePrompts } from "@/templates/orlimTemplatePrompts";
import { secondsToTell, unplayable } from "../../../studio/studio";
import { undoneOnPhoto } from "./photoDeeds";

/** Tools whose films are told by a text, with or without a photo of what is sold, and those whose photo lives. */
const told = [301, 405],
  sold = [348, 417, 418],
  living = [408];

const films = orlimTemplateData.rows.flatMap(({ id, insId, title, duration = 15 }) => {
  const { prompt = "" } = orlimTemplatePrompts[id] ?? {};
  return prompt ? [{ insId, title, duration, prompt }] : [];
});
const of = (tools: readonly number[]) => films.filter(({ insId }) => tools.includes(insId));

test.each(of([...told, ...sold]))(
  "the film after $title shows all that its text tells",
  ({ insId, duration, prompt }) => {
    expect(unplayable(prompt, sold.includes(insId))).toBeUndefined();
    expect(secondsToTell(prompt)).toBeLessThanOrEqual(duration);
  },
);

test.each(of(living))("whoever is on a photo can do what $title tells", ({ prompt }) => {
  expect(undoneOnPhoto(prompt, false)).toBeUndefined();
});
