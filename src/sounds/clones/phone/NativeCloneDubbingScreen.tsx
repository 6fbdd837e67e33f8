/*
 * Draws the page on which a voice cloned from a recording speaks a typed text. One flow, made for
 * an account, team and template, holds two paid requests, for the voice and for the speech. The
 * page reads their stores through selectors and gives the flow's methods to the dubbing screen as
 * callbacks, so a tap changes a store and the store draws the page anew. The recorder and the
 * sheets stay mounted beside that screen; the upload and both order sheets open by the flow's
 * view.
 */
import { useStore } from "zustand";
import { DirectUpload } from "@/library/upload/DirectUpload";
import { useLasting, useLocked, useWaiting } from "@/paid/toolControls";
import { VoiceSheet } from "@/ui/overlays/VoiceSheet";
import { useFlow } from "@/ui/useFlow";
import { ApkDubbingScreen } from "../../dubbing/ApkDubbingScreen";
import type { DubbingPlace } from "../../dubbing/dubbingFlow";
import { ScriptSources, useScriptSources } from "../../writing/ScriptSources";
import { NativeVoiceRecorder } from "../recorder/NativeVoiceRecorder";
import { OwnSpeechSheet } from "./OwnSpeechSheet";
import { OwnVoiceSheet } from "./OwnVoiceSheet";
import {
  createNativeCloneDubbing,
  type NativeCloneDubbingFlow,
  type NativeCloneScope,
} from "./phoneCloneFlow";
import { sampleEntry } from "./unfinishedSample";

type NativeCloneDubbingScreenProps = NativeCloneScope & DubbingPlace;

/** Another account, team or template is another page, with a form of its own. */
export function NativeCloneDubbingScreen(props: NativeCloneDubbingScreenProps) {
  const { accountId, teamId, template } = props;
  // A changed key makes React drop the old component with its state, so a flow made for one team
  // isn't carried over to another. Without a template the key ends in "undefined", as in "a1 7
  // undefined", which no numbered template gives. A new text under the same template id keeps the
  // page.
  return <CloneDubbing key={`${accountId} ${teamId} ${template?.id}`} {...props} />;
}

const useNativeCloneDubbing = (scope: NativeCloneScope) =>
  useFlow(() => createNativeCloneDubbing(scope));

/** The user's own voice, recorded on the phone, and what it is to say. */
function CloneDubbing({ onBack, onSelect, ...scope }: NativeCloneDubbingScreenProps) {
  const { template } = scope;
  // The scope is what remains once onBack and onSelect are taken out. Those two reach the flow
  // only with a handover, as the place given to the speech sheet.
  const flow = useNativeCloneDubbing(scope);
  const { voice, speech } = flow;
  const form = useStore(speech.store, (state) => state.form);
  const hasReceipt = useStore(speech.store, ({ receipt }) => receipt !== undefined);
  const hasCloneReceipt = useStore(voice.store, ({ receipt }) => receipt !== undefined);
  const voices = useStore(speech.catalog, ({ options }) => options?.items);
  const isReading = useStore(speech.catalog, (state) => state.isReading);
  // One that was just made is chosen before it is in the list.
  const isWhole = voices && (!form.voiceId || voices.some(({ id }) => id === form.voiceId));
  // With voices a and b in the list and b chosen, a reading in the background isn't reported. With
  // c chosen, or no list yet, it is.
  const areVoicesLate = useLasting(isReading && !isWhole, 500);
  const voiceError = useStore(voice.steps.state, ({ error }) => error);
  const speechError = useStore(speech.steps.state, ({ error }) => error);
  const isSpeechShown = useStore(flow.view, ({ sheet }) => sheet === "speech");
  // The speech sheet opens only after a price was got, so until then the page itself has to show
  // the waiting.
  const isAwaitingPrice = useWaiting(speech) && !isSpeechShown;
  const isMakingVoice = useWaiting(voice);
  const isLocked = useLocked(speech);
  // The flow has a store for each request but none of its own, so the speech's is put in: the
  // script belongs to that form.
  const sources = useScriptSources(
    { ...flow, store: speech.store },
    { editor: "clone", consumer: "clone-dubbing", template },
  );
  // Of several errors one is shown: the speech's before the voice's, and that before the script
  // sources'. The voices can be asked for again only while there is no list and none is being
  // read; an empty list counts as one.
  return (
    <>
      <ApkDubbingScreen
        clone
        onBack={onBack}
        service={{
          form,
          hasReceipt,
          hasCloneReceipt,
          voices,
          voiceId: form.voiceId,
          areVoicesLate,
          onReadVoices: voices || isReading ? undefined : speech.refreshOptions,
          disabled: isLocked || isMakingVoice,
          isAtWork: isAwaitingPrice,
          error: speechError || voiceError || sources.error,
          onText: flow.editText,
          onCloneVoice: flow.selectVoice,
          onCreateVoice: flow.createVoice,
          ...sources.ways,
          onGenerate: flow.openSpeech,
        }}
      />
      <ScriptSources {...sources} />
      <NativeVoiceRecorder flow={flow.recording} onUse={flow.takeRecording} />
      <SampleUpload flow={flow} />
      <OwnVoiceSheet flow={flow} />
      <OwnSpeechSheet flow={flow} place={{ onBack, onSelect }} />
    </>
  );
}

/** Brings a recording into the team's library, where it can be cloned from. */
function SampleUpload({ flow }: { flow: NativeCloneDubbingFlow }) {
  const { isUploading, recorded } = useStore(flow.view);
  // The upload exists only while its sheet is open, so each opening begins with the recording of
  // that moment. Closing goes through the flow, which disposes of that recording too.
  return (
    <VoiceSheet
      visible={isUploading}
      title="保存本次录音"
      backLabel="返回复刻音色配音"
      onClose={flow.leaveUpload}
    >
      {isUploading && (
        <DirectUpload
          accountId={flow.accountId}
          teamId={flow.teamId}
          entry={sampleEntry}
          recorded={recorded}
          onSelect={flow.selectSample}
        />
      )}
    </VoiceSheet>
  );
}
