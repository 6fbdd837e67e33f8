import { StyleSheet, View } from "react-native";
import { useLastKnown } from "@/paid/toolControls";
import { useWindowSize } from "@/platform/frame";
import { Picture } from "@/platform/Picture";
import { Button } from "@/ui/Button";
import { CloseMark } from "@/ui/CloseMark";
import { Popup } from "@/ui/overlays/Popup";
import { usePageWidth } from "@/ui/pageWidth";
import { caption, veils } from "@/ui/palettes";
import { Text } from "@/ui/Text";
import { radii } from "@/ui/theme";
import { BeforeAfter } from "../edits/BeforeAfter";
import type { ImageEditExample } from "./imageEdits";

interface ExamplePreviewProps {
  /** None closes the preview. */
  example?: ImageEditExample;
  disabled: boolean;
  onClose(): void;
  onApply(prompt: string): void;
}

/** An example before and after, and the way to an edit like it. */
export function ExamplePreview({ example, disabled, onClose, onApply }: ExamplePreviewProps) {
  const shown = useLastKnown(example);
  const width = Math.min(usePageWidth() * 0.767, (useWindowSize().height - 250) * 0.75);
  const size = { width, height: (width * 4) / 3 };
  return (
    <Popup
      place="middle"
      visible={example !== undefined}
      closeLabel="关闭指令示例"
      onClose={onClose}
    >
      {shown && (
        <View style={[styles.column, { width }]}>
          <View style={styles.card}>
            <BeforeAfter
              key={shown.id}
              label="指令示例前后对比"
              {...size}
              left={<Picture address={shown.imageUrl} label="指令示例效果图" style={size} />}
              right={<Picture address={shown.serverUrl} label="指令示例原图" style={size} />}
            />
            <Text kind="tiny" style={styles.mark}>
              AI生成
            </Text>
          </View>
          <Text selectable kind="small" numberOfLines={3} style={{ color: caption.ink }}>
            {shown.prompt}
          </Text>
          <Button
            kind="main"
            title="创作同款"
            disabled={disabled}
            onPress={() => onApply(shown.prompt)}
          />
          <CloseMark label="关闭示例图片" onPress={onClose} />
        </View>
      )}
    </Popup>
  );
}

const styles = StyleSheet.create({
  // The way out stands above the picture, whose corners have words.
  column: { gap: 14, paddingTop: 50 },
  card: { borderRadius: radii.group, overflow: "hidden" },
  mark: {
    position: "absolute",
    top: 12,
    right: 12,
    paddingHorizontal: 8,
    borderRadius: 8,
    overflow: "hidden",
    color: caption.ink,
    backgroundColor: veils.dark,
    pointerEvents: "none",
  },
});
