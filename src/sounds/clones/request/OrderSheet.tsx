import type { ReactNode } from "react";
import { useStore } from "zustand";
import { BusyLine } from "@/paid/BusyLine";
import { PriceColumn } from "@/paid/PriceSheet";
import type { ToolFlow } from "@/paid/toolControls";
import { Button } from "@/ui/Button";
import { Notice } from "@/ui/Notice";
import { Sheet } from "@/ui/overlays/Sheet";
import { Text } from "@/ui/Text";

interface OrderSheetProps {
  flow: Pick<ToolFlow, "steps">;
  visible: boolean;
  title: string;
  /** What the way back is called. */
  back: string;
  onClose(): void;
  /** The price of the order, which stays in sight. */
  price?: ReactNode;
  children: ReactNode;
}

/** Comes up over the page with one of its two orders: the voice, or the speech. */
export function OrderSheet({ flow, visible, title, back, ...props }: OrderSheetProps) {
  const { onClose, price, children } = props;
  const error = useStore(flow.steps.state, (state) => state.error);
  return (
    <Sheet name={visible ? "order" : undefined} closeLabel={back} onClose={onClose}>
      <PriceColumn
        foot={
          <>
            {price}
            <Notice text={error} />
            <Button kind="link" title={back} onPress={onClose} />
          </>
        }
      >
        <Text kind="section">{title}</Text>
        <BusyLine flow={flow} />
        {children}
      </PriceColumn>
    </Sheet>
  );
}

export const orderTitles = {
  ready: "已完成",
  processing: "处理中",
  failed: "未完成",
  unconfirmed: "结果待核对",
  not_submitted: "尚未提交",
  cancelled: "操作已关闭",
  removed: "素材已移除",
  save_pending: "保存待核对",
};
