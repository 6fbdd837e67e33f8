import type { ServiceReply } from "@/core/net/accountClient";
import { demand } from "@/core/records";
import { readHistoryVideoTask } from "@/films/historyReaders";
import { matchesVideoEntryHistory, type VideoOrigin } from "@/films/localVideoOrigins";
import { isVideoEntry, type VideoEntry } from "@/films/videoEntry";
import { isVideoId, type VideoTask } from "@/films/videoTask";
import {
  findTemplate,
  type OrlimTemplate,
  orlimTemplateSeed,
  type TemplateSeed,
} from "@/templates/orlimTemplateCatalog";
import { canOpenVideoWork, type WorkRecord } from "../workRecords";

type Read = (path: string) => Promise<ServiceReply>;
type Lookup = (id: string) => Promise<VideoOrigin | undefined>;

interface ReferenceVideoLink {
  task: VideoTask;
  nativeProfileId: number;
  apkTemplate?: OrlimTemplate;
}

interface FormVideoLink {
  task: VideoTask;
  /** The tool; the page for films of every kind has none. */
  profileId?: VideoEntry;
  template?: TemplateSeed;
  legacyOrigin?: VideoOrigin;
}

/** Of a tool with a page of its own, which keeps its films there. */
interface ToolVideoLink {
  task: VideoTask;
  toolId: number;
}

/** Of the commerce edition, which has a page for each of its films. */
interface CommerceVideoLink {
  task: VideoTask;
  lumoEntry: NonNullable<VideoTask["lumoEntry"]>;
}

/** What opens the page on which a film was ordered, with that film. */
export type VideoWorkLink = ReferenceVideoLink | FormVideoLink | ToolVideoLink | CommerceVideoLink;

/** Leads from a work back to where it was made; nothing when that can't be proved. */
export async function readVideoWorkLink(
  work: WorkRecord,
  read: Read,
  lookup?: Lookup,
): Promise<VideoWorkLink | undefined> {
  const { id, teamId } = work;
  const isLeading = canOpenVideoWork(work) && isVideoId(id);
  if (!isLeading || (work.requestId !== undefined && !isVideoId(work.requestId))) return undefined;
  const origin = work.requestId ? undefined : await lookup?.(id);
  const isOfWork = !origin || (origin.id === id && origin.teamId === teamId);
  if (!isOfWork || (origin && !isVideoId(origin.requestId))) return undefined;
  const requestId = work.requestId ?? origin?.requestId;
  const place = requestId ? `requests/${requestId}` : `tasks/${id}`;
  const { value } = await read(`mobile/video/${place}?teamId=${teamId}`);
  const task = readHistoryVideoTask(value, teamId, requestId);
  demandSame(work, task);
  if (task.lumoEntry) return { task, lumoEntry: task.lumoEntry };
  if (task.profileId) return { task, toolId: task.profileId };
  const legacyOrigin = task.entryProfileId ? undefined : (origin ?? (await lookup?.(id)));
  return linkOf(task, legacyOrigin);
}

const otherTemplate = "原模板与创作入口不一致，请核对原记录";

function demandSame({ id, status, model, fileId }: WorkRecord, task: VideoTask) {
  const isTask =
    task.id === id &&
    (status !== "failed" || task.status === "failed") &&
    task.input?.model === model;
  demand(isTask, "消息与原视频任务不一致，请刷新消息");
  if (status !== "completed") return;
  const isSaved =
    task.status === "completed" &&
    task.archive?.status !== "removed" &&
    (fileId === undefined || task.archive?.file?.id === fileId);
  demand(isSaved, "成片与原视频的归档记录不一致，请刷新作品");
}

async function linkOf(task: VideoTask, origin?: VideoOrigin): Promise<VideoWorkLink | undefined> {
  const { template, entryProfileId, input } = task;
  const known = findTemplate(template?.id);
  const nativeProfileId = input?.profileId;
  if (nativeProfileId) {
    demand(!template || known?.insId === nativeProfileId, otherTemplate);
    return { task, nativeProfileId, ...(known && { apkTemplate: known }) };
  }
  const entry = entryProfileId ?? origin?.profileId;
  // Who ordered it on the page for films of every kind finds it there again.
  if (entry === undefined && !template && !input?.profileId) return { task };
  if (!isVideoEntry(entry) || !matchesVideoEntryHistory(task, entry, template?.id, origin))
    return undefined;
  const link = { task, profileId: entry, ...(origin && { legacyOrigin: origin }) };
  if (!template) return link;
  demand(known?.insId === entry, otherTemplate);
  return { ...link, template: await orlimTemplateSeed(known) };
}
