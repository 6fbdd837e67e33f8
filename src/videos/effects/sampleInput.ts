import * as v from "valibot";
import { demand, exactly, label, reader, sha256, text, wholeNumber } from "@/core/records";
import { ratio, type VideoModel } from "@/films/videoModels";
import type { CloudFile } from "@/library/cloudRecords";
import { mostPhotoBytes } from "@/paid/photoFiles";
import { refusing } from "@/paid/receiptReader";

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
  /** Of a file that is not what it says, and of one that says more than it has to. */
  file: string;
  fields: string;
  sample: string;
  /** The film would lose a part of its sample, or have another shape. */
  cut: string;
}

const measures = (kind: "image" | "video", mostBytes: number, longest: number) => ({
  fileId: wholeNumber(1),
  kind: v.literal(kind),
  bytes: wholeNumber(1, mostBytes),
  sha256,
  width: wholeNumber(1, longest),
  height: wholeNumber(1, longest),
});

const photo = {
  ...measures("image", mostPhotoBytes, 65_536),
  mime: refusing(v.picklist(["image/jpeg", "image/png"]), "原主体照片格式不同"),
};

const film = ({ source }: Sample, refusal: string) => ({
  ...measures("video", 134_217_728, 16_384),
  mime: refusing(v.literal("video/mp4"), refusal),
  durationMs: refusing(wholeNumber(1, 1_800_000), refusal),
  hasAudio: refusing(v.boolean(), refusal),
  source: refusing(exactly(source), refusal),
});

/** Whatever else a file says, nobody has agreed to. */
function readFile<Fields extends v.ObjectEntries>(
  value: unknown,
  fields: Fields,
  words: InputWords,
) {
  const file = reader(v.object(fields), words.file)(value);
  reader(v.strictObject(fields), words.fields)(value);
  return file;
}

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
  const only = v.strictObject({ ...settings.entries, ...Object.fromEntries(named) });
  reader(only, words.settings)(value);
  const { references, ...input } = reader(settings, words.settings)(value);
  demand(references.length === sample.photos + 1, words.settings);
  const photos = references.slice(0, -1).map((one) => readFile(one, photo, words));
  const shown = readFile(references.at(-1), film(sample, words.sample), words);
  demand(shown.fileId === sample.id, words.sample);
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
  Math.min(model.maxImageBytes, model.maxVideoBytes, model.maxVideoSeconds ?? 0) > 0;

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
