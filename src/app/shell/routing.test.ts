/*
 * Runs the real routing functions on a shell whose phone answers each request with an empty JSON
 * object, then compares the store. Nobody is signed in, so a feature that opens shows up as a
 * login intent beside the sign-in form, while a page switch or a refusal shows up as a tab or a
 * notice. The catalog tests walk the template and tool tables themselves, so a new entry there is
 * checked without a new case.
 */
import type { Product } from "@/core/products";
import { createDevice } from "@/platform/testing/device";
import { startPhone } from "@/platform/testing/phone";

/** Signed out, an opened feature is what the sign-in will lead to. */
async function openApp(product: Product = "merged") {
  // The phone is started before the shell modules are imported, so they load with this device
  // already in place.
  startPhone(createDevice(() => Response.json({})));
  const { createShell } = await import("./shell");
  const routing = await import("./routing");
  const reopening = await import("./reopening");
  const shell = createShell(product);
  return { shell, ...routing, ...reopening };
}

const asked = (destination: object) => ({ loginIntent: { destination }, loginState: "form" });

// The order of checks in openOrlimFeature decides these cases: 42 with 7002 is a category, but 306
// with the same 7002 is not in that list and goes on to the tool table. 999 passes every check and
// ends at the notice.
test.each([
  [
    { id: 42, otherSupport: 7002 },
    { categoryId: 42, selectedTab: "首页" },
  ],
  [{ id: 306, otherSupport: 7002 }, asked({ kind: "Drawing" })],
  [{ id: -1 }, { selectedTab: "全部" }],
  [{ id: 9, otherSupport: 7001 }, { selectedTab: "更多AI功能" }],
  [{ id: 404 }, asked({ kind: "Novel", root: 404 })],
  [{ id: 422 }, asked({ kind: "Analysis" })],
  [{ id: 348 }, asked({ kind: "Video", profileId: 348 })],
  [{ id: 347 }, asked({ kind: "Tool", profileId: 347 })],
  [
    { id: 999 },
    { notice: "“新工具”的原版表单与创作流程正在逐项接入。已有Tarvo创作功能可从“全部”进入。" },
  ],
])("the entry %o leads to its page", async (entry, expected) => {
  const { shell, openOrlimFeature } = await openApp();
  openOrlimFeature(shell, { title: "新工具", ...entry });
  expect(shell.store.getState()).toMatchObject(expected);
});

test.each([
  [339, { kind: "Novel", root: 339, initialTemplate: { insId: 339 } }],
  [306, { kind: "Drawing", initialTemplate: { prompt: expect.any(String) } }],
  [348, { kind: "Video", profileId: 348, initialTemplate: { id: expect.any(Number) } }],
  [307, { kind: "Tool", profileId: 307, initialTemplate: { insId: 307 } }],
])("a template of the tool %i opens it with what it starts from", async (insId, fields) => {
  const { shell, openOrlimTemplate } = await openApp();
  const { orlimTemplates } = await import("@/templates/orlimTemplateCatalog");
  const template = orlimTemplates.find((each) => each.insId === insId);
  if (!template) throw new Error("the catalog has none");
  await openOrlimTemplate(shell, template);
  expect(shell.store.getState()).toMatchObject(asked(fields));

  // No tool answers to 999, so templateDestination throws and openPrepared turns the message into
  // the notice.
  await openOrlimTemplate(shell, { ...template, title: "春日", insId: 999 });
  const refusal = "“春日”的原版创作流程仍在接入，本次未提交生成或扣费。";
  expect(shell.store.getState().notice).toBe(refusal);
});

test("every template opens its tool", async () => {
  const { shell, openOrlimTemplate } = await openApp();
  const { orlimTemplates } = await import("@/templates/orlimTemplateCatalog");
  for (const template of orlimTemplates) {
    // Without this reset, the form left by the previous template would satisfy the check for this
    // one. The id stands in both arrays so that a failure names its template.
    shell.store.setState({ loginState: "closed" });
    await openOrlimTemplate(shell, template);
    const { notice, loginState } = shell.store.getState();
    expect([template.id, notice, loginState]).toEqual([template.id, undefined, "form"]);
  }
});

test("each tool with a page of its own has a screen", async () => {
  await openApp();
  const { toolScreens } = await import("../features/toolScreens");
  const { apkToolPages } = await import("@/home/tools");
  expect(Object.keys(apkToolPages)).toEqual(Object.keys(toolScreens));
});

test("a task of the other edition is not opened, and one of a guest leaves nothing to do", async () => {
  const { videoTask: task } = await import("@/films/testing/videoFixtures");
  const lumo = await openApp("lumo");
  lumo.openOriginalVideo(lumo.shell, { task, profileId: 301 });
  expect(lumo.shell.store.getState().notice).toBe("该原任务来自AI Orlim，请在标准版核对创作记录");
  const merged = await openApp();
  merged.openOriginalVideo(merged.shell, { task, profileId: 301 });
  // The guest gets the form without an intent, so the sign-in has no task to go on to.
  const { loginState, loginIntent } = merged.shell.store.getState();
  expect([loginState, loginIntent]).toEqual(["form", undefined]);
});
