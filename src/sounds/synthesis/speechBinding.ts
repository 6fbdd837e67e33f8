import * as v from "valibot";
import { demand, type RecordOf, reader, sameJson, sha256, wholeNumber } from "@/core/records";
import { readSynthesisForm, type SynthesisForm, type SynthesisTool } from "./synthesisForm";

const output = v.strictObject({
  format: v.literal("wav"),
  sampleRate: v.literal(24_000),
  channels: v.literal(1),
  rate: v.literal(1),
  bgmVolume: v.picklist([0, 0.3]),
});

const otherSound = "原模版配音模型、分段或输出规格已变化";
const readSound = reader(
  v.object({
    model: v.literal("qwen-audio-3.1-tts-next"),
    /** As it came: the order of its fields is compared too. */
    output: v.custom<v.InferOutput<typeof output>>((value) => v.is(output, value)),
    componentHash: sha256,
    segmentsTotal: wholeNumber(1, 20),
  }),
  otherSound,
);

const unread = v.optional(v.unknown());

/** Reads what is spoken and how. A quote names it, and every record of the task repeats it. */
export function speechBinding(tool: SynthesisTool) {
  const { profileId } = tool;
  const readForm = readSynthesisForm(tool);
  const source = v.strictObject({
    profileId: v.literal(profileId),
    text: unread,
    speakerId: unread,
    bgmId: unread,
  });
  const readSource = reader(v.object({ source }), "原文案配音来源无效");

  return (value: unknown) => {
    const { profileId, ...form } = readSource(value).source;
    const source = { profileId, ...readForm(form) };
    const sound = readSound(value);
    const volume = source.bgmId === 0 ? 0 : 0.3;
    demand(source.text.trim() !== "" && sound.output.bgmVolume === volume, otherSound);
    return { source, ...sound };
  };
}

export type SpeechBinding = RecordOf<ReturnType<typeof speechBinding>>;

export const isSpokenFrom = (
  { text, speakerId, bgmId }: SynthesisForm,
  { source }: SpeechBinding,
) => sameJson(source, { profileId: source.profileId, text, speakerId, bgmId });
