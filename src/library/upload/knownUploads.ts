import { FilesGone } from "@/core/media/cacheLeases";
import { nativeCache, nativeUploadFingerprint } from "@/core/media/nativeCache";
import { isMissing, RequestError } from "@/core/net/accountClient";
import { demand } from "@/core/records";
import { cloudUploadInfo, registerCloudUpload, retryCloudUpload } from "../cloudCalls";
import type { CloudFile } from "../cloudRecords";
import { assertUploadReceipt, type UploadReceipt } from "./uploadReceipt";
import type { UploadReceipts } from "./uploadReceipts";
import type { TeamMember } from "./uploadSource";

/** What the service and the phone's cache have of the uploads that there are receipts for. */
export function createKnownUploads({ accountId, teamId }: TeamMember, receipts: UploadReceipts) {
  async function register(receipt: UploadReceipt): Promise<CloudFile> {
    const file = await registerCloudUpload(accountId, receipt);
    assertUploadReceipt(file, receipt);
    await receipts.replace({ ...receipt, fileId: file.id });
    return file;
  }

  /** The upload as the service knows it, open for its content unless that has arrived. */
  async function reopen(receipt: UploadReceipt): Promise<CloudFile> {
    const file = await read(receipt);
    if (file.status !== "failed") return file;
    const again = await retryCloudUpload(teamId, file.id, receipt.requestId);
    assertUploadReceipt(again, receipt);
    demand(again.id === file.id, "原上传编号已变化");
    return again;
  }

  async function read(receipt: UploadReceipt): Promise<CloudFile> {
    if (receipt.fileId === undefined) return register(receipt);
    const file = await cloudUploadInfo(teamId, receipt.fileId);
    assertUploadReceipt(file, receipt);
    demand(file.id === receipt.fileId, "原上传编号已变化");
    return file;
  }

  /**
   * The system may have emptied the cache, though the lease is still there. Where the phone can't look, nobody
   * may say that it has.
   */
  async function isCached({ cacheLeaseId }: UploadReceipt): Promise<boolean> {
    if (!cacheLeaseId) return false;
    const lease = await nativeCache()
      .get(accountId, cacheLeaseId)
      .catch((error) => {
        if (!(error instanceof FilesGone)) throw error;
        return null;
      });
    return lease?.purpose === "upload" && lease.teamId === teamId;
  }

  /** Nothing when the service has never heard of the upload, or has deleted it. */
  async function statusOf({ fileId }: UploadReceipt): Promise<string | undefined> {
    if (fileId === undefined) return undefined;
    return (await cloudUploadInfo(teamId, fileId).catch(unlessGone))?.status;
  }

  async function holdSameFile(receipt: UploadReceipt, leaseId: string): Promise<UploadReceipt> {
    const { size, md5 } = await nativeUploadFingerprint(accountId, leaseId);
    const isSame = size === receipt.size && md5 === (receipt.sourceMd5 ?? md5);
    demand(isSame, "所选文件与原上传内容不一致，请选择原文件");
    const held = { ...receipt, cacheLeaseId: leaseId, sourceMd5: md5 };
    await receipts.replace(held);
    return held;
  }

  return { register, read, reopen, statusOf, isCached, holdSameFile };
}

/** A file that is gone or in the trash counts as none. */
export function unlessGone(error: unknown): undefined {
  const isInTrash =
    error instanceof RequestError &&
    error.status === 409 &&
    error.message === "素材尚未就绪或已在回收站";
  if (!isInTrash && !isMissing(error)) throw error;
}
