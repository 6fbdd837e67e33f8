/*
 * Runs the preferences holder against a simulated device and checks what it shows and what it
 * stores. The helper open starts the reading without waiting for it, so a test can act before the
 * record arrives; settle then lets pending work finish. Passing the same device to open again
 * plays a restart.
 */
import { createDevice, type Device } from "@/platform/testing/device";
import { startPhone } from "@/platform/testing/phone";

/**
 * Must match the key built for account a1 in team 12, since tests put records straight into
 * storage under it.
 */
const key = "tarvo.mobile.assistant-preferences.v1:a1:12";
/**
 * The order of the fields matters: the reset test compares the stored text with this object's
 * JSON.
 */
const defaults = {
  nickname: "Tarvo AI",
  address: "主人",
  voice: "柔美女友",
  font: "小",
  model: "Tarvo AI",
};
/**
 * An immediate runs after the promise callbacks already queued, so short chains of work are done
 * by then.
 */
const settle = () => new Promise(setImmediate);
const newDevice = () => createDevice(() => new Response("{}"));

/** Starts the app afresh and opens the page of an account in a team. */
async function open(device: Device, accountId = "a1", teamId = 12) {
  startPhone(device);
  const { createAssistantPreferences } = await import("./assistantPreferences");
  const holder = createAssistantPreferences(accountId, teamId);
  holder.open();
  return { ...holder, state: holder.store.getState };
}

// The second change is made before the first is stored. Both survive because a change updates the
// store at once and the next one builds on that.
test("changes survive a restart and stay with their account and team", async () => {
  const device = newDevice();
  const first = await open(device);
  await settle();
  expect(first.state()).toEqual({ preferences: defaults, ready: true, error: "" });
  expect(device.storage.size).toBe(0);
  first.change({ voice: "元气少女" });
  first.change({ font: "大" });
  await settle();

  const next = await open(device);
  await settle();
  expect(next.state().preferences).toEqual({ ...defaults, voice: "元气少女", font: "大" });
  for (const [accountId, teamId] of [
    ["a1", 13],
    ["a2", 12],
  ] as const) {
    const other = await open(device, accountId, teamId);
    await settle();
    expect(other.state()).toMatchObject({ preferences: defaults, ready: true });
  }
});

const unknown = "助手设置内容无法核验，已保留原记录";

// The cases are broken JSON, a wrong shape, an extra field, a blank name, an unknown font and an
// unknown voice. The old text stays in storage, and after a new change the next start reports no
// error.
test.each([
  "{",
  "[]",
  JSON.stringify({ ...defaults, more: "" }),
  JSON.stringify({ ...defaults, nickname: "  " }),
  JSON.stringify({ ...defaults, font: "特大" }),
  JSON.stringify({ ...defaults, voice: "没有的声音" }),
])("starts afresh when the stored text is %s, and says so once", async (stored) => {
  const device = newDevice();
  device.storage.set(key, stored);
  const { state, change } = await open(device);
  await settle();
  expect(state()).toMatchObject({ preferences: defaults, ready: true });
  expect(state().error).toContain("原助手设置无法读取");
  expect([...device.storage.values()]).toEqual([stored]);
  change({ font: "大" });
  await settle();

  const next = await open(device);
  await settle();
  expect(next.state()).toMatchObject({ preferences: { ...defaults, font: "大" }, error: "" });
});

test("nothing changes before the stored record is there", async () => {
  // There is no settle here, so the reading is still under way when the change comes.
  const { state, change } = await open(newDevice());
  change({ font: "大" });
  expect(state()).toMatchObject({
    preferences: defaults,
    error: "助手设置尚未读取，请稍后再试或恢复默认",
  });
});

// The stored font is 大. Had the overtaken reading still counted, it would have put that back over
// the defaults.
test("a reset drops the reading that it overtook", async () => {
  const device = newDevice();
  device.storage.set(key, JSON.stringify({ ...defaults, font: "大" }));
  const { state, reset } = await open(device);
  reset();
  await settle();
  expect(state()).toMatchObject({ preferences: defaults, ready: true });
  expect(device.storage.get(key)).toBe(JSON.stringify(defaults));
});

test("says when a change is refused or can't be stored", async () => {
  const device = newDevice();
  const { state, change } = await open(device);
  await settle();
  // One character over the limit of 4096, so the change is refused before it is shown.
  change({ nickname: "长".repeat(4097) });
  expect(state()).toMatchObject({ preferences: defaults, error: unknown });

  // The new name shows at once, and the failed write is reported only after settling. The next
  // change writes the whole record, so the name is stored along with the font, its outer spaces
  // intact.
  device.mishap = { at: device.calls.length, kind: "lost" };
  change({ nickname: " 小塔 " });
  expect(state()).toMatchObject({ preferences: { nickname: " 小塔 " }, error: "" });
  await settle();
  expect(state().error).not.toBe("");
  change({ font: "中" });
  await settle();
  expect(state().error).toBe("");
  expect(device.storage.get(key)).toContain('" 小塔 "');
});

// The colon separates the parts of the key and isn't allowed in an account. The reset fails on it
// too, so ready stays false.
test("an account that can't name a record is told so", async () => {
  const { state, reset } = await open(newDevice(), "a:1");
  await settle();
  reset();
  expect(state()).toMatchObject({ ready: false, error: "助手设置的账号与团队无法核验" });
});
