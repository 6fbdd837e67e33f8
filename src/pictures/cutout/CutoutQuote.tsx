import { useStore } from "zustand";
import { PriceSheet } from "@/paid/PriceSheet";
import { useLastKnown } from "@/paid/toolControls";
import { quoteWords } from "@/paid/toolWords";
import { Text } from "@/ui/Text";
import type { CutoutFlow } from "./cutoutFlow";
import { cutoutMode } from "./cutoutTool";

const words = {
  ...quoteWords("抠图"),
  title: "核对抠图",
  consent: "同意原照片抠图确认",
  consentText: "我已核对照片、抠图模式和本次费用",
  confirm: "确认并开始抠图",
};

/** What is cut out of which photo, which costs nothing. */
export function CutoutQuote({ flow }: { flow: CutoutFlow }) {
  const quote = useLastKnown(useStore(flow.store, (state) => state.quote));
  const name = useStore(flow.store, ({ form }) => form.file?.name);
  return (
    <PriceSheet
      flow={flow}
      words={words}
      proof="picture"
      notice="当前使用Tarvo现有本机处理能力，不调用云模型，不扣普通或AIGC算力；生成图片计入当前团队云空间。"
      links={[{ title: "返回抠图配置", onPress: flow.cancelQuote }]}
    >
      {quote && (
        <>
          <Text tone="ink" numberOfLines={2}>
            {name} · {cutoutMode(quote.mode).name}
          </Text>
          <Text kind="note">
            保留原尺寸 {quote.source.width} × {quote.source.height}，保存透明PNG图片。
          </Text>
        </>
      )}
    </PriceSheet>
  );
}
