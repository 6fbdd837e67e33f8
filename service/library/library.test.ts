import { mkdtempSync, readdirSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import * as v from "valibot";
import { request } from "@/core/net/accountClient";
import { contentUpload, streamCloudMedia } from "@/core/net/mediaTransfer";
import { reader, wholeNumber } from "@/core/records";
import { session } from "@/core/session/session";
import { sendSmsCode, signInWithSms } from "@/core/session/signIn";
import { cloudMoveTargets } from "@/library/browse/cloudMoveTargets";
import {
  cloudContext,
  cloudFileInfo,
  cloudFiles,
  cloudPath,
  cloudPreview,
  cloudUploadInfo,
  retryCloudUpload,
} from "@/library/cloudCalls";
import { type CloudFile, readCloudFile } from "@/library/cloudRecords";
import { assertUploadReceipt } from "@/library/upload/uploadReceipt";
import { createDevice } from "@/platform/testing/device";
import { connect } from "@/platform/testing/link";
import { createService, type ServiceOptions } from "../service";
import { control } from "../testing/signIn";

const day = 24 * 3600_000;
/** The smallest picture. */
const pixel = Uint8Array.from(
  Buffer.from("R0lGODlhAQABAIAAAAAAAP///yH5BAEAAAAALAAAAAABAAEAAAIBRAA7", "base64"),
);
let nextRequest = 0;
const newRequestId = () => `00000000-0000-4000-8000-${String(++nextRequest).padStart(12, "0")}`;

const readTeam = reader(v.object({ teamId: wholeNumber(1) }), "no team");
const currentTeam = async () => readTeam((await request("commerce/workspace")).value).teamId;

/** A phone that is signed in, and what its library screen would do. */
async function start(options: Partial<ServiceOptions> = {}, phone = "13655550123") {
  const service = createService({ now: Date.now, ...options });
  const device = createDevice((sent) => service.fetch(sent));
  connect(device);
  await signIn(phone);
  const teamId = await currentTeam();
  const { root } = await cloudContext(session.accountId, teamId);

  async function signIn(phone: string) {
    await sendSmsCode(phone);
    await signInWithSms(phone, (await control(service, `codes?phone=${phone}`)).code);
  }

  const post = async (path: string, body: object) =>
    readCloudFile((await request(cloudPath(teamId, path), body)).value, teamId);

  const register = (name: string, size: number, parentId = root.id, requestId = newRequestId()) =>
    post("uploads", { parentId, name, size, requestId });

  async function send(id: number, content: Uint8Array<ArrayBuffer>) {
    device.files.set("file:///cache/source", content);
    const file = { uri: "file:///cache/source" };
    return readCloudFile(await contentUpload(teamId, id, file, () => {}).completion, teamId);
  }

  const upload = async (name: string, content = pixel, parentId = root.id) =>
    send((await register(name, content.length, parentId)).id, content);

  const createFolder = (name: string, parentId = root.id) =>
    post("folders", { parentId, name, requestId: newRequestId() });

  const act = (item: CloudFile, action: string, body = {}) =>
    post(`files/${item.id}/${action}`, body);

  const names = async (folder?: CloudFile, query = "") => {
    const page = await cloudFiles(teamId, folder?.id ?? 0, 1, query, folder === undefined);
    return page.items.map(({ name }) => name);
  };

  const used = async () => (await cloudContext(session.accountId, teamId)).storageBytes;

  return {
    service,
    signIn,
    teamId,
    root,
    register,
    send,
    upload,
    createFolder,
    act,
    names,
    used,
  };
}

async function readLink(service: ReturnType<typeof createService>, url: string, range?: string) {
  const reply = await service.request(url, { headers: range ? { Range: range } : {} });
  return { status: reply.status, content: Buffer.from(await reply.arrayBuffer()) };
}

test("a file comes in once, whole and in its own size, and can be read back", async () => {
  const { service, teamId, root, register, send, names } = await start();
  const requestId = newRequestId();
  const registered = await register("春.gif", pixel.length, root.id, requestId);
  expect(await register("春.gif", pixel.length, root.id, requestId)).toEqual(registered);
  expect(registered.status).toBe("pending");
  for (const wrong of [pixel.slice(1), Uint8Array.from([...pixel, 0])]) {
    await expect(send(registered.id, wrong)).rejects.toThrow("大小不符");
  }
  expect(await names(root)).toEqual([]);

  const both = await Promise.all([send(registered.id, pixel), send(registered.id, pixel)]);
  const ready = { ...registered, status: "ready" };
  expect(both).toEqual([ready, ready]);
  expect(await cloudFileInfo(teamId, ready.id)).toEqual(ready);
  expect(await names(root)).toEqual(["春.gif"]);

  const { url } = await cloudPreview(teamId, ready.id);
  expect((await readLink(service, url)).content).toEqual(Buffer.from(pixel));
  const part = await readLink(service, url, "bytes=2-4");
  expect(part).toEqual({ status: 206, content: Buffer.from(pixel.slice(2, 5)) });
  expect((await readLink(service, url.replace("gif", "png"))).status).toBe(403);
  await control(service, "clock", { advanceMs: 3_600_000 });
  expect((await readLink(service, url)).status).toBe(403);
  const pieces: Uint8Array[] = [];
  await streamCloudMedia(session.accountId, teamId, ready.id, pixel.length, (piece) => {
    pieces.push(piece);
  });
  expect(Buffer.concat(pieces)).toEqual(Buffer.from(pixel));
});

test("an upload is answered as it was asked for, whatever became of its file", async () => {
  const { teamId, root, register, send, createFolder, act } = await start();
  const folder = await createFolder("旧");
  const receipt = {
    requestId: newRequestId(),
    teamId,
    parentId: folder.id,
    name: "a.gif",
    size: pixel.length,
  };
  const ask = () => register("a.gif", pixel.length, folder.id, receipt.requestId);
  const file = await ask();
  await send(file.id, pixel);
  const steps: [string, object?][] = [
    ["rename", { name: "b.gif" }],
    ["move", { parentId: root.id }],
    ["trash"],
  ];
  for (const [action, body] of steps) {
    await act(file, action, body);
    assertUploadReceipt(await ask(), receipt);
    expect((await cloudUploadInfo(teamId, file.id)).status).toBe("ready");
  }
  const missing = { status: 409, message: "素材尚未就绪或已在回收站" };
  await expect(cloudFileInfo(teamId, file.id)).rejects.toMatchObject(missing);
  const { value } = await request(cloudPath(teamId, `files/${file.id}/delete`), {});
  expect(value).toEqual({ id: file.id, deleted: true });
  expect((await ask()).status).toBe("ready");
  await expect(cloudPreview(teamId, file.id)).rejects.toMatchObject({ status: 404 });
  await expect(register("c.gif", 1, root.id, receipt.requestId)).rejects.toThrow("另一项操作");
});

test("an upload without content is given up after a day, and can be taken up again", async () => {
  const { service, signIn, teamId, root, register, send, createFolder, act, names, used } =
    await start();
  const folder = await createFolder("活动");
  const requestId = newRequestId();
  const { id } = await register("a.gif", pixel.length, folder.id, requestId);
  expect(await used()).toBe(pixel.length);
  await control(service, "clock", { advanceMs: day });
  expect([(await cloudUploadInfo(teamId, id)).status, await used()]).toEqual(["failed", 0]);
  await expect(send(id, pixel)).rejects.toThrow("继续原上传");
  expect((await retryCloudUpload(teamId, id, requestId)).status).toBe("pending");

  await act(folder, "trash");
  expect((await send(id, pixel)).status).toBe("ready");
  expect(await names(root)).toEqual(["a.gif"]);
  await signIn("13655550124");
  await expect(cloudFileInfo(teamId, id)).rejects.toMatchObject({ status: 403 });
});

test("an upload that breaks off gives its space back, and can be taken up again", async () => {
  const { service, teamId, root, register, send, used } = await start();
  const requestId = newRequestId();
  const { id } = await register("a.gif", pixel.length, root.id, requestId);
  const body = new ReadableStream({ pull: (stream) => stream.error(new Error("gone")) });
  const address = `https://account.tarvo.test/api/account/${cloudPath(teamId, `files/${id}/content`)}`;
  const headers = { Authorization: `Bearer ${session.token}` };
  const sent = { method: "PUT", headers, body, duplex: "half", signal: AbortSignal.abort() };
  await service.request(address, sent);
  expect([(await cloudUploadInfo(teamId, id)).status, await used()]).toEqual(["failed", 0]);
  await retryCloudUpload(teamId, id, requestId);
  expect((await send(id, pixel)).status).toBe("ready");
});

test("a folder takes its content into the trash and back, and what lay there already stays", async () => {
  const { teamId, root, upload, createFolder, act, names, used } = await start();
  const outer = await createFolder("外");
  const inner = await createFolder("内", outer.id);
  const kept = await upload("单独.gif", pixel, inner.id);
  await upload("一起.gif", pixel, inner.id);
  await act(kept, "trash");
  await act(outer, "trash");
  expect(await names()).toEqual(["外", "单独.gif"]);
  expect(await names(root)).toEqual([]);
  await expect(names(inner)).rejects.toThrow("回收站");
  await expect(act(kept, "restore")).rejects.toThrow("请先恢复上级文件夹");

  await act(outer, "restore");
  expect(await names(inner)).toEqual(["一起.gif"]);
  await act(outer, "trash");
  expect(await used()).toBe(2 * pixel.length);
  await request(cloudPath(teamId, `files/${outer.id}/delete`), {});
  expect([await names(), await used()]).toEqual([["单独.gif"], pixel.length]);
  expect((await act(kept, "restore")).parentId).toBe(root.id);
});

test("a folder gets a name that no other beside it has", async () => {
  const { root, createFolder, names } = await start();
  for (const name of ["v1.2 素材", "v1.2 素材"]) await createFolder(name);
  expect(await names(root)).toEqual(["v1.2 素材", "v1.2 素材 2"]);
});

test("folders never end up in themselves", async () => {
  const { teamId, root, createFolder, act } = await start();
  const outer = await createFolder("外");
  const inner = await createFolder("内", outer.id);
  const other = await createFolder("别处");
  await expect(act(outer, "move", { parentId: inner.id })).rejects.toThrow("不能移动到自身");
  await expect(act(root, "trash")).rejects.toThrow("根目录");
  await act(inner, "move", { parentId: other.id });
  const { value } = await request(cloudPath(teamId, "folders"));
  const targets = cloudMoveTargets(value, teamId, root.id, outer).map(({ path }) => path);
  expect(targets).toEqual(["团队素材 / 别处", "团队素材 / 别处 / 内"]);
});

test("the space of a team is filled to the last byte and not beyond", async () => {
  const { teamId, register } = await start();
  const film = 500 * 1024 ** 2;
  const { storageQuotaBytes } = await cloudContext(session.accountId, teamId);
  const films = Math.floor(storageQuotaBytes / film);
  for (let index = 0; index < films; index++) await register(`${index}.mp4`, film);
  const rest = storageQuotaBytes - films * film;
  await expect(register("大.mp4", rest + 1)).rejects.toThrow("剩余容量不足");
  await register("正好.mp4", rest);
  const { canUpload, canEdit } = await cloudContext(session.accountId, teamId);
  expect([canUpload, canEdit]).toEqual([false, true]);
});

test("members do what their rights allow, strangers nothing", async () => {
  const { signIn, teamId, root, register, upload, names } = await start({}, "13800000001");
  const file = await upload("a.gif");
  await signIn("13900000107");
  expect(await names(root, "a.g")).toEqual(["a.gif"]);
  const { canUpload, canEdit } = await cloudContext(session.accountId, teamId);
  expect([canUpload, canEdit]).toEqual([false, false]);
  await expect(register("b.gif", 1)).rejects.toMatchObject({ status: 403 });
  await signIn("13655550123");
  for (const read of [cloudFileInfo, cloudPreview, cloudUploadInfo]) {
    await expect(read(teamId, file.id)).rejects.toMatchObject({ status: 403 });
  }
  await expect(cloudFileInfo(await currentTeam(), file.id)).rejects.toMatchObject({ status: 404 });
});

test("a killed service keeps what it had confirmed, and nothing of what was on its way", async () => {
  const folder = mkdtempSync(join(tmpdir(), "tarvo-"));
  const { service, teamId, root, register, upload } = await start({ folder });
  const done = await upload("a.gif");
  const { id } = await register("b.gif", pixel.length);
  const endless = new ReadableStream({ start: (stream) => stream.enqueue(pixel.slice(1)) });
  const path = cloudPath(teamId, `files/${id}/content`);
  const headers = { Authorization: `Bearer ${session.token}` };
  const sending = { method: "PUT", body: endless, duplex: "half", headers };
  void service.request(`https://account.tarvo.test/api/account/${path}`, sending);
  const arriving = () => readdirSync(join(folder, "arrivals"));
  while (arriving().length === 0) await new Promise(setImmediate);

  const next = createService({ folder, now: Date.now });
  connect(createDevice((sent) => next.fetch(sent)));
  expect((await cloudFiles(teamId, root.id)).items).toEqual([done]);
  expect((await cloudUploadInfo(teamId, id)).status).toBe("pending");
  expect((await readLink(next, (await cloudPreview(teamId, done.id)).url)).status).toBe(200);
  expect(() => arriving()).toThrow("ENOENT");
  rmSync(folder, { recursive: true });
});

test("the account to try the app with has its files, painted once", async () => {
  const folder = mkdtempSync(join(tmpdir(), "tarvo-"));
  const draw = jest.fn(async () => Buffer.from(pixel));
  const { teamId, root, act } = await start({ folder, painter: { draw } }, "13800000001");
  const { items: folders } = await cloudFiles(teamId, root.id);
  const totals = folders.map(async ({ id }) => (await cloudFiles(teamId, id)).total);
  expect((await Promise.all(totals)).sort()).toEqual([3, 32, 4, 6]);
  expect(draw).toHaveBeenCalledTimes(45);
  for (const folder of folders) await act(folder, "trash");
  const now = () => Date.now() + day;
  await start({ folder, painter: { draw }, now }, "13800000001");
  expect((await cloudFiles(teamId, root.id)).total).toBe(0);
  expect(draw).toHaveBeenCalledTimes(45);
  rmSync(folder, { recursive: true });
});
