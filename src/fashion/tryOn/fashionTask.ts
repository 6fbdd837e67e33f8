/*
 * Turns a reply about a try-on into a checked record and decides whether a newer record may
 * replace an earlier one. readFashionTask ties the result address, the archive and the input to
 * the status. acceptFashionTask first holds the record against the receipt, then passes it to
 * acceptFashionRow if an earlier reading is known. Both give back the fresh record itself, never a
 * blend of the two.
 */
import * as v from "valibot";
import { demand, label, type RecordOf, reader, sameJson, secureAddress } from "@/core/records";
import { readImageArchive } from "@/paid/imageFiles";
import { isAgreed, personFields } from "@/paid/personTasks";
import { photoFields } from "@/paid/photoFiles";
import { isFinal } from "@/paid/taskStates";
import { fashionTool } from "../catalog/fashionTool";
import { readFashionBinding } from "./fashionBinding";
import type { FashionReceipt } from "./fashionOrders";

const { profileId } = fashionTool;

const readInputFields = reader(
  v.object({
    profileId: v.literal(profileId),
    model: label(),
    operation: v.unknown(),
    prompt: v.literal(""),
    modelPrompt: v.unknown(),
    aspect_ratio: v.literal("auto"),
    quality: v.unknown(),
    resolution: v.unknown(),
    count: v.literal(1),
    references: v.array(v.unknown()),
  }),
  "换装回执原输入无效",
);

const readReference = reader(
  v.object({
    ...photoFields,
    fileId: v.unknown(),
    sha256: v.unknown(),
    width: v.unknown(),
    height: v.unknown(),
    source: v.optional(v.unknown()),
  }),
  "换装图片记录无效",
);

/** What the service worked with, in the terms of its price. */
function readInput(value: unknown) {
  // The prompt that the binding calls instruction arrives as modelPrompt; the plain prompt has to
  // be empty and travels on in wish.
  const { model, references, modelPrompt: instruction, ...wish } = readInputFields(value);
  const sources = references.map((reference) => {
    const { kind, mime, bytes, ...source } = readReference(reference);
    return source;
  });
  return { model, ...readFashionBinding({ ...wish, sources, instruction }) };
}

const readAddress = reader(v.nullish(secureAddress, null), "换装结果地址无效");

export function readFashionTask(reply: unknown, teamId: number, requestId?: string) {
  const fields = v.object(personFields(profileId, teamId, requestId));
  const { template, ...task } = reader(fields, "换装回执不属于原功能、团队或请求")(reply);
  const imageUrl = readAddress(task.imageUrl);
  const isDone = task.status === "completed";
  // A completed task needs an address and an archive record. With any other status the address has
  // to be null, while an archive record is not looked at here.
  const isWhole = isDone ? imageUrl !== null && task.archive != null : imageUrl === null;
  demand(isWhole, "换装结果或保存回执状态不一致");
  const input = task.input === undefined ? undefined : readInput(task.input);
  // Only a task marked notSubmitted may come without its input.
  demand(input || task.notSubmitted, "原换装输入尚未核对");
  const archive = task.archive == null ? undefined : readImageArchive(task.archive, teamId);
  return { ...task, imageUrl, input, archive };
}

export type FashionTask = RecordOf<typeof readFashionTask>;

/** Takes a newer reading of the pending try-on if it is of what the user agreed to. */
export function acceptFashionTask(
  known: FashionTask | undefined,
  fresh: FashionTask,
  receipt: FashionReceipt,
): FashionTask {
  demand(isAgreed(fresh, receipt), "原换装模型、输入或任务编号已变化");
  return known ? acceptFashionRow(known, fresh) : fresh;
}

/** Takes a newer reading of an earlier one. */
export function acceptFashionRow(known: FashionTask, fresh: FashionTask): FashionTask {
  // The id may be empty in the earlier reading and appear later, but once known it stays.
  const isSame = known.requestId === fresh.requestId && (!known.id || known.id === fresh.id);
  demand(isSame && sameJson(known.input, fresh.input), "原换装记录输入或任务编号已变化");
  demand(!isFinal(known) || known.status === fresh.status, "原换装终态不能回退");
  const [before, now] = [known.archive, fresh.archive];
  // A ready archive may stay ready or become removed. If the fresh task has no archive, the empty
  // string fails the pattern and the reading is refused.
  const isKept = before?.status !== "ready" || /^(?:ready|removed)$/.test(now?.status ?? "");
  demand(isKept, "原换装保存状态不能回退");
  // Files are compared only when both readings name one, so an archive that has lost its file
  // passes.
  const isSameFile = !before?.file || !now?.file || before.file.id === now.file.id;
  demand(isSameFile, "原换装结果素材已变化");
  return fresh;
}
