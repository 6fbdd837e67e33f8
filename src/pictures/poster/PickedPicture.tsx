/*
 * Holds the step between picking a picture and having it in the poster's form. The preview and the
 * upload view read the same photo store, so the preview gives way as soon as isUploading turns
 * true. Confirming goes through page.useImage, which starts the upload and passes along the step
 * that reopens the editor.
 */
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { PhotoUpload } from "@/paid/PhotoUpload";
import { ToolNotice } from "@/paid/ToolNotice";
import { useLastKnown } from "@/paid/toolControls";
import { Picture } from "@/platform/Picture";
import { Button } from "@/ui/Button";
import { HeaderButton } from "@/ui/HeaderButton";
import { PageOverlay } from "@/ui/overlays/PageOverlay";
import type { PosterPartProps } from "./posterPage";
import { posterTool } from "./posterTool";

/** A picture of the phone on its way into the poster: looked at, then uploaded. */
export function PickedPicture({ flow, page }: PosterPartProps) {
  const { photo } = flow;
  const { picked, isUploading } = useStore(photo.store);
  // The overlay's visibility depends on picked itself and only its content on this remembered
  // value, so an old picture can't keep the overlay open.
  const shown = useLastKnown(picked);
  return (
    <>
      <PageOverlay
        visible={picked !== undefined && !isUploading}
        title="参考图"
        backLabel="取消海报参考图"
        onBack={photo.drop}
        corner={<HeaderButton title="▱ 替换" label="替换海报参考图" onPress={photo.choose} />}
        foot={
          <View style={styles.foot}>
            <ToolNotice flow={flow} />
            <Button kind="main" title="完成" label="完成参考图选择" onPress={page.useImage} />
          </View>
        }
      >
        {shown && (
          <Picture
            address={shown.uri}
            label="海报参考图预览"
            fit="contain"
            style={styles.picture}
          />
        )}
      </PageOverlay>
      <PhotoUpload
        flow={flow}
        profileId={posterTool.profileId}
        title="上传图片"
        backLabel="返回海报编辑"
      />
    </>
  );
}

const styles = StyleSheet.create({
  picture: { flex: 1, minHeight: 300 },
  foot: { gap: 12, padding: 16 },
});
