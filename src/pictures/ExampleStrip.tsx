import { ScrollView, StyleSheet } from "react-native";
import { mediaViewport } from "@/ui/mediaViewport";
import { OrlimCover } from "@/ui/OrlimCover";
import { PictureCaption } from "@/ui/PictureCaption";
import { Touch } from "@/ui/Touch";
import { radii } from "@/ui/theme";
import { whileScrolling } from "@/ui/whileScrolling";

interface Example {
  id: number;
  title: string;
  imageUrl: string;
}

interface ExampleStripProps<Row extends Example> {
  examples: Row[];
  /** Of one card; its pictures are 3:4. */
  width: number;
  labelOf(example: Row): string;
  onChoose(example: Row): void;
}

/** Finished pictures side by side, to start from. */
export const ExampleStrip = <Row extends Example>(props: ExampleStripProps<Row>) => (
  <ScrollView
    horizontal
    showsHorizontalScrollIndicator={false}
    style={styles.scroller}
    contentContainerStyle={styles.strip}
    {...whileScrolling(mediaViewport.notify)}
  >
    {props.examples.map((example) => (
      <Touch
        key={example.id}
        label={props.labelOf(example)}
        style={[styles.card, { width: props.width }]}
        onPress={() => props.onChoose(example)}
      >
        <OrlimCover url={example.imageUrl} height={Math.round((props.width * 4) / 3)} />
        <PictureCaption>{example.title}</PictureCaption>
      </Touch>
    ))}
  </ScrollView>
);

const styles = StyleSheet.create({
  scroller: { flexGrow: 0 },
  strip: { gap: 8, paddingHorizontal: 16 },
  card: { borderRadius: radii.control, overflow: "hidden" },
});
