import { demand } from "@/core/records";
import { type CloudFile, readCloudFile } from "@/library/cloudRecords";
import { isPhoto } from "./photoFiles";

/** A photo of the team: the very record that the library gave. */
export function readPhoto(value: unknown, teamId: number, refusal: string): CloudFile {
  const file = readCloudFile(value, teamId);
  const isReady = file.kind === "file" && file.status === "ready" && file.size >= 1;
  demand(isReady && isPhoto(file), refusal);
  return file;
}
