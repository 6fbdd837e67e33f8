import { Pressable, StyleSheet } from "react-native";
import { OrlimCover } from "@/ui/OrlimCover";
import type { PortraitTemplate } from "./portraitPage";

interface PortraitCoverProps {
  template: PortraitTemplate;
  width: number;
  height: number;
  onPress(): void;
}

/** Titles repeat, so the label tells the style's id too. */
export const PortraitCover = ({ template, width, height, onPress }: PortraitCoverProps) => (
  <Pressable
    accessibilityRole="button"
    accessibilityLabel={`${template.title}（${template.id}）`}
    style={({ pressed }) => [{ width }, pressed && styles.pressed]}
    onPress={onPress}
  >
    <OrlimCover url={template.imageUrl} height={height} />
  </Pressable>
);

const styles = StyleSheet.create({
  pressed: { opacity: 0.75 },
});
