import { StyleSheet, View } from "react-native";
import { type ToolFlow, useLocked } from "@/paid/toolControls";
import { useWindowSize } from "@/platform/frame";
import { Picture } from "@/platform/Picture";
import { ApkSampleVideo } from "@/ui/ApkSampleVideo";
import { Button } from "@/ui/Button";
import { Sheet } from "@/ui/overlays/Sheet";
import { usePageWidth } from "@/ui/pageWidth";
import { Text } from "@/ui/Text";
import { radii } from "@/ui/theme";

export interface ShownSample {
  id: number;
  title: string;
  imageUrl: string;
  /** None where a picture is made. */
  videoUrl?: string;
}

interface SamplePreviewProps {
  flow: ToolFlow;
  /** None closes the preview. */
  sample?: ShownSample;
  closeLabel: string;
  /** Of the button that takes the template. */
  useTitle: string;
  onUse(sample: ShownSample): void;
  onClose(): void;
}

/** What a template looks like when it is done, and the way to take it. */
export const SamplePreview = ({ sample, closeLabel, onClose, ...props }: SamplePreviewProps) => (
  <Sheet name={sample && String(sample.id)} closeLabel={closeLabel} onClose={onClose}>
    {sample && <Content {...props} sample={sample} onClose={onClose} />}
  </Sheet>
);

type ContentProps = Omit<SamplePreviewProps, "closeLabel" | "sample"> & { sample: ShownSample };

function Content({ flow, sample, useTitle, onUse, onClose }: ContentProps) {
  const disabled = useLocked(flow);
  const { title, imageUrl, videoUrl } = sample;
  const height = Math.min(460, useWindowSize().height * 0.55, usePageWidth() * 1.2);
  function take() {
    onUse(sample);
    onClose();
  }
  return (
    <View style={styles.column}>
      <Text kind="section" numberOfLines={1} style={styles.title}>
        {title}
      </Text>
      <View style={[styles.frame, { height }]}>
        {videoUrl ? (
          <>
            <Picture address={imageUrl} style={[StyleSheet.absoluteFill, styles.backdrop]} />
            <ApkSampleVideo url={videoUrl} height={height} label={title} loop transparent />
          </>
        ) : (
          <Picture address={imageUrl} fit="contain" style={StyleSheet.absoluteFill} />
        )}
      </View>
      <Button kind="main" title={useTitle} disabled={disabled} onPress={take} />
    </View>
  );
}

const styles = StyleSheet.create({
  column: { gap: 14, padding: 16, paddingTop: 20 },
  title: { textAlign: "center" },
  /** Films leave some of it to see at their sides. */
  backdrop: { opacity: 0.3 },
  frame: { borderRadius: radii.card, overflow: "hidden" },
});
