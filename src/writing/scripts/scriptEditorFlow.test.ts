/*
 * Runs the real editor flow on a simulated device and reads the outcome from its store. Each test
 * opens an editor through openEditor, and calls open again to stand for a later visit to the page.
 * Failures are set up on the device, by the number of the call that is to go wrong.
 */
import { createDevice } from "@/platform/testing/device";
import { startPhone } from "@/platform/testing/phone";

/**
 * Belongs to account a1 and team 7, the same member that openEditor uses; the two have to change
 * together.
 */
const key = "tarvo.mobile.drafts.v2:a1:7";

/**
 * The flow is imported only after startPhone has set up the device. Editors made by open share
 * that one module, and with it the map of unsaved text.
 */
async function openEditor(device = createDevice(() => new Response("{}"))) {
  startPhone(device);
  const { createScriptEditorFlow } = await import("./scriptEditorFlow");
  const open = async () => {
    const editor = createScriptEditorFlow({ accountId: "a1", teamId: 7 });
    await editor.open();
    return { editor, state: editor.store.getState };
  };
  return { device, open, ...(await open()) };
}

test("a script is saved with a bare title, edited under its id, and never half empty", async () => {
  const { editor, state } = await openEditor();
  // A body of blanks counts as missing, but the title stays in the store for the second try.
  editor.write({ title: " 开场 ", body: " " });
  await editor.save();
  expect(state().alert?.title).toBe("请补全脚本");
  editor.write({ body: "  第一行\n" });
  await editor.save();
  expect(state()).toMatchObject({ id: "", title: "", body: "" });
  const [saved] = state().drafts;
  // Only the title is trimmed; the body keeps its blanks and line break.
  expect(saved).toMatchObject({ title: "开场", body: "  第一行\n" });
  if (saved) editor.edit(saved);
  editor.write({ body: "改过" });
  await editor.save();
  // One entry with the old id: the draft was replaced, not added.
  expect(state().drafts).toMatchObject([{ id: saved?.id, body: "改过" }]);
});

test("what was typed outlasts a failed save, another page and a tap on another draft", async () => {
  const { device, editor, state, open } = await openEditor();
  editor.write({ title: "旧", body: "旧" });
  await editor.save();
  editor.write({ title: "新", body: "写了很久" });
  // Strikes at the second device call from here, which falls within the save.
  device.mishap = { at: device.calls.length + 2, kind: "lost" };
  await editor.save();
  expect(state().alert).toEqual({ title: "保存失败", note: "正文仍保留，请重试" });
  const { editor: next, state: later } = await open();
  expect(later()).toMatchObject({ title: "新", body: "写了很久" });
  const [old] = later().drafts;
  // The first edit only sets next, as the typed text is in no draft; the second one agrees to lose
  // it.
  if (old) next.edit(old);
  expect(later()).toMatchObject({ body: "写了很久", next: old });
  if (old) next.edit(old);
  expect(later()).toMatchObject({ id: old?.id, body: "旧", next: undefined });
});

test("a list that can't be read is set aside, and one out of reach is left alone", async () => {
  const { device, open } = await openEditor();
  device.storage.set(key, '[{"id":""}]');
  const { editor, state } = await open();
  expect(state()).toMatchObject({
    ready: true,
    drafts: [],
    notice: expect.stringContaining("已另存"),
  });
  // Hits the very next call, so the read itself fails.
  device.mishap = { at: device.calls.length + 1, kind: "lost" };
  const { state: locked } = await open();
  expect(locked()).toMatchObject({ ready: false, alert: { title: "脚本读取失败" } });
  // This is the editor opened before the mishap, which is still ready, not the locked one.
  editor.write({ title: "新", body: "新" });
  await editor.save();
  expect(state().drafts).toHaveLength(1);
});
