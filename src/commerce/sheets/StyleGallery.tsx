/*
 * Lets the user choose one sample film as a style, or play it. Without categories the samples
 * stand in a sideways scrolling row; with them, tabs filter a grid of two columns. Both layouts
 * work out a card width from the content width and hand it to the same cards. The choice itself
 * belongs to the caller: a tap reports an id, and the mark moves when a new `selected` comes back.
 */
import { useRef, useState } from "react";
import { ScrollView, StyleSheet, View } from "react-native";
import { Picture } from "@/platform/Picture";
import { Choice } from "@/ui/Choices";
import { PlayMark } from "@/ui/PlayMark";
import { veils } from "@/ui/palettes";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import { radii, useTheme } from "@/ui/theme";
import { lumoMedia } from "../catalog/lumoCatalog";
import { useContentWidth } from "../contentWidth";
import { Heading } from "./Heading";

interface GallerySample {
  id: number;
  name: string;
  cover: string;
  /**
   * With null the sample is under no tab, so it can be seen only in the single row.
   */
  category_id: number | null;
}

interface Category {
  id: number;
  name: string;
}

interface StyleGalleryProps<Sample> {
  title: string;
  samples: readonly Sample[];
  selected?: number;
  onSelect(id: number): void;
  /**
   * NoInfer leaves `samples` to settle the type, so a handler that expects other fields is a type
   * error instead of widening it.
   */
  onPlay(sample: NoInfer<Sample>): void;
}

/** The films whose style can be followed: in one row, or category by category. */
export const StyleGallery = <Sample extends GallerySample>({
  categories,
  ...props
}: StyleGalleryProps<Sample> & { categories?: readonly Category[] }) => (
  <View style={styles.column}>
    {categories ? <Categories categories={categories} {...props} /> : <OneRow {...props} />}
  </View>
);

function OneRow<Sample extends GallerySample>(props: StyleGalleryProps<Sample>) {
  const { title, samples, selected } = props;
  const scroller = useRef<ScrollView>(null);
  const side = Math.round(useContentWidth() * 0.33);
  // The scroll target leaves the card before the chosen one in view. With a content width of 360 a
  // card is 119 wide and a step is 129, so index 3 scrolls to 258, where card 2 starts. It hangs
  // on the content's size change because there is nothing to scroll before the cards are laid out.
  const place = samples.findIndex(({ id }) => id === selected);
  // Whoever opens the page sees which one is chosen.
  const showChosen = () =>
    scroller.current?.scrollTo({ x: (place - 1) * (side + styles.row.gap), animated: false });
  return (
    <>
      <Heading title={title} />
      <ScrollView
        ref={scroller}
        horizontal
        showsHorizontalScrollIndicator={false}
        onContentSizeChange={showChosen}
      >
        <View accessibilityRole="radiogroup" style={styles.row}>
          <Cards {...props} width={side} height={side - 12} />
        </View>
      </ScrollView>
    </>
  );
}

interface CategoriesProps<Sample> extends StyleGalleryProps<Sample> {
  categories: readonly Category[];
}

function Categories<Sample extends GallerySample>(props: CategoriesProps<Sample>) {
  const { title, samples, selected, categories } = props;
  const [isWhole, setWhole] = useState(false);
  const chosen = samples.find(({ id }) => id === selected);
  // Starts at the chosen sample's category, or at the first one if nothing is chosen or its
  // category is null. The initial value counts only at mount, so a later change of `selected` does
  // not switch the tab.
  const [category, setCategory] = useState(chosen?.category_id ?? categories[0]?.id);
  // Another category opens folded again, with at most four cards.
  const open = (id: number) => {
    setCategory(id);
    setWhole(false);
  };
  // Rounded down so that two cards and the gap still fit: 361 gives 172, and 2 × 172 + 16 = 360.
  // Rounding up to 173 would need 362 and wrap the second card onto a line of its own.
  const side = Math.floor((useContentWidth() - styles.grid.columnGap) / 2);
  const listed = samples.filter(({ category_id }) => category_id === category);
  return (
    <>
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
        <Cards
          {...props}
          samples={isWhole ? listed : listed.slice(0, 4)}
          width={side}
          height={Math.round(side * 0.52)}
        />
      </View>
    </>
  );
}

interface CardsProps<Sample> extends StyleGalleryProps<Sample> {
  width: number;
  /** Of the pictures. */
  height: number;
}

/**
 * Gives a bare array without a wrapper, so the cards are direct children of the row or grid and
 * its gaps and wrapping apply to them.
 */
const Cards = <Sample extends GallerySample>(props: CardsProps<Sample>) =>
  props.samples.map((sample) => (
    <SampleCard
      key={sample.id}
      sample={sample}
      width={props.width}
      height={props.height}
      isChosen={sample.id === props.selected}
      onPress={() => props.onSelect(sample.id)}
      onPlay={() => props.onPlay(sample)}
    />
  ));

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
  // The border is there in both states and only changes colour; adding it on choice would shift
  // the card's content.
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

/**
 * `row.gap` and `grid.columnGap` also enter the scroll target and the card width above, so they
 * must stay plain numbers. The 32 of `play` goes with the 16 subtracted in SampleCard, half the
 * button, which centres it on the picture: a picture of 172 by 89 puts it at left 70, top 28.5.
 */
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
