import { ScrollView, StyleSheet, View } from "react-native";
import { useLastKnown } from "@/paid/toolControls";
import { useWindowSize } from "@/platform/frame";
import { Button } from "@/ui/Button";
import { OrlimCover } from "@/ui/OrlimCover";
import { Sheet } from "@/ui/overlays/Sheet";
import { Text } from "@/ui/Text";
import type { ModelPreset } from "../catalog/fashionRegistry";
import { asPerson } from "../catalog/modelPresets";

interface PresetSheetProps {
  preset?: ModelPreset;
  onClose(): void;
  onUse(preset: ModelPreset): void;
}

/** An example of a model, with the words that make one like it. */
export function PresetSheet({ preset, onClose, onUse }: PresetSheetProps) {
  const shown = useLastKnown(preset);
  const height = Math.min(360, useWindowSize().height * 0.36);
  return (
    <Sheet name={preset && "preset"} closeLabel="关闭模特案例" onClose={onClose}>
      {shown && (
        <View style={styles.column}>
          <Text kind="title">{shown.name} ✦</Text>
          <View style={[styles.picture, { width: height * 0.75 }]}>
            <OrlimCover url={asPerson(shown.url)} height={height} />
          </View>
          <Text kind="section">形象描述</Text>
          <ScrollView style={styles.words}>
            <Text>{shown.prompt}</Text>
          </ScrollView>
          <Button kind="main" title="生成同款" onPress={() => onUse(shown)} />
          <Button kind="link" title="返回" label="关闭模特案例详情" onPress={onClose} />
        </View>
      )}
    </Sheet>
  );
}

const styles = StyleSheet.create({
  column: { flexShrink: 1, gap: 12, paddingHorizontal: 16, paddingTop: 20, paddingBottom: 6 },
  picture: { alignSelf: "center", transform: [{ rotate: "-3deg" }] },
  words: { flexGrow: 0, flexShrink: 1, maxHeight: 170 },
});
