import { avatarTemplate, photoAvatarTemplate } from "./avatarTemplates";
import { orlimTemplates } from "./orlimTemplateCatalog";
import { loadTemplateTexts } from "./templateTexts";

beforeAll(loadTemplateTexts);

test.each([
  [327, avatarTemplate],
  [346, photoAvatarTemplate],
] as const)("every template of %i opens with a text that its tool takes", (insId, open) => {
  const templates = orlimTemplates.filter((template) => template.insId === insId);
  expect(templates.length).toBeGreaterThan(0);
  // An empty text is refused, and so is one that is too long.
  for (const template of templates) expect(() => open(template)).not.toThrow();
});
