import * as v from "valibot";
import { demand, label, type RecordOf, reader, sameJson, secureAddress } from "@/core/records";
import { readImageArchive } from "@/paid/imageFiles";
import { canFollow, isConsistent, taskFields } from "@/paid/taskStates";
import { type CharacterReceipt, readCharacterBinding } from "./characterQuote";
import { characterPurpose, characterRatio, characterTool } from "./characterTool";

const profileId = v.literal(characterTool.profileId);
const purpose = v.literal(characterPurpose);

const otherProcess = "角色结果绑定了其他生成流程";
const readInputFields = reader(
  v.strictObject({
    profileId,
    purpose,
    operation: v.looseObject({ prompt: v.unknown() }),
    model: label(),
    prompt: v.unknown(),
    modelPrompt: v.unknown(),
    aspect_ratio: v.literal(characterRatio),
    quality: v.optional(v.unknown()),
    resolution: v.optional(v.unknown()),
    count: v.literal(1),
    references: v.optional(v.unknown()),
  }),
  otherProcess,
);

/** What the character is made from, as far as it has to be what was agreed to. */
function readInput(value: unknown) {
  const { model, operation, prompt, modelPrompt } = readInputFields(value);
  demand(prompt === operation.prompt && modelPrompt === prompt, otherProcess);
  return { model, ...readCharacterBinding(value) };
}

const isOrder = (input: unknown) => v.is(v.object({ operation: v.unknown() }), input);

export function readCharacterTask(reply: unknown, teamId: number, requestId?: string) {
  const fields = v.object({
    profileId,
    ...taskFields(teamId, requestId),
    template: v.optional(v.undefined()),
    purpose: v.optional(v.unknown()),
    imageUrl: v.nullish(v.unknown()),
    input: v.optional(v.unknown()),
    archive: v.nullish(v.unknown()),
  });
  const { template, purpose: named, ...task } = reader(fields, "角色结果不属于原团队或请求")(reply);
  const input = isOrder(task.input) ? readInput(task.input) : undefined;
  // Of a request that was closed before it arrived, the service knows no more than its purpose.
  const isClosed =
    task.notSubmitted && v.is(v.object({ purpose }), task.input ?? { purpose: named });
  demand(input || isClosed, "原角色输入待核对");
  const imageUrl = reader(v.nullish(secureAddress, null), "角色结果地址无效")(task.imageUrl);
  const archive = task.archive == null ? undefined : readImageArchive(task.archive, teamId);
  const isWhole =
    isConsistent({ ...task, archive }, imageUrl !== null) && (imageUrl !== null) === !!archive;
  demand(isWhole, "角色结果缺少原回执");
  return { ...task, imageUrl, input, archive };
}

export type CharacterTask = RecordOf<typeof readCharacterTask>;

/** Refuses a reading that isn't of what was agreed to, or that steps back. */
export function acceptCharacterTask(
  known: CharacterTask | undefined,
  fresh: CharacterTask,
  { id, form, binding }: CharacterReceipt,
): CharacterTask {
  const isAgreed = !fresh.input || sameJson(fresh.input, { model: form.modelId, ...binding });
  const isOurs = (!id || fresh.id === id) && isAgreed && (!known || mayFollow(known, fresh));
  demand(isOurs, "原角色任务、输入或归档已变化");
  return fresh;
}

function mayFollow(known: CharacterTask, fresh: CharacterTask): boolean {
  const { archive: saved } = known;
  const staysSaved =
    saved?.status !== "ready" ||
    fresh.archive?.status === "removed" ||
    fresh.archive?.file?.id === saved.file?.id;
  return canFollow(known, fresh) && sameJson(known.input, fresh.input) && staysSaved;
}
