import { poll } from "@/core/flow/poll";
import { transientMediaRequest } from "@/core/net/mediaFailures";
import { readPatiently } from "@/paid/taskStates";
import { readHistoryVideoTask } from "../history/historyReaders";
import { querySavedVideo } from "../history/videoHistory";
import { videoReceipts } from "../protocol/videoReceipts";
import { latestVideoTask, type VideoTask } from "../protocol/videoTask";
import { readHistoryPages } from "./historyPages";
import type { RecordsState, RecordsStore } from "./recordsStore";
import type { VideoOrder } from "./videoOrder";

/** An older service gives the films of all tools, and some pages then hold none of this one. */
const mostEmptyPages = 3;

/** The earlier films of a page: the list, and one of them opened. They share the steps of the order. */
export function createHistoryFlow(order: VideoOrder, records: RecordsStore) {
  const { teamId, profileId, stores, calls, steps, store } = order;
  const { getState, setState } = records;
  /** What is shown, the list or a film, has yet to be read for this opening. */
  let isDue = false;
  /** How many readings of the opened film failed in a row. */
  let failures = 0;
  let stopReading = () => {};

  async function load(first: number) {
    const origins = await videoReceipts.legacyHistory(stores.entryScope);
    const { entries } = order.catalogue.store.getState();
    const isSorted = entries.some((entry) => entry === profileId);
    const scoped = isSorted && Object.keys(origins).length === 0;
    const { receipt, task } = store.getState();
    const owner = { teamId, entry: profileId, receipt, task, origins };
    const { items, page, hasMore } = await readHistoryPages(
      calls.read,
      { ...owner, page: first, scoped },
      mostEmptyPages,
      (found, isScoped) => found.length > 0 || isScoped || !profileId,
    );
    const rows = first === 1 ? [] : getState().rows;
    const listed = new Set(rows.map(({ requestId }) => requestId));
    const fresh = items.filter(({ requestId }) => !listed.has(requestId));
    setState({ rows: [...rows, ...fresh], page, hasMore, origins });
  }

  /** Puts what was heard of a film wherever the film is shown. */
  async function take(fresh: VideoTask, keepPreview: boolean) {
    if (store.getState().receipt?.requestId === fresh.requestId) await order.accept(fresh);
    const { rows, opened } = getState();
    const newer = (known: VideoTask) =>
      known.requestId === fresh.requestId ? latestVideoTask(known, fresh, { keepPreview }) : known;
    setState({ rows: rows.map(newer), opened: opened && newer(opened) });
  }

  /** What went wrong is for whoever still looks at the records. */
  const follow = (reading: () => Promise<unknown>, timed = false) =>
    steps.run(
      () =>
        reading().catch((error) => {
          if (getState().isShown) throw error;
        }),
      timed,
    );

  const look = (task: VideoTask, timed = false) =>
    follow(async () => {
      if (!timed) failures = 0;
      try {
        await querySavedVideo(task, calls.read, (fresh) => take(fresh, timed));
        failures = 0;
      } catch (error) {
        failures = transientMediaRequest(error) ? failures + 1 : Number.POSITIVE_INFINITY;
        throw error;
      }
    }, timed);

  function nextRead(): number | undefined {
    const { isShown, opened } = getState();
    if (!isShown || steps.state.getState().busy) return undefined;
    if (isDue) return 0;
    if (!opened) return undefined;
    const wait = readPatiently(opened, failures);
    return opened.status === "completed" ? wait : wait && Math.max(wait, 5000);
  }

  /** Nobody asked for these reads, so whatever the user taps meanwhile comes after them. */
  function read() {
    isDue = false;
    const { opened } = getState();
    if (opened) look(opened, true);
    else follow(() => load(1), true);
  }

  /** The film that the page waits for was not read while the records lay over it. */
  const readOrdered = order.ask(calls.query, true);

  function close() {
    setState({ isShown: false });
    if (store.getState().receipt) readOrdered();
  }

  /** It is read as if by itself, which holds up nobody who leaves it again. */
  function show(change: Partial<RecordsState>) {
    isDue = true;
    failures = 0;
    steps.clearError();
    setState(change);
  }
  const showList = () => show({ opened: undefined, rows: [], page: 0, hasMore: false });

  return {
    open() {
      stopReading();
      stopReading = poll([records, steps.state], nextRead, read);
    },
    close: () => stopReading(),
    openHistory() {
      // A price would come up over the records, where nobody expects it.
      order.cancelQuote();
      showList();
      setState({ isShown: true });
    },
    refreshHistory: showList,
    moreHistory: () => follow(() => load(getState().page + 1)),
    openRecord: (opened: VideoTask) => show({ opened }),
    queryRecord: look,
    archiveRecord: (task: VideoTask) =>
      steps.run(async () => {
        const { value } = await calls.archive(task);
        await take(readHistoryVideoTask(value, teamId, task.requestId), false);
      }),
    /** From a film to the list, and from there to the page. */
    back() {
      const { opened, page } = getState();
      isDue = false;
      steps.clearError();
      if (!opened) close();
      else if (page > 0) setState({ opened: undefined });
      else showList();
    },
  };
}
