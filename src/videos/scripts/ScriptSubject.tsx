import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { useWaiting } from "@/paid/toolControls";
import { Button } from "@/ui/Button";
import { PromptField } from "@/ui/PromptField";
import { Text } from "@/ui/Text";
import { radii, useTheme } from "@/ui/theme";
import { VideoReferencePreview } from "../page/VideoReferencePreview";
import type { ScriptFlow } from "./scriptFlow";
import { isScriptPending, scriptFits } from "./scriptState";
import { presetSource, scriptUsesImage } from "./scriptTask";

interface ScriptSubjectProps {
  flow: ScriptFlow;
  previewUrl?: string;
}

/** What the script is written about, and the button that asks for its price. */
export function ScriptSubject({ flow, previewUrl }: ScriptSubjectProps) {
  const state = useStore(flow.store);
  const isWaiting = useWaiting(flow);
  const { page } = useTheme();
  const { source, profileId } = flow.scope;
  const { ready, topic, quote, result } = state;
  const usesImage = scriptUsesImage(profileId);
  const isClosed = isWaiting || !ready || isScriptPending(state);
  const hasSubject = usesImage ? source !== undefined : topic.trim() !== "";
  return (
    <View style={[styles.box, { backgroundColor: page }]}>
      {usesImage ? (
        <Picture flow={flow} previewUrl={previewUrl} />
      ) : (
        <PromptField
          label="短剧主题和风格"
          placeholder="请在此输入你的视频要求，视频主题+风格要求"
          value={topic}
          maxLength={1000}
          editable={!isClosed && !quote}
          takesFocus={false}
          onChange={flow.setTopic}
        />
      )}
      <Button
        icon="spark"
        title={result?.status === "completed" ? "重新生成" : "生成"}
        disabled={isClosed || !hasSubject}
        onPress={flow.quoteScript}
      />
    </View>
  );
}

function Picture({ flow, previewUrl }: ScriptSubjectProps) {
  const state = useStore(flow.store);
  const { accountId, teamId, source } = flow.scope;
  if (!scriptFits(flow.scope, state).picture) return <Text>原请求对应另一张参考图</Text>;
  const fileId = source && !presetSource(source) ? source.id : undefined;
  if (!previewUrl && !fileId) return <Text>参考图片</Text>;
  return (
    <View style={styles.picture}>
      <VideoReferencePreview
        accountId={accountId}
        teamId={teamId}
        fileId={fileId}
        uri={previewUrl}
        label="剧本参考图"
      />
    </View>
  );
}

const styles = StyleSheet.create({
  box: { gap: 12, padding: 14, borderRadius: radii.group },
  picture: { height: 90 },
});
