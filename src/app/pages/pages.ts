import type { ComponentType } from "react";
import { FeaturePage } from "../features/FeaturePage";
import { featureRow, featureTitle } from "../features/features";
import type { Frame } from "../frame";
import { leaveLogin } from "../shell/login";
import { closePage, navigate } from "../shell/navigation";
import type { Shell, ShellState, Tab } from "../shell/shell";
import { AccountPage, ErasurePage, LoginPage, SettingsPage } from "./accountPages";
import {
  CategoryPage,
  FavoritesPage,
  HomePage,
  LumoPage,
  MoreWritingPage,
  TemplatesPage,
} from "./catalogPages";
import { CloudPage, MessagesPage, WorksPage } from "./libraryPages";
import { RestorePage, VerifyingPage } from "./startPages";
import { TeamListPage } from "./TeamListPage";

interface PageRow extends Frame {
  fits(state: ShellState): unknown;
  Page: ComponentType<{ shell: Shell }>;
  /** Where these depend on what is open. */
  frame?(state: ShellState): Frame | undefined;
  titleOf?(state: ShellState): string | undefined;
  /** The bottom bar leads here: the page has the bar under it and a pull to refresh. */
  isRoot?: true;
  /** Where the header and the back button lead. Without it a press is left to whoever listens next. */
  back?(shell: Shell): void;
}

const onTab =
  (...tabs: Tab[]) =>
  ({ selectedTab }: ShellState) =>
    tabs.includes(selectedTab);

const to = (tab: Tab) => (shell: Shell) => navigate(shell, tab);
const toSource = (shell: Shell) => navigate(shell, shell.store.getState().returnTab);

/** What can take the page over from the tabs. */
const coveringPages: PageRow[] = [
  { fits: ({ restored }) => !restored, Page: RestorePage },
  { fits: ({ loginState }) => loginState === "verifying", Page: VerifyingPage, back: leaveLogin },
  { fits: ({ loginState }) => loginState === "form", Page: LoginPage },
  { fits: ({ erasureAccountId }) => erasureAccountId, Page: ErasurePage },
  {
    fits: ({ openFeature }) => openFeature,
    Page: FeaturePage,
    frame: ({ openFeature }) => openFeature && featureRow(openFeature),
    titleOf: ({ openFeature }) => openFeature && featureTitle(openFeature),
    back: closePage,
  },
  {
    fits: ({ teamList }) => teamList,
    Page: TeamListPage,
    title: "切换团队",
    backLabel: "返回我的",
    back: closePage,
  },
  {
    fits: ({ settingsSection }) => settingsSection,
    Page: SettingsPage,
    page: "whole",
    back: closePage,
  },
];

const tabPages: PageRow[] = [
  { fits: onTab("我的"), Page: AccountPage, isRoot: true },
  {
    fits: onTab("收藏"),
    Page: FavoritesPage,
    title: "收藏",
    backLabel: "返回我的",
    back: to("我的"),
  },
  { fits: ({ categoryId }) => categoryId, Page: CategoryPage, back: to("首页") },
  {
    fits: (state) => state.commerceEdition && onTab("首页", "同款")(state),
    Page: LumoPage,
    isRoot: true,
  },
  { fits: onTab("首页"), Page: HomePage, isRoot: true },
  { fits: onTab("全部"), Page: HomePage, back: to("首页") },
  {
    fits: onTab("更多AI功能"),
    Page: MoreWritingPage,
    title: "更多AI功能",
    backLabel: "返回全部",
    back: to("全部"),
  },
  { fits: onTab("同款"), Page: TemplatesPage, isRoot: true },
  { fits: onTab("消息"), Page: MessagesPage, isRoot: true, page: "list" },
  {
    fits: onTab("任务"),
    Page: WorksPage,
    title: "作品",
    backLabel: "返回来源页面",
    back: toSource,
    page: "list",
  },
  {
    fits: onTab("素材"),
    Page: CloudPage,
    title: "素材",
    backLabel: "返回来源页面",
    back: toSource,
    page: "list",
    ground: "light",
  },
];

const pages = [...coveringPages, ...tabPages];

/** What the page shows: the first row that fits. */
export const pageOf = (state: ShellState) => pages.find(({ fits }) => fits(state));

export const isOnTab = (state: ShellState) => !coveringPages.some(({ fits }) => fits(state));

export const isRootPage = (state: ShellState) => pageOf(state)?.isRoot === true;

const bare: Frame = {};

export function frameOf(state: ShellState): Frame {
  const page = pageOf(state);
  return page?.frame?.(state) ?? page ?? bare;
}

/** Of the header that the app draws. */
export function titleOf(state: ShellState): string | undefined {
  const page = pageOf(state);
  return page?.titleOf?.(state) ?? page?.title;
}

/** Gives whether the press was used up. */
export function goBack(shell: Shell): boolean {
  const back = pageOf(shell.store.getState())?.back;
  back?.(shell);
  return back !== undefined;
}
