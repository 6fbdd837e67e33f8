import { demand } from "@/core/records";
import { formDrafts } from "@/core/storage/drafts";
import { operationReceipts, type Receipts } from "@/paid/operationReceipts";
import type { OrlimTemplate } from "@/templates/orlimTemplateCatalog";
import type { VideoReceipt } from "../videoReceipts";
import { readNativeReferenceForm } from "./referenceForm";
import { legacyNativeTemplateId, readNativeReferenceReceipt } from "./referenceTask";

export interface ReferenceScope {
  accountId: string;
  teamId: number;
  /** The tool. */
  profileId: number;
  /** The template in whose style the film is to be made. */
  initialTemplate?: OrlimTemplate;
}

/** Where a page keeps its draft and its receipt: each template has a place of its own. */
export function referenceStores({ accountId, teamId, profileId, initialTemplate }: ReferenceScope) {
  const templateId = initialTemplate?.id;
  const owner = `${accountId}:${teamId}:${profileId}`;
  const template = templateId === undefined ? "" : `:template-${templateId}`;

  function demandOfPage({ template }: { template?: { id: number } } = {}) {
    const isOfPage = !template || template.id === templateId;
    demand(isOfPage, "原参考视频记录与所选同款不一致");
  }

  const receiptsAt = (place: string) =>
    operationReceipts(`tarvo.mobile.reference-video-receipt.v1:${place}`, "参考视频", (text) =>
      readNativeReferenceReceipt(text, teamId, profileId),
    );
  const own = receiptsAt(`${owner}${template || ":form"}`);
  /** Receipts once lay under the key of the tool, whatever the template. They serve until cleared. */
  const older = receiptsAt(owner);
  let used = own;

  async function read() {
    used = own;
    const receipt = await own.read();
    if (receipt) return receipt;
    const old = await older.read();
    if (!old || legacyNativeTemplateId(old) !== templateId) return undefined;
    used = older;
    return old;
  }

  const receipts: Receipts<VideoReceipt> = {
    async read() {
      const receipt = await read();
      demandOfPage(receipt?.form);
      return receipt;
    },
    create(receipt) {
      used = own;
      return own.create(receipt);
    },
    remember: (receipt, id) => used.remember(receipt, id),
    clear: (receipt) => used.clear(receipt),
  };

  return {
    receipts,
    drafts: formDrafts(`tarvo.mobile.reference-video-form.v1:${owner}${template}`, (value) => {
      const form = readNativeReferenceForm(value, teamId, profileId);
      demandOfPage(form);
      return form;
    }),
  };
}
