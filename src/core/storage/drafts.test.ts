import * as v from "valibot";
import { createDevice } from "@/platform/testing/device";
import { startPhone } from "@/platform/testing/phone";

const key = "tarvo.mobile.video-form.v1:a1:12";
const listKey = "tarvo.mobile.drafts.v2:a1:12";

async function start() {
  const device = createDevice(() => new Response("{}"));
  startPhone(device);
  return { device, ...(await import("./drafts")), ...(await import("./scriptDrafts")) };
}

test("a draft counts as saved when it reads back, and never replaces an unexpected one", async () => {
  const { device, saveVideoDraft, readVideoDraft } = await start();
  await saveVideoDraft(key, "first", null);
  await expect(saveVideoDraft(key, "second", null)).rejects.toThrow("原文案回执已变化");
  const write = device.calls.length + 1;
  device.mishap = { at: write, kind: "reply lost" };
  await saveVideoDraft(key, "second");
  device.mishap = { at: device.calls.length + 1, kind: "lost" };
  await expect(saveVideoDraft(key, "third")).rejects.toThrow();
  expect(await readVideoDraft(key)).toBe("second");
});

test("script drafts keep the newest first, and an unreadable list is only set aside", async () => {
  const { device, saveScriptDraft, readScriptDrafts } = await start();
  const draft = (id: string, body = "") => ({ id, title: id, body, updatedAt: 1 });
  await saveScriptDraft(listKey, draft("a"));
  await saveScriptDraft(listKey, draft("b"));
  expect(await saveScriptDraft(listKey, draft("a", "new"), { insertOnly: true })).toEqual([
    draft("b"),
    draft("a"),
  ]);
  await saveScriptDraft(listKey, { ...draft("a", "new"), other: 1 } as never);
  const { drafts } = await readScriptDrafts(listKey);
  expect(drafts).toEqual([draft("a", "new"), draft("b")]);
  device.storage.set(listKey, "{}");
  await expect(saveScriptDraft(listKey, draft("c"))).rejects.toThrow("已保留原记录");
  expect(device.storage.get(listKey)).toBe("{}");
  const notice = "原脚本草稿无法读取，已另存并重新开始";
  expect(await readScriptDrafts(listKey)).toEqual({ drafts: [], notice });
  expect(await saveScriptDraft(listKey, draft("c"))).toEqual([draft("c")]);
  expect(device.storage.get(`${listKey}.unreadable`)).toBe("{}");
});

test.each(["{", JSON.stringify({ style: "gone" })])(
  "a form's draft that reads %s is set aside once, until its account is erased",
  async (text) => {
    const { device, formDrafts } = await start();
    const { reader } = await import("@/core/records");
    const { eraseLocalAccount } = await import("./accountStorage");
    const readForm = reader(v.object({ style: v.picklist(["ink", "oil"]) }), "画风已下架");
    const drafts = formDrafts(key, readForm);
    device.storage.set(key, text);
    expect(await drafts.read()).toEqual({ notice: "原草稿无法读取，已另存并重新开始" });
    expect([...device.storage.values()]).toEqual([text]);
    expect(await drafts.read()).toEqual({ notice: "" });
    await drafts.save({ style: "oil" });
    expect(await drafts.read()).toEqual({ form: { style: "oil" }, notice: "" });
    await eraseLocalAccount("a1");
    expect([...device.storage.keys()]).toEqual([expect.stringContaining("erased-account")]);
  },
);

test("a locked phone loses no draft", async () => {
  const { device, formDrafts } = await start();
  device.storage.set(key, "{}");
  device.mishap = { at: device.calls.length + 1, kind: "lost" };
  const reading = formDrafts(key, (form) => form).read();
  await expect(reading).rejects.toThrow("本机记录暂时无法读取，请解锁设备后重试");
  expect([...device.storage]).toEqual([[key, "{}"]]);
});
