import * as v from "valibot";
import { reader } from "@/core/records";
import { voices } from "@/paid/voices/voices";

/** Who reads a script and how. Usual values are left out, as requests and stored forms want it. */
interface PhotoSpeechConfig {
  speakerId: number;
  /** Music under the voice would disturb the lips, so there is none. */
  bgmId: 0;
  rate?: number;
  pitch?: number;
}

export const validPhotoSpeechRate = (value: unknown): value is number =>
  typeof value === "number" && value >= 0.5 && value <= 2 && Number.isInteger(value * 10);

export const validPhotoSpeechPitch = (value: unknown): value is number =>
  typeof value === "number" && Number.isInteger(value) && Math.abs(value) <= 500;

export const defaultPhotoAvatarSpeechConfig = (): PhotoSpeechConfig => ({
  speakerId: 106,
  bgmId: 0,
});

/** The fields that say how a text is spoken, without those that have their usual value. */
export const speechSettings = ({ rate = 1, pitch = 0 }: { rate?: number; pitch?: number }) => ({
  ...(rate !== 1 && { rate }),
  ...(pitch !== 0 && { pitch }),
});

export const isSpeakerId = (value: unknown): value is number =>
  voices.some(({ id }) => id === value);

const readConfig = reader(
  v.strictObject({
    speakerId: v.custom<number>(isSpeakerId),
    bgmId: v.literal(0),
    rate: v.optional(v.custom<number>(validPhotoSpeechRate)),
    pitch: v.optional(v.custom<number>(validPhotoSpeechPitch)),
  }),
  "原照片数字人音色或配音参数不同",
);

export function readPhotoAvatarSpeechConfig(value: unknown): PhotoSpeechConfig {
  const { speakerId, bgmId, ...settings } = readConfig(value);
  return { speakerId, bgmId, ...speechSettings(settings) };
}
