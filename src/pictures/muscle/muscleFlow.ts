import { demand } from "@/core/records";
import { formDrafts } from "@/core/storage/drafts";
import type { CloudFile } from "@/library/cloudRecords";
import { operationReceipts } from "@/paid/operationReceipts";
import { createRemakeFlow } from "../remake/remakeFlow";
import { muscleCatalog } from "./muscleCatalog";
import { type MuscleForm, muscleRecords, muscleTool, readMuscleForm } from "./muscleReaders";

interface MuscleScope {
  accountId: string;
  teamId: number;
}

export function createMuscleFlow({ accountId, teamId }: MuscleScope) {
  const { profileId } = muscleCatalog;
  const scope = `${accountId}:${teamId}:${profileId}`;
  const firstForm: MuscleForm = { profileId, sex: 1, strengthId: 1, modelId: "" };

  const flow = createRemakeFlow(muscleTool, {
    accountId,
    teamId,
    firstForm,
    drafts: formDrafts(`tarvo.mobile.muscle-form.v1:${scope}`, (form) =>
      readMuscleForm(form, teamId),
    ),
    receipts: operationReceipts(
      `tarvo.mobile.muscle-receipt.v1:${scope}`,
      "增肌",
      muscleRecords(teamId).readReceipt,
    ),
    choicesOf: ({ sex, strengthId }) => ({ sex, strengthId }),

    prepare(form, { taking }) {
      const has = (photo?: CloudFile) => taking(photo).some(({ id }) => id === form.modelId);
      demand(has(), "当前没有可用的增肌模型");
      demand(form.source && has(form.source), "当前模型无法接收原图、效果示例和自动画幅");
      return form;
    },
  });

  return {
    ...flow,
    accountId,
    /** A strength belongs to one sex, so another sex begins with its first. */
    chooseSex: (sex: MuscleForm["sex"]) => flow.edit({ sex, strengthId: 1 }),
    /** Refused while the chosen model is not to be had, so that the uploader keeps the photo. */
    async selectSource(source: CloudFile, isWanted?: () => boolean) {
      const { list } = flow.models.getState();
      const { modelId } = flow.store.getState().form;
      const isOffered = list.some(({ id }) => id === modelId);
      demand(isOffered, "当前没有支持原图、效果示例及自动画幅的模型");
      await flow.selectSource(source, isWanted);
    },
  };
}

export type MuscleFlow = ReturnType<typeof createMuscleFlow>;
