/*
 * Drives the favourites through a simulated phone and service, from reading and saving to the
 * stored record. Each test makes a member whose calls for favourites can be rerouted, then opens
 * the app on that device and works through `read` and `set`. Opening the same device again stands
 * for a later start with the same storage; a new device with the same token shares only what the
 * service holds.
 */
import { newService, newSession, openApp, signedInDevice } from "@/library/testing/member";
import type { Device } from "@/platform/testing/device";
import { startPhone } from "@/platform/testing/phone";

const service = newService();
/**
 * These must be ids of the catalogue, since `set` refuses unknown ones.
 */
const [noodles, lipstick, cat] = [222056, 222006, 200031] as const;

/** Someone whose calls for favourites may meet with something else than the service. */
async function newMember() {
  const token = await newSession(service);
  const device = signedInDevice(service, token);
  const { network } = device;
  // An object, so that a test can swap `meet` after the device has its new `network`. The first
  // `network` is taken out beforehand; calling `device.network` from inside would loop.
  const way = { meet: network };
  device.network = (request) =>
    request.url.includes("/favorites") ? way.meet(request) : network(request);
  return { device, way, network, token };
}

async function open(device: Device) {
  startPhone(device);
  const scope = await openApp();
  const { favoriteKey, templateFavorites } = await import("./templateFavorites");
  const { read, set } = templateFavorites;
  const notices: string[] = [];
  return {
    key: favoriteKey(scope),
    notices,
    // `read` calls back on each reading, so empty notices are dropped here.
    read: () => read(scope, (notice) => notice && notices.push(notice)),
    set: (id: number, saved: boolean, localOnly = false) => set(scope, id, saved, localOnly),
  };
}

test("what a phone keeps while the service can't goes there once", async () => {
  const { device, way, network, token } = await newMember();
  way.meet = () => Response.json({ error: "账号接口不存在" }, { status: 404 });
  const early = await open(device);
  expect(await early.read()).toEqual({ ids: [], localOnly: true });
  // Two changes at once must both survive, which fails if each starts from the same old record.
  await Promise.all([early.set(noodles, true, true), early.set(lipstick, true, true)]);
  expect(await early.set(cat, true, true)).toEqual({
    ids: [cat, lipstick, noodles],
    localOnly: true,
  });

  way.meet = network;
  const later = await open(device);
  expect(await later.read()).toEqual({ ids: [cat, lipstick, noodles], localOnly: false });
  // Lipstick is still in the phone's own record. The next reading must not import it again,
  // because the service now lists it as removed.
  expect(await later.set(lipstick, false)).toEqual({ ids: [cat, noodles], localOnly: false });
  expect(await later.read()).toEqual({ ids: [cat, noodles], localOnly: false });

  const other = await open(signedInDevice(service, token));
  expect(await other.set(noodles, true)).toEqual({ ids: [noodles, cat], localOnly: false });
});

test("a lost answer is made up for by a look at the collection", async () => {
  const { device, way, network } = await newMember();
  const { read, set } = await open(device);
  way.meet = async (request) => {
    const reply = await network(request);
    // Thrown after the request went through, so the change is made and only its answer is lost.
    if (request.method === "POST") throw new Error("the connection was lost");
    return reply;
  };
  expect(await set(cat, true)).toEqual({ ids: [cat], localOnly: false });
  way.meet = (request) => {
    // Thrown before the request goes out, so nothing changes and the look afterwards still finds
    // the cat. The first error then comes through.
    if (request.method === "POST") throw new Error("the connection was lost");
    return network(request);
  };
  await expect(set(cat, false)).rejects.toThrow("网络连接中断，请稍后重试");
  expect(await read()).toEqual({ ids: [cat], localOnly: false });
});

test.each([
  "not json",
  { version: 2 },
  { accountId: "someone" },
  { ids: [cat, cat] },
  { ids: [1] },
])("a damaged record is put aside, and said to be: %o", async (damage) => {
  const { device } = await newMember();
  const { key, notices, read, set } = await open(device);
  await set(noodles, true, true);
  const whole = JSON.parse(device.storage.get(key) ?? "");
  const text = typeof damage === "string" ? damage : JSON.stringify({ ...whole, ...damage });
  device.storage.set(key, text);
  expect(await read()).toEqual({ ids: [], localOnly: false });
  expect(notices).toEqual([expect.stringContaining("原本机收藏无法读取")]);
  // The damaged text must still be somewhere in storage, whatever its new key.
  expect([...device.storage.values()]).toContain(text);
  expect(await set(cat, true, true)).toEqual({ ids: [cat], localOnly: true });
});

// `undefined` vanishes in JSON, so that case is a reply without `removed`. An id in both lists
// counts as a duplicate.
test.each([
  [{ accountId: "someone" }, "收藏不属于当前账号与团队"],
  [{ removed: undefined }, "收藏不属于当前账号与团队"],
  [{ ids: [cat], removed: [cat] }, "云端同款收藏记录无效"],
  [{ ids: [1] }, "云端同款收藏记录无效"],
])("a reply with %o is refused", async (change, message) => {
  const { device, way, network } = await newMember();
  way.meet = async (request) => {
    const reply = await network(request);
    return Response.json({ ...(await reply.json()), ...change });
  };
  const { read } = await open(device);
  await expect(read()).rejects.toThrow(message);
});
