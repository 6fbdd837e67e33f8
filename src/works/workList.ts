import { createStore } from "zustand/vanilla";
import { errorText } from "@/core/errorText";
import { createNewest } from "@/core/flow/newest";
import { requestForAccount } from "@/core/net/accountClient";
import type { Product } from "@/core/products";
import { localVideoOriginLookup } from "@/videos/protocol/localVideoOrigins";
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
  rows: WorkRecord[];
  /** The last page that was read; 0 before the first. */
  page: number;
  /** How many works the team has. */
  total: number;
  /** A page is being read. What its tasks are asked afterwards is nothing to wait for. */
  loading: boolean;
  error: string;
  /** The work that lies over the list. */
  opened?: WorkRecord;
}

const nothing = { rows: [], page: 0, total: 0, loading: false, opened: undefined };

/** A team's works, page by page, whose running ones are asked how they stand. */
export function createWorkList(scope: WorkListScope, { size, failure, keepsRows }: WorkListRules) {
  const { accountId, teamId, product } = scope;
  const store = createStore<WorkListState>(() => ({ ...nothing, error: "" }));
  const { getState, setState } = store;
  const read: Read = (path) => requestForAccount(accountId, path);
  /** Moves with each page that is read. */
  const reading = createNewest();
  /** Moves when the list begins anew: until then its works are followed, whatever else is read. */
  const listing = createNewest();

  async function readPage(page: number): Promise<WorkPage> {
    const { value } = await requestWorkPage(read, teamId, page, size, product);
    return readWorkPage(value, accountId, teamId, page, size, product);
  }

  const withRow = (fresh: WorkRecord) => (known: WorkRecord) =>
    known.id === fresh.id ? mergeTaskStatus(known, fresh) : known;

  const report = (fresh: WorkRecord) =>
    setState(({ rows, opened }) => ({
      rows: rows.map(withRow(fresh)),
      opened: opened && withRow(fresh)(opened),
    }));

  /** What is known of a work counts more than an older state of its row. */
  function take({ items, total }: WorkPage, place: "all" | "start" | "end", page: number) {
    const { rows, opened } = getState();
    const known = new Map(rows.map((row) => [row.id, row]));
    const fresh = items.map(workListSnapshot).map((row) => mergeTaskStatus(known.get(row.id), row));
    const listed = new Set(fresh.map(({ id }) => id));
    const others = place === "all" ? [] : rows.filter(({ id }) => !listed.has(id));
    const shown = fresh.find(({ id }) => id === opened?.id) ?? opened;
    setState({
      rows: place === "end" ? [...others, ...fresh] : [...fresh, ...others],
      opened: opened && shown && mergeTaskStatus(opened, shown),
      page,
      total,
      loading: false,
    });
  }

  function fail(error: unknown, isFirst: boolean) {
    const isLost = isRefusal(error);
    if (isLost) {
      reading.begin();
      listing.begin();
    }
    const rest = isLost || (isFirst && !keepsRows) ? nothing : { loading: false };
    setState({ ...rest, error: errorText(error, failure) });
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

  async function load(page: number, place: "all" | "start" | "end") {
    const isNewest = reading.begin();
    setState({ loading: true, error: "" });
    try {
      const fresh = await readPage(page);
      if (!isNewest()) return;
      take(fresh, place, place === "start" ? Math.max(getState().page, 1) : page);
      follow(fresh.items, page);
    } catch (error) {
      if (isNewest()) fail(error, page === 1);
    }
  }

  return {
    store,
    follow,
    /** Begins anew with the first page. */
    reload() {
      listing.begin();
      return load(1, "all");
    },
    /** Reads the first page again, and leaves the reader where they are in the others. */
    async renew() {
      const { loading, page } = getState();
      if (!loading) await load(1, page > 1 ? "start" : "all");
    },
    async more() {
      const { rows, total, page, loading } = getState();
      if (!loading && rows.length < total) await load(page + 1, "end");
    },
    leave() {
      reading.begin();
      listing.begin();
    },
  };
}
