/*
 * Draws a pressable card with a title, a description and an optional picture over a shipped
 * texture. Sizes follow the design scale, with lower limits that keep the card and its words
 * usable on a narrow phone. The decoration is laid out absolutely, so only the words and the
 * minimum height decide how tall the card gets.
 */
import { Pressable, StyleSheet, View } from "react-native";
import { Picture } from "@/platform/Picture";
import { ShippedPicture } from "@/platform/ShippedPicture";
import { useDesignScale } from "@/ui/pageWidth";
import { heroCard } from "@/ui/palettes";
import { DesignText } from "./DesignText";

/**
 * Both textures are required by literal path, because the bundler has to find them at build time.
 */
const drama = require("../../assets/home/drama.jpg");
const theatre = require("../../assets/home/theatre.jpg");

interface HomeFeatureCardProps {
  title: string;
  description?: string;
  image?: string;
  /** The first card has a texture of its own. */
  index: number;
  onPress(): void;
}

export function HomeFeatureCard({
  title,
  description,
  image,
  index,
  onPress,
}: HomeFeatureCardProps) {
  // At a scale of 0.4 the card is at least 98 high. At 0.3 the result would be 73.5, so the limit
  // of 74 takes over.
  const scale = useDesignScale();
  // Later children are painted over earlier ones: texture, panels, picture, then words. Moving the
  // texture down would cover the rest.
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={title}
      style={({ pressed }) => [
        styles.card,
        { minHeight: Math.max(74, 245 * scale), opacity: pressed ? 0.8 : 1 },
      ]}
      onPress={onPress}
    >
      <ShippedPicture
        picture={index === 0 ? drama : theatre}
        fit="stretch"
        style={styles.texture}
      />
      <View style={[styles.panel, styles.farPanel]} />
      <View style={[styles.panel, styles.nearPanel]} />
      {image && <Picture address={image} style={styles.picture} />}
      <View style={{ paddingLeft: 36 * scale, paddingTop: 22 * scale, gap: 13 * scale }}>
        <DesignText size={44} least={14} style={styles.title}>
          {title}
        </DesignText>
        <DesignText size={28} least={10} style={styles.description}>
          {description}
        </DesignText>
      </View>
    </Pressable>
  );
}

/**
 * `overflow` on the card cuts off the corners of the turned panels. The colours of the words win
 * over the tone of `DesignText`, which applies the passed style last.
 */
const styles = StyleSheet.create({
  card: { flex: 1, justifyContent: "center", borderRadius: 17, overflow: "hidden" },
  texture: { position: "absolute", width: "100%", height: "100%" },
  panel: {
    position: "absolute",
    width: "35%",
    height: "70%",
    borderRadius: 6,
    backgroundColor: heroCard.panel,
  },
  farPanel: { right: "10%", bottom: -2, opacity: 0.12, transform: [{ rotate: "-30deg" }] },
  nearPanel: { right: "5%", bottom: 0, opacity: 0.18, transform: [{ rotate: "-15deg" }] },
  picture: {
    position: "absolute",
    right: 0,
    bottom: 0,
    width: "35%",
    height: "84%",
    borderRadius: 6,
    overflow: "hidden",
  },
  title: { color: heroCard.title, fontWeight: "500" },
  description: { maxWidth: "62%", color: heroCard.description },
});
