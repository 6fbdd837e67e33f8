import * as v from "valibot";
import { absent, demand, label, reader, sameJson, text, wholeNumber } from "@/core/records";
import { photoFields } from "@/paid/photoFiles";
import { pictureTasks } from "@/paid/pictureTasks";
import { type ImageEditReceipt, readEditBinding } from "./editOrders";
import type { EditTool } from "./editTool";

const reference = v.object({
  fileId: wholeNumber(1),
  sha256: v.unknown(),
  width: v.unknown(),
  height: v.unknown(),
  ...photoFields,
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

/** Reads what becomes of a photo that is changed, and compares it with what was agreed to. */
export const editTasks = (tool: EditTool, teamId: number) =>
  pictureTasks(
    {
      profileId: tool.profileId,
      readInput: (value) => readInput(value, tool),
      isAsAgreed(input, { form, binding }: ImageEditReceipt) {
        const { modelId: model, prompt, source } = form;
        return sameJson(input, { model, prompt, sourceId: source?.id, ...binding });
      },
      words,
    },
    teamId,
  );

const words = {
  otherOwner: "改图任务不属于原功能、账号或提交",
  badAddress: "改图结果地址无效",
  unsound: "改图状态缺少对应回执",
  early: "改图未完成，不能接受归档回执",
  noInput: "原改图任务缺少输入",
  otherInput: "原改图结果与确认的原图、指令或模型不一致",
  otherTask: "原改图返回了不同任务",
  otherRow: "原改图记录输入已变化",
};

export type ImageEditTask = ReturnType<ReturnType<typeof editTasks>["readTask"]>;
