import * as v from "valibot";
import { parseJson, quoteToken, type RecordOf, reader, uuid, wholeNumber } from "@/core/records";
import { binding, profileId } from "./videoAvatarBinding";
import { readVideoAvatarForm, type VideoAvatarForm } from "./videoAvatarForm";

/** The price of exactly this form. */
export function readVideoAvatarQuote(
  reply: unknown,
  teamId: number,
  requestId: string,
  form: VideoAvatarForm,
) {
  const quote = v.object({
    profileId: v.literal(profileId),
    teamId: v.literal(teamId),
    requestId: v.pipe(uuid, v.literal(requestId)),
    quoteToken,
    expiresAt: wholeNumber(1),
  });
  const priced = readVideoAvatarForm(form, teamId);
  const {
    quoteToken: token,
    expiresAt,
    ...owner
  } = reader(quote, "原口播报价不属于当前团队和请求")(reply);
  return { ...owner, ...binding(reply, priced), quoteToken: token, expiresAt };
}

export type VideoAvatarQuote = RecordOf<typeof readVideoAvatarQuote>;

/** The local record of a film that was agreed to. */
export function readVideoAvatarReceipt(stored: string, teamId: number) {
  const receipt = v.object({
    teamId: v.literal(teamId),
    requestId: uuid,
    quoteToken,
    form: v.unknown(),
    binding: v.unknown(),
  });
  const read = reader(receipt, "原口播回执无效，已暂停新提交")(parseJson(stored));
  const form = readVideoAvatarForm(read.form, teamId);
  return { ...read, form, binding: binding(read.binding, form) };
}

export type VideoAvatarReceipt = RecordOf<typeof readVideoAvatarReceipt>;
