import { Pressable, StyleSheet, Text, View } from "react-native";
import { Picture } from "@/platform/Picture";
import { ShippedPicture } from "@/platform/ShippedPicture";
import { useDesignScale } from "@/ui/pageWidth";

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
  const scale = useDesignScale();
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
        <Text style={[styles.title, { fontSize: Math.max(14, 44 * scale) }]}>{title}</Text>
        <Text style={[styles.description, { fontSize: Math.max(10, 28 * scale) }]}>
          {description}
        </Text>
      </View>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  card: { flex: 1, justifyContent: "center", borderRadius: 17, overflow: "hidden" },
  texture: { position: "absolute", width: "100%", height: "100%" },
  panel: {
    position: "absolute",
    width: "35%",
    height: "70%",
    borderRadius: 6,
    backgroundColor: "#d6d6d6",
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
  title: { color: "#ffffff", fontWeight: "500" },
  description: { maxWidth: "62%", color: "#b4b8ba" },
});
