import type { CloudFile } from "@/library/cloudRecords";

const mostBytes = 10 * 1024 ** 2;

/** What tools that work with a photo take. */
export const isPhoto = ({ mime, size }: Pick<CloudFile, "mime" | "size">) =>
  /^image\/(?:jpeg|png)$/.test(mime) && size <= mostBytes;
