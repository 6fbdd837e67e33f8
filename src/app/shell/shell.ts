import * as v from "valibot";
import { createStore, type StoreApi } from "zustand/vanilla";
import type { BillingSection } from "@/account/AccountCard";
import type { EntryTarget, TeamWorkspace } from "@/core/entryCheck";
import { type Product, productCommerceEdition } from "@/core/products";
import { wholeNumber } from "@/core/records";
import type { TemplatesNavigation } from "@/templates/templateBrowser";
import type { ScrollPlace } from "@/ui/scrollMemory";
import type { FeatureDestination, OpenFeature } from "./destination";
import { createGeneration, type Generation } from "./generation";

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

export interface Team {
  id: number;
  name: string;
}

export type PointsBucket = "basic" | "aigc";
export type SettingsSection = "设置" | "编辑资料" | "技术支持" | "推广用户";
export type TeamTab = "团队" | "成员";

/** What covers the account page, with what its screen starts from. */
export type Overlay =
  | { kind: "billing"; initialSection: BillingSection; initialBucket: PointsBucket }
  | { kind: "settings"; initialSection: SettingsSection }
  | { kind: "team"; initialTab: TeamTab }
  | { kind: "stores" };

/** What someone asked for before signing in. */
export type LoginIntent =
  | { destination: FeatureDestination; navigation?: TemplatesNavigation }
  | { favoriteId: number; navigation: TemplatesNavigation };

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
  /**
   * Whom the page on the screen belongs to. It outlasts a failed refresh, so that a lost connection
   * takes nothing away that is open.
   */
  scope: Scope;

  selectedTab: Tab;
  /** Where the pages of works and files lead back to. */
  returnTab: Tab;
  categoryId?: number;
  overlay?: Overlay;
  /** The teams to change to, while they are offered. */
  teamList?: Team[];
  openFeature?: OpenFeature;
  /** The open writing tool shows its history. */
  historyOpen: boolean;
  /** The feature whose entry check is under way. */
  checking?: EntryTarget;
  /** Why a feature could not be opened. */
  notice?: string;
  bannerError: string;

  /** "verifying": signed in, and the account is being read. */
  loginState: "closed" | "form" | "verifying";
  loginIntent?: LoginIntent;

  refreshing: boolean;
  /** The teams are being read, or a sign-out is under way. */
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
  templateNavigation: Record<string, TemplatesNavigation | undefined>;
  /** Each step up asks the templates screen for one more page. */
  loadEpoch: number;
  /** How tall the page was at the last step. */
  pagedAtHeight: number;
}

export interface Shell {
  product: Product;
  store: StoreApi<ShellState>;
  /** Moves with everything that changes what the user looks at. */
  generation: Generation;
  /** Moves when someone signs in or out or the team changes; a tap leaves it alone. */
  accountGeneration: Generation;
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
    selectedTab: "首页",
    returnTab: "我的",
    historyOpen: false,
    bannerError: "",
    loginState: "closed",
    refreshing: true,
    accountBusy: false,
    switchingTeam: false,
    restored: false,
    restoreError: "",
    commerceEdition: productCommerceEdition(product),
    editionChosen: false,
    selection: firstSelection,
    templateNavigation: {},
    loadEpoch: 0,
    pagedAtHeight: 0,
  })),
  generation: createGeneration(),
  accountGeneration: createGeneration(),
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

/** None is open, and none is about to be. */
export const noFeature = {
  openFeature: undefined,
  historyOpen: false,
  checking: undefined,
} satisfies Partial<ShellState>;

/** Only the tab itself is left. */
export const nothingOpen = {
  ...noFeature,
  overlay: undefined,
  teamList: undefined,
} satisfies Partial<ShellState>;

export const signedOut = {
  ...nothingOpen,
  hasSession: false,
  user: undefined,
  workspace: undefined,
  scope: {},
} satisfies Partial<ShellState>;

/** The phone's records can't be read, mostly because it is locked; nothing of them is touched. */
export const restoreFailed = {
  restored: false,
  restoreError: "无法核对本机恢复记录，请解锁设备后重试。原记录不会被自动清除。",
} satisfies Partial<ShellState>;

/** A sign-in that came to nothing starts over. */
export const askAgain = {
  loginIntent: undefined,
  loginState: "form",
} satisfies Partial<ShellState>;

/** Whom something that opens now belongs to. A team counts only if it is the user's. */
export function currentScope({ user, workspace }: Pick<ShellState, "user" | "workspace">): Scope {
  const isOwn = user && workspace?.accountId === user.id;
  const teamId = isOwn && v.is(wholeNumber(1), workspace.teamId) ? workspace.teamId : undefined;
  return { accountId: user?.id, teamId };
}
