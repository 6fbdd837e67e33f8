import type { ShellState } from "./shell";

/**
 * Names the page on the screen. Another name means a fresh page, and each has its own place to which
 * it scrolls back.
 */
export const pageKey = (state: ShellState): string =>
  isOfErasure(state) ? "erasure" : JSON.stringify([state.owner, ...contentOf(state)]);

/** The page of an erasure sees its account go, and has to stay to say so. */
const isOfErasure = ({ loginState, erasureAccountId }: ShellState) =>
  loginState === "closed" && erasureAccountId !== undefined;

function contentOf(state: ShellState): unknown[] {
  const { loginState, openFeature, teamList, settingsSection } = state;
  if (loginState !== "closed") return [loginState];
  // Another input makes another page.
  if (openFeature) return [openFeature];
  if (teamList) return ["teams"];
  if (settingsSection) return ["settings", settingsSection];
  return tabContent(state);
}

function tabContent({ selectedTab, categoryId, commerceEdition, selection }: ShellState) {
  // The list of all tools lies over the home page.
  if (selectedTab === "全部") return ["首页", categoryId];
  const isFeed = commerceEdition && (selectedTab === "首页" || selectedTab === "同款");
  if (!isFeed) return [selectedTab, categoryId];
  return ["commerce", selectedTab, ...(selectedTab === "同款" ? [selection] : [])];
}
