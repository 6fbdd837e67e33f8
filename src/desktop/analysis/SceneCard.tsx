import { memo } from "react";
import { StyleSheet, View } from "react-native";
import { HeaderButton } from "@/ui/HeaderButton";
import { Text } from "@/ui/Text";
import { radii, spaces, useTheme } from "@/ui/theme";
import { type AnalysisScene, sceneName } from "./scenes";

interface SceneCardProps {
  scene: AnalysisScene;
  /** What can be done with the scene: the text of the button, and what it is called. */
  action: string;
  actionLabel: string;
  disabled?: boolean;
  /** Stands in the place of a picture that isn't described. Without it nothing is said of the picture. */
  noVisual?: string;
  onPress(index: number): void;
}

/** A scene of an analysed film: what is seen and said in it. */
export const SceneCard = memo(function SceneCard({ scene, ...props }: SceneCardProps) {
  const { surface } = useTheme();
  const { index, visual, speech } = scene;
  const seen = visual || props.noVisual;
  return (
    <View style={[styles.card, { backgroundColor: surface }]}>
      <View style={styles.head}>
        <Text kind="entry" numberOfLines={2} style={styles.name}>
          {sceneName(scene)}
        </Text>
        <HeaderButton
          title={props.action}
          label={props.actionLabel}
          disabled={props.disabled}
          onPress={() => props.onPress(index)}
        />
      </View>
      {seen && <Words title="画面" words={seen} />}
      <Words title="口播" words={speech || "此分镜无口播"} />
    </View>
  );
});

const Words = ({ title, words }: { title: string; words: string }) => (
  <View style={styles.words}>
    <Text kind="note">{title}</Text>
    <Text selectable>{words}</Text>
  </View>
);

const styles = StyleSheet.create({
  card: {
    gap: spaces.small,
    marginHorizontal: 12,
    marginBottom: spaces.medium,
    padding: spaces.large,
    paddingTop: spaces.small,
    borderRadius: radii.card,
  },
  head: { flexDirection: "row", alignItems: "center", gap: spaces.small },
  name: { flex: 1, fontWeight: "600" },
  words: { gap: 2 },
});
