import { demand, sameJson } from "@/core/records";
import type { CloudFile } from "@/library/cloudRecords";
import { createPaidTask } from "@/paid/paidTask";
import { createPhotoInput } from "@/paid/photoInput";
import { createFormPreview } from "@/paid/saved/formPreview";
import { savedHistoryWords, savedWords } from "@/paid/saved/savedWords";
import { createTaskHistory } from "@/paid/taskHistory";
import { isFinal, isMoving, readEvery } from "@/paid/taskStates";
import { toolStores } from "@/paid/toolStores";
import { type CutoutForm, cutoutOrders, defaultCutoutForm } from "./cutoutOrders";
import { cutoutService } from "./cutoutService";
import { acceptCutoutTask, readCutoutTask } from "./cutoutTask";
import { type CutoutMode, cutoutTool } from "./cutoutTool";

interface CutoutScope {
  accountId: string;
  teamId: number;
}

const { profileId, noun } = cutoutTool;
const unfinished = "原抠图尚未核对完成";
const deletedPhoto = "原照片已被删除，请重新添加图片";
const historyWords = { ...savedHistoryWords(noun), pending: "请先完成原抠图核对" };

/** One photo without its background: from the form to the clear picture and the history. */
export function createCutoutFlow({ accountId, teamId }: CutoutScope) {
  const service = cutoutService({ accountId, teamId });
  const readForm = (value: unknown) => cutoutOrders.readForm(value, teamId);
  const readTask = (record: unknown, requestId?: string) =>
    readCutoutTask(record, teamId, requestId);

  const task = createPaidTask({
    noun,
    words: {
      ...savedWords(noun),
      draftUnsaved: "原抠图草稿保存待核对",
      notAgreed: "请核对原照片、模式及本机处理费用",
      fileLate: "原照片上传已保留，请返回原抠图入口核对",
    },
    firstForm: defaultCutoutForm(),
    readForm,
    ...toolStores({
      name: "cutout",
      place: [accountId, teamId],
      noun: "原抠图",
      readForm,
      readReceipt: (stored) => cutoutOrders.readReceipt(stored, teamId),
    }),
    prepare(form: CutoutForm) {
      demand(form.file, "请先添加原照片");
      return form;
    },
    async quote(form, requestId) {
      const order = { profileId, requestId, fileId: form.file?.id, mode: form.mode };
      const { value } = await service.quote(order);
      return cutoutOrders.readQuote(value, teamId, requestId, form);
    },
    receipt: cutoutOrders.receiptOf,
    submit: service.submit,
    query: service.query,
    readTask,
    acceptTask: acceptCutoutTask,
    nextRead: readEvery(1500, isMoving),
    /** The service closes it, also where it never came. */
    async release(receipt, known) {
      const { value } = await service.finish(receipt);
      const closed = readTask(value, receipt.requestId);
      demand(isFinal(closed), unfinished);
      acceptCutoutTask(known, closed, receipt);
    },
  });

  const history = createTaskHistory(task, {
    service,
    owner: { teamId, profileId },
    readTask,
    acceptRow(known, fresh) {
      demand(sameJson(known.source, fresh.source), historyWords.changed);
      return fresh;
    },
    words: historyWords,
  });

  const { follow, leave, ...preview } = createFormPreview(task, {
    accountId,
    teamId,
    fileOf: ({ file }) => file,
    unreadable: "原抠图照片暂不可读取",
    deleted: deletedPhoto,
  });

  /** Another photo is most likely of a person again. */
  const selectFile = (file: CloudFile, isWanted?: () => boolean) =>
    task.adopt({ ...defaultCutoutForm(), file }, isWanted);
  const photo = createPhotoInput(task, selectFile);

  return {
    ...task,
    ...history,
    ...preview,
    deletedPhoto,
    accountId,
    teamId,
    photo: {
      ...photo,
      leave() {
        photo.leave();
        task.steps.setError(new Error("本次选择已取消，原上传回执仍可核对"));
      },
    },
    selectFile,
    resume: task.retrySubmit,
    editMode: (mode: CutoutMode) => void task.edit({ mode }),
    async addPhoto() {
      if (await photo.choose()) photo.upload();
    },
    open() {
      follow();
      return task.open();
    },
    close() {
      leave();
      task.close();
    },
  };
}

export type CutoutFlow = ReturnType<typeof createCutoutFlow>;
