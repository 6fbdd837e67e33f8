import { StyleSheet, Text, View } from "react-native";
import { useStore } from "zustand";
import type { CloudFile } from "@/library/cloudRecords";
import type { ImageModel } from "@/paid/imageModels";
import { QuoteSheet, type QuoteSheetProps } from "@/paid/QuoteSheet";
import { type Readable, useLastKnown } from "@/paid/toolControls";
import { orlimSheetStyles as sheet } from "@/ui/sheetStyles";
import { remakeModels } from "./remakeRecords";
import { remakeQuoteWords } from "./remakeWords";

interface Order {
  form: { modelId: string; source?: CloudFile };
  quote?: { source: { width: number; height: number } };
}

interface RemakeQuoteProps {
  flow: QuoteSheetProps["flow"] & {
    store: Readable<Order>;
    models: Readable<{ list: ImageModel[] }>;
  };
  /** What the tool does, as its words call it. */
  noun: string;
  /** What is to be made of the photo. */
  title: string;
  notice: string;
  /** Lets the user choose another photo. */
  onReplace(): void;
}

/** The price of a photo that is made anew. */
export function RemakeQuote({ flow, noun, title, notice, onReplace }: RemakeQuoteProps) {
  const { modelId, source } = useStore(flow.store, ({ form }) => form);
  const photo = useLastKnown(useStore(flow.store, ({ quote }) => quote?.source));
  const models = useStore(flow.models, ({ list }) => list);
  function replace() {
    flow.cancelQuote();
    onReplace();
  }
  return (
    <QuoteSheet
      flow={flow}
      words={remakeQuoteWords(noun)}
      models={remakeModels(models, source)}
      modelId={modelId}
      notice={notice}
      heading={<Text style={sheet.body}>{title}</Text>}
      links={[
        { title: "更换原图", label: `更换${noun}原图`, onPress: replace },
        { title: "返回创作页面", label: `返回${noun}介绍`, onPress: flow.cancelQuote },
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

const styles = StyleSheet.create({ order: { gap: 2 } });
