import { demand, sameJson } from "@/core/records";
import { homeTools } from "@/home/tools";
import { cloudFileInfo } from "@/library/cloudCalls";
import type { CloudFile } from "@/library/cloudRecords";
import { unlessGone } from "@/library/upload/knownUploads";
import { createRecordedTask } from "@/paid/saved/recordedTask";
import { isFinal } from "@/paid/taskStates";
import { takeScript } from "@/sounds/writing/takeScript";
import { avatarDraftScope } from "@/templates/avatarTemplates";
import type { PhotoSpeechScope, SpokenScript } from "../speech/speechTaker";
import { defaultPhotoAvatarForm, type PhotoAvatarForm } from "./photoAvatarForm";
import { photoAvatarOrders } from "./photoAvatarQuote";
import { isSpeechOf } from "./photoAvatarSource";
import { acceptPhotoAvatarTask, readPhotoAvatarTask } from "./photoAvatarTask";
import { createTeamCharacters } from "./teamCharacters";

/** A face on a photo says what is on a sound: from both to the finished film. */
export function createPhotoAvatarFlow({ accountId, teamId, template }: PhotoSpeechScope) {
  const place = [avatarDraftScope(accountId, teamId, template)];
  const task = createRecordedTask(
    { accountId, teamId, place },
    {
      name: "photo-avatar",
      noun: "数字人",
      label: homeTools[346].title,
      words: {
        notAgreed: "请核对并同意当前角色、完整音频与全部算力报价",
        fileLate: "原声音上传已保留，请返回原页面核对",
      },
      historyWords: { repeated: "数字人记录有重复编号", notHidden: "数字人记录移除结果待核对" },
      firstForm: defaultPhotoAvatarForm(),
      orders: photoAvatarOrders,
      edited,
      check({ mode, characterId, characterFile, textAudioRequestId, audio }) {
        demand(characterId ?? characterFile, "请先添加数字人照片");
        const isSpoken = mode === "audio" || textAudioRequestId;
        demand(isSpoken, "请先核对当前文案、音色和语速的完整配音");
        demand(audio, "请先添加音频");
      },
      orderOf,
      readTask: readPhotoAvatarTask,
      acceptTask: acceptPhotoAvatarTask,
      async release(_, known, finish) {
        demand(known && isFinal(known) && !known.inFlight, "请先核对并保存原数字人结果");
        const closed = await finish();
        const isSame = isFinal(closed) && sameJson(closed.source, known.source);
        demand(isSame, "原数字人回执未核对完成");
      },
      shown: {
        fileOf: (form) => form.characterFile,
        unreadable: "原角色照片暂不可读取",
        deleted: "原角色照片已被删除，请更换角色",
      },
    },
  );
  const { service, preview } = task;
  const characters = createTeamCharacters({ accountId, teamId, service });

  /** Fails with the reason where the form has moved on since the speech was ordered. */
  async function selectTextAudio(
    audio: CloudFile,
    textAudioRequestId: string,
    spoken: SpokenScript,
  ) {
    demand(!task.isLocked(), task.words.pending);
    const { form } = task.store.getState();
    const { rate = 1, pitch = 0 } = spoken;
    const isSame = form.mode === "text" && isSpeechOf({ ...spoken, rate, pitch }, form);
    demand(isSame, "原文案、音色、语速或语调已变化，请保留原配音核对");
    await task.adopt({ audio, textAudioRequestId });
  }

  /** Only the library can say so. Who doesn't hear from it can still ask for the price again. */
  const isDeleted = ({ id }: CloudFile) =>
    cloudFileInfo(teamId, id, accountId)
      .catch(unlessGone)
      .then(
        (file) => file?.status !== "ready",
        () => false,
      );

  /** A speech that was deleted makes way for another one, though the script is the same. */
  async function getQuote(): Promise<boolean> {
    if (await task.getQuote()) return true;
    const { mode, textAudioRequestId, audio } = task.store.getState().form;
    const isSpoken = mode === "text" && textAudioRequestId !== undefined;
    if (isSpoken && audio && (await task.steps.hold(() => isDeleted(audio)))) {
      task.edit({ audio: undefined, textAudioRequestId: undefined });
      task.steps.setError(new Error("原配音已被删除，再点“立即生成”可重新配音"));
    }
    return false;
  }

  /** Makes a photo of the team's library a character, and takes it into the form while that is still wanted. */
  async function saveCharacter(photo: CloudFile, isWanted = () => true): Promise<boolean> {
    try {
      demand(!task.isLocked(), task.words.pending);
      const characterFile = await task.steps.hold(() => characters.save(photo));
      await task.adopt({ characterFile, characterId: undefined }, isWanted);
    } catch (error) {
      if (isWanted()) task.steps.setError(error);
      return false;
    }
    characters.refresh();
    return true;
  }

  return {
    ...task,
    getQuote,
    selectAudio: (audio: CloudFile) => task.adopt({ audio, textAudioRequestId: undefined }),
    selectTextAudio,
    /** Takes a text that was made from what the form held then. False where that was changed since. */
    applyWriting: (text: string, madeFrom: string) => takeScript(task, text, madeFrom),
    /** The team's own characters, and how reading them goes. */
    characters: characters.store,
    characterSteps: characters.steps,
    refreshCharacters: characters.refresh,
    loadMoreCharacters: characters.more,
    async refreshCharacterPreview(fileId: number) {
      const url = await characters.renewAddress(fileId);
      if (preview.getState().fileId === fileId) preview.setState({ url });
    },
    saveCharacter,
    /** Closes a request that the service never received. */
    cancel: task.ask(service.cancel),
  };
}

export type PhotoAvatarFlow = ReturnType<typeof createPhotoAvatarFlow>;

/** A speech of other words, or by another voice, is another one. */
const speechFields = ["text", "speakerId", "teamVoiceId", "rate", "pitch"] as const;

/** The sound stays with another script, but it is no longer the speech of it. */
function edited(form: PhotoAvatarForm, change: Partial<PhotoAvatarForm>): PhotoAvatarForm {
  const isOther = speechFields.some((field) => field in change && change[field] !== form[field]);
  return { ...form, ...change, ...(isOther && { textAudioRequestId: undefined }) };
}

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
