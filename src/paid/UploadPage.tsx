import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";
import { Picture } from "@/platform/Picture";
import { VoiceSheet } from "@/ui/overlays/VoiceSheet";
import { orlim } from "@/ui/palettes";

interface UploadPageProps {
  visible: boolean;
  title: string;
  backLabel: string;
  /** The address of the picture that goes up. */
  picture?: string;
  onClose(): void;
  /** The uploader. It goes at once when the page closes, so that nothing late is taken over. */
  children: ReactNode;
}

/** Covers a tool's page while a picture of the phone gets into the team's library. */
export const UploadPage = ({ visible, picture, children, ...sheet }: UploadPageProps) => (
  <VoiceSheet visible={visible} {...sheet}>
    {picture && (
      <View style={styles.frame}>
        <Picture address={picture} fit="contain" style={styles.picture} />
      </View>
    )}
    {visible && children}
  </VoiceSheet>
);

const styles = StyleSheet.create({
  frame: { height: 300, borderRadius: 16, overflow: "hidden", backgroundColor: orlim.surface },
  picture: { width: "100%", height: "100%" },
});
