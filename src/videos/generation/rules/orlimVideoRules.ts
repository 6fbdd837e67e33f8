/*
 * Looks up the profile of a film tool and works out what follows from it: the mode of its forms,
 * their empty picture slots, and the lengths, ratios and prompt sizes that pass. Functions that
 * start from an id get the profile through profileOf, which refuses a tool without one, so they
 * can read it without a check of their own. Templates are looked up by id and tool together.
 */
import { demand } from "@/core/records";
import type { VideoEntry } from "@/films/videoEntry";
import { type OrlimTemplate, orlimTemplates } from "@/templates/orlimTemplateCatalog";
import { examplesOf, type OrlimExampleCase } from "../../profiles/exampleCase";
import { type OrlimVideoProfile, orlimVideoProfile } from "../../profiles/orlimVideoProfiles";
import { frameAspect, ratioOfProportion } from "../../proportions";
import type { FrameSlot, VideoForm } from "../../videoForm";

export function profileOf(profileId: VideoEntry): OrlimVideoProfile {
  const profile = orlimVideoProfile(profileId);
  demand(profile, "原视频创作入口无效");
  return profile;
}

export const modeOf = ({ photos }: OrlimVideoProfile) => (photos === 0 ? "text" : "reference");

/** What a new form of the tool has in place of pictures. */
export function emptySlots(profileId: VideoEntry): Pick<VideoForm, "frames" | "frameMode"> {
  // A tool for one picture gets no slots, as its picture lies in the references or is a preset.
  // Two photos give [null, null] without a frameMode, three give three nulls with "all".
  // hasItsPictures compares a form with this shape, so both must change together.
  const { photos } = profileOf(profileId);
  if (photos < 2) return {};
  const frames = Array.from({ length: photos }, (): FrameSlot => null);
  return photos > 2 ? { frames, frameMode: "all" } : { frames };
}

export const templateOf = (profileId: VideoEntry, id: number | undefined) =>
  orlimTemplates.find((template) => template.id === id && template.insId === profileId);

type Source = OrlimTemplate | OrlimExampleCase;

/** The length and the ratio with which a template or an example was made. */
export function originalParameters(profileId: VideoEntry, source: Source) {
  const { duration, proportion, imageUrl, imageList, ratio: aspect } = source;
  const { durations, caseDurations = [], templateDurations = [], ...tool } = profileOf(profileId);
  // Lengths that only examples or templates have count here too, or their own settings would be
  // refused.
  const lengths = [...durations, ...caseDurations, ...templateDurations];
  const named = ratioOfProportion(proportion);
  const isKnown =
    (duration === undefined || lengths.includes(duration)) &&
    (proportion === undefined || named !== undefined);
  demand(isKnown, "原版时长或比例与当前功能不一致");
  // The source's aspect is used only for a tool that follows its picture, and only if that picture
  // heads the list. A named proportion goes before it.
  const isOfPicture = tool.sourceAspect && imageUrl && imageList?.[0] === imageUrl && aspect;
  const ratio = named ?? (isOfPicture ? frameAspect(aspect) : undefined);
  // Unknown values are left out, not set to undefined, so spreading the result over a form keeps
  // what the form had.
  return { ...(duration !== undefined && { duration }), ...(ratio && { ratio }) };
}

/** The words of an example may be longer than what users may write. */
export function orlimPromptLimit(profileId: VideoEntry, prompt: string): number {
  const profile = profileOf(profileId);
  // Only the exact words count. With a limit of 500, an example of 620 characters passes at 620,
  // but changing one letter brings the limit back to 500.
  const isExample = examplesOf(profile).some((example) => example.prompt === prompt);
  return Math.max(profile.maxCharacters, isExample ? prompt.length : 0);
}

/** Some examples and templates are of a length that the tool does not offer otherwise. */
export function orlimDurationAllowed(profileId: VideoEntry, form: VideoForm): boolean {
  const { duration, template } = form;
  const { durations, caseDurations = [], templateDurations = [] } = profileOf(profileId);
  if ([...durations, ...caseDurations].includes(duration)) return true;
  // A template's length passes only while the form still carries that template and its length.
  // Without a template this compares undefined with a number and fails.
  const isKept = templateOf(profileId, template?.id)?.duration === duration;
  return isKept && templateDurations.includes(duration);
}
