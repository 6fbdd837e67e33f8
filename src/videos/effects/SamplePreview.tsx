import type { ComponentProps } from "react";
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { type ToolFlow, useLocked } from "@/paid/toolControls";
import { useWindowSize } from "@/platform/frame";
import { Picture } from "@/platform/Picture";
import { ApkSampleVideo } from "@/ui/ApkSampleVideo";
import { Button } from "@/ui/Button";
import { Sheet } from "@/ui/overlays/Sheet";
import { SheetHead } from "@/ui/overlays/SheetHead";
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

export interface PreviewWords {
  /** Of the button that takes the template. */
  take: string;
  /** Of the shade and of the cross, which close the preview. */
  shade: string;
  cross: string;
}

/** How a film plays, where it isn't just once. */
export type SamplePlayer = Pick<
  ComponentProps<typeof ApkSampleVideo>,
  "loop" | "controls" | "failure"
>;

interface SamplePreviewProps {
  flow: ToolFlow;
  /** None closes the preview. */
  sample?: ShownSample;
  words: PreviewWords;
  player?: SamplePlayer;
  onUse(sample: ShownSample): void;
  onClose(): void;
}

/** What a template looks like when it is done, and the way to take it. */
export const SamplePreview = ({ sample, ...props }: SamplePreviewProps) => (
  <Sheet name={sample && String(sample.id)} closeLabel={props.words.shade} onClose={props.onClose}>
    {sample && <Content {...props} sample={sample} />}
  </Sheet>
);

type ContentProps = SamplePreviewProps & { sample: ShownSample };

function Content({ flow, sample, words, player, onUse, onClose }: ContentProps) {
  const disabled = useLocked(flow);
  const isPending = useStore(flow.store, ({ receipt }) => receipt !== undefined);
  const { title, imageUrl, videoUrl } = sample;
  const height = Math.min(460, useWindowSize().height * 0.55, usePageWidth() * 1.2);
  function take() {
    onUse(sample);
    onClose();
  }
  return (
    <View style={styles.column}>
      <SheetHead title={title} closeLabel={words.cross} onClose={onClose} />
      <View style={[styles.frame, { height }]}>
        {videoUrl ? (
          <>
            <Picture address={imageUrl} style={[StyleSheet.absoluteFill, styles.backdrop]} />
            <ApkSampleVideo url={videoUrl} height={height} label={title} transparent {...player} />
          </>
        ) : (
          <Picture address={imageUrl} fit="contain" style={StyleSheet.absoluteFill} />
        )}
      </View>
      {isPending && (
        <Text kind="note" style={styles.note}>
          当前任务处理完后，才能选用其他模版
        </Text>
      )}
      <Button kind="main" title={words.take} disabled={disabled} onPress={take} />
    </View>
  );
}

const styles = StyleSheet.create({
  column: { gap: 12, padding: 16, paddingTop: 8 },
  /** Films leave some of it to see at their sides. */
  backdrop: { opacity: 0.3 },
  note: { textAlign: "center" },
  frame: { borderRadius: radii.card, overflow: "hidden" },
});
