import { useState } from "react";
import { StyleSheet, View } from "react-native";
import type { ReferenceImage } from "@/library/chooseReferenceImage";
import { Picture } from "@/platform/Picture";
import { HeaderButton } from "@/ui/HeaderButton";
import { PageOverlay } from "@/ui/overlays/PageOverlay";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import { radii, useTheme } from "@/ui/theme";
import { tileRow, useTileSize } from "../catalog/PictureTile";

interface FashionModelPhotoSelectionProps {
  visible: boolean;
  assets: ReferenceImage[];
  onBack(): void;
  onConfirm(chosen: ReferenceImage[]): void;
}

/** Which of the photos that were just picked are brought, and in which order. */
export function FashionModelPhotoSelection(props: FashionModelPhotoSelectionProps) {
  const { visible, assets, onBack, onConfirm } = props;
  const [chosen, setChosen] = useState(assets);
  const size = useTileSize(3, 469 / 354);

  const toggle = (asset: ReferenceImage) =>
    setChosen(chosen.includes(asset) ? chosen.filter((one) => one !== asset) : [...chosen, asset]);

  return (
    <PageOverlay
      visible={visible}
      title="选择模特"
      backLabel="返回选择模特"
      onBack={onBack}
      corner={
        <HeaderButton
          title={`确定(${chosen.length}/3)`}
          disabled={chosen.length === 0}
          onPress={() => onConfirm(chosen)}
        />
      }
    >
      <View style={tileRow}>
        {assets.map((asset, index) => (
          <Touch
            key={asset.uri}
            accessibilityRole="checkbox"
            aria-checked={chosen.includes(asset)}
            label={`模特照片 ${index + 1}`}
            style={[styles.tile, size]}
            onPress={() => toggle(asset)}
          >
            <Picture address={asset.uri} style={StyleSheet.absoluteFill} />
            <Place number={chosen.indexOf(asset) + 1} />
          </Touch>
        ))}
      </View>
    </PageOverlay>
  );
}

/** Empty while the photo isn't chosen. */
function Place({ number }: { number: number }) {
  const { primary, onPrimary, shade } = useTheme();
  return (
    <View
      style={[
        styles.badge,
        { borderColor: onPrimary, backgroundColor: number > 0 ? primary : shade },
      ]}
    >
      <Text kind="tiny" tone="onPrimary">
        {number > 0 && number}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  tile: { borderRadius: radii.card, overflow: "hidden" },
  badge: {
    position: "absolute",
    top: 6,
    right: 6,
    width: 24,
    height: 24,
    alignItems: "center",
    justifyContent: "center",
    borderWidth: 1,
    borderRadius: 12,
  },
});
