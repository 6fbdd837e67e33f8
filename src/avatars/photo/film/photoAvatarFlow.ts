import { filmService } from "@/avatars/filmService";
import { createFormPreview } from "@/avatars/formPreview";
import { demand, sameJson } from "@/core/records";
import type { CloudFile } from "@/library/cloudRecords";
import { createPaidTask } from "@/paid/paidTask";
import { createTaskHistory } from "@/paid/taskHistory";
import { readEvery } from "@/paid/taskStates";
import { toolStores } from "@/paid/toolStores";
import { isMoving, isOver } from "@/sounds/synthesis/synthesisTask";
import { takeScript } from "@/sounds/writing/takeScript";
import { avatarDraftScope } from "@/templates/avatarTemplates";
import type { SpokenScript } from "../speech/speechTaker";
import {
  defaultPhotoAvatarForm,
  type PhotoAvatarForm,
  readPhotoAvatarForm,
} from "./photoAvatarForm";
import { readPhotoAvatarQuote, readPhotoAvatarReceipt } from "./photoAvatarQuote";
import { isSpeechOf } from "./photoAvatarSource";
import { acceptPhotoAvatarTask, readPhotoAvatarTask } from "./photoAvatarTask";
import { profileId } from "./photoAvatarTool";
import { createTeamCharacters } from "./teamCharacters";

export interface PhotoAvatarScope {
  accountId: string;
  teamId: number;
  /** The template in whose style the character is made. */
  template?: { id: number };
}

const noun = "照片数字人";
const pending = "请先核对原数字人任务";
const notAgreed = "请核对并同意当前角色、完整音频与全部算力报价";
const words = {
  failed: "原数字人结果待核对",
  draftUnsaved: "数字人草稿保存待核对",
  notReady: pending,
  pending,
  notAgreed,
  expired: notAgreed,
  noReceipt: "原数字人回执尚未读取",
  fileRefused: pending,
  fileLate: "原声音上传已保留，请返回原页面核对",
  unfinished: "请先核对并保存原数字人结果",
};

/** A face on a photo says what is on a sound: from both to the finished film. */
export function createPhotoAvatarFlow({ accountId, teamId, template }: PhotoAvatarScope) {
  const service = filmService({ accountId, teamId, path: "mobile/photo-avatar", noun });
  const readForm = (form: unknown) => readPhotoAvatarForm(form, teamId);
  const readTask = (record: unknown, requestId?: string) =>
    readPhotoAvatarTask(record, teamId, requestId);
  const task = createPaidTask({
    noun,
    words,
    firstForm: defaultPhotoAvatarForm(),
    readForm,
    ...toolStores({
      name: "photo-avatar",
      place: [avatarDraftScope(accountId, teamId, template)],
      noun,
      readForm,
      readReceipt: (stored) => readPhotoAvatarReceipt(stored, teamId),
    }),
    prepare(form) {
      const { mode, characterId, characterFile, textAudioRequestId, audio } = form;
      demand(characterId ?? characterFile, "请先添加数字人照片");
      const isSpoken = mode === "audio" || textAudioRequestId;
      demand(isSpoken, "请先核对当前文案、音色和语速的完整配音");
      demand(audio, "请先添加音频");
      return form;
    },
    async quote(form, requestId) {
      const { value } = await service.quote({ profileId, requestId, ...orderOf(form) });
      return readPhotoAvatarQuote(value, teamId, requestId, form);
    },
    receipt({ requestId, quoteToken, source, model, totals, segmentsTotal }, form) {
      const binding = { source, model, totals, segmentsTotal };
      return { teamId, requestId, quoteToken, form, binding };
    },
    submit: service.submit,
    query: service.query,
    readTask,
    acceptTask: acceptPhotoAvatarTask,
    nextRead: readEvery(3000, isMoving),
    async release(receipt, known) {
      demand(known && isOver(known) && !known.inFlight, words.unfinished);
      const { value } = await service.finish(receipt);
      const closed = readTask(value, receipt.requestId);
      const isSame = isOver(closed) && sameJson(closed.source, known.source);
      demand(isSame, "原数字人回执未核对完成");
    },
  });
  const history = createTaskHistory(task, {
    service,
    owner: { teamId, profileId },
    readTask,
    acceptRow(known, fresh) {
      demand(sameJson(known.source, fresh.source), "原数字人记录输入已变化");
      return fresh;
    },
    words: {
      otherPage: "原数字人记录范围不同",
      repeated: "数字人记录有重复编号",
      pending: "请先完成原数字人结果核对",
      notHidden: "数字人记录移除结果待核对",
    },
  });
  const characters = createTeamCharacters({ accountId, teamId, service });
  /** Where the photo in the form can be seen. */
  const { follow, ...shown } = createFormPreview(task, {
    accountId,
    teamId,
    fileOf: (form) => form.characterFile,
    unreadable: "原角色照片暂不可读取",
  });

  /** The sound stays with another script, but it is no longer the speech of it. */
  function withSpeech(change: Partial<PhotoAvatarForm>): Partial<PhotoAvatarForm> {
    const { form } = task.store.getState();
    const isOther = speechFields.some((field) => field in change && change[field] !== form[field]);
    return isOther ? { ...change, textAudioRequestId: undefined } : change;
  }

  /** Fails with the reason where the form has moved on since the speech was ordered. */
  async function selectTextAudio(
    audio: CloudFile,
    textAudioRequestId: string,
    spoken: SpokenScript,
  ) {
    demand(!task.isLocked(), pending);
    const { form } = task.store.getState();
    const { rate = 1, pitch = 0 } = spoken;
    const isSame = form.mode === "text" && isSpeechOf({ ...spoken, rate, pitch }, form);
    demand(isSame, "原文案、音色、语速或语调已变化，请保留原配音核对");
    await task.adopt({ audio, textAudioRequestId });
  }

  /** Makes a photo of the team's library a character, and takes it into the form. */
  async function saveCharacter(photo: CloudFile): Promise<boolean> {
    try {
      demand(!task.isLocked(), pending);
      const characterFile = await task.steps.hold(() => characters.save(photo));
      await task.adopt({ characterFile, characterId: undefined });
    } catch (error) {
      task.steps.setError(error);
      return false;
    }
    characters.refresh();
    return true;
  }

  let stopPreview = () => {};

  return {
    ...task,
    ...history,
    ...shown,
    accountId,
    teamId,
    edit: (change: Partial<PhotoAvatarForm>) => task.edit(withSpeech(change)),
    selectAudio: (audio: CloudFile) => task.adopt({ audio, textAudioRequestId: undefined }),
    selectTextAudio,
    /** Takes a text that was made from what the form held then. False where that was changed since. */
    applyWriting: (text: string, madeFrom: string) =>
      takeScript({ ...task, adopt: (change) => task.adopt(withSpeech(change)) }, text, madeFrom),
    /** The team's own characters, and how reading them goes. */
    characters: characters.store,
    characterSteps: characters.steps,
    refreshCharacters: characters.refresh,
    loadMoreCharacters: characters.more,
    async refreshCharacterPreview(fileId: number) {
      const url = await characters.renewAddress(fileId);
      if (shown.preview.getState().fileId === fileId) shown.preview.setState({ url });
    },
    saveCharacter,
    resume: task.retrySubmit,
    /** Closes a request that the service never received. */
    cancel: task.ask(service.cancel),
    open() {
      stopPreview();
      stopPreview = follow();
      return task.open();
    },
    close() {
      stopPreview();
      task.close();
    },
  };
}

export type PhotoAvatarFlow = ReturnType<typeof createPhotoAvatarFlow>;

/** A speech of other words, or by another voice, is another one. */
const speechFields = ["text", "speakerId", "teamVoiceId", "rate", "pitch"] as const;

/** The form as the service reads it. */
function orderOf({ mode, characterId, characterFile, audio, ...script }: PhotoAvatarForm) {
  const { textAudioRequestId: requestId, text, teamVoiceId, speakerId, rate, pitch } = script;
  const voice = teamVoiceId ? { kind: "team-voice", teamVoiceId } : { speakerId };
  return {
    mode,
    ...(mode === "text" && { textSource: { requestId, text, ...voice, rate, pitch } }),
    character: characterFile
      ? { kind: "file", fileId: characterFile.id }
      : { kind: "builtin", id: characterId },
    audioId: audio?.id,
  };
}
