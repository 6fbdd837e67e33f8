import { createStore } from "zustand/vanilla";
import { errorText } from "@/core/errorText";
import { nativeCache, nativeUploadFingerprint } from "@/core/media/nativeCache";
import { requestForAccount } from "@/core/net/accountClient";
import { contentUpload } from "@/core/net/mediaTransfer";
import { demand } from "@/core/records";
import { randomUuid } from "@/platform/random";
import { cloudContext, cloudFileInfo } from "../cloudCalls";
import { type CloudFile, type CloudSummary, readCloudFile } from "../cloudRecords";
import { createKnownUploads, unlessGone } from "./knownUploads";
import {
  contentKeys,
  demandSameItem,
  isRecording,
  isSameContent,
  isSameEntry,
  isSameFile,
  isUploadInTheWay,
  itemMedia,
} from "./uploadMatching";
import { assertUploadReceipt, type UploadReceipt } from "./uploadReceipt";
import { uploadReceiptsOf } from "./uploadReceipts";
import { type HeldItem, pickDocument, type TeamMember, type UploadSource } from "./uploadSource";

interface UploadState {
  uploading: boolean;
  /** The one that is being worked on, once it has a receipt. */
  current?: UploadReceipt;
  /** Of the content, from 0 to 1. */
  progress: number;
  status: string;
  error: string;
  /** What there is to know, where nothing went wrong. */
  notice: string;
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

/** The holds that one operation has taken on. The cache still keeps the files that a receipt names. */
type Leases = Set<string>;

const idle: UploadState = {
  uploading: false,
  current: undefined,
  progress: 0,
  status: "",
  error: "",
  notice: "",
  canStop: false,
};
const mostReceipts = 20;

export type UploadFlow = ReturnType<typeof createUploadFlow>;

/**
 * Puts files into a team's library: noted on the phone, registered, sent, confirmed, and only then
 * forgotten. What is cut off at any point can be checked or continued, and never makes a second file.
 */
export function createUploadFlow({ accountId, teamId }: TeamMember, source: UploadSource) {
  const store = createStore<UploadState>(() => idle);
  const receipts = uploadReceiptsOf(accountId, teamId);
  const known = createKnownUploads({ accountId, teamId }, receipts);
  let isOpen = false;
  let isStopped = false;
  let cancelTransfer = () => {};

  const show = (change: Partial<UploadState>) => {
    if (isOpen) store.setState(change);
  };
  const demandOpen = () => demand(isOpen, "已停止当前上传");

  /** One operation at a time; gives the id of the file that it brought into the library. */
  async function operate(words: Words, step: (leases: Leases) => Promise<number | undefined>) {
    if (store.getState().uploading) return undefined;
    store.setState({ ...idle, uploading: true });
    isStopped = false;
    const leases: Leases = new Set();
    try {
      return await step(leases);
    } catch (error) {
      const { current } = store.getState();
      const receipt = receipts.store
        .getState()
        .receipts.find(({ requestId }) => requestId === current?.requestId);
      if (!receipt) show({ error: errorText(error) });
      else if (await forgetCancelled(receipt)) show({ status: "", notice: "已停止上传。" });
      else show({ error: errorText(error) + words.kept, status: "上传未确认" });
      return undefined;
    } finally {
      const given = [...leases].map((id) => nativeCache().releaseIfUnbound(accountId, id));
      const isClear = (await Promise.allSettled(given)).every(
        ({ status }) => status === "fulfilled",
      );
      if (!isClear) show({ error: words.uncleared });
      store.setState({ uploading: false, current: undefined });
    }
  }

  /** Gives whether the upload was cancelled, and nothing of it is left to go on with. */
  async function forgetCancelled(receipt: UploadReceipt): Promise<boolean> {
    const isCancelled = isStopped || (!isOpen && source.endsWhenLeft);
    if (!isCancelled || isRecording(receipt)) return false;
    try {
      if ((await known.statusOf(receipt)) === "ready") return false;
      await receipts.remove(receipt.requestId);
      return true;
    } catch {
      return false;
    }
  }

  const upload = (folderId: number) =>
    operate(uploadWords, async (leases) => {
      const summary = await cloudContext(accountId, teamId);
      demand(summary.canUpload, "当前团队空间容量或成员权限不支持上传");
      demandOpen();
      const held = await source.take();
      if (!held) return undefined;
      leases.add(held.leaseId);
      demandOpen();
      const receipt = await createReceipt(held, folderId);
      const ready = await findInOtherEntry(receipt);
      if (ready) return handOver(ready, receipt);
      await makeRoom();
      await receipts.add(receipt, (others) => demandRoom(receipt, others, summary));
      store.setState({ current: receipt });
      demandOpen();
      await source.onReceiptSaved?.(receipt.requestId);
      demandOpen();
      show({ status: "正在登记上传…" });
      const file = await known.register(receipt);
      if (file.status !== "ready") {
        demand(file.status === "pending", "上传任务状态已变化，请核对回执");
        show({ status: "正在上传，请保持页面打开" });
        await transmit(receipt, file.id);
      }
      return finish(receipt, file.id, "上传完成");
    });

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

  /** Drops from a full list all that the service has received or given up. */
  async function makeRoom() {
    const stored = receipts.store.getState().receipts;
    if (stored.length < mostReceipts) return;
    for (const receipt of stored.filter((one) => !isRecording(one))) {
      const isWaiting = (await known.statusOf(receipt)) === "pending";
      if (!isWaiting) await receipts.remove(receipt.requestId);
    }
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

  /**
   * What a tool didn't take comes first at the next start. It must not do so for ever where it was deleted
   * since, or is something else than its name says.
   */
  async function handOverArrived(receipt: UploadReceipt, fileId: number) {
    const file = await cloudFileInfo(teamId, fileId, accountId).catch(unlessGone);
    try {
      demand(file, "此文件已从团队素材中删除，请重新选择");
      await handOver(file, receipt);
    } catch (error) {
      if (!file || !isFitting(file)) await receipts.remove(receipt.requestId);
      throw error;
    }
  }

  function isFitting(file: CloudFile): boolean {
    try {
      source.demandFitting(file);
      return true;
    } catch {
      return false;
    }
  }

  async function finish(receipt: UploadReceipt, fileId: number, status: string) {
    if (source.accept) await handOverArrived(receipt, fileId);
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
    return operate(resumeWords, async (leases) => {
      store.setState({ current: receipt });
      if (receipt.cacheLeaseId) leases.add(receipt.cacheLeaseId);
      const summary = await cloudContext(accountId, teamId);
      demand(summary.canEdit, "当前成员权限不支持继续原上传");
      const file = await known.reopen(receipt);
      const registered = { ...receipt, fileId: file.id };
      if (file.status !== "ready") {
        demand(file.status === "pending", "原上传状态已变化，请先核对结果");
        const isCached = pickAgain || (await known.isCached(receipt));
        demand(isCached, "原文件缓存不可用，请选择原文件重试");
        const leaseId = pickAgain ? await retake(leases, registered) : receipt.cacheLeaseId;
        if (!leaseId) return undefined;
        const sent = await known.holdSameFile(registered, leaseId);
        show({ status: "正在继续原上传，请保持页面打开" });
        await transmit(sent, file.id);
      }
      return finish(registered, file.id, "已确认原上传完成");
    });
  };

  async function retake(leases: Leases, receipt: UploadReceipt) {
    const held = await pickDocument({ accountId, teamId });
    if (!held) return undefined;
    leases.add(held.leaseId);
    await demandSameItem(receipt, held.item);
    return held.leaseId;
  }

  /**
   * Asks whether an upload has arrived after all; sends no content. One that has not, and whose file is
   * gone from the phone, is forgotten once the service has given it up.
   */
  const reconcile = (receipt: UploadReceipt) =>
    operate(checkWords, async (leases) => {
      store.setState({ current: receipt });
      if (receipt.cacheLeaseId) leases.add(receipt.cacheLeaseId);
      await cloudContext(accountId, teamId);
      const isCached = await known.isCached(receipt);
      const isKnown = receipt.fileId !== undefined || isCached;
      const file = isKnown ? await known.read(receipt).catch(unlessGone) : undefined;
      const isLost = !file || (file.status === "failed" && !isCached);
      demand(isLost || file.status === "ready", "上传尚未确认");
      await receipts.remove(receipt.requestId);
      if (isLost) show({ notice: "此文件未上传成功，已移除记录。请重新选择文件上传。" });
      else show({ progress: 1, status: "已确认上传完成" });
      return isLost ? undefined : file.id;
    });

  /** Whether an upload can go on by itself. One that can't is forgotten. */
  async function canContinue(receipt: UploadReceipt): Promise<boolean> {
    if (await known.isCached(receipt)) return true;
    if ((await known.statusOf(receipt)) === "ready") return true;
    await receipts.remove(receipt.requestId);
    return false;
  }

  return {
    store,
    receipts: receipts.store,
    upload,
    resumeUpload,
    reconcile,
    canContinue,
    /** Cancels the upload whose content is being sent. */
    stop() {
      isStopped = true;
      cancelTransfer();
    },
    clearNotes: () => store.setState({ status: "", error: "", notice: "" }),
    async open() {
      isOpen = true;
      const notice = await receipts.read().catch(errorText);
      if (notice) show({ error: notice });
    },
    close() {
      isOpen = false;
      cancelTransfer();
    },
  };
}
