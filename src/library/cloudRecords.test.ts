import {
  assertCloudTeam,
  bytes,
  type CloudFile,
  cloudMoveTargets,
  readCloudPage,
  readCloudSummary,
  readUploadReceipts,
  signedMediaUrl,
  videoFileKey,
} from "./cloudRecords";
import { uploadMedia } from "./uploadRules";

const item = (change: Partial<CloudFile> = {}): CloudFile => ({
  id: 5,
  workspaceId: 7,
  parentId: 1,
  kind: "file",
  name: "海.png",
  size: 9,
  mime: "image/png",
  status: "ready",
  ...change,
});
const folder = (id: number, parentId: number, name = `夹${id}`) =>
  item({ id, parentId, name, kind: "folder", mime: "", size: 0 });
const root = folder(1, 0);
const summary = { workspaceId: 7, storageBytes: 0, storageQuotaBytes: 9, canUpload: true, root };

test("a summary lets a member edit only when it says so plainly", () => {
  expect(readCloudSummary({ ...summary, canEdit: "true", plan: 1 }, 7)).toMatchObject({
    canEdit: false,
    plan: 1,
  });
  expect(readCloudSummary({ ...summary, canEdit: true }, 7).canEdit).toBe(true);
});

test.each([
  [{ workspaceId: "7" }, "云空间信息不完整"],
  [{ canUpload: undefined }, "云空间信息不完整"],
  [{ root: item() }, "团队云空间根目录不可用"],
  [{ root: { ...root, workspaceId: 8 } }, "云素材信息不完整或不属于当前团队"],
])("a summary with %j is refused", (change, message) => {
  expect(() => readCloudSummary({ ...summary, ...change }, 7)).toThrow(message);
});

test.each([
  [[item()], false, undefined],
  [[item({ status: "deleting" })], false, "素材列表包含未就绪记录，请刷新"],
  [[item({ status: "deleting" }), item({ status: "trashed" })], true, undefined],
  [[item()], true, "素材列表包含未就绪记录，请刷新"],
  [[item({ id: 0 })], false, "云素材信息不完整或不属于当前团队"],
  [{}, false, "云素材列表格式无效"],
])("a page of %j, from the trash: %s", (items, isTrash, message) => {
  const read = () => readCloudPage({ items, total: 1, page: 1 }, 7, isTrash).items;
  if (message) expect(read).toThrow(message);
  else expect(read()).toEqual(items);
});

test("an item can move anywhere but into itself, its own folders and where it is", () => {
  const chain = Array.from({ length: 33 }, (_, index) => folder(100 + index, 99 + index));
  const places = [root, folder(2, 1), folder(3, 2), folder(4, 3), folder(5, 6), folder(6, 5)];
  const listing = { items: [...places, folder(99, 1), ...chain] };
  const paths = cloudMoveTargets(listing, 7, 1, folder(3, 2)).map(({ path }) => path);
  expect(paths.slice(0, 2)).toEqual(["团队素材", "团队素材 / 夹99"]);
  // The root and 32 more: deeper ones are left out.
  expect(paths).toHaveLength(33);
});

test.each([
  [{ items: Array.from({ length: 2002 }, () => root) }, "文件夹列表格式无效"],
  [{ items: [root, root] }, "文件夹目录无效"],
  [{ items: [folder(1, 5)] }, "团队素材根目录无效"],
])("a wrong list of folders is refused", (listing, message) => {
  expect(() => cloudMoveTargets(listing, 7, 1, item())).toThrow(message);
});

test.each([
  ["https://team.media-local.tarvo.test/a?x=1", undefined],
  ["https://team.media-local.tarvo.test:8443/a", "云素材预览地址无效"],
  ["http://team.media-local.tarvo.test/a", "云素材预览地址无效"],
  ["https://team.media-local.tarvo.test.evil.test/a", "云素材预览地址无效"],
  ["a", "云素材预览地址无效"],
])("a file to read at %s", (url, message) => {
  const read = () => signedMediaUrl({ file: item(), url }, 5, 7).url;
  if (message) expect(read).toThrow(message);
  else expect(read()).toBe(url);
  expect(() => signedMediaUrl({ file: item(), url }, 6, 7)).toThrow("预览素材已变化");
});

const megabyte = 1024 * 1024;

test.each([
  ["clip.MP4", 500 * megabyte, "video/mp4"],
  ["clip.MP4", 500 * megabyte + 1, "此类文件最大支持 500 MB"],
  ["mp3", 1, "audio/mpeg"],
  ["a.flac", 50 * megabyte + 1, "此类文件最大支持 50 MB"],
  ["a.gif", 0, "此类文件最大支持 20 MB"],
  ["a/b.png", 10, "文件名称无效"],
  [" ", 10, "文件名称无效"],
  ["note.txt", 10, "请选择支持的视频、音频或图片文件"],
])("%s of %i bytes: %s", (name, size, outcome) => {
  const judge = () => uploadMedia(name, size).mime;
  if (outcome.includes("/")) expect(judge()).toBe(outcome);
  else expect(judge).toThrow(outcome);
});

test.each([
  [0, "0 KB"],
  [1, "1 KB"],
  [megabyte - 1, "1024 KB"],
  [1310720, "1.3 MB"],
  [1024 * megabyte - 1, "1024.0 MB"],
  [1024 * megabyte, "1.00 GB"],
])("%i bytes read %s", (count, text) => {
  expect(bytes(count)).toBe(text);
});

const workspace = { accountId: "acct7", teamId: 7, permissionPolicyVersion: 1, isOwner: false };
const pages = (...ids: number[]) => ({ ...workspace, member: { page_access_permission: ids } });

test.each([
  [pages(18), undefined],
  [pages(1), "当前成员没有素材页面访问权限，请联系团队管理员"],
  [{ ...pages(1), permissionPolicyVersion: 2 }, undefined],
  [{ ...pages(18), teamId: 8 }, "当前账号或团队已变化，请重新进入素材"],
  [null, "当前账号或团队已变化，请重新进入素材"],
])("the library of %j", (team, message) => {
  const enter = () => assertCloudTeam(team, "acct7", 7);
  if (message) expect(enter).toThrow(message);
  else expect(enter).not.toThrow();
});

const receipt = { requestId: "r", teamId: 7, parentId: 1, name: "a.png", size: 9, createdAt: 1 };
const picture = { ...receipt, imageWidth: 3, imageHeight: 4 };

test.each([
  [{}],
  [{ fileId: 3, cacheLeaseId: "0A1B2C3D-0000-4000-8000-000000000001" }],
  [{ ...picture, sourceProfile: 302, sourceSlot: 1 }],
  [{ ...picture, sourceProfile: 346, sourcePurpose: "photo-avatar-character" }],
  [{ videoSourceProfile: 327, videoFileKey: "0".repeat(64) }],
])("a receipt with %j is good", (change) => {
  const list = [{ ...receipt, ...change }];
  expect(readUploadReceipts(JSON.stringify(list), 7)).toEqual(list);
});

test("the one picture of an old receipt loses its slot", () => {
  const old = { ...picture, sourceProfile: 300 };
  expect(readUploadReceipts(JSON.stringify([{ ...old, sourceSlot: 0 }]), 7)).toEqual([old]);
  expect(readUploadReceipts(null, 7)).toEqual([]);
});

test.each([
  [{ teamId: 8 }],
  [{ ...picture, sourceProfile: 302 }],
  [{ ...picture, sourceProfile: 302, sourceSlot: 2 }],
  [{ ...picture, sourceProfile: 306, sourceSlot: 0 }],
  [{ ...picture, sourceProfile: 301 }],
  [{ ...picture, sourceProfile: 306, imageWidth: undefined }],
  [{ ...picture, sourceProfile: 306, sourcePurpose: "photo-avatar-character" }],
  [{ ...picture, sourceProfile: 306, videoSourceProfile: 327 }],
  [{ sourceSlot: 0 }],
  [{ audioSourceProfile: 327 }],
  [{ videoFileKey: "0".repeat(64) }],
  [{ sourceMd5: "0".repeat(31) }],
  [{ cacheLeaseId: "1" }],
])("one receipt with %j spoils the whole list", (change) => {
  const text = JSON.stringify([receipt, { ...receipt, ...change }]);
  expect(() => readUploadReceipts(text, 7)).toThrow();
});

test("a film's key depends on every one of its slices", async () => {
  const film = new Uint8Array(4 * megabyte + 1);
  const key = await videoFileKey(new Blob([film]));
  film[4 * megabyte] = 1;
  const keys = [key, await videoFileKey(new Blob([film])), await videoFileKey(new Blob(["a"]))];
  expect(new Set(keys).size).toBe(3);
  // The SHA-256 of the SHA-256 of "a".
  expect(keys[2]).toBe("bf5d3affb73efd2ec6c36ad3112dd933efed63c4e1cbffcfa88e2759c144f2d8");
});
