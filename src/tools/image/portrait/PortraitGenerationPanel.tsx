import { StyleSheet, Text, View } from "react-native";
import { useStore } from "zustand";
import { orlimSheetStyles as sheet } from "@/ui/orlimSheetControls";
import { useLastKnown } from "@/ui/tool/toolControls";
import { QuoteSheet } from "../QuoteSheet";
import { remakeModels } from "../remakeRecords";
import { remakeQuoteWords } from "../remakeWords";
import { portraitCatalog, portraitOperation } from "./portraitCatalog";
import type { PortraitFlow } from "./portraitFlow";

interface PortraitGenerationPanelProps {
  flow: PortraitFlow;
  /** Lets the user choose another photo. */
  onReplace(): void;
}

const words = remakeQuoteWords("写真");
const notice =
  "确认后提交生成并预占对应钱包。使用本人照片与所选原效果示例重建写真；未取得原厂私有提示词，不创建或冒充已训练人脸档案。";

export function PortraitGenerationPanel({ flow, onReplace }: PortraitGenerationPanelProps) {
  const { modelId, templateId, source } = useStore(flow.store, ({ form }) => form);
  const photo = useLastKnown(useStore(flow.store, ({ quote }) => quote?.source));
  const models = useStore(flow.models, ({ list }) => list);
  const title = templateId ? portraitOperation(templateId).originalTitle : portraitCatalog.title;
  function replace() {
    flow.cancelQuote();
    onReplace();
  }
  return (
    <QuoteSheet
      flow={flow}
      words={words}
      models={remakeModels(models, source)}
      modelId={modelId}
      notice={notice}
      heading={<Text style={sheet.body}>{title}</Text>}
      links={[
        { title: "更换原图", label: "更换写真原图", onPress: replace },
        { title: "返回创作页面", label: "返回写真介绍", onPress: flow.cancelQuote },
      ]}
    >
      <View style={styles.order}>
        <Text numberOfLines={1} style={sheet.note}>
          原图：{source?.name}
        </Text>
        <Text style={sheet.note}>
          原图画幅 · {photo?.width}×{photo?.height} · 1张原图＋原效果示例
        </Text>
      </View>
    </QuoteSheet>
  );
}

const styles = StyleSheet.create({
  order: { gap: 2 },
});
