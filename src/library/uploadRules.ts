import { demand } from "@/core/records";

const mediaTypes = new Map([
  ["mp4", "video/mp4"],
  ["mov", "video/quicktime"],
  ["m4v", "video/mp4"],
  ["webm", "video/webm"],
  ["mp3", "audio/mpeg"],
  ["wav", "audio/wav"],
  ["m4a", "audio/mp4"],
  ["aac", "audio/aac"],
  ["ogg", "audio/ogg"],
  ["flac", "audio/flac"],
  ["png", "image/png"],
  ["jpg", "image/jpeg"],
  ["jpeg", "image/jpeg"],
  ["webp", "image/webp"],
  ["gif", "image/gif"],
]);

const megabyte = 1024 * 1024;

function largestMegabytes(mime: string): number {
  if (mime.startsWith("video/")) return 500;
  return mime.startsWith("audio/") ? 50 : 20;
}

/** The rules for a file that is to go into a library; its type follows from its name. */
export function uploadMedia(name: string, size: number) {
  const isNamed = name.trim() !== "" && name.length <= 160;
  // biome-ignore lint/suspicious/noControlCharactersInRegex: control characters are what it refuses
  demand(isNamed && !/[\u0000-\u001f/\\]/.test(name), "文件名称无效");
  const mime = mediaTypes.get(extensionOf(name));
  demand(mime, "请选择支持的视频、音频或图片文件");
  const most = largestMegabytes(mime);
  const isFitting = Number.isSafeInteger(size) && size >= 1 && size <= most * megabyte;
  demand(isFitting, `此类文件最大支持 ${most} MB`);
  return { name, mime, size };
}

const extensionOf = (name: string) => name.slice(name.lastIndexOf(".") + 1).toLowerCase();
