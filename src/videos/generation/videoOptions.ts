/*
 * Turns the profile of a tool, the form and the usable models into the choices of the option
 * sheets. Each choice carries the change to the form that picking it makes, and isOff tells that
 * it is shown but can't be picked. Lengths and ratios are held against the models through
 * isMadeBySome, models against the form's settings.
 */
import type { VideoEntry } from "@/films/videoEntry";
import type { VideoModel } from "@/films/videoModels";
import type { VideoOption } from "../page/OptionSheet";
import { CHOOSE_ORLIM_MODEL, type VideoForm } from "../videoForm";
import { supportsDraftParameters } from "./rules/orlimModels";
import { profileOf } from "./rules/orlimVideoRules";

interface OptionScope {
  profileId: VideoEntry;
  form: VideoForm;
  /** Those that the tool can use. */
  models: VideoModel[];
}

/** Where the model stays when another length or ratio is chosen, only what it makes is on offer. */
function isMadeBySome(
  { profileId, form, models }: OptionScope,
  test: (model: VideoModel) => boolean,
) {
  // With unfitModel set, any model may come to make the film, so one that can is enough. Else only
  // the chosen model counts.
  const available = profileOf(profileId).unfitModel
    ? models
    : models.filter(({ id }) => id === form.modelId);
  // With no model to ask, nothing is ruled out.
  return available.length === 0 || available.some(test);
}

export const durationOptions = (scope: OptionScope): VideoOption[] =>
  profileOf(scope.profileId).durations.map((duration) => ({
    title: `${duration}秒`,
    isChosen: duration === scope.form.duration,
    isOff: !isMadeBySome(scope, ({ durations }) => durations.includes(duration)),
    change: { duration },
  }));

export const ratioOptions = (scope: OptionScope): VideoOption[] =>
  profileOf(scope.profileId).ratios.map(({ name: ratio, title = ratio }) => ({
    title,
    isChosen: ratio === scope.form.ratio,
    isOff: !isMadeBySome(scope, ({ ratios }) => ratios.includes(ratio)),
    change: { ratio },
  }));

/** Those that can make the film come first, the one that was gone last time after them. */
export function modelOptions({ profileId, form, models }: OptionScope): VideoOption[] {
  const { modelId, lastUnavailableModel, resolution: chosen } = form;
  const lacksModel = modelId === CHOOSE_ORLIM_MODEL && lastUnavailableModel !== undefined;
  const { modes, unfitModel } = profileOf(profileId);
  // Elsewhere a model is offered even if the settings don't suit it.
  const isStrict = lacksModel || unfitModel === "asked";
  const hasModes = modes.length > 1;
  const options = models.flatMap((model) => {
    const made = modes.flatMap(({ resolution }) =>
      model.resolutions.includes(resolution) ? resolution : [],
    );
    // With several modes a model gives one option for each resolution it shares with the tool, and
    // none if it shares none. With a single mode it gives one option, at the form's resolution.
    return (hasModes ? made : [chosen]).map((resolution) => {
      // Tested with the option's own resolution, not the one now in the form.
      const isOff = isStrict && !supportsDraftParameters(model, { ...form, resolution });
      const wasGone = lacksModel && model.id === lastUnavailableModel;
      const name = hasModes ? `${model.name} · ${resolution}` : model.name;
      const note = isOff ? " · 不支持当前参数" : wasGone ? " · 上次未开放" : "";
      return {
        title: name + note,
        isChosen: model.id === modelId && resolution === chosen,
        isOff,
        change: { modelId: model.id, ...(hasModes && { resolution }) },
        place: isOff ? 2 : wasGone ? 1 : 0,
      };
    });
  });
  // Sorting is stable, so models of the same place keep the order of the list.
  return options.sort((one, other) => one.place - other.place);
}
