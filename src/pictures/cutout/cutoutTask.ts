import * as v from "valibot";
import { demand, type RecordOf, reader, sameJson, wholeNumber } from "@/core/records";
import { type CloudFile, readCloudFile } from "@/library/cloudRecords";
import { savedFields } from "@/paid/saved/savedStates";
import { canFollow } from "@/paid/taskStates";
import { type CutoutReceipt, cutoutBinding } from "./cutoutOrders";
import { cutoutTool } from "./cutoutTool";

const partsOf = v.object({
  source: v.optional(v.unknown()),
  file: v.optional(v.unknown()),
});

/** What has become of a request. */
export function readCutoutTask(reply: unknown, teamId: number, requestId?: string) {
  const { status, ...fields } = savedFields(cutoutTool.profileId, teamId, requestId);
  const identity = v.object({
    ...fields,
    // It is made by the service itself, which always knows how it stands.
    status: v.pipe(status, v.notValue("unconfirmed")),
    points: v.literal(0),
    bucket: v.literal("basic"),
    billing: v.literal("own-local-tool"),
  });
  const { points, bucket, billing, ...task } = reader(
    identity,
    "原抠图结果不属于当前账号、团队或请求",
  )(reply);
  const { source, file } = v.parse(partsOf, reply);
  // Only a request that was closed before it arrived has none.
  demand(source || task.status === "cancelled", "原抠图来源回执缺失");
  const binding = source ? cutoutBinding(reply) : undefined;
  const isReady = task.status === "ready";
  const result = file
    ? readResult(reply, file, teamId, isReady ? binding?.source : undefined)
    : undefined;
  demand(result || !isReady, "原透明图片未归档");
  return { ...task, ...binding, ...result };
}

export type CutoutTask = RecordOf<typeof readCutoutTask>;

/** The finished picture: as large as the photo, and clear in part. */
function readResult(
  reply: unknown,
  value: unknown,
  teamId: number,
  photo?: { width: number; height: number },
) {
  const file: CloudFile = readCloudFile(value, teamId);
  const isPicture = file.kind === "file" && file.status === "ready" && file.mime === "image/png";
  const unsaved = "原透明图片尚未完整保存";
  demand(photo && isPicture, unsaved);
  const size = v.object({
    width: v.literal(photo.width),
    height: v.literal(photo.height),
    transparentPixels: wholeNumber(1, photo.width * photo.height - 1),
  });
  return { file, ...reader(size, unsaved)(reply) };
}

/** Refuses a reading that isn't of what was agreed to, or that steps back. */
export function acceptCutoutTask(
  known: CutoutTask | undefined,
  fresh: CutoutTask,
  receipt: CutoutReceipt,
): CutoutTask {
  const { source, mode, runtime, points, bucket, billing } = fresh;
  const isAgreed = sameJson({ source, mode, runtime, points, bucket, billing }, receipt.binding);
  demand(!source || isAgreed, "原抠图照片、模式或本机费用已变化");
  demand(!known || canFollow(known, fresh), "原抠图已完成结果发生变化");
  return fresh;
}
