import { createStore } from "zustand/vanilla";
import { errorText } from "@/core/errorText";
import { createNewest } from "@/core/flow/newest";
import {
  type FavoritesScope,
  type TemplateFavoritesResult,
  templateFavorites,
} from "./templateFavorites";

interface FavoritesState extends TemplateFavoritesResult {
  loaded: boolean;
  saving: boolean;
  error: string;
  /** What became of favourites that this phone could not read. */
  notice: string;
}

const unread: FavoritesState = {
  ids: [],
  localOnly: false,
  loaded: false,
  saving: false,
  error: "",
  notice: "",
};

interface FavoritesOptions {
  /** A guest has none. */
  scope?: FavoritesScope;
  /** What a guest wanted to keep before signing in. */
  pendingId?: number;
  /** From now on the pending favourite is the user's own business. */
  onPendingTaken(): void;
}

export type FavoritesFlow = ReturnType<typeof createFavoritesFlow>;

export function createFavoritesFlow({ scope, pendingId, onPendingTaken }: FavoritesOptions) {
  const store = createStore<FavoritesState>(() => unread);
  let pending = pendingId;
  const readings = createNewest();

  /** Keeps what was asked for before the sign-in, once: whoever removes it later has removed it. */
  async function keepPending(owner: FavoritesScope, read: TemplateFavoritesResult) {
    if (pending === undefined) return read;
    const id = pending;
    pending = undefined;
    onPendingTaken();
    return read.ids.includes(id) ? read : templateFavorites.set(owner, id, true, read.localOnly);
  }

  async function read() {
    const isNewest = readings.begin();
    store.setState(unread);
    if (!scope) return;
    try {
      const kept = await templateFavorites.read(scope, (notice) => store.setState({ notice }));
      if (!isNewest()) return;
      const result = await keepPending(scope, kept);
      if (isNewest()) store.setState({ ...result, loaded: true });
    } catch (error) {
      if (isNewest()) store.setState({ error: errorText(error, "收藏读取失败") });
    }
  }

  /** Keeps a template, or no longer keeps it. */
  async function toggle(id: number) {
    const { ids, localOnly, loaded, saving } = store.getState();
    if (!scope || !loaded || saving) return;
    store.setState({ saving: true, error: "" });
    try {
      store.setState(await templateFavorites.set(scope, id, !ids.includes(id), localOnly));
    } catch (error) {
      store.setState({ error: errorText(error, "收藏保存尚未确认") });
    }
    store.setState({ saving: false });
  }

  return { store, isGuest: !scope, read, toggle, close: () => void readings.begin() };
}
