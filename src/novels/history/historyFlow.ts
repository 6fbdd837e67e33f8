/*
 * Keeps the history's list, its choosing mode and the film being shown in one store. Reads go
 * through read, which handles isLoading; hiding and opening a film go through act, which lets one
 * run at a time. Hiding may end without a known result, so its request is kept in pending and sent
 * again unchanged until it is confirmed, refused or given up. Call open first, and close at the
 * end to stop listening.
 */
import { createStore } from "zustand/vanilla";
import { errorText } from "@/core/errorText";
import { createPagedList, type ListState, unread } from "@/core/flow/pagedList";
import { RequestError } from "@/core/net/accountClient";
import { demand } from "@/core/records";
import { cloudPreview } from "@/library/cloudCalls";
import type { CloudFile } from "@/library/cloudRecords";
import { onForegroundChange } from "@/platform/foreground";
import { randomUuid } from "@/platform/random";
import {
  canSelectMore,
  type HideRequest,
  type NovelHistoryItem,
  novelHistoryRequest,
  novelHistorySelection,
  readNovelHistory,
  readNovelHistoryRemoval,
} from "./novelHistory";

interface HistoryState extends ListState<NovelHistoryItem> {
  isLoading: boolean;
  /** Something is being hidden or opened. */
  isActing: boolean;
  /** The ids of the chosen rows; none while nothing is to be chosen. */
  selected?: string[];
  error: string;
  film?: { file: CloudFile; url: string };
}

/**
 * With these statuses the service has answered no, so nothing was hidden. A lost reply or a 500
 * leaves that open.
 */
const isRefused = (error: unknown) =>
  error instanceof RequestError && [400, 403, 404, 409].includes(error.status);

/** The stories that a member has worked on: their films, and a way to hide them. */
export function createNovelHistory({ accountId, teamId }: { accountId: string; teamId: number }) {
  const store = createStore<HistoryState>(() => ({
    ...unread,
    isLoading: true,
    isActing: false,
    error: "",
  }));
  /** May have taken effect, so it is only ever sent again as it was. */
  let pending: HideRequest | undefined;
  // Answers can arrive after close; errors of actions and films are then dropped.
  let isOpen = false;
  let stopListening = () => {};

  const list = createPagedList<NovelHistoryItem>(
    {
      idOf: ({ workflowId }) => workflowId,
      async read(page) {
        const { value } = await novelHistoryRequest(accountId, teamId, "list", { page });
        return readNovelHistory(value, accountId, teamId, page);
      },
    },
    store,
  );

  // A reading that resolves to false leaves isLoading as it is; one that fails ends it and sets
  // the error.
  async function read(reading: () => Promise<boolean>) {
    store.setState({ isLoading: true, error: "" });
    try {
      if (await reading()) store.setState({ isLoading: false });
    } catch (error) {
      store.setState({ isLoading: false, error: errorText(error, "生成记录读取未确认") });
    }
  }
  const load = () => read(list.renew);

  async function act(action: () => Promise<void>, describe: (error: unknown) => string) {
    if (store.getState().isActing) return;
    store.setState({ isActing: true, error: "" });
    try {
      await action();
    } catch (error) {
      // Describe runs after the action has failed, so it sees whether pending was kept or cleared.
      if (isOpen) store.setState({ error: describe(error) });
    }
    store.setState({ isActing: false });
  }

  async function sendHiding() {
    const { rows, selected = [] } = store.getState();
    // An existing request wins over the present selection. If the selection isn't valid this
    // throws before anything is assigned, so nothing is left pending.
    pending ??= { requestId: randomUuid(), items: novelHistorySelection(rows, selected) };
    const request = pending;
    try {
      const { value } = await novelHistoryRequest(accountId, teamId, "hide", request);
      // The receipt is matched with the request before pending is dropped. Afterwards selected is
      // empty but not undefined, so choosing goes on.
      list.remove(readNovelHistoryRemoval(value, teamId, request));
      pending = undefined;
      store.setState({ selected: [] });
    } catch (error) {
      if (isRefused(error)) pending = undefined;
      throw error;
    }
    // Outside the try, and read catches its own errors, so a failed reload isn't reported as a
    // failed deletion.
    await load();
  }

  async function openFilm({ status, fileId }: NovelHistoryItem) {
    if (status !== "completed" || !fileId) return;
    const film = await cloudPreview(teamId, fileId, accountId);
    demand(film.file.mime === "video/mp4", "原生成视频与当前团队记录不一致");
    if (isOpen) store.setState({ film });
  }

  return {
    store,
    open() {
      isOpen = true;
      stopListening = onForegroundChange((isForeground) => {
        const { isActing, selected } = store.getState();
        // Whoever is choosing rows does so over a list that keeps still.
        if (isForeground && !isActing && !selected) load();
      });
      return load();
    },
    close() {
      isOpen = false;
      list.leave();
      stopListening();
    },
    load,
    more: () => read(list.more),
    /** Begins to choose rows, or gives that up together with a request whose end is not known. */
    manage() {
      const { isActing, selected } = store.getState();
      if (isActing) return;
      pending = undefined;
      store.setState({ selected: selected ? undefined : [], error: "" });
      // Returning to the foreground doesn't refresh the list while rows are being chosen, so it is
      // read again on leaving that mode.
      if (selected) load();
    },
    select(workflowId: string) {
      const { isActing, selected = [] } = store.getState();
      // While a request is pending the marks must go on showing what it will hide.
      if (isActing || pending) return;
      // With a and b chosen, tapping b leaves one, fewer than before, so b is taken out. Tapping c
      // leaves two, the same number, so c is new and is added if the limit allows.
      const others = selected.filter((id) => id !== workflowId);
      const isNew = others.length === selected.length;
      if (isNew && !canSelectMore(selected)) return;
      store.setState({ selected: isNew ? [...selected, workflowId] : others, error: "" });
    },
    hide: () =>
      act(sendHiding, (error) =>
        pending ? "删除结果待确认，请按原选择重试" : errorText(error, "删除结果待确认，请重新读取"),
      ),
    openFilm: (item: NovelHistoryItem) =>
      act(
        () => openFilm(item),
        (error) => errorText(error, "原视频暂时无法读取"),
      ),
    closeFilm: () => store.setState({ film: undefined }),
  };
}

export type NovelHistoryFlow = ReturnType<typeof createNovelHistory>;
