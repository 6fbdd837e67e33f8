import { createHash } from "node:crypto";
import { refusalOf, refuse } from "../refusal";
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

export const sha256Of = (content: string | Uint8Array) =>
  createHash("sha256").update(content).digest("hex");

/** What phones compare a file with that a price was made for. */
export const fingerprint = <Kind extends string>(kind: Kind, { record, sha256 }: TeamFile) => ({
  kind,
  fileId: record.id,
  mime: record.mime,
  bytes: record.size,
  sha256,
});
