import { StyleSheet, View } from "react-native";
import { CloudScreen } from "@/cloud/CloudScreen";
import type { DirectInputs } from "@/cloud/directUploadSource";
import { Picture } from "@/platform/Picture";
import { VoiceSheet } from "@/ui/orlimSheetControls";
import { orlim } from "@/ui/palettes";

interface UploadPageProps {
  visible: boolean;
  title: string;
  backLabel: string;
  onClose(): void;
  /** What goes up, and who wants it. */
  upload?: DirectInputs;
}

/** Covers a tool's page while a picture of the phone gets into the team's library. */
export function UploadPage({ visible, title, backLabel, onClose, upload }: UploadPageProps) {
  const picture = upload?.initialImageAsset;
  return (
    <VoiceSheet visible={visible} title={title} backLabel={backLabel} onClose={onClose}>
      {picture && (
        <View style={styles.frame}>
          <Picture address={picture.uri} fit="contain" style={styles.picture} />
        </View>
      )}
      {/* Gone at once when the page closes, so that nothing late is taken over. */}
      {visible && upload && <CloudScreen {...upload} />}
    </VoiceSheet>
  );
}

const styles = StyleSheet.create({
  frame: { height: 300, borderRadius: 16, overflow: "hidden", backgroundColor: orlim.surface },
  picture: { width: "100%", height: "100%" },
});
