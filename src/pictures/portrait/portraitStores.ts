import { demand } from "@/core/records";
import { receiptsUnder } from "@/paid/operationReceipts";
import { type ToolStores, toolStores } from "@/paid/toolStores";
import { type PortraitForm, readPortraitForm } from "./portraitForm";
import { type PortraitReceipt, portraitRecords } from "./portraitTask";
import { portraitTool } from "./portraitTool";

type Stores = ToolStores<PortraitForm, PortraitReceipt>;

const { profileId, noun } = portraitTool;

/** The portraits that are pending on the pages of templates. */
export const pendingPortraits = (accountId: string, teamId: number) =>
  receiptsUnder(
    `tarvo.mobile.portrait-receipt.v1:${accountId}:${teamId}:${profileId}:template-`,
    portraitRecords(teamId).readReceipt,
  );

/**
 * Where the draft and the receipt lie. A tool opened from a template has its own place, but takes
 * up what was begun with the same template on the plain page.
 */
export function portraitStores(accountId: string, teamId: number, templateId: number): Stores {
  const { readReceipt } = portraitRecords(teamId);
  const readForm = (form: unknown) => readPortraitForm(form, teamId);
  const options = { name: "portrait", noun, readForm, readReceipt };
  const place = [accountId, teamId, profileId];
  const plain = toolStores({ ...options, place });
  if (templateId === 0) return plain;

  const isOfPage = (form?: PortraitForm) => form?.templateId === templateId;
  const own = toolStores({
    ...options,
    place: [...place, `template-${templateId}`],
    readForm(value) {
      const form = readForm(value);
      demand(isOfPage(form), "原写真草稿与所选模板不一致");
      return form;
    },
  });
  /** The place of the receipt that is held. */
  let held = own.receipts;
  return {
    drafts: {
      save: own.drafts.save,
      async read() {
        const draft = await own.drafts.read();
        if (draft.form) return draft;
        const other = await plain.drafts.read();
        return isOfPage(other.form) ? other : draft;
      },
    },
    receipts: {
      async read() {
        const receipt = await own.receipts.read();
        demand(!receipt || isOfPage(receipt.form), "原写真记录与所选模板不一致");
        held = own.receipts;
        if (receipt) return receipt;
        const other = await plain.receipts.read();
        if (!isOfPage(other?.form)) return undefined;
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
