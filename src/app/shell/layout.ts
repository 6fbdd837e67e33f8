import { mobile, orlim } from "@/ui/palettes";
import type { ShellState, Tab } from "./shell";

/** Nothing has taken the page over from the tab. */
export const isOnTab = ({ restored, erasureAccountId, loginState, openFeature }: ShellState) =>
  restored && !erasureAccountId && loginState === "closed" && !openFeature;

const sideTabs: Tab[] = ["任务", "素材", "收藏", "全部", "更多AI功能"];

export const isAccountCovered = ({ overlay, teamList }: ShellState) =>
  overlay !== undefined || teamList !== undefined;

/** The pages that the bottom bar leads to: they have the bar under them and a pull to refresh. */
export const isRootPage = (state: ShellState) =>
  isOnTab(state) &&
  !isAccountCovered(state) &&
  state.categoryId === undefined &&
  !sideTabs.includes(state.selectedTab);

/** The screen gets the whole page and scrolls by itself. */
export function isFullPage({ loginState, openFeature, overlay }: ShellState): boolean {
  if (loginState !== "closed") return false;
  if (!openFeature) return overlay?.kind === "billing" || overlay?.kind === "settings";
  const { assistant, drawing, novelRoot, apkProfileId } = openFeature;
  return Boolean(assistant || drawing || novelRoot || apkProfileId);
}

export function isDarkPage(state: ShellState): boolean {
  const { openFeature, selectedTab } = state;
  if (isOnTab(state)) return selectedTab !== "素材";
  const isOverFeature = state.loginState !== "closed" || state.erasureAccountId !== undefined;
  if (!openFeature || isOverFeature) return true;
  return openFeature.target === "AIGC" || openFeature.target === "ScriptDrafts";
}

export function pageColor(state: ShellState): string {
  if (isDarkPage(state)) return orlim.page;
  return state.openFeature ? mobile.surface : mobile.page;
}
