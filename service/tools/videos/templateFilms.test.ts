import { orlimTemplateData } from "@/templates/orlimTemplateData";
import { orlimTemplatePrompts } from "@/templates/orlimTemplatePrompts";
import { orlimVideoProfiles } from "@/videos/profiles/orlimVideoProfiles";
import { secondsToTell, unplayable } from "../../../studio/studio";
import { demandOfPhoto } from "./photoDeeds";

/** Tools whose films are told by a text, with or without a photo of what is sold, and those whose photos are seen. */
const told = [301, 405],
  sold = [348, 417, 418],
  living = [408],
  joined = [302, 303];

const templates = orlimTemplateData.rows.flatMap(({ id, insId, title, duration = 15 }) => {
  const { prompt = "" } = orlimTemplatePrompts[id] ?? {};
  return prompt ? [{ insId, title, duration, prompt }] : [];
});
const examples = orlimVideoProfiles.flatMap(({ insId, exampleGroups }) =>
  exampleGroups
    .flatMap(({ details }) => details)
    .map(({ name, duration = 5, prompt }) => ({ insId, title: name, duration, prompt })),
);
const of = (tools: readonly number[]) =>
  [...templates, ...examples].filter(({ insId }) => tools.includes(insId));

test.each(of([...told, ...sold]))(
  "the film after $title shows all that its text tells",
  ({ insId, prompt }) => {
    expect(unplayable(prompt, sold.includes(insId))).toBeUndefined();
  },
);

test.each(of([...told, ...sold, ...living, ...joined]))(
  "the film after $title has time for all that its text tells",
  ({ duration, prompt }) => {
    expect(secondsToTell(prompt)).toBeLessThanOrEqual(duration);
  },
);

test.each(of(living))("whoever is on a photo can do what $title tells", async ({ prompt }) => {
  await expect(demandOfPhoto({} as never, prompt, {} as never)).resolves.toBeUndefined();
});
