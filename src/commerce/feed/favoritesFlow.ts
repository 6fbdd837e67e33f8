import { createStore } from "zustand/vanilla";
import { createNewest } from "@/core/flow/newest";
import { accountStorage } from "@/core/storage/accountStorage";
import type { LumoTemplate } from "../catalog/catalogRows";
import { lumoTemplates } from "../catalog/lumoCatalog";
import { type FavoritesOwner, lumoFavoriteKey, marked, readLumoFavorites } from "./lumoFavorites";

interface FavoritesState {
  items: readonly LumoTemplate[];
  isReady: boolean;
  /** Why there is no list. */
  error: string;
  /** Whether the opened template is marked; nothing while that isn't known. */
  isMarked?: boolean;
  /** What became of the mark. */
  notice: string;
}

/** The marks of one account and team, and that of the template that is open. A guest has none. */
export function createFavoritesFlow(owner: Partial<FavoritesOwner>) {
  const { accountId, teamId } = owner;
  const store = createStore<FavoritesState>(() => ({
    items: [],
    isReady: false,
    error: "",
    notice: "",
  }));
  const { setState, getState } = store;
  const newest = createNewest();
  let opened: { template: LumoTemplate; key: string } | undefined;
  let isWriting = false;

  /** A template without a key just can't be marked. */
  function keyOf(template: LumoTemplate): string | undefined {
    if (accountId === undefined || teamId === undefined) return undefined;
    try {
      return lumoFavoriteKey({ accountId, teamId }, template.id);
    } catch {
      return undefined;
    }
  }

  function list(template: LumoTemplate, isMarked: boolean) {
    const kept = new Set(getState().items.map(({ id }) => id));
    if (isMarked) kept.add(template.id);
    else kept.delete(template.id);
    setState({ items: lumoTemplates.filter(({ id }) => kept.has(id)) });
  }

  return {
    store,
    isGuest: accountId === undefined || teamId === undefined,

    async read() {
      if (accountId === undefined || teamId === undefined) return;
      try {
        const items = await readLumoFavorites(accountStorage, { accountId, teamId }, lumoTemplates);
        setState({ items, isReady: true, error: "" });
      } catch {
        setState({ items: [], isReady: true, error: "收藏记录暂不可读，请返回后重试。" });
      }
    },

    /** Reads the mark of a template that is looked at, or forgets the last one. */
    async look(template?: LumoTemplate) {
      const isCurrent = newest.begin();
      const key = template && keyOf(template);
      opened = template && key ? { template, key } : undefined;
      setState({ isMarked: undefined, notice: "" });
      if (!key) return;
      try {
        const value = await accountStorage.getItem(key);
        if (isCurrent()) setState({ isMarked: value === marked });
      } catch {
        if (isCurrent()) setState({ notice: "收藏记录暂不可读" });
      }
    },

    async toggle() {
      const { isMarked } = getState();
      if (!opened || isMarked === undefined || isWriting) return;
      const { template, key } = opened;
      const isCurrent = newest.watch();
      isWriting = true;
      setState({ isMarked: undefined });
      try {
        if (isMarked) await accountStorage.removeItem(key);
        else await accountStorage.setItem(key, marked);
        if (getState().isReady) list(template, !isMarked);
        if (isCurrent()) setState({ isMarked: !isMarked, notice: "" });
      } catch {
        if (isCurrent()) setState({ isMarked, notice: "收藏未保存，请重试" });
      } finally {
        isWriting = false;
      }
    },
  };
}

export type FavoritesFlow = ReturnType<typeof createFavoritesFlow>;
