/*
 * Shows templates by channel, or only the user's favourites, with search and a detail page sliding
 * over the grid. Two objects made at mount carry the state: the browser holds the category, search
 * and open detail, and the favourites flow holds the kept ids with their loading state. Presses
 * write to these, the screen redraws from their stores, and each change of the browser is reported
 * to the parent so that the place can be restored later. Only the channel sheet's openness is
 * local.
 */
import { useEffect, useEffectEvent, useRef, useState } from "react";
import { Pressable, StyleSheet, Text, View } from "react-native";
import { useStore } from "zustand";
import { useWindowSize } from "@/platform/frame";
import { Path, Svg } from "@/platform/svg";
import { LibraryEmptyState } from "@/ui/LibraryEmptyState";
import { mobile } from "@/ui/palettes";
import type { FeatureRequest } from "../home/homeCatalog";
import { phoneWidth } from "../home/useDesignScale";
import { ChannelSheet } from "./ChannelSheet";
import { createFavoritesFlow, type FavoritesFlow } from "./favoritesFlow";
import { orlimStyles } from "./orlimStyles";
import { type OrlimTemplate, orlimTemplates } from "./orlimTemplateCatalog";
import { orlimTemplateScreenData } from "./orlimTemplateScreenData";
import { SlidingPage } from "./SlidingPage";
import { TemplateBanners } from "./TemplateBanners";
import { TemplateChannels } from "./TemplateChannels";
import { TemplateDetail } from "./TemplateDetail";
import { TemplateGrid } from "./TemplateGrid";
import { searchHint, TemplateSearch } from "./TemplateSearch";
import {
  channelTemplates,
  chooseChannel,
  createTemplateBrowser,
  openSearch,
  showNextPage,
  type TemplatesNavigation,
} from "./templateBrowser";

interface OrlimTemplatesScreenProps {
  /** Both are absent for a guest. */
  accountId?: string;
  /**
   * Favourites get a scope only when both account and team are present; 0 counts as no team.
   */
  teamId?: number;
  /** Shows only what the user keeps. */
  collectionOnly?: boolean;
  /** Where the user was when the screen was left. */
  navigation?: TemplatesNavigation;
  /**
   * Called after each change of the browser's state, not just on leaving.
   */
  onNavigation(navigation: TemplatesNavigation): void;
  /**
   * Read only at mount, together with the navigation.
   */
  initialCategory?: number;
  /** Each step asks for one more page. */
  loadEpoch?: number;
  onUse(template: OrlimTemplate): void;
  onFeature(entry: FeatureRequest): void;
  /** A guest wants to keep a template. */
  onFavorite(id: number, navigation: TemplatesNavigation): void;
  onMembership(): void;
}

/**
 * Also called without an id when no detail is open.
 */
const find = (id?: number) => orlimTemplates.find((template) => template.id === id);

const sheetLabels = {
  shade: "关闭同款频道遮罩",
  close: "收起全部同款频道",
  channel: (name: string) => `同款频道 ${name}`,
};

export function OrlimTemplatesScreen(props: OrlimTemplatesScreenProps) {
  const { collectionOnly = false, loadEpoch = 0, onUse, onFeature, onFavorite } = props;
  const { width } = useWindowSize();
  // The initialiser runs once per mount, so later changes of account, team or navigation do not
  // reach these objects. A parent that switches account or team has to mount the screen anew, for
  // instance by a key.
  const [{ browser, favorites }] = useState(() => openTemplates(props));
  const place = useStore(browser);
  // Follows the order of the kept ids and drops those that the catalogue does not contain, since
  // an empty list flattens to nothing.
  const kept = useStore(favorites.store, ({ ids }) => ids).flatMap((id) => find(id) ?? []);
  const [isSheetOpen, setSheetOpen] = useState(false);
  const template = find(place.detailId);

  // An effect event sees the latest onNavigation, so the subscription below need not be renewed
  // when the parent passes a new function.
  const report = useEffectEvent(() => props.onNavigation(browser.getState()));
  useEffect(() => browser.subscribe(() => report()), [browser]);
  // Reading starts at mount, and close is returned as the cleanup, so it runs when the screen goes
  // away.
  useEffect(() => {
    favorites.read();
    return favorites.close;
  }, [favorites]);
  useLoadEpoch(loadEpoch, () => showNextPage(browser));

  // Leaves searchOpen alone, so a detail opened from the search results returns to them when
  // closed.
  const open = (detailId: number) => browser.setState({ detailId });
  const closeDetail = () => browser.setState({ detailId: undefined });
  const closeSearch = () => browser.setState({ searchOpen: false });
  // Serves both the channel strip and the sheet; closing the sheet does nothing when the strip was
  // used.
  const choose = (id: number) => {
    chooseChannel(browser, id);
    setSheetOpen(false);
  };
  // A guest's wish goes to the parent with a place whose detailId is this template, so that the
  // same detail can be opened again later. With an account the favourite is toggled directly.
  const keep = ({ id }: OrlimTemplate) =>
    favorites.isGuest ? onFavorite(id, { ...place, detailId: id }) : favorites.toggle(id);

  // The detail is written after the search and fills the sliding page, so it covers the search
  // when both are open. Going back therefore closes the detail first and the search second.
  // Banners are told that they are covered whenever the sheet, search or detail stands over them.
  return (
    <View style={[styles.page, { width: Math.min(width, phoneWidth) }]}>
      <SearchBar onSearch={() => openSearch(browser)} onMembership={props.onMembership} />
      {collectionOnly ? (
        <SyncLine favorites={favorites} />
      ) : (
        <>
          <TemplateBanners
            isCovered={isSheetOpen || place.searchOpen || template !== undefined}
            onFeature={onFeature}
          />
          <TemplateChannels
            channels={orlimTemplateScreenData.categories}
            sheetLabel="展开全部同款频道"
            chosen={place.category}
            isSheetOpen={isSheetOpen}
            onChoose={choose}
            onOpenSheet={() => setSheetOpen(true)}
          />
        </>
      )}
      <FavoritesError favorites={favorites} />
      <TemplateGrid
        layout="page"
        templates={collectionOnly ? kept : channelTemplates(place)}
        onOpen={open}
      />
      {collectionOnly && kept.length === 0 && <EmptyCollection favorites={favorites} />}
      <ChannelSheet
        channels={orlimTemplateScreenData.categories}
        labels={sheetLabels}
        isOpen={isSheetOpen}
        chosen={place.category}
        onChoose={choose}
        onClose={() => setSheetOpen(false)}
      />
      <SlidingPage
        isOpen={place.searchOpen || template !== undefined}
        onBack={template ? closeDetail : closeSearch}
      >
        {place.searchOpen && (
          <TemplateSearch
            browser={browser}
            templates={collectionOnly ? kept : orlimTemplates}
            onOpen={open}
            onClose={closeSearch}
          />
        )}
        {template && (
          <View style={StyleSheet.absoluteFill}>
            <TemplateDetail
              key={template.id}
              template={template}
              favorites={favorites}
              onFavorite={() => keep(template)}
              onUse={() => onUse(template)}
              onClose={closeDetail}
            />
          </View>
        )}
      </SlidingPage>
    </View>
  );
}

function openTemplates({
  accountId,
  teamId,
  navigation,
  initialCategory,
}: OrlimTemplatesScreenProps) {
  // Has to come first, since the favourites flow takes its pending id from the browser's restored
  // state.
  const browser = createTemplateBrowser(initialCategory, navigation);
  const { detailId, favoriteOnOpen } = browser.getState();
  // A favourite is pending only if its detail is the one being opened: with detailId 12 and
  // favoriteOnOpen 12 the pending id is 12, with favoriteOnOpen 9 there is none.
  const favorites = createFavoritesFlow({
    scope: accountId && teamId ? { accountId, teamId } : undefined,
    pendingId: detailId === favoriteOnOpen ? favoriteOnOpen : undefined,
    // Clears the wish once it is taken, so a place reported afterwards does not carry it into the
    // next mount.
    onPendingTaken: () => browser.setState({ favoriteOnOpen: undefined }),
  });
  return { browser, favorites };
}

/**
 * Calls onStep when the number changes, not at mount. Starting at 3 loads nothing, going to 4 asks
 * for one page, and a jump from 4 to 6 also asks for just one. The ref remembers the last number
 * handled, so a repeated run of the effect with the same number does nothing.
 */
function useLoadEpoch(loadEpoch: number, onStep: () => void) {
  const seen = useRef(loadEpoch);
  const step = useEffectEvent(onStep);
  useEffect(() => {
    if (seen.current === loadEpoch) return;
    seen.current = loadEpoch;
    step();
  }, [loadEpoch]);
}

/**
 * The search field is only a button with the hint as its text; typing happens in the search page
 * that it opens.
 */
const SearchBar = ({ onSearch, onMembership }: { onSearch(): void; onMembership(): void }) => (
  <View style={styles.searchBar}>
    <Pressable
      accessibilityRole="button"
      accessibilityLabel="搜索同款"
      style={styles.search}
      onPress={onSearch}
    >
      <Text style={styles.searchText}>{`⌕\u3000${searchHint}`}</Text>
    </Pressable>
    <Pressable
      accessibilityRole="button"
      accessibilityLabel="会员权益"
      style={styles.crown}
      onPress={onMembership}
    >
      <Svg width={20} height={20} viewBox="0 0 24 24">
        <Path d="M4 7 8 11 12 5 16 11 20 7 18 19H6Z" fill="#ffffff" />
      </Svg>
    </Pressable>
  </View>
);

/**
 * Stays hidden until the favourites are loaded, because before that localOnly is not yet worth
 * telling.
 */
function SyncLine({ favorites }: { favorites: FavoritesFlow }) {
  const { loaded, localOnly } = useStore(favorites.store);
  if (!loaded) return null;
  return (
    <Text style={styles.sync}>
      {localOnly ? "仅保存在此设备，按账号和团队分别管理" : "已同步到当前账号的团队收藏"}
    </Text>
  );
}

/**
 * Stands above the grid in both modes, and its retry runs the same read as the one at mount.
 */
function FavoritesError({ favorites }: { favorites: FavoritesFlow }) {
  const error = useStore(favorites.store, (state) => state.error);
  if (error === "") return null;
  return (
    <View style={styles.problem}>
      <Text accessibilityRole="alert" style={styles.problemText}>
        {error}
      </Text>
      <Pressable accessibilityRole="button" style={styles.retry} onPress={favorites.read}>
        <Text style={styles.retryText}>重试读取收藏</Text>
      </Pressable>
    </View>
  );
}

/**
 * Loaded is tested first, so an error after a successful read leaves the hint in place. Before
 * that, the text tells a failed read from one still running.
 */
function EmptyCollection({ favorites }: { favorites: FavoritesFlow }) {
  const { loaded, error } = useStore(favorites.store);
  const hint = "点开喜欢的同款，点一下 ♡ 就会留在这里";
  if (loaded) return <LibraryEmptyState title="还没有收藏同款" description={hint} />;
  return <Text style={styles.empty}>{error ? "收藏暂时无法读取" : "正在读取收藏…"}</Text>;
}

const styles = StyleSheet.create({
  // The shell's pages have margins, which this page takes back.
  page: { gap: 10, marginHorizontal: -16, paddingTop: 8, paddingBottom: 112 },
  searchBar: { flexDirection: "row", gap: 10, paddingHorizontal: 12 },
  search: {
    flex: 1,
    height: 40,
    justifyContent: "center",
    paddingHorizontal: 14,
    borderRadius: 20,
    backgroundColor: "#24272a",
  },
  searchText: { color: orlimStyles.muted, fontSize: 14 },
  crown: {
    width: 40,
    height: 40,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: 12,
    backgroundColor: mobile.primary,
  },
  sync: { paddingHorizontal: 14, color: orlimStyles.muted, fontSize: 12 },
  problem: { flexDirection: "row", alignItems: "center", gap: 12, paddingHorizontal: 14 },
  problemText: { flex: 1, color: "#ffb5a4", fontSize: 13 },
  retry: { minHeight: 44, justifyContent: "center" },
  retryText: { color: "#8fa8ff", fontSize: 13 },
  empty: { paddingTop: 96, color: orlimStyles.muted, fontSize: 14, textAlign: "center" },
});
