import { StyleSheet, Text, View } from "react-native";
import { useStore } from "zustand";
import { ModelRow } from "@/paid/ModelChoice";
import { QuoteAgreement } from "@/paid/QuoteAgreement";
import { useWaiting } from "@/paid/toolControls";
import { Button } from "@/ui/Button";
import { orlim } from "@/ui/palettes";
import { orlimSheetStyles as sheet } from "@/ui/sheetStyles";
import type { DrawingFlow } from "./drawingFlow";
import { drawingRatio, drawingStyle } from "./drawingProfile";

export function DrawingQuote({ flow }: { flow: DrawingFlow }) {
  const form = useStore(flow.store, (state) => state.form);
  const template = useStore(flow.store, ({ quote }) => quote?.template);
  const models = useStore(flow.models, ({ list }) => list);
  const isWaiting = useWaiting(flow);
  const { styleId, proportionId, reference, prompt } = form;
  const parts = [drawingStyle(styleId).name, drawingRatio(proportionId).name, "1张"];
  return (
    <View style={styles.panel}>
      <Text accessibilityRole="header" style={sheet.sectionTitle}>
        核对生成报价
      </Text>
      <ModelRow
        models={models}
        modelId={form.modelId}
        disabled={isWaiting}
        onPress={() => flow.show("models")}
      />
      {template && <Text style={sheet.body}>{template.title}</Text>}
      <Text style={sheet.note}>{[...parts, ...(reference ? ["1张参考图"] : [])].join(" · ")}</Text>
      <Text numberOfLines={5} style={sheet.body}>
        {prompt}
      </Text>
      <QuoteAgreement
        flow={flow}
        notice="确认后提交生成并预占对应钱包。"
        addition={reference && "参考图片会交给生成服务处理。"}
        consentLabel="同意图片生成报价"
        consentText="我已核对本次生成与算力消耗"
        confirmTitle="确认报价并生成"
      />
      <Button kind="link" title="修改配置" disabled={isWaiting} onPress={flow.changeQuoted} />
    </View>
  );
}

const styles = StyleSheet.create({
  panel: {
    gap: 12,
    marginHorizontal: 16,
    padding: 16,
    paddingBottom: 8,
    borderRadius: orlim.cardRadius,
    backgroundColor: orlim.surface,
  },
});
