/*
 * Ties the stored draft and receipt of a poster to one account, one team and one page. What is
 * read from either store goes through the form or receipt reader first and must then agree with
 * the template of the page. `templatesPending` lists receipts under the same key that
 * `posterStores` writes to, so both build it with `receiptKey`.
 */
import { demand, sameJson } from "@/core/records";
import { formDrafts } from "@/core/storage/drafts";
import { operationReceipts, receiptsUnder } from "@/paid/operationReceipts";
import type { ToolStores } from "@/paid/toolStores";
import type { PosterScope } from "./posterFlow";
import { type PosterForm, posterOrigin, readPosterForm } from "./posterForm";
import { type PosterReceipt, readPosterReceipt } from "./posterTask";
import { posterProportionId, posterStyles, posterTool } from "./posterTool";

/** Each template has a draft and a receipt of its own. */
export function posterStores({
  accountId,
  teamId,
  initialTemplate,
}: PosterScope): ToolStores<PosterForm, PosterReceipt> {
  const place = `${accountId}:${teamId}`;
  // Without a template nothing is added. Template 96020 of team 7 gets a key ending in `:7:96020`,
  // the plain page one ending in `:7`, which lacks the last colon of the prefix that
  // `templatesPending` looks under.
  const ownReceipt = initialTemplate ? `:${initialTemplate.id}` : "";
  const ownForm = initialTemplate?.id ?? posterTool.profileId;

  function demandOfPage({ legacyTemplate }: PosterForm) {
    // A form that names no template passes on every page; one that does must match id, title and
    // kind.
    const isOfPage = !legacyTemplate || sameJson(legacyTemplate, initialTemplate);
    demand(isOfPage, "原海报草稿与当前模板不一致");
  }

  return {
    drafts: formDrafts(`tarvo.mobile.poster-image-form.v1:${place}:${ownForm}`, (draft) => {
      const form = readPosterForm(updated(draft), teamId);
      demandOfPage(form);
      return form;
    }),
    receipts: operationReceipts(
      receiptKey(accountId, teamId) + ownReceipt,
      posterTool.noun,
      (text) => {
        const receipt = readPosterReceipt(text, teamId);
        demandOfPage(receipt.form);
        return receipt;
      },
    ),
  };
}

/** The templates on whose pages a poster is pending, which may be one after an example. */
export const templatesPending = (accountId: string, teamId: number) =>
  receiptsUnder(`${receiptKey(accountId, teamId)}:`, (text, id) => {
    // Read only for its checks: an unreadable receipt throws here, before its template is looked
    // up.
    readPosterReceipt(text, teamId);
    return posterOrigin(Number(id));
  });

const receiptKey = (accountId: string, teamId: number) =>
  `tarvo.mobile.poster-image-receipt.v1:${accountId}:${teamId}`;

/** Older drafts have a template in the style of the tool's own posters. */
function updated(draft: unknown): unknown {
  const isOlder =
    typeof draft === "object" &&
    draft !== null &&
    "legacyTemplate" in draft &&
    "styleId" in draft &&
    draft.styleId === posterStyles.own.id;
  if (!isOlder) return draft;
  // This must happen before `readPosterForm`, which refuses a template together with style 1059.
  // Such a draft leaves here with style 1040 and proportion 1049, and its other fields as they
  // were.
  return { ...draft, styleId: posterStyles.template.id, proportionId: posterProportionId };
}
