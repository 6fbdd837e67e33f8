import { useState } from "react";
import { useStore } from "zustand";
import { useWaiting } from "@/paid/toolControls";
import { Button, ButtonRow } from "@/ui/Button";
import { VoiceSheet } from "@/ui/overlays/VoiceSheet";
import { useFlow } from "@/ui/useFlow";
import { RequestNotice } from "../request/RequestNotice";
import { SpeechCard } from "./SpeechCard";
import { SpeechForm } from "./SpeechForm";
import { SpeechReview } from "./SpeechReview";
import { type SpeechSheet, SpeechSheets } from "./SpeechSheets";
import { createSpeechFlow } from "./speechFlow";

interface SpeechScreenProps {
  accountId: string;
  teamId: number;
  initialVoiceId?: string;
  onBack(): void;
}

/** Has a text spoken in a voice of the team. It slides over the page that opens it. */
export function SpeechScreen({ onBack, ...scope }: SpeechScreenProps) {
  const flow = useFlow(() => createSpeechFlow(scope));
  const { receipt, quote, task } = useStore(flow.store);
  const [sheet, setSheet] = useState<SpeechSheet>();
  const disabled = useWaiting(flow);

  function open(next: SpeechSheet) {
    setSheet(next);
    if (next === "history") flow.openRecords();
    else flow.demandOptions();
  }

  return (
    <VoiceSheet visible title="试听与配音" backLabel="返回团队音色" onClose={onBack}>
      <RequestNotice flow={flow} />
      {receipt && (
        <SpeechCard isPending flow={flow} task={task} receipt={receipt} onQuery={flow.query} />
      )}
      {!receipt &&
        (quote ? <SpeechReview flow={flow} /> : <SpeechForm flow={flow} onOpen={open} />)}
      <ButtonRow>
        <Button title="更新音色目录" disabled={disabled} onPress={flow.refreshOptions} />
        <Button title="配音记录" disabled={disabled} onPress={() => open("history")} />
      </ButtonRow>
      <SpeechSheets flow={flow} sheet={sheet} onClose={() => setSheet(undefined)} />
    </VoiceSheet>
  );
}
