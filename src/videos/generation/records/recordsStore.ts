import { createStore } from "zustand/vanilla";
import { matchesVideoEntryHistory, type VideoOrigin } from "@/films/localVideoOrigins";
import type { VideoTask } from "@/films/videoTask";
import type { VideoScope } from "../videoStores";
import type { HistoryOrigins } from "./videoHistory";

export interface OpenedVideo {
  /** The film that the page is opened to see to. */
  initialHistoryTask?: VideoTask;
  /** What this phone knows of where an old film came from. */
  legacyOrigin?: VideoOrigin;
}

interface RecordsState {
  /** They lie over the page. */
  isShown: boolean;
  opened?: VideoTask;
  /** Old films of this page, which the service stored without its tool. */
  origins: HistoryOrigins;
}

/**
 * The earlier films of a page. It begins with the one that it was opened for, if that is its own; the
 * page without a tool lists the films of all.
 */
export function createRecordsStore(scope: VideoScope & OpenedVideo) {
  const { teamId, profileId, initialTemplate, initialHistoryTask: task, legacyOrigin } = scope;
  const isOurs =
    task?.teamId === teamId &&
    (!profileId || matchesVideoEntryHistory(task, profileId, initialTemplate?.id, legacyOrigin));
  return createStore<RecordsState>(() => ({
    isShown: isOurs,
    opened: isOurs ? task : undefined,
    origins: isOurs && legacyOrigin ? { [legacyOrigin.requestId]: legacyOrigin.id } : {},
  }));
}

export type RecordsStore = ReturnType<typeof createRecordsStore>;
