import { nativeCache } from "@/core/media/nativeCache";
import type { CacheKind } from "@/core/media/nativeCacheJournal";
import { demand } from "@/core/records";
import { pickers } from "@/platform/pickers";
import { demandOffered, type LibraryChoice, type Media } from "../browse/libraryChoice";
import { chooseReferenceImage } from "../chooseReferenceImage";
import type { CloudFile, UploadReceipt } from "../cloudRecords";
import type { UploadItem, UploadMark } from "./uploadMatching";

/** A file, and the media cache's hold on it. */
export interface HeldItem {
  item: UploadItem;
  leaseId: string;
  /** Already found to be the file of the receipt. */
  isVerified?: true;
}

export interface PictureSize {
  width: number;
  height: number;
}

/** Where uploads get their files from, and who wants them. */
export interface UploadSource {
  mark: UploadMark;
  /** Said to an upload with another mark; the library goes on with any. */
  foreign?: string;
  /** The tool itself gave the picture or film. */
  isHandedOver: boolean;
  /** Refuses, with the reason, a file of no use here. */
  demandFitting(media: Media): void;
  /** Gets a file for a new upload; nothing when the user cancelled. */
  take(): Promise<HeldItem | null>;
  /** Gets the file of an unfinished upload again, at the user's wish or because the cache lost it. */
  retake(receipt: UploadReceipt, isWished: boolean): Promise<HeldItem | null>;
  /** There is a new file to upload where the lost one can't be had again. */
  hasReplacement(): boolean;
  /** Learns of an upload before the service does. */
  onReceiptSaved?(requestId: string): unknown;
  /** Takes the finished file over; until that has worked the upload isn't forgotten. */
  accept?(file: CloudFile, size?: PictureSize): unknown;
}

export interface Holder {
  accountId: string;
  teamId: number;
}

/** The library's own uploads. */
export const librarySource = (holder: Holder, choice: LibraryChoice): UploadSource => ({
  mark: {},
  isHandedOver: false,
  demandFitting: (media) => demandChosenKind(media, choice),
  take: () => pickDocument(holder, chosenTypes(choice)),
  retake: async ({ cacheLeaseId }, isWished) => {
    demand(isWished || !cacheLeaseId, "原文件缓存不可用，请选择原文件重试");
    return pickDocument(holder);
  },
  hasReplacement: () => false,
});

/** Refuses a new file that the tool behind the library can't use. */
export const demandChosenKind = (media: Media, choice: LibraryChoice) =>
  demandOffered(media, choice, "声音样本须为50MB以内的音频或视频");

const allTypes = ["video/*", "audio/*", "image/*"];

export function chosenTypes({ allowedMediaKinds, mediaKind, voiceSample }: LibraryChoice) {
  if (allowedMediaKinds) return allowedMediaKinds.map((kind) => `${kind}/*`);
  if (mediaKind === "video") return ["video/*"];
  return voiceSample ? ["video/*", "audio/*"] : allTypes;
}

export const pickDocument = (holder: Holder, types = allTypes) =>
  pick(holder, "document", async () => {
    const picked = await pickers.pickDocument(types);
    return picked && { ...picked, uri: picked.address, name: picked.name ?? "" };
  });

export const pickPicture = (holder: Holder, from: "camera" | "library") =>
  pick(holder, "picker", async () => (await chooseReferenceImage(from)).assets?.[0] ?? null);

async function pick(
  { accountId, teamId }: Holder,
  kind: CacheKind,
  launch: () => Promise<UploadItem | null>,
): Promise<HeldItem | null> {
  const request = { accountId, teamId, purpose: "upload", kind } as const;
  const chosen = (item: UploadItem | null) => (item ? [item.uri] : []);
  const { value: item, lease } = await nativeCache().acquire(request, launch, chosen);
  if (!item) return null;
  demand(lease, "无法核验所选文件的手机缓存，请重新选择");
  return { item, leaseId: lease.id };
}
