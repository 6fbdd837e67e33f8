/*
 * Wraps the shared guide page around a sample film and adds the one button that starts the tool.
 * Title, back and records go through to that page unchanged.
 */
import { StyleSheet, View } from "react-native";
import { ApkGuideLanding } from "@/ui/ApkGuideLanding";
import { Gradient } from "@/ui/Gradient";
import { guide } from "@/ui/palettes";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import { radii } from "@/ui/theme";

/**
 * The path must stay a literal, since the bundler finds assets by reading it.
 */
const film = require("../../../assets/orlim-apk/guides/koubo_1021.mp4");

interface AvatarGuideProps {
  title: string;
  onStart(): void;
  onBack(): void;
  onRecords(): void;
}

/** Shows what comes of the tool before there is anything. */
export const AvatarGuide = ({ onStart, ...page }: AvatarGuideProps) => (
  <ApkGuideLanding {...page} film={film}>
    <Touch style={styles.outline} onPress={onStart}>
      <Gradient {...guide.outline} direction="right" />
      <View style={styles.face}>
        <Text kind="section">立即制作</Text>
      </View>
    </Touch>
  </ApkGuideLanding>
);

/**
 * The padding of 2 leaves the gradient visible as a thin ring around the face, which fills the
 * remaining 276 by 48.
 */
const styles = StyleSheet.create({
  outline: {
    width: 280,
    height: 52,
    alignSelf: "center",
    padding: 2,
    borderRadius: radii.round,
    overflow: "hidden",
  },
  face: {
    flex: 1,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: radii.round,
    backgroundColor: guide.page,
  },
});
