/*
 * Shows the profile's example drawings as a strip that scrolls sideways, and opens the detail
 * sheet for the one that is pressed. The examples are fixed data of the profile, so the flow
 * serves only for the lock and for showing the sheet.
 */
import { Pressable, ScrollView, StyleSheet, Text, View } from "react-native";
import { mediaViewport } from "@/ui/mediaViewport";
import { OrlimCover } from "@/ui/OrlimCover";
import { orlim } from "@/ui/palettes";
import { useLasting, useLocked } from "@/ui/tool/toolControls";
import type { DrawingFlow } from "./drawingFlow";
import { type DrawingExample, drawingProfile } from "./drawingProfile";

export function Inspiration({ flow }: { flow: DrawingFlow }) {
  // The lock disables the cards directly, while the fading goes through useLasting with 300. Keep
  // the two apart: a press must be refused by the lock itself, not by what the strip looks like.
  const isLocked = useLocked(flow);
  const isFaded = useLasting(isLocked, 300);
  // Scrolling sideways is reported to mediaViewport, with events throttled to about one per 100
  // ms.
  return (
    <View>
      <Text style={styles.mark}>✦ Inspiration Example</Text>
      <Text accessibilityRole="header" style={styles.title}>
        灵感示例 »
      </Text>
      <ScrollView
        horizontal
        showsHorizontalScrollIndicator={false}
        scrollEventThrottle={100}
        style={isFaded && styles.faded}
        contentContainerStyle={styles.strip}
        onScroll={mediaViewport.notify}
      >
        {drawingProfile.examples.map((example) => (
          <ExampleCard
            key={example.id}
            example={example}
            disabled={isLocked}
            onPress={() => flow.show("example", example)}
          />
        ))}
      </ScrollView>
    </View>
  );
}

interface ExampleCardProps {
  example: DrawingExample;
  disabled: boolean;
  onPress(): void;
}

/**
 * The title is cut to one line on the card, but the accessibility label holds it in full.
 */
const ExampleCard = ({ example, disabled, onPress }: ExampleCardProps) => (
  <Pressable
    accessibilityRole="button"
    accessibilityLabel={`灵感示例 ${example.title}`}
    disabled={disabled}
    style={({ pressed }) => [styles.card, pressed && styles.pressed]}
    onPress={onPress}
  >
    <OrlimCover url={example.imageUrl} height={117} />
    <Text numberOfLines={1} style={styles.caption}>
      {example.title}
    </Text>
  </Pressable>
);

/**
 * The card's height of 117 repeats the one given to OrlimCover. The caption lies over the
 * picture's lower edge on black of about 45% opacity (73 hex is 115 of 255), and overflow "hidden"
 * clips both to the rounded corners.
 */
const styles = StyleSheet.create({
  mark: { paddingHorizontal: 16, color: orlim.muted, fontSize: 11, fontStyle: "italic" },
  title: {
    paddingHorizontal: 16,
    marginTop: 2,
    marginBottom: 10,
    color: orlim.ink,
    fontSize: 17,
    fontWeight: "600",
  },
  faded: { opacity: 0.45 },
  strip: { gap: 8, paddingHorizontal: 16 },
  card: { width: 88, height: 117, borderRadius: 10, overflow: "hidden" },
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
