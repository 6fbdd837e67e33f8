/*
 * Shows what became of a paid speech and offers the steps that fit its state. The page opens only
 * when the view is open and the store holds a receipt. Everything shown follows the store's task:
 * while there is none, the words for an unheard submission stand in, and once it has a file the
 * sound can be played. The buttons call the flow's own operations, whose results come back through
 * the same store.
 */
import type { ReactNode } from "react";
import { ActivityIndicator, StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { BusyLine } from "@/paid/BusyLine";
import { FinishedMedia } from "@/paid/FinishedMedia";
import type { SavedStatus } from "@/paid/saved/savedStates";
import { isFinal, isMoving } from "@/paid/taskStates";
import { useLasting, useWaiting } from "@/paid/toolControls";
import { UnsentNote } from "@/paid/UnsentNote";
import { Button } from "@/ui/Button";
import { Group } from "@/ui/Group";
import { Notice } from "@/ui/Notice";
import { PageOverlay } from "@/ui/overlays/PageOverlay";
import { Text } from "@/ui/Text";
import { useTheme } from "@/ui/theme";
import { useUnheard } from "../useUnheard";
import type { SynthesisSheetProps } from "./SynthesisQuoteSheet";

/**
 * The Record type makes a new SavedStatus fail to compile until it has a title here.
 */
const titles: Record<SavedStatus, string> = {
  processing: "配音处理中",
  awaiting_resume: "原配音还有分段待继续",
  unconfirmed: "原配音结果待核对",
  save_pending: "原配音保存待核对",
  blocked: "原配音处理待核对",
  failed: "配音未完成",
  ready: "配音已完成",
  removed: "原配音素材已移除",
  cancelled: "未提交操作已关闭",
};

/**
 * `leave` is used while the finished task has a file, `next` when it ended without one. Here both
 * read the same; a caller can tell them apart through `words`.
 */
const usualWords = { next: "继续文案配音", leave: "继续文案配音" };

interface SynthesisPageProps extends SynthesisSheetProps {
  view: { isOpen: boolean; close(): void };
  /** Stands first among what can be done with a finished sound. */
  action?: ReactNode;
  /** How the next text is begun with, and how that is called while there is a sound to be used. */
  words?: typeof usualWords;
}

/** The speech that was paid for, from its submission to its place in the library. */
export function SynthesisPage({ flow, view, ...props }: SynthesisPageProps) {
  // As the key of Outcome, the id makes a new receipt start with fresh component state, including
  // the wait for a first answer in Actions.
  const requestId = useStore(flow.store, ({ receipt }) => receipt?.requestId);
  return (
    <PageOverlay
      visible={view.isOpen && requestId !== undefined}
      title={flow.tool.title}
      backLabel="返回配音文本"
      onBack={view.close}
    >
      <Outcome key={requestId} flow={flow} {...props} />
    </PageOverlay>
  );
}

function Outcome({ flow, nameOf, action, words }: Omit<SynthesisPageProps, "view">) {
  const task = useStore(flow.store, (state) => state.task);
  const error = useStore(flow.steps.state, (state) => state.error);
  const { muted } = useTheme();
  const unheard = useUnheard(flow, "原配音提交结果待核对");
  // Without a task all four are undefined, and the parts below drop out. A duration of 0 is still
  // shown, as it is compared with undefined; 12.34 reads as 12.3. The message is turned into a
  // boolean first, because React Native can't render a bare empty string outside Text.
  const { source, file, duration, message } = task ?? {};
  return (
    <View style={styles.column}>
      <BusyLine flow={flow} />
      <Group style={styles.card}>
        <View style={styles.heading}>
          <Text kind="heading" accessibilityLiveRegion="polite">
            {task ? titles[task.status] : unheard.title}
          </Text>
          {task && isMoving(task) && <ActivityIndicator color={muted} />}
        </View>
        {!task && unheard.isUnsent && <UnsentNote />}
        {source && (
          <Text>
            {nameOf(source)} · {task?.segmentsReady}/{task?.segmentsTotal}段
          </Text>
        )}
        {!!message && <Text>{message}</Text>}
        {duration !== undefined && <Text kind="note">时长 {duration.toFixed(1)}秒</Text>}
        {task?.billingReview && (
          <Text kind="note">供应商用量仍待核账，保留已确认费用范围，未追加扣费。</Text>
        )}
      </Group>
      {file && (
        <FinishedMedia
          flow={flow}
          file={file}
          title="播放配音"
          kind={action ? "plain" : "main"}
          failure="原配音暂不可播放"
        />
      )}
      {file && action}
      <Actions flow={flow} words={words} />
      <Notice text={error} />
    </View>
  );
}

/**
 * Checking the result is offered in every state. Cancelling is possible only before a task is
 * known, and beginning the next text only after the task is final. Each button is disabled while
 * the flow is waiting.
 */
function Actions({ flow, words = usualWords }: Pick<SynthesisPageProps, "flow" | "words">) {
  const task = useStore(flow.store, (state) => state.task);
  const disabled = useWaiting(flow);
  const hasFailed = useStore(flow.steps.state, ({ failed }) => failed);
  // Mostly the first answer is there before anyone could want something else.
  const isSlow = useLasting(!task, 5000);
  // Retrying is offered after five seconds without a task, or at once when a step has failed. As
  // soon as a task arrives it disappears, and resuming is then offered only for `awaiting_resume`.
  const isUnanswered = !task && (isSlow || hasFailed);
  return (
    <>
      {isUnanswered && (
        <Button
          kind="main"
          title="按原配音回执重试登记"
          disabled={disabled}
          onPress={flow.resume}
        />
      )}
      {task?.status === "awaiting_resume" && (
        <Button kind="main" title="继续原配音剩余分段" disabled={disabled} onPress={flow.resume} />
      )}
      <Button title="核对原配音结果" disabled={disabled} onPress={flow.query} />
      {!task && <Button title="关闭未提交的配音操作" disabled={disabled} onPress={flow.cancel} />}
      {task && isFinal(task) && (
        <Button
          kind={task.file ? "plain" : "main"}
          title={task.file ? words.leave : words.next}
          disabled={disabled}
          onPress={flow.next}
        />
      )}
    </>
  );
}

/**
 * `space-between` keeps the spinner at the far edge of the heading.
 */
const styles = StyleSheet.create({
  column: { gap: 12, paddingHorizontal: 16 },
  card: { gap: 8, padding: 16 },
  heading: { flexDirection: "row", alignItems: "center", justifyContent: "space-between" },
});
