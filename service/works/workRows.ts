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

const model = v.fallback(v.optional(v.string()), undefined);
const readModels = v.fallback(
  v.object({ record: v.object({ model, input: v.optional(v.object({ model })) }) }),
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
  const { teamId, requestId, createdAt, toldAt, id, text } = task;
  const { record } = v.parse(readModels, quote);
  const isPicture = mediaKind === "image";
  const isOver = status === "completed" || status === "failed";
  const isFiled = archive?.status === "ready" || archive?.status === "removed";
  const fileId = isFiled ? task.fileId : null;
  // Only its maker can ask for its task, which leads the phone back to the very form.
  const hasTask = isOwn && id !== null;
  const origin = isPicture
    ? { originalImage: hasTask, ...(hasTask && { imageRequestId: requestId }) }
    : { originalVideo: hasTask, ...(hasTask && { requestId }) };
  const usualPage = typeof page === "number" ? page : undefined;
  const story = quote && family.storyOf?.(quote);
  const toolId = story?.insId ?? toolIdOf(task) ?? usualPage;
  return {
    id: isFollowed ? (id ?? requestId) : `${prefix}:${requestId}`,
    teamId,
    ...(isFollowed && origin),
    model: models[0] ?? record.input?.model ?? record.model ?? source,
    status:
      archive?.status === "removed" ? "removed" : status === "preparing" ? "processing" : status,
    createdAt,
    ...(isOver && toldAt > 0 && { updatedAt: toldAt }),
    name,
    source,
    ...(!(isFollowed && hasTask) && toolId && { toolId }),
    ...(mediaKind && { mediaKind }),
    ...(fileId && { fileId }),
    ...(status === "failed" && { message: `生成失败：${task.message.replace(/^生成失败：/, "")}` }),
    ...(!fileId && { [isPicture ? "imageUrl" : "videoUrl"]: url }),
    ...(mediaKind === "text" && { text: family.legible?.(text) ?? text }),
  };
}
