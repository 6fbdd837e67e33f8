import { Pressable, StyleSheet, Text, View } from "react-native";
import { useStore } from "zustand";
import { PhotoUpload } from "@/paid/PhotoUpload";
import { useLastKnown } from "@/paid/toolControls";
import { Picture } from "@/platform/Picture";
import { Button } from "@/ui/Button";
import { PageOverlay } from "@/ui/overlays/PageOverlay";
import { orlim } from "@/ui/palettes";
import { PosterError } from "./PosterError";
import { posterTool } from "./posterCatalog";
import type { PosterFlow } from "./posterFlow";
import type { PosterPage } from "./posterPage";

interface PickedPictureProps {
  flow: PosterFlow;
  page: PosterPage;
  accountId: string;
  teamId: number;
}

/** A picture of the phone on its way into the poster: looked at, then uploaded. */
export function PickedPicture({ flow, page, accountId, teamId }: PickedPictureProps) {
  const { picked, isUploading } = useStore(page.store);
  const shown = useLastKnown(picked);
  return (
    <>
      <PageOverlay
        visible={picked !== undefined && !isUploading}
        title=""
        onBack={page.dropPicked}
        header={<Header page={page} />}
        foot={
          <View style={styles.foot}>
            <Button kind="main" title="完成" label="完成参考图选择" onPress={page.upload} />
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
        <PosterError flow={flow} page={page} margin={16} />
      </PageOverlay>
      <PhotoUpload
        accountId={accountId}
        teamId={teamId}
        profileId={posterTool.profileId}
        title="上传图片"
        backLabel="返回海报编辑"
        picked={isUploading ? picked : undefined}
        onSelect={(file) => page.takePicture(picked, file)}
        onClose={page.leaveUpload}
      />
    </>
  );
}

const Header = ({ page }: { page: PosterPage }) => (
  <View style={styles.header}>
    <Pressable
      accessibilityRole="button"
      accessibilityLabel="取消海报参考图"
      style={styles.control}
      onPress={page.dropPicked}
    >
      <Text style={styles.cross}>×</Text>
    </Pressable>
    <Pressable
      accessibilityRole="button"
      accessibilityLabel="替换海报参考图"
      style={styles.control}
      onPress={page.pickImage}
    >
      <Text style={styles.replace}>▱ 替换</Text>
    </Pressable>
  </View>
);

const styles = StyleSheet.create({
  header: {
    height: 52,
    flexDirection: "row",
    justifyContent: "space-between",
    paddingHorizontal: 16,
  },
  control: { minWidth: 44, height: 52, justifyContent: "center" },
  cross: { color: orlim.ink, fontSize: 28, lineHeight: 34 },
  replace: { color: orlim.ink, fontSize: 14 },
  picture: { flex: 1, minHeight: 300 },
  foot: { padding: 16 },
});
