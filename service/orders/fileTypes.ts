export type FileType = keyof typeof fileTypes;

/** What tools make, by the ending of the file's name. */
export const fileTypes = {
  jpg: "image/jpeg",
  png: "image/png",
  mp4: "video/mp4",
  mp3: "audio/mpeg",
  wav: "audio/wav",
};
