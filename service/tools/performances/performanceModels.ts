import type { VideoModel } from "@/films/videoModels";

const megabyte = 1024 ** 2;

/** Follows a whole film with the people of photos. Only tools that work so offer it. */
export const performanceModel = {
  id: "tarvo_motion",
  name: "Tarvo 舞动 1.0",
  resolutions: ["720p"],
  durations: Array.from({ length: 26 }, (_, index) => index + 5),
  ratios: ["9:16", "3:4", "2:3", "4:5", "16:9", "4:3", "3:2", "1:1"],
  maxPromptLength: 1000,
  minImages: 1,
  maxImages: 2,
  maxVideos: 1,
  maxMediaFiles: 3,
  maxImageBytes: 10 * megabyte,
  maxVideoBytes: 128 * megabyte,
  maxVideoSeconds: 30,
  imageMimes: ["image/jpeg", "image/png"],
} satisfies Partial<VideoModel>;

/** The price of a second. */
export const pointsPerSecond = 5;
