import { Pressable, StyleSheet, Text, View } from "react-native";
import { type EntryTarget, mobileObservedEntries, mobilePrimaryEntries } from "@/core/entryCheck";
import { Picture } from "@/platform/Picture";
import { Gradient } from "@/ui/Gradient";
import { usePageWidth } from "@/ui/pageWidth";
import { orlim } from "@/ui/palettes";
import { Section } from "@/ui/Section";
import { UIIcon } from "@/ui/UIIcon";
import {
  type CatalogEntry,
  entryLabel,
  type FeatureRequest,
  orlimHomeCatalog,
} from "./homeCatalog";
import { RecentWorks, type RecentWorksProps } from "./RecentWorks";

const orlimToolGroups = orlimHomeCatalog.categoryList;

export interface MoreToolsScreenProps extends RecentWorksProps {
  onOpen(target: EntryTarget): void;
  onFeature(request: FeatureRequest): void;
  /** The target that the service is being asked about. Nothing else opens meanwhile. */
  checking?: EntryTarget;
}

export function MoreToolsScreen(props: MoreToolsScreenProps) {
  const { onOpen, onFeature, checking, ...works } = props;
  const isBusy = checking !== undefined;
  return (
    <View style={styles.page}>
      {orlimToolGroups.map(({ id, name, insList }) => (
        <Section key={id} title={name}>
          <View style={styles.grid}>
            {insList.map((entry, index) => (
              <ToolTile
                // biome-ignore lint/suspicious/noArrayIndexKey: a tool may stand twice in a list that never changes
                key={`${index}:${entry.id}`}
                entry={entry}
                disabled={isBusy}
                onPress={() => onFeature(entry)}
              />
            ))}
          </View>
        </Section>
      ))}
      <Section title="Tarvo AI">
        <View style={styles.cards}>
          {mobilePrimaryEntries.map((entry, index) => (
            <Pressable
              key={entry.target}
              accessibilityRole="button"
              accessibilityLabel={entry.title}
              disabled={isBusy}
              style={({ pressed }) => [styles.card, pressed && styles.pressed]}
              onPress={() => onOpen(entry.target)}
            >
              <Gradient
                {...(index === 0 ? cardFills.first : cardFills.second)}
                direction="diagonal"
              />
              <UIIcon name={entry.icon} size={33} color={entry.color} />
              <Text style={styles.cardTitle}>
                {checking === entry.target ? "核验套餐中…" : entry.title}
              </Text>
            </Pressable>
          ))}
        </View>
        <View style={styles.grid}>
          {mobileObservedEntries.map(({ target, title, icon }) => (
            <ShortcutTile
              key={target}
              title={title}
              icon={icon}
              disabled={isBusy}
              onPress={() => onOpen(target)}
            />
          ))}
        </View>
        <Pressable
          accessibilityRole="button"
          accessibilityLabel="脚本草稿"
          disabled={isBusy}
          style={styles.drafts}
          onPress={() => onOpen("ScriptDrafts")}
        >
          <UIIcon name="file" size={20} color={orlim.secondary} />
          <Text style={styles.draftsTitle}>脚本草稿</Text>
          <Text style={styles.arrow}>›</Text>
        </Pressable>
      </Section>
      <RecentWorks {...works} />
    </View>
  );
}

const cardFills = {
  first: { from: "#1c3558", to: "#1a2030" },
  second: { from: "#352e60", to: "#201e30" },
};

const margin = 14;
const gap = 8;

/** Four tiles fill a row. A hair less keeps rounding from breaking it. */
const useTileWidth = () => (usePageWidth() - 2 * margin - 3 * gap) / 4 - 0.1;

interface ToolTileProps {
  entry: CatalogEntry;
  disabled: boolean;
  onPress(): void;
}

function ToolTile({ entry, disabled, onPress }: ToolTileProps) {
  const width = useTileWidth();
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={entryLabel(entry)}
      disabled={disabled}
      style={[styles.tile, { width, height: width }]}
      onPress={onPress}
    >
      <View>
        <Picture address={entry.icon} fit="contain" style={styles.icon} />
        {!!entry.hotIcon && <Picture address={entry.hotIcon} fit="contain" style={styles.badge} />}
      </View>
      <Text numberOfLines={1} style={styles.tileTitle}>
        {entryLabel(entry)}
      </Text>
    </Pressable>
  );
}

interface ShortcutTileProps {
  title: string;
  icon: string;
  disabled: boolean;
  onPress(): void;
}

function ShortcutTile({ title, icon, disabled, onPress }: ShortcutTileProps) {
  const width = useTileWidth();
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={title}
      disabled={disabled}
      style={({ pressed }) => [styles.shortcut, { width }, pressed && styles.pressed]}
      onPress={onPress}
    >
      <UIIcon name={icon} size={25} color={orlim.ink} />
      <Text style={styles.tileTitle}>{title}</Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  page: { gap: 26, paddingHorizontal: margin, paddingTop: 4 },
  grid: { flexDirection: "row", flexWrap: "wrap", gap },
  tile: {
    alignItems: "center",
    justifyContent: "center",
    gap: 9,
    borderRadius: 14,
    backgroundColor: orlim.surface,
  },
  icon: { width: 24, height: 24 },
  badge: { position: "absolute", left: 16, top: -5, width: 24, height: 12 },
  tileTitle: { color: orlim.secondary, fontSize: 11 },
  cards: { flexDirection: "row", gap },
  card: {
    flex: 1,
    minHeight: 102,
    justifyContent: "center",
    gap: 10,
    paddingHorizontal: 16,
    borderRadius: orlim.cardRadius,
    overflow: "hidden",
  },
  cardTitle: { color: orlim.ink, fontSize: 15, fontWeight: "600" },
  pressed: { opacity: 0.7 },
  shortcut: { minHeight: 66, alignItems: "center", justifyContent: "center", gap: 7 },
  drafts: {
    minHeight: 52,
    flexDirection: "row",
    alignItems: "center",
    gap: 10,
    paddingHorizontal: 16,
    borderRadius: 14,
    backgroundColor: orlim.surface,
  },
  draftsTitle: { flex: 1, color: orlim.ink, fontSize: 14 },
  arrow: { color: orlim.muted, fontSize: 20 },
});
