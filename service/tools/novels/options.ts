/*
 * Finds a story's tab and mode in the catalogue, and refuses when either is gone.
 */
import { novelTabRows } from "@/novels/catalog/novelTabRows";
import { refuse } from "../../refusal";

export const storyTabs = Object.values(novelTabRows).flat();

interface Choice {
  root: number;
  insId: number;
  modeId: number;
}

/** What a story can be made with, in its tab and mode. */
export function optionsFor({ root, insId, modeId }: Choice) {
  // Keys of an object are strings, so "339" is turned into a number before it is compared.
  const rows = Object.entries(novelTabRows).find(([id]) => Number(id) === root)?.[1];
  const tab = rows?.find((one) => one.insId === insId);
  const mode = tab?.configList.find(({ id }) => id === modeId);
  if (!tab || !mode) refuse(409, "此故事分类或模式已下架，请重新选择");
  return { ...mode, tab, tracks: tab.music.flatMap(({ bgmList }) => bgmList) };
}
