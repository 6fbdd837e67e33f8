/*
 * Checks the record kept of a film whose sound is being taken, and what the service replies about
 * it. The stored record is read first, and the receipt it gives is the measure for each reply:
 * ids, film and, once known, hash have to equal its own. A reply is read in several passes over
 * the same value, because the status found in the first decides which fields the later ones
 * demand.
 */
import * as v from "valibot";
import {
  demand,
  type RecordOf,
  readBy,
  reader,
  sha256,
  text,
  uuid,
  wholeNumber,
} from "@/core/records";
import { type CloudFile, readCloudFile } from "@/library/cloudRecords";
import { readyFile } from "@/paid/archives";
import type { SoundPlace } from "../soundPlace";

const mebibyte = 1024 * 1024;

/**
 * Beyond what `readCloudFile` asks, the file has to be a ready video of at most 300 MiB; otherwise
 * the whole receipt is refused.
 */
function readFilm(value: unknown, teamId: number): CloudFile {
  const file = readCloudFile(value, teamId);
  const { kind, status, mime, size } = file;
  const isReady = kind === "file" && status === "ready" && mime.startsWith("video/");
  demand(isReady && size <= 300 * mebibyte, "原取音频视频尚未就绪");
  return file;
}

/** The local record of a film whose sound is being taken. It is there before the service is asked. */
export const readVideoAudioReceipt = (stored: unknown, { teamId, profileId }: SoundPlace) =>
  reader(
    v.object({
      teamId: v.literal(teamId),
      profileId: v.literal(profileId),
      requestId: uuid,
      file: readBy((file) => readFilm(file, teamId)),
      /** Of the film, as the service first told it. */
      sourceSha256: v.optional(sha256),
    }),
    "原视频取音频回执范围不同",
  )(stored);

export type VideoAudioReceipt = RecordOf<typeof readVideoAudioReceipt>;

const status = v.picklist([
  "processing",
  "save_pending",
  "ready",
  "failed",
  "blocked",
  "cancelled",
  "removed",
]);
export type VideoAudioStatus = v.InferOutput<typeof status>;

const readSound = reader(
  v.object({
    /** In seconds. */
    duration: v.pipe(v.number(), v.minValue(0.01), v.maxValue(180.25)),
    bytes: wholeNumber(44, 20 * mebibyte),
    sha256,
  }),
  "原完整音轨缺少归档指纹",
);

function readSource(task: unknown, { file, sourceSha256 }: VideoAudioReceipt) {
  // The reply has to repeat the film's id, size and type. Any well-formed hash passes until the
  // receipt holds one; from then on only that same hash does.
  const source = v.object({
    fileId: v.literal(file.id),
    kind: v.literal("video"),
    bytes: v.literal(file.size),
    mime: v.literal(file.mime),
    durationMs: wholeNumber(1000, 180_000),
    sha256: sourceSha256 ? v.pipe(sha256, v.literal(sourceSha256)) : sha256,
  });
  return reader(v.object({ source }), "原视频内容或指纹不同")(task).source;
}

/** What the service says of it. */
export function readVideoAudioTask(reply: unknown, receipt: VideoAudioReceipt) {
  const { teamId, profileId, requestId } = receipt;
  const task = reader(
    v.object({
      teamId: v.literal(teamId),
      profileId: v.literal(profileId),
      requestId: v.literal(requestId),
      status,
      points: v.literal(0),
      bucket: v.literal("basic"),
      message: text(500),
    }),
    "原取音频结果身份不同",
  )(reply);
  // Only a cancelled task may come without its source.
  const source = task.status === "cancelled" ? undefined : readSource(reply, receipt);
  // A removed or still unsaved sound must be described too, though its file is null.
  const hasSound = ["ready", "removed", "save_pending"].includes(task.status);
  const sound = hasSound ? readSound(reply) : undefined;
  if (task.status !== "ready") {
    reader(v.object({ file: v.null() }), "原音频尚不可使用")(reply);
    return { ...task, source, sound };
  }
  const archived = v.object({ file: readyFile(teamId, ["audio/wav"], 20 * mebibyte) });
  const { file } = reader(archived, "原提取音频尚未完整归档")(reply);
  // `sound` is set here, because "ready" is among the statuses that demand it.
  demand(file.size === sound?.bytes, "原提取音频尚未完整归档");
  return { ...task, source, sound, file };
}

export type VideoAudioTask = RecordOf<typeof readVideoAudioTask>;
