import { refusalOf, refuse } from "../refusal";
import type { Example } from "./examples";
import type { TeamFile, Workshop } from "./family";

/** A file that an order names. Who has deleted it is told which one that was. */
export function usedFile({ file }: Workshop, id: number, title: string): TeamFile {
  try {
    return file(id);
  } catch (error) {
    if (refusalOf(error)?.status === 413) throw error;
    return refuse(409, `原${title}已被删除，请更换后重新报价`);
  }
}

/** What phones compare a file with that a price was made for. */
export const fingerprint = <Kind extends string>(kind: Kind, { record, sha256 }: TeamFile) => ({
  kind,
  fileId: record.id,
  mime: record.mime,
  bytes: record.size,
  sha256,
});

/** The same of a picture. */
export const pictureFingerprint = (picture: TeamFile) => ({
  ...fingerprint("image", picture),
  width: picture.width,
  height: picture.height,
});

/** The same of a picture of the catalogs, which nobody can change. */
export const exampleFingerprint = <Source extends { id: number }>(
  source: Source,
  measures: Example,
) => ({ kind: "image" as const, fileId: source.id, source, mime: "image/jpeg", ...measures });
