import type { OrderedForm, VideoReceipt } from "@/films/videoReceipt";
import { videoReceiptScope } from "@/films/videoReceiptScope";
import { createVideoReceiptStorage } from "@/films/videoReceipts";
import type { CreationForm } from "./creationForm";
import type { CreationScope } from "./creationPlace";

export type CreationReceipt = VideoReceipt<CreationForm & OrderedForm>;

/** The form lives as long as its page, so no receipt holds one. */
const videoReceipts = createVideoReceiptStorage<CreationForm & OrderedForm>(() => {
  throw new Error("原视频提交回执无效，已暂停新提交");
});

/** Each tool and template has one pending film at most. */
export function creationReceipts({ accountId, teamId, toolId, templateId }: CreationScope) {
  const base = videoReceiptScope(accountId, teamId);
  const key = `${base.key}:lumo-${toolId}-${templateId ?? "new"}`;
  const scope = { ...base, key, legacyKey: `${key}:legacy` };
  return {
    read: () => videoReceipts.read(scope),
    create: (receipt: CreationReceipt) => videoReceipts.create(scope, receipt),
    remember: (receipt: CreationReceipt, id?: string) => videoReceipts.remember(scope, receipt, id),
    clear: ({ requestId }: CreationReceipt) => videoReceipts.clear(scope, requestId),
  };
}
