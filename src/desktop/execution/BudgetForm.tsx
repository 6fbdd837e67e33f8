import { useStore } from "zustand";
import { isUserBusy } from "@/core/flow/steps";
import { timeText } from "@/core/timeText";
import { Arrival } from "@/ui/Arrival";
import { Button, ButtonRow } from "@/ui/Button";
import { Field } from "@/ui/Field";
import { Text } from "@/ui/Text";
import type { BudgetFlow } from "./budgetFlow";
import { budgetStateLabels, type DesktopBudget } from "./desktopBudget";
import { Panel } from "./Panel";

interface BudgetFormProps {
  flow: BudgetFlow;
  title: string;
  flat: boolean;
}

/** What a plan may cost: the ceilings, how much of them is spent, and how to agree to others. */
export function BudgetForm({ flow, title, flat }: BudgetFormProps) {
  const { budget, receipt, isEditing } = useStore(flow.store);
  const isPending = receipt?.kind === "pending";
  const isAsking = !isPending && (!flat || !budget || isEditing);
  return (
    <Panel title={title} steps={flow.steps} flat={flat}>
      <Text kind="note">
        分别填写本次方案允许使用的普通算力和 AIGC
        算力上限。服务端按实际步骤计费，超过上限时停止后续付费请求；此上限不是固定总价。
      </Text>
      {receipt && <Confirmation flow={flow} flat={flat} />}
      {budget && <Budget flow={flow} budget={budget} canEdit={flat && !isPending && !isEditing} />}
      {isAsking && <Ceilings flow={flow} />}
      {!isPending && <Quote flow={flow} />}
    </Panel>
  );
}

function Confirmation({ flow, flat }: Pick<BudgetFormProps, "flow" | "flat">) {
  const receipt = useStore(flow.store, (state) => state.receipt);
  const busy = useStore(flow.steps.state, isUserBusy);
  const isPending = receipt?.kind === "pending";
  return (
    <>
      {!flat && (
        <Text kind="note" selectable>
          确认编号：{receipt?.requestId}
        </Text>
      )}
      {receipt?.kind === "stopped" && <Text kind="small">原确认已停止，可以重新核对预算。</Text>}
      {isPending && (
        <Text kind="small" tone="error">
          原确认结果待核对。请查询原回执、重试原确认或先停止原确认。
        </Text>
      )}
      <Button kind="link" title="核对原预算状态" disabled={busy} onPress={flow.query} />
      {isPending && (
        <ButtonRow>
          <Button title="重试原预算确认" disabled={busy} onPress={flow.approveAgain} />
          <Button title="停止原预算确认" disabled={busy} onPress={flow.stopApproval} />
        </ButtonRow>
      )}
    </>
  );
}

interface BudgetProps {
  flow: BudgetFlow;
  budget: DesktopBudget;
  canEdit: boolean;
}

function Budget({ flow, budget, canEdit }: BudgetProps) {
  const busy = useStore(flow.steps.state, isUserBusy);
  const isActive = budget.state === "active";
  return (
    <>
      <Text kind="section">{budgetStateLabels[budget.state]}</Text>
      <Text kind="small">
        普通算力：已用或预占 {budget.basicUsedPoints} / 上限 {budget.basicMaxPoints}
      </Text>
      <Text kind="small">
        AIGC 算力：已用或预占 {budget.aigcUsedPoints} / 上限 {budget.aigcMaxPoints}
      </Text>
      <Text kind="small">
        待确认付费回执 {budget.unconfirmedCalls} 笔 · 有效至 {timeText(budget.expiresAt)}
      </Text>
      {isActive && <Button title="停止后续付费请求" disabled={busy} onPress={flow.stop} />}
      <Text kind="note">
        停止预算保留已提交请求的回执，结果待确认的预占不会自动退回。修改预算会计入同一方案此前已用和预占的算力。
      </Text>
      {canEdit && (
        <Button
          title={isActive ? "调整预算上限" : "重新核对预算上限"}
          disabled={busy}
          onPress={flow.edit}
        />
      )}
    </>
  );
}

function Ceilings({ flow }: { flow: BudgetFlow }) {
  const { basic, aigc, isReady, receipt } = useStore(flow.store);
  const busy = useStore(flow.steps.state, isUserBusy);
  const hasFailed = useStore(flow.steps.state, (state) => state.failed);
  const isFilled = basic.trim() !== "" && aigc.trim() !== "";
  const field = { keyboardType: "decimal-pad", maxLength: 16, editable: isReady && !busy } as const;
  return (
    <>
      <Text kind="small">普通算力上限</Text>
      <Field
        {...field}
        label="普通算力预算上限"
        placeholder="请输入上限，例如 10"
        value={basic}
        onChangeText={(basic) => flow.type({ basic })}
      />
      <Text kind="small">AIGC 算力上限</Text>
      <Field
        {...field}
        label="AIGC算力预算上限"
        placeholder="不使用时填 0"
        value={aigc}
        onChangeText={(aigc) => flow.type({ aigc })}
      />
      <Button
        title="核对预算与团队余额"
        disabled={busy || !isReady || !isFilled}
        onPress={flow.quote}
      />
      {hasFailed && !isReady && !receipt && (
        <Text kind="note">请返回配置，重新核对方案后即可确认预算。</Text>
      )}
    </>
  );
}

function Quote({ flow }: { flow: BudgetFlow }) {
  const quote = useStore(flow.store, (state) => state.quote);
  const busy = useStore(flow.steps.state, isUserBusy);
  if (!quote) return null;
  const until = new Date(quote.expiresAt).toLocaleTimeString("zh-CN");
  return (
    <Arrival>
      <Text>
        确认上限：普通 {quote.basicMaxPoints} · AIGC {quote.aigcMaxPoints}
      </Text>
      <Text kind="small">
        当前团队余额：普通 {quote.basicBalance} · AIGC {quote.aigcBalance}
      </Text>
      <Text kind="note">核验有效至 {until}。确认预算本身不扣费。</Text>
      <Button kind="main" title="确认本次预算上限" disabled={busy} onPress={flow.confirm} />
    </Arrival>
  );
}
