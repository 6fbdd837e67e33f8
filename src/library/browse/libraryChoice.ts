import { demand } from "@/core/records";
import type { CloudFile } from "../cloudRecords";

export interface Media {
  mime: string;
  /** In bytes. */
  size: number;
}

/** Narrows a library to the files that a tool can use. */
export interface LibraryChoice {
  mediaKind?: "video";
  allowedMediaKinds?: readonly ("image" | "video" | "audio")[];
  /** Sound, or films with sound, for cloning a voice. */
  voiceSample?: boolean;
}

const largestSample = 50 * 1024 * 1024;

/** Refuses, with the reason, a file that the tool can't use. */
export function demandOffered(
  { mime, size }: Media,
  choice: LibraryChoice,
  noSample = "请选择50MB以内的音频或视频样本",
) {
  const { allowedMediaKinds: kinds, voiceSample, mediaKind } = choice;
  const isAllowed = !kinds || kinds.some((kind) => mime.startsWith(`${kind}/`));
  demand(isAllowed, "所选模型不支持此类参考素材");
  const isSample = /^(audio|video)\//.test(mime) && size <= largestSample;
  demand(!voiceSample || isSample, noSample);
  demand(mediaKind !== "video" || mime.startsWith("video/"), "请选择视频文件");
}

/** Folders always lead on. */
export function isOffered(file: CloudFile, choice: LibraryChoice): boolean {
  if (file.kind === "folder") return true;
  try {
    demandOffered(file, choice);
    return true;
  } catch {
    return false;
  }
}
