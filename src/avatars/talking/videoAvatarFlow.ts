import { filmService } from "@/avatars/filmService";
import { createFormPreview } from "@/avatars/formPreview";
import { demand, sameJson } from "@/core/records";
import type { CloudFile } from "@/library/cloudRecords";
import { createPaidTask } from "@/paid/paidTask";
import { createTaskHistory } from "@/paid/taskHistory";
import { readEvery } from "@/paid/taskStates";
import { toolStores } from "@/paid/toolStores";
import { isMoving, isOver } from "@/sounds/synthesis/synthesisTask";
import { avatarDraftScope } from "@/templates/avatarTemplates";
import { createPersonFilm } from "./personFilm";
import { profileId } from "./videoAvatarBinding";
import { defaultVideoAvatarForm, readVideoAvatarForm } from "./videoAvatarForm";
import { readVideoAvatarQuote, readVideoAvatarReceipt } from "./videoAvatarQuote";
import { acceptVideoAvatarTask, readVideoAvatarTask } from "./videoAvatarTask";

export interface VideoAvatarScope {
  accountId: string;
  teamId: number;
  /** The template in whose style the avatar speaks. */
  template?: { id: number; text: string };
}

const noun = "原口播视频";
const pending = "请先核对原口播任务";
const notAgreed = "请核对原人物视频、完整配音和本次全部算力";
const words = {
  failed: "原口播视频结果待核对",
  draftUnsaved: "原口播草稿保存待核对",
  notReady: pending,
  pending,
  notAgreed,
  expired: notAgreed,
  noReceipt: "原口播回执尚未读取",
  fileRefused: "请先核对原口播视频任务",
  fileLate: "原素材上传已保留，请返回原入口核对",
  unfinished: "原口播结果尚未核对完成",
};

/** A person on a film says what is on a sound: from the two files to the finished film. */
export function createVideoAvatarFlow({ accountId, teamId, template }: VideoAvatarScope) {
  const service = filmService({ accountId, teamId, path: "mobile/video-avatar", noun });
  const readForm = (form: unknown) => readVideoAvatarForm(form, teamId);
  const readTask = (record: unknown, requestId?: string) =>
    readVideoAvatarTask(record, teamId, requestId);
  const task = createPaidTask({
    noun,
    words,
    firstForm: defaultVideoAvatarForm(),
    readForm,
    ...toolStores({
      name: "video-avatar",
      place: [avatarDraftScope(accountId, teamId, template)],
      noun,
      readForm,
      readReceipt: (stored) => readVideoAvatarReceipt(stored, teamId),
    }),
    prepare(form) {
      demand(form.video, "请先添加原人物视频");
      demand(form.audio, "请先添加完整配音");
      return form;
    },
    async quote(form, requestId) {
      const { mode, video, audio } = form;
      const files = { videoId: video?.id, audioId: audio?.id };
      const { value } = await service.quote({ profileId, requestId, mode, ...files });
      return readVideoAvatarQuote(value, teamId, requestId, form);
    },
    receipt({ requestId, quoteToken, source, model, mode, points, bucket }, form) {
      const binding = { source, model, mode, points, bucket };
      return { teamId, requestId, quoteToken, form, binding };
    },
    submit: service.submit,
    query: service.query,
    readTask,
    acceptTask: acceptVideoAvatarTask,
    nextRead: readEvery(3000, isMoving),
    /** The service closes the request, also one that it never received. */
    async release(receipt, known) {
      const { value } = await service.finish(receipt);
      const closed = readTask(value, receipt.requestId);
      demand(isOver(closed), words.unfinished);
      acceptVideoAvatarTask(known, closed, receipt);
    },
  });
  const history = createTaskHistory(task, {
    service,
    owner: { teamId, profileId },
    readTask,
    acceptRow(known, fresh) {
      demand(sameJson(known.source, fresh.source), "原口播记录输入已变化");
      return fresh;
    },
    words: {
      otherPage: "原口播记录范围不同",
      repeated: "口播记录编号重复",
      pending: "请先完成原口播结果核对",
      notHidden: "原口播记录移除待核对",
    },
  });
  const selectVideo = (video: CloudFile) => task.adopt({ video });
  const film = createPersonFilm({ ...task, accountId }, selectVideo);
  /** Where the person's film can be played. */
  const { follow, ...shown } = createFormPreview(task, {
    accountId,
    teamId,
    fileOf: (form) => form.video,
    unreadable: "原人物视频暂不可读取",
  });
  let stopPreview = () => {};

  return {
    ...task,
    ...history,
    ...shown,
    accountId,
    teamId,
    film,
    editMode: (mode: 0 | 1 | 2) => void task.edit({ mode }),
    selectVideo,
    selectAudio: (audio: CloudFile) => task.adopt({ audio }),
    resume: task.retrySubmit,
    finish: history.next,
    open() {
      stopPreview();
      stopPreview = follow();
      return task.open();
    },
    close() {
      stopPreview();
      film.close();
      task.close();
    },
  };
}

export type VideoAvatarFlow = ReturnType<typeof createVideoAvatarFlow>;
