import { createSteps } from "@/core/flow/steps";
import { nativeFileFingerprint } from "@/core/media/nativeCache";
import { demand } from "@/core/records";
import { cloudContext } from "../cloudCalls";
import { createDirectSource, type DirectInputs, demandWithinLimit } from "./directUploadSource";
import { createUploadFlow } from "./uploadFlow";
import { isSameEntry, itemMedia, type UploadItem } from "./uploadMatching";
import type { UploadReceipt } from "./uploadReceipt";

/** Brings one file from the phone into the team's library, for a tool that then works with it. */
export function createDirectUpload(inputs: DirectInputs) {
  const { accountId, teamId, entry, given, requestId } = inputs;
  let isOpen = false;
  const source = createDirectSource({
    ...inputs,
    onPickerCancelled: () => {
      if (isOpen) inputs.onPickerCancelled?.();
    },
  });
  const uploads = createUploadFlow(inputs, source);
  const steps = createSteps("连接失败，请重试");
  let rootId: number | undefined;

  /** Continues what this entry of the tool has begun, or begins anew. */
  async function startDirect() {
    const { isReady, receipts } = uploads.receipts.getState();
    demand(isReady, "原上传回执尚未核对，请返回后重试。");
    rootId ??= (await cloudContext(accountId, teamId)).root.id;
    const isOwn = (receipt: UploadReceipt) =>
      isSameEntry(receipt, source.mark) && receipt.requestId === (requestId ?? receipt.requestId);
    const receipt = await findToContinue(receipts.filter(isOwn), rootId);
    if (!isOpen) return;
    if (requestId && !receipt && !given) {
      inputs.onReceiptGone?.();
      throw new Error("未找到这张图片的原上传回执，请返回后重新选图");
    }
    if (receipt && !requestId) await inputs.onReceiptSaved?.(receipt.requestId);
    if (!isOpen) return;
    const fileId = await (receipt ? uploads.resumeUpload(receipt) : uploads.upload(rootId));
    if (fileId !== undefined && isOpen) inputs.onComplete?.();
  }

  /** The oldest that can go on; where the tool gives a file and names no upload, that of this file. */
  async function findToContinue(own: UploadReceipt[], folderId: number) {
    const wanted = given && !requestId ? await uploadsOf(given, own, folderId) : own;
    for (const receipt of wanted) if (await uploads.canContinue(receipt)) return receipt;
  }

  async function uploadsOf(item: UploadItem, own: UploadReceipt[], folderId: number) {
    const media = itemMedia(item);
    const { name, size } = media;
    demandWithinLimit(entry, media);
    const isAlike = (receipt: UploadReceipt) =>
      receipt.name === name && receipt.size === size && receipt.parentId === folderId;
    const alike = own.filter(isAlike);
    if (alike.length === 0) return [];
    const fingerprint = await nativeFileFingerprint(item.uri);
    demand(fingerprint.size === size, "所选文件大小已变化，请重新选择");
    return alike.filter(({ sourceMd5 }) => sourceMd5 === fingerprint.md5);
  }

  return {
    steps,
    uploads,
    open() {
      isOpen = true;
      const opening = uploads.open();
      return steps.run(async () => {
        await opening;
        await startDirect();
      });
    },
    retry() {
      uploads.clearNotes();
      return steps.run(startDirect);
    },
    close() {
      isOpen = false;
      uploads.close();
    },
  };
}
