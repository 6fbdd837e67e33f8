import { demand } from "@/core/records";
import { type FormDrafts, formDrafts } from "@/core/storage/drafts";
import { operationReceipts, type Receipts } from "@/paid/operationReceipts";
import { portraitCatalog } from "./portraitCatalog";
import {
  type PortraitForm,
  type PortraitReceipt,
  portraitRecords,
  readPortraitForm,
} from "./portraitReaders";

interface Stores {
  drafts: FormDrafts<PortraitForm>;
  receipts: Receipts<PortraitReceipt>;
}

/**
 * Where the draft and the receipt lie. A tool opened from a template has its own place, but takes
 * up what was begun with the same template on the plain page.
 */
export function portraitStores(accountId: string, teamId: number, templateId: number): Stores {
  const { readReceipt } = portraitRecords(teamId);
  const scope = `${accountId}:${teamId}:${portraitCatalog.profileId}`;
  const at = (suffix: string): Stores => ({
    drafts: formDrafts(`tarvo.mobile.portrait-form.v1:${scope}${suffix}`, (form) =>
      readPortraitForm(form, teamId),
    ),
    receipts: operationReceipts(
      `tarvo.mobile.portrait-receipt.v1:${scope}${suffix}`,
      "写真",
      readReceipt,
    ),
  });
  const plain = at("");
  if (templateId === 0) return plain;
  const own = at(`:template-${templateId}`);
  /** The place of the receipt that is held. */
  let held = own.receipts;
  return {
    drafts: {
      save: own.drafts.save,
      async read() {
        const draft = await own.drafts.read();
        demand(!draft || draft.templateId === templateId, "原写真草稿与所选模板不一致");
        if (draft) return draft;
        const other = await plain.drafts.read();
        return other?.templateId === templateId ? other : undefined;
      },
    },
    receipts: {
      async read() {
        const receipt = await own.receipts.read();
        const isOwn = !receipt || receipt.form.templateId === templateId;
        demand(isOwn, "原写真记录与所选模板不一致");
        held = own.receipts;
        if (receipt) return receipt;
        const other = await plain.receipts.read();
        if (other?.form.templateId !== templateId) return undefined;
        held = plain.receipts;
        return other;
      },
      create(receipt) {
        held = own.receipts;
        return held.create(receipt);
      },
      remember: (receipt, taskId) => held.remember(receipt, taskId),
      clear: (receipt) => held.clear(receipt),
    },
  };
}
