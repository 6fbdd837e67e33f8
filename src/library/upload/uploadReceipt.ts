import * as v from "valibot";
import { cacheUuid } from "@/core/media/nativeCacheJournal";
import { demand, sha256, wholeNumber } from "@/core/records";
import type { CloudFile } from "../cloudRecords";
import { imageProfiles } from "./imageProfiles";

const md5 = v.pipe(v.string(), v.regex(/^[0-9a-f]{32}$/));

const uploadReceipt = v.object({
  /** The identity of the upload on the service, made before the service hears of it. */
  requestId: v.string(),
  teamId: wholeNumber(1),
  parentId: wholeNumber(),
  sourceProfile: v.optional(v.picklist([...imageProfiles.keys()])),
  sourcePurpose: v.optional(v.literal("photo-avatar-character")),
  sourceSlot: v.optional(wholeNumber()),
  imageWidth: v.optional(wholeNumber(1)),
  imageHeight: v.optional(wholeNumber(1)),
  sourceSha256: v.optional(sha256),
  name: v.string(),
  size: wholeNumber(),
  createdAt: v.optional(v.number()),
  voiceSampleProfile: v.optional(v.literal(327)),
  audioSourceProfile: v.optional(v.literal(346)),
  videoSourceProfile: v.optional(v.literal(327)),
  videoFileKey: v.optional(sha256),
  audioExtractProfile: v.optional(v.picklist([327, 346])),
  recordedAudioProfile: v.optional(v.picklist([327, 346])),
  /** The hold on the source file in the media cache. */
  cacheLeaseId: v.optional(v.custom<string>(cacheUuid)),
  sourceMd5: v.optional(md5),
  /** Known once the service has registered the upload. */
  fileId: v.optional(v.number()),
});

/** An upload that was begun and is not yet seen through. */
export type UploadReceipt = v.InferOutput<typeof uploadReceipt>;

/** Every receipt of a stored list, or none: a list that can't be read must not be written over. */
export function readUploadReceipts(list: unknown, teamId: number): UploadReceipt[] {
  const isOurs = (receipt: UploadReceipt) => receipt.teamId === teamId && isOfOneEntry(receipt);
  const isOurList = v.is(v.array(uploadReceipt), list) && list.every(isOurs);
  demand(isOurList, "原上传回执无法核验");
  return list.map(withoutOldSlot);
}

function isOfOneEntry(receipt: UploadReceipt): boolean {
  const profiles = [
    receipt.sourceProfile,
    receipt.voiceSampleProfile,
    receipt.audioSourceProfile,
    receipt.videoSourceProfile,
    receipt.audioExtractProfile,
    receipt.recordedAudioProfile,
  ];
  const isOfOne = profiles.filter((profile) => profile !== undefined).length <= 1;
  const isKeyed = receipt.videoFileKey === undefined || receipt.videoSourceProfile !== undefined;
  return isOfOne && isKeyed && isValidPicture(receipt);
}

function isValidPicture(receipt: UploadReceipt): boolean {
  const { sourceProfile, sourcePurpose, sourceSlot, imageWidth = 0, imageHeight = 0 } = receipt;
  if (sourceProfile === undefined) return sourcePurpose === undefined && sourceSlot === undefined;
  const slots = imageProfiles.get(sourceProfile)?.slots;
  const isSlotted =
    slots === undefined
      ? sourceSlot === undefined || isOldSlot(receipt)
      : sourceSlot !== undefined && sourceSlot < slots;
  const isSized = imageWidth >= 1 && Number.isSafeInteger(imageWidth * imageHeight);
  return isSlotted && isSized && (sourcePurpose === undefined || sourceProfile === 346);
}

/** Earlier versions gave the one picture of this tool a slot. */
const isOldSlot = ({ sourceProfile, sourceSlot }: UploadReceipt) =>
  sourceProfile === 300 && sourceSlot === 0;

function withoutOldSlot(receipt: UploadReceipt): UploadReceipt {
  if (!isOldSlot(receipt)) return receipt;
  const { sourceSlot: _, ...rest } = receipt;
  return rest;
}

export function assertUploadReceipt(file: CloudFile, receipt: UploadReceipt) {
  const isSame =
    file.workspaceId === receipt.teamId &&
    file.parentId === receipt.parentId &&
    file.name === receipt.name &&
    file.size === receipt.size &&
    file.kind === "file";
  demand(isSame, "服务端上传回执与所选文件不一致，已停止传输");
}
