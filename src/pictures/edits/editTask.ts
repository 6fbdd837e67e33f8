import * as v from "valibot";
import {
  demand,
  label,
  readBy,
  reader,
  sameJson,
  secureAddress,
  text,
  wholeNumber,
} from "@/core/records";
import { readImageArchive } from "@/paid/imageFiles";
import { mostPhotoBytes, photoTypes } from "@/paid/photoFiles";
import { isConsistent, newest, taskFields } from "@/paid/taskStates";
import { absent, type ImageEditReceipt, readEditBinding } from "./editOrders";
import type { EditTool } from "./editTool";

const reference = v.object({
  fileId: wholeNumber(1),
  sha256: v.unknown(),
  width: v.unknown(),
  height: v.unknown(),
  kind: v.literal("image"),
  mime: v.picklist(photoTypes),
  bytes: wholeNumber(1, mostPhotoBytes),
  source: absent,
});

/** What the service says that it was asked for. */
function readInput(value: unknown, tool: EditTool) {
  const { profileId, title, options } = tool;
  const fields = v.object({
    profileId: v.literal(profileId),
    operation: v.object({ profileId: v.literal(profileId), title: v.literal(title) }),
    model: label(),
    prompt: v.pipe(text(10_000), v.regex(/\S/)),
    aspect_ratio: v.literal("auto"),
    count: v.literal(1),
    references: v.strictTuple([reference]),
    sourceId: wholeNumber(1),
    quality: v.unknown(),
    resolution: v.unknown(),
    nativeOptions: v.optional(v.unknown()),
    geometry: v.optional(v.unknown()),
    style: absent,
    proportion: absent,
    template: absent,
    example: absent,
    referenceMode: absent,
  });
  const input = reader(fields, "原改图输入绑定无效")(value);
  const { model, prompt, sourceId } = input;
  const [{ fileId, sha256, width, height }] = input.references;
  demand(sourceId === fileId, "原改图输入绑定无效");
  const chosen = options?.read(input.nativeOptions);
  const isDescribed = options
    ? prompt === options.describe(chosen, true)
    : input.nativeOptions === undefined;
  demand(isDescribed, `原${title}任务的选项或描述不一致`);
  const source = { fileId, sha256, width, height };
  return { model, prompt, sourceId, ...readEditBinding({ ...input, source }, tool) };
}

export function readEditTask(value: unknown, tool: EditTool, teamId: number, requestId?: string) {
  const fields = v.object({
    profileId: v.literal(tool.profileId),
    ...taskFields(teamId, requestId),
    providerStatusVerified: v.optional(v.unknown()),
    template: absent,
    imageUrl: readBy(reader(v.nullish(secureAddress, null), "改图结果地址无效")),
    archive: v.nullish(v.unknown()),
    input: v.optional(v.unknown()),
  });
  const read = reader(fields, "改图任务不属于原功能、账号或提交")(value);
  const { template, archive: saved, input: used, providerStatusVerified, ...task } = read;
  const archive = saved ? readImageArchive(saved, teamId) : undefined;
  demand(isConsistent({ ...task, archive }, task.imageUrl !== null), "改图状态缺少对应回执");
  demand(!archive || task.status === "completed", "改图未完成，不能接受归档回执");
  demand(used !== undefined || task.notSubmitted, "原改图任务缺少输入");
  const input = used === undefined ? undefined : readInput(used, tool);
  return {
    ...task,
    ...(task.status === "processing" && {
      providerStatusVerified: providerStatusVerified === true,
    }),
    ...(archive && { archive }),
    ...(input && { input }),
  };
}
export type ImageEditTask = ReturnType<typeof readEditTask>;

function isAsAgreed({ input }: ImageEditTask, { form, binding }: ImageEditReceipt): boolean {
  const { modelId: model, prompt, source } = form;
  return sameJson(input, { model, prompt, sourceId: source?.id, ...binding });
}

/** Takes a newer reading of the pending request if it is of what the user agreed to. */
export function acceptEditTask(
  known: ImageEditTask | undefined,
  fresh: ImageEditTask,
  receipt: ImageEditReceipt,
): ImageEditTask {
  const isOurs = fresh.requestId === receipt.requestId && (!receipt.id || fresh.id === receipt.id);
  const isAgreed = isOurs && (fresh.notSubmitted || isAsAgreed(fresh, receipt));
  demand(isAgreed, "原改图结果与确认的原图、指令或模型不一致");
  return newest(known, fresh, "原改图返回了不同任务");
}

/** Takes a newer reading of an earlier request into the history. */
export function acceptEditRow(known: ImageEditTask, fresh: ImageEditTask): ImageEditTask {
  const changed = "原改图记录输入已变化";
  demand(sameJson(known.input, fresh.input), changed);
  return newest(known, fresh, changed);
}
