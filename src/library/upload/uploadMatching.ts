import { demand } from "@/core/records";
import { sha256 } from "@/platform/random";
import { uploadMedia } from "../uploadRules";
import type { UploadReceipt } from "./uploadReceipt";

/** What the user picked, photographed or recorded. */
export interface UploadItem {
  uri: string;
  name: string;
  /** In bytes. */
  size?: number;
  imageWidth?: number;
  imageHeight?: number;
  /** Its content, where the picker offers it. */
  file?: Blob;
}

/** The item as the library takes it, or the reason why it doesn't. */
export const itemMedia = ({ name, size, file }: UploadItem) =>
  uploadMedia(name, size ?? file?.size ?? 0);

const markFields = [
  "sourceProfile",
  "sourcePurpose",
  "sourceSlot",
  "voiceSampleProfile",
  "audioSourceProfile",
  "videoSourceProfile",
  "audioExtractProfile",
  "recordedAudioProfile",
] as const;

/** Ties an upload to the place in a tool that asked for it; the library's own uploads have none. */
export type UploadMark = Pick<UploadReceipt, (typeof markFields)[number]>;

export const isSameEntry = (one: UploadMark, other: UploadMark) =>
  markFields.every((field) => one[field] === other[field]);

export const isSameFile = (one: UploadReceipt, other: UploadReceipt) =>
  one.name === other.name && one.size === other.size && one.parentId === other.parentId;

/** Nothing when the two have no key in common. */
export function isSameContent(one: UploadReceipt, other: UploadReceipt): boolean | undefined {
  for (const key of ["videoFileKey", "sourceSha256", "sourceMd5"] as const) {
    if (one[key] && other[key]) return one[key] === other[key];
  }
  return undefined;
}

/**
 * Whether an unfinished upload may be of the file that is to be uploaded now, which would then take
 * its space twice. Names tell little of a file that a tool hands over, so there its content decides,
 * and each of a tool's pictures is an upload of its own.
 */
export function isUploadInTheWay(
  other: UploadReceipt,
  upload: UploadReceipt,
  isHandedOver: boolean,
): boolean {
  if (!isSameFile(other, upload)) return false;
  if (!isHandedOver) return true;
  if (isSameEntry(other, upload)) return isSameContent(other, upload) !== false;
  const areBothPictures = other.sourceProfile !== undefined && upload.sourceProfile !== undefined;
  return !areBothPictures;
}

/** Nobody speaks the same thing twice: the phone may hold the only copy. */
export const isRecording = ({ recordedAudioProfile, voiceSampleProfile }: UploadMark) =>
  (recordedAudioProfile ?? voiceSampleProfile) !== undefined;

/** What a receipt keeps of a tool's file, so that it can be known again. */
export async function contentKeys(mark: UploadMark, item: UploadItem) {
  const { imageWidth, imageHeight, file } = item;
  if (mark.videoSourceProfile) return file ? { videoFileKey: await videoFileKey(file) } : {};
  const isHashed = mark.sourceProfile ?? mark.voiceSampleProfile ?? mark.recordedAudioProfile;
  const keys = isHashed && file ? { sourceSha256: await contentSha256(file) } : {};
  return mark.sourceProfile ? { imageWidth, imageHeight, ...keys } : keys;
}

const contentSha256 = async (file: Blob) => sha256(new Uint8Array(await file.arrayBuffer()));

/** Refuses another file than the one that the upload was begun with. */
export async function demandSameItem(receipt: UploadReceipt, item: UploadItem) {
  const { name, size } = itemMedia(item);
  const isSame = name === receipt.name && size === receipt.size;
  demand(isSame, "请选择与原上传回执名称和大小一致的原文件");
  if (receipt.videoFileKey) {
    const key = item.file && (await videoFileKey(item.file));
    demand(key === receipt.videoFileKey, "所选人物视频与原上传内容不一致，请选择原视频");
  }
  if (receipt.sourceSha256) {
    demand(item.file, "请重新选择原图片以核对内容");
    const digest = await contentSha256(item.file);
    demand(digest === receipt.sourceSha256, "所选图片与原上传内容不一致，请选择原图片");
  }
}

const sliceBytes = 4 * 1024 * 1024;

/** Tells whether two films are the same, without holding more than a slice of either. */
export async function videoFileKey(file: Blob): Promise<string> {
  let digests = "";
  for (let start = 0; start < file.size; start += sliceBytes) {
    const slice = await file.slice(start, start + sliceBytes).arrayBuffer();
    digests += await sha256(new Uint8Array(slice));
  }
  const pairs = digests.match(/../g) ?? [];
  return sha256(Uint8Array.from(pairs, (pair) => Number.parseInt(pair, 16)));
}
