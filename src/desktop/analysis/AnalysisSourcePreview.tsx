import { useState } from "react";
import { ActivityIndicator, StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { isUserBusy } from "@/core/flow/steps";
import { MediaSaveActions } from "@/library/MediaSaveActions";
import { BusySign } from "@/ui/BusySign";
import { Button } from "@/ui/Button";
import { Notice } from "@/ui/Notice";
import { ListOverlay } from "@/ui/overlays/PageOverlay";
import { PageHeader } from "@/ui/PageHeader";
import { Row } from "@/ui/Row";
import { Text } from "@/ui/Text";
import { spaces, useTheme } from "@/ui/theme";
import { useFlow } from "@/ui/useFlow";
import type { AnalysisTaskScope } from "./analysisTask";
import { SourcePlayer } from "./SourcePlayer";
import { type AnalysisScene, sceneName, sceneSpan } from "./scenes";
import {
  createSourcePreviewFlow,
  nextPreparation,
  type SourcePreviewFlow,
} from "./sourcePreviewFlow";

interface AnalysisSourcePreviewProps {
  accountId: string;
  /** With the analysis as it is shown now. */
  scope: AnalysisTaskScope;
  initialScene?: number;
  onClose(): void;
}

/** Plays the film that was analysed, scene by scene. */
export function AnalysisSourcePreview(props: AnalysisSourcePreviewProps) {
  const { accountId, scope, initialScene = 1, onClose } = props;
  const { title, scenes } = scope.identity;
  const flow = useFlow(() => createSourcePreviewFlow(accountId, scope));
  const { preview, url } = useStore(flow.store);
  const busy = useStore(flow.steps.state, isUserBusy);
  const error = useStore(flow.steps.state, (state) => state.error);
  const [played, setPlayed] = useState({ scene: initialScene, count: 0 });
  const file = preview?.file;
  const scene = scenes.find(({ index }) => index === played.scene) ?? scenes[0];
  return (
    <ListOverlay<AnalysisScene>
      visible
      onBack={onClose}
      // The film stays in sight while its scenes are scrolled.
      header={
        <>
          <View style={styles.side}>
            <PageHeader title="原视频预览" backLabel="返回解析分镜" onBack={onClose} />
          </View>
          <View style={[styles.side, styles.head]}>
            <Text kind="section" numberOfLines={2}>
              {title}
            </Text>
            <Notice text={error} />
          </View>
          {file && url !== "" && (
            <SourcePlayer
              key={url}
              url={url}
              startMs={scene?.startMs ?? 0}
              playRequest={played.count}
            />
          )}
          {busy && <BusySign />}
        </>
      }
      top={
        file ? (
          <Button kind="link" title="重新获取播放链接" disabled={busy} onPress={flow.readLink} />
        ) : (
          <Preparation flow={flow} />
        )
      }
      entries={file ? scenes : []}
      keyOf={({ index }) => String(index)}
      show={(entry) => (
        <Row
          title={sceneName(entry)}
          label={`播放分镜 ${entry.index}`}
          note={sceneSpan(entry)}
          selected={entry.index === scene?.index}
          trailing={<Text tone="link">播放</Text>}
          onPress={() => setPlayed({ scene: entry.index, count: played.count + 1 })}
        />
      )}
      end={
        file && (
          <View style={[styles.side, styles.column]}>
            <MediaSaveActions accountId={accountId} file={file} />
            <Text kind="note">这是原解析视频的手机播放副本，不是新生成成片。</Text>
          </View>
        )
      }
    />
  );
}

const words = {
  not_started: "首次预览由原电脑准备手机播放副本，并存入团队素材。",
  preparing: "原电脑正在准备原视频预览，可离开后再回来核对。",
  uploading: "正在同步原视频预览。",
  retry: "原预览准备待恢复，没有重新解析。",
  removed: "原预览副本已从团队素材移除。",
  ready: "",
};

/** How the film comes to where phones can play it. */
function Preparation({ flow }: { flow: SourcePreviewFlow }) {
  const state = useStore(flow.store);
  const busy = useStore(flow.steps.state, isUserBusy);
  const { surface, muted } = useTheme();
  const { status = "not_started", message, computerOnline = true } = state.preview ?? {};
  const next = nextPreparation(state);
  const isMoving = computerOnline && (status === "preparing" || status === "uploading");
  const takesRoom = status === "not_started" || status === "removed";
  return (
    <View style={[styles.side, styles.column]}>
      <View style={[styles.note, { backgroundColor: surface }]}>
        <Text aria-live="polite">
          {computerOnline ? (message ?? words[status]) : "请保持原解析电脑在线，未重新解析。"}
        </Text>
        {isMoving && <ActivityIndicator color={muted} style={styles.sign} />}
        {takesRoom && (
          <Text kind="note">
            会占用团队云空间；不重新解析、不扣普通或 AIGC 算力。请保持原电脑在线。
          </Text>
        )}
      </View>
      {next && <Button kind="main" title={next.title} disabled={busy} onPress={flow.prepare} />}
      <Button kind="link" title="核对原预览" disabled={busy} onPress={flow.query} />
    </View>
  );
}

const styles = StyleSheet.create({
  side: { paddingHorizontal: 12 },
  head: { gap: spaces.small, paddingBottom: spaces.medium },
  column: { gap: spaces.medium, paddingVertical: spaces.medium },
  sign: { alignSelf: "flex-start" },
  note: { gap: spaces.small, padding: spaces.large, borderRadius: 12 },
});
