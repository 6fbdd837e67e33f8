import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { DirectUpload } from "@/library/upload/DirectUpload";
import { pictureEntry } from "@/library/upload/directUploadSource";
import { useLastKnown } from "@/paid/toolControls";
import { Picture } from "@/platform/Picture";
import { PageOverlay } from "@/ui/overlays/PageOverlay";
import { radii, useTheme } from "@/ui/theme";
import { fashionTool, modelSlot } from "../catalog/fashionTool";
import type { FashionFlow } from "../tryOn/fashionFlow";
import { FashionModelPhotoSelection } from "./FashionModelPhotoSelection";
import type { FashionPicker } from "./fashionPicker";

/** Covers the tool while pictures of the phone get into the team's library. */
export function FashionPickerPage({ flow }: { flow: FashionFlow }) {
  const { store, close, confirm } = flow.picker;
  const picker = useStore(store, (state) => state.picker);
  const shown = useLastKnown(picker);
  if (!shown) return null;
  const { slot, assets, index, isConfirming } = shown;
  const isModel = slot === modelSlot;
  const backLabel = isModel ? "返回选择模特" : "返回选择服装";
  if (isConfirming) {
    return (
      <FashionModelPhotoSelection
        key={assets[0]?.uri}
        visible={picker !== undefined}
        assets={assets}
        onBack={close}
        onConfirm={(chosen) => confirm(shown, chosen)}
      />
    );
  }
  const count = assets.length > 1 ? ` ${index + 1}/${assets.length}` : "";
  return (
    <PageOverlay
      visible={picker !== undefined}
      title={`${isModel ? "上传模特" : "上传服装"}${count}`}
      backLabel={backLabel}
      onBack={close}
    >
      {picker && <Upload key={index} flow={flow} picker={picker} />}
    </PageOverlay>
  );
}

function Upload({ flow, picker }: { flow: FashionFlow; picker: FashionPicker }) {
  const { slot, source, assets, index } = picker;
  const asset = assets[index];
  const { surface } = useTheme();
  const mark = { sourceProfile: fashionTool.profileId, sourceSlot: slot };
  return (
    <>
      {asset && (
        <View style={[styles.frame, { backgroundColor: surface }]}>
          <Picture address={asset.uri} fit="contain" style={StyleSheet.absoluteFill} />
        </View>
      )}
      <DirectUpload
        accountId={flow.accountId}
        teamId={flow.teamId}
        entry={pictureEntry(mark, source)}
        given={asset}
        onSelect={(file) => flow.picker.take(picker, file)}
        onComplete={() => flow.picker.advance(picker)}
        onPickerCancelled={flow.picker.close}
      />
    </>
  );
}

const styles = StyleSheet.create({
  frame: { height: 300, marginHorizontal: 12, borderRadius: radii.card, overflow: "hidden" },
});
