interface SavedSource {
  models: string[];
  /** Of its ids, where that isn't its own name. */
  prefix?: string;
  /** Films have none. */
  mediaKind?: "image" | "audio";
  refusal: string;
}

export const unsavedSound = "原配音作品尚未归档或来源不一致";

const speech = (model: string): SavedSource => ({
  models: [model],
  mediaKind: "audio",
  refusal: unsavedSound,
});

/** What makes works that are listed only once the team's library has them. */
export const savedSources: Record<string, SavedSource | undefined> = {
  music: speech("fun-music-v1"),
  "text-speech": speech("qwen-audio-3.1-tts-next"),
  dubbing: speech("qwen-audio-3.1-tts-next"),
  "photo-avatar-speech": speech("qwen-audio-3.1-tts-next"),
  "photo-avatar-team-speech": speech("qwen-audio-3.1-tts-flash"),
  "clone-dubbing": speech("qwen-audio-3.1-tts-flash"),
  "video-audio": speech("ffmpeg-audio-extract"),
  "link-audio": speech("ffmpeg-audio-extract"),
  "local-cutout": {
    models: ["u2netp", "clipseg-rd64-refined"],
    prefix: "cutout",
    mediaKind: "image",
    refusal: "原透明抠图尚未归档或来源不同",
  },
  "video-avatar": {
    models: ["videoretalk"],
    refusal: "原口播数字人成片尚未归档或来源不同",
  },
  "photo-avatar": {
    models: ["wan2.2-s2v"],
    refusal: "原照片数字人成片尚未归档或来源不同",
  },
};
