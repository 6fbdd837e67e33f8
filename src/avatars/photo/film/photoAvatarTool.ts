import * as v from "valibot";
import { sampleRate } from "@/avatars/drivingVoice";
import { absent, text, uuid, wholeNumber } from "@/core/records";
import { isSpeakerId, validPhotoSpeechPitch, validPhotoSpeechRate } from "../photoSpeech";

export const profileId = 346;

/** Of the whole voice, and of what is spoken at a time. */
export const mostSamples = { voice: 180 * sampleRate, part: 18 * sampleRate };

export const mostSoundBytes = 50 * 1024 * 1024;

/** One of the catalog's faces, or a photo of the team. */
export const characterChoice = v.variant("kind", [
  v.object({ kind: v.literal("builtin"), id: v.number() }),
  v.object({ kind: v.literal("file"), fileId: wholeNumber(1) }),
]);

const script = {
  requestId: uuid,
  text: v.pipe(text(500), v.regex(/\S/)),
  rate: v.custom<number>(validPhotoSpeechRate),
  pitch: v.custom<number>(validPhotoSpeechPitch),
};

/** A script and the request by which it was spoken, by a voice of the team or by a speaker. */
export const spokenScript = v.union([
  v.object({ ...script, kind: v.literal("team-voice"), teamVoiceId: uuid, speakerId: absent }),
  v.object({ ...script, kind: absent, speakerId: v.custom<number>(isSpeakerId) }),
]);
