import type { ComponentType } from "react";
import { useStore } from "zustand";
import { FeaturePage } from "./features/FeaturePage";
import { AccountPage, ErasurePage, LoginPage, OverlayPage } from "./pages/accountPages";
import {
  CategoryPage,
  FavoritesPage,
  HomePage,
  LumoPage,
  MoreWritingPage,
  TemplatesPage,
} from "./pages/catalogPages";
import { CloudPage, MessagesPage, WorksPage } from "./pages/libraryPages";
import { RestorePage, VerifyingPage } from "./pages/startPages";
import { TeamListPage } from "./screens";
import type { Shell, ShellState, Tab } from "./shell/shell";

interface PageRow {
  fits(state: ShellState): unknown;
  Page: ComponentType<{ shell: Shell }>;
}

const onTab =
  (...tabs: Tab[]) =>
  ({ selectedTab }: ShellState) =>
    tabs.includes(selectedTab);

/** What the page shows: the first row that fits. */
const pages: PageRow[] = [
  { fits: ({ restored }) => !restored, Page: RestorePage },
  { fits: ({ loginState }) => loginState === "verifying", Page: VerifyingPage },
  { fits: ({ loginState }) => loginState === "form", Page: LoginPage },
  { fits: ({ erasureAccountId }) => erasureAccountId, Page: ErasurePage },
  { fits: ({ openFeature }) => openFeature, Page: FeaturePage },
  { fits: ({ teamList }) => teamList, Page: TeamListPage },
  { fits: ({ overlay }) => overlay, Page: OverlayPage },
  { fits: onTab("收藏"), Page: FavoritesPage },
  { fits: onTab("我的"), Page: AccountPage },
  { fits: ({ categoryId }) => categoryId, Page: CategoryPage },
  {
    fits: (state) => state.commerceEdition && onTab("首页", "同款")(state),
    Page: LumoPage,
  },
  { fits: onTab("更多AI功能"), Page: MoreWritingPage },
  { fits: onTab("首页", "全部"), Page: HomePage },
  { fits: onTab("同款"), Page: TemplatesPage },
  { fits: onTab("消息"), Page: MessagesPage },
  { fits: onTab("素材"), Page: CloudPage },
  { fits: onTab("任务"), Page: WorksPage },
];

export function MainContent({ shell }: { shell: Shell }) {
  const row = useStore(shell.store, (state) => pages.find(({ fits }) => fits(state)));
  return row && <row.Page shell={shell} />;
}
