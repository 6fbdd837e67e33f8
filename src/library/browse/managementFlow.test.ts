import { killSweep, type User } from "@/core/testing/killSweep";
import type { Device } from "@/platform/testing/device";
import { startPhone } from "@/platform/testing/phone";
import { newService, newSession, openApp, signedInDevice } from "../testing/member";
import type { LibraryEdit } from "./managementFlow";

const service = newService();
const newDevice = async () => signedInDevice(service, await newSession(service));

/** The library of an app that has just started, with its panel for one action at a time. */
async function openLibrary() {
  const member = await openApp();
  const { createManagementFlow } = await import("./managementFlow");
  const { cloudContext, cloudFiles } = await import("../cloudCalls");
  const { root } = await cloudContext(member.accountId, member.teamId);
  const items = async (isTrash = false, folderId = root.id) =>
    (await cloudFiles(member.teamId, folderId, 1, "", isTrash)).items;

  async function openPanel(edit: LibraryEdit) {
    const done: string[] = [];
    const panel = createManagementFlow({
      ...member,
      rootId: root.id,
      parentId: root.id,
      edit,
      onBusy: () => {},
      onChanged: () => void done.push("changed"),
      onClose: () => void done.push("closed"),
    });
    await panel.open();
    return Object.assign(panel, { done, error: () => panel.steps.state.getState().error });
  }

  async function createFolder(name: string) {
    const panel = await openPanel({ action: "create" });
    panel.setName(name);
    await panel.submit();
    return panel;
  }
  return { member, root, items, openPanel, createFolder };
}

function start(device: Device) {
  startPhone(device);
  return openLibrary();
}

test("a folder goes through all that can be done with it", async () => {
  const { items, openPanel, createFolder } = await start(await newDevice());
  await createFolder("  春季 ");
  await createFolder("夏季");
  const find = async (name: string, isTrash = false, folderId?: number) => {
    const file = (await items(isTrash, folderId)).find((item) => item.name === name);
    if (!file) throw new Error(`${name} is missing`);
    return file;
  };

  const rename = await openPanel({ action: "rename", file: await find("春季") });
  rename.setName("早春");
  await rename.submit();
  expect([rename.error(), rename.done]).toEqual(["", ["changed", "closed"]]);

  const summer = await find("夏季");
  const move = await openPanel({ action: "move", file: await find("早春") });
  expect(move.store.getState().targets.map(({ path }) => path)).toEqual(["团队素材 / 夏季"]);
  await move.submit();
  expect(move.error()).toBe("请选择可用的目标文件夹");
  move.choose(summer.id);
  await move.submit();
  const moved = await find("早春", false, summer.id);

  await (await openPanel({ action: "trash", file: moved })).submit();
  await (await openPanel({ action: "restore", file: await find("早春", true) })).submit();
  await (await openPanel({ action: "trash", file: await find("早春", false, summer.id) })).submit();
  const remove = await openPanel({ action: "delete", file: await find("早春", true) });
  remove.setConfirmation("早");
  await remove.submit();
  expect(remove.error()).toBe("请输入完整名称后确认永久删除");
  remove.setConfirmation("早春");
  await remove.submit();
  expect([remove.error(), await items(true)]).toEqual(["", []]);
});

test.each(["  ", "a/b", "长".repeat(161)])("a folder can't be called “%s”", async (name) => {
  const device = await newDevice();
  const { createFolder } = await start(device);
  const panel = await createFolder(name);
  expect(panel.error()).toBe("请输入160字以内的文件夹名称");
  expect([...device.storage.keys()].filter((key) => key.includes("folder-receipt"))).toEqual([]);
});

test("a folder gets every name that the phone lets through", async () => {
  const { items, createFolder } = await start(await newDevice());
  const panel = await createFolder("春\u007f季");
  expect([panel.error(), (await items()).map(({ name }) => name)]).toEqual(["", ["春\u007f季"]]);
});

const keyOf = (accountId: string, teamId: number, folderId: number) =>
  `tarvo.mobile.folder-receipt.v1:${accountId}:${teamId}:${folderId}`;

test("a receipt that makes no sense is set aside, said once, and holds no new folder up", async () => {
  const device = await newDevice();
  const { member, root, items, openPanel, createFolder } = await start(device);
  const key = keyOf(member.accountId, member.teamId, root.id);
  const damaged = JSON.stringify({ parentId: root.id, name: "春季", requestId: "1" });
  device.storage.set(key, damaged);
  const panel = await openPanel({ action: "create" });
  expect(panel.error()).toBe("原文件夹创建回执无法读取，已另存并重新开始");
  expect((await createFolder("夏季")).error()).toBe("");
  expect((await items()).map(({ name }) => name)).toEqual(["夏季"]);
  expect(device.storage.get(`${key}.unreadable`)).toBe(damaged);
});

test("a folder that the service refuses for good leaves room for another", async () => {
  const device = await newDevice();
  const { items, createFolder } = await start(device);
  const { network } = device;
  device.network = (request) =>
    request.method === "POST"
      ? Response.json({ error: "文件夹已满", requestState: "not_applied" }, { status: 409 })
      : network(request);
  const panel = await createFolder("春季");
  expect(panel.error()).toBe("文件夹已满；请刷新目录核对原记录。");
  device.network = network;
  panel.setName("夏季");
  await panel.submit();
  expect((await items()).map(({ name }) => name)).toEqual(["夏季"]);
});

test("an app killed before it heard of its new folder asks for that very one again", async () => {
  const device = await newDevice();
  const phone = startPhone(device);
  const { createFolder } = await openLibrary();
  const { network } = device;
  device.network = async (request) => {
    const reply = await network(request);
    if (request.method === "POST") phone.kill();
    return reply;
  };
  await Promise.race([createFolder("春季"), phone.died]);
  device.network = network;

  const { items, openPanel } = await start(device);
  const panel = await openPanel({ action: "create" });
  expect(panel.store.getState()).toMatchObject({ name: "春季", pending: { name: "春季" } });
  await panel.submit();
  expect([panel.error(), (await items()).map(({ name }) => name)]).toEqual(["", ["春季"]]);
});

/** Wants one new folder, and presses the panel's button until the panel has closed. */
async function organiser(): Promise<User> {
  const token = await newSession(service);
  const network = (request: Request) => service.fetch(request);
  let visits = 0;

  async function visit(): Promise<boolean> {
    const { items, openPanel } = await openLibrary();
    const panel = await openPanel({ action: "create" });
    const { ready, pending } = panel.store.getState();
    if (!ready) return false;
    if (!pending && (await items()).length > 0) return true;
    if (!pending) panel.setName("春季");
    for (let presses = 0; presses < 3 && panel.done.length === 0; presses++) await panel.submit();
    return panel.done.includes("closed");
  }

  return {
    network,
    async use(device, isOn) {
      device.secrets.set("tarvo.mobile.session.v1", token);
      let isDone = false;
      while (!isDone && isOn() && visits < 9) {
        visits += 1;
        isDone = await visit().catch(() => false);
      }
    },
    async complaint(device) {
      const { items } = await start(Object.assign(device, { network, mishap: undefined }));
      const names = (await items()).map(({ name }) => name);
      const receipts = [...device.storage.keys()].filter((key) => key.includes("folder-receipt"));
      const isFine = names.join() === "春季" && receipts.length === 0;
      return isFine ? undefined : `${JSON.stringify({ names, receipts })} after ${visits} visits`;
    },
  };
}

test("whatever goes wrong once, a new folder is there exactly once", async () => {
  expect(await killSweep(organiser)).toEqual([]);
});
