/*
 * Lays tiles of one fixed size in a row and scrolls, without animation, to the chosen one. The
 * position is computed from the same constants that lay out the row, so nothing has to be
 * measured.
 */
import { useEffect, useEffectEvent, useRef } from "react";
import { ScrollView, StyleSheet } from "react-native";
import { mediaViewport } from "@/ui/mediaViewport";
import { usePageWidth } from "@/ui/pageWidth";
import { whileScrolling } from "@/ui/whileScrolling";
import type { ShownSample } from "./SamplePreview";
import { SampleTile } from "./SampleTile";

interface SampleStripProps {
  samples: ShownSample[];
  chosenId: number;
  onPress(sample: ShownSample): void;
}

const tile = { width: 88, height: 115 };
const gap = 8;
const margin = 12;

/** Templates in a row. The chosen one stands in the middle, as far as the row allows. */
export function SampleStrip({ samples, chosenId, onPress }: SampleStripProps) {
  const row = useRef<ScrollView>(null);
  const pageWidth = usePageWidth();
  const index = samples.findIndex(({ id }) => id === chosenId);
  const start = margin + index * (tile.width + gap);
  // On a page of 400, the tile at index 5 starts at 492, and 492 - 156 gives 336. The first tiles
  // would give less than 0 and stay at the start, as does an index of -1 when the chosen template
  // isn't in this row.
  const middle = Math.max(0, start - (pageWidth - tile.width) / 2);
  const moveTo = useEffectEvent((x: number) => row.current?.scrollTo({ x, animated: false }));
  useEffect(() => moveTo(middle), [middle]);
  return (
    <ScrollView
      ref={row}
      horizontal
      showsHorizontalScrollIndicator={false}
      contentContainerStyle={styles.row}
      // Before it is laid out, a phone's row can't be moved.
      onContentSizeChange={() => moveTo(middle)}
      {...whileScrolling(mediaViewport.notify)}
    >
      {samples.map((sample) => (
        <SampleTile
          key={sample.id}
          {...sample}
          {...tile}
          isChosen={sample.id === chosenId}
          onPress={() => onPress(sample)}
        />
      ))}
    </ScrollView>
  );
}

const styles = StyleSheet.create({ row: { gap, paddingHorizontal: margin } });
