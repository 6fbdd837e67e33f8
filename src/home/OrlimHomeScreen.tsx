/*
 * Builds the home from the shipped catalog: large feature cards, a row of shortcuts, then one
 * sideways list for each category. Sizes taken from the design are multiplied by one scale, so
 * they keep their proportions. The first rendering holds only part of the categories and cards,
 * and a deferred one fills in the rest. Presses go up through onFeature with an entry or a
 * category, except for the last shortcut, which calls onMore.
 */
import { type ReactNode, useDeferredValue } from "react";
import { ScrollView, StyleSheet, View } from "react-native";
import { useWindowSize } from "@/platform/frame";
import { Picture } from "@/platform/Picture";
import { ShippedPicture } from "@/platform/ShippedPicture";
import { mediaViewport } from "@/ui/mediaViewport";
import { useDesignScale, usePageWidth } from "@/ui/pageWidth";
import { Touch } from "@/ui/Touch";
import { useTheme } from "@/ui/theme";
import { whileScrolling } from "@/ui/whileScrolling";
import { DesignText } from "./DesignText";
import { HomeFeatureCard } from "./HomeFeatureCard";
import { type CatalogCategory, type FeatureRequest, orlimHomeCatalog } from "./homeCatalog";
import { ToolCard } from "./ToolCard";

/**
 * Drawn as wide as the window, but its height follows the page width: on a page 375 wide it is 375
 * × 312 / 1124, about 104.
 */
const backdrop = require("../../assets/home/backdrop.png");
const allIcon = require("../../assets/home/all.png");

/**
 * Read once when the module loads. The lists keep their identity from then on, so the deferred
 * values below settle after one change.
 */
const { headInsList, iconList, categoryList } = orlimHomeCatalog;
/**
 * Four at most, because the row adds 全部 as its fifth. The entry with id -1 is dropped before the
 * cut, so it can't take the place of a real tool wherever it stands in the list.
 */
const shortcuts = iconList.filter(({ id }) => id !== -1).slice(0, 4);

/** What a phone shows above the bar. The rest comes a moment later, so that the home can be used at once. */
const seen = { categories: categoryList.slice(0, 3), cards: 4 };

interface OrlimHomeScreenProps {
  onFeature(request: FeatureRequest): void;
  onMore(): void;
}

export function OrlimHomeScreen({ onFeature, onMore }: OrlimHomeScreenProps) {
  const { width } = useWindowSize();
  const scale = useDesignScale();
  const { page: backgroundColor } = useTheme();
  // React shows the second argument on the first rendering and then renders again with the full
  // list at a lower priority. The short list must be the beginning of the full one, so that
  // sections already on the page keep their keys and places.
  const categories = useDeferredValue(categoryList, seen.categories);
  const page = { width, paddingTop: 46 * scale, gap: 63 * scale, backgroundColor };
  return (
    <View style={[styles.page, page]}>
      <ShippedPicture
        picture={backdrop}
        fit="stretch"
        style={[styles.backdrop, { width, height: (usePageWidth() * 312) / 1124 }]}
      />
      <View
        style={{
          flexDirection: "row",
          gap: 21 * scale,
          paddingHorizontal: 32 * scale,
          paddingBottom: 15 * scale,
        }}
      >
        {headInsList.map((entry, index) => (
          <HomeFeatureCard
            key={entry.id}
            title={entry.name || entry.title}
            description={entry.desc}
            image={entry.imageUrl}
            index={index}
            onPress={() => onFeature(entry)}
          />
        ))}
      </View>
      <View style={styles.shortcuts}>
        {shortcuts.map((entry) => (
          <Shortcut
            key={entry.id}
            title={entry.title}
            icon={<Picture address={entry.icon} fit="contain" style={StyleSheet.absoluteFill} />}
            badge={entry.hotIcon}
            onPress={() => onFeature(entry)}
          />
        ))}
        <Shortcut
          title="全部"
          icon={<ShippedPicture picture={allIcon} style={styles.fill} />}
          onPress={onMore}
        />
      </View>
      {categories.map((category) => (
        <CategorySection key={category.id} category={category} onFeature={onFeature} />
      ))}
    </View>
  );
}

/**
 * The icon is a ready element, since a catalog picture comes from an address and the one for 全部
 * ships with the app.
 */
interface ShortcutProps {
  title: string;
  icon: ReactNode;
  badge?: string;
  onPress(): void;
}

/**
 * The badge lies over the upper right of the icon. At scale 1 it runs from 42 to 102 beside an
 * icon 76 wide, so 26 of it stick out.
 */
function Shortcut({ title, icon, badge, onPress }: ShortcutProps) {
  const scale = useDesignScale();
  return (
    <Touch
      label={title}
      style={[styles.shortcut, { minHeight: 132 * scale, gap: 20 * scale }]}
      onPress={onPress}
    >
      <View style={{ width: 76 * scale, height: 76 * scale }}>
        {icon}
        {!!badge && (
          <Picture
            address={badge}
            fit="contain"
            style={{
              position: "absolute",
              left: 42 * scale,
              top: -5 * scale,
              width: 60 * scale,
              height: 30 * scale,
            }}
          />
        )}
      </View>
      <DesignText size={30} tone="body" numberOfLines={1}>
        {title}
      </DesignText>
    </Touch>
  );
}

interface CategorySectionProps {
  category: CatalogCategory;
  onFeature(request: FeatureRequest): void;
}

/**
 * One category with its heading and its row of cards. 全部 sends a request made from the category,
 * so the id in it is the category's and not a tool's; a card sends its own catalog entry through
 * the same callback.
 */
function CategorySection({ category, onFeature }: CategorySectionProps) {
  const scale = useDesignScale();
  const { id, name, insList } = category;
  // The same delay within a row: of the 14 tools under AI视频, four are enough for a first
  // rendering. The keys hold the index, so these four stay mounted when the others join them.
  const cards = useDeferredValue(insList, insList.slice(0, seen.cards));
  return (
    <View style={{ gap: 15 * scale }}>
      <View style={[styles.heading, { paddingHorizontal: 32 * scale }]}>
        <DesignText size={42} accessibilityRole="header" style={styles.name}>
          {name}
        </DesignText>
        <Touch
          label={`${name}全部功能`}
          style={[styles.whole, { minHeight: 68 * scale }]}
          onPress={() => onFeature({ id, title: name, otherSupport: 7002 })}
        >
          <DesignText size={30} tone="muted">
            全部 ›
          </DesignText>
        </Touch>
      </View>
      <ScrollView
        horizontal
        showsHorizontalScrollIndicator={false}
        contentContainerStyle={{ gap: 21 * scale, paddingHorizontal: 32 * scale }}
        {...whileScrolling(mediaViewport.notify)}
      >
        {cards.map((entry, index) => (
          <ToolCard
            // biome-ignore lint/suspicious/noArrayIndexKey: a tool may stand twice in a list that never changes
            key={`${index}:${entry.id}`}
            entry={entry}
            width={276 * scale}
            onPress={() => onFeature(entry)}
          />
        ))}
      </ScrollView>
    </View>
  );
}

/**
 * The backdrop is out of the layout and comes first in the page, so it takes no room in the column
 * and the later content is painted over it. The shortcuts share the row evenly, whatever the
 * length of their titles.
 */
const styles = StyleSheet.create({
  // The shell's pages have margins, which the home takes back.
  page: { marginHorizontal: -16, paddingBottom: 90 },
  backdrop: { position: "absolute", top: 0, left: 0, opacity: 0.045 },
  shortcuts: { flexDirection: "row", gap: 3, paddingHorizontal: 8 },
  shortcut: { flex: 1, alignItems: "center" },
  fill: { width: "100%", height: "100%" },
  heading: { flexDirection: "row", alignItems: "center", justifyContent: "space-between" },
  name: { fontWeight: "600" },
  whole: { minWidth: 44, alignItems: "flex-end", justifyContent: "center" },
});
