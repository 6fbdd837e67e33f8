import * as v from "valibot";
import { RequestError, type ServiceReply } from "@/core/net/accountClient";
import { demand, reader, sameJson } from "@/core/records";
import { readHistoryVideoTask } from "@/films/historyReaders";
import { matchesVideoEntryHistory } from "@/films/localVideoOrigins";
import type { VideoEntry } from "@/films/videoEntry";
import { queryOriginalVideo } from "@/films/videoRequests";
import { acceptVideoTask, latestVideoTask, type VideoTask } from "@/films/videoTask";
import { readTaskPage } from "@/paid/taskHistory";
import type { VideoReceipt } from "../../videoReceipts";

type Read = (path: string) => Promise<ServiceReply>;

/** The ids of films by their requests, for those that the service stored without a tool. */
export type HistoryOrigins = Record<string, string>;

/** An older service does not sort its history by tools; then the phone does, for all later pages too. */
const isWithoutTools = (error: unknown) =>
  error instanceof RequestError && error.status === 404 && error.message === "手机预览接口不存在";

async function queryVideoHistory(
  read: Read,
  teamId: number,
  page: number,
  entry: VideoEntry | undefined,
  scoped = false,
) {
  const path = `mobile/video/tasks?teamId=${teamId}&page=${page}`;
  if (entry && scoped) {
    const reply = await read(`${path}&entryProfileId=${entry}`).catch((error) => {
      if (!isWithoutTools(error)) throw error;
    });
    if (reply) return { value: reply.value, scoped };
  }
  return { value: (await read(path)).value, scoped: false };
}

const readRow = reader(
  v.object({
    teamId: v.unknown(),
    requestId: v.string(),
    id: v.nullable(v.string()),
    entryProfileId: v.optional(v.unknown()),
    lumoEntry: v.optional(v.unknown()),
  }),
  "视频任务记录无效",
);

interface HistoryScope {
  teamId: number;
  page: number;
  entry?: VideoEntry;
  scoped?: boolean;
  receipt?: VideoReceipt;
  task?: VideoTask;
  origins?: HistoryOrigins;
}

const words = { otherPage: "视频任务记录无效", repeated: "视频记录包含重复的原任务" };

/** A page of a tool's films, or of all. A single bad row refuses it. */
export function readVideoHistory(reply: unknown, scope: HistoryScope) {
  const { teamId, page, entry, scoped = false, origins = {} } = scope;
  const readPart = (value: unknown) => ({ ...readRow(value), value });
  const { items: rows, hasMore } = readTaskPage(reply, { teamId, page }, readPart, words);
  const isOurs = rows.every((row) => row.teamId === teamId);
  demand(isOurs, "视频记录不属于当前团队");
  const isOfEntry = !entry || !scoped || rows.every((row) => row.entryProfileId === entry);
  demand(isOfEntry, "创作记录不属于当前入口");
  const tasks = rows
    .filter(({ entryProfileId, lumoEntry, id, requestId }) => {
      if (!entry) return true;
      if (lumoEntry !== undefined) return false;
      if (entryProfileId !== undefined) return entryProfileId === entry;
      return id !== null && origins[requestId] === id;
    })
    .map(({ value }) => readHistoryVideoTask(value, teamId));
  const pending = page === 1 ? unlisted(scope, tasks) : undefined;
  return { items: pending ? [pending, ...tasks] : tasks, hasMore };
}

/** The pending film, where the service stored it without its tool and so does not list it. */
function unlisted({ entry, receipt, task }: HistoryScope, listed: VideoTask[]) {
  const isOfEntry = entry && receipt?.profileId === entry && !receipt.entryProfileId;
  if (!isOfEntry || task?.requestId !== receipt.requestId) return undefined;
  const isListed = listed.some(({ requestId }) => requestId === receipt.requestId);
  return isListed ? undefined : acceptVideoTask(undefined, task, receipt);
}

/** Reads page after page until one is good enough, none is left, or there were too many. */
export async function readHistoryPages(
  read: Read,
  first: HistoryScope,
  most: number,
  isEnough: (items: VideoTask[], isScoped: boolean) => boolean,
) {
  let { page, scoped = false } = first;
  for (;;) {
    const reply = await queryVideoHistory(read, first.teamId, page, first.entry, scoped);
    scoped = reply.scoped;
    const found = readVideoHistory(reply.value, { ...first, page, scoped });
    const isLast = !found.hasMore || page - first.page + 1 >= most;
    if (isLast || isEnough(found.items, scoped)) return { ...found, page };
    page += 1;
  }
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
    demand(!id || fresh.id === id, "原历史视频任务编号不一致");
    demand(!input || sameJson(fresh.input, input), "原历史视频任务输入已变化");
    const task = latestVideoTask(saved, fresh);
    await onTask(task);
    return task;
  });
}

/** Whether what went into a failed film can be put back into the form. */
export function canRestoreVideoHistory(
  task: VideoTask,
  entry: VideoEntry | undefined,
  templateId?: number,
  origins: HistoryOrigins = {},
): boolean {
  const { id, requestId, teamId, status } = task;
  const isKnownHere = id !== null && origins[requestId] === id;
  const origin = isKnownHere ? { id, requestId, teamId, profileId: entry } : undefined;
  return status === "failed" && matchesVideoEntryHistory(task, entry, templateId, origin);
}
