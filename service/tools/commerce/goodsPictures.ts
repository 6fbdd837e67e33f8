import { readFile } from "node:fs/promises";
import type { JobOf } from "../../../studio/studio";
import { commercePictures } from "../../assets/commercePictures";
import type { TeamFile, Workshop } from "../../orders/family";
import { refuse } from "../../refusal";
import { type ActorPreset, actorPicture } from "./goodsOrder";

const pictureTypes = ["image/jpeg", "image/png", "image/webp"];
const mostBytes = 10 * 1024 ** 2;

/** A picture that a shop has put into its library. */
export function shopPicture(id: number, workshop: Workshop) {
  const found = workshop.file(id);
  const { mime, size } = found.record;
  if (!pictureTypes.includes(mime) || size > mostBytes)
    refuse(409, "图片支持10MB以内的JPG、PNG或WebP格式，请重新选择");
  return {
    file: found,
    record: { fileId: id, kind: "image" as const, sha256: found.sha256 },
    read: () => readFile(found.path),
  };
}

/** The film that a new one follows cut by cut. */
export function shopFilm(id: number, workshop: Workshop): TeamFile {
  const found = workshop.file(id);
  if (!found.record.mime.startsWith("video/")) refuse(409, "请选择一个视频作为参考");
  return found;
}

function actorJob(source: ActorPreset): JobOf<"picture"> {
  const address = actorPicture(source) ?? "";
  const job = commercePictures.get(address.split("/uploads/")[1] ?? "");
  return job?.kind === "picture" ? job : refuse(409, "所选模特已下架，请重新选择");
}

/** Someone of the catalog, who can be painted anew wherever they are needed. */
export async function actorOf(source: ActorPreset, { example }: Workshop) {
  const job = actorJob(source);
  const { sha256 } = await example(job);
  const { text, seed } = job;
  return {
    record: { fileId: source.id, kind: "image" as const, source, sha256 },
    person: { text, seed },
  };
}
