import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { useWaiting } from "@/paid/toolControls";
import { EmptyList } from "@/ui/EmptyList";
import { Group } from "@/ui/Group";
import { HeaderButton } from "@/ui/HeaderButton";
import { IconButton } from "@/ui/IconButton";
import { Row } from "@/ui/Row";
import { Text } from "@/ui/Text";
import type { TeamVoice } from "../records/teamVoices";
import type { CloneFlow } from "./cloneFlow";
import { VoiceManagement } from "./VoiceManagement";

interface TeamVoiceListProps {
  flow: CloneFlow;
  onSpeak(voiceId: string): void;
}

/** The voices with which every member of the team can have texts spoken. */
export function TeamVoiceList({ flow, onSpeak }: TeamVoiceListProps) {
  const voices = useStore(flow.team, (state) => state.voices);
  const canManage = useStore(flow.catalog, ({ options }) => options?.canManage === true);
  const [managed, setManaged] = useState<TeamVoice>();
  const disabled = useWaiting(flow);
  return (
    <>
      <View style={styles.heading}>
        <Text kind="note">当前团队的可用音色</Text>
        <HeaderButton title="刷新音色" disabled={disabled} onPress={flow.refreshVoices} />
      </View>
      {voices?.length === 0 && !disabled && (
        <EmptyList text="当前团队暂无可用音色。" width={120} height={96} />
      )}
      <Group>
        {voices?.map((voice) => {
          const { id, name, language, creatorId } = voice;
          const isOwn = creatorId === flow.accountId;
          return (
            <View key={id} style={styles.entry}>
              <View style={styles.voice}>
                <Row
                  title={name}
                  label={`使用音色${name}`}
                  note={`${language} · ${isOwn ? "我创建的" : "团队共享"}`}
                  disabled={disabled}
                  onPress={() => onSpeak(id)}
                />
              </View>
              {(isOwn || canManage) && (
                <IconButton
                  icon="more"
                  label={`管理音色${name}`}
                  disabled={disabled}
                  onPress={() => setManaged(voice)}
                />
              )}
            </View>
          );
        })}
      </Group>
      {managed && (
        <VoiceManagement flow={flow} voice={managed} onClose={() => setManaged(undefined)} />
      )}
    </>
  );
}

const styles = StyleSheet.create({
  heading: { flexDirection: "row", alignItems: "center", justifyContent: "space-between" },
  entry: { flexDirection: "row", alignItems: "center" },
  voice: { flex: 1 },
});
