import { createStore } from "zustand/vanilla";
import { errorText } from "@/core/errorText";
import { nativeCache, nativeUploadFingerprint } from "@/core/media/nativeCache";
import { RequestError, requestForAccount } from "@/core/net/accountClient";
import { contentUpload } from "@/core/net/mediaTransfer";
import { demand } from "@/core/records";
import { randomUuid } from "@/platform/random";
import {
  cloudContext,
  cloudFileInfo,
  cloudUploadInfo,
  registerCloudUpload,
  retryCloudUpload,
} from "../cloudCalls";
import {
  assertUploadReceipt,
  type CloudFile,
  type CloudSummary,
  readCloudFile,
  type UploadReceipt,
} from "../cloudRecords";
import {
  contentKeys,
  demandSameItem,
  isSameContent,
  isSameEntry,
  isSameFile,
  isUploadInTheWay,
  itemMedia,
} from "./uploadMatching";
import { uploadReceiptsOf } from "./uploadReceipts";
import type { HeldItem, Holder, UploadSource } from "./uploadSource";

interface UploadState {
  uploading: boolean;
  /** Of the content, from 0 to 1. */
  progress: number;
  status: string;
  error: string;
  canStop: boolean;
}

interface Words {
  /** Follows an error while the receipt is still there. */
  kept: string;
  /** Said when the files in the cache could not be given back. */
  uncleared: string;
}

const uploadWords: Words = {
  kept: "；回执已保存，可核对结果。",
  uncleared: "原上传缓存仍待清理，回执与临时文件继续保留。",
};
const resumeWords: Words = {
  kept: "；原上传编号和回执继续保留。",
  uncleared: "原上传缓存清理待核对，仍保留原回执。",
};
const checkWords: Words = {
  kept: "；未重新传输文件，回执继续保留。可继续原上传或选择原文件重试。",
  uncleared: "上传已确认完成，临时文件清理待核对。",
};

/** What one operation has taken on so far. */
interface Operation {
  hasReceipt: boolean;
  /** Given back at its end. The cache still keeps the files that a receipt names. */
  leases: Set<string>;
}

const idle: UploadState = { uploading: false, progress: 0, status: "", error: "", canStop: false };
const mostReceipts = 20;

export type UploadFlow = ReturnType<typeof createUploadFlow>;

/**
 * Puts files into a team's library: noted on the phone, registered, sent, confirmed, and only then
 * forgotten. What is cut off at any point can be checked or continued, and never makes a second file.
 */
export function createUploadFlow({ accountId, teamId }: Holder, source: UploadSource) {
  const store = createStore<UploadState>(() => idle);
  const receipts = uploadReceiptsOf(accountId, teamId);
  let isOpen = false;
  let cancelTransfer = () => {};

  const show = (change: Partial<UploadState>) => {
    if (isOpen) store.setState(change);
  };
  const demandOpen = () => demand(isOpen, "已停止当前上传");

  /** One operation at a time; gives the id of the file that it brought into the library. */
  async function operate(
    words: Words,
    step: (operation: Operation) => Promise<number | undefined>,
  ) {
    if (store.getState().uploading) return undefined;
    store.setState({ ...idle, uploading: true });
    const operation: Operation = { hasReceipt: false, leases: new Set() };
    try {
      return await step(operation);
    } catch (error) {
      const suffix = operation.hasReceipt ? words.kept : "";
      show({ error: errorText(error) + suffix, status: "上传未确认" });
      return undefined;
    } finally {
      const given = [...operation.leases].map((id) =>
        nativeCache().releaseIfUnbound(accountId, id),
      );
      const isClear = (await Promise.allSettled(given)).every(
        ({ status }) => status === "fulfilled",
      );
      if (!isClear) show({ error: words.uncleared });
      store.setState({ uploading: false });
    }
  }

  const upload = (folderId: number) =>
    operate(uploadWords, async (operation) =>
      uploadNew(operation, folderId, await cloudContext(accountId, teamId)),
    );

  async function uploadNew(operation: Operation, folderId: number, summary: CloudSummary) {
    demand(summary.canUpload, "当前团队空间容量或成员权限不支持上传");
    demandOpen();
    const held = await source.take();
    if (!held) return undefined;
    operation.leases.add(held.leaseId);
    demandOpen();
    const receipt = await createReceipt(held, folderId);
    const ready = await findInOtherEntry(receipt);
    if (ready) return handOver(ready, receipt);
    await receipts.add(receipt, (others) => demandRoom(receipt, others, summary));
    operation.hasReceipt = true;
    demandOpen();
    await source.onReceiptSaved?.(receipt.requestId);
    demandOpen();
    show({ status: "正在登记上传…" });
    const file = await register(receipt);
    if (file.status !== "ready") {
      demand(file.status === "pending", "上传任务状态已变化，请核对回执");
      show({ status: "正在上传，请保持页面打开" });
      await transmit(receipt, file.id);
    }
    return finish(receipt, file.id, "上传完成");
  }

  async function createReceipt({ item, leaseId }: HeldItem, folderId: number) {
    const { name, mime, size } = itemMedia(item);
    source.demandFitting({ mime, size });
    const fingerprint = await nativeUploadFingerprint(accountId, leaseId);
    demand(fingerprint.size === size, "所选文件大小已变化，请重新选择");
    const receipt: UploadReceipt = {
      requestId: randomUuid(),
      teamId,
      parentId: folderId,
      ...source.mark,
      ...(await contentKeys(source.mark, item)),
      name,
      size,
      createdAt: Date.now(),
      cacheLeaseId: leaseId,
      sourceMd5: fingerprint.md5,
    };
    return receipt;
  }

  function demandRoom(
    receipt: UploadReceipt,
    others: UploadReceipt[],
    { storageQuotaBytes, storageBytes }: CloudSummary,
  ) {
    demand(others.length < mostReceipts, "未确认上传较多，请先核对回执");
    demand(receipt.size <= storageQuotaBytes - storageBytes, "当前团队云空间剩余容量不足");
    const isFree = others.every((other) => !isUploadInTheWay(other, receipt, source.isHandedOver));
    demand(isFree, "此文件有未确认的上传回执，请先核对原上传结果，避免重复占用空间");
  }

  /** A picture that a tool has for one of its slots may already be there for another. */
  async function findInOtherEntry(receipt: UploadReceipt): Promise<CloudFile | undefined> {
    if (!source.isHandedOver || receipt.sourceProfile === undefined) return undefined;
    const isSamePicture = (other: UploadReceipt) =>
      other.sourceProfile !== undefined &&
      !isSameEntry(other, receipt) &&
      isSameFile(other, receipt) &&
      isSameContent(other, receipt);
    const other = receipts.store.getState().receipts.find(isSamePicture);
    if (other?.fileId === undefined) return undefined;
    const file = await cloudFileInfo(teamId, other.fileId, accountId).catch(unlessGone);
    if (file?.status !== "ready") return undefined;
    assertUploadReceipt(file, other);
    const isPicture = file.id === other.fileId && file.mime.startsWith("image/");
    demand(isPicture, "原图片文件与上传记录不一致");
    demandOpen();
    return file;
  }

  async function handOver(file: CloudFile, { imageWidth, imageHeight }: UploadReceipt) {
    const size = imageWidth && imageHeight ? { width: imageWidth, height: imageHeight } : undefined;
    await source.accept?.(file, size);
    return file.id;
  }

  async function register(receipt: UploadReceipt): Promise<CloudFile> {
    const file = await registerCloudUpload(accountId, receipt);
    assertUploadReceipt(file, receipt);
    await receipts.replace({ ...receipt, fileId: file.id });
    return file;
  }

  /** Sends the file that the receipt's lease holds. */
  async function transmit(receipt: UploadReceipt, fileId: number) {
    const { cacheLeaseId } = receipt;
    demand(cacheLeaseId, "原文件缓存未登记，请选择原文件重试");
    const send = async ([uri = ""]: string[]) => {
      demandOpen();
      // A session that has ended stops here, before the content is sent in vain.
      await requestForAccount(accountId, "commerce/workspace");
      demandOpen();
      const transfer = contentUpload(teamId, fileId, { uri }, (progress) => show({ progress }));
      cancelTransfer = transfer.cancel;
      show({ canStop: true });
      return transfer.completion;
    };
    try {
      const reply = await nativeCache().use(accountId, cacheLeaseId, send, () => cancelTransfer());
      const file = readCloudFile(reply, teamId);
      assertUploadReceipt(file, receipt);
      const isReady = file.id === fileId && file.status === "ready";
      demand(isReady, "上传尚未由服务端确认，请核对回执");
    } finally {
      cancelTransfer = () => {};
      store.setState({ canStop: false });
    }
  }

  async function finish(receipt: UploadReceipt, fileId: number, status: string) {
    if (source.accept) await handOver(await cloudFileInfo(teamId, fileId, accountId), receipt);
    await receipts.remove(receipt.requestId);
    show({ progress: 1, status });
    return fileId;
  }

  /** Continues an upload with the file in the cache, or with the same file picked again. */
  const resumeUpload = async (receipt: UploadReceipt, pickAgain = false) => {
    const isOwn = !source.foreign || isSameEntry(receipt, source.mark);
    if (!isOwn) {
      show({ error: source.foreign });
      return undefined;
    }
    return operate(resumeWords, async (operation) => {
      operation.hasReceipt = true;
      if (receipt.cacheLeaseId) operation.leases.add(receipt.cacheLeaseId);
      const summary = await cloudContext(accountId, teamId);
      demand(summary.canEdit, "当前成员权限不支持继续原上传");
      const file = await reopen(receipt);
      const known = { ...receipt, fileId: file.id };
      if (file.status !== "ready") {
        demand(file.status === "pending", "原上传状态已变化，请先核对结果");
        const isCached = !pickAgain && (await hasCachedFile(receipt));
        if (!isCached && !pickAgain && source.hasReplacement()) {
          return uploadNew(operation, summary.root.id, summary);
        }
        const leaseId = isCached ? receipt.cacheLeaseId : await retake(operation, known, pickAgain);
        if (!leaseId) return undefined;
        const sent = await holdSameFile(known, leaseId);
        show({ status: "正在继续原上传，请保持页面打开" });
        await transmit(sent, file.id);
      }
      return finish(known, file.id, "已确认原上传完成");
    });
  };

  /** The upload as the service knows it, open for its content unless that has arrived. */
  async function reopen(receipt: UploadReceipt): Promise<CloudFile> {
    const file = await readUpload(receipt);
    if (file.status !== "failed") return file;
    const again = await retryCloudUpload(teamId, file.id, receipt.requestId);
    assertUploadReceipt(again, receipt);
    demand(again.id === file.id, "原上传编号已变化");
    return again;
  }

  async function readUpload(receipt: UploadReceipt): Promise<CloudFile> {
    if (receipt.fileId === undefined) return register(receipt);
    const file = await cloudUploadInfo(teamId, receipt.fileId);
    assertUploadReceipt(file, receipt);
    demand(file.id === receipt.fileId, "原上传编号已变化");
    return file;
  }

  /** The system may have emptied the cache, though the lease is still there. */
  async function hasCachedFile({ cacheLeaseId }: UploadReceipt): Promise<boolean> {
    if (!cacheLeaseId) return false;
    const lease = await nativeCache()
      .get(accountId, cacheLeaseId)
      .catch(() => null);
    return lease?.purpose === "upload" && lease.teamId === teamId;
  }

  async function retake(operation: Operation, receipt: UploadReceipt, isWished: boolean) {
    const held = await source.retake(receipt, isWished);
    if (!held) return undefined;
    operation.leases.add(held.leaseId);
    if (!held.isVerified) await demandSameItem(receipt, held.item);
    return held.leaseId;
  }

  async function holdSameFile(receipt: UploadReceipt, leaseId: string): Promise<UploadReceipt> {
    const { size, md5 } = await nativeUploadFingerprint(accountId, leaseId);
    const isSame = size === receipt.size && md5 === (receipt.sourceMd5 ?? md5);
    demand(isSame, "所选文件与原上传内容不一致，请选择原文件");
    const held = { ...receipt, cacheLeaseId: leaseId, sourceMd5: md5 };
    await receipts.replace(held);
    return held;
  }

  /** Asks whether an upload has arrived after all; sends no content. */
  const reconcile = (receipt: UploadReceipt) =>
    operate(checkWords, async (operation) => {
      operation.hasReceipt = true;
      await cloudContext(accountId, teamId);
      const fileId = receipt.fileId ?? (await register(receipt)).id;
      const file = await cloudUploadInfo(teamId, fileId);
      assertUploadReceipt(file, receipt);
      demand(file.id === fileId && file.status === "ready", "上传尚未确认");
      await receipts.remove(receipt.requestId);
      if (receipt.cacheLeaseId) operation.leases.add(receipt.cacheLeaseId);
      show({ progress: 1, status: "已确认上传完成" });
      return fileId;
    });

  return {
    store,
    receipts: receipts.store,
    upload,
    resumeUpload,
    reconcile,
    hasCachedFile,
    /** Ends the running transfer; its receipt lets it go on later. */
    stop: () => cancelTransfer(),
    clearNotes: () => store.setState({ status: "", error: "" }),
    async open() {
      isOpen = true;
      await receipts.read().catch((error) => show({ error: errorText(error) }));
    },
    close() {
      isOpen = false;
      cancelTransfer();
    },
  };
}

/** A file that is gone or in the trash counts as none. */
function unlessGone(error: unknown): undefined {
  const isGone =
    error instanceof RequestError &&
    (error.status === 404 ||
      (error.status === 409 && error.message === "素材尚未就绪或已在回收站"));
  if (!isGone) throw error;
}
