import {
  assertCloudTeam,
  type CloudFile,
  readCloudPage,
  readCloudSummary,
  signedMediaUrl,
} from "./cloudRecords";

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
