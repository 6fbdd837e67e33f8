import { homeTools } from "@/home/tools";

/** Pictures and sounds; films have none. */
type MediaKind = "image" | "audio";

interface WorkSource {
  /** How lists name it. */
  source: string;
  /** Where the service takes its orders, and the tool there, if others on the path make something else. */
  path?: string;
  tool?: number;
  mediaKind?: MediaKind;
  /** What one of its works is called, where that isn't its model. */
  title?: string;
  /** Where films of it are found in the gallery. */
  group?: "AI视频生成" | "分身成片";
  /** The page that makes them, where an order names no tool: one by its id, or that of the team's voices. */
  page?: number | "voices";
  /** Phones ask its tasks how they stand, so a work is listed from the start, under the task's own id. */
  isFollowed?: true;
  /** What its works say they were made by. */
  models?: string[];
  /** Of their ids, where that isn't the source. */
  prefix?: string;
  /** They are listed once the team's library has them; any other is refused with these words. */
  refusal?: string;
}

export const unsavedSound = "原配音作品尚未归档或来源不一致";

const sound = (source: string, model: string, title: string): WorkSource => ({
  source,
  path: `mobile/${source}`,
  mediaKind: "audio",
  title,
  models: [model],
  refusal: unsavedSound,
});

/**
 * All that makes works, with what the app and the service have to know of it. Whoever makes another kind
 * adds a row. Lists and stored records name the sources, so each keeps its name as long as it makes works.
 * Texts are none: the whole team sees works, but only whoever ordered a text finds it, in the records of its
 * tool.
 */
export const workSources: WorkSource[] = [
  {
    source: "cloud-generation",
    path: "mobile/image",
    mediaKind: "image",
    title: homeTools[306].title,
    page: 306,
    isFollowed: true,
  },
  {
    source: "cloud-generation",
    path: "mobile/video",
    title: "AI视频生成",
    group: "AI视频生成",
    isFollowed: true,
  },
  {
    source: "novel-composition",
    path: "mobile/novel-workflows/compose",
    models: ["小说推文视频"],
    group: "AI视频生成",
  },
  {
    source: "video-avatar",
    path: "mobile/video-avatar",
    title: homeTools[327].title,
    group: "分身成片",
    models: ["videoretalk"],
    refusal: "原口播数字人成片尚未归档或来源不同",
  },
  {
    source: "photo-avatar",
    path: "mobile/photo-avatar",
    title: homeTools[346].title,
    group: "分身成片",
    models: ["wan2.2-s2v"],
    refusal: "原照片数字人成片尚未归档或来源不同",
  },
  {
    source: "local-cutout",
    path: "mobile/cutout",
    mediaKind: "image",
    title: homeTools[316].title,
    page: 316,
    models: ["u2netp", "clipseg-rd64-refined"],
    prefix: "cutout",
    refusal: "原透明抠图尚未归档或来源不同",
  },
  sound("music", "fun-music-v1", "AI音乐"),
  sound("text-speech", "qwen-audio-3.1-tts-next", homeTools[324].pageTitle),
  sound("dubbing", "qwen-audio-3.1-tts-next", "AI主播配音"),
  sound("photo-avatar-speech", "qwen-audio-3.1-tts-next", "照片数字人配音"),
  {
    ...sound("photo-avatar-team-speech", "qwen-audio-3.1-tts-flash", "照片数字人配音"),
    path: "mobile/speech",
    tool: 346,
  },
  {
    ...sound("clone-dubbing", "qwen-audio-3.1-tts-flash", "复刻音色配音"),
    path: "mobile/speech",
    page: "voices",
  },
  sound("video-audio", "ffmpeg-audio-extract", "提取音频"),
  sound("link-audio", "ffmpeg-audio-extract", "链接提取音频"),
];

interface Made {
  source?: string;
  mediaKind?: MediaKind;
}

/** What made a work. */
export const sourceOf = ({ source, mediaKind }: Made): WorkSource | undefined => {
  const rows = workSources.filter((row) => row.source === source);
  return rows.find((row) => row.mediaKind === mediaKind) ?? rows[0];
};
