import * as v from "valibot";
import { workSources } from "@/works/workSources";
import type { Family } from "../orders/family";
import type { TaskReading } from "../orders/taskReadings";
import type { Task } from "../orders/taskStore";

const readTool = v.object({
  profileId: v.optional(v.number()),
  /** Of films. */
  entryProfileId: v.optional(v.number()),
  /** Of what the voices of a team say. */
  nativeProfile: v.optional(v.number()),
});

export function toolIdOf({ tool }: Pick<Task, "tool">): number | undefined {
  const { profileId, entryProfileId, nativeProfile } = v.parse(readTool, JSON.parse(tool));
  return profileId ?? entryProfileId ?? nativeProfile;
}

const sourceOf = (task: Task) =>
  workSources.find(
    ({ path, tool }) => path === task.path && (tool === undefined || tool === toolIdOf(task)),
  );

const someText = v.fallback(v.optional(v.string()), undefined);
const someId = v.fallback(v.optional(v.number()), undefined);
/** What orders say alike, if they say it. */
const readOrder = v.fallback(
  v.object({
    record: v.object({
      model: someText,
      input: v.optional(v.object({ model: someText })),
      templateId: someId,
      template: v.optional(v.object({ id: someId })),
    }),
  }),
  { record: {} },
);

/** A task of any tool, as the lists of a team's works tell it; nothing if it makes no works. */
export function workRow(
  { task, status, archive, url, quote }: TaskReading,
  family: Family,
  { name, isOwn }: { name: string; isOwn: boolean },
) {
  const maker = sourceOf(task);
  if (!maker) return [];
  const { source, mediaKind, prefix = source, isFollowed, models = [], page } = maker;
  const { teamId, requestId, createdAt, toldAt, id } = task;
  const { record } = v.parse(readOrder, quote);
  const ordered = record.input?.model ?? record.model ?? source;
  const isPicture = mediaKind === "image";
  const isOver = status === "completed" || status === "failed";
  const isFiled = archive?.status === "ready" || archive?.status === "removed";
  const fileId = isFiled ? task.fileId : null;
  // Only its maker is told what was ordered, which leads the phone back to the very form.
  const hasTask = isOwn && id !== null;
  const origin = isPicture
    ? { originalImage: hasTask, ...(hasTask && { imageRequestId: requestId }) }
    : { originalVideo: hasTask, ...(hasTask && { requestId }) };
  const usualPage = typeof page === "number" ? page : undefined;
  const story = quote && family.storyOf?.(quote);
  const toolId = story?.insId ?? toolIdOf(task) ?? usualPage;
  const templateId = record.templateId ?? record.template?.id;
  return {
    id: isFollowed ? (id ?? requestId) : `${prefix}:${requestId}`,
    teamId,
    ...(isFollowed && origin),
    model: models.includes(ordered) ? ordered : (models[0] ?? ordered),
    status:
      archive?.status === "removed" ? "removed" : status === "preparing" ? "processing" : status,
    createdAt,
    ...(isOver && toldAt > 0 && { updatedAt: toldAt }),
    name,
    source,
    ...(!(isFollowed && hasTask) && toolId && { toolId, ...(templateId && { templateId }) }),
    ...(mediaKind && { mediaKind }),
    ...(fileId && { fileId }),
    ...(status === "failed" && { message: `生成失败：${task.message.replace(/^生成失败：/, "")}` }),
    ...(!fileId && { [isPicture ? "imageUrl" : "videoUrl"]: url }),
  };
}
