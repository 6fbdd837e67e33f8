/*
 * Builds the portrait tool's flow by giving the shared remake flow its first form, stores and
 * refusal messages, then adds two methods that need portrait templates. Choosing a template goes
 * through the flow's edit, so the flow can refuse it; the pending templates are read from stored
 * receipts. Template id 0 stands for the plain page.
 */
import { createRemakeFlow } from "../remake/remakeFlow";
import { findPortrait, type PortraitTemplate } from "./portrait";
import { pendingPortraits, portraitStores } from "./portraitStores";
import { portraitRemake } from "./portraitTask";
import { portraitOperation, portraitTool } from "./portraitTool";

interface PortraitScope {
  accountId: string;
  teamId: number;
  /** The template with which the tool was opened. */
  initialTemplateId?: number;
}

export function createPortraitFlow({ accountId, teamId, initialTemplateId = 0 }: PortraitScope) {
  const { profileId } = portraitTool;
  const flow = createRemakeFlow(portraitRemake, {
    accountId,
    teamId,
    firstForm: { profileId, modelId: "", templateId: initialTemplateId },
    stores: portraitStores(accountId, teamId, initialTemplateId),
    choicesOf: ({ templateId }) => ({ originalModelId: templateId }),
    words: {
      noPhoto: "请先添加写真照片",
      noneFits: "当前没有可接收这张照片及效果示例的写真模型，请更换照片或稍后再试",
    },
    waitsWhenClosed: true,
  });
  return {
    ...flow,
    /** A photo was chosen for one style, so another style begins without it. */
    selectTemplate(templateId: number): boolean {
      // An id that is no style, 0 among them, fails here with an error, before the form or the
      // photo is touched.
      const { originalModelId } = portraitOperation(templateId);
      // A refused edit leaves the photo alone too, so the form and its photo stay in step.
      const isTaken = flow.edit({ templateId: originalModelId, source: undefined });
      if (isTaken) flow.photo.drop();
      return isTaken;
    },
    /** The templates on whose pages a portrait is pending. */
    async templateOrders(): Promise<PortraitTemplate[]> {
      if (initialTemplateId) return [];
      const pending = await pendingPortraits(accountId, teamId);
      // A form whose template findPortrait does not know adds nothing, as the empty list is
      // flattened away.
      return pending.flatMap(({ form }) => findPortrait(form.templateId) ?? []);
    },
  };
}

export type PortraitFlow = ReturnType<typeof createPortraitFlow>;
