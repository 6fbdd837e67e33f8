/*
 * Tests a paged list against a simulated service whose rows can change between two reads. Pages
 * are cut by position, so rows added or removed at the top shift all later pages. The tests check
 * that the list neither repeats nor misses rows through that, and that failed or overtaken reads
 * leave it as it was.
 */
import { createPagedList } from "./pagedList";

const size = 3;

/** A list whose rows lie at a service, the newest first. */
function start(count: number) {
  // Ids fall from `count` to 1, so 7 rows in pages of 3 are 7 6 5, 4 3 2 and 1.
  let rows = Array.from({ length: count }, (_, index) => ({ id: count - index, name: "旧" }));
  const read = jest.fn(async (page: number, search = "") => {
    const found = rows.filter(({ name }) => name.includes(search));
    return { items: found.slice((page - 1) * size, page * size), total: found.length, size };
  });
  const list = createPagedList<(typeof rows)[number], string>({ idOf: ({ id }) => id, read });
  const change = (edit: (known: typeof rows) => typeof rows) => {
    rows = edit(rows);
  };
  // New rows go on top in the order given and bear another name, so a search can tell them from
  // the first ones.
  const add = (...ids: number[]) =>
    change((known) => [...ids.map((id) => ({ id, name: "新" })), ...known]);
  const shown = () => list.store.getState().rows.map(({ id }) => id);
  return { ...list, state: list.store.getState, read, change, add, shown };
}

test("a list is read to its end, also when rows were added meanwhile", async () => {
  const { state, shown, load, more, add, read } = start(7);
  expect(state()).toMatchObject({ isRead: false, rows: [] });
  await load();
  expect([shown(), state().hasMore]).toEqual([[7, 6, 5], true]);
  // All of the next page is known already.
  add(10, 9, 8);
  // Three new rows have pushed 7 6 5 onto page two, so this call has to read on to page three for
  // 4 3 2. With the first page and the one holding 1 that makes four reads; the last `more` makes
  // none.
  await more();
  expect(shown()).toEqual([7, 6, 5, 4, 3, 2]);
  await more();
  await more();
  expect([shown(), state().hasMore]).toEqual([[7, 6, 5, 4, 3, 2, 1], false]);
  expect(read).toHaveBeenCalledTimes(4);
});

test("the first page is read again around the reader of a later one", async () => {
  const { state, shown, load, more, renew, add, change } = start(9);
  await load();
  await more();
  add(10);
  change((rows) => rows.map((row) => (row.id === 9 ? { ...row, name: "改" } : row)));
  await renew();
  expect([shown(), state().rows[1]?.name]).toEqual([[10, 9, 8, 7, 6, 5, 4], "改"]);
  await more();
  expect(shown()).toEqual([10, 9, 8, 7, 6, 5, 4, 3, 2]);
  // More is new than the first page holds.
  add(14, 13, 12, 11);
  // The first page now holds 14 13 12 and touches no known row. Unless the next page is read too,
  // 11 would be missing without a trace.
  await renew();
  expect(shown()).toEqual([14, 13, 12, 11, 10, 9, 8, 7, 6, 5, 4, 3, 2]);
});

test("what has moved up after a removal is still found", async () => {
  const { state, shown, load, more, remove, change } = start(7);
  await load();
  await more();
  change((rows) => rows.filter(({ id }) => id !== 6));
  remove([6]);
  expect([shown(), state().total]).toEqual([[7, 5, 4, 3, 2], 6]);
  // Without 6 the service has 7 5 4 on page one and 3 2 1 on page two. Page three is empty, so 1
  // turns up only if page two is read again.
  await more();
  expect([shown(), state().hasMore]).toEqual([[7, 5, 4, 3, 2, 1], false]);
});

test("later pages go on with the search of the first, and a failed one changes nothing", async () => {
  const { state, shown, load, more, add, read } = start(4);
  add(9, 8, 7, 6);
  await load("旧");
  const before = state();
  read.mockRejectedValueOnce(new Error("断线"));
  await expect(load("新")).rejects.toThrow("断线");
  read.mockRejectedValueOnce(new Error("断线"));
  await expect(more()).rejects.toThrow("断线");
  // Compared by identity: the failures have not even set an equal state anew.
  expect(state()).toBe(before);
  // Finds 1, the last row named "旧"; the search that failed has not taken the place of the first.
  await more();
  expect(shown()).toEqual([4, 3, 2, 1]);
});

test("an answer that was overtaken changes nothing, and its failure is nobody's", async () => {
  const { shown, load, leave, clear, state, read } = start(4);
  const late = load("旧");
  // `load` tells whether its answer was used. The later search has no matches, and the earlier
  // one's rows must not fill the empty list.
  expect([await load("无"), await late, shown()]).toEqual([true, false, []]);
  read.mockRejectedValueOnce(new Error("断线"));
  const lost = load("旧");
  // Leaving overtakes the read under way, so its error becomes a plain false instead of a
  // rejection.
  leave();
  expect([await lost, state()]).toMatchObject([false, { isRead: true, search: "无" }]);
  clear();
  expect(state().isRead).toBe(false);
});

test("a row is replaced by what is newer, as the list judges it", async () => {
  const rows = [{ id: 1, step: 2 }];
  const { store, load, replace } = createPagedList<(typeof rows)[number]>({
    idOf: ({ id }) => id,
    read: async () => ({ items: rows, hasMore: false }),
    merge: (known, fresh) => (fresh.step > known.step ? fresh : known),
  });
  await load();
  replace({ id: 1, step: 3 });
  // The service still says step 2, which `merge` turns down in favour of the known 3.
  await load();
  // No row has this id, and replacing doesn't add one.
  replace({ id: 2, step: 9 });
  expect(store.getState().rows).toEqual([{ id: 1, step: 3 }]);
});
