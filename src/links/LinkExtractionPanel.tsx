import { ActivityIndicator, ScrollView, StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import type { CloudFile } from "@/library/cloudRecords";
import { BusyLine } from "@/paid/BusyLine";
import { QuoteAgreement } from "@/paid/QuoteAgreement";
import { useWaiting } from "@/paid/toolControls";
import { ActionButtons } from "@/ui/ActionButtons";
import { Button } from "@/ui/Button";
import { Notice } from "@/ui/Notice";
import { Sheet } from "@/ui/overlays/Sheet";
import { Text } from "@/ui/Text";
import { useTheme } from "@/ui/theme";
import { LinkSound } from "./LinkSound";
import { LinkText } from "./LinkText";
import type { LinkExtractionFlow } from "./linkFlow";
import { isOver } from "./linkRecords";

interface LinkExtractionPanelProps {
  flow: LinkExtractionFlow;
  /** Takes the sound of a video over; without it the sound can only be heard and saved. */
  onSelect?(file: CloudFile): unknown;
}

const taskTitles = {
  processing: "正在核对完整音轨",
  awaiting_resume: "原链接待继续",
  save_pending: "原完整音轨保存待核对",
  prepared: "完整音轨已核对",
  ready: "完整链接音频已保存",
  removed: "原链接音频已移除",
  failed: "原链接处理未完成",
  blocked: "原链接处理待核对",
  cancelled: "原链接操作已关闭",
  closed: "原音轨缓存已清理",
};
const resultTitles = {
  not_submitted: "原语音识别尚未提交",
  unconfirmed: "原识别结果待核对",
  completed: "完整文案已提取",
  failed: "原识别未完成",
  cancelled: "未提交的识别已关闭",
};
const quoteWords = {
  consent: "同意本次文案提取报价",
  consentText: "我已核对完整来源与普通算力",
  confirm: "确认报价并提取完整文案",
};
const terms =
  "识别完整原音轨，以上为本次预占上限，按原回执结算。不会自动合成配音或视频；中断后查询原请求，避免重复收费。";

/** Comes up with the link that is being read, from its source to what there is to take. */
export function LinkExtractionPanel({ flow, onSelect }: LinkExtractionPanelProps) {
  const isOpen = useStore(flow.store, (state) => state.isOpen);
  return (
    <Sheet name={isOpen ? "link" : undefined} closeLabel="收起链接结果" onClose={flow.closeSheet}>
      <ScrollView style={styles.scroller} contentContainerStyle={styles.column}>
        <Source flow={flow} />
        <Outcome flow={flow} onSelect={onSelect} />
        <Actions flow={flow} />
        <Button kind="link" title="返回原创作页面" onPress={flow.closeSheet} />
      </ScrollView>
    </Sheet>
  );
}

function Source({ flow }: { flow: LinkExtractionFlow }) {
  const { link, task, result, isPaidMissing } = useStore(flow.store);
  const { proof, url } = link?.source ?? {};
  const { muted } = useTheme();
  const isUnderway = (result ?? task)?.status === (result ? "unconfirmed" : "processing");
  const known = task ? taskTitles[task.status] : "原链接处理结果待核对";
  const ordered = result?.status ?? (isPaidMissing ? "not_submitted" : undefined);
  return (
    <View style={styles.source}>
      <Text kind="section">{flow.context.purpose === "text" ? "提取文案" : "提取音频"}</Text>
      <Text kind="note" selectable numberOfLines={2}>
        {url}
      </Text>
      <BusyLine flow={flow} />
      <View style={styles.status}>
        {isUnderway && <ActivityIndicator size="small" color={muted} />}
        <Text kind="entry">{ordered ? resultTitles[ordered] : known}</Text>
      </View>
      {proof && (
        <Text kind="small">
          {proof.source.title} · 完整音轨 {proof.duration.toFixed(1)}秒
        </Text>
      )}
      <Text kind="small">{result?.message || task?.message}</Text>
    </View>
  );
}

function Outcome({ flow, onSelect }: LinkExtractionPanelProps) {
  const { link, task, result, quote } = useStore(flow.store);
  const isUnsent = !link?.paid?.id && (!result || result.status === "not_submitted");
  if (result?.status === "completed") return <LinkText flow={flow} text={result.content} />;
  if (task?.file)
    return <LinkSound key={task.file.id} flow={flow} file={task.file} onSelect={onSelect} />;
  if (!quote || task?.status !== "prepared" || !isUnsent) return null;
  return (
    <>
      <Text kind="section">核对文案提取报价</Text>
      <QuoteAgreement flow={flow} words={quoteWords} notice={terms} />
    </>
  );
}

const finalTasks: (string | undefined)[] = ["ready", "removed", "failed", "cancelled", "closed"];
const resting: (string | undefined)[] = [undefined, "awaiting_resume", "blocked", "save_pending"];

/** What can be done about the link, as it now stands. */
function Actions({ flow }: { flow: LinkExtractionFlow }) {
  const { link, task, result, quote, isPaidMissing } = useStore(flow.store);
  const error = useStore(flow.steps.state, (state) => state.error);
  const disabled = useWaiting(flow);
  const isPaid = link?.paid !== undefined;
  const isUnsent = isPaid && (result?.status === "not_submitted" || isPaidMissing);
  const isDone = isPaid ? isOver(result) : finalTasks.includes(task?.status);
  const isPriceless = !isPaid && task?.status === "prepared" && !quote;
  const actions = [
    {
      title: "继续原链接处理",
      run: flow.resumeSource,
      on: !isPaid && resting.includes(task?.status),
    },
    { title: "按原回执继续识别", run: flow.resumePaid, on: isUnsent },
    { title: "核对文案提取报价", run: flow.getQuote, on: isPriceless },
    { title: isPaid ? "核对原识别结果" : "核对原链接结果", run: flow.query, on: true },
    { title: "关闭未完成的链接操作", run: flow.cancel, on: isPaid ? isUnsent : !isDone },
    { title: "关闭本次链接结果", run: flow.finish, on: isDone },
  ];
  return (
    <>
      <Notice text={error} />
      <ActionButtons actions={actions} disabled={disabled} />
    </>
  );
}

const styles = StyleSheet.create({
  scroller: { flexShrink: 1 },
  column: { gap: 12, paddingHorizontal: 16, paddingTop: 20, paddingBottom: 8 },
  source: { gap: 6 },
  status: { flexDirection: "row", alignItems: "center", gap: 8 },
});
