import { Pressable, ScrollView, StyleSheet, Text } from "react-native";
import { mediaViewport } from "@/ui/mediaViewport";
import { OrlimCover } from "@/ui/OrlimCover";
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
  disabled?: boolean;
  /** Whether it looks disabled. */
  faded?: boolean;
  onChoose(example: Row): void;
}

/** Finished pictures side by side, to start from. */
export const ExampleStrip = <Row extends Example>(props: ExampleStripProps<Row>) => (
  <ScrollView
    horizontal
    showsHorizontalScrollIndicator={false}
    style={[styles.scroller, props.faded && styles.faded]}
    contentContainerStyle={styles.strip}
    {...whileScrolling(mediaViewport.notify)}
  >
    {props.examples.map((example) => (
      <Pressable
        key={example.id}
        accessibilityRole="button"
        accessibilityLabel={props.labelOf(example)}
        disabled={props.disabled}
        style={({ pressed }) => [styles.card, { width: props.width }, pressed && styles.pressed]}
        onPress={() => props.onChoose(example)}
      >
        <OrlimCover url={example.imageUrl} height={Math.round((props.width * 4) / 3)} />
        <Text numberOfLines={1} style={styles.caption}>
          {example.title}
        </Text>
      </Pressable>
    ))}
  </ScrollView>
);

const styles = StyleSheet.create({
  scroller: { flexGrow: 0 },
  faded: { opacity: 0.45 },
  strip: { gap: 8, paddingHorizontal: 16 },
  card: { borderRadius: 10, overflow: "hidden" },
  pressed: { opacity: 0.7 },
  caption: {
    position: "absolute",
    bottom: 0,
    width: "100%",
    paddingHorizontal: 6,
    paddingVertical: 4,
    color: "#ffffff",
    fontSize: 11,
    textAlign: "center",
    backgroundColor: "#00000073",
  },
});
