/*
 * Connects the dubbing flow for the anchors' voices with the screens that show it. Dubbing makes
 * the flow, reads its stores and hands fields and actions to ApkDubbingScreen in the shape of a
 * service. Until the flow is ready only the opening is shown. After that the form, the quote sheet
 * and the result page are drawn together and follow the same flow.
 */
import { useStore } from "zustand";
import type { CloudFile } from "@/library/cloudRecords";
import { useLocked, useWaiting } from "@/paid/toolControls";
import { useResultView } from "@/paid/useResultView";
import { nativeDubbingVoices } from "@/paid/voices/nativeDubbingVoices";
import { Button } from "@/ui/Button";
import { useFlow } from "@/ui/useFlow";
import { SynthesisOpening } from "../synthesis/SynthesisOpening";
import { SynthesisPage } from "../synthesis/SynthesisPage";
import { SynthesisQuoteSheet } from "../synthesis/SynthesisQuoteSheet";
import type { SpeechConfig } from "../synthesis/synthesisForm";
import { ScriptSources, useScriptSources } from "../writing/ScriptSources";
import { ApkDubbingScreen } from "./ApkDubbingScreen";
import { createDubbingFlow, type DubbingScope } from "./dubbingFlow";

interface DubbingServiceScreenProps extends DubbingScope {
  onBack(): void;
  /** Takes the finished sound; it may close the screen by itself. */
  onSelect(file: CloudFile): Promise<unknown>;
}

const nameOf = ({ speakerId }: SpeechConfig) =>
  `${nativeDubbingVoices.find(({ id }) => id === speakerId)?.name} · 无背景音乐`;

/** Another account, team or template is another page, with a form of its own. */
export function DubbingServiceScreen(props: DubbingServiceScreenProps) {
  const { accountId, teamId, template } = props;
  // React mounts a component anew when its key changes, so a flow is never carried over from one
  // scope to the next. Account "a" and team 3 without a template give "a 3 undefined".
  return <Dubbing key={`${accountId} ${teamId} ${template?.id}`} {...props} />;
}

const useDubbingGeneration = (scope: DubbingScope) => useFlow(() => createDubbingFlow(scope));

function Dubbing({ onBack, onSelect, ...scope }: DubbingServiceScreenProps) {
  const { template } = scope;
  const flow = useDubbingGeneration(scope);
  const form = useStore(flow.store, (state) => state.form);
  // Selecting a boolean means that this line causes a redraw when a receipt comes or goes, but not
  // when its contents change.
  const hasReceipt = useStore(flow.store, ({ receipt }) => receipt !== undefined);
  const error = useStore(flow.steps.state, (state) => state.error);
  const disabled = useLocked(flow);
  const isWaiting = useWaiting(flow);
  // The main button opens this view when there is a receipt and asks for a quote when there is
  // none, so a waiting order isn't followed by a second one.
  const view = useResultView(flow);
  const place = { editor: "dubbing", consumer: "dubbing", template } as const;
  // Other ways to a script than typing it. Their actions go into the service below, and their
  // error shows only when the flow has none.
  const sources = useScriptSources(flow, place);
  const isReady = useStore(flow.store, ({ ready }) => ready);
  // Must stay below all the hooks, since React needs the same hooks to run in each render.
  if (!isReady) return <SynthesisOpening flow={flow} backLabel="返回数字人制作" onBack={onBack} />;
  return (
    <>
      <ApkDubbingScreen
        clone={false}
        onBack={onBack}
        service={{
          form,
          hasReceipt,
          disabled,
          isAtWork: isWaiting,
          error: error || sources.error,
          onText: flow.write,
          onSpeaker: flow.selectSpeaker,
          ...sources.ways,
          onGenerate: hasReceipt ? view.open : () => flow.getQuote(),
        }}
      />
      <ScriptSources {...sources} />
      <SynthesisQuoteSheet flow={flow} nameOf={nameOf} title="确认AI主播配音报价" />
      <SynthesisPage
        flow={flow}
        nameOf={nameOf}
        view={view}
        action={
          <Button
            kind="main"
            title="使用此配音"
            disabled={isWaiting}
            onPress={() => flow.handOver({ onSelect, onBack })}
          />
        }
      />
    </>
  );
}
