import { isUserBusy } from "@/core/flow/steps";
import { demand } from "@/core/records";
import type { CloudFile } from "@/library/cloudRecords";
import { createPhotoInput } from "@/paid/photoInput";
import type { CharacterFlow } from "../character/characterFlow";
import type { PhotoAvatarFlow } from "../film/photoAvatarFlow";
import type { PhotoAvatarForm } from "../film/photoAvatarForm";
import type { AnchorSpeechFlow } from "../speech/anchorSpeechFlow";
import type { TeamSpeechFlow } from "../speech/teamSpeechFlow";

interface Flows {
  film: PhotoAvatarFlow;
  character: CharacterFlow;
  anchorSpeech: AnchorSpeechFlow;
  teamSpeech: TeamSpeechFlow;
}

/** Where what is already ordered can be seen. */
interface Ways {
  showAnchorSpeech(): unknown;
  showFilm(): unknown;
}

/** The film of a photo that speaks, and all that is paid for on the way to it. */
export function createPhotoAvatarDesk(flows: Flows) {
  const { film, anchorSpeech, teamSpeech } = flows;
  const speeches = [teamSpeech, anchorSpeech];

  /** What is being spoken can only be used while the form still says it. */
  const isSpeaking = () =>
    speeches.some(({ store, steps }) => {
      const { receipt, quote } = store.getState();
      return receipt !== undefined || quote !== undefined || isUserBusy(steps.state.getState());
    });

  const edit = (change: Partial<PhotoAvatarForm>) => !isSpeaking() && film.edit(change);

  async function applyWriting(text: string, madeFrom: string): Promise<boolean> {
    const isFree = !isSpeaking() && !film.isLocked();
    demand(isFree, "请先完成当前配音或数字人，此文案会保留，也可以先复制");
    return film.applyWriting(text, madeFrom);
  }

  /** Whoever hands the photo over says why it can't become a character. */
  async function saveCharacter(photo: CloudFile, refusal: string, isWanted?: () => boolean) {
    const isSaved = await film.saveCharacter(photo, isWanted);
    demand(isSaved, film.steps.state.getState().error || refusal);
  }

  /** Leads to what is already ordered, or else on from the form: to a speech, and then to the film. */
  function generate({ showAnchorSpeech, showFilm }: Ways) {
    const all = [...speeches, film];
    if (all.some(({ steps }) => isUserBusy(steps.state.getState()))) return;
    if (!all.every(({ store }) => store.getState().ready))
      return film.steps.setError(new Error(film.words.notReady));
    if (teamSpeech.store.getState().receipt) return teamSpeech.show();
    if (anchorSpeech.store.getState().receipt) return showAnchorSpeech();
    const { receipt, form } = film.store.getState();
    if (receipt) return showFilm();
    if (form.mode === "audio" || isSpoken(form)) return film.getQuote();
    const missing = missingIn(form);
    if (missing) return film.steps.setError(new Error(missing));
    film.steps.clearError();
    return speak(form);
  }

  function speak({ text, speakerId, teamVoiceId, rate, pitch }: PhotoAvatarForm) {
    const tuning = { rate, pitch };
    return teamVoiceId
      ? teamSpeech.getQuote({ text, voiceId: teamVoiceId, ...tuning })
      : anchorSpeech.getQuote({ text, speakerId, ...tuning });
  }

  return {
    ...flows,
    ownPhoto: createPhotoInput(film, (photo, isWanted) =>
      saveCharacter(photo, "原角色保存结果待核对，请重试原上传回执", isWanted),
    ),
    edit,
    applyWriting,
    takeGenerated: (photo: CloudFile) => saveCharacter(photo, "原角色保存待核对，请保留原生成结果"),
    generate,
    /** Nothing has to wait for this. */
    readTeamVoices: () => teamSpeech.steps.run(teamSpeech.loadOptions, true),
  };
}

export type PhotoAvatarDesk = ReturnType<typeof createPhotoAvatarDesk>;

/** Whether the sound is the speech of the script. */
const isSpoken = ({ textAudioRequestId, audio }: PhotoAvatarForm) =>
  textAudioRequestId !== undefined && audio !== undefined;

function missingIn({ characterId, characterFile, text }: PhotoAvatarForm): string | undefined {
  if (characterId === undefined && !characterFile) return "请先添加数字人照片";
  return text.trim() === "" ? "请输入口播文案" : undefined;
}
