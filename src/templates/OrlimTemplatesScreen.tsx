import { useEffect, useEffectEvent, useRef, useState } from "react";
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import type { FeatureRequest } from "@/home/homeCatalog";
import { usePageWidth } from "@/ui/pageWidth";
import { ChannelSheet } from "./ChannelSheet";
import { EmptyCollection, FavoritesError, SyncLine } from "./FavoritesNotes";
import { createFavoritesFlow } from "./favoritesFlow";
import { type OrlimTemplate, orlimTemplates } from "./orlimTemplateCatalog";
import { orlimTemplateScreenData } from "./orlimTemplateScreenData";
import { SlidingPage } from "./SlidingPage";
import { TemplateBanners } from "./TemplateBanners";
import { TemplateChannels } from "./TemplateChannels";
import { TemplateDetail } from "./TemplateDetail";
import { TemplateGrid } from "./TemplateGrid";
import { TemplateSearch } from "./TemplateSearch";
import { TemplatesBar } from "./TemplatesBar";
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
  teamId?: number;
  /** Shows only what the user keeps. */
  collectionOnly?: boolean;
  /** Where the user was when the screen was left. */
  navigation?: TemplatesNavigation;
  onNavigation(navigation: TemplatesNavigation): void;
  initialCategory?: number;
  /** Each step asks for one more page. */
  loadEpoch?: number;
  onUse(template: OrlimTemplate): void;
  onFeature(entry: FeatureRequest): void;
  /** A guest wants to keep a template. */
  onFavorite(id: number, navigation: TemplatesNavigation): void;
  onMembership(): void;
}

const find = (id?: number) => orlimTemplates.find((template) => template.id === id);

const sheetLabels = {
  shade: "关闭同款频道遮罩",
  close: "收起全部同款频道",
  channel: (name: string) => `同款频道 ${name}`,
};

export function OrlimTemplatesScreen(props: OrlimTemplatesScreenProps) {
  const { collectionOnly = false, loadEpoch = 0, onUse, onFeature, onFavorite } = props;
  const [{ browser, favorites }] = useState(() => openTemplates(props));
  const place = useStore(browser);
  const kept = useStore(favorites.store, ({ ids }) => ids).flatMap((id) => find(id) ?? []);
  const [isSheetOpen, setSheetOpen] = useState(false);
  const template = find(place.detailId);

  const report = useEffectEvent(() => props.onNavigation(browser.getState()));
  useEffect(() => browser.subscribe(() => report()), [browser]);
  useEffect(() => {
    favorites.read();
    return favorites.close;
  }, [favorites]);
  useLoadEpoch(loadEpoch, () => showNextPage(browser));

  const open = (detailId: number) => browser.setState({ detailId });
  const closeDetail = () => browser.setState({ detailId: undefined });
  const closeSearch = () => browser.setState({ searchOpen: false });
  const choose = (id: number) => {
    chooseChannel(browser, id);
    setSheetOpen(false);
  };
  const keep = ({ id }: OrlimTemplate) =>
    favorites.isGuest ? onFavorite(id, { ...place, detailId: id }) : favorites.toggle(id);

  return (
    <View style={[styles.page, { width: usePageWidth() }]}>
      <TemplatesBar onSearch={() => openSearch(browser)} onMembership={props.onMembership} />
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
  const browser = createTemplateBrowser(initialCategory, navigation);
  const { detailId, favoriteOnOpen } = browser.getState();
  const favorites = createFavoritesFlow({
    scope: accountId && teamId ? { accountId, teamId } : undefined,
    pendingId: detailId === favoriteOnOpen ? favoriteOnOpen : undefined,
    onPendingTaken: () => browser.setState({ favoriteOnOpen: undefined }),
  });
  return { browser, favorites };
}

function useLoadEpoch(loadEpoch: number, onStep: () => void) {
  const seen = useRef(loadEpoch);
  const step = useEffectEvent(onStep);
  useEffect(() => {
    if (seen.current === loadEpoch) return;
    seen.current = loadEpoch;
    step();
  }, [loadEpoch]);
}

const styles = StyleSheet.create({
  // The shell's pages have margins, which this page takes back.
  page: { gap: 10, marginHorizontal: -16, paddingTop: 8, paddingBottom: 112 },
});
