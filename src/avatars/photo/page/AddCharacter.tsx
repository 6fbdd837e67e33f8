import { ScrollView, StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { Button } from "@/ui/Button";
import { Notice } from "@/ui/Notice";
import { OrlimCover } from "@/ui/OrlimCover";
import { usePageWidth } from "@/ui/pageWidth";
import { Row } from "@/ui/Row";
import { Text } from "@/ui/Text";
import { VoiceConsent } from "@/ui/VoiceConsent";
import { photoAvatarConfig } from "../photoAvatarCatalog";
import type { PhotoAvatarPartProps } from "./photoAvatarPage";

/** The ways to a new character. */
export function AddCharacter({ page, service }: PhotoAvatarPartProps) {
  const isGuideKnown = useStore(page.store, (state) => state.isGuideKnown);
  const choosePhoto = choosingPhoto({ page, service });
  return (
    <View style={styles.ways}>
      <Row
        icon="upload"
        title="选择照片"
        note="用手机里的照片"
        disabled={service.disabled}
        onPress={isGuideKnown ? choosePhoto : () => page.openSheet("photoGuide")}
      />
      <Row
        icon="spark"
        title="AI生成角色"
        note="用一段描述生成"
        onPress={() => page.show({ view: "character", sheet: undefined })}
      />
      {service.error !== "" && (
        <View style={styles.notice}>
          <Notice text={service.error} />
        </View>
      )}
    </View>
  );
}

/** What a photo should be like, before one is chosen. */
export function PhotoGuide({ page, service }: PhotoAvatarPartProps) {
  const { popupTitle, popupContent, popupUrl } = photoAvatarConfig;
  const isGuideKnown = useStore(page.store, (state) => state.isGuideKnown);
  const choosePhoto = choosingPhoto({ page, service });
  const width = usePageWidth() - 28;
  return (
    <ScrollView contentContainerStyle={styles.guide}>
      <Text kind="title">{popupTitle}</Text>
      <Text>{popupContent}</Text>
      <OrlimCover url={popupUrl} height={width} />
      <VoiceConsent
        checked={isGuideKnown}
        label="我已知晓，不再提示"
        onChange={() => page.store.setState({ isGuideKnown: !isGuideKnown })}
      />
      <Notice text={service.error} />
      <Button kind="main" title="确定" disabled={service.disabled} onPress={choosePhoto} />
    </ScrollView>
  );
}

/** The sheet stays until there is a photo. */
const choosingPhoto =
  ({ page, service }: PhotoAvatarPartProps) =>
  async () => {
    if (await service.ownPhoto.choose()) page.closeSheet();
  };

const styles = StyleSheet.create({
  ways: { paddingVertical: 16 },
  notice: { paddingHorizontal: 16, paddingTop: 8 },
  guide: { gap: 14, padding: 14, paddingTop: 20 },
});
