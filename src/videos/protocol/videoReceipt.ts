import * as v from "valibot";
import { demand, parseJson, quoteToken, type RecordOf, reader, uuid } from "@/core/records";
import { readVideoForm } from "./videoForm";
import { readVideoInput } from "./videoInput";
import { readVideoEntry, videoEntryProfiles } from "./videoModels";

/** Every tool of the standard edition whose films leave a receipt of this kind. */
export const receiptProfiles = [...videoEntryProfiles, 300, 427, 428] as const;

const readProfile = reader(v.optional(v.picklist(receiptProfiles)), "原视频入口身份无效");

/** The local record of one paid film. It is there before the film is ordered. */
export function readVideoReceipt(stored: string, teamId: number) {
  const fields = reader(
    v.object({
      teamId: v.literal(teamId),
      requestId: uuid,
      quoteToken,
      id: v.optional(uuid),
      profileId: v.optional(v.unknown()),
      entryProfileId: v.optional(v.unknown()),
      binding: v.optional(v.unknown()),
      form: v.optional(v.unknown()),
    }),
    "原视频提交回执无效，已暂停新提交",
  )(parseJson(stored));
  const profileId = readProfile(fields.profileId);
  const entryProfileId = readVideoEntry(fields.entryProfileId);
  const isOfEntry = !entryProfileId || entryProfileId === profileId;
  demand(isOfEntry, "视频回执与当前入口不一致");
  const binding = readVideoInput(fields.binding);
  const form = fields.form === undefined ? undefined : readVideoForm(fields.form, teamId);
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

export type VideoReceipt = RecordOf<typeof readVideoReceipt>;

/** Nothing for a text that makes no sense. */
export function readableReceipt(stored: string, teamId: number): VideoReceipt | undefined {
  try {
    return readVideoReceipt(stored, teamId);
  } catch {
    return undefined;
  }
}
