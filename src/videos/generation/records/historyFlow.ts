import { createPagedList } from "@/core/flow/pagedList";
import { poll } from "@/core/flow/poll";
import { transientMediaRequest } from "@/core/net/mediaFailures";
import { readHistoryVideoTask } from "@/films/historyReaders";
import { latestVideoTask, type VideoTask } from "@/films/videoTask";
import { readPatiently } from "@/paid/taskStates";
import { videoReceipts } from "../../videoReceipts";
import type { VideoOrder } from "../videoOrder";
import type { RecordsStore } from "./recordsStore";
import { querySavedVideo, readHistoryPages } from "./videoHistory";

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

  async function readPages(page: number) {
    const origins = await videoReceipts.legacyHistory(stores.entryScope);
    const { entries } = order.catalogue.store.getState();
    const isSorted = entries.some((entry) => entry === profileId);
    const scoped = isSorted && Object.keys(origins).length === 0;
    const { receipt, task } = store.getState();
    setState({ origins });
    return readHistoryPages(
      calls.read,
      { teamId, page, entry: profileId, scoped, receipt, task, origins },
      mostEmptyPages,
      (found, isScoped) => found.length > 0 || isScoped || !profileId,
    );
  }
  const list = createPagedList<VideoTask>({
    idOf: ({ requestId }) => requestId,
    read: readPages,
    merge: (known, fresh) => latestVideoTask(known, fresh),
  });

  /** Puts what was heard of a film wherever the film is shown. */
  async function take(fresh: VideoTask, keepPreview: boolean) {
    if (store.getState().receipt?.requestId === fresh.requestId) await order.accept(fresh);
    list.replace(fresh);
    const { opened } = getState();
    if (opened?.requestId === fresh.requestId)
      setState({ opened: latestVideoTask(opened, fresh, { keepPreview }) });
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
    else follow(list.load, true);
  }

  /** The film that the page waits for was not read while the records lay over it. */
  const readOrdered = order.ask(calls.query, true);

  function close() {
    setState({ isShown: false });
    if (store.getState().receipt) readOrdered();
  }

  /** It is read as if by itself, which holds up nobody who leaves it again. */
  function show(opened?: VideoTask) {
    isDue = true;
    failures = 0;
    steps.clearError();
    setState({ opened });
  }
  function showList() {
    list.clear();
    show();
  }

  return {
    history: list.store,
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
    moreHistory: () => follow(list.more),
    openRecord: show,
    queryRecord: look,
    archiveRecord: (task: VideoTask) =>
      steps.run(async () => {
        const { value } = await calls.archive(task);
        await take(readHistoryVideoTask(value, teamId, task.requestId), false);
      }),
    /** From a film to the list, and from there to the page. */
    back() {
      const { opened } = getState();
      isDue = false;
      steps.clearError();
      if (!opened) close();
      else if (list.store.getState().isRead) setState({ opened: undefined });
      else showList();
    },
  };
}
