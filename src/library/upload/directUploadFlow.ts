import { createSteps } from "@/core/flow/steps";
import { nativeFileFingerprint } from "@/core/media/nativeCache";
import { demand } from "@/core/records";
import { cloudContext } from "../cloudCalls";
import type { UploadReceipt } from "../cloudRecords";
import { createDirectSource, type DirectInputs, isWithinLimit } from "./directUploadSource";
import { createUploadFlow } from "./uploadFlow";
import { isSameEntry, itemMedia, type UploadItem } from "./uploadMatching";

/** Brings one file from the phone into the team's library, for a tool that then works with it. */
export function createDirectUpload(inputs: DirectInputs) {
  const { accountId, teamId, directUploadRequestId: requestId } = inputs;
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
    const own = receipts.filter((receipt) => isSameEntry(receipt, source.mark));
    const fileId = await (requestId ? continueNamed(own) : continueOrUpload(own, rootId));
    if (fileId !== undefined && isOpen) inputs.onDirectUploadComplete?.();
  }

  async function continueNamed(own: UploadReceipt[]) {
    const receipt = own.find((other) => other.requestId === requestId);
    demand(receipt, "未找到这张图片的原上传回执，请返回后重新选图");
    return uploads.resumeUpload(receipt);
  }

  async function continueOrUpload(own: UploadReceipt[], folderId: number) {
    const { handedOver } = source;
    const receipt = handedOver
      ? await findUploadOf(handedOver, own, folderId)
      : await firstToContinue(own);
    if (!isOpen) return undefined;
    if (!receipt) return uploads.upload(folderId);
    await inputs.onDirectReceiptSaved?.(receipt.requestId);
    return isOpen ? uploads.resumeUpload(receipt) : undefined;
  }

  async function findUploadOf(item: UploadItem, own: UploadReceipt[], folderId: number) {
    const media = itemMedia(item);
    const { name, size } = media;
    demand(isWithinLimit(source.kind, media), "请选择300MB以内的人物视频");
    const isAlike = (receipt: UploadReceipt) =>
      receipt.name === name && receipt.size === size && receipt.parentId === folderId;
    const alike = own.filter(isAlike);
    if (alike.length === 0) return undefined;
    const fingerprint = await nativeFileFingerprint(item.uri);
    demand(fingerprint.size === size, "所选文件大小已变化，请重新选择");
    return alike.find(({ sourceMd5 }) => sourceMd5 === fingerprint.md5);
  }

  /** The oldest whose file is still on the phone, so that a lost one doesn't bar the way. */
  async function firstToContinue(own: UploadReceipt[]) {
    for (const receipt of own) if (await uploads.hasCachedFile(receipt)) return receipt;
    return own[0];
  }

  return {
    kind: source.kind,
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
