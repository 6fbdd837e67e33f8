import * as v from "valibot";
import { demand, reader } from "@/core/records";
import { receiptFields, receiptReader, taskId } from "@/paid/receiptReader";
import { readVideoEntry, toolId } from "./videoEntry";
import { readVideoInput } from "./videoInput";

/** What a film was ordered with, as far as it matters here. Each tool has a form of its own. */
export interface OrderedForm {
  template?: { id: number };
}

export type FormReader<Form extends OrderedForm> = (form: unknown, teamId: number) => Form;

const readProfile = reader(v.optional(toolId), "原视频入口身份无效");

/** The local record of one paid film. It is there before the film is ordered. */
export function readVideoReceipt<Form extends OrderedForm>(
  stored: string,
  teamId: number,
  readForm: FormReader<Form>,
) {
  const fields = receiptReader(
    {
      ...receiptFields(teamId),
      id: taskId,
      profileId: v.optional(v.unknown()),
      entryProfileId: v.optional(v.unknown()),
      binding: v.optional(v.unknown()),
      form: v.optional(v.unknown()),
    },
    "原视频提交回执无效，已暂停新提交",
  )(stored);
  const profileId = readProfile(fields.profileId);
  const entryProfileId = readVideoEntry(fields.entryProfileId);
  const isOfEntry = !entryProfileId || entryProfileId === profileId;
  demand(isOfEntry, "视频回执与当前入口不一致");
  const binding = readVideoInput(fields.binding);
  const form = fields.form === undefined ? undefined : readForm(fields.form, teamId);
  return {
    teamId,
    requestId: fields.requestId,
    quoteToken: fields.quoteToken,
    ...(profileId && { profileId }),
    ...(binding && { binding }),
    ...(entryProfileId && { entryProfileId }),
    ...(form && { form }),
    ...(fields.id && { id: fields.id }),
  };
}

export type VideoReceipt<Form extends OrderedForm = OrderedForm> = ReturnType<
  typeof readVideoReceipt<Form>
>;

/** Nothing for a text that makes no sense. */
export function readableReceipt<Form extends OrderedForm>(
  ...stored: Parameters<typeof readVideoReceipt<Form>>
): VideoReceipt<Form> | undefined {
  try {
    return readVideoReceipt(...stored);
  } catch {
    return undefined;
  }
}
