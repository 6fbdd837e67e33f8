import { sampleRate } from "@/avatars/drivingVoice";
import type { SynthesisTool } from "@/sounds/synthesis/synthesisForm";
import { mostSamples, profileId } from "../film/photoAvatarTool";
import { readPhotoAvatarSpeechConfig } from "../photoSpeech";

/** How long a photo can speak, in seconds. */
export const longestForPhotos = mostSamples.voice / sampleRate;

/** Speaks the script of a photo in a voice of the catalog. */
export const anchorSpeechTool: SynthesisTool = {
  profileId,
  name: "photo-avatar-speech",
  title: "照片数字人配音",
  longest: 500,
  movesPhoto: true,
  readConfig: readPhotoAvatarSpeechConfig,
};
