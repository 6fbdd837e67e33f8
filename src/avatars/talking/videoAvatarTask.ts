/*
 * Reads a reply about a paid request and decides whether it may take the place of what was known
 * before. Reading goes from identity to the input that was bought and then to the finished film,
 * whose length is measured against that input. Accepting comes afterwards and needs the receipt,
 * because only that holds what the user agreed to.
 */
import * as v from "valibot";
import { demand, type RecordOf, reader, sameJson } from "@/core/records";
import { type CloudFile, readCloudFile } from "@/library/cloudRecords";
import { savedFields } from "@/paid/saved/savedStates";
import { canFollow } from "@/paid/taskStates";
import { binding, type VideoAvatarSource } from "./videoAvatarBinding";
import type { VideoAvatarReceipt } from "./videoAvatarQuote";
import { profileId } from "./videoAvatarTool";

/**
 * Leaves the three parts unknown, so that each can be checked later with a message of its own.
 */
const partsOf = v.object({
  source: v.optional(v.unknown()),
  file: v.optional(v.unknown()),
  duration: v.optional(v.unknown()),
});

/** What has become of a request. */
export function readVideoAvatarTask(reply: unknown, teamId: number, requestId?: string) {
  const identity = v.object({
    ...savedFields(profileId, teamId, requestId),
    billingReview: v.boolean(),
  });
  const task = reader(identity, "原口播结果不属于当前账号、团队或请求")(reply);
  const { source, file, duration } = v.parse(partsOf, reply);
  // Only a request that was closed before it arrived has none.
  demand(source || task.status === "cancelled", "原口播结果缺少完整输入");
  const bought = source ? readBought(reply) : undefined;
  // The source is handed on only for a ready task. Without it readResult refuses, so a file on an
  // unfinished task is an error and isn't passed over.
  const isReady = task.status === "ready";
  const result = file
    ? readResult(file, duration, teamId, isReady ? bought?.source : undefined)
    : undefined;
  demand(result || !isReady, "原口播视频未归档");
  return { ...task, ...bought, ...result };
}

export type VideoAvatarTask = RecordOf<typeof readVideoAvatarTask>;

/**
 * The two lengths are sent beside the source and must equal those inside it exactly: with a voice
 * of 10 seconds, a fullAudioSeconds of 9 is refused.
 */
function readBought(reply: unknown) {
  const bought = binding(reply);
  const { voice, maxOutputSeconds } = bought.source;
  const lengths = v.object({
    fullAudioSeconds: v.literal(voice.duration),
    maxOutputSeconds: v.literal(maxOutputSeconds),
  });
  return { ...bought, ...reader(lengths, "原口播完整声音或视频时长变化")(reply) };
}

/** The finished film, which has the whole voice. */
function readResult(
  value: unknown,
  duration: unknown,
  teamId: number,
  source?: VideoAvatarSource,
): { file: CloudFile; duration: number } {
  const file = readCloudFile(value, teamId);
  const isFilm = file.kind === "file" && file.status === "ready" && file.mime === "video/mp4";
  // For a voice of 10 seconds and a maxOutputSeconds of 10, any length from 9.99 to 10.5 passes.
  // The typeof check also lets the duration be returned as a number.
  const isLongEnough =
    source !== undefined &&
    typeof duration === "number" &&
    duration >= source.voice.duration - 0.01 &&
    duration <= source.maxOutputSeconds + 0.5;
  demand(isFilm && isLongEnough, "原口播视频尚未完整保存");
  return { file, duration };
}

/** Refuses a reading that isn't of what was agreed to, or that steps back. */
export function acceptVideoAvatarTask(
  known: VideoAvatarTask | undefined,
  fresh: VideoAvatarTask,
  receipt: VideoAvatarReceipt,
): VideoAvatarTask {
  const { source, model, mode, points, bucket } = fresh;
  // The fields are picked by name, since the task also carries its status, lengths and file, which
  // the receipt's binding doesn't have. Their order matters to sameJson.
  const isAgreed = sameJson({ source, model, mode, points, bucket }, receipt.binding);
  // A task without a source can only be a cancelled one, as the reader has seen to that, and it
  // has nothing to compare.
  demand(!source || isAgreed, "原口播视频、完整声音或算力发生变化");
  demand(!known || canFollow(known, fresh), "原口播已完成结果发生变化");
  return fresh;
}
