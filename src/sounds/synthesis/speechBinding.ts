import * as v from "valibot";
import { demand, type RecordOf, reader, sameJson, sha256, wholeNumber } from "@/core/records";
import {
  readSynthesisForm,
  type SpeechConfig,
  type SynthesisForm,
  type SynthesisTool,
  shortestForPhotos,
  voiceFields,
} from "./synthesisForm";

/** What the sound is like that a voice is to be recorded as. */
function outputOf({ bgmId, rate = 1, pitch = 0 }: SpeechConfig, { movesPhoto }: SynthesisTool) {
  const usual = {
    format: v.literal("wav"),
    sampleRate: v.literal(24_000),
    channels: v.literal(1),
    rate: v.literal(rate),
    bgmVolume: v.literal(bgmId === 0 ? 0 : 0.3),
  };
  if (!movesPhoto) return v.strictObject(usual);
  return v.strictObject({
    ...usual,
    pitch: pitch === 0 ? v.optional(v.literal(0)) : v.literal(pitch),
    minimumDuration: v.literal(shortestForPhotos),
  });
}

const otherSound = "原模版配音模型、分段或输出规格已变化";
const readSound = (output: ReturnType<typeof outputOf>) =>
  reader(
    v.object({
      model: v.literal("qwen-audio-3.1-tts-next"),
      /** As it came: the order of its fields is compared too. */
      output: v.custom<v.InferOutput<typeof output>>((value) => v.is(output, value)),
      componentHash: sha256,
      segmentsTotal: wholeNumber(1, 20),
    }),
    otherSound,
  );

/** Reads what is spoken and how. A quote names it, and every record of the task repeats it. */
export function speechBinding(tool: SynthesisTool) {
  const readForm = readSynthesisForm(tool);
  const source = v.strictObject({
    profileId: v.literal(tool.profileId),
    text: v.optional(v.unknown()),
    ...voiceFields(tool),
  });
  const readSource = reader(v.object({ source }), "原文案配音来源无效");

  return (value: unknown) => {
    const { profileId, ...form } = readSource(value).source;
    const source = { profileId, ...readForm(form) };
    demand(source.text.trim() !== "", otherSound);
    return { source, ...readSound(outputOf(source, tool))(value) };
  };
}

type SpeechBinding = RecordOf<ReturnType<typeof speechBinding>>;

export const isSpokenFrom = (
  { text, speakerId, bgmId, rate, pitch }: SynthesisForm,
  { source }: SpeechBinding,
) => sameJson(source, { profileId: source.profileId, text, speakerId, bgmId, rate, pitch });
