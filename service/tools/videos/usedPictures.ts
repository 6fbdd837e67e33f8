import { readFile } from "node:fs/promises";
import * as v from "valibot";
import { wholeNumber } from "@/core/records";
import { isPhoto } from "@/paid/photoFiles";
import type { Job, JobOf } from "../../../studio/studio";
import { referencePicture } from "../../assets/referencePictures";
import { jobAt } from "../../assets/shelves";
import type { TeamFile, Workshop } from "../../orders/family";
import { exampleFingerprint, pictureFingerprint } from "../../orders/usedFile";
import { refuse } from "../../refusal";

/** A picture of the catalogs, in place of one of the team. */
export const preset = v.strictObject({
  kind: v.picklist(["template", "case", "native-case", "native-template"]),
  id: wholeNumber(1),
  index: wholeNumber(),
});
type Preset = v.InferOutput<typeof preset>;

export const pictureSource = v.union([v.object({ fileId: wholeNumber(1) }), v.object({ preset })]);
type PictureSource = v.InferOutput<typeof pictureSource>;

/** A picture that something is made from. */
export interface UsedPicture {
  /** What phones are told of it, so that they can put it into a form again. */
  record: {
    fileId: number;
    kind: "image";
    source?: Preset;
    mime: string;
    bytes: number;
    sha256: string;
    width: number;
    height: number;
  };
  file?: TeamFile;
  /** What the catalog says that it shows. */
  shows?: string;
  /** A photo, or the words of what was painted for the catalog, which can act. */
  read(): Promise<Uint8Array | JobOf<"picture" | "page">>;
}

export function findPicture(source: PictureSource, workshop: Workshop) {
  return "fileId" in source
    ? ofTeam(workshop.file(source.fileId))
    : ofCatalog(source.preset, workshop);
}

function ofTeam(file: TeamFile): UsedPicture {
  if (!isPhoto(file.record)) refuse(409, "参考图片支持10M以内的jpg/png格式，请重新选择");
  return { record: pictureFingerprint(file), file, read: () => readFile(file.path) };
}

function placeOf({ kind, id, index }: Preset): string {
  if (kind === "native-case") return referencePicture(id, index);
  if (kind === "case") return `/videos/${id}/picture-${index}.jpg`;
  return `/templates/${id}/reference-${index}.jpg`;
}

async function ofCatalog(source: Preset, { example, draw }: Workshop): Promise<UsedPicture> {
  const job = jobAt(placeOf(source));
  if (!job || !("width" in job)) return refuse(409, "所选案例图片已下架，请重新选择");
  const measures = await example(job);
  let photo: Promise<Uint8Array> | undefined;
  return {
    record: exampleFingerprint(source, measures),
    shows: wordsOf(job),
    async read() {
      if (job.kind === "picture" || job.kind === "page") return job;
      photo ??= draw(job);
      return photo;
    },
  };
}

function wordsOf(job: Job): string {
  if (job.kind === "page") return job.title;
  if (job.kind === "bill") return job.prints?.join(" ") ?? "";
  return job.kind === "picture" ? job.text : "";
}
