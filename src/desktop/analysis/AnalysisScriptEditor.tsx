import { useState } from "react";
import { ScrollView, StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { isUserBusy } from "@/core/flow/steps";
import { BusySign } from "@/ui/BusySign";
import { Button } from "@/ui/Button";
import { HeaderButton } from "@/ui/HeaderButton";
import { Notice } from "@/ui/Notice";
import { ConfirmDialog } from "@/ui/overlays/ConfirmDialog";
import { ListOverlay } from "@/ui/overlays/PageOverlay";
import { PageHeader } from "@/ui/PageHeader";
import { Text } from "@/ui/Text";
import { radii, spaces, useTheme } from "@/ui/theme";
import { useFlow } from "@/ui/useFlow";
import type { AnalysisScriptDocument } from "./analysisRecords";
import type { AnalysisTaskScope } from "./analysisTask";
import { SceneCard } from "./SceneCard";
import { ScriptForm } from "./ScriptForm";
import type { AnalysisScene } from "./scenes";
import { createScriptFlow, type ScriptFlow, type ScriptText } from "./scriptFlow";
import type { AnalysisScriptAnswer } from "./scriptRecords";

interface AnalysisScriptEditorProps {
  accountId: string;
  scope: AnalysisTaskScope;
  onClose(): void;
  /** Gets each script that the desktop client has sent, and the task as it is by then. */
  onUpdated(document: AnalysisScriptDocument, task: unknown): unknown;
}

const notes: Record<AnalysisScriptAnswer["status"], string> = {
  ready: "",
  applied: "修改已保存到原解析工程",
  conflict: "脚本已在其他页面修改，本次未覆盖。请先保留需要的文字，再读取最新脚本。",
  not_started: "电脑尚未登记这次保存，可按原编号核对。",
  unconfirmed: "保存结果待核对，未自动再次保存。",
  pending: "正在核对原脚本操作…",
};

/** Lets the user correct what the desktop client has understood of a film. */
export function AnalysisScriptEditor({ onClose, ...place }: AnalysisScriptEditorProps) {
  const flow = useFlow(() => createScriptFlow(place));
  const document = useStore(flow.store, (state) => state.document);
  const { isReady, pending, outcome } = useStore(flow.operation);
  const { failed } = useStore(flow.steps.state);
  const busy = useStore(flow.steps.state, isUserBusy);
  const [isAsking, setAsking] = useState(false);
  const isFree = isReady && !busy;
  const canRead = isFree && (!pending || outcome?.status === "conflict");
  const canEdit = isFree && !pending;
  const isOnWay = !document && !failed && outcome?.computerOnline !== false;
  const back = () => !busy && onClose();
  return (
    <>
      <ListOverlay<AnalysisScene>
        visible
        onBack={back}
        header={
          <View style={styles.header}>
            <PageHeader title="编辑脚本" backLabel="返回解析结果" disabled={busy} onBack={back}>
              <HeaderButton
                title="读取最新"
                disabled={!canRead}
                onPress={() => (pending ? setAsking(true) : void flow.readLatest())}
              />
            </PageHeader>
            <Operation flow={flow} />
          </View>
        }
        entries={document?.analysis.scenes ?? []}
        keyOf={({ index }) => String(index)}
        show={(scene) => (
          <SceneCard
            scene={scene}
            action="编辑"
            actionLabel={`编辑分镜 ${scene.index}`}
            disabled={!canEdit}
            noVisual="暂无画面描述"
            onPress={flow.edit}
          />
        )}
        top={
          document && (
            <View style={styles.top}>
              <View style={styles.line}>
                <Text kind="heading" selectable style={styles.title}>
                  {document.analysis.title}
                </Text>
                <HeaderButton title="改标题" disabled={!canEdit} onPress={() => flow.edit()} />
              </View>
              <Text kind="note">修改会保存回原解析工程，保留分镜时间、原视频和其他台词版本。</Text>
            </View>
          )
        }
        foot={(busy || isOnWay) && <BusySign />}
      />
      <ScriptForm flow={flow} />
      <ConfirmDialog
        visible={isAsking}
        title="读取最新脚本"
        note="当前修改尚未核实保存。请先保留下方需要的文字，读取后将使用原工程的最新内容。"
        confirmLabel="确认读取最新"
        onCancel={() => setAsking(false)}
        onConfirm={() => {
          setAsking(false);
          void flow.readLatest();
        }}
      />
    </>
  );
}

/** What is being read or saved, and how that stands. It stays in sight, whichever scene is edited. */
function Operation({ flow }: { flow: ScriptFlow }) {
  const { pending, outcome } = useStore(flow.operation);
  const { error, failed } = useStore(flow.steps.state);
  const busy = useStore(flow.steps.state, isUserBusy);
  const { unsaved, isFormOpen } = useStore(flow.store);
  const isOffline = outcome?.computerOnline === false;
  const status = outcome?.status;
  const isInDoubt = status === "unconfirmed" || status === "not_started";
  const left = status === "conflict" ? pending?.change : unsaved;
  const offline = "请保持原解析电脑在线，未自动再次保存。";
  return (
    <>
      {!isFormOpen && <Notice text={error} />}
      <Notice kind="info" text={isOffline ? offline : status ? notes[status] : ""} />
      {pending && (
        <>
          <Button kind="link" title="查询原脚本回执" disabled={busy} onPress={flow.query} />
          {(failed || isOffline || isInDoubt) && (
            <Button title="按原编号核对操作" disabled={busy} onPress={flow.sendAgain} />
          )}
        </>
      )}
      {left && <Unsaved text={left} />}
    </>
  );
}

/** The user's own words, to be copied into the script as it is now. */
function Unsaved({ text: { title, scene } }: { text: ScriptText }) {
  const { line } = useTheme();
  const words = title ?? [scene?.name, scene?.visual, scene?.speech].filter(Boolean).join("\n\n");
  return (
    <View style={[styles.unsaved, { borderColor: line }]}>
      <Text kind="section">本次未保存的修改</Text>
      <ScrollView>
        <Text selectable>{words}</Text>
      </ScrollView>
    </View>
  );
}

const styles = StyleSheet.create({
  header: { gap: spaces.small, paddingHorizontal: 12, paddingBottom: spaces.small },
  top: { gap: spaces.small, paddingHorizontal: 12, paddingBottom: spaces.medium },
  line: { flexDirection: "row", alignItems: "center", gap: spaces.small },
  title: { flex: 1 },
  unsaved: {
    gap: spaces.small,
    maxHeight: 200,
    padding: spaces.large,
    borderWidth: 1,
    borderRadius: radii.card,
  },
});
