import { ScrollView, StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { BusyLine } from "@/paid/BusyLine";
import { useWaiting } from "@/paid/toolControls";
import { useWindowSize } from "@/platform/frame";
import { Button } from "@/ui/Button";
import { Notice } from "@/ui/Notice";
import { Sheet } from "@/ui/overlays/Sheet";
import { SheetHead } from "@/ui/overlays/SheetHead";
import { useFlow } from "@/ui/useFlow";
import { ScriptBody } from "./ScriptBody";
import { ScriptSubject } from "./ScriptSubject";
import { createScriptFlow, type ScriptFlow } from "./scriptFlow";
import { type ScriptScope, scriptFits } from "./scriptState";
import type { ScriptImage } from "./scriptTask";

interface OrlimScriptSheetProps extends ScriptScope {
  visible: boolean;
  /** Of a picture of the catalogs. */
  referencePreviewUrl?: string;
  onClose(): void;
  /** Takes the finished text into the form. */
  onApply(content: string, reference?: ScriptImage): Promise<unknown>;
}

const closeLabel = "关闭AI创意描述";

/** Has the words of a film written, from a topic or from the picture in the form. */
export const OrlimScriptSheet = ({ visible, ...content }: OrlimScriptSheetProps) => (
  <Sheet name={visible ? "script" : undefined} closeLabel={closeLabel} onClose={content.onClose}>
    {visible && <Content {...content} />}
  </Sheet>
);

const titles: Partial<Record<number, string>> = {
  405: "正在生成创意描述",
  417: "正在生成创意探店脚本",
};

function Content(props: Omit<OrlimScriptSheetProps, "visible">) {
  const { referencePreviewUrl, onClose, onApply, ...scope } = props;
  const flow = useFlow(() => createScriptFlow(scope, onApply));
  const { height } = useWindowSize();
  return (
    <View style={[styles.sheet, { height: height * 0.7 }]}>
      <SheetHead
        title={titles[scope.profileId] ?? "AI 智能推理创意"}
        closeLabel={closeLabel}
        style={styles.head}
        onClose={onClose}
      />
      <BusyLine flow={flow} />
      <ScrollView keyboardShouldPersistTaps="handled" contentContainerStyle={styles.column}>
        <ScriptSubject flow={flow} previewUrl={referencePreviewUrl} />
        <Warning flow={flow} />
        <ScriptBody flow={flow} />
      </ScrollView>
      <Foot flow={flow} />
    </View>
  );
}

/** What went wrong, or why the script on show is not for the form as it stands. */
function Warning({ flow }: { flow: ScriptFlow }) {
  const error = useStore(flow.steps.state, (state) => state.error);
  const state = useStore(flow.store);
  const fits = scriptFits(flow.scope, state);
  const topic = fits.topic || state.quote ? "" : "短剧主题已修改，当前显示的是上一次生成的文案。";
  const stale = fits.context ? topic : "视频参数已变化，请按当前参数重新生成剧本，原结果已保留。";
  return <Notice text={error || stale} />;
}

function Foot({ flow }: { flow: ScriptFlow }) {
  const state = useStore(flow.store);
  const isWaiting = useWaiting(flow);
  if (state.result?.status !== "completed" || state.quote) return null;
  const isFitting = Object.values(scriptFits(flow.scope, state)).every(Boolean);
  return (
    <View style={styles.foot}>
      <Button kind="main" title="去使用" disabled={isWaiting || !isFitting} onPress={flow.apply} />
    </View>
  );
}

const styles = StyleSheet.create({
  sheet: { flexShrink: 1 },
  head: { paddingTop: 12, paddingLeft: 16, paddingRight: 4 },
  column: { flexGrow: 1, gap: 14, padding: 16 },
  foot: { paddingHorizontal: 16, paddingBottom: 12 },
});
