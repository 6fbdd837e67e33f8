import { createStore, type StoreApi } from "zustand/vanilla";
import {
  type OrlimTemplate,
  orlimTemplates,
  pageSize,
  popularChannel,
  selectOrlimTemplates,
} from "./orlimTemplateCatalog";
import { orlimTemplateScreenData } from "./orlimTemplateScreenData";

/** Where the user is among the templates. The shell keeps it, so that a return finds the same place. */
export interface TemplatesNavigation {
  category: number;
  /** How many pages of the channel are shown. */
  page: number;
  query: string;
  /** The search that was carried out; while there is none, only proposals show. */
  applied: string | null;
  searchPage: number;
  searchOpen: boolean;
  detailId?: number;
  /** Set by the shell: the template to keep as a favourite as soon as the screen opens on it. */
  favoriteOnOpen?: number;
}

export type TemplateBrowser = StoreApi<TemplatesNavigation>;

const freshSearch = { query: "", applied: null, searchPage: 1 };

export const createTemplateBrowser = (category = popularChannel, left?: TemplatesNavigation) =>
  createStore<TemplatesNavigation>(() => ({
    category,
    page: 1,
    ...freshSearch,
    searchOpen: false,
    ...left,
  }));

export const chooseChannel = (browser: TemplateBrowser, category: number) =>
  browser.setState({ category, page: 1 });

export const openSearch = (browser: TemplateBrowser) =>
  browser.setState({ ...freshSearch, searchOpen: true });

export const typeSearch = (browser: TemplateBrowser, query: string) =>
  browser.setState({ ...freshSearch, query });

export const applySearch = (browser: TemplateBrowser, query: string) =>
  browser.setState({ query, applied: query, searchPage: 1 });

/** Shows one page more if there is one: of the channel, or of another list of that length. */
export function showNextPage(browser: TemplateBrowser, length?: number) {
  const { category, page } = browser.getState();
  const total = length ?? selectOrlimTemplates(category).total;
  if (page * pageSize < total) browser.setState({ page: page + 1 });
}

const rank = new Map(orlimTemplateScreenData.popularIds.map((id, index) => [id, index]));
const rankOf = ({ id }: OrlimTemplate) => rank.get(id) ?? rank.size;
const popular = orlimTemplates
  .filter(({ sourceCategoryIds }) => sourceCategoryIds.includes(popularChannel))
  .sort((one, other) => rankOf(one) - rankOf(other));

/** The first pages of a channel. */
export function channelTemplates({ category, page }: TemplatesNavigation): OrlimTemplate[] {
  if (category === popularChannel) return popular.slice(0, page * pageSize);
  return Array.from({ length: page }).flatMap(
    (_, index) => selectOrlimTemplates(category, "", index + 1).items,
  );
}

/** Finds titles that hold a text. "工具名:" in front of it looks only among the works of that tool. */
export function searchRows(text: string, templates: OrlimTemplate[]): OrlimTemplate[] {
  const tool = orlimTemplates.find(({ insTitle }) => text.startsWith(`${insTitle}:`))?.insTitle;
  const term = (tool === undefined ? text : text.slice(tool.length + 1)).trim().toLocaleLowerCase();
  return templates.filter(
    ({ insTitle, title }) =>
      (tool === undefined || insTitle === tool) && title.toLocaleLowerCase().includes(term),
  );
}
