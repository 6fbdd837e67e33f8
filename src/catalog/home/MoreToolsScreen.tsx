/*
 * Lays out the page of tools: the catalogue's groups as grids of tiles, then the app's own entries
 * as cards, shortcuts and a drafts row, and last the recent works. Catalogue tools are reported
 * through onFeature, while the app's own entries are reported by target through onOpen. While a
 * target is being checked, all of these are disabled together. The works part either hands over to
 * the parent's recentWorks or explains why there is nothing to see.
 */
import { Fragment, type ReactNode } from "react";
import { Pressable, StyleSheet, Text, View } from "react-native";
import { type EntryTarget, mobileObservedEntries, mobilePrimaryEntries } from "@/core/entryCheck";
import type { Product } from "@/core/products";
import { useWindowSize } from "@/platform/frame";
import { Picture } from "@/platform/Picture";
import { Gradient } from "@/ui/Gradient";
import { LibraryEmptyState } from "@/ui/LibraryEmptyState";
import { orlim } from "@/ui/palettes";
import { UIIcon } from "@/ui/UIIcon";
import {
  type CatalogEntry,
  entryLabel,
  type FeatureRequest,
  orlimHomeCatalog,
} from "./homeCatalog";
import { phoneWidth } from "./useDesignScale";

const orlimToolGroups = orlimHomeCatalog.categoryList;

/** Whose works the short list of recent ones shows. */
export interface RecentWorks {
  /**
   * These fields are required here though optional in the screen's props, because Works calls
   * recentWorks only after checking the account and team and filling in the product.
   */
  product: Product;
  accountId: string;
  teamId: number;
  onViewAll(): void;
}

export interface MoreToolsScreenProps {
  onOpen(target: EntryTarget): void;
  onFeature(request: FeatureRequest): void;
  /** The target that the service is being asked about. Nothing else opens meanwhile. */
  checking?: EntryTarget;
  /**
   * Missing or empty means that nobody is signed in, which brings up the login link.
   */
  accountId?: string;
  /**
   * Tested for truth, so 0 counts as having no team.
   */
  teamId?: number;
  product?: Product;
  canViewWorks: boolean;
  /**
   * Undefined means not known yet, which is worded differently from false.
   */
  membershipActive?: boolean;
  onViewAll(): void;
  onLogin(): void;
  /**
   * Draws the recent works in place of the empty section. Without it, even a member with the right
   * to view gets a line of text.
   */
  recentWorks?(works: RecentWorks): ReactNode;
}

export function MoreToolsScreen(props: MoreToolsScreenProps) {
  const { onOpen, onFeature, checking } = props;
  // One check in progress disables the catalogue tiles, cards, shortcuts and drafts row. The login
  // link and the recent works are not tied to it.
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
      <Works {...props} />
    </View>
  );
}

/**
 * The first entry takes the first fill and any further entry takes the second.
 */
const cardFills = {
  first: { from: "#1c3558", to: "#1a2030" },
  second: { from: "#352e60", to: "#201e30" },
};

function Section({ title, children }: { title: string; children: ReactNode }) {
  return (
    <View style={styles.section}>
      <Text accessibilityRole="header" style={styles.sectionTitle}>
        {title}
      </Text>
      {children}
    </View>
  );
}

/**
 * Used by the styles as well as by useTileWidth, so the row and its tiles change together. At a
 * width of 390 a tile is (390 - 28 - 24) / 4 - 0.1 = 84.4, and four of them with three gaps take
 * 361.6 of the 362 points available.
 */
const margin = 14;
const gap = 8;

/** Four tiles fill a row. A hair less keeps rounding from breaking it. */
const useTileWidth = () =>
  (Math.min(useWindowSize().width, phoneWidth) - 2 * margin - 3 * gap) / 4 - 0.1;

interface ToolTileProps {
  entry: CatalogEntry;
  disabled: boolean;
  onPress(): void;
}

/**
 * The tile is square, its measured width serving as height too. The double negation before the
 * badge matters: an empty hotIcon would otherwise be rendered as a bare string inside a View,
 * which React Native does not allow outside Text.
 */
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

/**
 * Has the same width as a tool tile, so both grids line up, but only a least height, so a longer
 * title can wrap and make it taller.
 */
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

function Works(props: MoreToolsScreenProps) {
  const { accountId, teamId, product = "merged", canViewWorks, onViewAll, recentWorks } = props;
  // All four must hold before the parent's list is drawn. If one is missing, the section below
  // explains the state instead.
  if (accountId && teamId && canViewWorks && recentWorks) {
    // Used as a key, for example "merged:a1:7". When the account, team or product changes, the
    // list is mounted afresh, so state kept inside it for one team cannot show up under another.
    const scope = `${product}:${accountId}:${teamId}`;
    return (
      <Fragment key={scope}>{recentWorks({ product, accountId, teamId, onViewAll })}</Fragment>
    );
  }
  return (
    <Section title="近期作品">
      <LibraryEmptyState {...emptyWorks(props)} />
      {!accountId && (
        <Pressable
          accessibilityRole="button"
          accessibilityLabel="登录账号"
          style={styles.login}
          onPress={props.onLogin}
        >
          <Text style={styles.loginText}>登录账号 ›</Text>
        </Pressable>
      )}
    </Section>
  );
}

/**
 * The order of the cases matters. A guest is told to log in whatever the other props say; a member
 * with a team and the right to view can only get here when recentWorks is absent; whoever is left
 * lacks a team or the right.
 */
function emptyWorks({ accountId, teamId, canViewWorks, membershipActive }: MoreToolsScreenProps) {
  if (!accountId) return { title: "还没有成片哦", description: "登录后，创作作品会保存在这里" };
  if (teamId && canViewWorks) return { title: "此功能正在接入", description: "" };
  return { title: "还没有可查看的成片", description: missingRight(membershipActive) };
}

/**
 * Undefined must be tested first, since the truth test after it would treat a membership still
 * being read like one that is inactive and offer a plan too early.
 */
function missingRight(membershipActive?: boolean) {
  if (membershipActive === undefined) return "正在读取团队创作权限";
  return membershipActive ? "当前成员暂无创作权限，请联系团队管理员" : "开通团队套餐，开始视频创作";
}

const styles = StyleSheet.create({
  page: { gap: 26, paddingHorizontal: margin, paddingTop: 4 },
  section: { gap: 12 },
  sectionTitle: { color: orlim.ink, fontSize: 16, fontWeight: "600" },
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
  login: { minHeight: 44, alignSelf: "center", justifyContent: "center", paddingHorizontal: 16 },
  loginText: { color: orlim.primary, fontSize: 14 },
});
