import { RequestError } from "@/core/net/accountClient";
import { demand } from "@/core/records";
import { whileOpen } from "@/paid/paidTask";
import { createRemakeFlow } from "../remake/remakeFlow";
import { portraitCatalog, portraitOperation } from "./portraitCatalog";
import { portraitTool } from "./portraitReaders";
import { portraitStores } from "./portraitStores";

interface PortraitScope {
  accountId: string;
  teamId: number;
  /** The template with which the tool was opened. */
  initialTemplateId?: number;
}

/** Refusals that another model may take back. */
const modelRefusals = [
  "当前模型无法容纳完整写真要求",
  "当前模型不支持本人照片",
  "参考素材格式或大小不符合所选模型",
  "所选模型不接受此图片格式",
  "参考素材数量超出所选模型限制",
];

const isModelRefusal = (error: unknown) =>
  error instanceof RequestError &&
  [400, 409].includes(error.status) &&
  modelRefusals.some((refusal) => error.message.includes(refusal));

export function createPortraitFlow({ accountId, teamId, initialTemplateId = 0 }: PortraitScope) {
  const { profileId } = portraitCatalog;
  const flow = createRemakeFlow(portraitTool, {
    accountId,
    teamId,
    firstForm: { profileId, modelId: "", templateId: initialTemplateId },
    ...portraitStores(accountId, teamId, initialTemplateId),
    submitting: whileOpen,
    choicesOf: ({ templateId }) => ({ originalModelId: templateId }),

    async prepare(form, { taking, load }) {
      demand(form.source, "请先添加写真照片");
      const takes = (id: string) => taking(form.source).some((model) => model.id === id);
      if (!takes(form.modelId)) await load();
      const [first] = taking(form.source);
      demand(first, "当前没有可接收这张照片及效果示例的写真模型，请更换照片或稍后再试");
      const modelId = form.modelId || first.id;
      if (takes(modelId)) return { ...form, modelId };
      flow.showModels();
    },

    onRefusal(error, models) {
      if (models.length > 1 && isModelRefusal(error)) flow.showModels();
    },
  });

  return {
    ...flow,
    accountId,
    /** A photo was chosen for one style, so another style begins without it. */
    selectTemplate: (templateId: number) =>
      flow.edit({ templateId: portraitOperation(templateId).originalModelId, source: undefined }),
    /** Models are chosen for a price only, so a new one follows. */
    chooseModel: (modelId: string) => flow.chooseModel(modelId, true),
  };
}

export type PortraitFlow = ReturnType<typeof createPortraitFlow>;
