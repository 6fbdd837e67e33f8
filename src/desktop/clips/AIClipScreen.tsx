import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { isUserBusy } from "@/core/flow/steps";
import { BusySign } from "@/ui/BusySign";
import { HeaderButton } from "@/ui/HeaderButton";
import { Notice } from "@/ui/Notice";
import { Text } from "@/ui/Text";
import { spaces } from "@/ui/theme";
import { useFlow } from "@/ui/useFlow";
import { DesktopBudgetPanel } from "../execution/DesktopBudgetPanel";
import { ConnectionSheet, deviceText } from "../relay/ConnectionForm";
import { RequestBox } from "../relay/RequestBox";
import type { DesktopDraft, RelayPlace } from "../relay/relayRecords";
import { ClipFormPage } from "./ClipFormPage";
import { ClipPicker, type PickerName } from "./ClipPicker";
import { type ClipFlow, createClipFlow, isLocked } from "./clipFlow";

/** Has the user's desktop client make short films from the media of a project. */
export function AIClipScreen({ accountId, teamId }: RelayPlace) {
  const flow = useFlow(() => createClipFlow({ accountId, teamId }));
  const [picker, setPicker] = useState<PickerName>();
  const [isConnecting, setConnecting] = useState(false);
  const draft = useStore(flow.store, (state) => state.draft);
  const { connection } = useStore(flow.relay.store);
  const { busy, error, timed } = useStore(flow.steps.state);
  const isLoaded = useStore(flow.request.store, (state) => state.isLoaded);
  const isWaiting = busy && !timed;

  /** Leads to the projects, or to the computer that has them. */
  function openProjects() {
    if (!flow.isOnline()) return setConnecting(true);
    setPicker("project");
    if (!flow.store.getState().catalogue) void flow.readProjects();
  }

  async function pair(ticket: string) {
    const isPaired = await flow.pair(ticket);
    if (isPaired) setConnecting(false);
    return isPaired;
  }

  return (
    <View style={styles.page}>
      <Notice text={error} />
      <RequestBox
        request={flow.request}
        steps={flow.steps}
        awaited={{ catalogue: "项目目录", draft: "成片方案" }}
        checkTitle="核对原操作结果"
        leaveTitle="返回配置，保留任务记录"
        onCheck={flow.check}
        onLeave={flow.abandon}
      />
      {draft ? (
        <Plan key={draft.requestId} flow={flow} draft={draft} place={{ accountId, teamId }} />
      ) : (
        <ClipFormPage flow={flow} onProjects={openProjects} onPick={setPicker} />
      )}
      <View style={styles.foot}>
        <HeaderButton
          title={`${connection?.connected ? deviceText(connection.device) : "连接执行电脑"} ›`}
          disabled={isWaiting}
          onPress={() => setConnecting(true)}
        />
        <HeaderButton title="任务记录" onPress={() => setPicker("history")} />
      </View>
      {isWaiting && <BusySign />}
      <ClipPicker flow={flow} place={{ accountId, teamId }} name={picker} onPick={setPicker} />
      <ConnectionSheet
        visible={isConnecting}
        closeLabel="关闭成片电脑连接"
        relay={flow.relay}
        steps={flow.steps}
        isLoaded={isLoaded}
        note="由本人授权的在线Tarvo电脑版分析、配音与合成，完成后同步到团队成片。"
        isolatedNote="隔离电脑只验证编码与文件流转，不调用真实 AI 生成。"
        onCheck={async () => {
          if ((await flow.connect()) && flow.isOnline()) setConnecting(false);
        }}
        onPair={pair}
        onDisconnect={async () => {
          if (await flow.disconnect()) setConnecting(false);
        }}
        onClose={() => setConnecting(false)}
      />
    </View>
  );
}

interface PlanProps {
  flow: ClipFlow;
  draft: DesktopDraft;
  place: RelayPlace;
}

/** What the desktop client would make, and what is still missing for it. */
function Plan({ flow, draft, place }: PlanProps) {
  const steps = useStore(flow.steps.state);
  const request = useStore(flow.request.store);
  const { title, summary, missing, estimate, requestId, executionReady } = draft;
  return (
    <View style={styles.plan}>
      <View style={styles.foot}>
        <Text kind="heading">核对成片方案</Text>
        <HeaderButton
          title="修改配置"
          disabled={isLocked(steps, request) || isUserBusy(steps)}
          onPress={flow.edit}
        />
      </View>
      <Text kind="section">{title}</Text>
      <View>
        {summary.map((line) => (
          <Text key={line} kind="small">
            {line}
          </Text>
        ))}
      </View>
      {missing.map((line) => (
        <Text key={line} kind="small" tone="error">
          {line}
        </Text>
      ))}
      {estimate.label !== "" && <Text kind="small">{estimate.label}</Text>}
      {missing.length === 0 && (
        <DesktopBudgetPanel
          {...place}
          flat
          draftRequestId={requestId}
          executionReady={executionReady}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flexGrow: 1, gap: spaces.large },
  plan: { gap: spaces.large },
  foot: { flexDirection: "row", alignItems: "center", justifyContent: "space-between" },
});
