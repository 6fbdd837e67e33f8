import { FlatList, StyleSheet, View } from "react-native";
import { Picture } from "@/platform/Picture";
import { ShippedPicture } from "@/platform/ShippedPicture";
import { mediaViewport } from "@/ui/mediaViewport";
import { useDesignScale } from "@/ui/pageWidth";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import { useTheme } from "@/ui/theme";
import { whileScrolling } from "@/ui/whileScrolling";
import type { LumoHomeEntry, LumoTemplate } from "../catalog/catalogRows";
import { type LumoShelf, lumoEntries, lumoMedia, lumoSections } from "../catalog/lumoCatalog";

import { LumoTile } from "./LumoTile";

const cardGrounds = {
  left: require("../../../assets/lumo-apk/home_primary_action_left_background.png"),
  right: require("../../../assets/lumo-apk/home_primary_action_right_background.png"),
};

const entriesOf = (kind: number) => lumoEntries.filter(({ type }) => type === kind);

interface LumoHomeProps {
  onTool(toolId: number): void;
  onShelf(id: number): void;
  onOpen(item: LumoTemplate): void;
}

/** The front of the commerce edition: its tools, and what was made with them. */
export function LumoHome({ onTool, onShelf, onOpen }: LumoHomeProps) {
  const scale = useDesignScale();
  const openEntry = ({ redirect_to }: LumoHomeEntry) => onTool(Number(redirect_to));
  return (
    <View style={styles.page}>
      {entriesOf(0).map((entry) => (
        <Banner key={entry.id} entry={entry} onPress={() => openEntry(entry)} />
      ))}
      <View style={[styles.cards, { gap: 21 * scale }]}>
        {entriesOf(1).map((entry, index) => (
          <PrimaryCard
            key={entry.id}
            entry={entry}
            ground={index === 0 ? cardGrounds.left : cardGrounds.right}
            onPress={() => openEntry(entry)}
          />
        ))}
      </View>
      <View style={styles.tools}>
        {entriesOf(2).map((entry) => (
          <ToolTile key={entry.id} entry={entry} onPress={() => openEntry(entry)} />
        ))}
      </View>
      {lumoSections.map((shelf) => (
        <Shelf key={shelf.id} shelf={shelf} onAll={() => onShelf(shelf.id)} onOpen={onOpen} />
      ))}
    </View>
  );
}

interface EntryProps {
  entry: LumoHomeEntry;
  onPress(): void;
}

function Banner({ entry, onPress }: EntryProps) {
  const { surface } = useTheme();
  return (
    <Touch label="查看短剧带货" onPress={onPress}>
      <Picture
        address={lumoMedia(entry.image)}
        style={[styles.banner, { backgroundColor: surface }]}
      />
    </Touch>
  );
}

const descriptionOf = ({ desc, name }: LumoHomeEntry) =>
  desc || (name === "带货视频" ? "从商品开始创作" : "快速制作商品视频");

function PrimaryCard({ entry, ground, onPress }: EntryProps & { ground: number }) {
  const { raised } = useTheme();
  const minHeight = Math.max(82, 245 * useDesignScale());
  return (
    <Touch
      label={entry.name}
      style={[styles.card, { minHeight, backgroundColor: raised }]}
      onPress={onPress}
    >
      <ShippedPicture picture={ground} fit="stretch" style={styles.ground} />
      <Picture address={lumoMedia(entry.image)} fit="contain" style={styles.cardIcon} />
      <View style={styles.words}>
        <Text kind="section">{entry.name}</Text>
        <Text kind="note" tone="body">
          {descriptionOf(entry)}
        </Text>
      </View>
    </Touch>
  );
}

function ToolTile({ entry, onPress }: EntryProps) {
  const scale = useDesignScale();
  const side = Math.max(30, 90 * scale);
  return (
    <Touch
      label={entry.name}
      style={[styles.tool, { minHeight: Math.max(58, 145 * scale) }]}
      onPress={onPress}
    >
      <Picture
        address={lumoMedia(entry.image)}
        fit="contain"
        style={{ width: side, height: side }}
      />
      <Text tone="ink" numberOfLines={1} style={{ fontSize: Math.max(11, 30 * scale) }}>
        {entry.name}
      </Text>
    </Touch>
  );
}

interface ShelfProps {
  shelf: LumoShelf;
  onAll(): void;
  onOpen(item: LumoTemplate): void;
}

const Shelf = ({ shelf: { title, items }, onAll, onOpen }: ShelfProps) => (
  <View style={styles.shelf}>
    <View style={styles.heading}>
      <Text kind="section">{title}</Text>
      <Touch label={`查看全部 ${title}`} style={styles.all} onPress={onAll}>
        <Text kind="small">全部 ›</Text>
      </Touch>
    </View>
    <FlatList
      horizontal
      data={items}
      keyExtractor={({ id }) => String(id)}
      renderItem={({ item }) => <LumoTile isCompact item={item} height={146} onOpen={onOpen} />}
      initialNumToRender={4}
      windowSize={3}
      showsHorizontalScrollIndicator={false}
      contentContainerStyle={styles.strip}
      {...whileScrolling(mediaViewport.notify)}
    />
  </View>
);

const styles = StyleSheet.create({
  page: { gap: 12, paddingTop: 10 },
  banner: { width: "100%", aspectRatio: 16 / 9, borderRadius: 16 },
  cards: { flexDirection: "row" },
  card: {
    flex: 1,
    flexDirection: "row",
    alignItems: "center",
    gap: 10,
    padding: 12,
    borderRadius: 16,
    overflow: "hidden",
  },
  ground: { ...StyleSheet.absoluteFill, width: "100%", height: "100%", opacity: 0.14 },
  cardIcon: { width: 36, height: 42 },
  words: { flex: 1, gap: 2 },
  tools: { flexDirection: "row", flexWrap: "wrap", rowGap: 12 },
  tool: { width: "25%", alignItems: "center", justifyContent: "center", gap: 6 },
  shelf: { gap: 4 },
  heading: { flexDirection: "row", alignItems: "center", justifyContent: "space-between" },
  all: { minHeight: 44, justifyContent: "center", paddingLeft: 16 },
  strip: { gap: 10 },
});
