import * as v from "valibot";
import {
  amount,
  bucket,
  demand,
  type RecordOf,
  reader,
  sameJson,
  wholeNumber,
} from "@/core/records";
import { type CloudFile, readCloudFile } from "@/library/cloudRecords";
import { type SavedStatus, savedFields } from "@/paid/saved/savedStates";
import { canFollow } from "@/paid/taskStates";
import { speechBinding } from "./speechBinding";
import { type SynthesisTool, shortestForPhotos } from "./synthesisForm";
import type { SynthesisReceipt } from "./synthesisOrders";

const counters = v.object({
  segmentsReady: wholeNumber(),
  points: amount,
  bucket,
  settledPoints: amount,
  reservedPoints: amount,
  billingReview: v.boolean(),
});
type Counters = v.InferOutput<typeof counters>;
const readCounters = reader(counters, "原配音分段或算力回执无效");

/** Of a request that was closed before it ever arrived. */
const nothingSpent: Counters = {
  segmentsReady: 0,
  points: 0,
  bucket: "basic",
  settledPoints: 0,
  reservedPoints: 0,
  billingReview: false,
};

const result = v.object({ file: v.optional(v.unknown()), duration: v.optional(v.unknown()) });
/** In seconds. */
const lengthFor = ({ movesPhoto }: SynthesisTool) =>
  v.pipe(v.number(), v.gtValue(0), v.minValue(movesPhoto ? shortestForPhotos : 0), v.maxValue(600));

/** What has become of a speech. */
export function readSynthesisTask(
  reply: unknown,
  tool: SynthesisTool,
  { teamId, requestId }: { teamId: number; requestId?: string },
) {
  const identity = v.object(savedFields(tool.profileId, teamId, requestId));
  const task = reader(identity, "配音结果不属于原功能、账号、团队或请求")(reply);
  const hasSource = v.is(v.object({ source: v.unknown() }), reply);
  demand(hasSource || task.status === "cancelled", "原文案配音输入尚未核对");
  const binding = hasSource ? speechBinding(tool)(reply) : undefined;
  const spent = binding ? readCounters(reply) : nothingSpent;
  demand(!binding || isPossible(spent, binding.segmentsTotal), "原配音分段或算力回执无效");
  const isWhole = spent.segmentsReady === binding?.segmentsTotal;
  return { ...task, ...spent, ...binding, ...readResult(reply, tool, { ...task, isWhole }) };
}

export type SynthesisTask = RecordOf<typeof readSynthesisTask>;

const isPossible = (spent: Counters, segmentsTotal: number) =>
  spent.segmentsReady <= segmentsTotal &&
  spent.settledPoints + spent.reservedPoints <= spent.points + 0.001;

function readResult(
  reply: unknown,
  tool: SynthesisTool,
  { teamId, status, isWhole }: { teamId: number; status: SavedStatus; isWhole: boolean },
): { file?: CloudFile; duration?: number } {
  const sound = v.parse(result, reply);
  const length = lengthFor(tool);
  const file = sound.file === undefined ? undefined : readCloudFile(sound.file, teamId);
  const isReady = status === "ready";
  const isSound = file?.status === "ready" && file.kind === "file" && file.mime === "audio/wav";
  demand(!file || (isSound && isReady), "原配音云文件未完成或格式不一致");
  const isMeasured = sound.duration === undefined ? !file : v.is(length, sound.duration);
  demand(isMeasured && (!isReady || (file && isWhole)), "原配音时长、完整分段或归档待核对");
  return {
    ...(file && { file }),
    ...(v.is(length, sound.duration) && { duration: sound.duration }),
  };
}

/** Refuses a reading that isn't of what was agreed to, or that steps back. */
export function acceptSynthesisTask(
  known: SynthesisTask | undefined,
  fresh: SynthesisTask,
  { binding, points, bucket }: SynthesisReceipt,
): SynthesisTask {
  const { source, model, output, componentHash, segmentsTotal } = fresh;
  const isAgreed =
    sameJson({ source, model, output, componentHash, segmentsTotal }, binding) &&
    fresh.points === points &&
    fresh.bucket === bucket;
  demand(!source || isAgreed, "原配音模型、分段、音乐或算力已变化");
  const isSame = !known || (canFollow(known, fresh) && known.componentHash === componentHash);
  demand(isSame, "原配音任务或归档状态已变化");
  return fresh;
}
