import { StyleSheet, View } from "react-native";
import { useLocked } from "@/paid/toolControls";
import { Button, ButtonRow } from "@/ui/Button";
import { OrlimCover } from "@/ui/OrlimCover";
import { Sheet } from "@/ui/overlays/Sheet";
import { usePageWidth } from "@/ui/pageWidth";
import { fashionRegistry } from "../catalog/fashionRegistry";
import { type MaterialKind, modelSlot } from "../catalog/fashionTool";
import type { FashionFlow } from "../tryOn/fashionFlow";

interface UploadGuideProps {
  flow: FashionFlow;
  kind: MaterialKind;
  slot: 0 | 1;
  isOpen: boolean;
  onClose(): void;
  onCreateModel(): void;
}

/** What a picture should be like, and where it can come from. */
export function UploadGuide({ flow, kind, slot, isOpen, onClose, ...props }: UploadGuideProps) {
  const isLocked = useLocked(flow);
  const guide = fashionRegistry.uploadGuides[kind];
  const width = usePageWidth() - 24;

  function pick(source: "camera" | "library") {
    onClose();
    flow.picker.pick(kind === "model" ? modelSlot : slot, source);
  }

  return (
    <Sheet name={isOpen ? "guide" : undefined} closeLabel="关闭上传示例" onClose={onClose}>
      <View
        accessibilityLabel={kind === "model" ? "模特上传示例" : "服装上传示例"}
        style={styles.column}
      >
        <View accessible accessibilityRole="image" accessibilityLabel="正确和错误示例">
          <OrlimCover url={guide.url} height={Math.round((width * guide.height) / guide.width)} />
        </View>
        <ButtonRow>
          {kind === "model" ? (
            <Button
              title="AI生成"
              label="AI生成模特"
              disabled={isLocked}
              onPress={() => {
                onClose();
                props.onCreateModel();
              }}
            />
          ) : (
            <Button title="直接拍摄" disabled={isLocked} onPress={() => pick("camera")} />
          )}
          <Button
            kind="main"
            title="相册选择"
            disabled={isLocked}
            onPress={() => pick("library")}
          />
        </ButtonRow>
      </View>
    </Sheet>
  );
}

const styles = StyleSheet.create({
  column: { gap: 14, paddingHorizontal: 12, paddingTop: 16, paddingBottom: 12 },
});
