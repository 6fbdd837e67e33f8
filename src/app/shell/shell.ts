import { createStore, type StoreApi } from "zustand/vanilla";
import type { TeamWorkspace } from "@/core/entryCheck";
import { createNewest, type Newest } from "@/core/flow/newest";
import { type Product, productCommerceEdition } from "@/core/products";
import type { TemplatesNavigation } from "@/templates/templateBrowser";
import type { ScrollPlace } from "@/ui/scrollMemory";
import type { FeatureDestination, OpenFeature } from "./destination";

export type Tab =
  "首页" | "全部" | "同款" | "消息" | "我的" | "任务" | "素材" | "收藏" | "更多AI功能";

export interface SessionUser {
  id: string;
  name?: string;
  avatar?: string;
}

/** An account and its team, as far as they are known. */
export interface Scope {
  accountId?: string;
  teamId?: number;
}

interface Team {
  id: number;
  name: string;
}

export type SettingsSection = "设置" | "编辑资料" | "技术支持" | "推广用户";

/** What someone asked for before it was known who they are. */
export type LoginIntent =
  { destination: FeatureDestination } | { favoriteId: number; navigation: TemplatesNavigation };

/** The part of the commerce catalog that is shown. */
export interface LumoSelection {
  kind: "category" | "tool";
  id: number;
}

export interface ShellState {
  /** Someone is signed in, even if it is not read yet who. */
  hasSession: boolean;
  user?: SessionUser;
  /** The current team; unknown after a failed refresh. */
  workspace?: TeamWorkspace;
  /** Whom the pages belong to. It outlasts a failed refresh, so that a lost connection takes nothing away. */
  scope: Scope;
  /** Moves when the pages become another's. While it stays, what was read late changes no page. */
  owner: number;

  selectedTab: Tab;
  /** Where the pages of works and files lead back to. */
  returnTab: Tab;
  categoryId?: number;
  openFeature?: OpenFeature;
  /** The settings cover the account page, and began with this section. */
  settingsSection?: SettingsSection;
  /** The teams to change to, while they are offered. */
  teamList?: Team[];
  /** The entry check that is under way, or the feature that waits for the account to be read. */
  checking?: string;
  /** Why a feature could not be opened. */
  notice?: string;
  bannerError: string;

  /** "verifying": signed in, and the account is being read. */
  loginState: "closed" | "form" | "verifying";
  loginIntent?: LoginIntent;
  /** Why the sign-in form came unasked. */
  loginReason: string;

  refreshing: boolean;
  /** The teams are being read. */
  accountBusy: boolean;
  switchingTeam: boolean;

  /** What the phone keeps was read; until then nothing else is shown. */
  restored: boolean;
  restoreError: string;
  /** The account whose erasure has taken over the page. */
  erasureAccountId?: string;

  commerceEdition: boolean;
  /** The user has switched editions since the start, which outdoes the stored choice. */
  editionChosen: boolean;
  selection: LumoSelection;
  /** Where the user was among the templates, and among the favourites. */
  templateNavigation: Record<string, TemplatesNavigation | undefined>;
}

export interface Shell {
  product: Product;
  store: StoreApi<ShellState>;
  /** Moves with everything that changes what the user looks at. */
  generation: Newest;
  /** Moves when someone signs in or out or the team changes; a tap leaves it alone. */
  accountGeneration: Newest;
  /** The newest run that reads the account, while it lasts. */
  refresh?: Promise<void>;
  /** Where each page was left. */
  placeOf(page: string): ScrollPlace;
}

export const firstSelection: LumoSelection = { kind: "category", id: 4 };

export const createShell = (product: Product): Shell => ({
  product,
  store: createStore<ShellState>(() => ({
    hasSession: false,
    scope: {},
    owner: 0,
    selectedTab: "首页",
    returnTab: "我的",
    bannerError: "",
    loginState: "closed",
    loginReason: "",
    refreshing: true,
    accountBusy: false,
    switchingTeam: false,
    restored: false,
    restoreError: "",
    commerceEdition: productCommerceEdition(product),
    editionChosen: false,
    selection: firstSelection,
    templateNavigation: {},
  })),
  generation: createNewest(),
  accountGeneration: createNewest(),
  placeOf: rememberPlaces(),
});

function rememberPlaces() {
  const places = new Map<string, ScrollPlace>();
  return (page: string) => {
    const place = places.get(page) ?? { current: 0 };
    places.set(page, place);
    return place;
  };
}
