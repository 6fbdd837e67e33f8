/*
 * Checks what is known of the playable copy of a film: the wish that the phone stores, and the
 * service's answer on how the copy stands. An answer must name the very task and analysis that it
 * is read for. It is then cut down to what the page needs, with a file only once the copy is
 * ready. Both readers throw on a mismatch.
 */
import * as v from "valibot";
import { absent, demand, reader, wholeNumber } from "@/core/records";
import { readCloudFile } from "@/library/cloudRecords";
import { requestId } from "@/projects/projectFields";
import { readAnalysisPreviewReceipt } from "./analysisRecords";
import type { AnalysisTaskScope } from "./analysisTask";
import { nothingSecret, requestFields } from "./taskRequest";

type Scope = Pick<AnalysisTaskScope, "teamId" | "taskId" | "identity">;

/** What the phone has asked for, as it stores it. */
export const readPreviewIntent = (
  value: unknown,
  { teamId, taskId }: Pick<Scope, "teamId" | "taskId">,
) =>
  reader(
    v.strictObject({
      ...requestFields({ teamId, taskId }),
      /** "resume" goes on with what was begun, "rebuild" begins anew once its copy was removed. */
      kind: v.picklist(["start", "resume", "rebuild"]),
      storageConsent: v.literal(true),
    }),
    "原视频预览准备记录无效",
  )(value);
export type AnalysisPreviewIntent = ReturnType<typeof readPreviewIntent>;

const strange = "原视频预览不属于此解析任务";

/** How far the copy of an analysed film is that phones can play. */
export function readSourcePreview(value: unknown, { teamId, taskId, identity }: Scope) {
  // This object is not strict: keys that are not listed are dropped without an error. A key that
  // must not come at all therefore has to be named, as `uploadToken` is.
  const reply = reader(
    v.object({
      teamId: v.literal(teamId),
      taskId: v.literal(taskId),
      projectId: v.literal(identity.projectId),
      sessionId: v.literal(identity.sessionId),
      analysisJobId: v.literal(identity.analysisJobId),
      analysisVersion: v.literal(identity.analysisVersion),
      status: v.picklist(["not_started", "preparing", "uploading", "ready", "retry", "removed"]),
      durationMs: wholeNumber(1, 900_000),
      requestId: v.optional(v.unknown()),
      computerOnline: v.optional(v.unknown()),
      file: v.optional(v.unknown()),
      ...nothingSecret,
      uploadToken: absent,
    }),
    strange,
  )(value);
  const { status, durationMs } = reply;
  // A number of the wrong form counts as none, and then only "not_started" gets past the next
  // line.
  const id = v.is(requestId, reply.requestId) ? reply.requestId : undefined;
  demand(id || status === "not_started", strange);
  // Takes the raw value, because `reply` has lost the keys not listed above, such as `reason`.
  const message = id && readAnalysisPreviewReceipt(value, id).message;
  // Only an explicit `false` means offline.
  return {
    status,
    durationMs,
    computerOnline: reply.computerOnline !== false,
    ...(id && { requestId: id }),
    ...(status === "ready" && { file: readFilm(reply.file, teamId) }),
    ...(message && { message }),
  };
}
export type SourcePreview = ReturnType<typeof readSourcePreview>;

function readFilm(value: unknown, teamId: number) {
  const file = readCloudFile(value, teamId);
  const { kind, status, mime, size } = file;
  // One unfit file refuses the whole answer, so "ready" never comes without a film.
  const isPlayable = kind === "file" && status === "ready" && mime === "video/mp4" && size > 0;
  demand(isPlayable, "原视频预览文件尚未核验");
  return file;
}
