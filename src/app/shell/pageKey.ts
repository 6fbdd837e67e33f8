import type { OpenFeature } from "./destination";
import type { ShellState } from "./shell";

/**
 * Names the page on the screen. Another name means a fresh page, and each has its own place to which
 * it scrolls back.
 */
export function pageKey(state: ShellState): string {
  const { commerceEdition, selectedTab, selection, scope } = state;
  const { accountId = "guest", teamId = "none" } = scope;
  const isFeed = commerceEdition && (selectedTab === "首页" || selectedTab === "同款");
  const shelf = selectedTab === "同款" ? [selection.kind, selection.id] : [];
  const feed = isFeed ? ["commerce", selectedTab, ...shelf] : [];
  return [...feed, accountId, teamId, ...content(state)].join(":");
}

type Parts = (string | number)[];

function content(state: ShellState): Parts {
  const { loginState, erasureAccountId, openFeature, selectedTab } = state;
  if (loginState !== "closed") return [loginState];
  if (erasureAccountId) return ["erasure"];
  if (openFeature) return feature(openFeature);
  return [selectedTab, ...cover(state)];
}

function feature(open: OpenFeature): Parts {
  const { target, assistant, drawing, apkTemplate, imageTemplate, template } = open;
  const tool = open.apkProfileId ?? open.novelRoot ?? open.writing?.id ?? open.profileId;
  const variant = assistant ? "assistant" : (tool ?? (drawing ? "drawing" : "default"));
  return [target, variant, (apkTemplate ?? imageTemplate ?? template)?.id ?? "new"];
}

function cover({ categoryId, overlay, teamList }: ShellState): Parts {
  if (categoryId !== undefined) return ["category", categoryId];
  if (teamList) return ["teams"];
  if (!overlay) return ["root"];
  if (overlay.kind === "team") return [overlay.kind, overlay.initialTab];
  return [overlay.kind, "initialSection" in overlay ? overlay.initialSection : ""];
}
