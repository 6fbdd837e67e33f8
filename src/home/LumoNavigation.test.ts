/*
 * Checks that tabs and shell pages map to each other in both directions, and that other pages have
 * no tab.
 */
import { lumoTabForWorkspace, lumoWorkspaceTab } from "./LumoNavigation";

it.each([
  ["首页", "home"],
  ["同款", "inspiration"],
  ["任务", "works"],
  ["我的", "mine"],
] as const)("%s has the tab %s", (page, id) => {
  expect(lumoTabForWorkspace(page)).toBe(id);
  expect(lumoWorkspaceTab(id)).toBe(page);
});

it.each(["收藏", "素材", "消息", "全部"])("%s has no tab", (page) => {
  expect(lumoTabForWorkspace(page)).toBeUndefined();
});
