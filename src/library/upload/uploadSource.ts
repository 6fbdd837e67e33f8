import { nativeCache } from "@/core/media/nativeCache";
import type { CacheKind } from "@/core/media/nativeCacheJournal";
import { demand } from "@/core/records";
import type { PictureSize } from "@/platform/Picture";
import { pickers } from "@/platform/pickers";
import { demandOffered, type LibraryChoice, type Media } from "../browse/libraryChoice";
import { pickReferenceImages } from "../chooseReferenceImage";
import type { CloudFile } from "../cloudRecords";
import type { UploadItem, UploadMark } from "./uploadMatching";

/** A file, and the media cache's hold on it. */
export interface HeldItem {
  item: UploadItem;
  leaseId: string;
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
  /** Whoever leaves the page wants the file no longer. */
  endsWhenLeft: boolean;
  /** Learns of an upload before the service does. */
  onReceiptSaved?(requestId: string): unknown;
  /** Takes the finished file over; until that has worked the upload isn't forgotten, unless the file is of no use. */
  accept?(file: CloudFile, size?: PictureSize): unknown;
}

export interface TeamMember {
  accountId: string;
  teamId: number;
}

/** The library's own uploads. */
export const librarySource = (member: TeamMember, choice: LibraryChoice): UploadSource => ({
  mark: {},
  isHandedOver: false,
  demandFitting: (media) => demandChosenKind(media, choice),
  take: () => pickDocument(member, chosenTypes(choice)),
  endsWhenLeft: false,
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

export const pickDocument = (member: TeamMember, types = allTypes) =>
  pick(member, "document", async () => {
    const picked = await pickers.pickDocument(types);
    return picked && { ...picked, uri: picked.address, name: picked.name ?? "" };
  });

export const pickPicture = (member: TeamMember, from: "camera" | "library") =>
  pick(member, "picker", async () => (await pickReferenceImages(from)).assets?.[0] ?? null);

async function pick(
  { accountId, teamId }: TeamMember,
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
