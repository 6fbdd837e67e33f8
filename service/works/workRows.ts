import * as v from "valibot";
import { novelTabRows } from "@/novels/catalog/novelTabRows";
import { drawingTool } from "@/pictures/drawing/drawingTool";
import { savedSources } from "@/works/workSources";
import { type Family, toolNamed } from "../orders/family";
import { fileTypes } from "../orders/fileTypes";
import type { TaskReading } from "../orders/taskReadings";
import type { Task } from "../orders/taskStore";

/** Phones can ask these tasks how they stand, so they are listed from the start. */
export const followedPaths = ["mobile/image", "mobile/video"];

const text = v.fallback(v.optional(v.string()), undefined);
const partOf = <Entries extends v.ObjectEntries>(entries: Entries) =>
  v.fallback(v.optional(v.object(entries)), undefined);
/** What the tools' orders have in common, where they have it. */
const readOrder = v.object({
  request: v.object({
    prompt: text,
    topic: text,
    /** What is spoken. */
    text,
    textSource: partOf({ text }),
  }),
  record: v.object({
    model: text,
    input: partOf({ model: text }),
    template: partOf({ title: text }),
    /** Of music, which has a name of its own. */
    plan: partOf({ title: text }),
  }),
});

/** The voices of a team speak for photos too. */
const photoSpeech = JSON.stringify({ nativeProfile: 346 });

/** Where the works of other tools come from, as phones know it. */
const sourceOf = ({ path, type, tool }: Task): string | undefined => {
  if (path === "mobile/novel-workflows/compose") return "novel-composition";
  const [, own = ""] = path.split("/");
  const isForPhoto = tool === photoSpeech;
  const place =
    own === "speech" ? (isForPhoto ? "photo-avatar-team-speech" : "clone-dubbing") : own;
  const source = Object.keys(savedSources).find(
    (name) => (savedSources[name]?.prefix ?? name) === place,
  );
  return source ?? (type && fileTypes[type].startsWith("audio/") ? "music" : undefined);
};

const readTool = v.object({
  profileId: v.optional(v.number()),
  /** Of films. */
  entryProfileId: v.optional(v.number()),
  /** Of what the voices of a team say. */
  nativeProfile: v.optional(v.number()),
});

/** The tool that makes another one. Stories have one for each of their tabs, and phones one for all of them. */
function toolIdOf({ path, tool }: Task): number | undefined {
  const { profileId, entryProfileId, nativeProfile } = v.parse(readTool, JSON.parse(tool));
  if (path === "mobile/image") return profileId ?? drawingTool.profileId;
  if (!path.startsWith("mobile/novel-")) return profileId ?? entryProfileId ?? nativeProfile;
  const [root = "339"] =
    Object.entries(novelTabRows).find(([, tabs]) =>
      tabs.some(({ insId }) => insId === profileId),
    ) ?? [];
  return Number(root);
}

function mediaKindOf({ path, type, text }: Task) {
  if (path === "mobile/image") return "image";
  if (type === null) return text === "" ? undefined : "text";
  const [kind] = fileTypes[type].split("/");
  return kind === "video" ? undefined : kind;
}

/** A name that tells one work from the next: of its template, else what the user wrote. */
function nameOf({ tool }: Task, { tools, noun }: Family, given?: string) {
  // A corrected outline begins with its title. Some wishes are written for the service.
  const [, written = given] = given?.match(/^标题：(.+)/) ?? [];
  const own = written?.startsWith("{") ? "" : written?.replace(/\s+/g, " ").trim();
  const name = own || toolNamed(tools, tool)?.title || noun;
  const letters = [...name];
  return letters.length > 60 ? `${letters.slice(0, 59).join("")}…` : name;
}

/** The id under which lists name a task. */
function workIdOf(task: Task): string {
  const source = followedPaths.includes(task.path) ? undefined : sourceOf(task);
  if (source) return `${savedSources[source]?.prefix ?? source}:${task.requestId}`;
  return task.id ?? task.requestId;
}

/** A task of any tool, as the lists of a team's works tell it. */
export function workRow(
  { task, status, archive, url, quote }: TaskReading,
  family: Family,
  accountId: string,
) {
  const { teamId, requestId, createdAt, toldAt, id, text } = task;
  const order = v.safeParse(readOrder, quote);
  const { request, record } = order.success ? order.output : { request: {}, record: {} };
  const isFollowed = followedPaths.includes(task.path);
  const source = isFollowed ? "cloud-generation" : sourceOf(task);
  const [usual] = (source && savedSources[source]?.models) || [];
  const mediaKind = mediaKindOf(task);
  const isPicture = mediaKind === "image";
  const isOver = status === "completed" || status === "failed";
  const isFiled = archive?.status === "ready" || archive?.status === "removed";
  const fileId = isFiled ? task.fileId : null;
  // Colleagues see a work, but not what its maker wrote for it, and can't ask for its task.
  const isOwn = task.accountId === accountId;
  const written =
    record.plan?.title ??
    request.prompt ??
    request.topic ??
    request.text ??
    request.textSource?.text;
  const wish = record.template?.title ?? (isOwn ? written : undefined);
  const name = nameOf(task, family, wish);
  const hasTask = isOwn && id !== null;
  // Its task leads phones back to the very form.
  const toolId = isFollowed && hasTask ? undefined : toolIdOf(task);
  const origin = isPicture
    ? { originalImage: hasTask, ...(hasTask && { imageRequestId: requestId }) }
    : { originalVideo: hasTask, ...(hasTask && { requestId }) };
  return {
    id: workIdOf(task),
    teamId,
    ...(isFollowed && origin),
    model: usual ?? record.input?.model ?? record.model ?? name,
    status:
      archive?.status === "removed" ? "removed" : status === "preparing" ? "processing" : status,
    createdAt,
    ...(isOver && toldAt > 0 && { updatedAt: toldAt }),
    name,
    ...(source && { source }),
    ...(toolId && { toolId }),
    ...(mediaKind && { mediaKind }),
    ...(fileId && { fileId }),
    ...(status === "failed" && { message: `生成失败：${task.message.replace(/^生成失败：/, "")}` }),
    ...(!fileId && { [isPicture ? "imageUrl" : "videoUrl"]: url }),
    ...(mediaKind === "text" && { text: family.legible?.(text) ?? text }),
  };
}
