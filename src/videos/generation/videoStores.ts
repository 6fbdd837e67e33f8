import { formDrafts, videoFormDraftKey } from "@/core/storage/drafts";
import type { VideoEntry } from "@/films/videoEntry";
import { videoFormReceiptScope } from "@/films/videoReceiptScope";
import type { Receipts } from "@/paid/operationReceipts";
import type { TemplateSeed } from "@/templates/orlimTemplateCatalog";
import { readVideoForm, type VideoForm } from "../videoForm";
import { type VideoReceipt, videoReceipts } from "../videoReceipts";

export interface VideoScope {
  accountId: string;
  teamId: number;
  /** The tool; the page for films of every kind has none. */
  profileId?: VideoEntry;
  /** The template in whose style the film is to be made. */
  initialTemplate?: TemplateSeed;
}

/**
 * Where a page keeps its draft and its receipt. Both lie with the template of their form, which an
 * example may have replaced, so the page of a template finds only what was begun with it.
 */
export function videoStores({ accountId, teamId, profileId, initialTemplate }: VideoScope) {
  const draftOf = (template?: { id: number }) =>
    formDrafts(videoFormDraftKey(accountId, teamId, profileId, template), (form) =>
      readVideoForm(form, teamId),
    );
  const placeOf = (template?: { id: number }) =>
    videoFormReceiptScope(accountId, teamId, profileId, template?.id);
  const scopeOf = ({ form }: VideoReceipt) => placeOf(form?.template);

  const receipts: Receipts<VideoReceipt> = {
    read: () => videoReceipts.read(placeOf(initialTemplate)),
    create: (receipt) => videoReceipts.create(scopeOf(receipt), receipt),
    remember: (receipt, id) => videoReceipts.remember(scopeOf(receipt), receipt, id),
    clear: (receipt) => videoReceipts.clear(scopeOf(receipt), receipt.requestId),
  };
  return {
    drafts: {
      read: () => draftOf(initialTemplate).read(),
      save: (form: VideoForm) => draftOf(form.template).save(form),
    },
    receipts,
    scopeOf,
    entryScope: placeOf(initialTemplate),
  };
}
