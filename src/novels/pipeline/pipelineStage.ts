import * as v from "valibot";
import {
  amount,
  bucket,
  demand,
  type RecordOf,
  reader,
  sha256,
  text,
  uuid,
  wholeNumber,
} from "@/core/records";
import { type CloudFile, readCloudFile } from "@/library/cloudRecords";
import { token } from "./pipelinePlan";

/** What is paid for one after the other, once a story has been divided. */
const stageKind = v.picklist(["characters", "scenes", "compose"]);
export type StageKind = v.InferOutput<typeof stageKind>;

/** What the phone keeps of a stage that was priced. */
export const stageOrder = v.object({
  kind: stageKind,
  requestId: uuid,
  /** Of the workflow for which it was priced. */
  revision: wholeNumber(1),
  /** Films are put together without one. */
  model: v.optional(v.string()),
  /** The user has agreed to the price. Nothing is sent before that. */
  submitted: v.boolean(),
  quoteToken: v.optional(token),
});
export type StageOrder = v.InferOutput<typeof stageOrder>;

/** The workflow that a stage belongs to. */
export interface Owner {
  teamId: number;
  workflowId: string;
}

const drawing = [
  "quoted",
  "running",
  "awaiting_resume",
  "ready",
  "partial_unavailable",
  "failed",
  "stale",
  "stopped",
] as const;
const composing = ["accepted", "rendering", "interrupted", "ready", "failed", "removed"] as const;

const ownerFields = ({ teamId, workflowId }: Owner, requestId: string) => ({
  teamId: v.literal(teamId),
  workflowId: v.literal(workflowId),
  requestId: v.literal(requestId),
});

const readState = ({ kind, revision }: StageOrder) =>
  reader(
    kind === "compose"
      ? v.object({ status: v.picklist(composing), snapshotRevision: v.literal(revision) })
      : v.object({
          status: v.picklist(drawing),
          stage: v.literal(kind),
          revision: v.literal(revision),
        }),
    "原绘制或合成状态无效",
  );

/** How a stage stands. A film that is ready has its file in the team's library. */
export function readPipelineOperation(value: unknown, owner: Owner, order: StageOrder) {
  const record = reader(
    v.object({
      ...ownerFields(owner, order.requestId),
      /** What it made belongs to the workflow as it is now. */
      current: v.boolean(),
      status: v.string(),
      total: v.fallback(v.optional(v.number()), undefined),
      completed: v.fallback(v.optional(v.number()), undefined),
      message: v.fallback(v.optional(v.string()), undefined),
      mediaReady: v.optional(v.unknown()),
      file: v.optional(v.unknown()),
    }),
    "原绘制或合成结果归属不一致",
  )(value);
  const { requestId, current, total, completed, message } = record;
  const { status } = readState(order)(value);
  const told = { requestId, current, status, total, completed, message };
  if (order.kind !== "compose" || status !== "ready") return told;
  const file = readCloudFile(record.file, owner.teamId);
  const isSaved =
    file.mime === "video/mp4" && file.status === "ready" && record.mediaReady === true;
  demand(isSaved, "故事成片尚未归档");
  return { ...told, file };
}

export type PipelineOperation = Omit<RecordOf<typeof readPipelineOperation>, "file"> & {
  file?: CloudFile;
};

const currentFilm = v.object({ status: v.literal("ready"), current: v.literal(true) });

/** A film of the story as it is now. */
export const isCurrentFilm = (request: unknown) => v.is(currentFilm, request);

const readDrawingPrice = (kind: StageKind) =>
  reader(
    v.object({
      stage: v.literal(kind),
      quoted: v.object({ basic: amount, aigc: amount }),
      /** How many can't be made at the moment, and why. */
      unavailable: wholeNumber(),
      unavailableReasons: v.fallback(v.optional(v.array(v.unknown())), undefined),
    }),
    "阶段算力报价无效",
  );

const readFilmPrice = reader(v.object({ points: amount, bucket }), "阶段算力报价无效");

/** The price of a stage, in points of each kind. */
export function readStageQuote(value: unknown, owner: Owner, order: StageOrder) {
  const { quoteToken, expiresAt } = reader(
    v.object({
      ...ownerFields(owner, order.requestId),
      revision: v.literal(order.revision),
      quoteToken: v.pipe(text(128_000), v.minLength(1)),
      expiresAt: v.pipe(v.number(), v.finite()),
      sourceHash: sha256,
    }),
    "阶段报价与原流程不一致",
  )(value);
  const terms = { quoteToken, expiresAt };
  if (order.kind === "compose") {
    const price = readFilmPrice(value);
    return { ...terms, basic: 0, aigc: 0, [price.bucket]: price.points, unavailable: "" };
  }
  const { quoted, unavailable, unavailableReasons = [] } = readDrawingPrice(order.kind)(value);
  const reason = unavailableReasons.find((one) => v.is(v.pipe(text(160), v.minLength(1)), one));
  const usual = "当前阶段有未接通的声音服务，请重新选择Tarvo音色或明确选择无配音";
  return { ...terms, ...quoted, unavailable: unavailable > 0 ? String(reason ?? usual) : "" };
}

const settled = ["ready", "failed", "removed", "stale", "partial_unavailable"];

/** Nothing more will become of it. */
export const isSettled = ({ status }: PipelineOperation) => settled.includes(status);

const underway = ["running", "accepted", "rendering"];
export const isUnderway = ({ status }: PipelineOperation) => underway.includes(status);
