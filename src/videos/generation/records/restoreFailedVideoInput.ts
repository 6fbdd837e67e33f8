/*
 * Rebuilds the form of a failed film from its stored record, so that it can be sent again. The
 * reply is read and compared with the film that the caller holds, then the recorded input becomes
 * a form, and its pictures are fetched and put in their places. The finished form is checked
 * against the rules of the tool and against the recorded input before it is returned.
 */
import * as v from "valibot";
import { demand, reader, sameJson } from "@/core/records";
import type { VideoEntry } from "@/films/videoEntry";
import type { OrlimPreset } from "@/films/videoInput";
import { readVideoTask, type VideoTask } from "@/films/videoTask";
import type { CloudFile } from "@/library/cloudRecords";
import { readScriptImage, type ScriptImage } from "../../scripts/scriptTask";
import { frameIsFile, type VideoForm } from "../../videoForm";
import { assertVideoInputMatchesForm } from "../../videoWish";
import { emptySlots, modeOf, profileOf } from "../rules/orlimVideoRules";
import { validateOrlimVideoForm } from "../rules/validateOrlimVideoForm";

const otherTask = "原失败任务的入口、编号或输入已变化，请重新核对";
const incomplete = "原视频缺少完整的参考图回执";

/**
 * Needs at least one picture and at most as many as the tool takes. The rows stay unknown here;
 * readScriptImage checks each one afterwards.
 */
const references = (most: number) =>
  reader(
    v.object({
      input: v.object({
        references: v.pipe(v.array(v.unknown()), v.minLength(1), v.maxLength(most)),
      }),
    }),
    incomplete,
  );

type FileReader = (fileId: number) => Promise<CloudFile>;

/** The form of a failed film, with its pictures as they still are in the team's library. */
export async function restoreFailedVideoInput(
  failed: VideoTask,
  entry: VideoEntry,
  reply: unknown,
  readFile: FileReader,
): Promise<VideoForm> {
  const record = readVideoTask(reply, failed.teamId, failed.requestId);
  const { input, template, entryProfileId } = record;
  // Both copies must be failed, carry no lumoEntry and agree on all five fields. A record without
  // entryProfileId passes for whichever entry the caller gave.
  const isSame =
    !failed.lumoEntry &&
    !record.lumoEntry &&
    failed.status === "failed" &&
    record.status === "failed" &&
    (["id", "entryProfileId", "frameSlots", "template", "input"] as const).every((field) =>
      sameJson(failed[field], record[field]),
    ) &&
    (!entryProfileId || entryProfileId === entry);
  demand(input && isSame, otherTask);
  const mode = modeOf(profileOf(entry));
  const form: VideoForm = {
    modelId: input.model,
    prompt: input.prompt,
    duration: input.duration,
    resolution: input.resolution,
    ratio: input.aspect_ratio,
    mode,
    references: [],
    ...(template && { template }),
    ...emptySlots(entry),
  };
  // A text film must skip the pictures: the reader of references refuses an empty list.
  const whole = mode === "text" ? form : await withPictures(form, entry, record, reply, readFile);
  validateOrlimVideoForm(entry, whole);
  assertVideoInputMatchesForm(input, whole);
  return whole;
}

async function withPictures(
  form: VideoForm,
  entry: VideoEntry,
  { teamId, frameSlots }: VideoTask,
  reply: unknown,
  readFile: FileReader,
): Promise<VideoForm> {
  const { photos, sourceAspect, isCommerce } = profileOf(entry);
  const images = references(photos)(reply).input.references.map(readScriptImage);
  const sources: (CloudFile | OrlimPreset)[] = [];
  // Files are read one after another, so sources[i] belongs to images[i] and to frameSlots[i].
  for (const image of images) sources.push(await sourceOf(image, teamId, readFile));
  const [image] = images;
  const [first] = sources;
  demand(image && first, incomplete);
  const { fileId, width, height } = image;
  const measured = sourceAspect &&
    frameIsFile(first) && { sourceDimensions: { fileId, width, height } };
  if (form.frames) {
    const frames = [...form.frames];
    // With frameSlots [0, 3], two pictures go to places 0 and 3 and the others stay as emptySlots
    // left them. Without frameSlots, picture i goes to place i.
    for (const [at, source] of sources.entries()) frames[frameSlots?.[at] ?? at] = source;
    return { ...form, ...measured, frames };
  }
  return {
    ...form,
    ...measured,
    ...(frameIsFile(first) ? { references: [first] } : { preset: first }),
    ...(isCommerce && { scriptImage: image }),
  };
}

async function sourceOf(image: ScriptImage, teamId: number, readFile: FileReader) {
  if (image.source) return image.source;
  const file = await readFile(image.fileId);
  demand(file.kind === "file", "原参考图已无法读取");
  // The same id is not enough: a file whose size or type differs from the record would make
  // another film.
  const isUnchanged =
    file.workspaceId === teamId &&
    file.id === image.fileId &&
    file.status === "ready" &&
    file.size === image.bytes &&
    file.mime === image.mime;
  demand(isUnchanged, "原商品图或参考图已变化，请核对团队素材");
  return file;
}
