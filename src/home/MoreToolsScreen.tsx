/*
 * Lays out the tools on one page: the groups of the home catalog first, then the app's own
 * entries, then the recent works. Catalog tiles hand their whole entry to onFeature, while the
 * app's entries hand only a target name to onOpen. One flag, drawn from checking, disables both
 * kinds at once. The props that the page doesn't use itself go on to RecentWorks.
 */
import { StyleSheet, View } from "react-native";
import { type EntryTarget, entries } from "@/core/entryCheck";
import { Picture } from "@/platform/Picture";
import { Gradient } from "@/ui/Gradient";
import { Group } from "@/ui/Group";
import { usePageWidth } from "@/ui/pageWidth";
import { entryCards } from "@/ui/palettes";
import { Row } from "@/ui/Row";
import { Section } from "@/ui/Section";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import { radii, useTheme } from "@/ui/theme";
import { UIIcon } from "@/ui/UIIcon";
import {
  type CatalogEntry,
  entryLabel,
  type FeatureRequest,
  orlimHomeCatalog,
} from "./homeCatalog";
import { RecentWorks, type RecentWorksProps } from "./RecentWorks";

/**
 * The grouping and the order of the tiles are the catalog's own; nothing is sorted or filtered
 * here.
 */
const orlimToolGroups = orlimHomeCatalog.categoryList;

/**
 * Three entries get a place of their own, as two cards and a row. Whatever else entries holds
 * becomes a shortcut tile, so an entry added there appears here without a change.
 */
const { AIClip, AIGC, ScriptDrafts, ...others } = entries;

/**
 * The literal types keep each target a valid argument for onOpen, and the order here is the order
 * of the cards.
 */
const primaryEntries = [
  { target: "AIClip", ...AIClip, look: entryCards.blue },
  { target: "AIGC", ...AIGC, look: entryCards.violet },
] as const;

/**
 * Object.keys is typed as plain strings, so the cast gives back the names that index others and
 * that onOpen accepts.
 */
const otherTargets = Object.keys(others) as (keyof typeof others)[];

export interface MoreToolsScreenProps extends RecentWorksProps {
  onOpen(target: EntryTarget): void;
  onFeature(request: FeatureRequest): void;
  /** What the service is being asked about. Nothing else opens meanwhile. */
  checking?: string;
}

export function MoreToolsScreen(props: MoreToolsScreenProps) {
  // Taking checking out here keeps it from RecentWorks, whose login and links stay usable during a
  // check.
  const { onOpen, onFeature, checking, ...works } = props;
  // Only undefined means idle. Any target named in checking locks all tools, but only a primary
  // card whose target matches it changes its text.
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
          {primaryEntries.map(({ target, title, icon, look }) => (
            <Touch
              key={target}
              label={title}
              disabled={isBusy}
              faded={false}
              style={styles.card}
              onPress={() => onOpen(target)}
            >
              <Gradient from={look.from} to={look.to} direction="diagonal" />
              <UIIcon name={icon} size={33} color={look.icon} />
              <Text kind="entry" style={styles.strong}>
                {checking === target ? "核验套餐中…" : title}
              </Text>
            </Touch>
          ))}
        </View>
        <View style={styles.grid}>
          {otherTargets.map((target) => (
            <ShortcutTile
              key={target}
              title={others[target].title}
              icon={others[target].icon}
              disabled={isBusy}
              onPress={() => onOpen(target)}
            />
          ))}
        </View>
        <Group>
          <Row
            title={ScriptDrafts.title}
            icon={ScriptDrafts.icon}
            disabled={isBusy}
            onPress={() => onOpen("ScriptDrafts")}
          />
        </Group>
      </Section>
      <RecentWorks {...works} />
    </View>
  );
}

/**
 * The margin and the gap feed both the styles and the tile width, so a row stays whole when either
 * changes. On a page 390 wide, a tile gets (390 - 28 - 24) / 4 - 0.1 = 84.4; four of them with
 * three gaps take 361.6 of the 362 there are.
 */
const margin = 14;
const gap = 8;

/** Four tiles fill a row. A hair less keeps rounding from breaking it. */
const useTileWidth = () => (usePageWidth() - 2 * margin - 3 * gap) / 4 - 0.1;

interface ToolTileProps {
  entry: CatalogEntry;
  disabled: boolean;
  onPress(): void;
}

/**
 * Square, since its width is its height too. The rest of the props, disabled and onPress, go
 * straight to Touch. The label repeats the full text, which the single visible line may cut off.
 */
function ToolTile({ entry, ...touch }: ToolTileProps) {
  const width = useTileWidth();
  const { surface } = useTheme();
  return (
    <Touch
      {...touch}
      label={entryLabel(entry)}
      faded={false}
      style={[styles.tile, { width, height: width, backgroundColor: surface }]}
    >
      <View>
        <Picture address={entry.icon} fit="contain" style={styles.icon} />
        {!!entry.hotIcon && <Picture address={entry.hotIcon} fit="contain" style={styles.badge} />}
      </View>
      <Text kind="tiny" tone="body" numberOfLines={1}>
        {entryLabel(entry)}
      </Text>
    </Touch>
  );
}

interface ShortcutTileProps {
  title: string;
  icon: string;
  disabled: boolean;
  onPress(): void;
}

/**
 * As wide as a ToolTile, so that both grids line up, but with only a minimum height: its title may
 * wrap and make the tile taller.
 */
function ShortcutTile({ title, icon, ...touch }: ShortcutTileProps) {
  const width = useTileWidth();
  const { ink } = useTheme();
  return (
    <Touch {...touch} label={title} faded={false} style={[styles.shortcut, { width }]}>
      <UIIcon name={icon} size={25} color={ink} />
      <Text kind="tiny" tone="body">
        {title}
      </Text>
    </Touch>
  );
}

/**
 * The badge starts 16 into an icon 24 wide, so it covers the last 8 and sticks out by 16. A card
 * clips its gradient to the rounded corners.
 */
const styles = StyleSheet.create({
  page: { gap: 26, paddingHorizontal: margin, paddingTop: 4 },
  grid: { flexDirection: "row", flexWrap: "wrap", gap },
  tile: { alignItems: "center", justifyContent: "center", gap: 9, borderRadius: 14 },
  icon: { width: 24, height: 24 },
  badge: { position: "absolute", left: 16, top: -5, width: 24, height: 12 },
  cards: { flexDirection: "row", gap },
  card: {
    flex: 1,
    minHeight: 102,
    justifyContent: "center",
    gap: 10,
    paddingHorizontal: 16,
    borderRadius: radii.group,
    overflow: "hidden",
  },
  strong: { fontWeight: "600" },
  shortcut: { minHeight: 66, alignItems: "center", justifyContent: "center", gap: 7 },
});
