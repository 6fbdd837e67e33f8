import { nativeCache, stageSelectedUpload } from "@/core/media/nativeCache";
import { demand } from "@/core/records";
import type { PictureSize } from "@/platform/Picture";
import type { LibraryChoice, Media } from "../browse/libraryChoice";
import type { CloudFile } from "../cloudRecords";
import { imageProfiles } from "./imageProfiles";
import { itemMedia, type UploadItem, type UploadMark } from "./uploadMatching";
import {
  chosenTypes,
  demandChosenKind,
  type HeldItem,
  pickDocument,
  pickPicture,
  type TeamMember,
  type UploadSource,
} from "./uploadSource";

/** A place in a tool that takes a file of the phone. */
export interface UploadEntry extends LibraryChoice {
  /** Ties its uploads to it, so that a later start finds them. */
  mark: UploadMark;
  preparing: string;
  retry: string;
  /** Refuses to go on with an upload of another entry. */
  foreign: string;
  limit?: { type: "audio/" | "video/"; most: number; refusal: string };
  /** Where its pictures come from. */
  from?: "library" | "camera";
}

/** What entries of sounds and films say alike. */
export const soundWords = { preparing: "正在准备声音上传…", retry: "重试原声音" };
export const filmWords = { preparing: "正在准备视频上传…", retry: "重试原视频" };

/** The entry of a tool's picture. */
export const pictureEntry = (
  mark: Pick<UploadMark, "sourceProfile" | "sourceSlot" | "sourcePurpose">,
  from: UploadEntry["from"] = "library",
): UploadEntry => ({
  mark,
  from,
  allowedMediaKinds: ["image"],
  preparing: "正在准备图片上传…",
  retry: "重试原图片",
  foreign: "原上传不属于当前创作功能，已保留原回执",
});

/** What a tool says of the file that it wants from the phone. */
export interface DirectInputs extends TeamMember {
  entry: UploadEntry;
  /** The picture or film that the tool has at hand. */
  given?: UploadItem;
  /** The same of a recording, with the media cache's hold on it. */
  recorded?: { asset: UploadItem; cacheLeaseId: string };
  /** The upload to continue. */
  requestId?: string;
  /** Takes the finished file; when it fails, the next start of the entry hands it over again, if it fits. */
  onSelect?(file: CloudFile, size?: PictureSize): unknown;
  /** Learns the id of the upload before anything is sent. */
  onReceiptSaved?(requestId: string): unknown;
  /** Learns that there is nothing left of the upload to continue. */
  onReceiptGone?(): void;
  onComplete?(): void;
  onPickerCancelled?(): void;
}

/** Refuses a film or sound that the entry doesn't take. */
export function demandWithinLimit({ limit }: UploadEntry, { mime, size }: Media) {
  const isWithin = !limit || (mime.startsWith(limit.type) && size <= limit.most);
  demand(isWithin, limit?.refusal ?? "");
}

/** The file that a tool has at hand or asks for. */
export function createDirectSource(inputs: DirectInputs): UploadSource {
  const { entry, given, recorded } = inputs;
  const { mark, foreign, from } = entry;
  /** The hold on a recording ends with its upload, so it can't be taken twice. */
  let isRecordingUsed = false;

  async function pick() {
    const held = await (from
      ? pickPicture(inputs, from)
      : pickDocument(inputs, chosenTypes(entry)));
    if (!held) inputs.onPickerCancelled?.();
    return held;
  }

  return {
    mark,
    foreign,
    isHandedOver: given !== undefined,
    demandFitting(media: Media) {
      demandWithinLimit(entry, media);
      demandChosenKind(media, entry);
    },
    async take() {
      if (recorded && !isRecordingUsed) {
        isRecordingUsed = true;
        return holdRecorded(inputs, recorded);
      }
      const isRecording = mark.recordedAudioProfile !== undefined;
      demand(!isRecording, "原录音缓存不存在，请保留原上传回执核对");
      return given ? stage(inputs, given) : pick();
    },
    // A photo that was just taken is nowhere else.
    endsWhenLeft: from !== "camera" || given !== undefined,
    onReceiptSaved: inputs.onReceiptSaved,
    accept: inputs.onSelect,
  };
}

/** A recording already lies in the cache, under the hold that the recorder took for it. */
async function holdRecorded(
  { accountId, teamId }: TeamMember,
  { asset: item, cacheLeaseId: leaseId }: Required<DirectInputs>["recorded"],
): Promise<HeldItem> {
  const lease = await nativeCache().get(accountId, leaseId);
  const isOwn = lease?.teamId === teamId && lease.purpose === "upload";
  demand(isOwn && lease.uris[0] === item.uri, "原录音不属于当前账号与团队");
  return { item, leaseId };
}

async function stage(
  { accountId, teamId, entry: { mark, from } }: DirectInputs,
  item: UploadItem,
): Promise<HeldItem> {
  // Few tools hand over what the camera has just taken.
  const isTaken = from !== "camera" || imageProfiles.get(mark.sourceProfile ?? 0)?.camera;
  demand(isTaken, "原图片与创作入口不一致");
  const { name, size } = itemMedia(item);
  const { lease, uri } = await stageSelectedUpload(accountId, teamId, { ...item, name, size });
  return { item: { ...item, uri }, leaseId: lease.id };
}
