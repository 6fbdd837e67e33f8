import { View } from "react-native";
import { useStore } from "zustand";
import { QuoteSheet } from "@/paid/QuoteSheet";
import { useLastKnown } from "@/paid/toolControls";
import { Text } from "@/ui/Text";
import type { RemakeFlow } from "./remakeFlow";
import type { RemakeForm } from "./remakeTool";
import { remakeQuoteWords } from "./remakeWords";

interface RemakeQuoteProps<Form extends RemakeForm, Operation extends object> {
  flow: RemakeFlow<Form, Operation>;
  /** What the tool does, as its words call it. */
  noun: string;
  /** What is to be made of the photo. */
  title: string;
  notice: string;
  /** Lets the user choose another photo. */
  onReplace(): void;
}

/** The price of a photo that is made anew. */
export function RemakeQuote<Form extends RemakeForm, Operation extends object>({
  flow,
  noun,
  title,
  notice,
  onReplace,
}: RemakeQuoteProps<Form, Operation>) {
  const name = useStore(flow.store, ({ form }) => form.source?.name);
  const photo = useLastKnown(useStore(flow.store, ({ quote }) => quote?.source));
  function replace() {
    flow.cancelQuote();
    onReplace();
  }
  return (
    <QuoteSheet
      flow={flow}
      words={remakeQuoteWords(noun)}
      notice={notice}
      heading={<Text>{title}</Text>}
      links={[
        { title: "更换原图", label: `更换${noun}原图`, onPress: replace },
        { title: "返回创作页面", label: `返回${noun}介绍`, onPress: flow.cancelQuote },
      ]}
    >
      <View style={{ gap: 2 }}>
        <Text kind="note" numberOfLines={1}>
          原图：{name}
        </Text>
        <Text kind="note">
          原图画幅 · {photo?.width}×{photo?.height} · 1张原图＋原效果示例
        </Text>
      </View>
    </QuoteSheet>
  );
}
