import { ScrollView, StyleSheet } from "react-native";
import { useStore } from "zustand";
import { Text } from "@/ui/Text";
import { OrderReview } from "../request/OrderReview";
import { chosenVoice, type SpeechFlow } from "./speechFlow";

const words = {
  title: "核对配音报价",
  edit: "修改配音配置",
  consent: "我已核对配音内容与普通算力消耗",
  confirm: "确认生成配音",
};

export function SpeechReview({ flow }: { flow: SpeechFlow }) {
  const { form, quote } = useStore(flow.store);
  const options = useStore(flow.catalog, (state) => state.options);
  return (
    <OrderReview
      flow={flow}
      words={words}
      notice="确认后生成并保存到当前团队素材。"
      addition="修改音色、文案或语种后需重新核对。"
    >
      <Text kind="entry">
        {options && chosenVoice(form, options)?.name} · {form.language}
      </Text>
      <ScrollView nestedScrollEnabled style={styles.text}>
        <Text>{form.text.trim()}</Text>
      </ScrollView>
      <Text kind="note">{quote?.characters} 字</Text>
    </OrderReview>
  );
}

const styles = StyleSheet.create({
  /** A long text leaves the price and its button in sight, on low phones too. */
  text: { maxHeight: 140 },
});
