import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { isUserBusy } from "@/core/flow/steps";
import { BusySign } from "@/ui/BusySign";
import { Button } from "@/ui/Button";
import { Field } from "@/ui/Field";
import { Notice } from "@/ui/Notice";
import { PageOverlay } from "@/ui/overlays/PageOverlay";
import { Text } from "@/ui/Text";
import { spaces } from "@/ui/theme";
import { useFlow } from "@/ui/useFlow";
import { type DesktopTask, isBroken } from "../execution/desktopTask";
import type { AnalysisControlProps } from "./analysisTask";
import { type ContinuationFlow, createContinuationFlow } from "./continuationFlow";
import { type AnalysisContinuationReply, canGoOn, canInspect } from "./continuationRecords";
import { useTaskHost } from "./useTaskHost";

const inspectionTexts = {
  failed: "原解析已失败，已有阶段保留",
  cancelled: "原解析已停止，已有阶段保留",
  waiting: "原解析仍在处理，请先核对原结果",
  ready: "原结果已经完成，请返回核对原解析结果",
  missing: "电脑未查到完整受理记录，不能继续原解析",
  unconfirmed: "原受理结果仍不明，不能继续执行",
};
const statusTexts = {
  prepared: "新预算确认结果待核对",
  accepted: "原电脑已受理本次继续，仍使用原解析任务",
  not_started: "电脑尚未受理原继续确认，可按原编号明确重试",
  unconfirmed: "原电脑响应待核对，尚未重新提交",
  stopped: "已停止后续付费请求，原结果和检查点保留",
};

function textOf({ status, inspection }: AnalysisContinuationReply, isStart: boolean): string {
  if (status === "pending") return isStart ? "正在核对原继续受理结果" : "正在核对原解析检查点";
  if (status !== "inspected") return statusTexts[status];
  return inspection ? inspectionTexts[inspection] : "原检查点已核对";
}

/** Leads to how a stopped analysis goes on. */
export function AnalysisContinuationControls(props: AnalysisControlProps) {
  const host = useTaskHost(props);
  const flow = useFlow(() => createContinuationFlow(host));
  const isShown = useStore(flow.store, (state) => state.isShown);
  const { pending, outcome } = useStore(flow.operation);
  if (!pending && !isBroken(props.task.status)) return null;
  const isOpen = pending?.kind === "start" && !outcome?.nativeAccepted;
  return (
    <>
      <Button
        kind="link"
        title={isOpen ? "核对原继续记录" : "继续原解析"}
        onPress={() => flow.show(true)}
      />
      <PageOverlay
        visible={isShown}
        title="继续原解析"
        backLabel="返回解析任务"
        onBack={() => flow.show(false)}
      >
        <Steps flow={flow} task={props.task} />
      </PageOverlay>
    </>
  );
}

interface PartProps {
  flow: ContinuationFlow;
}

function Steps({ flow, task }: PartProps & { task: DesktopTask }) {
  const { isReady, ...stand } = useStore(flow.operation);
  const { pending, outcome } = stand;
  const error = useStore(flow.steps.state, (state) => state.error);
  const busy = useStore(flow.steps.state, isUserBusy);
  const isStart = pending?.kind === "start";
  return (
    <View style={styles.column}>
      <Text kind="note">
        从这次解析的原检查点继续，保留已完成的步骤。先核对原受理状态，再确认新的普通 / AIGC
        算力上限；确认后立即执行，可能按尚未完成的步骤计费。
      </Text>
      <Notice text={error} />
      {outcome && <Notice kind="info" text={textOf(outcome, isStart)} />}
      {outcome?.computerOnline === false && <Text kind="small">请保持原解析电脑在线。</Text>}
      {pending && <Latest flow={flow} />}
      {isReady && isBroken(task.status) && canInspect(stand) && (
        <Button
          kind="main"
          title={pending ? "重新核对原检查点" : "核对原检查点"}
          disabled={busy}
          onPress={flow.inspect}
        />
      )}
      {canGoOn(stand) && (
        <>
          <Ceilings flow={flow} />
          <Review flow={flow} />
        </>
      )}
      {isStart && outcome?.nativeAccepted && (
        <Text kind="note">返回任务页可查询原进度。重新进入只查询本次原确认，不会重复提交。</Text>
      )}
      {busy && <BusySign />}
    </View>
  );
}

/** What can be done about the step that was sent last. */
function Latest({ flow }: PartProps) {
  const { pending, outcome } = useStore(flow.operation);
  const { failed } = useStore(flow.steps.state);
  const busy = useStore(flow.steps.state, isUserBusy);
  const isStart = pending?.kind === "start";
  const status = outcome?.status;
  const isSettled = status === "stopped" || (isStart && outcome?.nativeAccepted);
  const isUnheard = outcome ? !outcome.computerOnline : !busy;
  const isInDoubt = status === "unconfirmed" || status === "not_started" || status === "prepared";
  return (
    <>
      <Button kind="link" title="查询原继续记录" disabled={busy} onPress={flow.query} />
      {!isSettled && (failed || isUnheard || isInDoubt) && (
        <Button
          title={isStart ? "按原编号确认继续" : "按原编号核对检查点"}
          disabled={busy}
          onPress={flow.sendAgain}
        />
      )}
      {isStart && status !== "stopped" && (
        <Button kind="grave" title="停止本次继续与预算" disabled={busy} onPress={flow.stop} />
      )}
    </>
  );
}

function Ceilings({ flow }: PartProps) {
  const { basic, aigc } = useStore(flow.store);
  const busy = useStore(flow.steps.state, isUserBusy);
  const field = { keyboardType: "decimal-pad", maxLength: 16, editable: !busy } as const;
  return (
    <>
      <Text kind="small">普通算力累计上限</Text>
      <Field
        {...field}
        label="继续解析普通算力上限"
        placeholder="请输入上限"
        value={basic}
        onChangeText={(basic) => flow.type({ basic })}
      />
      <Text kind="small">AIGC 算力累计上限</Text>
      <Field
        {...field}
        label="继续解析AIGC算力上限"
        placeholder="不使用时填 0"
        value={aigc}
        onChangeText={(aigc) => flow.type({ aigc })}
      />
      <Button
        title="核对继续解析预算"
        disabled={busy || basic.trim() === "" || aigc.trim() === ""}
        onPress={flow.quote}
      />
    </>
  );
}

/** What the user agrees to. */
function Review({ flow }: PartProps) {
  const quote = useStore(flow.store, (state) => state.quote);
  const busy = useStore(flow.steps.state, isUserBusy);
  if (!quote) return null;
  return (
    <>
      <Text kind="section">确认累计上限</Text>
      <Text>
        普通 {quote.basicMaxPoints} · AIGC {quote.aigcMaxPoints}
      </Text>
      <Text kind="small">
        此前已用或预占：普通 {quote.basicUsedPoints} · AIGC {quote.aigcUsedPoints}
        。新上限包含这部分，不会清零重新计算。
      </Text>
      <Text kind="small">
        当前可用余额：普通 {quote.basicBalance} · AIGC {quote.aigcBalance}；待确认付费回执{" "}
        {quote.unconfirmedCalls} 笔。已有步骤按原回执核对，不承诺自动退款。
      </Text>
      <Button kind="main" title="确认新预算并继续原解析" disabled={busy} onPress={flow.start} />
    </>
  );
}

const styles = StyleSheet.create({ column: { gap: spaces.medium, paddingHorizontal: 12 } });
