import { demand } from "@/core/records";
import { type CloudFile, readCloudFile } from "@/library/cloudRecords";

/** What tools that work with a photo take. */
export const photoTypes = ["image/png", "image/jpeg"];
export const mostPhotoBytes = 10 * 1024 * 1024;

export const isPhoto = ({ mime, size }: Pick<CloudFile, "mime" | "size">): boolean =>
  photoTypes.includes(mime) && size <= mostPhotoBytes;

/** A photo of the team: the very record that the library gave. */
export function readPhoto(value: unknown, teamId: number, refusal: string): CloudFile {
  const file = readCloudFile(value, teamId);
  const isReady = file.kind === "file" && file.status === "ready" && file.size >= 1;
  demand(isReady && isPhoto(file), refusal);
  return file;
}
