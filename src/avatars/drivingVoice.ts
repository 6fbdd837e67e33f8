import * as v from "valibot";
import { sha256, wholeNumber } from "@/core/records";

/** Avatars speak sounds of one channel with two bytes for each value. */
export const sampleRate = 24_000;

const sound = { samples: v.number(), duration: v.number(), bytes: v.number(), sha256 };

/** A sound that lips are moved after, as the service measured it. */
export const drivingVoice = (fewest: number, most: number) =>
  v.object({
    sampleRate: v.literal(sampleRate),
    channels: v.literal(1),
    format: v.literal("wav"),
    ...sound,
    samples: wholeNumber(fewest, most),
  });

/** What is spoken at a time. */
export const voicePart = v.object({
  index: v.number(),
  startSample: v.number(),
  endSample: v.number(),
  ...sound,
});

type VoicePart = v.InferOutput<typeof voicePart>;

/** A file has a head of 44 bytes. */
export const measuresOf = (samples: number) => ({
  samples,
  duration: samples / sampleRate,
  bytes: 2 * samples + 44,
});

export function isMeasured({ samples, duration, bytes }: ReturnType<typeof measuresOf>): boolean {
  const measures = measuresOf(samples);
  return duration === measures.duration && bytes === measures.bytes;
}

/** Whether the parts follow each other from the beginning, without a gap. */
export const isGapless = (parts: VoicePart[]) =>
  parts.every(
    (part, index) =>
      part.index === index &&
      part.startSample === (parts[index - 1]?.endSample ?? 0) &&
      part.samples === part.endSample - part.startSample &&
      isMeasured(part),
  );
