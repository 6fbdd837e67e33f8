/*
 * Shows either the form for the clips or, once the flow holds a draft, the plan to look over. The
 * flow owns the choices, the request and the connection, while the screen itself only remembers
 * which picker is open and whether the connection sheet shows. Steps that need the computer go
 * through the flow first, and their result decides whether a sheet opens, closes or stays.
 */
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { isUserBusy } from "@/core/flow/steps";
import { StepError } from "@/projects/StepError";
import { BusySign } from "@/ui/BusySign";
import { HeaderButton } from "@/ui/HeaderButton";
import { spaces } from "@/ui/theme";
import { useFlow } from "@/ui/useFlow";
import { PlanReview } from "../execution/PlanReview";
import { ComputerNews } from "../relay/ComputerNews";
import { ConnectionSheet, computerText } from "../relay/ConnectionForm";
import { RequestBox } from "../relay/RequestBox";
import { isLocked } from "../relay/relayedRequest";
import type { RelayPlace } from "../relay/relayRecords";
import { ClipFormPage } from "./ClipFormPage";
import { ClipPicker, type PickerName } from "./ClipPicker";
import { createClipFlow } from "./clipFlow";

/** Has the user's desktop client make short films from the media of a project. */
export function AIClipScreen({ accountId, teamId }: RelayPlace) {
  const flow = useFlow(() => createClipFlow({ accountId, teamId }));
  // Undefined while no picker is open.
  const [picker, setPicker] = useState<PickerName>();
  const [isConnecting, setConnecting] = useState(false);
  const draft = useStore(flow.store, (state) => state.draft);
  const { connection } = useStore(flow.relay.store);
  const steps = useStore(flow.steps.state);
  const request = useStore(flow.request.store);
  const isWaiting = isUserBusy(steps);

  /** Leads to the projects, or to the computer that has them. It may have been switched off meanwhile. */
  async function openProjects() {
    // Read from the store at the moment of the tap, as the screen doesn't subscribe to the
    // catalogue.
    const isUnread = !flow.store.getState().catalogue;
    // The picker opens only after the computer was reached; otherwise the connection sheet takes
    // its place, where the user can mend that.
    if (!(await flow.reach(isUnread))) return setConnecting(true);
    setPicker("project");
  }

  async function pair(ticket: string) {
    // A failed pairing leaves the sheet open for another try, and the result is handed on to the
    // sheet as well.
    const isPaired = await flow.pair(ticket);
    if (isPaired) setConnecting(false);
    return isPaired;
  }

  // The request box stands above both form and plan, so an open request can be checked or left
  // from either. The plan is keyed by its request id: a new plan mounts a fresh review that
  // inherits no state from the one before. Its editing is barred by the steps and the request
  // together, whereas the button for the computer looks at the steps alone, so that the connection
  // can still be reached while a request is open.
  return (
    <ComputerNews value={flow.relay.hear}>
      <View style={styles.page}>
        <StepError steps={flow.steps} />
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
          <PlanReview
            key={draft.requestId}
            place={{ accountId, teamId }}
            draft={draft}
            title="核对成片方案"
            editTitle="修改配置"
            disabled={isLocked(steps, request)}
            onEdit={flow.edit}
          />
        ) : (
          <ClipFormPage flow={flow} onProjects={openProjects} onPick={setPicker} />
        )}
        <View style={styles.foot}>
          <HeaderButton
            title={`${computerText(connection)} ›`}
            disabled={isWaiting}
            onPress={() => setConnecting(true)}
          />
          <HeaderButton title="任务记录" onPress={() => setPicker("history")} />
        </View>
        {(isWaiting || request.state === "pending") && <BusySign />}
        <ClipPicker flow={flow} place={{ accountId, teamId }} name={picker} onPick={setPicker} />
        <ConnectionSheet
          visible={isConnecting}
          closeLabel="关闭成片电脑连接"
          relay={flow.relay}
          steps={flow.steps}
          isLoaded={request.isLoaded}
          note="由本人授权的在线Tarvo电脑版分析、配音与合成，完成后同步到团队成片。"
          isolatedNote="隔离电脑只验证编码与文件流转，不调用真实 AI 生成。"
          onCheck={async () => {
            // The sheet closes only if the computer was reached.
            if (await flow.reach(true)) setConnecting(false);
          }}
          onPair={pair}
          onDisconnect={async () => {
            // Stays open if the disconnecting didn't succeed.
            if (await flow.disconnect()) setConnecting(false);
          }}
          onClose={() => setConnecting(false)}
        />
      </View>
    </ComputerNews>
  );
}

/**
 * The page grows to fill the room that its parent leaves.
 */
const styles = StyleSheet.create({
  page: { flexGrow: 1, gap: spaces.large },
  foot: { flexDirection: "row", alignItems: "center", justifyContent: "space-between" },
});
