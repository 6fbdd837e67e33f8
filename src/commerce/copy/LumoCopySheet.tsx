import { View } from "react-native";
import { useStore } from "zustand";
import { BusyLine } from "@/paid/BusyLine";
import { Proof } from "@/paid/Proof";
import { useWaiting } from "@/paid/toolControls";
import { Button } from "@/ui/Button";
import { Notice } from "@/ui/Notice";
import { Text } from "@/ui/Text";
import { useFlow } from "@/ui/useFlow";
import { Rested } from "../sheets/Rested";
import { Sheet } from "../sheets/Sheet";
import { type CopyFlow, createCopyFlow } from "./copyFlow";
import { legible } from "./copyLines";
import {
  type CopyQuote,
  type CopyReceipt,
  type CopyScope,
  copyFits,
  copyKind,
  copyModel,
  copyReceiptKey,
  picturesIn,
} from "./copyTask";

interface LumoCopySheetProps extends CopyScope {
  /** Leads on without a text that was paid for. */
  onSkip?(): void;
  onClose(): void;
  /** Takes the text into the form and closes the sheet, or fails with the reason. */
  onUse(content: string): unknown;
}

const titles = { selling: "识别商品卖点", script: "生成带货脚本", copy: "AI生成台词" };

/** Has the texts of a selling film written from its pictures. */
export function LumoCopySheet(props: LumoCopySheetProps) {
  const { input, applyKey, onClose } = props;
  // What was priced or written for one form says nothing of another.
  const identity = JSON.stringify([copyReceiptKey(props), input, applyKey]);
  return (
    <Sheet title={titles[copyKind(input)]} onClose={onClose}>
      <Content key={identity} {...props} />
    </Sheet>
  );
}

function Content({ onSkip, onClose, onUse, ...scope }: LumoCopySheetProps) {
  const flow = useFlow(() => createCopyFlow(scope, { onClose, onUse }));
  const { quote, receipt, result } = useStore(flow.store);
  const error = useStore(flow.steps.state, (state) => state.error);
  const isWaiting = useWaiting(flow);
  return (
    <View style={{ gap: 12 }}>
      {result?.message && <Text>{result.message}</Text>}
      {result?.content && (
        <Text selectable tone="ink">
          {legible(result.content, scope)}
        </Text>
      )}
      {quote && <Proof key={quote.quoteToken} quoteToken={quote.quoteToken} kind="text" />}
      {quote && <Price quote={quote} />}
      {/* A long text stands above. */}
      <BusyLine flow={flow} />
      <Notice text={error} />
      {isWaiting ? (
        <Text kind="note">正在处理，请稍候</Text>
      ) : receipt ? (
        <Ordered flow={flow} receipt={receipt} />
      ) : quote ? (
        <Rested>
          <Button kind="main" title="确认算力并生成" onPress={flow.confirm} />
        </Rested>
      ) : (
        <Button title="重新获取报价" onPress={flow.getQuote} />
      )}
      {onSkip && !receipt && !isWaiting && <Button title="不用AI，自己填写" onPress={onSkip} />}
    </View>
  );
}

const Price = ({ quote: { binding, points, bucket } }: { quote: CopyQuote }) => (
  <Text kind="note">
    {picturesIn(binding)} 张图片 · {copyModel.name} · {points} 点
    {bucket === "aigc" ? " AIGC" : "普通"}算力
  </Text>
);

/** All that can be done about a text that was ordered. */
function Ordered({ flow, receipt }: { flow: CopyFlow; receipt: CopyReceipt }) {
  const { result, isUnregistered } = useStore(flow.store);
  const isSettled = result !== undefined && result.status !== "unconfirmed";
  const isFitting = copyFits(receipt, flow.scope);
  return (
    <>
      {result?.content && isFitting && (
        <Button kind="main" title="填入当前表单" onPress={flow.use} />
      )}
      {result?.content && !isFitting && (
        <Text kind="note">当前表单已变化，此文案可复制正文后使用。</Text>
      )}
      {!isSettled && <Button title="核对原文案" onPress={flow.query} />}
      {(isUnregistered || (!isSettled && result?.retryable)) && (
        <Button title="按原编号提交" onPress={flow.retrySubmit} />
      )}
      {(isSettled || isUnregistered) && (
        <Button title={isUnregistered ? "关闭未登记请求" : "关闭此回执"} onPress={flow.discard} />
      )}
    </>
  );
}
