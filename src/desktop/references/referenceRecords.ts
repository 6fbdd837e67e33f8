import * as v from "valibot";
import { demand, reader, wholeNumber } from "@/core/records";
import { type CloudFile, readCloudFile } from "@/library/cloudRecords";
import { countedName, mostOnPage, requestId } from "@/projects/projectFields";

export const longestName = 40;
const label = countedName(160);
const name = countedName(longestName);
const kind = v.picklist(["image", "video"]);

/** How large a file may be. What is on it, and for how long, the computer looks itself. */
const mostBytes = { image: 10 * 1024 ** 2, video: 500 * 1024 ** 2 };
export const unusableFile = "请选择当前团队已就绪的图片或视频，图片不超过10MB，视频不超过500MB";

export function isReferenceFile({ kind, status, mime, size }: CloudFile): boolean {
  const [medium] = mime.split("/");
  const most = medium === "image" || medium === "video" ? mostBytes[medium] : 0;
  return kind === "file" && status === "ready" && size > 0 && size <= most;
}

/** The file of the team that a likeness is taken from. */
export type ReferenceSource = CloudFile;

export function referenceSource(value: unknown, teamId: number): ReferenceSource {
  const file = readCloudFile(value, teamId);
  demand(isReferenceFile(file), unusableFile);
  const { id, workspaceId, parentId, name, kind, mime, size, status } = file;
  return { id, workspaceId, parentId, name, kind, mime, size, status };
}

const mismatch = "原形象素材或项目不一致";
const readProjectName = reader(v.object({ projectName: v.optional(label) }), mismatch);

/** What the phone has asked for, until its user begins another one. */
export function referenceReceipt(value: unknown, teamId: number) {
  const { source, ...receipt } = reader(
    v.object({
      requestId,
      teamId: v.literal(teamId),
      projectId: label,
      fileId: wholeNumber(1),
      name,
      consent: v.literal(true),
      source: v.nullish(v.unknown()),
    }),
    "原形象回执无法核验，已暂停新提交",
  )(value);
  const file = source ? referenceSource(source, teamId) : undefined;
  demand(!file || file.id === receipt.fileId, mismatch);
  return { ...receipt, ...(file && { source: file }), ...readProjectName(value) };
}
export type ReferenceReceipt = ReturnType<typeof referenceReceipt>;

/** How a creation can stand, and what the user reads of it. */
const states = {
  transferring: "正在传输素材",
  submitting: "正在提交原任务",
  preparing: "正在核验并保存形象",
  ready: "参考形象已保存",
  retry: "原任务待恢复",
  removed: "形象已在电脑移除",
  cancelled: "已停止后续处理",
  not_started: "原任务尚未开始",
  stopping: "正在核对停止结果",
};
type ReferenceStatus = keyof typeof states;
const statuses = Object.keys(states) as ReferenceStatus[];
const ends: ReferenceStatus[] = ["ready", "removed", "cancelled"];
const resumable: ReferenceStatus[] = ["retry", "not_started"];

export const referenceStatus = (status: ReferenceStatus) => states[status];
export const referenceTerminal = ({ status }: ReferenceTask) => ends.includes(status);
/** It waits for the user to have it go on. */
export const canResume = ({ status }: ReferenceTask) => resumable.includes(status);

/** Names a creation, and what it is made from. */
export type ReferenceTarget = Pick<ReferenceReceipt, "requestId" | "projectId" | "fileId">;

/** Reads how a creation stands: the expected one, where it is known which that is. */
export function referenceTask(value: unknown, teamId: number, expected?: ReferenceTarget) {
  const isSame = <Name extends keyof ReferenceTarget>(field: Name) =>
    v.check((given: ReferenceTarget[Name]) => !expected || given === expected[field]);
  const { model, ...task } = reader(
    v.object({
      requestId: v.pipe(requestId, isSame("requestId")),
      teamId: v.literal(teamId),
      projectId: v.pipe(label, isSame("projectId")),
      fileId: v.pipe(wholeNumber(1), isSame("fileId")),
      status: v.picklist(statuses),
      /** Nobody is trained here: the likeness is only kept. */
      trained: v.literal(false),
      name: v.optional(name),
      message: v.optional(v.pipe(v.string(), v.maxLength(2000))),
      computerOnline: v.fallback(v.optional(v.boolean()), undefined),
      model: v.nullish(v.unknown()),
    }),
    "原形象任务不属于当前配置",
  )(value);
  demand(model || task.status !== "ready", "电脑尚未返回已保存的参考形象");
  return { ...task, model: model ? readModel(model, task.projectId) : undefined };
}
export type ReferenceTask = ReturnType<typeof referenceTask>;

/** The likeness that the desktop client has saved. */
const readModel = (value: unknown, projectId: string) =>
  reader(
    v.object({
      id: v.pipe(v.string(), v.regex(/^\d{1,16}$/)),
      projectId: v.literal(projectId),
      kind,
      name: label,
    }),
    "电脑没有返回已保存的参考形象",
  )(value);

const isUnique = (ids: string[]) => new Set(ids).size === ids.length;

/** A page of the user's creations in a project. */
export function referenceHistory(value: unknown, teamId: number, projectId: string, page: number) {
  const { items, hasMore } = reader(
    v.object({
      teamId: v.literal(teamId),
      projectId: v.literal(projectId),
      page: v.literal(page),
      items: v.pipe(v.array(v.unknown()), v.maxLength(mostOnPage)),
      hasMore: v.boolean(),
    }),
    "形象任务列表不属于当前项目",
  )(value);
  const tasks = items.map((item) => referenceTask(item, teamId));
  const isOfProject = tasks.every((task) => task.projectId === projectId);
  const isWhole = isOfProject && isUnique(tasks.map(({ requestId }) => requestId));
  demand(isWhole, "形象任务列表范围或编号无效");
  return { items: tasks, hasMore };
}

const readLists = reader(
  v.object({ projects: v.array(v.unknown()), avatars: v.array(v.unknown()) }),
  "电脑形象目录协议需要更新",
);
const readProject = reader(v.object({ id: label, name: label }), "电脑项目目录无效");
const outOfScope = "电脑形象目录范围无效";
/** Later kinds are shown as they are called. */
const readAvatar = reader(
  v.object({ id: label, name: label, projectId: label, kind: countedName(80) }),
  outOfScope,
);
type ReferenceAvatar = ReturnType<typeof readAvatar>;

/** What the desktop client tells of its projects, and of the likenesses in them or in the one asked for. */
export function referenceCatalogue(value: unknown, projectId?: string) {
  const lists = readLists(value);
  const projects = lists.projects.map(readProject);
  const avatars = lists.avatars.map(readAvatar);
  const ids = projects.map(({ id }) => id);
  const isInScope = (avatar: ReferenceAvatar) =>
    ids.includes(avatar.projectId) && (!projectId || avatar.projectId === projectId);
  demand(avatars.every(isInScope), outOfScope);
  const isCurrent =
    isUnique(ids) &&
    isUnique(avatars.map(({ id }) => id)) &&
    (!projectId || ids.includes(projectId));
  demand(isCurrent, "电脑目录权限或编号已变化");
  return { projects, avatars };
}
export type ReferenceCatalogue = ReturnType<typeof referenceCatalogue>;

const kinds: Record<string, string | undefined> = { image: "照片形象", video: "视频参考形象" };
export const kindName = (kind: string) => kinds[kind] ?? kind;
