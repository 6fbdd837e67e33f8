import { demand, sameJson } from "@/core/records";
import { type FormDrafts, formDrafts } from "@/core/storage/drafts";
import { operationReceipts, type Receipts } from "@/paid/operationReceipts";
import { posterProportionId, posterStyles, posterTool } from "./posterCatalog";
import type { PosterScope } from "./posterFlow";
import { type PosterForm, readPosterForm } from "./posterForm";
import { type PosterReceipt, readPosterReceipt } from "./posterTask";

/** Each template has a draft and a receipt of its own. */
export function posterStores({ accountId, teamId, initialTemplate }: PosterScope): {
  drafts: FormDrafts<PosterForm>;
  receipts: Receipts<PosterReceipt>;
} {
  const place = `${accountId}:${teamId}`;
  const ownReceipt = initialTemplate ? `:${initialTemplate.id}` : "";
  const ownForm = initialTemplate?.id ?? posterTool.profileId;

  function demandOfPage({ legacyTemplate }: PosterForm) {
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
      `tarvo.mobile.poster-image-receipt.v1:${place}${ownReceipt}`,
      posterTool.noun,
      (text) => {
        const receipt = readPosterReceipt(text, teamId);
        demandOfPage(receipt.form);
        return receipt;
      },
    ),
  };
}

/** Older drafts have a template in the style of the tool's own posters. */
function updated(draft: unknown): unknown {
  const isOlder =
    typeof draft === "object" &&
    draft !== null &&
    "legacyTemplate" in draft &&
    "styleId" in draft &&
    draft.styleId === posterStyles.own.id;
  if (!isOlder) return draft;
  return { ...draft, styleId: posterStyles.template.id, proportionId: posterProportionId };
}
