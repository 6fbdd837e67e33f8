import { createStore } from "zustand/vanilla";
import { errorText } from "@/core/errorText";
import { createNewest } from "@/core/flow/newest";
import { createPagedList } from "@/core/flow/pagedList";
import { requestForAccount } from "@/core/net/accountClient";
import type { Product } from "@/core/products";
import { localVideoOriginLookup } from "@/films/localVideoOrigins";
import { type Read, requestWorkPage } from "./requestWorkPage";
import { readWorkPage, type WorkPage, type WorkRecord } from "./workRecords";
import { isRefusal, mergeTaskStatus, reconcileWorkTasks, workListSnapshot } from "./workTasks";

export interface WorkListScope {
  accountId: string;
  teamId: number;
  product?: Product;
}

export interface WorkListRules {
  /** Rows a page. */
  size: number;
  /** Said where a failure has no words of its own. */
  failure: string;
  /** What is listed stays when the first page can't be read again. */
  keepsRows: boolean;
}

interface WorkListState {
  /** A page is being read. What its tasks are asked afterwards is nothing to wait for. */
  loading: boolean;
  error: string;
  /** The work that lies over the list. */
  opened?: WorkRecord;
}

/** A team's works, page by page, whose running ones are asked how they stand. */
export function createWorkList(scope: WorkListScope, { size, failure, keepsRows }: WorkListRules) {
  const { accountId, teamId, product } = scope;
  const state = createStore<WorkListState>(() => ({ loading: false, error: "" }));
  const { getState, setState } = state;
  const read: Read = (path) => requestForAccount(accountId, path);
  /** Moves when the list begins anew: until then its works are followed, whatever else is read. */
  const listing = createNewest();

  async function readPage(page: number): Promise<WorkPage> {
    const { value } = await requestWorkPage(read, teamId, page, size, product);
    return readWorkPage(value, accountId, teamId, page, size, product);
  }

  const list = createPagedList<WorkRecord>({
    idOf: ({ id }) => id,
    async read(page) {
      const { items, total } = await readPage(page);
      follow(items, page);
      return { items: items.map(workListSnapshot), total, size };
    },
    merge: mergeTaskStatus,
  });

  /** The work over the list stands as its row does, also once the list has left that behind. */
  function showOpened(rows: WorkRecord[]) {
    const { opened } = getState();
    const fresh = opened && rows.find(({ id }) => id === opened.id);
    if (fresh) setState({ opened: mergeTaskStatus(opened, fresh) });
  }
  list.store.subscribe(({ rows }) => showOpened(rows));

  function report(fresh: WorkRecord) {
    list.replace(fresh);
    showOpened([fresh]);
  }

  function fail(error: unknown, isFirst: boolean) {
    const isLost = isRefusal(error);
    if (isLost) listing.begin();
    const isEmptied = isLost || (isFirst && !keepsRows);
    if (isEmptied) list.clear();
    setState({
      loading: false,
      error: errorText(error, failure),
      ...(isEmptied && { opened: undefined }),
    });
  }

  /** Asks the tasks of works how they stand. */
  async function follow(works: WorkRecord[], page: number, isWanted = listing.watch()) {
    const lookup = localVideoOriginLookup(accountId, teamId);
    try {
      await reconcileWorkTasks(works, read, () => readPage(page), isWanted, report, lookup);
    } catch (error) {
      if (isWanted()) fail(error, false);
    }
  }

  async function load(part: "load" | "renew" | "more") {
    setState({ loading: true, error: "" });
    try {
      if (await list[part]()) setState({ loading: false });
    } catch (error) {
      fail(error, part !== "more");
    }
  }

  return {
    works: list.store,
    state,
    follow,
    /** Begins anew with the first page. */
    reload() {
      listing.begin();
      return load("load");
    },
    /** Reads the first page again, and leaves the reader where they are in the others. */
    async renew() {
      if (!getState().loading) await load("renew");
    },
    async more() {
      if (!getState().loading && list.store.getState().hasMore) await load("more");
    },
    leave() {
      list.leave();
      listing.begin();
    },
  };
}
