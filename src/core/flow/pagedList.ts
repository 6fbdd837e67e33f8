import { createStore, type StoreApi } from "zustand/vanilla";
import { createNewest } from "./newest";

/** A page as the service gives it: it tells whether there is more, or how many rows there are in all. */
export type Page<Row> = {
  items: Row[];
  /** The last page that was read, where it took several to find something. */
  page?: number;
} & ({ hasMore: boolean } | { total: number; size: number });

export interface ListState<Row, Search = undefined> {
  rows: Row[];
  /** Until the first page was read, nobody knows whether there are any rows, or more of them. */
  isRead: boolean;
  hasMore: boolean;
  /** How many rows there are in all, where the service tells it. */
  total?: number;
  /** The last page that was read. */
  page: number;
  /** What the rows were searched for. */
  search?: Search;
}

/** What a store holds of a list before it was read. */
export const unread = { rows: [], isRead: false, hasMore: false, total: undefined, page: 0 };

interface ListSource<Row, Search> {
  idOf(row: Row): string | number;
  /** May read several pages for one; it stops when that is no longer wanted. */
  read(page: number, search?: Search, isWanted?: () => boolean): Promise<Page<Row>>;
  /** What to keep of a row that was read again, where that isn't simply the fresh one. */
  merge?(known: Row, fresh: Row): Row;
}

/**
 * The rows of a list that the service gives page by page. A reading that fails changes nothing, and
 * its error goes to whoever asked for it. Each gives whether it counted: one that was overtaken by a
 * newer one doesn't, and fails in silence. The store may be one that holds more than the list.
 */
export function createPagedList<Row extends object, Search = undefined>(
  { idOf, read, merge = (_, fresh) => fresh }: ListSource<Row, Search>,
  store: StoreApi<ListState<Row, Search>> = createStore<ListState<Row, Search>>(() => unread),
) {
  const { getState, setState } = store;
  const newest = createNewest();

  /** Later pages go on with what the first was searched for, whatever is typed meanwhile. */
  async function readPage(
    number: number,
    search: Search | undefined,
    take: (items: Row[], end: Pick<ListState<Row>, "hasMore" | "total" | "page">) => void,
  ): Promise<boolean> {
    const isNewest = newest.begin();
    try {
      const found = await read(number, search, isNewest);
      if (!isNewest()) return false;
      const { items, page = number } = found;
      if ("hasMore" in found) take(items, { page, hasMore: found.hasMore });
      else take(items, { page, hasMore: page * found.size < found.total, total: found.total });
      return true;
    } catch (error) {
      if (isNewest()) throw error;
      return false;
    }
  }

  /** What was just read, with what is known of it. */
  function merged(items: Row[]): Row[] {
    const known = new Map(getState().rows.map((row) => [idOf(row), row]));
    return items.map((row) => {
      const old = known.get(idOf(row));
      return old ? merge(old, row) : row;
    });
  }

  /** Each row once: at its first place, as it stands at its last. */
  const once = (rows: Row[]) => [...new Map(rows.map((row) => [idOf(row), row])).values()];

  /** Begins anew, with what was searched for before or with something else. */
  const load = (search = getState().search) =>
    readPage(1, search, (items, end) =>
      setState({ ...end, rows: once(merged(items)), isRead: true, search }),
    );

  /** Reads the next page, and another if that one holds only rows that have moved down to it. */
  async function more(): Promise<boolean> {
    const { hasMore, page, search } = getState();
    if (!hasMore) return true;
    let isKnown = false;
    const isNewest = await readPage(page + 1, search, (items, end) => {
      const { rows } = getState();
      const all = once([...rows, ...merged(items)]);
      isKnown = items.length > 0 && all.length === rows.length;
      setState({ ...end, rows: all });
    });
    return isKnown ? more() : isNewest;
  }

  /** Whether all that has changed stands on what was read again, so that the known rows go on behind it. */
  function isWhole(fresh: Row[], newTotal = 0): boolean {
    const { rows, total = 0 } = getState();
    const added = once([...rows, ...fresh]).length - rows.length;
    return added < fresh.length && newTotal - total <= added;
  }

  /** Reads again from the first page on, as far as something may have changed. The reader stays where they are. */
  async function renewFrom(number: number, before: Row[]): Promise<boolean> {
    let fresh = before;
    let next = 0;
    const isNewest = await readPage(number, getState().search, (items, end) => {
      const { rows, page, hasMore } = getState();
      fresh = once([...before, ...merged(items)]);
      if (!end.hasMore || rows.length <= fresh.length)
        setState({ ...end, rows: fresh, isRead: true });
      else if (isWhole(fresh, end.total))
        setState({ ...end, rows: once([...fresh, ...rows, ...fresh]), page, hasMore });
      else next = end.page + 1;
    });
    return isNewest && next > 0 ? renewFrom(next, fresh) : isNewest;
  }

  return {
    store,
    load,
    more,
    renew: () => renewFrom(1, []),
    /** Puts a row that was read again in the place of the known one. */
    replace: (fresh: Row) =>
      setState(({ rows }) => ({
        rows: rows.map((row) => (idOf(row) === idOf(fresh) ? merge(row, fresh) : row)),
      })),
    /** What follows has moved up, so it is looked for that much earlier. */
    remove(ids: (string | number)[]) {
      const { rows, page, total } = getState();
      const left = rows.filter((row) => !ids.includes(idOf(row)));
      const gone = rows.length - left.length;
      if (gone === 0) return;
      const pagesLeft = Math.floor((page * left.length) / rows.length);
      setState({ rows: left, page: pagesLeft, total: total && total - gone });
    },
    /** What is still on its way is dropped. */
    leave: () => void newest.begin(),
    /** Nobody knows any more what there is. */
    clear() {
      newest.begin();
      setState(unread);
    },
  };
}

export type PagedList<Row extends object, Search = undefined> = ReturnType<
  typeof createPagedList<Row, Search>
>;
