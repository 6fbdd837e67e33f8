import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { CloudImagePreview } from "@/library/CloudImagePreview";
import type { CloudFile } from "@/library/cloudRecords";
import { useLastKnown, useLocked } from "@/paid/toolControls";
import { useWindowSize } from "@/platform/frame";
import { Button } from "@/ui/Button";
import { Notice } from "@/ui/Notice";
import { OrlimCover } from "@/ui/OrlimCover";
import { Sheet } from "@/ui/overlays/Sheet";
import { usePageWidth } from "@/ui/pageWidth";
import { radii } from "@/ui/theme";
import type { FashionCatalogItem } from "../catalog/fashionRegistry";
import type { MaterialKind } from "../catalog/fashionTool";
import { GeneratedMark } from "../catalog/PictureTile";
import type { FashionFlow } from "../tryOn/fashionFlow";

export type LibraryChoice =
  { kind: "system"; item: FashionCatalogItem } | { kind: "file"; file: CloudFile };

interface MaterialPreviewProps {
  flow: FashionFlow;
  kind: MaterialKind;
  slot: 0 | 1;
  choice?: LibraryChoice;
  onClose(): void;
}

/** A picture from near, before it is taken into the try-on. */
export function MaterialPreview({ flow, kind, slot, choice, onClose }: MaterialPreviewProps) {
  const shown = useLastKnown(choice);
  const isLocked = useLocked(flow);
  const error = useStore(flow.steps.state, (state) => state.error);
  const width = usePageWidth();
  const height = Math.min(530, width * 1.02, useWindowSize().height * 0.58);

  function use() {
    if (!choice) return;
    const { subject, garment } = chosen(choice);
    const isTaken = kind === "model" ? flow.selectModel(subject) : flow.selectCloth(slot, garment);
    if (isTaken) onClose();
  }

  return (
    <Sheet name={choice && "preview"} closeLabel="关闭素材预览" onClose={onClose}>
      <View style={styles.column}>
        <View style={[styles.picture, { width: height * 0.75, height }]}>
          {shown?.kind === "system" && (
            <>
              <OrlimCover url={shown.item.url} height={height} />
              {kind === "model" && <GeneratedMark />}
            </>
          )}
          {shown?.kind === "file" && (
            <CloudImagePreview
              showsWaiting
              accountId={flow.accountId}
              teamId={flow.teamId}
              fileId={shown.file.id}
              file={shown.file}
              label={shown.file.name}
            />
          )}
        </View>
        <Notice text={error} />
        <Button kind="main" title="去使用" disabled={isLocked} onPress={use} />
        <Button kind="link" title="返回" label="关闭素材详情" onPress={onClose} />
      </View>
    </Sheet>
  );
}

function chosen(choice: LibraryChoice) {
  if (choice.kind === "file") {
    const { file } = choice;
    return { subject: { kind: "upload", file } as const, garment: file };
  }
  const own = { kind: "system", id: choice.item.id } as const;
  return { subject: own, garment: own };
}

const styles = StyleSheet.create({
  column: { gap: 10, paddingHorizontal: 16, paddingTop: 20, paddingBottom: 6 },
  picture: { alignSelf: "center", borderRadius: radii.card, overflow: "hidden" },
});
