/*
 * Builds the choices of length, ratio and model for a tool's form, each with the patch that
 * choosing it applies. Lengths and ratios are judged against the models, and the models against
 * the draft form. Which models count depends on the tool: some may switch model to suit a choice,
 * others are held to the one in the form.
 */
import { isOrlimCommerceProfile } from "../profiles/orlimVideoProfiles";
import { CHOOSE_ORLIM_MODEL, type VideoForm } from "../protocol/videoForm";
import type { VideoEntry, VideoModel } from "../protocol/videoModels";
import { supportsDraftParameters } from "../rules/orlimModels";
import { profileOf } from "../rules/orlimVideoRules";

export interface VideoOption {
  title: string;
  note?: string;
  isChosen: boolean;
  /** No model could make the film then. */
  isOff: boolean;
  /** What changes in the form. */
  change: Partial<VideoForm>;
}

interface OptionScope {
  profileId: VideoEntry;
  form: VideoForm;
  /** Those that the tool can use. */
  models: VideoModel[];
}

const takesAnyModel = (profileId: VideoEntry) =>
  profileId === 303 || profileId === 405 || isOrlimCommerceProfile(profileId);

export const namesRatios = (profileId: VideoEntry) =>
  profileId === 303 || isOrlimCommerceProfile(profileId);

/** Where the model stays when another length or ratio is chosen, only what it makes is on offer. */
function isMadeBySome(
  { profileId, form, models }: OptionScope,
  test: (model: VideoModel) => boolean,
) {
  // With models that make 5 and 5 or 10 seconds, 10 stays on offer where any model will do, but is
  // off elsewhere while the first is chosen.
  const available = takesAnyModel(profileId)
    ? models
    : models.filter(({ id }) => id === form.modelId);
  // With no model to judge by, nothing is turned off.
  return available.length === 0 || available.some(test);
}

export const durationOptions = (scope: OptionScope): VideoOption[] =>
  profileOf(scope.profileId).durations.map((duration) => ({
    title: `${duration}秒`,
    isChosen: duration === scope.form.duration,
    isOff: !isMadeBySome(scope, ({ durations }) => durations.includes(duration)),
    change: { duration },
  }));

const turned = [
  { name: "16:9", title: "横屏" },
  { name: "9:16", title: "竖屏" },
];

export function ratioOptions(scope: OptionScope): VideoOption[] {
  const named = profileOf(scope.profileId).ratios.map(({ name }) => ({ name, title: name }));
  return (namesRatios(scope.profileId) ? named : turned).map(({ name: ratio, title }) => ({
    title,
    isChosen: ratio === scope.form.ratio,
    isOff: !isMadeBySome(scope, ({ ratios }) => ratios.includes(ratio)),
    change: { ratio },
  }));
}

/** Those that can make the film come first, the one that was gone last time after them. */
export function modelOptions({ profileId, form, models }: OptionScope): VideoOption[] {
  const { modelId, lastUnavailableModel, resolution: chosen } = form;
  const lacksModel = modelId === CHOOSE_ORLIM_MODEL && lastUnavailableModel !== undefined;
  // Profile 303 turns models off only while its former model is missing; otherwise its list stays
  // open whatever the draft holds.
  const isStrict = lacksModel || (profileId !== 303 && takesAnyModel(profileId));
  const options = models.flatMap((model) => {
    const offered = ["720p", "480p"].filter((name) => model.resolutions.includes(name));
    // For 408 a model gives one row per resolution it has of these two, and none if it has
    // neither. Other tools get one row per model at the form's resolution.
    return (profileId === 408 ? offered : [chosen]).map((resolution) => {
      const isOff = isStrict && !supportsDraftParameters(model, { ...form, resolution });
      const wasGone = lacksModel && model.id === lastUnavailableModel;
      const name = profileId === 408 ? `${model.name} · ${resolution}` : model.name;
      // Being unfit outranks having been gone, in the note as in the place.
      const note = isOff ? " · 不支持当前参数" : wasGone ? " · 上次未开放" : "";
      return {
        title: name + note,
        isChosen: model.id === modelId && resolution === chosen,
        isOff,
        change: { modelId: model.id, ...(profileId === 408 && { resolution }) },
        place: isOff ? 2 : wasGone ? 1 : 0,
      };
    });
  });
  // The sort is stable, so places 0, 2, 1, 0 become 0, 0, 1, 2 with the two zeros still in
  // catalogue order.
  return options.sort((one, other) => one.place - other.place);
}
