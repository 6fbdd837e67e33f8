/*
 * Narrows the general records of voice cloning to one recording, name, language and profile. A
 * fresh quote and the quote in a stored receipt go through the same check, so both are held to the
 * same rules. The result of the order is then compared with that receipt. A mismatch throws the
 * message that is given with the check.
 */
import * as v from "valibot";
import { demand, type RecordOf, reader, sha256 } from "@/core/records";
import { avatarLanguage, avatarSpeechRecords, quoteOf } from "../avatar/avatarSpeechRecords";
import { type CloneForm, readSpeechForm } from "../records/voiceForms";
import {
  type CloneResult,
  readCloneQuote,
  readCloneReceipt,
  unsentStates,
} from "../records/voiceRequests";

/** The talking avatar, for which these voices speak. */
export const nativeProfile = 327;

interface Asked {
  teamId: number;
  requestId: string;
}

const profileId = v.literal(nativeProfile);
const language = v.literal(avatarLanguage);

export const otherSample = "原10–30秒录音与音色报价不同";

/** The phone's own recordings are half as long as those of the team at most. */
export function readNativeCloneQuote(reply: unknown, asked: Asked, form: CloneForm) {
  const quote = readCloneQuote(reply, asked);
  // The name is compared trimmed: " 旁白 " in the form matches "旁白" in the quote. Without a sample,
  // the quote would have to name file 0.
  const source = v.object({
    fileId: v.literal(form.sample?.id ?? 0),
    name: v.literal(form.name.trim()),
    language,
    sha256,
  });
  // A quote for 30.05 seconds still passes, one for 30.06 doesn't.
  demand(quote.duration <= 30.05, otherSample);
  return { ...quote, ...reader(v.object({ profileId, source }), otherSample)(reply) };
}

export function readNativeCloneReceipt(stored: string, teamId: number) {
  const { form, ...receipt } = readCloneReceipt(stored, teamId);
  const message = "原手机音色创建回执不完整";
  const quote = quoteOf(stored, receipt, message);
  // The general reader also accepts a receipt without its form, but here nothing could be compared
  // without it.
  demand(form, message);
  return { ...receipt, form, quote: readNativeCloneQuote(quote, receipt, form) };
}

type NativeCloneReceipt = RecordOf<typeof readNativeCloneReceipt>;

/** Refuses what became of another order. */
export function checkNativeClone(result: CloneResult, { id, name, form }: NativeCloneReceipt) {
  // A receipt without an id accepts whatever id comes; once it has one, the result must carry the
  // same.
  demand(!id || result.id === id, "原本人音色创建返回了不同的计费任务");
  const isSame =
    result.fileId === form.sample?.id && result.name === name && result.language === avatarLanguage;
  // Results in an unsent state skip the comparison, as they may come with an empty name and file
  // 0.
  const isKnown = unsentStates.includes(result.status) || isSame;
  demand(isKnown, "原音色创建结果属于不同的录音或配置");
}

/** The user's own voice speaks for the talking avatar. */
export const nativeSpeechRecords = avatarSpeechRecords({
  profileId: nativeProfile,
  readScript: readSpeechForm,
  words: {
    quote: "原500字文案或本人音色与报价不同",
    receipt: "原手机复刻配音回执不完整",
    task: "原本人配音返回了不同的计费任务",
    result: "原复刻配音结果与本人音色文案不同",
  },
});
