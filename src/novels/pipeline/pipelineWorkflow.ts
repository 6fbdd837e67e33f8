import * as v from "valibot";
import {
  demand,
  expectedId,
  type RecordOf,
  reader,
  sha256,
  text,
  uuid,
  wholeNumber,
} from "@/core/records";
import { type CloudFile, readCloudFile } from "@/library/cloudRecords";
import { novelTab } from "../novelForm";
import { readPipelinePlan } from "./pipelinePlan";
import type { Owner } from "./pipelineStage";

const readOwner = (teamId: number, profileId: number, workflowId?: string) =>
  reader(
    v.looseObject({
      teamId: v.literal(teamId),
      workflowId: expectedId(workflowId),
      planRequestId: uuid,
      revision: wholeNumber(1),
      source: v.object({
        root: v.unknown(),
        insId: v.literal(profileId),
        modeId: v.unknown(),
        styleId: v.unknown(),
        content: v.string(),
      }),
      planHash: sha256,
      mediaReady: v.literal(false),
    }),
    "故事流程不属于当前账号、团队或功能",
  );

const readSettings = reader(
  v.object({
    proportion: v.object({
      id: wholeNumber(),
      name: v.pipe(
        text(20),
        v.check((name) => name.trim() !== ""),
      ),
    }),
    audio: v.object({
      mode: v.picklist(["original", "system", "team", "none"]),
      speakerId: v.optional(v.unknown()),
      voiceId: v.optional(v.unknown()),
      speechRate: v.optional(v.unknown()),
      pitchRate: v.optional(v.unknown()),
    }),
    composition: v.record(v.string(), v.unknown()),
  }),
  "故事流程的画幅、音色或合成设置无效",
);

const requests = v.optional(v.pipe(v.array(v.unknown()), v.maxLength(50)), []);
const readRequests = reader(
  v.object({ imageRequests: requests, batchRequests: requests, compositionRequests: requests }),
  "故事流程记录数量无效",
);

/** A divided story as the service keeps it: its plan, its settings, and what was made of it. */
export function readPipelineWorkflow(
  value: unknown,
  { teamId, profileId }: { teamId: number; profileId: number },
  workflowId?: string,
) {
  const workflow = readOwner(teamId, profileId, workflowId)(value);
  const { source } = workflow;
  novelTab(source.root, source.insId);
  const plan = readPipelinePlan(workflow.plan, source);
  return {
    teamId,
    workflowId: workflow.workflowId,
    revision: workflow.revision,
    /** Compared as text with what was priced. */
    source,
    plan,
    ...readSettings(value),
    ...readRequests(value),
  };
}

export type PipelineWorkflow = RecordOf<typeof readPipelineWorkflow>;

const media = ["image/png", "image/jpeg", "image/webp", "video/mp4"];

function pipelineFile(value: unknown, teamId: number): CloudFile {
  const file = readCloudFile(value, teamId);
  const isReady = file.kind === "file" && file.status === "ready" && media.includes(file.mime);
  demand(isReady, "故事素材不是本团队已就绪文件");
  return file;
}

export type PictureKind = "character" | "scene";

const picture = v.object({
  kind: v.picklist(["character", "scene"]),
  itemId: v.number(),
  current: v.literal(true),
  archive: v.object({ status: v.literal("ready"), file: v.unknown() }),
});

/** The picture of a character or scene that suits the settings as they are now. */
export function pictureOf(
  { imageRequests, teamId }: PipelineWorkflow,
  kind: PictureKind,
  itemId: number,
): CloudFile | undefined {
  const found = imageRequests.find(
    (request) => v.is(picture, request) && request.kind === kind && request.itemId === itemId,
  );
  try {
    return v.is(picture, found) ? pipelineFile(found.archive.file, teamId) : undefined;
  } catch {
    return undefined;
  }
}

const readVoice = reader(
  v.array(
    v.object({
      id: v.pipe(text(100), v.minLength(1)),
      name: v.pipe(text(120), v.minLength(1)),
      source: v.picklist(["system", "team"]),
    }),
  ),
  "自有音色规格无效",
);

/** Only this model can speak like a sample. */
const imitator = "qwen-audio-3.1-tts-next";
const sample = v.object({ id: v.number(), name: v.string(), available: v.literal(true) });

/** The voices that a workflow can have, and how they can be made to speak. */
export function readVoiceOptions(value: unknown, { teamId, workflowId }: Owner, revision: number) {
  const options = reader(
    v.object({
      teamId: v.literal(teamId),
      workflowId: v.literal(workflowId),
      revision: v.literal(revision),
      items: v.pipe(v.array(v.unknown()), v.maxLength(500)),
      speechRateSupported: v.array(v.unknown()),
      pitchRateSupported: v.array(v.unknown()),
      originalReferenceModel: v.optional(v.unknown()),
      originalVoices: v.optional(v.array(v.unknown()), []),
    }),
    "配音目录与原故事不一致",
  )(value);
  const canImitate = options.originalReferenceModel === imitator;
  return {
    workflowId,
    revision,
    voices: readVoice(options.items),
    speechRates: options.speechRateSupported,
    pitchRates: options.pitchRateSupported,
    /** The voices of the catalog that can be spoken like. */
    samples: options.originalVoices.flatMap((voice) =>
      canImitate && v.is(sample, voice) ? [{ id: voice.id, name: voice.name }] : [],
    ),
  };
}

export type VoiceOptions = RecordOf<typeof readVoiceOptions>;
