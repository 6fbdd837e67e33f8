import { caller, openSession } from "@service/testing/signIn";
import { newService, newSession, openApp, signedInDevice } from "@/library/testing/member";
import type { Device } from "@/platform/testing/device";
import { startPhone } from "@/platform/testing/phone";
import { formOf, readStoreRights, readStores } from "./storeRecords";

const service = newService();

async function openStores(phone?: string) {
  const token = await (phone ? openSession(service, phone) : newSession(service));
  const call = caller(service, token);
  const device = signedInDevice(service, token);
  startPhone(device);
  const scope = await openApp();
  const { createStoresFlow } = await import("./storesFlow");
  const onChanged = jest.fn();
  const flow = createStoresFlow({ ...scope, onChanged });
  await flow.open();
  const names = () => flow.stores.getState().rows.map(({ name }) => name);
  return {
    ...scope,
    call,
    device,
    flow,
    names,
    onChanged,
    error: () => flow.steps.state.getState().error,
  };
}

/** New stores arrive, and the answer gets lost. */
function loseSaves(device: Device) {
  const { network } = device;
  device.network = async (request) => {
    const isSave = (await request.clone().text()).includes("create");
    const reply = await network(request);
    if (isSave) throw new Error("lost");
    return reply;
  };
}

test("later pages go on with what was searched for, whatever is typed meanwhile", async () => {
  const { flow } = await openStores("13800000001");
  expect(flow.stores.getState()).toMatchObject({ total: 45, hasMore: true });
  flow.type("苏州");
  await flow.more();
  await flow.more();
  expect(flow.stores.getState()).toMatchObject({ total: 45, hasMore: false });
  expect(flow.stores.getState().rows).toHaveLength(45);
  await flow.load();
  expect(flow.stores.getState()).toMatchObject({ total: 5, search: "苏州" });
});

test("a store is added, changed and paused; a save that got no answer makes no second one", async () => {
  const { flow, device, names, error } = await openStores();
  flow.edit();
  flow.write({ name: " 街角咖啡 ", city: "杭州" });
  // Whoever leaves the form finds their words again.
  flow.closeForm();
  flow.edit();
  const { network } = device;
  loseSaves(device);
  await flow.save();
  expect([error(), flow.store.getState().form?.name]).toEqual([
    "网络连接中断，请稍后重试",
    " 街角咖啡 ",
  ]);
  device.network = network;
  await flow.save();
  expect([names(), flow.store.getState()]).toMatchObject([
    ["街角咖啡"],
    { form: undefined, notice: "门店资料已保存" },
  ]);
  const [store] = flow.stores.getState().rows;
  if (!store) throw new Error("the store is not listed");
  flow.edit(store);
  flow.write({ phone: "0571-1" });
  await flow.save();
  await flow.enable(store);
  expect(flow.stores.getState().rows).toMatchObject([
    { city: "杭州", phone: "0571-1", isEnabled: false },
  ]);
});

test("a store that may have been saved isn't what the next one begins with", async () => {
  const { flow, device, error } = await openStores();
  loseSaves(device);
  flow.edit();
  flow.write({ name: "街角咖啡", city: "杭州" });
  await flow.save();
  expect(error()).toBe("网络连接中断，请稍后重试");
  flow.closeForm();
  flow.edit();
  expect(flow.store.getState().form).toMatchObject({ name: "", city: "" });
});

test("once the user works in another team, the app hears of it and not only the reader", async () => {
  const { call, flow, error, onChanged } = await openStores();
  expect(onChanged).not.toHaveBeenCalled();
  const requestId = "0b1f6a52-6a5e-4c1b-9d1f-0d4b0a3f6c11";
  await call("mobile/teams", { requestId, operation: "create", name: "二店" });
  const { id: teamId } = (await call("mobile/teams")).value.teams.at(-1);
  await call("desktop-workspaces", { action: "switch", teamId });
  await flow.load();
  expect(error()).toBe("当前团队已变化，请重新进入门店管理");
  expect(onChanged.mock.calls).toEqual([[error()]]);
});

const path = "/member/video/script/group/store/";

test("the service does four things with stores, for those who may, and nothing else", async () => {
  const { call, flow } = await openStores("13900000103");
  const ask = async (operation: string, method: string, input: object) =>
    (await call("commerce/collaboration", { path: operation, method, input })).status;
  const search = { page: 1, page_size: 20, name: "", team_id: 1 };
  expect(await ask(`${path}page`, "GET", search)).toBe(200);
  expect(await ask(`${path}page`, "GET", { ...search, team_id: 2 })).toBe(403);
  expect(await ask(`${path}page`, "POST", search)).toBe(404);
  expect(await ask(`${path}delete`, "POST", search)).toBe(404);
  expect(await ask(`${path}../group/page`, "GET", search)).toBe(404);
  expect(await ask("toString", "GET", search)).toBe(404);
  expect(await ask(`${path}enable`, "POST", { id: 1, enable: 0, team_id: 1 })).toBe(403);
  expect(flow.store.getState().canManage).toBe(false);
});

test.each([
  ["a text", '{"city":"杭州","address":"河坊街 8 号"}', "杭州", "河坊街 8 号"],
  ["a record", { city: "苏州" }, "苏州", ""],
  ["a text that makes no sense", "{", "", ""],
  ["nothing", undefined, "", ""],
])("the place of a store comes as %s", (_, poi_param, city, address) => {
  const item = { id: 3, team_id: 7, name: "茶铺", c_id: 0, enable: 2, poi_param };
  const [store] = readStores(7)({ items: [item], total: 1 }).items;
  expect(store).toMatchObject({ city, address, industry: "", isEnabled: false });
  expect(store && formOf(store)).toMatchObject({ id: 3, phone: "", remark: "" });
  const other = { items: [{ ...item, team_id: 8 }], total: 1 };
  expect(() => readStores(7)(other)).toThrow("门店列表信息无效");
});

test("a limit that is no number is none, and only a clear yes is a right", () => {
  const read = readStoreRights("a", 7);
  const workspace = { accountId: "a", teamId: 7, canManage: 1, storeLimit: "60" };
  expect(read(workspace)).toEqual({ accountId: "a", teamId: 7, canManage: false });
  expect(() => read({ ...workspace, teamId: 8 })).toThrow("当前团队已变化，请重新进入门店管理");
});
