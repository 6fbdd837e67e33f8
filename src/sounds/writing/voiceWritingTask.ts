import * as v from "valibot";
import { demand, type RecordOf, reader, text, uuid } from "@/core/records";
import {
  readTextModels,
  readTextQuote,
  readTextResult,
  type TextQuote,
  type TextResult,
} from "@/paid/textRequests";
import { readVoiceWritingInput } from "./voiceWritingInput";

export type { TextModel as VoiceWritingModel } from "@/paid/textRequests";
export type VoiceWritingQuote = TextQuote;
export type VoiceWritingResult = TextResult;

interface Tool {
  teamId: number;
  profileId: number;
}

const badModels = "口播文案模型目录无法核验";
export const readVoiceWritingModels = (reply: unknown, tool: Tool) =>
  readTextModels(reply, tool, { otherTool: badModels, badModel: badModels });

const otherQuote = "口播文案报价与原输入或团队不同";

export function readVoiceWritingQuote(
  reply: unknown,
  { teamId, profileId }: Tool,
  order: { topic: string; model: string },
): VoiceWritingQuote {
  readVoiceWritingInput(order.topic, profileId);
  const quote = readTextQuote(reply, { teamId, profileId, ...order }, otherQuote);
  demand(quote.bucket === "basic", otherQuote);
  return quote;
}

const readOrder = reader(v.object({ topic: v.string(), model: v.string() }), otherQuote);

/** The local record of one paid script. It is there before the script is ordered. */
export function readVoiceWritingReceipt(value: unknown, { teamId, profileId }: Tool) {
  const receipt = v.object({
    teamId: v.literal(teamId),
    profileId: v.literal(profileId),
    requestId: uuid,
    quote: v.unknown(),
    /** What the script is to take the place of. */
    contentBefore: text(500),
  });
  const read = reader(receipt, "原口播创作回执范围不同")(value);
  const quote = readVoiceWritingQuote(read.quote, { teamId, profileId }, readOrder(read.quote));
  return { ...read, quote };
}

export type VoiceWritingReceipt = RecordOf<typeof readVoiceWritingReceipt>;

export function readVoiceWritingResult(
  reply: unknown,
  receipt: Pick<VoiceWritingReceipt, "requestId" | "quote">,
): VoiceWritingResult {
  const { topic, profileId } = receipt.quote;
  const { maxCharacters } = readVoiceWritingInput(topic, profileId);
  const message = "原口播创作结果与回执不同";
  return readTextResult(reply, receipt, { longest: maxCharacters - 1, message });
}
