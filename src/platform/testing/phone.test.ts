/*
 * Checks what a killed app leaves behind: the device keeps its contents, while the variables of
 * modules are lost. App modules are imported inside the tests, after `startPhone`, because it
 * resets the module registry and an earlier import would belong to no phone.
 */
import { createDevice, type Mishap } from "./device";
import { startPhone } from "./phone";

const network = () => new Response("{}");

test("a new phone on the same device finds what was stored, and nothing that was in memory", async () => {
  const device = createDevice(network);
  const first = startPhone(device);
  const { adoptMobileSession } = await import("@/core/session/session");
  const { pickers } = await import("@/platform/pickers");
  await adoptMobileSession({ token: "t".repeat(43), user: { id: "a1" } }, 0);
  // Has to be queued before the pick, which takes the first offer or counts as cancelled.
  device.offers.push({ name: "片.mp4", type: "video/mp4", content: new Uint8Array(8) });
  const picked = await pickers.pickDocument(["video/*"]);
  first.kill();

  startPhone(device);
  // This import loads a fresh module, so the token is empty until `restoreSession` reads the
  // device.
  const { session, restoreSession } = await import("@/core/session/session");
  expect(session.token).toBe("");
  expect(await restoreSession()).toBe(true);
  expect(session.token).toBe("t".repeat(43));
  const { files } = await import("@/platform/files");
  expect(await files.info(picked?.address ?? "")).toMatchObject({ size: 8 });
});

// Killed before, the write leaves nothing; killed after, the value is stored although the app
// never hears of it.
test.each<[Mishap, string | undefined]>([
  ["killed before", undefined],
  ["killed after", "value"],
])("a phone %s a write goes no further", async (kind, stored) => {
  const device = createDevice(network, { at: 0, kind });
  const phone = startPhone(device);
  const { storage } = await import("@/platform/storage");
  const written = storage.write("key", "value").then(() => "written");
  // The write of a dead phone never settles, so `died` wins the race with undefined; a write that
  // came through would give "written".
  expect(await Promise.race([written, phone.died])).toBe(undefined);
  expect([phone.isAlive(), device.storage.get("key")]).toEqual([false, stored]);
});
