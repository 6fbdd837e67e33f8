import { createDevice } from "@/platform/testing/device";
import { startPhone } from "@/platform/testing/phone";

async function openApp() {
  startPhone(createDevice(() => Response.json({})));
  const { orlimTemplates } = await import("@/templates/orlimTemplateCatalog");
  const { loadTemplateTexts } = await import("@/templates/templateTexts");
  const { createShell } = await import("../shell/shell");
  const { openOrlimTemplate } = await import("../shell/routing");
  const { toolScreens } = await import("./toolScreens");
  await loadTemplateTexts();

  /** Gives what the user is told if the template does not open its tool. */
  async function use(template: (typeof orlimTemplates)[number]) {
    const shell = createShell("merged");
    await openOrlimTemplate(shell, template);
    const { loginIntent, notice } = shell.store.getState();
    if (!loginIntent || !("destination" in loginIntent)) return notice;
    const { apkProfileId, apkTemplate } = loginIntent.destination;
    if (apkProfileId === undefined) return undefined;
    try {
      toolScreens[apkProfileId]?.({ profileId: apkProfileId, initialTemplate: apkTemplate });
      return undefined;
    } catch (error) {
      return String(error);
    }
  }
  return { orlimTemplates, toolScreens, use };
}

test("every template opens its tool", async () => {
  const { orlimTemplates, use } = await openApp();
  const refused = [];
  for (const template of orlimTemplates) {
    const refusal = await use(template);
    if (refusal) refused.push([template.id, refusal]);
  }
  expect(refused).toEqual([]);
  const [template] = orlimTemplates.filter(({ insId }) => insId === 327);
  if (!template) throw new Error("the catalog has none");
  expect(await use({ ...template, title: "别的口播" })).toContain("口播同款与原模板不一致");
});

test("every tool with a page has a screen", async () => {
  const { toolScreens } = await openApp();
  const { apkToolPages } = await import("@/home/apkToolPages");
  expect(Object.keys(toolScreens)).toEqual(Object.keys(apkToolPages));
});
