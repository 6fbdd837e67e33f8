/*
 * Reads a team's catalogue of video models and fills in limits that are left out. readVideoModels
 * checks the team and the length of the list, then readVideoModel runs several readers over the
 * same raw item and merges what they return. One item that is refused fails the whole catalogue.
 */
import * as v from "valibot";
import { demand, label, type RecordOf, reader, wholeNumber } from "@/core/records";

/**
 * The Set compares values directly, which suits the strings and numbers listed here. A least of 0
 * also admits an empty list.
 */
const distinct = <Entry>(entry: v.GenericSchema<unknown, Entry>, least = 1) =>
  v.pipe(
    v.array(entry),
    v.minLength(least),
    v.check((list) => new Set(list).size === list.length),
  );

export const ratio = v.pipe(v.string(), v.regex(/^\d{1,2}:\d{1,2}$/));

const readSpecification = reader(
  v.object({
    id: label(180),
    name: label(),
    resolutions: distinct(label(40)),
    durations: distinct(wholeNumber(1, 600)),
    ratios: distinct(ratio),
    defaultResolution: v.optional(v.unknown()),
    defaultDuration: v.optional(v.unknown()),
    defaultRatio: v.optional(v.unknown()),
  }),
  "视频模型规格无效",
);

const longestPrompt = 10_000;
const limit = (most: number) => v.optional(wholeNumber(0, most), 0);
const count = limit(100);
const bytes = limit(524_288_000);

/**
 * A missing limit becomes 0 and stays 0, except for the prompt length, where both a missing value
 * and 0 turn into 10,000.
 */
const readLimits = reader(
  v.object({
    maxPromptLength: v.pipe(
      limit(longestPrompt),
      v.transform((length) => length || longestPrompt),
    ),
    minImages: count,
    maxImages: count,
    maxVideos: count,
    maxAudios: count,
    maxMediaFiles: limit(300),
    maxImageBytes: bytes,
    maxVideoBytes: bytes,
    maxAudioBytes: bytes,
  }),
  "视频模型素材限制无效",
);

/**
 * There is no default here: a missing length stays missing, and 0 is refused.
 */
const seconds = v.optional(v.pipe(v.number(), v.finite(), v.gtValue(0), v.maxValue(600)));
const readSeconds = reader(
  v.object({ maxVideoSeconds: seconds, maxAudioSeconds: seconds }),
  "视频参考时长限制无效",
);

export const referenceMode = v.picklist(["all", "startEnd"]);
const readModes = reader(
  v.object({ referenceModes: v.optional(distinct(referenceMode, 0)) }),
  "视频参考模式无效",
);

/**
 * A bad value is replaced instead of refused. One unlisted type in imageMimes therefore empties
 * the whole list, not just its own entry.
 */
const readKinds = reader(
  v.object({
    audioOnlySupported: v.fallback(v.boolean(), false),
    imageMimes: v.fallback(v.array(v.picklist(["image/png", "image/jpeg", "image/webp"])), []),
  }),
  "视频模型规格无效",
);

function readVideoModel(value: unknown) {
  const { defaultResolution, defaultDuration, defaultRatio, ...model } = readSpecification(value);
  // A default survives only if the model offers it. With durations 5, 7 and 10, a default of 8 or
  // "5" is dropped and the model is still read.
  const resolution = model.resolutions.find((one) => one === defaultResolution);
  const duration = model.durations.find((one) => one === defaultDuration);
  const aspect = model.ratios.find((one) => one === defaultRatio);
  return {
    ...model,
    ...(resolution !== undefined && { defaultResolution: resolution }),
    ...(duration !== undefined && { defaultDuration: duration }),
    ...(aspect !== undefined && { defaultRatio: aspect }),
    ...readLimits(value),
    ...readSeconds(value),
    ...readModes(value),
    ...readKinds(value),
  };
}

/** What a model of the video service accepts. */
export type VideoModel = RecordOf<typeof readVideoModel>;

export function readVideoModels(reply: unknown, teamId: number): VideoModel[] {
  const catalogue = v.object({
    teamId: v.literal(teamId),
    items: v.pipe(v.array(v.unknown()), v.maxLength(500)),
  });
  const { items } = reader(catalogue, "视频模型目录不属于当前团队")(reply);
  const models = items.map(readVideoModel);
  // Names may repeat, but ids may not.
  demand(new Set(models.map(({ id }) => id)).size === models.length, "视频模型规格无效");
  return models;
}
