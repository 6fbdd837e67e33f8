import * as v from "valibot";
import { canUseTeamPage, type TeamWorkspace, teamPagePolicy } from "@/core/entryCheck";
import { demand, mediaAddress, wholeNumber } from "@/core/records";
import { mediaHostPattern } from "@/core/settings";

const cloudFile = v.object({
  id: wholeNumber(1),
  workspaceId: wholeNumber(1),
  /** 0 for the root folder of a team. */
  parentId: wholeNumber(),
  kind: v.picklist(["file", "folder"]),
  name: v.string(),
  size: wholeNumber(),
  mime: v.string(),
  /** "ready", "pending", "failed", "trashed" or "deleting". */
  status: v.string(),
});

/** A file or folder of a team's library. */
export type CloudFile = v.InferOutput<typeof cloudFile>;

/** Gives the very record that came: tools store it and compare it as text. */
export function readCloudFile(value: unknown, teamId: number): CloudFile {
  const isOurs = v.is(cloudFile, value) && value.workspaceId === teamId;
  demand(isOurs, "云素材信息不完整或不属于当前团队");
  return value;
}

const summary = v.object({
  workspaceId: wholeNumber(1),
  /** The trash counts too. */
  storageBytes: wholeNumber(),
  storageQuotaBytes: wholeNumber(),
  canUpload: v.boolean(),
  canEdit: v.optional(v.unknown()),
  root: v.optional(v.unknown()),
});

export interface CloudSummary extends v.InferOutput<typeof summary> {
  canEdit: boolean;
  root: CloudFile;
}

export function readCloudSummary(value: unknown, teamId: number): CloudSummary {
  const isOurs = v.is(summary, value) && value.workspaceId === teamId;
  demand(isOurs, "云空间信息不完整");
  const root = readCloudFile(value.root, teamId);
  demand(isReadyFolder(root), "团队云空间根目录不可用");
  return { ...value, root, canEdit: value.canEdit === true };
}

export const isReadyFolder = ({ kind, status }: CloudFile) =>
  kind === "folder" && status === "ready";

const page = v.object({ items: v.array(v.unknown()), total: wholeNumber(), page: wholeNumber(1) });

export interface CloudPage {
  items: CloudFile[];
  /** The number of items in the whole listing. */
  total: number;
  page: number;
}

export function readCloudPage(value: unknown, teamId: number, trash = false): CloudPage {
  demand(v.is(page, value), "云素材列表格式无效");
  const items = value.items.map((item) => readCloudFile(item, teamId));
  const expected = trash ? ["trashed", "deleting"] : ["ready"];
  const isSettled = items.every(({ status }) => expected.includes(status));
  demand(isSettled, "素材列表包含未就绪记录，请刷新");
  return { items, total: value.total, page: value.page };
}

export interface SignedMedia {
  file: CloudFile;
  /** Reads the file without a session, for some minutes. */
  url: string;
}

const download = v.object({ file: v.optional(v.unknown()), url: v.optional(v.unknown()) });

export function signedMediaUrl(value: unknown, fileId: number, teamId: number): SignedMedia {
  demand(v.is(download, value), "云素材信息不完整或不属于当前团队");
  const file = readCloudFile(value.file, teamId);
  const isSame = file.id === fileId && file.status === "ready" && file.kind === "file";
  demand(isSame, "预览素材已变化");
  const address = v.safeParse(mediaAddress, value.url);
  const isStored = address.success && mediaHostPattern.test(new URL(address.output).hostname);
  demand(isStored, "云素材预览地址无效");
  return { file, url: address.output };
}

/** Refuses a team that the account has left, or whose library the member may not open. */
export function assertCloudTeam(workspace: unknown, accountId: string, teamId: number) {
  const isCurrent =
    isWorkspace(workspace) && workspace.accountId === accountId && workspace.teamId === teamId;
  demand(isCurrent, "当前账号或团队已变化，请重新进入素材");
  const isAllowed = canUseTeamPage(teamPagePolicy({ team: workspace }), "LocalMaterial");
  demand(isAllowed, "当前成员没有素材页面访问权限，请联系团队管理员");
}

const isWorkspace = (value: unknown): value is TeamWorkspace =>
  typeof value === "object" && value !== null;
