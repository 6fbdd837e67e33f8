/*
 * Draws the template gallery, or with collectionOnly just the favourites, and owns the browser
 * store that the grid, the channels, the search and the detail share. Controls write to that
 * store, the views read it through useStore, and each change is passed to onNavigation so that the
 * owner can hand the place back later. Favourites come from a separate flow, tied to the team,
 * which is read when the screen opens and closed when it goes. Search and detail lie over the page
 * and work on the same two stores.
 */
import { useEffect, useEffectEvent, useState } from "react";
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import type { FeatureRequest } from "@/home/homeCatalog";
import { usePageWidth } from "@/ui/pageWidth";
import { gallery, Themed } from "@/ui/theme";
import { ChannelSheet } from "./ChannelSheet";
import { EmptyCollection, FavoritesNotice, SyncLine } from "./FavoritesNotes";
import { createFavoritesFlow, type FavoritesFlow } from "./favoritesFlow";
import { findTemplate, orlimTemplates, pageSize } from "./orlimTemplateCatalog";
import { orlimTemplateScreenData } from "./orlimTemplateScreenData";
import { SearchAndDetail, type TemplateUse } from "./SearchAndDetail";
import { TemplateBanners } from "./TemplateBanners";
import { TemplateChannels } from "./TemplateChannels";
import { TemplateGrid } from "./TemplateGrid";
import { TemplatesBar } from "./TemplatesBar";
import {
  channelTemplates,
  chooseChannel,
  createTemplateBrowser,
  openSearch,
  showNextPage,
  type TemplateBrowser,
  type TemplatesNavigation,
} from "./templateBrowser";

interface OrlimTemplatesScreenProps extends TemplateUse {
  /** Both are absent for a guest. */
  accountId?: string;
  teamId?: number;
  /** Shows only what the user keeps. */
  collectionOnly?: boolean;
  /** Where the user was when the screen was left. */
  navigation?: TemplatesNavigation;
  onNavigation(navigation: TemplatesNavigation): void;
  initialCategory?: number;
  onFeature(entry: FeatureRequest): void;
  onMembership(): void;
}

/**
 * The channel labels differ from those of the tabs in the row: a tab is called by the bare name,
 * while channel("猫") gives "同款频道 猫". The same channel can thus be told apart in the two places.
 */
const sheetLabels = {
  shade: "关闭同款频道遮罩",
  close: "收起全部同款频道",
  channel: (name: string) => `同款频道 ${name}`,
};

export function OrlimTemplatesScreen(props: OrlimTemplatesScreenProps) {
  const { collectionOnly = false, onFeature, onNavigation, onMembership } = props;
  // Both props count only on the first render. A navigation handed back after onNavigation
  // therefore doesn't reset the store or start a loop.
  const [browser] = useState(() => createTemplateBrowser(props.initialCategory, props.navigation));
  const favorites = useFavorites(props, browser);
  const place = useStore(browser);
  // Follows the order of the ids. An id that findTemplate doesn't know becomes an empty array,
  // which flatMap drops, so kept can be shorter than ids.
  const kept = useStore(favorites.store, ({ ids }) => ids).flatMap((id) => findTemplate(id) ?? []);

  // Calls the onNavigation of the latest render, so the subscription need not be renewed when the
  // owner passes a new function.
  const report = useEffectEvent(() => onNavigation(browser.getState()));
  // Stands before the effect that reads the favourites, so the subscription is in place when that
  // read starts.
  useEffect(() => browser.subscribe(() => report()), [browser]);
  // Runs again when another team brings another flow: the old one is closed first, then the new
  // one is read.
  useEffect(() => {
    favorites.read();
    return favorites.close;
  }, [favorites]);

  // The collection is paged here: on page 2 the grid gets the first 2 * pageSize of kept. The
  // search gets all of kept, so it also finds favourites that the grid has not reached yet.
  return (
    <Themed value={gallery}>
      <View style={[styles.page, { width: usePageWidth() }]}>
        <TemplatesBar onSearch={() => openSearch(browser)} onMembership={onMembership} />
        {collectionOnly ? (
          <SyncLine favorites={favorites} />
        ) : (
          <Channels browser={browser} onFeature={onFeature} />
        )}
        <FavoritesNotice favorites={favorites} />
        <TemplateGrid
          layout="page"
          templates={
            collectionOnly ? kept.slice(0, place.page * pageSize) : channelTemplates(place)
          }
          onOpen={(detailId) => browser.setState({ detailId })}
          onNearEnd={() => showNextPage(browser, collectionOnly ? kept.length : undefined)}
        />
        {collectionOnly && kept.length === 0 && <EmptyCollection favorites={favorites} />}
        <SearchAndDetail
          {...props}
          browser={browser}
          favorites={favorites}
          templates={collectionOnly ? kept : orlimTemplates}
        />
      </View>
    </Themed>
  );
}

interface ChannelsProps extends Pick<OrlimTemplatesScreenProps, "onFeature"> {
  browser: TemplateBrowser;
}

/** What leads to other templates, and to tools. */
function Channels({ browser, onFeature }: ChannelsProps) {
  // The banners hold still under the sheet, the search or a detail, as any of these covers them.
  const { category, searchOpen, detailId } = useStore(browser);
  const [isSheetOpen, setSheetOpen] = useState(false);
  const { categories: channels } = orlimTemplateScreenData;
  // Shared by the row and the sheet; from the row the sheet is closed already and the second call
  // changes nothing.
  const choose = (id: number) => {
    chooseChannel(browser, id);
    setSheetOpen(false);
  };
  return (
    <>
      <TemplateBanners
        isCovered={isSheetOpen || searchOpen || detailId !== undefined}
        onFeature={onFeature}
      />
      <TemplateChannels
        channels={channels}
        sheetLabel="展开全部同款频道"
        chosen={category}
        isSheetOpen={isSheetOpen}
        onChoose={choose}
        onOpenSheet={() => setSheetOpen(true)}
      />
      <ChannelSheet
        channels={channels}
        labels={sheetLabels}
        isOpen={isSheetOpen}
        chosen={category}
        onChoose={choose}
        onClose={() => setSheetOpen(false)}
      />
    </>
  );
}

/** Whose favourites they are may be read only after the screen has opened. */
function useFavorites(props: OrlimTemplatesScreenProps, browser: TemplateBrowser): FavoritesFlow {
  const { teamId } = props;
  // The flow is kept in state together with the team it belongs to, so that a later render can
  // tell whether it still fits.
  const [shown, setShown] = useState(() => ({ teamId, favorites: openFavorites(props, browser) }));
  if (shown.teamId === teamId) return shown.favorites;
  const favorites = openFavorites(props, browser);
  // Setting state while rendering makes React render again at once, before the children are drawn
  // with the other team's favourites. The next pass finds equal teamIds and stops there.
  setShown({ teamId, favorites });
  return favorites;
}

function openFavorites(props: OrlimTemplatesScreenProps, browser: TemplateBrowser) {
  const { accountId, teamId, navigation } = props;
  const favoriteOnOpen = navigation?.favoriteOnOpen;
  // A pending favourite counts only while its own template is the open one. If both are undefined
  // this is true as well, but then pendingId is undefined too.
  const isOpen = browser.getState().detailId === favoriteOnOpen;
  // Without an accountId or a teamId there is no scope; an empty string or 0 counts as missing.
  // Once the pending id is taken it is cleared in the browser, and the subscription reports that,
  // so a later opening doesn't repeat it.
  return createFavoritesFlow({
    scope: accountId && teamId ? { accountId, teamId } : undefined,
    pendingId: isOpen ? favoriteOnOpen : undefined,
    onPendingTaken: () => browser.setState({ favoriteOnOpen: undefined }),
  });
}

const styles = StyleSheet.create({
  // The shell's pages have margins, which this page takes back.
  page: { gap: 10, marginHorizontal: -16, paddingTop: 8, paddingBottom: 112 },
});
