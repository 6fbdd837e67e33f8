import * as v from "valibot";
import { demand, type Reader, reader } from "@/core/records";
import type { OperationReceipt } from "@/paid/operationReceipts";
import { receiptReader } from "@/paid/receiptReader";
import { lengthOf } from "../records/voiceFields";
import type { AvatarScript } from "../records/voiceForms";
import {
  readSpeechQuote,
  readSpeechReceipt,
  type SpeechResult,
  speechResult,
  unsentStates,
} from "../records/voiceRequests";

/** Avatars speak this language only. */
export const avatarLanguage = "中文";

export type AvatarSpeechResult = SpeechResult & Pick<AvatarScript, "rate" | "pitch">;

interface Asked {
  teamId: number;
  requestId: string;
}

interface SpeakingAvatar {
  profileId: number;
  readScript: Reader<AvatarScript>;
  /** What is said of each record that belongs to something else. */
  words: { quote: string; receipt: string; task: string; result: string };
}

/** The price that a receipt was made for. */
export const quoteOf = (
  stored: string,
  { quoteToken, requestId }: OperationReceipt,
  message: string,
) =>
  receiptReader(
    {
      form: v.object({ language: v.literal(avatarLanguage) }),
      quote: v.looseObject({
        quoteToken: v.literal(quoteToken),
        requestId: v.literal(requestId),
      }),
    },
    message,
  )(stored).quote;

const tuning = { rate: v.optional(v.number()), pitch: v.optional(v.number()) };

/** The records of what an avatar says with a voice of the team. */
export function avatarSpeechRecords({ profileId, readScript, words }: SpeakingAvatar) {
  /** The price of exactly this script. */
  function readQuote(reply: unknown, asked: Asked, script: AvatarScript) {
    const source = { ...script, text: script.text.trim() };
    const quote = readSpeechQuote(reply, asked, lengthOf(source.text));
    const priced = v.object({ profileId: v.literal(profileId), source: exactScript(source) });
    demand(v.is(priced, reply), words.quote);
    return { ...quote, profileId, source };
  }

  function readReceipt(stored: string, teamId: number) {
    const { form, ...receipt } = readSpeechReceipt(stored, teamId, readScript);
    const quote = quoteOf(stored, receipt, words.receipt);
    demand(form, words.receipt);
    return { ...receipt, form, quote: readQuote(quote, receipt, form) };
  }

  /** A speech that was ordered for this avatar. */
  function readResult(reply: unknown, teamId: number, requestId?: string): AvatarSpeechResult {
    const result = speechResult(reply, teamId, requestId);
    // Of these the service may know nothing but the id.
    if (unsentStates.includes(result.status)) return result;
    const ordered = v.object({ profileId: v.literal(profileId), ...tuning });
    const { rate, pitch } = reader(ordered, words.result)(reply);
    return { ...result, rate, pitch };
  }

  /** Refuses what became of another order. */
  function checkResult(
    result: AvatarSpeechResult,
    { id, form }: { id?: string; form: AvatarScript },
  ) {
    demand(!id || result.id === id, words.task);
    const isSame = v.is(exactScript({ ...form, text: form.text.trim() }), result);
    demand(unsentStates.includes(result.status) || isSame, words.result);
  }

  return { readQuote, readReceipt, readResult, checkResult };
}

export type AvatarSpeechReceipt = ReturnType<ReturnType<typeof avatarSpeechRecords>["readReceipt"]>;

/** This very script; a record may leave usual values out. */
const exactScript = ({ voiceId, text, rate = 1, pitch = 0 }: AvatarScript) =>
  v.object({
    voiceId: v.literal(voiceId),
    text: v.literal(text),
    language: v.literal(avatarLanguage),
    rate: v.optional(v.literal(rate), 1),
    pitch: v.optional(v.literal(pitch), 0),
  });
