import { type ReactNode, useState } from "react";
import { StyleSheet, View } from "react-native";
import { Picture } from "@/platform/Picture";
import { HeaderButton } from "@/ui/HeaderButton";
import { Notice } from "@/ui/Notice";
import { OrlimCover } from "@/ui/OrlimCover";
import { Page } from "@/ui/Page";
import { PictureCaption } from "@/ui/PictureCaption";
import { veils } from "@/ui/palettes";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import { radii, useTheme } from "@/ui/theme";
import { photoStyles } from "../photoAvatarCatalog";
import { tileGap, tileMargin, useTileSize } from "./CharacterTile";

interface ApkPhotoCharacterScreenProps {
  /** Where it lies on the phone. */
  photo: string;
  /** What went wrong with saving it. */
  error: string;
  onBack(): void;
  onSave(): void;
}

const none = 0;
const unavailable = {
  chosen: "当前角色特效服务暂不可用，请稍后再试",
  saved: "当前角色特效服务暂不可用，请选择无特效保留原照片",
};

/** A photo of the phone before it becomes a character. */
export function ApkPhotoCharacterScreen(props: ApkPhotoCharacterScreenProps) {
  const { photo, error, onBack, onSave } = props;
  const [effect, setEffect] = useState(none);
  const [message, setMessage] = useState("");

  function choose(id: number) {
    setEffect(id);
    setMessage(id === none ? "" : unavailable.chosen);
  }

  return (
    <Page
      title="选择特效"
      backLabel="返回角色选择"
      onBack={onBack}
      corner={
        <HeaderButton
          title="保存"
          label="保存角色"
          onPress={() => (effect === none ? onSave() : setMessage(unavailable.saved))}
        />
      }
    >
      <View style={styles.column}>
        <Picture address={photo} label="待处理角色照片" style={styles.photo} />
        <Notice text={message || error} />
        <View accessibilityRole="radiogroup" style={styles.grid}>
          <Effect name="无" isChosen={effect === none} onPress={() => choose(none)}>
            <Picture address={photo} blurRadius={12} style={StyleSheet.absoluteFill} />
            <View style={styles.veil}>
              <Text kind="heading" tone="onPrimary">
                ⊘
              </Text>
            </View>
          </Effect>
          {photoStyles.map(({ id, name, imageUrl }) => (
            <Effect key={id} name={name} isChosen={effect === id} onPress={() => choose(id)}>
              <EffectCover url={imageUrl} />
            </Effect>
          ))}
        </View>
      </View>
    </Page>
  );
}

interface EffectProps {
  name: string;
  isChosen: boolean;
  onPress(): void;
  children: ReactNode;
}

function Effect({ name, isChosen, onPress, children }: EffectProps) {
  const { primary } = useTheme();
  return (
    <Touch
      accessibilityRole="radio"
      aria-checked={isChosen}
      label={`角色特效 ${name}`}
      style={[styles.effect, useTileSize(3), { borderColor: isChosen ? primary : "transparent" }]}
      onPress={onPress}
    >
      {children}
      <PictureCaption>{name}</PictureCaption>
    </Touch>
  );
}

const EffectCover = ({ url }: { url: string }) => (
  <OrlimCover url={url} height={useTileSize(3).height} />
);

const styles = StyleSheet.create({
  column: { gap: 20, paddingHorizontal: tileMargin },
  photo: {
    width: 160,
    height: 213,
    alignSelf: "center",
    borderRadius: radii.card,
    overflow: "hidden",
  },
  grid: { flexDirection: "row", flexWrap: "wrap", gap: tileGap },
  effect: { borderWidth: 2, borderRadius: radii.card, overflow: "hidden" },
  veil: {
    ...StyleSheet.absoluteFill,
    alignItems: "center",
    justifyContent: "center",
    backgroundColor: veils.dark,
  },
});
