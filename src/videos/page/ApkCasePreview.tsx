/*
 * Shows one example in a sheet, with its pictures or prompt on top, the finished film below and a
 * button to use it. The caller owns the state: the sheet is open as long as there is an example,
 * and both closing and applying are only reported back. The film's height follows the measured
 * height of its frame, so it grows with the room that the window leaves.
 */
import { useState } from "react";
import { ScrollView, StyleSheet, View } from "react-native";
import { useWindowSize } from "@/platform/frame";
import { Picture } from "@/platform/Picture";
import { ApkSampleVideo } from "@/ui/ApkSampleVideo";
import { Button } from "@/ui/Button";
import { mediaViewport } from "@/ui/mediaViewport";
import { OrlimCover } from "@/ui/OrlimCover";
import { Sheet } from "@/ui/overlays/Sheet";
import { usePageWidth } from "@/ui/pageWidth";
import { Text } from "@/ui/Text";
import { radii, useTheme } from "@/ui/theme";
import { whileScrolling } from "@/ui/whileScrolling";
import { PartHeading } from "./FormPart";

/**
 * The id names the sheet, the name labels the film, and the prompt is cut to two lines on screen
 * but can be selected.
 */
interface Example {
  id: number;
  name: string;
  prompt: string;
  /** Stands in for the film until that has come. */
  imageUrl: string;
  videoUrl: string;
}

interface ApkCasePreviewProps {
  /** None closes the preview. */
  example?: Example;
  /** What the film was made from. */
  images?: string[];
  /** Whether it says so even without a picture. */
  referenceHeading?: boolean;
  closeLabel?: string;
  /**
   * Blocks the button that applies the example; the sheet can still be closed.
   */
  disabled?: boolean;
  onClose(): void;
  /**
   * Applying doesn't close the sheet by itself. The caller must take the example away.
   */
  onApply(): void;
}

/** An example: what it was made from, the finished film, and the way to make one like it. */
export const ApkCasePreview = ({
  example,
  closeLabel = "关闭案例预览",
  ...props
}: ApkCasePreviewProps) => (
  <Sheet name={example && String(example.id)} closeLabel={closeLabel} onClose={props.onClose}>
    {example && <Content {...props} example={example} />}
  </Sheet>
);

/**
 * The content has no use for onClose, which belongs to the sheet, and it can rely on an example
 * being there.
 */
type ContentProps = Omit<ApkCasePreviewProps, "onClose"> & { example: Example };

function Content({ example, images = [], referenceHeading, disabled, onApply }: ContentProps) {
  const windowHeight = useWindowSize().height;
  const { raised, line } = useTheme();
  // The least height of the frame, in proportion to the page less its two margins of 12. A page
  // 360 wide gives 336 * 1095 / 1056, about 348.
  const least = ((usePageWidth() - 24) * 1095) / 1056;
  // Starts with the least height, until onLayout reports the real one. The film then gets 84 less,
  // which leaves room for the button, but at least 160: a frame of 500 gives a film of 416.
  const [height, setHeight] = useState(least);
  // Chooses the first heading: reference pictures, or the prompt when there are none and the
  // caller doesn't insist.
  const isPictured = referenceHeading || images.length > 0;
  return (
    <ScrollView
      style={{ height: windowHeight * 0.82 }}
      contentContainerStyle={styles.content}
      {...whileScrolling(mediaViewport.notify)}
    >
      <Text kind="small" tone="ink">
        {isPictured ? "参考图" : "创意描述词"}
      </Text>
      {images.length > 0 && (
        <ScrollView
          horizontal
          showsHorizontalScrollIndicator={false}
          style={styles.strip}
          contentContainerStyle={styles.row}
          {...whileScrolling(mediaViewport.notify)}
        >
          {images.map((url) => (
            <View key={url} style={[styles.picture, { borderColor: line }]}>
              <OrlimCover url={url} height={82} />
            </View>
          ))}
        </ScrollView>
      )}
      <Text selectable numberOfLines={2}>
        {example.prompt}
      </Text>
      <PartHeading icon="spark" title="成片效果" />
      <View
        style={[styles.frame, { minHeight: least, backgroundColor: raised }]}
        onLayout={({ nativeEvent }) => setHeight(nativeEvent.layout.height)}
      >
        <View>
          <Picture address={example.imageUrl} fit="contain" style={StyleSheet.absoluteFill} />
          <ApkSampleVideo
            url={example.videoUrl}
            height={Math.max(160, height - 84)}
            label={example.name}
            transparent
          />
        </View>
        <Button kind="main" title="去试试" disabled={disabled} onPress={onApply} />
      </View>
    </ScrollView>
  );
}

/**
 * The content grows to fill the scroller, and the frame takes what the texts leave over. The strip
 * must not grow: a horizontal ScrollView does so by default and would share that free height with
 * the frame.
 */
const styles = StyleSheet.create({
  content: { flexGrow: 1, gap: 12, paddingHorizontal: 12, paddingTop: 20, paddingBottom: 16 },
  strip: { flexGrow: 0 },
  row: { gap: 8 },
  picture: { width: 84, borderRadius: radii.control, borderWidth: 1, overflow: "hidden" },
  frame: {
    flexGrow: 1,
    justifyContent: "space-between",
    gap: 12,
    padding: 12,
    borderRadius: radii.group,
    overflow: "hidden",
  },
});
