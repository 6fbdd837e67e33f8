import { createDevice } from "@/platform/testing/device";
import { startPhone } from "@/platform/testing/phone";
import { accountLocalScope, accountStorageNamespaces, localErasureMarker } from "./accountKeys";

const start = async () => {
  const device = createDevice(() => new Response("{}"));
  startPhone(device);
  return { device, ...(await import("./accountStorage")) };
};
const formKey = "tarvo.mobile.video-form.v1:a1:12";
const marker = JSON.stringify({ version: 1, accountId: "a1" });

test("has every namespace that phones may hold", () => {
  expect(new Set(accountStorageNamespaces).size).toBe(87);
});

test.each([
  ["theme", { kind: "unrelated" }],
  ["tarvo.mobile.edition.v1", { kind: "unrelated" }],
  ["tarvo.mobile.native-cache.v1", { kind: "cache" }],
  [localErasureMarker("Ab9"), { kind: "marker" }],
  ["tarvo.mobile.avatar.v1.41-62-39", { kind: "account", accountId: "Ab9" }],
  ["tarvo.mobile.phone-change.v1.41_62", { kind: "account", accountId: "Ab" }],
  ["tarvo.mobile.team-request.v1:a.b", { kind: "account", accountId: "a.b" }],
  [`${formKey}:orlim-301`, { kind: "account", accountId: "a1" }],
  ["tarvo.mobile.avatar.v1.41-62-39.unreadable", { kind: "account", accountId: "Ab9" }],
])("%s is told apart by its key", (key, scope) => {
  expect(accountLocalScope(key)).toEqual(scope);
});

test.each([
  ["tarvo.mobile.video-form.v1:a1:0", "本机账号与团队键需核对"],
  ["tarvo.mobile.video-form.v1:a.b:12", "本机账号与团队键需核对"],
  ["tarvo.mobile.video-form.v1:a1:9007199254740992", "本机账号与团队键需核对"],
  ["tarvo.mobile.unknown.v1:a1:12", "本机数据范围尚未分类，已暂停读写"],
  ["tarvo.mobile.avatar.v1.110000", "本机账号键无法核验"],
  ["tarvo.mobile.phone-change.v1.zz", "本机账号键无法核验"],
  ["tarvo.mobile.avatar.v1.0", "本机账号标识无法核验"],
])("%s stops reading and writing", async (key, message) => {
  const { accountStorage } = await start();
  await expect(accountStorage.getItem(key)).rejects.toThrow(message);
  await expect(accountStorage.setItem(key, "")).rejects.toThrow(message);
});

test("keeps the session and the markers out of reach", async () => {
  const { device, accountStorage } = await start();
  device.storage.set("tarvo.mobile.session.v1", "token");
  device.storage.set(localErasureMarker("a1"), marker);
  expect(await accountStorage.getItem("tarvo.mobile.session.v1")).toBe(null);
  expect(await accountStorage.getAllKeys()).toEqual(["tarvo.mobile.session.v1"]);
  await expect(accountStorage.removeItem("tarvo.mobile.session.v1")).rejects.toThrow("媒体日志");
});

test("nothing of an erased account comes back", async () => {
  const { device, accountStorage, eraseLocalAccount, withLocalAccountWrite } = await start();
  const others = "tarvo.mobile.video-form.v1:a2:12";
  await accountStorage.multiSet([
    [formKey, "old"],
    [others, "kept"],
  ]);
  const late = accountStorage.setItem(formKey, "late");
  const cleanUp = async () => {
    // Work that ends only now may still want to write; it must not wait for the erasure.
    await expect(accountStorage.setItem(formKey, "again")).rejects.toThrow("该账号已注销");
  };
  const erasure = eraseLocalAccount("a1", cleanUp);
  expect(await accountStorage.getItem(formKey)).toBe(null);
  await expect(late).rejects.toThrow("注销");
  await erasure;
  expect([...device.storage.keys()]).toEqual([others, localErasureMarker("a1")]);
  const mixed = accountStorage.multiSet([
    [others, "new"],
    [formKey, "new"],
  ]);
  await expect(mixed).rejects.toThrow("该账号已注销");
  expect(device.storage.get(others)).toBe("kept");
  const discard = jest.fn();
  await expect(withLocalAccountWrite("a1", async () => {}, { discard })).rejects.toThrow("注销");
  expect(discard).not.toHaveBeenCalled();

  startPhone(device);
  const again = await import("./accountStorage");
  expect(await again.isLocalAccountErased("a1")).toBe(true);
  expect(await again.erasedLocalAccounts()).toEqual(["a1"]);
});

test("a damaged marker still counts", async () => {
  const { device, erasedLocalAccounts } = await start();
  device.storage.set(localErasureMarker("a1"), "no JSON");
  expect(await erasedLocalAccounts()).toEqual(["a1"]);
});

test("an erased account's drafts go even if its files can't", async () => {
  const { device, eraseLocalAccount } = await start();
  device.storage.set(formKey, "draft");
  const erasure = eraseLocalAccount("a1", () => Promise.reject(new Error("files")));
  await expect(erasure).rejects.toThrow("files");
  expect([...device.storage.keys()]).toEqual([localErasureMarker("a1")]);
});
