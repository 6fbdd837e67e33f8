import type { CloudFile } from "@/library/cloudRecords";

/** What tools that work with a photo take. */
export const photoTypes = ["image/png", "image/jpeg"];
export const mostPhotoBytes = 10 * 1024 * 1024;

export const isPhoto = ({ mime, size }: Pick<CloudFile, "mime" | "size">): boolean =>
  photoTypes.includes(mime) && size <= mostPhotoBytes;
