import { useStore } from "zustand";
import { Text } from "@/ui/Text";
import { OrderReview } from "../request/OrderReview";
import type { CloneFlow } from "./cloneFlow";

const words = {
  title: "核对音色创建报价",
  edit: "修改配置",
  consent: "我已核对音色创建与普通算力消耗",
  confirm: "确认创建音色",
};

export function CloneReview({ flow }: { flow: CloneFlow }) {
  const { form, quote } = useStore(flow.store);
  return (
    <OrderReview
      flow={flow}
      words={words}
      notice=""
      addition="确认后提交创建并预占普通算力；审核可用后保存到团队，明确失败原路退回。"
    >
      <Text kind="entry">
        {form.name.trim()} · {form.language}
      </Text>
      <Text>
        {form.sample?.name} · 样本 {quote?.duration.toFixed(1)} 秒
      </Text>
    </OrderReview>
  );
}
