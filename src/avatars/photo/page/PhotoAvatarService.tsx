/*
 * Joins the desk, which holds the flows for film, character and speech, to the page and to the
 * panels that come up over it. The screen gets one service object made of flows, state and
 * callbacks; the callbacks either go straight to a flow or change a small state here that opens a
 * panel. A finished character goes back into the desk and then to the main view, and finished
 * speech goes into the film's flow, from where a quote can be asked for. Uploads, quotes and
 * records are always mounted beside the screen and are driven by the same flows.
 */
import { useState } from "react";
import type { CloudFile } from "@/library/cloudRecords";
import { useRecords } from "@/paid/records/useRecords";
import { SoundSources } from "@/sounds/sources/SoundSources";
import { useSoundSources } from "@/sounds/sources/useSoundSources";
import { ScriptSources, useScriptSources } from "@/sounds/writing/ScriptSources";
import { useFlow } from "@/ui/useFlow";
import { PhotoCharacterGenerationPanel } from "../character/PhotoCharacterGenerationPanel";
import { profileId } from "../film/photoAvatarTool";
import { PhotoAvatarSpeechPanel } from "../speech/PhotoAvatarSpeechPanel";
import { PhotoAvatarTeamSpeechPanel } from "../speech/PhotoAvatarTeamSpeechPanel";
import { ApkPhotoAvatarScreen } from "./ApkPhotoAvatarScreen";
import { CharacterUploads } from "./CharacterUploads";
import { OwnSounds } from "./OwnSounds";
import { PhotoAvatarQuote } from "./PhotoAvatarQuote";
import { PhotoAvatarRecords } from "./PhotoAvatarRecords";
import { createPhotoAvatarPage } from "./photoAvatarPage";
import { useDeskState, usePhotoAvatarDesk } from "./usePhotoAvatarDesk";

interface PhotoAvatarServiceProps {
  accountId: string;
  teamId: number;
  template?: { id: number; characterPrompt: string };
  onBack(): void;
  onBilling(): void;
}

/** The page, and all that comes up over it. */
export function PhotoAvatarService(props: PhotoAvatarServiceProps) {
  const { accountId, teamId, template, onBack, onBilling } = props;
  const desk = usePhotoAvatarDesk({ accountId, teamId, template });
  const page = useFlow(createPhotoAvatarPage);
  const { film, character, anchorSpeech, teamSpeech, ownPhoto } = desk;
  const records = useRecords(film);
  const sources = useSoundSources({ accountId, teamId, profileId }, template?.id);
  // Scripts work on the film's flow, except that writing is applied through the desk.
  const scripts = useScriptSources(
    { ...film, applyWriting: desk.applyWriting },
    { profileId, editor: "photo-avatar", consumer: "photo-avatar", template },
  );
  // Undefined means closed; otherwise it says which of the two ways to a sound is open.
  const [sounds, showSounds] = useState<"library" | "upload">();
  // A counter and not a flag: each request makes a new number, so the panel can tell a second
  // request from the first even if nothing was reset in between. The character panel's counter
  // works alike.
  const [speechVersion, setSpeechVersion] = useState(0);
  const [characterVersion, setCharacterVersion] = useState(0);
  // Spread into the service below, where its error goes before that of the scripts, so the latter
  // shows only when the desk has none.
  const state = useDeskState(desk);
  const generate = () =>
    desk.generate({
      // The desk decides which of these two to call, and so whether speech or the records come up.
      showAnchorSpeech: () => setSpeechVersion(speechVersion + 1),
      showFilm: records.open,
    });

  // An order that already has a receipt is shown again by raising the panel's version, say from 0
  // to 1; a new quote is asked for only without one. The store is read at the press, so the answer
  // is current even if this component hasn't drawn since.
  const generateCharacter = () =>
    character.store.getState().receipt
      ? setCharacterVersion(characterVersion + 1)
      : character.getQuote();

  // The page turns only after the desk has taken the file. If that fails, the view stays where it
  // is. View and sheet change together, so no sheet is left open over the main view.
  async function takeCharacter(file: CloudFile) {
    await desk.takeGenerated(file);
    page.show({ view: "main", sheet: undefined });
  }

  // Shared by both speech panels, so speech from either ends in the same film. The quote call is
  // wrapped so that nothing the panel passes gets through to it.
  const taker = { onSelect: film.selectTextAudio, onContinue: () => film.getQuote() };
  return (
    <>
      <ApkPhotoAvatarScreen
        page={page}
        onBack={onBack}
        onBilling={onBilling}
        service={{
          flow: film,
          character,
          teamSpeech,
          ownPhoto,
          isFromTemplate: template !== undefined,
          ...state,
          error: state.error || scripts.error,
          onEdit: desk.edit,
          onTeamVoices: desk.readTeamVoices,
          onPickAudio: () => showSounds("upload"),
          onMyAudio: () => showSounds("library"),
          onRecording: sources.recorded.begin,
          showAudioLink: sources.link.showPending,
          onExtractAudio: sources.link.begin,
          ...scripts.ways,
          onGenerateCharacter: generateCharacter,
          onGenerate: generate,
          onRecords: records.open,
        }}
      />
      <CharacterUploads desk={desk} />
      <OwnSounds
        flow={film}
        templateId={template?.id}
        shown={sounds}
        onClose={() => showSounds(undefined)}
      />
      <SoundSources sources={sources} onSelect={film.selectAudio} />
      <ScriptSources {...scripts} />
      <PhotoCharacterGenerationPanel
        flow={character}
        openVersion={characterVersion}
        onUse={takeCharacter}
      />
      <PhotoAvatarTeamSpeechPanel flow={teamSpeech} {...taker} />
      <PhotoAvatarSpeechPanel flow={anchorSpeech} openVersion={speechVersion} {...taker} />
      <PhotoAvatarQuote flow={film} />
      <PhotoAvatarRecords flow={film} view={records} />
    </>
  );
}
