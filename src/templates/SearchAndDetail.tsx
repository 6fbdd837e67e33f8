/*
 * Puts the search and the detail of one template into a single sliding page, driven by searchOpen
 * and detailId in the browser store. The detail lies over the search, which stays mounted below
 * it, so closing the detail returns to the results. A favourite is toggled in the flow for a
 * member and handed to the owner for a guest.
 */
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import type { FavoritesFlow } from "./favoritesFlow";
import { findTemplate, type OrlimTemplate } from "./orlimTemplateCatalog";
import { SlidingPage } from "./SlidingPage";
import { TemplateDetail } from "./TemplateDetail";
import { TemplateSearch } from "./TemplateSearch";
import type { TemplateBrowser, TemplatesNavigation } from "./templateBrowser";

/** What can be done with a template. */
export interface TemplateUse {
  /** A tool is on its way. */
  isOpening: boolean;
  onUse(template: OrlimTemplate): void;
  /** The user no longer waits for the tool. */
  onCancelUse(): void;
  /** A guest wants to keep a template. */
  onFavorite(id: number, navigation: TemplatesNavigation): void;
}

interface SearchAndDetailProps extends TemplateUse {
  browser: TemplateBrowser;
  favorites: FavoritesFlow;
  /** Those that a search looks through. */
  templates: OrlimTemplate[];
}

/** The search, and over it one template. */
export function SearchAndDetail(props: SearchAndDetailProps) {
  const { browser, favorites, templates, isOpening, onUse, onCancelUse, onFavorite } = props;
  const place = useStore(browser);
  // Undefined for an id that is not in the catalogue, so such a detailId alone doesn't open the
  // page.
  const template = findTemplate(place.detailId);
  const closeSearch = () => browser.setState({ searchOpen: false });
  // Each way out of the detail comes through here, the system's back included, so a tool still on
  // its way is given up.
  const closeDetail = () => {
    onCancelUse();
    browser.setState({ detailId: undefined });
  };
  // A guest's place is sent along with detailId set to this template, so that it can be reopened
  // after the sign-in.
  const keep = (id: number) =>
    favorites.isGuest ? onFavorite(id, { ...place, detailId: id }) : favorites.toggle(id);
  // Back closes the top layer first: the detail if there is one, then the search. The key gives
  // each template a fresh detail, without the image failure of the one before.
  return (
    <SlidingPage
      isOpen={place.searchOpen || template !== undefined}
      onBack={template ? closeDetail : closeSearch}
    >
      {place.searchOpen && (
        <TemplateSearch
          browser={browser}
          templates={templates}
          onOpen={(detailId) => browser.setState({ detailId })}
          onClose={closeSearch}
        />
      )}
      {template && (
        <View style={StyleSheet.absoluteFill}>
          <TemplateDetail
            key={template.id}
            template={template}
            favorites={favorites}
            isOpening={isOpening}
            onFavorite={() => keep(template.id)}
            onUse={() => onUse(template)}
            onClose={closeDetail}
          />
        </View>
      )}
    </SlidingPage>
  );
}
