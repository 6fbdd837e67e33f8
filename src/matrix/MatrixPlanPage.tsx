import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { isUserBusy } from "@/core/flow/steps";
import { isOnline } from "@/desktop/relay/relayRecords";
import { Button } from "@/ui/Button";
import { HeaderButton } from "@/ui/HeaderButton";
import { Text } from "@/ui/Text";
import { spaces } from "@/ui/theme";
import { VoiceConsent } from "@/ui/VoiceConsent";
import type { MatrixFlow } from "./matrixFlow";
import { accountOf, type MatrixInput } from "./matrixInput";
import { matrixPlatformNames } from "./matrixPlatforms";
import type { MatrixPlan } from "./matrixRecords";

/** What the computer would publish, to be agreed to. */
export function MatrixPlanPage({ flow, input }: { flow: MatrixFlow; input: MatrixInput }) {
  const plan = useStore(flow.store, (state) => state.plan);
  const planState = useStore(flow.planning.store, ({ state }) => state);
  const busy = useStore(flow.steps.state, isUserBusy);
  const { publishTitle, publishPlatform, publishAccountIds } = input.parameters;
  const { connection } = useStore(flow.relay.store);
  const isOff = connection && !isOnline(connection);
  const isAsking = useStore(flow.steps.state, (steps) => steps.busy);
  const isAwaited = planState === "pending" || (planState === "" && isAsking);
  const awaited = isOff ? "原电脑当前离线，开机后继续核对方案…" : "原电脑正在核对方案…";
  /** Also one that has come, but ran out since. */
  const isOver = planState === "expired" || planState === "completed";
  const unanswered = isOver ? "方案已过期或不可用，请修改配置后重新核对。" : "原方案结果待核对";
  return (
    <View style={styles.column}>
      <View style={styles.heading}>
        <Text kind="heading">核对发布方案</Text>
        <HeaderButton
          title="修改配置"
          disabled={busy || planState === "pending"}
          onPress={flow.reset}
        />
      </View>
      <Text kind="section">{publishTitle}</Text>
      <Text kind="small">
        {matrixPlatformNames[publishPlatform]} · {input.assetIds.length} 个视频 ·{" "}
        {publishAccountIds.length} 个账号
      </Text>
      {plan ? (
        <Plan flow={flow} plan={plan} input={input} />
      ) : (
        <Text kind="small">{isAwaited ? awaited : unanswered}</Text>
      )}
      <Button kind="link" title="查询原方案" disabled={busy} onPress={flow.queryPlan} />
      {planState === "unconfirmed" && (
        <Button kind="link" title="按原配置核对提交" disabled={busy} onPress={flow.resendPlan} />
      )}
    </View>
  );
}

interface PlanProps {
  flow: MatrixFlow;
  plan: MatrixPlan;
  input: MatrixInput;
}

function Plan({ flow, plan, input }: PlanProps) {
  const consent = useStore(flow.store, (state) => state.consent);
  const busy = useStore(flow.steps.state, isUserBusy);
  const { summary, missing, ready } = plan;
  return (
    <>
      {summary.map((line) => (
        <Text key={line} kind="small">
          {line}
        </Text>
      ))}
      {missing.map((line) => (
        <Text key={line} kind="small" tone="error">
          {line}
        </Text>
      ))}
      <Text kind="note">
        视频按选择顺序依次分配给账号，账号用完后从首个继续。由本人授权的原电脑执行。
      </Text>
      <View>
        {input.assetIds.map((id, place) => (
          <Text key={id} kind="small">
            视频 {place + 1} → 账号 {accountOf(input, place)}
          </Text>
        ))}
      </View>
      {!ready && <Text kind="small">请更新原电脑的手机版矩阵协议后重新核对方案。</Text>}
      {ready && missing.length === 0 && (
        <>
          <VoiceConsent
            checked={consent}
            label="同意矩阵发布"
            text="我已核对视频、账号、标题和作者声明，确认有权发布这些内容。"
            disabled={busy}
            onChange={() => flow.setConsent(!consent)}
          />
          <Button
            kind="main"
            title="确认并开始发布"
            disabled={busy || !consent}
            onPress={flow.confirm}
          />
        </>
      )}
    </>
  );
}

const styles = StyleSheet.create({
  column: { gap: spaces.medium },
  heading: { flexDirection: "row", alignItems: "center", justifyContent: "space-between" },
});
