import { createStore } from "zustand/vanilla";
import { demand } from "@/core/records";
import { operationReceipts } from "@/paid/operationReceipts";
import { canFollow } from "@/paid/taskStates";
import { createAvatarSpeech } from "@/sounds/clones/avatar/avatarSpeech";
import {
  type AvatarSpeechResult,
  avatarLanguage,
} from "@/sounds/clones/avatar/avatarSpeechRecords";
import { shortestForPhotos } from "@/sounds/synthesis/synthesisForm";
import { avatarDraftScope } from "@/templates/avatarTemplates";
import { profileId } from "../film/photoAvatarTool";
import { longestForPhotos } from "./anchorSpeechTool";
import type { PhotoSpeechScope, SpeechTaker } from "./speechTaker";
import { readTeamSpeechScript, teamSpeechRecords } from "./teamSpeechRecords";

const pending = "请先核对原团队音色配音";
const noVoice = "所选团队音色尚未就绪，请重新选择";
const words = {
  failed: "原团队音色配音待核对",
  notReady: pending,
  pending,
  notAgreed: "请重新核对并同意当前团队音色配音报价",
  unfinished: "请先核对原配音结果",
  voiceGone: noVoice,
  unspoken: "原团队音色配音尚未完成",
};

/** In seconds. What no photo can say is still a speech: a refused one would stay in the way for good. */
const isForPhotos = (duration: number) =>
  duration >= shortestForPhotos && duration <= longestForPhotos;

/** Refuses what a finished speech can't become. */
export function checkTeamSpeechChange(known: AvatarSpeechResult, fresh: AvatarSpeechResult) {
  const isSameLength = !known.duration || !fresh.duration || known.duration === fresh.duration;
  demand(canFollow(known, fresh) && isSameLength, "原团队音色已完成结果发生变化");
}

/** A voice of the team speaks the script of a photo. */
export function createTeamSpeechFlow({ accountId, teamId, template }: PhotoSpeechScope) {
  const scope = avatarDraftScope(accountId, teamId, template);
  const speech = createAvatarSpeech({
    accountId,
    teamId,
    profileId,
    records: teamSpeechRecords,
    words,
    firstForm: { voiceId: "", text: "", language: avatarLanguage },
    readForm: readTeamSpeechScript,
    /** The script has its place in the form of the avatar. */
    drafts: { read: async () => ({ notice: "" }), save: async () => {} },
    receipts: operationReceipts(
      `tarvo.mobile.photo-avatar-team-speech-receipt.v1:${scope}`,
      "照片数字人团队音色",
      (stored) => teamSpeechRecords.readReceipt(stored, teamId),
    ),
    check({ voiceId, text }, { ready, items }) {
      demand(ready, "团队音色配音模型或云空间尚未配置");
      const isListed = items.some(({ id }) => id === voiceId);
      demand(isListed, noVoice);
      demand(text !== "", "请输入文案");
    },
    checkChange: checkTeamSpeechChange,
  });

  /** Whoever closes the panel of a request sees it again when asking for it, or with the next one. */
  const view = createStore<{ left?: string }>(() => ({}));

  async function handOver({ onSelect, onContinue }: SpeechTaker) {
    const isTaken = await speech.passOn(async (file, { requestId, quote }) => {
      const { duration = 0 } = speech.store.getState().task ?? {};
      demand(
        isForPhotos(duration),
        `照片数字人只能说${shortestForPhotos}至${longestForPhotos}秒，请返回修改文案或语速`,
      );
      const { voiceId: teamVoiceId, language: _, ...script } = quote.source;
      await onSelect(file, requestId, { ...script, teamVoiceId });
    });
    if (isTaken && speech.isOpen()) onContinue();
  }

  return {
    ...speech,
    view,
    handOver,
    show: () => view.setState({ left: undefined }),
    hide: () => view.setState({ left: speech.store.getState().receipt?.requestId }),
  };
}

export type TeamSpeechFlow = ReturnType<typeof createTeamSpeechFlow>;
