/*
 * Puts the price sheets of both flows side by side in the tree, one for the film and one for the
 * still picture. Each reads the quote from its own flow's store.
 */
import { View } from "react-native";
import { useStore } from "zustand";
import { PriceSheet } from "@/paid/PriceSheet";
import { useLastKnown } from "@/paid/toolControls";
import { Text } from "@/ui/Text";
import { sampleQuoteWords } from "../effects/effectWords";
import { SampleQuote } from "../effects/SampleQuote";
import type { DanceFlow } from "./danceFlow";
import type { DanceImageFlow } from "./danceImageFlow";
import { findDance } from "./danceTool";

const words = sampleQuoteWords();

/** The price of a film or of a picture. */
export const DanceQuotes = ({ flow: { film, still } }: { flow: DanceFlow }) => (
  <>
    <SampleQuote flow={film} titleOf={(id) => findDance(id)?.title} />
    <PictureQuote flow={still} />
  </>
);

function PictureQuote({ flow }: { flow: DanceImageFlow }) {
  const quote = useLastKnown(useStore(flow.store, (state) => state.quote));
  // Without a quote the empty objects make every field undefined, so the sheet can render before
  // there is a price.
  const { operation, references } = quote?.binding ?? {};
  // A quote with a size of its own shows that. Otherwise the first reference's measures are shown,
  // and the note below names the original's format instead.
  const { width, height } = quote?.size ?? references?.[0] ?? {};
  return (
    <PriceSheet
      flow={flow}
      words={words}
      proof="picture"
      notice="确认后提交本次生成并预占对应算力，照片将交给生成服务处理。"
      links={[{ title: words.edit, onPress: flow.cancelQuote }]}
    >
      <Text>{operation?.originalTitle}</Text>
      <View style={{ gap: 4 }}>
        <Text kind="note">{quote?.modelName}</Text>
        <Text kind="note">
          {quote?.size ? "证件照" : "原图画幅"} · {width}×{height} · 1张原图＋原效果示例
        </Text>
        <Text kind="note">按所选效果参考处理原图。</Text>
      </View>
    </PriceSheet>
  );
}
