import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { clipboard } from "@/platform/clipboard";
import { Button } from "@/ui/Button";
import { Choice } from "@/ui/Choices";
import { HeaderButton } from "@/ui/HeaderButton";
import { Notice } from "@/ui/Notice";
import { ListOverlay } from "@/ui/overlays/PageOverlay";
import { PageHeader } from "@/ui/PageHeader";
import { Text } from "@/ui/Text";
import { spaces } from "@/ui/theme";
import { AnalysisScriptEditor } from "./AnalysisScriptEditor";
import { AnalysisSourcePreview } from "./AnalysisSourcePreview";
import type { MobileAnalysisResult } from "./analysisRecords";
import type { AnalysisResultProps } from "./analysisTask";
import { SceneCard } from "./SceneCard";
import { type AnalysisScene, filmTime, narrationOf, sceneSpan } from "./scenes";

const tabs = ["分镜", "口播文案"] as const;
type Tab = (typeof tabs)[number];

/** What the desktop client has found in a film: its scenes, and all that is said in it. */
export function AnalysisResult({ result: reported, editor, onClose }: AnalysisResultProps) {
  /** The script as it was edited here. The task brings it too, but only when it is read again. */
  const [edited, setEdited] = useState<MobileAnalysisResult>();
  const [tab, setTab] = useState<Tab>("分镜");
  const [notice, setNotice] = useState("");
  const [isEditing, setEditing] = useState(false);
  const [playedScene, setPlayedScene] = useState<number>();
  const result = edited ?? reported;
  const { accountId, scope } = editor;

  async function copy() {
    const text = narrationOf(result, "\n");
    if (text.trim() === "") return setNotice("此视频没有可复制的口播文案");
    const isCopied = await clipboard.write(text).catch(() => false);
    setNotice(isCopied ? "口播文案已复制" : "无法复制，请长按文案选择复制");
  }

  return (
    <>
      <ListOverlay<AnalysisScene>
        visible
        onBack={onClose}
        header={
          <View style={styles.header}>
            <PageHeader title="解析结果" backLabel="返回解析任务" onBack={onClose}>
              <HeaderButton title="复制口播" onPress={copy} />
            </PageHeader>
            <Notice kind="info" text={notice} />
          </View>
        }
        entries={tab === "分镜" ? result.scenes : []}
        keyOf={({ index }) => String(index)}
        show={(scene) => (
          <SceneCard
            scene={scene}
            action={`${sceneSpan(scene)} 预览`}
            actionLabel={`预览分镜 ${scene.index}`}
            onPress={setPlayedScene}
          />
        )}
        top={
          <View style={styles.top}>
            <Text kind="heading" selectable>
              {result.title}
            </Text>
            <View style={styles.line}>
              <Text kind="small" tone="muted" style={styles.count}>
                {result.scenes.length} 个分镜 · {filmTime(result.scenes.at(-1)?.endMs ?? 0)}
              </Text>
              <HeaderButton title="编辑脚本" onPress={() => setEditing(true)} />
            </View>
            <Button icon="video" title="预览原视频" onPress={() => setPlayedScene(1)} />
            <View style={styles.tabs}>
              {tabs.map((title) => (
                <Choice
                  key={title}
                  role="tab"
                  title={title}
                  isChosen={title === tab}
                  style={styles.tab}
                  onPress={() => setTab(title)}
                />
              ))}
            </View>
            {tab === "口播文案" && (
              <Text selectable>{narrationOf(result, "\n\n") || "此视频没有识别到口播文案"}</Text>
            )}
          </View>
        }
      />
      {isEditing && (
        <AnalysisScriptEditor
          accountId={accountId}
          scope={scope}
          onClose={() => setEditing(false)}
          onUpdated={({ analysis }, task) => {
            setEdited(analysis);
            return editor.onTask(task);
          }}
        />
      )}
      {playedScene !== undefined && (
        <AnalysisSourcePreview
          accountId={accountId}
          scope={{ ...scope, identity: result }}
          initialScene={playedScene}
          onClose={() => setPlayedScene(undefined)}
        />
      )}
    </>
  );
}

const styles = StyleSheet.create({
  header: { paddingHorizontal: 12, paddingBottom: spaces.small },
  top: { gap: spaces.medium, paddingHorizontal: 12, paddingBottom: 12 },
  line: { flexDirection: "row", alignItems: "center", gap: spaces.small },
  count: { flex: 1 },
  tabs: { flexDirection: "row", gap: spaces.small },
  tab: { flex: 1 },
});
