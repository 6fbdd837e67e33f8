import * as v from "valibot";
import { demand, exactly, label, reader, sha256, text, wholeNumber } from "@/core/records";
import { ratio, type VideoModel } from "@/films/videoModels";
import type { CloudFile } from "@/library/cloudRecords";
import { mostPhotoBytes } from "@/paid/photoFiles";

/** How what is made after a sample differs from it: the whole film is taken over, not the way it was made. */
export const madeAnew = {
  executionMode: "whole-sample-reference-reconstruction",
  originalPrivateExecutionRecovered: false,
} as const;

/** What a film is made after, as the service has to name it. */
export interface Sample {
  id: number;
  /** By the field that holds it. */
  named: Record<string, object>;
  source: object;
  /** How many photos are put in. */
  photos: number;
}

export interface InputWords {
  settings: string;
  photo: string;
  sample: string;
  /** The film would lose a part of its sample, or have another shape. */
  cut: string;
}

const photo = v.strictObject({
  fileId: wholeNumber(1),
  kind: v.literal("image"),
  mime: v.picklist(["image/jpeg", "image/png"]),
  bytes: wholeNumber(1, mostPhotoBytes),
  sha256,
  width: wholeNumber(1, 65_536),
  height: wholeNumber(1, 65_536),
});

const film = ({ id, source }: Sample) =>
  v.strictObject({
    fileId: v.literal(id),
    kind: v.literal("video"),
    mime: v.literal("video/mp4"),
    bytes: wholeNumber(1, 134_217_728),
    sha256,
    width: wholeNumber(1, 16_384),
    height: wholeNumber(1, 16_384),
    durationMs: wholeNumber(1, 1_800_000),
    hasAudio: v.boolean(),
    source: exactly(source),
  });

const settings = v.object({
  model: label(200),
  prompt: v.pipe(
    text(10_000),
    v.check((prompt) => prompt.trim() !== ""),
  ),
  duration: wholeNumber(1, 600),
  resolution: label(40),
  aspect_ratio: ratio,
  count: v.literal(1),
  references: v.array(v.unknown()),
});

interface Reference {
  fileId: number;
  kind: "image" | "video";
  mime: string;
  bytes: number;
  sha256: string;
  width: number;
  height: number;
  /** Of the film. */
  durationMs?: number;
}

/** As far as anyone has to know. It also names its sample, for whoever compares it. */
export interface SampleInput extends Omit<v.InferOutput<typeof settings>, "references"> {
  profileId: number;
  references: Reference[];
}

/** Reads what the service priced or made: the user's photos, and the whole film that they follow. */
export function readSampleInput(
  value: unknown,
  profileId: number,
  sample: Sample,
  words: InputWords,
): SampleInput {
  const own = { profileId, ...sample.named };
  const named = Object.entries(own).map(([name, expected]) => [name, exactly(expected)]);
  // Whatever else it says, nobody has agreed to.
  const only = v.strictObject({ ...settings.entries, ...Object.fromEntries(named) });
  reader(only, words.settings)(value);
  const { references, ...input } = reader(settings, words.settings)(value);
  demand(references.length === sample.photos + 1, words.settings);
  const photos = reader(v.array(photo), words.photo)(references.slice(0, -1));
  const shown = reader(film(sample), words.sample)(references.at(-1));
  const [across = 0, down = 0] = input.aspect_ratio.split(":").map(Number);
  const isWhole =
    Math.min(across, down) >= 1 &&
    Math.sign(across - down) === Math.sign(shown.width - shown.height) &&
    input.duration * 1000 >= shown.durationMs &&
    new Set(photos.map(({ fileId }) => fileId)).size === photos.length;
  demand(isWhole, words.cut);
  return { ...own, ...input, references: [...photos, shown] };
}

/** Whether these very photos are put in, each in its place. */
export const hasPhotos = ({ references }: SampleInput, photos: CloudFile[]) =>
  references.length === photos.length + 1 &&
  photos.every(({ id, mime, size }, at) => {
    const used = references[at];
    return used?.fileId === id && used.mime === mime && used.bytes === size;
  });

/** Whether a model takes photos beside a whole film. */
export const takesSample = (model: VideoModel, photos = 1) =>
  model.minImages <= photos &&
  model.maxImages >= photos &&
  model.maxVideos >= 1 &&
  model.maxMediaFiles > photos &&
  (model.maxVideoSeconds ?? 0) > 0;

/** Whether a model can make exactly this. */
export function canMake(model: VideoModel, input: SampleInput): boolean {
  const { references, duration, resolution, aspect_ratio, prompt } = input;
  const isTaken = ({ kind, mime, bytes, durationMs = 0 }: Reference) =>
    kind === "video"
      ? bytes <= model.maxVideoBytes && durationMs <= (model.maxVideoSeconds ?? 0) * 1000
      : bytes <= model.maxImageBytes && model.imageMimes.some((one) => one === mime);
  return (
    takesSample(model, references.length - 1) &&
    model.durations.includes(duration) &&
    model.resolutions.includes(resolution) &&
    model.ratios.includes(aspect_ratio) &&
    prompt.length <= model.maxPromptLength &&
    references.every(isTaken)
  );
}
