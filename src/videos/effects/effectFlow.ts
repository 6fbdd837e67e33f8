import { demand } from "@/core/records";
import { formDrafts } from "@/core/storage/drafts";
import type { CloudFile } from "@/library/cloudRecords";
import { operationReceipts } from "@/paid/operationReceipts";
import { createPaidTask } from "@/paid/paidTask";
import { createPhotoInput } from "@/paid/photoInput";
import { createTaskHistory } from "@/paid/taskHistory";
import { taskService } from "@/paid/taskService";
import { isFinal, isMoving, isSaved, readEvery } from "@/paid/taskStates";
import type { OrlimTemplate } from "@/templates/orlimTemplateCatalog";
import { nativeEffectForm } from "./effectForm";
import { effectRecordTool } from "./effectRecords";
import { type EffectProfile, effectTool } from "./effectTools";
import { createSampleRoad } from "./sampleRoad";

export interface EffectScope {
  accountId: string;
  teamId: number;
  profileId: EffectProfile;
  /** The work in whose style the film is to be made. */
  initialTemplate?: OrlimTemplate;
}

const words = {
  failed: "原特效结果待核对",
  draftUnsaved: "原特效草稿尚未保存",
  notReady: "请先核对原特效任务",
  pending: "请先核对原特效任务",
  notAgreed: "请核对并同意本次特效报价",
  noReceipt: "原特效回执尚未读取",
  receiptChanged: "原特效回执已变化，请重新进入核对",
  fileRefused: "请先核对当前特效操作",
  fileLate: "原页面或模版已变化，已上传照片保留在素材中",
};

/** One photo that goes through what a film shows: from the choice to the library, beside those before. */
export function createEffectFlow({ accountId, teamId, profileId, initialTemplate }: EffectScope) {
  const { title } = effectTool(profileId);
  const owner = `${accountId}:${teamId}:${profileId}`;
  const place = initialTemplate ? `${owner}:template-${initialTemplate.id}` : owner;
  const { cancel, archive, acceptRow, ...road } = createSampleRoad(
    { accountId, teamId },
    effectRecordTool(profileId),
    ({ effectId, photo }) => ({ effectId, sourceId: photo?.id }),
  );

  const task = createPaidTask({
    ...road,
    noun: "特效",
    words,
    firstForm: nativeEffectForm(profileId, initialTemplate),
    drafts: formDrafts(`tarvo.mobile.effect-video-form.v1:${place}`, road.readForm),
    receipts: operationReceipts(
      `tarvo.mobile.effect-video-receipt.v1:${owner}`,
      title,
      road.readReceipt,
    ),
    nextRead: readEvery(3000, isMoving),
    release: (_, known) =>
      demand(known && isFinal(known) && isSaved(known), "请先核对并保存原特效结果"),
  });
  const service = taskService({
    accountId,
    teamId,
    path: "mobile/video",
    noun: "特效",
    listed: "tasks",
    deadline: 30_000,
  });

  const photo = createPhotoInput(task, (file: CloudFile, isWanted) =>
    task.adopt({ photo: file }, isWanted),
  );

  return {
    ...task,
    ...createTaskHistory(task, { service, owner: { teamId, profileId }, ...road, acceptRow }),
    accountId,
    teamId,
    profileId,
    photo,
    async choosePhoto() {
      if (await photo.choose()) photo.upload();
    },
    /** A photo that is still on its way goes up first. */
    generate() {
      if (photo.store.getState().picked) return photo.upload(task.getQuote);
      return task.getQuote();
    },
    selectEffect: (effectId: number) => task.edit({ effectId }),
    cancel: task.ask(cancel),
    retryArchive: task.ask(() => archive(task.store.getState().task)),
  };
}

export type EffectFlow = ReturnType<typeof createEffectFlow>;
