import * as v from "valibot";
import { sha256, wholeNumber } from "@/core/records";
import type { CloudFile } from "@/library/cloudRecords";

/** What tools that work with a photo take. */
export const photoTypes = ["image/png", "image/jpeg"];
export const mostPhotoBytes = 10 * 1024 * 1024;

export const isPhoto = ({ mime, size }: Pick<CloudFile, "mime" | "size">): boolean =>
  photoTypes.includes(mime) && size <= mostPhotoBytes;

/** What records say of a photo that was used. */
export const photoFields = {
  kind: v.literal("image"),
  mime: v.picklist(photoTypes),
  bytes: wholeNumber(1, mostPhotoBytes),
};

const side = wholeNumber(1, 65_536);

/** By what a picture is known again. */
export const pictureMeasures = { sha256, width: side, height: side };
