import { toolStores } from "@/paid/toolStores";
import { createRemakeFlow } from "../remake/remakeFlow";
import { noun, photoRepair, photoRepairRecords, readPhotoForm } from "./repairTask";
import { photoOperation } from "./repairTool";

interface RepairScope {
  accountId: string;
  teamId: number;
  profileId: number;
}

/** One photo, repaired or made sharper. */
export function createRepairFlow({ accountId, teamId, profileId }: RepairScope) {
  const { originalModelId, effectId } = photoOperation(profileId);
  const flow = createRemakeFlow(photoRepair(profileId), {
    accountId,
    teamId,
    firstForm: { profileId, modelId: "" },
    stores: toolStores({
      name: "photo-process",
      place: [accountId, teamId, profileId],
      noun,
      readForm: (form) => readPhotoForm(form, teamId, profileId),
      readReceipt: photoRepairRecords(teamId, profileId).readReceipt,
    }),
    choicesOf: () => ({ originalModelId, effectId }),
    words: { noPhoto: "请添加照片", noneFits: "当前没有支持原图、效果示例及自动画幅的模型" },
  });
  const { photo, store, models } = flow;

  /** One button does it all, so a model that is gone must not be in its way: the first that fits follows. */
  function getQuote() {
    const { form } = store.getState();
    const fitting = flow.modelsFor(models.getState().list, form);
    const isThere = fitting.some(({ id }) => id === form.modelId);
    return flow.getQuote(isThere ? {} : { modelId: "" });
  }

  return {
    ...flow,
    getQuote,
    /** The price follows by itself, so that one choice is all there is to do. */
    async replacePhoto() {
      if (await photo.choose()) photo.upload(getQuote);
    },
  };
}

export type RepairFlow = ReturnType<typeof createRepairFlow>;
