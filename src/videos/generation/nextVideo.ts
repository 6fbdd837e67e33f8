import { transientMediaRequest } from "@/core/net/mediaFailures";
import { demand } from "@/core/records";
import { acceptVideoTask, type VideoTask } from "@/films/videoTask";
import { cloudFileInfo } from "@/library/cloudCalls";
import { isFinal, isOfReceipt } from "@/paid/taskStates";
import { orlimVideoProfile } from "../profiles/orlimVideoProfiles";
import {
  CHOOSE_ORLIM_MODEL,
  defaultVideoForm,
  UNBOUND_ORLIM_MODEL,
  type VideoForm,
} from "../videoForm";
import { type VideoReceipt, videoReceipts } from "../videoReceipts";
import { assertVideoInputMatchesForm } from "../videoWish";
import type { PictureInputs } from "./pictureInputs";
import type { RecordsStore } from "./records/recordsStore";
import { restoreFailedVideoInput } from "./records/restoreFailedVideoInput";
import { canRestoreVideoHistory, readHistoryPages } from "./records/videoHistory";
import { defaultOrlimVideoForm, orlimTemplateForm, orlimVideoLayoutForm } from "./rules/orlimForms";
import type { VideoOrder } from "./videoOrder";

const modelGone = "生成失败：模型不存在或暂未开放";
const notFound = "创作记录尚未读到这笔视频，已保留当前回执，请稍后核对。";
/** A film that was ordered lately stands on one of the first. */
const mostPages = 50;

/** The ways from a film that was ordered to the form of the next one. */
export function createNextVideo(
  order: VideoOrder,
  records: RecordsStore,
  { dropPhotos }: PictureInputs,
) {
  const { accountId, teamId, profileId, initialTemplate } = order;
  const { stores, catalogue, calls, steps, store } = order;
  const picksModel = orlimVideoProfile(profileId)?.unfitModel === "replaced";

  /** The form of a film that was not made. */
  async function restore(task: VideoTask, receipt?: VideoReceipt): Promise<VideoForm | undefined> {
    const { status, notSubmitted, requestId, input } = task;
    if (status !== "failed" && !(status === "cancelled" && notSubmitted)) return undefined;
    if (receipt?.form) return receipt.form;
    if (status !== "failed" || !input || !profileId) return undefined;
    if (receipt) acceptVideoTask(undefined, task, receipt);
    const { value } = await calls.read(`mobile/video/requests/${requestId}?teamId=${teamId}`);
    return restoreFailedVideoInput(task, profileId, value, (fileId) =>
      cloudFileInfo(teamId, fileId, accountId),
    );
  }

  /** After a film that was made. */
  async function startAfresh(): Promise<VideoForm> {
    const { form } = store.getState();
    const [model] = catalogue.modelsFor(form);
    if (!model) return form;
    if (!profileId) return form.frames ? defaultVideoForm(model) : form;
    if (!initialTemplate || form.template?.id !== initialTemplate.id)
      return defaultOrlimVideoForm(profileId, model);
    const draft = await stores.drafts.read();
    return orlimTemplateForm(profileId, initialTemplate, model, draft.form);
  }

  /** Refuses a film whose end is not known, or that is not the one that this page waits for. */
  function demandDone(shown?: VideoTask): VideoTask {
    const { receipt, task, quote } = store.getState();
    const { origins } = records.getState();
    const done = shown ?? task;
    const isOurs = receipt
      ? done && isOfReceipt(done, receipt)
      : shown && !quote && canRestoreVideoHistory(shown, profileId, initialTemplate?.id, origins);
    demand(done && isFinal(done) && isOurs, "请保留原提交，先核对生成结果");
    return done;
  }

  /** Its model is out of reach, so another one is to be chosen. */
  const withoutModel = (form: VideoForm): VideoForm => ({
    ...form,
    modelId: picksModel ? UNBOUND_ORLIM_MODEL : CHOOSE_ORLIM_MODEL,
    lastUnavailableModel: form.modelId,
  });

  /** Makes way for the next film; one that was not made comes back as a form. */
  async function nextVideo(shown?: VideoTask) {
    let notice = "";
    await steps.run(async () => {
      const { receipt } = store.getState();
      const done = demandDone(shown);
      const old = await restore(done, receipt).catch((error: unknown) => {
        // A picture that is gone must not keep the page closed for good.
        if (receipt && !transientMediaRequest(error)) return undefined;
        throw error;
      });
      if (old && receipt?.binding) assertVideoInputMatchesForm(receipt.binding, old);
      const isModelGone = old && profileId && done.message === modelGone;
      const form = isModelGone ? withoutModel(old) : (old ?? (await startAfresh()));
      // Whoever has gone on to another record wants this one no more.
      if (shown && records.getState().opened?.requestId !== shown.requestId) return;
      await stores.drafts.save(form);
      if (receipt) await stores.receipts.clear(receipt);
      dropPhotos();
      store.setState({ form, receipt: undefined, task: undefined });
      records.setState({ isShown: false, opened: undefined });
      if (!isModelGone) return;
      catalogue.forget();
      notice = picksModel
        ? "上次使用的模型未开放，重新报价时会核对当前可用模型。"
        : `上次使用的模型未开放，请在「${catalogue.modelLabel}」中选择模型后重新报价。`;
    });
    if (notice) steps.setError(new Error(notice));
  }

  async function findRecord({ requestId, id, entryProfileId }: VideoReceipt): Promise<VideoTask> {
    const scoped = entryProfileId !== undefined;
    const origins = !scoped && id ? { [requestId]: id } : {};
    const isIt = (task: VideoTask) => task.requestId === requestId;
    const { items } = await readHistoryPages(
      calls.read,
      { teamId, entry: profileId, page: 1, scoped, origins },
      mostPages,
      (found) => found.some(isIt),
    );
    const task = items.find(isIt);
    demand(task, notFound);
    return task;
  }

  /** Leaves a film that is still being made to the records, so that another can be ordered. */
  const startAnotherVideo = () =>
    order.leave(async (receipt, known) => {
      const found = await findRecord(receipt);
      const task = acceptVideoTask(known, found, receipt);
      if (task.status !== "processing" && task.status !== "unconfirmed") {
        await order.accept(found);
        return undefined;
      }
      const isOfTemplate = receipt.form?.template?.id === initialTemplate?.id;
      const seed = isOfTemplate ? initialTemplate : undefined;
      const form = profileId
        ? catalogue.bind(orlimVideoLayoutForm(profileId, seed))
        : store.getState().form;
      await videoReceipts.leaveInHistory(stores.scopeOf(receipt), found, async () => {
        demand(order.isOpen(), "已离开当前页面，原回执已保留");
        await stores.drafts.save(form);
      });
      dropPhotos();
      return form;
    });

  return { nextVideo, startAnotherVideo };
}
