import { useStore } from "zustand";
import { BusyLine } from "@/paid/BusyLine";
import { PriceColumn } from "@/paid/PriceSheet";
import { QuoteAgreement, QuoteProof } from "@/paid/QuoteAgreement";
import { useWaiting } from "@/paid/toolControls";
import { Button } from "@/ui/Button";
import { Notice } from "@/ui/Notice";
import { Sheet } from "@/ui/overlays/Sheet";
import { Text } from "@/ui/Text";
import type { PptOutlineFlow } from "./pptFlow";

const words = {
  consent: "同意PPT方案报价",
  consentText: "我已核对主题和算力报价",
  confirm: "确认报价并生成",
};

/** Comes up with the price of an outline, or with the request under way. */
export function PptSheet({ flow }: { flow: PptOutlineFlow }) {
  const isOpen = useStore(flow.store, (state) => state.isSheetOpen);
  const isQuoted = useStore(flow.store, ({ quote }) => quote !== undefined);
  const name = isQuoted ? "quote" : "request";
  const topic = useStore(flow.store, ({ quote, receipt }) => (quote ?? receipt?.quote)?.topic);
  const isEarlier = useStore(flow.store, ({ quote, receipt, retried }) =>
    quote ? retried !== undefined : receipt !== undefined,
  );
  const error = useStore(flow.steps.state, (state) => state.error);
  const isWaiting = useWaiting(flow);
  return (
    <Sheet name={isOpen ? name : undefined} closeLabel="返回" onClose={flow.closeSheet}>
      <PriceColumn
        foot={
          <>
            {isQuoted && (
              <QuoteAgreement
                flow={flow}
                words={words}
                notice="本次生成标题、目录和章节正文，尚未生成演示文件。"
              />
            )}
            <Notice text={error} />
            {isEarlier && (
              <Button kind="link" title="放弃原请求" disabled={isWaiting} onPress={flow.giveUp} />
            )}
            <Button kind="link" title="返回" onPress={flow.closeSheet} />
          </>
        }
      >
        <Text kind="section">{isQuoted ? "确认PPT文字方案报价" : "核对原PPT请求"}</Text>
        <BusyLine flow={flow} />
        <Text kind="small" numberOfLines={6}>
          {topic}
        </Text>
        {isQuoted ? <Outline flow={flow} /> : <Request flow={flow} />}
      </PriceColumn>
    </Sheet>
  );
}

const Outline = ({ flow }: { flow: PptOutlineFlow }) => (
  <>
    <Text kind="note">通义千问</Text>
    <QuoteProof flow={flow} kind="text" />
  </>
);

function Request({ flow }: { flow: PptOutlineFlow }) {
  const result = useStore(flow.store, (state) => state.result);
  const disabled = useWaiting(flow);
  const canResume = !result || (result.status === "unconfirmed" && result.retryable);
  return (
    <>
      <Text kind="small">{result?.message ?? "保留原编号核对结果，不会自动新建请求。"}</Text>
      <Button title="核对原PPT结果" disabled={disabled} onPress={flow.query} />
      {canResume && <Button title="继续原PPT请求" disabled={disabled} onPress={flow.resume} />}
    </>
  );
}
