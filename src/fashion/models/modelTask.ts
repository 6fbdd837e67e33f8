import * as v from "valibot";
import {
  demand,
  label,
  type RecordOf,
  reader,
  sameJson,
  secureAddress,
  text,
} from "@/core/records";
import { readImageArchive } from "@/paid/imageFiles";
import { canFollow, isConsistent, taskFields } from "@/paid/taskStates";
import { type FashionModelReceipt, readModelBinding } from "./modelOrders";
import { modelPurpose, modelRatio, modelTool } from "./modelTool";

const profileId = v.literal(modelTool.profileId);
const purpose = v.literal(modelPurpose);

const otherProcess = "模特结果绑定了其他生成流程";
const readInputFields = reader(
  v.strictObject({
    profileId,
    purpose,
    operation: v.looseObject({ prompt: v.unknown() }),
    model: label(),
    prompt: v.unknown(),
    modelPrompt: v.unknown(),
    aspect_ratio: v.literal(modelRatio),
    quality: v.unknown(),
    resolution: v.unknown(),
    count: v.literal(1),
  }),
  otherProcess,
);

function readInput(value: unknown) {
  const { model, operation, prompt, modelPrompt } = readInputFields(value);
  demand(prompt === operation.prompt && modelPrompt === prompt, otherProcess);
  return { model, ...readModelBinding(value) };
}

const isOrder = (input: unknown) => v.is(v.object({ operation: v.unknown() }), input);

const readAddress = reader(v.nullish(secureAddress, null), "模特结果地址无效");

export function readModelTask(reply: unknown, teamId: number, requestId?: string) {
  const fields = v.object({
    profileId,
    ...taskFields(teamId, requestId),
    message: text(500),
    template: v.optional(v.undefined()),
    purpose: v.optional(v.unknown()),
    imageUrl: v.nullish(v.unknown()),
    input: v.optional(v.unknown()),
    archive: v.nullish(v.unknown()),
  });
  const {
    template,
    purpose: named,
    ...task
  } = reader(fields, "模特结果不属于当前账号、团队或原操作")(reply);
  const input = isOrder(task.input) ? readInput(task.input) : undefined;
  // Of a request that was closed before it arrived, the service knows no more than its purpose.
  const isClosed =
    task.notSubmitted && v.is(v.object({ purpose }), task.input ?? { purpose: named });
  demand(input || isClosed, "原模特输入待核对");
  const imageUrl = readAddress(task.imageUrl);
  const archive = task.archive == null ? undefined : readImageArchive(task.archive, teamId);
  const isWhole =
    isConsistent({ ...task, archive }, imageUrl !== null) && (imageUrl !== null) === !!archive;
  demand(isWhole, "模特结果状态缺少原回执");
  return { ...task, imageUrl, input, archive };
}

export type FashionModelTask = RecordOf<typeof readModelTask>;

/** Takes a newer reading of the pending model if it is of what the user agreed to. */
export function acceptModelTask(
  known: FashionModelTask | undefined,
  fresh: FashionModelTask,
  { id, form, binding }: FashionModelReceipt,
): FashionModelTask {
  const isAgreed = !fresh.input || sameJson(fresh.input, { model: form.modelId, ...binding });
  demand((!id || id === fresh.id) && isAgreed, "原模特任务、形象描述或案例已变化");
  demand(!known || mayFollow(known, fresh), "原模特任务状态或保存素材已变化");
  return fresh;
}

function mayFollow(known: FashionModelTask, fresh: FashionModelTask): boolean {
  const { archive: saved } = known;
  const staysSaved =
    saved?.status !== "ready" ||
    fresh.archive?.status === "removed" ||
    fresh.archive?.file?.id === saved.file?.id;
  return canFollow(known, fresh) && sameJson(known.input, fresh.input) && staysSaved;
}
