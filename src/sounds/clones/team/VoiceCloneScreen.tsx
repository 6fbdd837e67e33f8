import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { useWaiting } from "@/paid/toolControls";
import { Button, ButtonRow } from "@/ui/Button";
import { useFlow } from "@/ui/useFlow";
import { RequestNotice } from "../request/RequestNotice";
import { SpeechScreen } from "../speech/SpeechScreen";
import { CloneCard } from "./CloneCard";
import { CloneForm } from "./CloneForm";
import { CloneReview } from "./CloneReview";
import { type CloneSheet, CloneSheets } from "./CloneSheets";
import { createCloneFlow } from "./cloneFlow";

interface VoiceCloneScreenProps {
  accountId: string;
  teamId: number;
}

/** Clones voices for a team, and leads to what they can say. */
export function VoiceCloneScreen({ accountId, teamId }: VoiceCloneScreenProps) {
  const flow = useFlow(() => createCloneFlow({ accountId, teamId }));
  const { receipt, quote, task } = useStore(flow.store);
  const [sheet, setSheet] = useState<CloneSheet>();
  const [speaker, setSpeaker] = useState<string>();
  const disabled = useWaiting(flow);

  function open(next: CloneSheet) {
    setSheet(next);
    if (next === "language") flow.demandOptions();
    if (next === "voices") flow.refreshVoices();
    if (next === "history") flow.openRecords();
  }

  return (
    <View style={styles.column}>
      <RequestNotice flow={flow} />
      {receipt && (
        <CloneCard
          isPending
          flow={flow}
          task={task}
          name={receipt.name}
          onQuery={flow.query}
          onSpeak={setSpeaker}
        />
      )}
      {!receipt && (quote ? <CloneReview flow={flow} /> : <CloneForm flow={flow} onOpen={open} />)}
      <View style={styles.column}>
        <ButtonRow>
          <Button title="团队音色" disabled={disabled} onPress={() => open("voices")} />
          <Button title="创建记录" disabled={disabled} onPress={() => open("history")} />
        </ButtonRow>
        <Button
          kind="link"
          title="更新声音配置"
          disabled={disabled}
          onPress={flow.refreshOptions}
        />
      </View>
      <CloneSheets
        flow={flow}
        sheet={sheet}
        onClose={() => setSheet(undefined)}
        onSpeak={setSpeaker}
      />
      {speaker && (
        <SpeechScreen
          accountId={accountId}
          teamId={teamId}
          initialVoiceId={speaker}
          onBack={() => setSpeaker(undefined)}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({ column: { gap: 16 } });
