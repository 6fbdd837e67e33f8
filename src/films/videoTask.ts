/*
 * Turns the service's reply into a `VideoTask` and decides which reading of a film is kept.
 * `readVideoTask` checks the shape and that the parts agree with each other. `acceptVideoTask`
 * then holds the result against the receipt the user confirmed, and passes it to
 * `latestVideoTask`, which merges it with what was known. A contradiction throws a message for the
 * user, while a bad ledger or preview path is merely left out.
 */
import * as v from "valibot";
import { mediaFailureReason } from "@/core/net/mediaFailures";
import {
  amount,
  bucket,
  demand,
  type RecordOf,
  reader,
  sameJson,
  secureAddress,
  uuid,
  wholeNumber,
} from "@/core/records";
import type { CloudFile } from "@/library/cloudRecords";
import { createArchiveReader, readyFile } from "@/paid/archives";
import { isConsistent, isOfReceipt, newest, taskFields } from "@/paid/taskStates";
import { readOrlimTemplateOrigin } from "@/templates/orlimTemplateCatalog";
import { readVideoEntry } from "./videoEntry";
import { readVideoInput, type VideoInput } from "./videoInput";
import type { VideoReceipt } from "./videoReceipt";

const readVideoArchive = createArchiveReader<CloudFile>(
  (file, teamId) =>
    reader(readyFile(teamId, ["video/mp4"], 524_288_000), "成片素材不属于当前团队或尚未核验")(file),
  { invalid: "成片保存回执无效", early: "成片尚未保存，不能接受素材回执" },
);

/** What the team's points did for one film, in thousandths. A ledger that doesn't add up is none. */
function readLedger(value: unknown, isDone: boolean, paidFrom?: string) {
  // Parsed without throwing, so that a malformed ledger costs the user the ledger and not the
  // film.
  const ledger = v.safeParse(
    v.object({
      bucket,
      reservedMilli: wholeNumber(),
      returnedMilli: wholeNumber(),
      chargedMilli: v.optional(wholeNumber()),
    }),
    value,
  );
  if (!ledger.success) return undefined;
  const { reservedMilli, returnedMilli, chargedMilli } = ledger.output;
  const isOfTask = paidFrom === undefined || ledger.output.bucket === paidFrom;
  // A charge may be absent, but when given it needs a completed film and must be what was reserved
  // less what came back. With 1500 reserved and 500 returned, only 1000 passes.
  const isCharged =
    chargedMilli === undefined || (isDone && chargedMilli === reservedMilli - returnedMilli);
  return isOfTask && isCharged && returnedMilli <= reservedMilli ? ledger.output : undefined;
}

/**
 * Reads the whole reply but keeps just these two fields, so the result can be spread into the
 * task.
 */
const readPrice = reader(
  v.object({ points: v.optional(amount), bucket: v.optional(bucket) }),
  "视频任务算力回执无效",
);
/**
 * A missing address and an explicit null both become null, which `readVideoTask` takes as having
 * no film yet.
 */
const readAddress = reader(v.nullish(secureAddress, null), "视频结果地址无效");
/**
 * A path of any other form is dropped without refusing the task.
 */
const preview = v.pipe(v.string(), v.regex(/^\/__mobile-preview\/media\?cap=[a-f0-9-]{36}$/));
const misplaced = "多图原任务的图片位置无效";

/** Where the pictures of a film stood in its form. */
function readFrameSlots(value: unknown, input?: VideoInput) {
  if (value === undefined) return undefined;
  // Slots without an input are refused as well, since there are no references to match them with.
  demand(input?.referenceMode === "all", misplaced);
  // There must be exactly one slot for each reference, so three pictures need three slots.
  const slots = reader(
    v.pipe(v.array(wholeNumber(0, 3)), v.length(input.references?.length ?? 0)),
    misplaced,
  )(value);
  // Slots must rise strictly, which also rules out duplicates: [0, 2, 3] passes, [0, 2, 2]
  // doesn't. Gaps are fine, as a place in the form may have been left empty.
  demand(
    slots.every((slot, at) => at === 0 || slot > (slots[at - 1] ?? 0)),
    misplaced,
  );
  return slots;
}

/** Where in the commerce edition a film was ordered. Its own catalogs know whether there is such a place. */
const readLumoEntry = reader(
  v.optional(v.strictObject({ toolId: wholeNumber(1), templateId: v.optional(wholeNumber(1)) })),
  "原Lumo创作入口无效",
);

const otherOwner = "视频任务回执不属于原团队或原提交";
/**
 * The fields stay unknown here so that each can be refused later with its own message, and not
 * with the one about another owner.
 */
const readExtras = reader(
  v.object({
    profileId: v.optional(v.unknown()),
    videoUrl: v.optional(v.unknown()),
    archive: v.nullish(v.unknown()),
    template: v.optional(v.unknown()),
    input: v.optional(v.unknown()),
    entryProfileId: v.optional(v.unknown()),
    lumoEntry: v.optional(v.unknown()),
    frameSlots: v.optional(v.unknown()),
    creditLedger: v.optional(v.unknown()),
    previewPath: v.optional(v.unknown()),
    providerStatusVerified: v.optional(v.unknown()),
  }),
  otherOwner,
);

/** A film in the making or made, as the service tells it. */
export function readVideoTask(reply: unknown, teamId: number, requestId?: string) {
  const extras = readExtras(reply);
  const state = reader(v.object(taskFields(teamId, requestId)), otherOwner)(reply);
  const videoUrl = readAddress(extras.videoUrl);
  // Refuses states that contradict themselves, such as a task in the making without an id, or one
  // that is still preparing but already has one.
  demand(isConsistent(state, videoUrl !== null), "视频任务状态缺少对应回执");
  const isDone = state.status === "completed";
  const archive = extras.archive == null ? undefined : readVideoArchive(extras.archive, teamId);
  demand(!archive || isDone, "视频尚未完成，不能接受成片保存回执");
  const template =
    extras.template === undefined ? undefined : readOrlimTemplateOrigin(extras.template);
  const input = readVideoInput(extras.input);
  const entryProfileId = readVideoEntry(extras.entryProfileId);
  demand(!entryProfileId || !input?.profileId, "原视频记录入口混用");
  const lumoEntry = readLumoEntry(extras.lumoEntry);
  // Tests the raw `profileId` and `frameSlots` of the reply, since either one already marks the
  // standard edition.
  const isMixed =
    entryProfileId || extras.profileId || input?.profileId || template || extras.frameSlots;
  demand(!lumoEntry || !isMixed, "电商视频来源不能混用标准版入口");
  const frameSlots = readFrameSlots(extras.frameSlots, input);
  const price = readPrice(reply);
  // Without a task id there is no ledger, whatever the reply says about it.
  const creditLedger =
    state.id === null ? undefined : readLedger(extras.creditLedger, isDone, price.bucket);
  // Only a literal `true` counts, and only while the film is in the making.
  const isVerified = state.status === "processing" && extras.providerStatusVerified === true;
  // Optional parts are spread in only when present, so their keys are absent and not undefined.
  // The price comes last and carries `points` and `bucket`.
  return {
    id: state.id,
    teamId,
    ...(lumoEntry && { lumoEntry }),
    ...(frameSlots && { frameSlots }),
    ...(creditLedger && { creditLedger }),
    ...(isVerified && { providerStatusVerified: true }),
    ...(entryProfileId && { entryProfileId }),
    requestId: state.requestId,
    status: state.status,
    videoUrl,
    message: mediaFailureReason(reply) ?? state.message,
    canCancel: state.canCancel,
    notSubmitted: state.notSubmitted,
    createdAt: state.createdAt,
    ...(v.is(preview, extras.previewPath) && { previewPath: extras.previewPath }),
    ...(archive && { archive }),
    ...(template && { template }),
    ...(input && { input }),
    ...price,
  };
}

/**
 * `readVideoTask` looks at a reply's `profileId` only to find mixed entries and doesn't return it,
 * so it is added to the type here.
 */
export type VideoTask = RecordOf<typeof readVideoTask> & {
  /** The tool, where it reads its films itself because they are made from something else. */
  profileId?: number;
};

const fixed = [
  ["frameSlots", "原视频任务的参考图位置已变化"],
  ["lumoEntry", "原电商创作来源已变化"],
  ["entryProfileId", "原视频任务创作入口已变化"],
] as const;

interface Merge {
  /** A player that runs keeps its address. */
  keepPreview?: boolean;
}

/** The reading to keep: a final state never steps back, and a task never becomes another one. */
export function latestVideoTask<Task extends VideoTask>(
  known: Task | undefined,
  fresh: Task,
  { keepPreview = false }: Merge = {},
): Task {
  // With nothing known, or a reading of another request or team, there is nothing to compare and
  // the fresh one is taken as it is.
  if (known?.requestId !== fresh.requestId || known.teamId !== fresh.teamId) return fresh;
  // A field that was unknown may still turn up later. Once known, it has to come back the same,
  // and leaving it out counts as a change.
  for (const [field, changed] of fixed)
    demand(known[field] === undefined || sameJson(known[field], fresh[field]), changed);
  // Stricter than the loop above: a template that turns up only later is refused too.
  demand(sameJson(known.template, fresh.template), "原提交返回了不同模板");
  const kept = newest(known, fresh, "原提交返回了不同视频任务", { idMayBeMissing: true });
  if (kept !== fresh) return kept;
  // Details are carried over only between two readings of the same task in the same status. After
  // a step forward, the old message or address would no longer fit.
  const isSameFilm = known.id !== null && known.id === fresh.id && known.status === fresh.status;
  if (!isSameFilm) return fresh;
  if (fresh.status === "failed" && fresh.message === "")
    return { ...fresh, message: known.message };
  const { videoUrl, previewPath } = known;
  // Both readings must have a preview path or both lack one, because the address and the path are
  // kept as a pair.
  const isSameKind = (previewPath === undefined) === (fresh.previewPath === undefined);
  const isShown = keepPreview && fresh.status === "completed" && isSameKind;
  return isShown ? { ...fresh, videoUrl, ...(previewPath && { previewPath }) } : fresh;
}

/** The task to keep. Refuses a reading that can't be of the film that the user agreed to. */
export function acceptVideoTask(
  known: VideoTask | undefined,
  fresh: VideoTask,
  receipt: VideoReceipt,
  merge?: Merge,
): VideoTask {
  const { entryProfileId, input } = fresh;
  const { binding } = receipt;
  demand(!fresh.lumoEntry, "电商原任务不能替代标准版回执");
  // The two sides are checked separately. A task that names an entry must name the receipt's
  // `profileId`, and a receipt that names an entry needs a task with that same one. If neither
  // names any, this check passes.
  const isOfEntry =
    (!entryProfileId || entryProfileId === receipt.profileId) &&
    (!receipt.entryProfileId || entryProfileId === receipt.entryProfileId);
  demand(isOfEntry, "原视频任务与确认的创作入口不一致");
  const isOfRequest = fresh.teamId === receipt.teamId && isOfReceipt(fresh, receipt);
  demand(isOfRequest, "原视频任务编号或团队不一致");
  // Compared only when both sides have an input. A missing one is left to the next check.
  const isPriced = !input || !binding || sameJson(input, binding);
  demand(isPriced, "原视频输入或素材指纹与确认报价不一致");
  // Only a film that was never submitted, or has no task id yet, may come without its input.
  demand(input || fresh.notSubmitted || fresh.id === null, "原视频任务缺少确认的输入");
  // Merged last, so a reading that doesn't fit the receipt can't replace the known task.
  return latestVideoTask(known, fresh, merge);
}

export const isVideoId = (value: unknown): value is string => v.is(uuid, value);
