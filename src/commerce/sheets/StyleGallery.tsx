import { useRef, useState } from "react";
import { ScrollView, StyleSheet, View } from "react-native";
import { Picture } from "@/platform/Picture";
import { Choice } from "@/ui/Choices";
import { PlayMark } from "@/ui/PlayMark";
import { usePageWidth } from "@/ui/pageWidth";
import { veils } from "@/ui/palettes";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import { radii, useTheme } from "@/ui/theme";
import { lumoMedia } from "../catalog/lumoCatalog";
import { Heading } from "./Heading";

interface GallerySample {
  id: number;
  name: string;
  cover: string;
  category_id: number | null;
}

interface StyleGalleryProps<Sample> {
  title: string;
  samples: readonly Sample[];
  selected?: number;
  categories?: readonly { id: number; name: string }[];
  onSelect(id: number): void;
  onPlay(sample: NoInfer<Sample>): void;
}

/** The films whose style can be followed. */
export function StyleGallery<Sample extends GallerySample>(props: StyleGalleryProps<Sample>) {
  const { title, samples, selected, categories, onSelect, onPlay } = props;
  const width = usePageWidth();
  const scroller = useRef<ScrollView>(null);
  const [isWhole, setWhole] = useState(false);
  const chosen = samples.find(({ id }) => id === selected);
  const [category, setCategory] = useState(chosen?.category_id ?? categories?.[0]?.id);

  const show = (sample: Sample, side: number, height: number) => (
    <SampleCard
      key={sample.id}
      sample={sample}
      width={side}
      height={height}
      isChosen={sample.id === selected}
      onPress={() => onSelect(sample.id)}
      onPlay={() => onPlay(sample)}
    />
  );

  if (!categories) {
    const side = Math.round((width - 28) * 0.33);
    const place = samples.findIndex(({ id }) => id === selected);
    // Whoever opens the page sees which one is chosen.
    const showChosen = () =>
      scroller.current?.scrollTo({ x: (place - 1) * (side + styles.row.gap), animated: false });
    return (
      <View style={styles.column}>
        <Heading title={title} />
        <ScrollView
          ref={scroller}
          horizontal
          showsHorizontalScrollIndicator={false}
          onContentSizeChange={showChosen}
        >
          <View accessibilityRole="radiogroup" style={styles.row}>
            {samples.map((sample) => show(sample, side, side - 12))}
          </View>
        </ScrollView>
      </View>
    );
  }

  const open = (id: number) => {
    setCategory(id);
    setWhole(false);
  };
  const side = Math.floor((width - 44) / 2);
  const listed = samples.filter(({ category_id }) => category_id === category);
  return (
    <View style={styles.column}>
      <Heading
        title={title}
        action={isWhole ? "收起" : "全部"}
        onPress={() => setWhole(!isWhole)}
      />
      <View accessibilityRole="tablist" style={[styles.row, styles.wrapping]}>
        {categories.map(({ id, name }) => (
          <Choice
            key={id}
            role="tab"
            title={name}
            isChosen={id === category}
            onPress={() => open(id)}
          />
        ))}
      </View>
      <View accessibilityRole="radiogroup" style={styles.grid}>
        {(isWhole ? listed : listed.slice(0, 4)).map((sample) =>
          show(sample, side, Math.round(side * 0.52)),
        )}
      </View>
    </View>
  );
}

interface SampleCardProps {
  sample: GallerySample;
  width: number;
  /** Of the picture. */
  height: number;
  isChosen: boolean;
  onPress(): void;
  onPlay(): void;
}

function SampleCard({ sample, width, height, isChosen, onPress, onPlay }: SampleCardProps) {
  const { raised, primary } = useTheme();
  const { name, cover } = sample;
  const look = { backgroundColor: raised, borderColor: isChosen ? primary : "transparent" };
  return (
    <View style={{ width }}>
      <Touch
        accessibilityRole="radio"
        label={`选择${name}`}
        aria-checked={isChosen}
        style={[styles.card, look]}
        onPress={onPress}
      >
        <Picture address={lumoMedia(cover)} style={{ width: "100%", height }} />
        <Text kind="small" tone={isChosen ? "link" : "ink"} numberOfLines={1} style={styles.name}>
          {name}
        </Text>
      </Touch>
      {/* Beside the card, not in it: a control within another can't be reached by every reader. */}
      <Touch
        label={`播放${name}`}
        hitSlop={6}
        style={[styles.play, { top: height / 2 - 16, left: width / 2 - 16 }]}
        onPress={onPlay}
      >
        <PlayMark size={13} />
      </Touch>
    </View>
  );
}

const styles = StyleSheet.create({
  column: { gap: 10 },
  row: { flexDirection: "row", gap: 10 },
  wrapping: { flexWrap: "wrap" },
  grid: { flexDirection: "row", flexWrap: "wrap", columnGap: 16, rowGap: 10 },
  card: { borderWidth: 1.5, borderRadius: radii.card, overflow: "hidden" },
  name: { paddingHorizontal: 8, paddingVertical: 6, textAlign: "center" },
  play: {
    position: "absolute",
    width: 32,
    height: 32,
    borderRadius: 16,
    alignItems: "center",
    justifyContent: "center",
    backgroundColor: veils.dark,
  },
});
