/*
 * Checks the service's answer about a picture request against the work it should belong to, then
 * turns it into an origin, a readable record or a form to edit again. Both readers pass through
 * readSame first, so an answer for another work is refused before its details are used. The record
 * then goes to the reader of the tool that made the picture, and a failed drawing from it can be
 * handed to restoreDrawingInput.
 */
import * as v from "valibot";
import { mediaFailureReason } from "@/core/net/mediaFailures";
import { demand, type RecordOf, reader } from "@/core/records";
import type { CloudFile } from "@/library/cloudRecords";
import type { DrawingRestore } from "@/pictures/drawing/drawingFlow";
import { readImageForm } from "@/pictures/drawing/drawingForm";
import { type ImageTask, readImageTask } from "@/pictures/drawing/drawingTask";
import { drawingTool } from "@/pictures/drawing/drawingTool";
import { readPosterTask } from "@/pictures/poster/posterTask";
import { posterTool } from "@/pictures/poster/posterTool";
import { isUuid, type WorkRecord } from "../workRecords";

/** Whether a work leads back to the request that made it as a picture. */
export function isPictureWork(work: WorkRecord): boolean {
  // An imageRequestId may be missing, but one that is present has to be a UUID, as the work's own
  // id must be.
  const { mediaKind, originalImage, source, id, status, imageRequestId } = work;
  const isCloud = mediaKind === "image" && originalImage === true && source === "cloud-generation";
  const isNamed = isUuid(id) && (imageRequestId === undefined || isUuid(imageRequestId));
  return isCloud && isNamed && status !== "removed";
}

/** Whether there is anything more to read of how the picture was made. */
export const canReadImageWork = (work: WorkRecord): boolean =>
  isPictureWork(work) && (work.status === "failed" || work.status === "completed");

const changed = "作品与原图片回执不一致，请刷新作品";

/**
 * Only the fields that the checks here need are described. The tools' own readers get the raw
 * value again, not this reduced one.
 */
const readRequest = reader(
  v.object({
    id: v.string(),
    teamId: v.number(),
    requestId: v.custom<string>(isUuid),
    profileId: v.optional(v.number()),
    template: v.optional(v.object({ id: v.number() })),
    status: v.string(),
    imageUrl: v.unknown(),
    input: v.optional(
      v.object({ model: v.optional(v.string()), profileId: v.optional(v.unknown()) }),
    ),
    archive: v.optional(v.unknown()),
  }),
  changed,
);

/**
 * A work without an imageRequestId is matched by its id, team and model alone. The model is
 * compared even when it is missing: a work without one matches only a request without one.
 */
function readSame(value: unknown, work: WorkRecord) {
  const request = readRequest(value);
  const { id, teamId, imageRequestId, model } = work;
  const isSame =
    isPictureWork(work) &&
    request.id === id &&
    request.teamId === teamId &&
    (!imageRequestId || request.requestId === imageRequestId) &&
    request.input?.model === model;
  demand(isSame, changed);
  return request;
}

/** The tool that a picture was ordered with, and the template. */
export function readPictureOrigin(value: unknown, work: WorkRecord) {
  const { requestId, teamId, profileId, template } = readSame(value, work);
  // A request without a profileId belongs to the drawing tool, so that tool's number is filled in.
  // The templateId key is left out altogether when there is no template.
  return {
    teamId,
    requestId,
    profileId: profileId ?? drawingTool.profileId,
    ...(template && { templateId: template.id }),
  };
}

/**
 * The caller skips this test when fileId is undefined, so the 0 does not stand for a real file
 * there.
 */
const savedAs = ({ fileId, teamId }: WorkRecord) =>
  v.object({
    status: v.literal("ready"),
    file: v.object({ id: v.literal(fileId ?? 0), workspaceId: v.literal(teamId) }),
  });

/** How the picture behind a work was made, as far as the app knows its tool. */
export function readImageWorkRecord(value: unknown, work: WorkRecord) {
  const { requestId, profileId, input, status, archive } = readSame(value, work);
  const isSaved = work.fileId === undefined || v.is(savedAs(work), archive);
  // The status has to agree as well: a work still listed as failed is refused once its request
  // says completed, and the user is asked to refresh. A work with a file also needs a ready
  // archive with the same file and team.
  demand(canReadImageWork(work) && status === work.status && isSaved, changed);
  const reason = mediaFailureReason(value) ?? work.message ?? "";
  // A profileId in either place rules out a plain drawing. One that is not the poster tool's gives
  // neither drawing nor poster, yet the reason and the origin are still returned.
  const isDrawing = profileId === undefined && input?.profileId === undefined;
  return {
    requestId,
    reason,
    origin: readPictureOrigin(value, work),
    ...(isDrawing && { drawing: readImageTask(value, work.teamId, requestId) }),
    ...(profileId === posterTool.profileId && {
      poster: readPosterTask(value, work.teamId, requestId),
    }),
  };
}

export type ImageWorkRequest = RecordOf<typeof readImageWorkRecord>;

/** Rebuilds the form of a failed drawing. */
export async function restoreDrawingInput(
  accountId: string,
  drawing: ImageTask,
  readFile: (fileId: number) => Promise<CloudFile>,
): Promise<DrawingRestore> {
  const { input, teamId, requestId, template, status } = drawing;
  // The mere presence of a profileId key is enough to refuse, whatever its value.
  demand(status === "failed" && input && !("profileId" in drawing), "原绘图记录尚不能恢复");
  const { model, prompt, style, proportion, references, referenceMode = 2 } = input;
  // The form takes one reference, so only the first is looked up. Without any, both sides of the
  // next check are undefined and it passes; if file 7 was asked for and file 8 comes back, it
  // stops.
  const [used] = references ?? [];
  const reference = used && (await readFile(used.fileId));
  demand(reference?.id === used?.fileId, "原参考图片编号不一致");
  const form = {
    modelId: model,
    prompt,
    styleId: style.id,
    proportionId: proportion.id,
    referenceMode,
    reference,
    template,
  };
  // The hash is the one kept in the task's input, not one taken from the file just read.
  return {
    accountId,
    teamId,
    requestId,
    form: readImageForm(form, teamId),
    ...(used && { referenceSha256: used.sha256 }),
  };
}
