import { useEffect, useState } from "react";
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { isUserBusy } from "@/core/flow/steps";
import { StepError } from "@/projects/StepError";
import { BusySign } from "@/ui/BusySign";
import { Button } from "@/ui/Button";
import { HeaderButton } from "@/ui/HeaderButton";
import { Notice } from "@/ui/Notice";
import { spaces } from "@/ui/theme";
import { useFlow } from "@/ui/useFlow";
import { PlanReview } from "../execution/PlanReview";
import { ComputerNews } from "../relay/ComputerNews";
import { ConnectionSheet, computerText } from "../relay/ConnectionForm";
import type { RelayPlace } from "../relay/relayRecords";
import { AnalysisFormPage } from "./AnalysisFormPage";
import { AnalysisPicker, type PickerName } from "./AnalysisPicker";
import { type AnalysisFlow, createAnalysisFlow } from "./analysisFlow";

/** Has the user's desktop client take a film apart into its scenes, with what is seen and said in each. */
export function AnalysisScreen({ accountId, teamId }: RelayPlace) {
  const place = { accountId, teamId };
  const flow = useFlow(() => createAnalysisFlow(place));
  const [picker, setPicker] = useState<PickerName>();
  const [isConnecting, setConnecting] = useState(false);
  const plan = useStore(flow.store, (state) => state.plan);
  const isLoaded = useStore(flow.request.store, (request) => request.isLoaded);
  const { connection } = useStore(flow.relay.store);
  const busy = useStore(flow.steps.state, isUserBusy);
  const isPlanning = useStore(flow.request.store, ({ state }) => state === "pending");

  // Without a computer there is nothing to choose from.
  const isUnpaired = connection?.connected === false;
  useEffect(() => {
    if (isUnpaired) setConnecting(true);
  }, [isUnpaired]);

  /** Leads to what can be chosen, or to the computer that has it. */
  function pick(name: PickerName) {
    if (isUnpaired) return setConnecting(true);
    setPicker(name);
    const isKnown = flow.store.getState().catalogue !== undefined;
    if (name === "video" || (name === "project" && !isKnown)) void flow.readComputer();
  }

  async function closeAfter(step: Promise<boolean>) {
    const isDone = await step;
    if (flow.relay.store.getState().connection?.connected) setConnecting(false);
    return isDone;
  }

  return (
    <ComputerNews value={flow.relay.hear}>
      <View style={styles.page}>
        {!isConnecting && !picker && <StepError steps={flow.steps} />}
        {plan ? (
          <PlanReview
            key={plan.requestId}
            place={place}
            draft={plan}
            capabilityId="intelligent_analysis"
            title="确认解析方案"
            editTitle="返回配置"
            disabled={false}
            onEdit={flow.edit}
          />
        ) : (
          <AnalysisFormPage flow={flow} onPick={pick} />
        )}
        <Asked flow={flow} />
        <View style={styles.line}>
          <HeaderButton
            title={`${computerText(connection)} ›`}
            onPress={() => setConnecting(true)}
          />
          <HeaderButton title="解析记录" onPress={() => setPicker("history")} />
        </View>
        {(busy || isPlanning) && <BusySign />}
        <AnalysisPicker
          flow={flow}
          place={place}
          name={picker}
          onClose={() => setPicker(undefined)}
        />
        <ConnectionSheet
          visible={isConnecting}
          closeLabel="关闭电脑连接"
          words={{
            link: "解析电脑连接链接",
            check: connection?.connected ? "已连接，继续解析" : "核对电脑连接",
            pair: "连接本人电脑",
          }}
          relay={flow.relay}
          steps={flow.steps}
          isLoaded={isLoaded}
          note="智能解析由本人授权的在线Tarvo电脑版处理。手机选择视频、确认预算并查看结果，请保持原电脑在线。"
          isolatedNote="当前隔离电脑只验证协议与合成素材，不代表真实 AI 解析结果。"
          onCheck={() => void closeAfter(flow.readComputer())}
          onPair={(ticket) => closeAfter(flow.pair(ticket))}
          onClose={() => setConnecting(false)}
        />
      </View>
    </ComputerNews>
  );
}

/** What the desktop client was asked for and has not answered, and how to go on. */
function Asked({ flow }: { flow: AnalysisFlow }) {
  const planned = useStore(flow.request.store, (request) => request.state);
  const read = useStore(flow.catalogue.store, (request) => request.state);
  const busy = useStore(flow.steps.state, isUserBusy);
  const failed = useStore(flow.steps.state, (state) => state.failed);
  /** After a failure nothing is asked about by itself. */
  const isHeldUp = read === "pending" && failed;
  const isOpen = planned === "pending" || planned === "unconfirmed" || planned === "expired";
  return (
    <>
      {isOpen && (
        <>
          <Notice
            kind="info"
            text={`原解析方案${planned === "pending" ? "正在核验" : "结果待核对"}`}
          />
          <Button kind="link" title="查询原方案" disabled={busy} onPress={flow.check} />
        </>
      )}
      {planned === "unconfirmed" && (
        <Button kind="link" title="按原配置核对提交" disabled={busy} onPress={flow.resend} />
      )}
      {(read === "expired" || read === "unconfirmed" || isHeldUp) && (
        <Button kind="link" title="核对原项目目录" disabled={busy} onPress={flow.readComputer} />
      )}
    </>
  );
}

const styles = StyleSheet.create({
  page: { flexGrow: 1, gap: spaces.large },
  line: { flexDirection: "row", alignItems: "center", justifyContent: "space-between" },
});
