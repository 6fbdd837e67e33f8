import { StyleSheet, Text, View } from "react-native";
import { useStore } from "zustand";
import { QuoteSheet } from "@/paid/QuoteSheet";
import { useLastKnown } from "@/paid/toolControls";
import { orlimSheetStyles as sheet } from "@/ui/sheetStyles";
import { posterRatio, posterStyle } from "./posterCatalog";
import type { PosterFlow } from "./posterFlow";

const words = {
  title: "核对海报报价",
  consent: "同意海报生成报价",
  consentText: "我已核对本次海报与算力消耗",
  confirm: "确认报价并生成海报",
  changeModel: "更换海报模型",
  chooseModel: "选择图像模型",
  model: "海报模型 ",
  backToQuote: "返回海报报价",
  backToPage: "返回海报配置",
};

export function PosterGenerationPanel({ flow }: { flow: PosterFlow }) {
  const form = useStore(flow.store, (state) => state.form);
  const quote = useLastKnown(useStore(flow.store, (state) => state.quote));
  const models = useStore(flow.models, ({ list }) => list);
  const { modelId, styleId, proportionId, prompt, reference } = form;
  const parts = [posterStyle(styleId).name, posterRatio(proportionId).name, "1张"];
  const origin = quote?.template ?? quote?.example;
  return (
    <QuoteSheet
      flow={flow}
      words={words}
      models={models}
      modelId={modelId}
      notice="确认后提交生成并预占对应钱包。"
      addition={reference && "参考图片将交给生成服务处理。"}
      links={[{ title: "修改配置", label: "返回海报配置", onPress: flow.cancelQuote }]}
    >
      <View style={styles.order}>
        {origin && <Text style={sheet.body}>{origin.title}</Text>}
        <Text style={sheet.note}>
          {[...parts, ...(reference ? ["1张参考图"] : [])].join(" · ")}
        </Text>
      </View>
      <Text numberOfLines={5} style={sheet.body}>
        {prompt}
      </Text>
    </QuoteSheet>
  );
}

const styles = StyleSheet.create({ order: { gap: 2 } });
