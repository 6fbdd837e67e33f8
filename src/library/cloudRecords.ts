import * as v from "valibot";
import { type TeamWorkspace, teamPageIds, teamPagePolicy } from "@/core/entryCheck";
import { cacheUuid } from "@/core/media/nativeCacheJournal";
import { demand, secureAddress, sha256, wholeNumber } from "@/core/records";
import { mediaHostPattern } from "@/core/settings";
import { sha256 as digest } from "@/platform/random";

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

const isReadyFolder = ({ kind, status }: CloudFile) => kind === "folder" && status === "ready";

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

export interface MoveTarget extends CloudFile {
  /** The names from the root down to the folder. */
  path: string;
}

const folderList = v.object({ items: v.pipe(v.array(v.unknown()), v.maxLength(2001)) });
const deepestPath = 33;

/** The folders into which an item can be moved. */
export function cloudMoveTargets(
  listing: unknown,
  teamId: number,
  rootId: number,
  moved: CloudFile,
): MoveTarget[] {
  demand(v.is(folderList, listing), "文件夹列表格式无效");
  const folders = new Map<number, CloudFile>();
  for (const item of listing.items) {
    const folder = readCloudFile(item, teamId);
    demand(isReadyFolder(folder) && !folders.has(folder.id), "文件夹目录无效");
    folders.set(folder.id, folder);
  }
  demand(folders.get(rootId)?.parentId === 0, "团队素材根目录无效");

  function pathOf(folder: CloudFile): string | undefined {
    const names: string[] = [];
    let place: CloudFile | undefined = folder;
    while (place && place.id !== moved.id && names.length < deepestPath) {
      names.unshift(place.id === rootId ? "团队素材" : place.name);
      if (place.id === rootId) return names.join(" / ");
      place = folders.get(place.parentId);
    }
  }

  return [...folders.values()].flatMap((folder) => {
    const path = folder.id === moved.parentId ? undefined : pathOf(folder);
    return path === undefined ? [] : [{ ...folder, path }];
  });
}

export function assertUploadReceipt(file: CloudFile, receipt: UploadReceipt) {
  const isSame =
    file.workspaceId === receipt.teamId &&
    file.parentId === receipt.parentId &&
    file.name === receipt.name &&
    file.size === receipt.size &&
    file.kind === "file";
  demand(isSame, "服务端上传回执与所选文件不一致，已停止传输");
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
  const address = v.safeParse(secureAddress, value.url);
  const isStored = address.success && mediaHostPattern.test(new URL(address.output).hostname);
  demand(isStored, "云素材预览地址无效");
  return { file, url: address.output };
}

const megabyte = 1024 * 1024;

/** A size as people read it. */
export function bytes(count: number): string {
  if (count >= 1024 * megabyte) return `${(count / 1024 / megabyte).toFixed(2)} GB`;
  if (count >= megabyte) return `${(count / megabyte).toFixed(1)} MB`;
  return `${Math.ceil(count / 1024)} KB`;
}

/** Refuses a team that the account has left, or whose library the member may not open. */
export function assertCloudTeam(workspace: unknown, accountId: string, teamId: number) {
  const isCurrent =
    isWorkspace(workspace) && workspace.accountId === accountId && workspace.teamId === teamId;
  demand(isCurrent, "当前账号或团队已变化，请重新进入素材");
  const policy = teamPagePolicy({ team: workspace });
  const isAllowed = !policy || policy.isOwner || policy.pages.includes(teamPageIds.LocalMaterial);
  demand(isAllowed, "当前成员没有素材页面访问权限，请联系团队管理员");
}

const isWorkspace = (value: unknown): value is TeamWorkspace =>
  typeof value === "object" && value !== null;

interface ImageProfile {
  /** The tool takes this many pictures, each in a slot of its own; without it, just one picture. */
  slots?: number;
  /** The tool may hand over a picture from the camera. */
  camera?: true;
}

const single: ImageProfile = {};

/** Every tool that takes pictures, under the profile id that its uploads carry. */
export const imageProfiles = new Map<number, ImageProfile>([
  [300, single],
  [302, { slots: 2, camera: true }],
  [303, { slots: 4, camera: true }],
  [304, single],
  [305, single],
  [306, single],
  [307, single],
  [308, single],
  [309, single],
  [310, single],
  [311, single],
  [312, { slots: 3, camera: true }],
  [314, single],
  [315, single],
  [316, single],
  [329, single],
  [330, single],
  [331, single],
  [336, single],
  [338, single],
  [346, single],
  [347, { slots: 2 }],
  [348, { camera: true }],
  [408, { camera: true }],
  [417, { camera: true }],
  [418, { camera: true }],
  [419, single],
  [420, single],
  [427, { slots: 4 }],
  [428, { slots: 4 }],
]);

const md5 = v.pipe(v.string(), v.regex(/^[0-9a-f]{32}$/));

const uploadReceipt = v.object({
  /** The identity of the upload on the service, made before the service hears of it. */
  requestId: v.string(),
  teamId: wholeNumber(1),
  parentId: wholeNumber(),
  sourceProfile: v.optional(v.picklist([...imageProfiles.keys()])),
  sourcePurpose: v.optional(v.literal("photo-avatar-character")),
  sourceSlot: v.optional(wholeNumber()),
  imageWidth: v.optional(wholeNumber(1)),
  imageHeight: v.optional(wholeNumber(1)),
  sourceSha256: v.optional(sha256),
  name: v.string(),
  size: wholeNumber(),
  createdAt: v.optional(v.number()),
  voiceSampleProfile: v.optional(v.literal(327)),
  audioSourceProfile: v.optional(v.literal(346)),
  videoSourceProfile: v.optional(v.literal(327)),
  videoFileKey: v.optional(sha256),
  audioExtractProfile: v.optional(v.picklist([327, 346])),
  recordedAudioProfile: v.optional(v.picklist([327, 346])),
  /** The hold on the source file in the media cache. */
  cacheLeaseId: v.optional(v.custom<string>(cacheUuid)),
  sourceMd5: v.optional(md5),
  /** Known once the service has registered the upload. */
  fileId: v.optional(v.number()),
});

/** An upload that was begun and is not yet seen through. */
export type UploadReceipt = v.InferOutput<typeof uploadReceipt>;

/** Every receipt of a stored list, or none: a list that can't be read must not be written over. */
export function readUploadReceipts(text: string | null, teamId: number): UploadReceipt[] {
  const list: unknown = JSON.parse(text ?? "[]");
  const isOurs = (receipt: UploadReceipt) => receipt.teamId === teamId && isOfOneEntry(receipt);
  demand(v.is(v.array(uploadReceipt), list) && list.every(isOurs), "");
  return list.map(withoutOldSlot);
}

function isOfOneEntry(receipt: UploadReceipt): boolean {
  const profiles = [
    receipt.sourceProfile,
    receipt.voiceSampleProfile,
    receipt.audioSourceProfile,
    receipt.videoSourceProfile,
    receipt.audioExtractProfile,
    receipt.recordedAudioProfile,
  ];
  const isOfOne = profiles.filter((profile) => profile !== undefined).length <= 1;
  const isKeyed = receipt.videoFileKey === undefined || receipt.videoSourceProfile !== undefined;
  return isOfOne && isKeyed && isValidPicture(receipt);
}

function isValidPicture(receipt: UploadReceipt): boolean {
  const { sourceProfile, sourcePurpose, sourceSlot, imageWidth = 0, imageHeight = 0 } = receipt;
  if (sourceProfile === undefined) return sourcePurpose === undefined && sourceSlot === undefined;
  const { slots } = imageProfiles.get(sourceProfile) ?? single;
  const isSlotted =
    slots === undefined
      ? sourceSlot === undefined || isOldSlot(receipt)
      : sourceSlot !== undefined && sourceSlot < slots;
  const isSized = imageWidth >= 1 && Number.isSafeInteger(imageWidth * imageHeight);
  return isSlotted && isSized && (sourcePurpose === undefined || sourceProfile === 346);
}

/** Earlier versions gave the one picture of this tool a slot. */
const isOldSlot = ({ sourceProfile, sourceSlot }: UploadReceipt) =>
  sourceProfile === 300 && sourceSlot === 0;

function withoutOldSlot(receipt: UploadReceipt): UploadReceipt {
  if (!isOldSlot(receipt)) return receipt;
  const { sourceSlot: _, ...rest } = receipt;
  return rest;
}

const sliceBytes = 4 * megabyte;

/** Tells whether two films are the same, without holding more than a slice of either. */
export async function videoFileKey(file: Blob): Promise<string> {
  let digests = "";
  for (let start = 0; start < file.size; start += sliceBytes) {
    const slice = await file.slice(start, start + sliceBytes).arrayBuffer();
    digests += await digest(new Uint8Array(slice));
  }
  const pairs = digests.match(/../g) ?? [];
  return digest(Uint8Array.from(pairs, (pair) => Number.parseInt(pair, 16)));
}
