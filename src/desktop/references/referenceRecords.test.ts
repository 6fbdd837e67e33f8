import {
  referenceCatalogue,
  referenceHistory,
  referenceReceipt,
  referenceSource,
  referenceTask,
} from "./referenceRecords";

const teamId = 7;
const projectId = "project-1";
const requestId = "0F8FAD5B-D9CB-469F-A165-70867728950E";
const file = {
  id: 3,
  workspaceId: teamId,
  parentId: 0,
  name: "店长.mp4",
  kind: "file",
  mime: "video/mp4",
  size: 500 * 1024 ** 2,
  status: "ready",
};
const receipt = {
  requestId,
  teamId,
  projectId,
  fileId: 3,
  name: "店长",
  consent: true,
  source: file,
};
const task = { requestId, teamId, projectId, fileId: 3, status: "preparing", trained: false };
const model = { id: "12", projectId, kind: "video", name: "店长" };

test("what makes sense is read as it came", () => {
  const longName = "像".repeat(40);
  expect(referenceReceipt({ ...receipt, name: longName, projectName: "春茶" }, teamId)).toEqual({
    ...receipt,
    name: longName,
    projectName: "春茶",
  });
  expect(referenceTask({ ...task, status: "ready", model }, teamId, task).model).toEqual(model);
  expect(referenceSource({ ...file, mime: "image/png", size: 10 * 1024 ** 2 }, teamId).id).toBe(3);
});

const unusable = "请选择当前团队已就绪的图片或视频，图片不超过10MB，视频不超过500MB";
const unreadable = "原形象回执无法核验，已暂停新提交";
const mismatch = "原形象素材或项目不一致";

test.each<[what: string, change: object, message: string]>([
  ["a film that is too large", { source: { ...file, size: file.size + 1 } }, unusable],
  ["a picture that is too large", { source: { ...file, mime: "image/png" } }, unusable],
  ["an empty file", { source: { ...file, size: 0 } }, unusable],
  ["a sound", { source: { ...file, mime: "audio/mpeg" } }, unusable],
  ["another file", { fileId: 4 }, mismatch],
  ["a project without a name", { projectName: " " }, mismatch],
  ["another team", { teamId: 8 }, unreadable],
  ["a blank name", { name: "  " }, unreadable],
  ["a name of two lines", { name: "店\n长" }, unreadable],
  ["a name that is too long", { name: "像".repeat(41) }, unreadable],
  ["no consent", { consent: false }, unreadable],
])("a receipt with %s is refused", (_, change, message) => {
  expect(() => referenceReceipt({ ...receipt, ...change }, teamId)).toThrow(message);
});

const foreign = "原形象任务不属于当前配置";
const withoutModel = "电脑没有返回已保存的参考形象";

test.each<[what: string, change: object, message: string]>([
  ["of another request", { requestId: requestId.replace("0F", "1F") }, foreign],
  ["of another file", { fileId: 4 }, foreign],
  ["that was trained", { trained: true }, foreign],
  ["that doesn't say whether it was trained", { trained: undefined }, foreign],
  ["in an unknown state", { status: "running" }, foreign],
  ["that says too much", { message: "长".repeat(2001) }, foreign],
  ["that is ready without a likeness", { status: "ready" }, "电脑尚未返回已保存的参考形象"],
  ["with too long an id", { model: { ...model, id: "1".repeat(17) } }, withoutModel],
  ["with a likeness elsewhere", { model: { ...model, projectId: "project-2" } }, withoutModel],
])("a task %s is refused", (_, change, message) => {
  expect(() => referenceTask({ ...task, ...change }, teamId, task)).toThrow(message);
});

test("a page holds each task of its project once", () => {
  const read = (items: object[]) =>
    referenceHistory({ teamId, projectId, page: 1, items, hasMore: false }, teamId, projectId, 1);
  expect(read([task]).items).toHaveLength(1);
  expect(() => read([task, task])).toThrow("形象任务列表范围或编号无效");
  expect(() => read([{ ...task, projectId: "project-2" }])).toThrow("形象任务列表范围或编号无效");
  expect(() => read(Array.from({ length: 21 }, () => task))).toThrow("形象任务列表不属于当前项目");
});

const project = { id: projectId, name: "店长形象" };
const avatar = { id: "12", name: "店长", projectId, kind: "video" };

test.each<[what: string, catalogue: object, asked: string | undefined, message: string]>([
  ["without lists", { projects: [project] }, undefined, "电脑形象目录协议需要更新"],
  [
    "with a nameless project",
    { projects: [{ id: "1" }], avatars: [] },
    undefined,
    "电脑项目目录无效",
  ],
  ["with a stray likeness", { projects: [], avatars: [avatar] }, undefined, "电脑形象目录范围无效"],
  [
    "with more than was asked for",
    { projects: [project, { id: "2", name: "主播" }], avatars: [avatar] },
    "2",
    "电脑形象目录范围无效",
  ],
  ["that lacks the project", { projects: [project], avatars: [] }, "2", "电脑目录权限或编号已变化"],
  [
    "with a likeness twice",
    { projects: [project], avatars: [avatar, avatar] },
    undefined,
    "电脑目录权限或编号已变化",
  ],
])("a catalogue %s is refused", (_, catalogue, asked, message) => {
  expect(() => referenceCatalogue(catalogue, asked)).toThrow(message);
});
