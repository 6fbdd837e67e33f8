import * as v from "valibot";
import { demand, type RecordOf, reader, sameJson, wholeNumber } from "@/core/records";
import { type CloudFile, readCloudFile } from "@/library/cloudRecords";
import { savedFields } from "@/paid/saved/savedStates";
import { canFollow } from "@/paid/taskStates";
import { binding } from "./photoAvatarBinding";
import type { PhotoAvatarReceipt } from "./photoAvatarQuote";
import { profileId } from "./photoAvatarTool";

const partsOf = v.object({ source: v.optional(v.unknown()), file: v.optional(v.unknown()) });

/** Of a request that was closed before it arrived. */
const nothingBought = {
  source: undefined,
  model: undefined,
  totals: [],
  segmentsTotal: 0,
  segmentsReady: 0,
  billingReview: false,
  duration: undefined,
};

/** What has become of a request. */
export function readPhotoAvatarTask(reply: unknown, teamId: number, requestId?: string) {
  const identity = v.object(savedFields(profileId, teamId, requestId));
  const task = reader(identity, "照片数字人结果不属于原账号、团队或请求")(reply);
  const { source, file } = v.parse(partsOf, reply);
  demand(source || task.status === "cancelled", "原照片数字人缺少完整输入回执");
  const bought = source ? readBought(reply) : nothingBought;
  const film = file ? readFilm(file, teamId) : undefined;
  const isReady = task.status === "ready";
  demand(!film || isReady, unsaved);
  const isWhole = film && bought.segmentsReady === bought.segmentsTotal;
  demand(!isReady || isWhole, "原数字人成片仍有缺失分段");
  return { ...task, ...bought, ...(film && { file: film }) };
}

export type PhotoAvatarTask = RecordOf<typeof readPhotoAvatarTask>;

const unsaved = "原数字人成片尚未保存";

function readBought(reply: unknown) {
  const bought = binding(reply);
  const progress = v.object({
    segmentsReady: wholeNumber(0, bought.segmentsTotal),
    billingReview: v.boolean(),
    duration: v.literal(bought.source.voice.duration),
  });
  return { ...bought, ...reader(progress, "原照片数字人完整时长或分段无效")(reply) };
}

function readFilm(value: unknown, teamId: number): CloudFile {
  const file = readCloudFile(value, teamId);
  const isFilm = file.kind === "file" && file.status === "ready" && file.mime === "video/mp4";
  demand(isFilm, unsaved);
  return file;
}

/** Refuses a reading that isn't of what was agreed to, or that steps back. */
export function acceptPhotoAvatarTask(
  known: PhotoAvatarTask | undefined,
  fresh: PhotoAvatarTask,
  receipt: PhotoAvatarReceipt,
): PhotoAvatarTask {
  const { source, model, totals, segmentsTotal } = fresh;
  const isAgreed = sameJson({ source, model, totals, segmentsTotal }, receipt.binding);
  demand(!source || isAgreed, "原照片数字人角色、完整声音或算力发生变化");
  demand(!known || canFollow(known, fresh), "原数字人回执或已完成结果发生变化");
  return fresh;
}
