import { demand } from "@/core/records";
import type { OrlimTemplate } from "@/templates/orlimTemplateCatalog";
import { orlimTemplates } from "@/templates/orlimTemplateCatalog";
import {
  examplesOf,
  type OrlimExampleCase,
  type OrlimVideoProfile,
  orlimVideoProfile,
} from "../profiles/orlimVideoProfiles";
import type { FrameSlot, VideoForm } from "../protocol/videoForm";
import type { VideoEntry } from "../protocol/videoModels";
import { frameAspect, ratioOfProportion } from "./proportions";

/** Stands in a form that gets a model by itself, once the models are known. */
export const UNBOUND_ORLIM_MODEL = "__unbound_ui__";

/** How the form of a tool is made. */
interface FormShape {
  kind: "text-video" | "image-video";
  /** How many places for pictures there are, where there are places. */
  slots?: 2 | 4;
  /** The ratios that the tool offers, where not the model decides. */
  ratios?: string[];
  resolutions: string[];
  /** What a form begins with, before any model is known. */
  first: Pick<VideoForm, "resolution" | "ratio">;
}

const text: FormShape = {
  kind: "text-video",
  ratios: ["16:9", "9:16"],
  resolutions: ["480p"],
  first: { resolution: "480p", ratio: "16:9" },
};
const goods: FormShape = {
  kind: "image-video",
  ratios: ["9:16", "16:9", "4:3", "3:4", "1:1"],
  resolutions: ["480p"],
  first: { resolution: "480p", ratio: "9:16" },
};
const hd = ["720p"];

const shapes: Record<VideoEntry, FormShape> = {
  301: text,
  405: text,
  408: {
    kind: "image-video",
    resolutions: ["720p", "480p"],
    first: { resolution: "720p", ratio: "16:9" },
  },
  302: {
    kind: "image-video",
    slots: 2,
    resolutions: hd,
    first: { resolution: "720p", ratio: "16:9" },
  },
  303: {
    kind: "image-video",
    slots: 4,
    ratios: ["9:16", "16:9", "1:1"],
    resolutions: hd,
    first: { resolution: "720p", ratio: "9:16" },
  },
  348: goods,
  417: goods,
  418: goods,
};

export const shapeOf = (profileId: VideoEntry): FormShape => shapes[profileId];

export function profileOf(profileId: VideoEntry): OrlimVideoProfile {
  const profile = orlimVideoProfile(profileId);
  demand(profile, "原视频创作入口无效");
  return profile;
}

/** What a new form of the tool has in place of pictures. */
export function emptySlots(profileId: VideoEntry): Pick<VideoForm, "frames" | "frameMode"> {
  const { slots } = shapeOf(profileId);
  if (!slots) return {};
  const frames = Array.from({ length: slots }, (): FrameSlot => null);
  return slots === 4 ? { frames, frameMode: "all" } : { frames };
}

export const templateOf = (profileId: VideoEntry, id: number | undefined) =>
  orlimTemplates.find((template) => template.id === id && template.insId === profileId);

const caseDurations: Partial<Record<VideoEntry, number[]>> = {
  302: [5, 10],
  348: [7, 10, 12, 14, 15],
};

type Source = OrlimTemplate | OrlimExampleCase;

/** The length and the ratio with which a template or an example was made. */
export function originalParameters(profileId: VideoEntry, source: Source) {
  const { duration, proportion, imageUrl, imageList, ratio: aspect } = source;
  const durations = caseDurations[profileId] ?? profileOf(profileId).durations;
  const named = proportion === undefined ? undefined : ratioOfProportion[proportion];
  const isKnown =
    (duration === undefined || durations.includes(duration)) &&
    (proportion === undefined || named !== undefined);
  demand(isKnown, "原版时长或比例与当前功能不一致");
  // A film between two pictures has the shape of the first.
  const isOfFirst = profileId === 302 && imageUrl && imageList?.[0] === imageUrl && aspect;
  const ratio = named ?? (isOfFirst ? frameAspect(aspect) : undefined);
  return { ...(duration !== undefined && { duration }), ...(ratio && { ratio }) };
}

const longCase = 30461;

/** One example of the shop films is longer than what users may write. */
export function orlimPromptLimit(profileId: VideoEntry, prompt: string): number {
  const profile = profileOf(profileId);
  const example =
    profileId === 417 ? examplesOf(profile).find(({ id }) => id === longCase) : undefined;
  const isExample = example?.prompt === prompt;
  return Math.max(profile.maxCharacters, isExample ? prompt.length : 0);
}

/** Some templates are of a length that the tool does not offer otherwise. */
export function orlimDurationAllowed(profileId: VideoEntry, form: VideoForm): boolean {
  const { duration, template } = form;
  if (profileOf(profileId).durations.includes(duration)) return true;
  if (profileId !== 348 || ![7, 12, 14].includes(duration)) return false;
  return template !== undefined && templateOf(348, template.id)?.duration === duration;
}
