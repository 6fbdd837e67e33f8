import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { isUserBusy } from "@/core/flow/steps";
import { StepError } from "@/projects/StepError";
import { BusySign } from "@/ui/BusySign";
import { Button } from "@/ui/Button";
import { Group } from "@/ui/Group";
import { HeaderButton } from "@/ui/HeaderButton";
import { Row } from "@/ui/Row";
import { Text } from "@/ui/Text";
import { spaces } from "@/ui/theme";
import { useFlow } from "@/ui/useFlow";
import { deviceText } from "../relay/ConnectionForm";
import type { RelayPlace } from "../relay/relayRecords";
import { ReferenceForm } from "./ReferenceForm";
import { ReferenceHistory } from "./ReferenceHistory";
import { ReferenceSheets } from "./ReferenceSheets";
import { ReferenceTaskView } from "./ReferenceTaskView";
import { createReferenceFlow, projectLabel, type ReferenceFlow } from "./referenceFlow";
import { type ReferenceReceipt, referenceTerminal } from "./referenceRecords";

/** Has the user's desktop client keep someone's likeness, which can then speak in films. */
export function AvatarReferenceScreen({ accountId, teamId }: RelayPlace) {
  const flow = useFlow(() => createReferenceFlow({ accountId, teamId }));
  const { projectId, pending, sheet } = useStore(flow.store);
  const { connection } = useStore(flow.relay.store);
  const busy = useStore(flow.steps.state, isUserBusy);
  return (
    <View style={styles.page}>
      <View>
        <View style={styles.heading}>
          <Text kind="heading">照片 / 视频参考形象</Text>
          <HeaderButton
            title="创建记录"
            disabled={busy || projectId === ""}
            onPress={flow.openHistory}
          />
        </View>
        <Text kind="small">选择自有照片或视频，保存到项目后用于分身成片。</Text>
      </View>
      {!sheet && <StepError steps={flow.steps} />}
      <Group>
        <Row
          title="执行电脑"
          note={connection?.connected ? deviceText(connection.device) : undefined}
          value={connection?.connected === false ? "连接本人电脑" : undefined}
          disabled={busy}
          onPress={() => flow.openSheet("computer")}
        />
      </Group>
      {pending ? <Creation flow={flow} receipt={pending} /> : <ReferenceForm flow={flow} />}
      <Group>
        <Row
          title="项目形象"
          value="查看已保存形象"
          disabled={busy || projectId === ""}
          onPress={flow.openCatalogue}
        />
      </Group>
      {busy && !sheet && <BusySign />}
      <ReferenceSheets flow={flow} place={{ accountId, teamId }} />
      <ReferenceHistory flow={flow} />
    </View>
  );
}

/** What was asked for, and what has come of it. */
function Creation({ flow, receipt }: { flow: ReferenceFlow; receipt: ReferenceReceipt }) {
  const task = useStore(flow.store, (state) => state.outcome);
  const steps = useStore(flow.steps.state);
  const busy = isUserBusy(steps);
  const project = useStore(flow.store, projectLabel);
  const { name, source } = receipt;
  return (
    <Group style={styles.card}>
      <View>
        <Text kind="title">{name}</Text>
        <Text kind="note">{source ? `${project} · ${source.name}` : project}</Text>
        <Text kind="note">原配置和使用授权已保留。</Text>
      </View>
      {task ? (
        <ReferenceTaskView flow={flow} task={task} />
      ) : (
        <>
          <Text kind="section">{steps.busy ? "正在核对原提交结果…" : "原提交结果待核对"}</Text>
          <Button title="核对原形象结果" disabled={busy} onPress={() => flow.read(receipt)} />
          <Button title="按原配置提交或核对" disabled={busy} onPress={flow.submit} />
          <Button
            kind="link"
            title="停止后续创建"
            disabled={busy}
            onPress={() => flow.stop(receipt)}
          />
        </>
      )}
      {task && referenceTerminal(task) && (
        <Button kind="main" title="创建另一个形象" disabled={busy} onPress={flow.startAnew} />
      )}
    </Group>
  );
}

const styles = StyleSheet.create({
  page: { flexGrow: 1, gap: spaces.large },
  heading: { flexDirection: "row", alignItems: "center", justifyContent: "space-between" },
  card: { gap: spaces.medium, padding: spaces.large },
});
