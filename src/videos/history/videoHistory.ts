/*
 * Reads a team's film history page by page, reads single films again, and decides which films
 * belong to a tool's page. A page is fetched first, with or without the service's own filter, and
 * the resulting `scoped` tells the reader how strict to be with its rows. Rows stored without a
 * tool are matched through origins, which tie a request to a film id. The same idea decides later
 * whether a film belongs to a page and whether a failed one can go back into the form.
 */
import * as v from "valibot";
import { RequestError, type ServiceReply } from "@/core/net/accountClient";
import { demand, reader, sameJson } from "@/core/records";
import type { VideoOrigin } from "../protocol/localVideoOrigins";
import { readVideoEntry, type VideoEntry } from "../protocol/videoModels";
import type { VideoReceipt } from "../protocol/videoReceipt";
import { queryOriginalVideo } from "../protocol/videoRequests";
import { acceptVideoTask, latestVideoTask, type VideoTask } from "../protocol/videoTask";
import { readHistoryVideoTask } from "./historyReaders";

type Read = (path: string) => Promise<ServiceReply>;

/** The ids of films by their requests, for those that the service stored without a tool. */
export type HistoryOrigins = Record<string, string>;

/** An older service does not sort its history by tools; then the phone does, for all later pages too. */
const isWithoutTools = (error: unknown) =>
  error instanceof RequestError && error.status === 404 && error.message === "手机预览接口不存在";

/**
 * Returns the reply together with the `scoped` that really held. It is true only if the service
 * took the tool's filter, so pass the returned value on, not the one asked for.
 */
export async function queryVideoHistory(
  read: Read,
  teamId: number,
  page: number,
  entry: VideoEntry | undefined,
  scoped = false,
) {
  const path = `mobile/video/tasks?teamId=${teamId}&page=${page}`;
  if (!entry || !scoped) return { value: (await read(path)).value, scoped: false };
  try {
    return { value: (await read(`${path}&entryProfileId=${entry}`)).value, scoped };
  } catch (error) {
    // The fallback is for that one 404 with its exact message. Any other failure, even another
    // 404, goes to the caller.
    if (!isWithoutTools(error)) throw error;
    return { value: (await read(path)).value, scoped: false };
  }
}

const readRow = reader(
  v.object({
    teamId: v.unknown(),
    requestId: v.unknown(),
    id: v.unknown(),
    entryProfileId: v.optional(v.unknown()),
    lumoEntry: v.optional(v.unknown()),
  }),
  "视频任务记录无效",
);

export interface HistoryScope {
  teamId: number;
  page: number;
  entry?: VideoEntry;
  scoped?: boolean;
  receipt?: VideoReceipt;
  task?: VideoTask;
  origins?: HistoryOrigins;
}

const readPage = (teamId: number, page: number) =>
  reader(
    v.object({
      teamId: v.literal(teamId),
      page: v.literal(page),
      items: v.pipe(v.array(v.unknown()), v.maxLength(20)),
      hasMore: v.boolean(),
    }),
    "视频任务记录无效",
  );

/** A page of a tool's films, or of all. A single bad row refuses it. */
export function readVideoHistory(reply: unknown, scope: HistoryScope) {
  const { teamId, page, entry, scoped = false, origins = {} } = scope;
  const { items, hasMore } = readPage(teamId, page)(reply);
  readVideoEntry(entry);
  const rows = items.map((value) => ({ ...readRow(value), value }));
  const isOurs = rows.every((row) => row.teamId === teamId);
  demand(isOurs, "视频记录不属于当前团队");
  // The requests a, b, a make a set of 2 against 3 rows, so the page is refused.
  const isOnce = new Set(rows.map(({ requestId }) => requestId)).size === rows.length;
  demand(isOnce, "视频记录包含重复的原任务");
  // A foreign row is an error only where the service did the filtering. On an unscoped page such
  // rows are expected and are dropped below.
  const isOfEntry = !entry || !scoped || rows.every((row) => row.entryProfileId === entry);
  demand(isOfEntry, "创作记录不属于当前入口");
  const tasks = rows
    .filter(({ entryProfileId, lumoEntry, id, requestId }) => {
      // Without a tool all rows stay. With one, a row that has a lumoEntry is dropped, a row that
      // names its tool is judged by that name, and one that names none needs an origin with the
      // same film id.
      if (!entry) return true;
      if (lumoEntry !== undefined) return false;
      if (entryProfileId !== undefined) return entryProfileId === entry;
      return typeof id === "string" && origins[String(requestId)] === id;
    })
    .map(({ value }) => readHistoryVideoTask(value, teamId));
  // Put in front of the first page alone, so that it doesn't come again on later ones.
  const pending = page === 1 ? unlisted(scope, tasks) : undefined;
  return { items: pending ? [pending, ...tasks] : tasks, hasMore };
}

/** The pending film, where the service stored it without its tool and so does not list it. */
function unlisted({ entry, receipt, task }: HistoryScope, listed: VideoTask[]) {
  const isOfEntry = entry && receipt?.profileId === entry && !receipt.entryProfileId;
  // The task must be the one the receipt was written for; a task left from another request is not
  // shown.
  if (!isOfEntry || task?.requestId !== receipt.requestId) return undefined;
  const isListed = listed.some(({ requestId }) => requestId === receipt.requestId);
  return isListed ? undefined : acceptVideoTask(undefined, task, receipt);
}

/** Reads a film of the history again. */
export function querySavedVideo(
  saved: VideoTask,
  read: Read,
  onTask: (task: VideoTask) => unknown,
) {
  const { id, requestId, teamId, input } = saved;
  return queryOriginalVideo({ requestId, teamId, id }, read, async (value) => {
    const fresh = readHistoryVideoTask(value, teamId, requestId);
    // A saved film without an id accepts whatever id the service now gives. Once it has one, the
    // id must stay the same, and so must a saved input.
    demand(!id || fresh.id === id, "原历史视频任务编号不一致");
    demand(!input || sameJson(fresh.input, input), "原历史视频任务输入已变化");
    // The later state of the two is chosen before onTask sees it, and onTask is awaited, so the
    // caller gets the film only after that has finished.
    const task = latestVideoTask(saved, fresh);
    await onTask(task);
    return task;
  });
}

/**
 * With no templateId this fits only films made without a template, since both sides must then be
 * undefined.
 */
const isOfForm = (task: VideoTask, templateId: number | undefined) =>
  !task.lumoEntry &&
  task.input !== undefined &&
  !task.input.profileId &&
  task.template?.id === templateId;

/** Whether a film was ordered on the page of this tool and template. */
export function matchesVideoEntryHistory(
  task: VideoTask,
  entry: VideoEntry | undefined,
  templateId?: number,
  origin?: VideoOrigin,
): boolean {
  if (!entry || !isOfForm(task, templateId)) return false;
  // A tool stored with the film settles the question; the origin is asked only when there is none,
  // and then all four of its values must agree.
  if (task.entryProfileId) return task.entryProfileId === entry;
  return (
    origin?.profileId === entry &&
    origin.id === task.id &&
    origin.teamId === task.teamId &&
    origin.requestId === task.requestId
  );
}

/** Whether what went into a failed film can be put back into the form. */
export function canRestoreVideoHistory(
  task: VideoTask,
  entry: VideoEntry | undefined,
  templateId?: number,
  origins: HistoryOrigins = {},
): boolean {
  if (task.status !== "failed" || !entry) return false;
  // No origin is passed here, so this can succeed only for films that carry their tool. Those
  // without one are checked against origins below.
  if (matchesVideoEntryHistory(task, entry, templateId)) return true;
  const isKnownHere = task.id !== null && origins[task.requestId] === task.id;
  return isOfForm(task, templateId) && !task.entryProfileId && isKnownHere;
}
