import { request, requestForAccount } from "@/core/net/accountClient";
import {
  assertCloudTeam,
  type CloudFile,
  type CloudSummary,
  readCloudFile,
  readCloudPage,
  readCloudSummary,
  type SignedMedia,
  signedMediaUrl,
} from "./cloudRecords";
import type { UploadReceipt } from "./upload/uploadReceipt";

export function cloudPath(teamId: number, path: string): string {
  return `mobile/cloud-library/${path}${path.includes("?") ? "&" : "?"}workspaceId=${teamId}`;
}

/** Every step in a library begins here: is it still this account's team, and what may be done? */
export async function cloudContext(accountId: string, teamId: number): Promise<CloudSummary> {
  const workspace = await request("commerce/workspace");
  assertCloudTeam(workspace.value, accountId, teamId);
  const summary = await request(cloudPath(teamId, "summary"));
  return readCloudSummary(summary.value, teamId);
}

const pageSize = 30;

export async function cloudFiles(
  teamId: number,
  folderId: number,
  page = 1,
  query = "",
  trash = false,
) {
  const place = trash ? "trash=true" : `parentId=${folderId}`;
  const search = `page=${page}&size=${pageSize}&mediaOnly=true&q=${encodeURIComponent(query)}`;
  const { value } = await request(cloudPath(teamId, `files?${place}&${search}`));
  return { ...readCloudPage(value, teamId, trash), size: pageSize };
}

/** With an account, the answer is of use only while that account is signed in. */
const read = (path: string, accountId?: string) =>
  accountId === undefined ? request(path) : requestForAccount(accountId, path);

export async function cloudPreview(
  teamId: number,
  fileId: number,
  accountId?: string,
): Promise<SignedMedia> {
  const { value } = await read(cloudPath(teamId, `files/${fileId}/download`), accountId);
  return signedMediaUrl(value, fileId, teamId);
}

/** The record of a file in whatever state it is. */
export async function cloudFileInfo(
  teamId: number,
  fileId: number,
  accountId?: string,
): Promise<CloudFile> {
  const { value } = await read(cloudPath(teamId, `files/${fileId}/info`), accountId);
  return readCloudFile(value, teamId);
}

export async function cloudUploadInfo(teamId: number, fileId: number): Promise<CloudFile> {
  const { value } = await request(cloudPath(teamId, `uploads/${fileId}`));
  return readCloudFile(value, teamId);
}

/** Announces a file. The same request id always gives the same file, however often it is sent. */
export async function registerCloudUpload(
  accountId: string,
  receipt: UploadReceipt,
): Promise<CloudFile> {
  const { teamId, parentId, name, size, requestId } = receipt;
  const body = { parentId, name, size, requestId };
  const { value } = await requestForAccount(accountId, cloudPath(teamId, "uploads"), body);
  return readCloudFile(value, teamId);
}

/** Lets content be sent again for an upload that the service had given up. */
export async function retryCloudUpload(
  teamId: number,
  fileId: number,
  requestId: string,
): Promise<CloudFile> {
  const { value } = await request(cloudPath(teamId, `uploads/${fileId}/retry`), { requestId });
  return readCloudFile(value, teamId);
}
