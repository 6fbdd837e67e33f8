import { ScrollView, StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { useWaiting } from "@/paid/toolControls";
import { Button } from "@/ui/Button";
import { Group } from "@/ui/Group";
import { Notice } from "@/ui/Notice";
import { Sheet } from "@/ui/overlays/Sheet";
import { Row } from "@/ui/Row";
import { Text } from "@/ui/Text";
import { novelVoice } from "../../novelForm";
import type { NovelPipeline } from "../novelPipeline";
import type { PipelineWorkflow } from "../pipelineWorkflow";

interface VoiceRowProps {
  flow: NovelPipeline;
  workflow: PipelineWorkflow;
}

/** Who tells the story, and the way to another voice. */
export function VoiceRow({ flow, workflow }: VoiceRowProps) {
  const { mode, speakerId, voiceId } = workflow.audio;
  const voices = useStore(flow.store, ({ voiceOptions }) => voiceOptions?.voices);
  const isWaiting = useWaiting(flow);
  const chosen = voices?.find(({ id }) => id === voiceId)?.name ?? "已选Tarvo音色";
  const names = {
    none: "无配音",
    original: novelVoice(speakerId)?.name ?? "原故事音色",
    system: chosen,
    team: chosen,
  };
  return (
    <Group>
      <Row
        icon="microphone"
        title="文案配音"
        label="选择Tarvo配音音色"
        value={names[mode]}
        disabled={isWaiting}
        onPress={flow.openVoices}
      />
    </Group>
  );
}

/** The voices that the story can be told with. */
export function StoryVoices({ flow }: { flow: NovelPipeline }) {
  const isOpen = useStore(flow.store, ({ voiceOpen }) => voiceOpen);
  return (
    <Sheet
      name={isOpen ? "voices" : undefined}
      closeLabel="关闭配音音色"
      onClose={flow.closeVoices}
    >
      <Voices flow={flow} />
    </Sheet>
  );
}

function Voices({ flow }: { flow: NovelPipeline }) {
  const options = useStore(flow.store, ({ voiceOptions }) => voiceOptions);
  const audio = useStore(flow.store, ({ workflow }) => workflow?.audio);
  const speakerId = useStore(flow.store, ({ state }) => state?.form.speakerId);
  const error = useStore(flow.steps.state, (state) => state.error);
  const disabled = useWaiting(flow);
  const sample = options?.samples.find(({ id }) => id === speakerId);
  return (
    <View style={styles.column}>
      <Text kind="section">选择Tarvo配音音色</Text>
      {audio?.mode === "original" && (
        <Text kind="note">可切换为Tarvo系统音色、团队音色或无配音。</Text>
      )}
      <Notice text={error} />
      <ScrollView style={styles.list}>
        {sample && audio?.mode !== "original" && (
          <Row
            title={`使用所选试听音色 ${sample.name}`}
            disabled={disabled}
            onPress={() => flow.selectVoice({ mode: "original", speakerId: sample.id })}
          />
        )}
        {options?.voices.map(({ id, name, source }) => (
          <Row
            key={`${source} ${id}`}
            title={`Tarvo音色 ${name}`}
            selected={audio?.mode === source && audio.voiceId === id}
            disabled={disabled}
            onPress={() => flow.selectVoice({ mode: source, voiceId: id })}
          />
        ))}
        <Row
          title="无配音，仅保留字幕"
          selected={audio?.mode === "none"}
          disabled={disabled}
          onPress={() => flow.selectVoice({ mode: "none" })}
        />
      </ScrollView>
      <Button title="返回分镜绘制" onPress={flow.closeVoices} />
    </View>
  );
}

const styles = StyleSheet.create({
  column: { flexShrink: 1, gap: 12, padding: 16, paddingTop: 20 },
  list: { flexShrink: 1, marginHorizontal: -16 },
});
