/*
 * Turns the form of a film and the models on offer into tiles for its ratio, length and model. The
 * form and the catalogue are read through their stores, so a change in either builds the
 * parameters anew. The profile decides which tiles appear.
 */
import { useStore } from "zustand";
import { type Parameter, ParameterTiles } from "../page/ParameterTiles";
import { profileOf } from "./rules/orlimVideoRules";
import type { VideoFormPartProps } from "./videoFlow";
import { durationOptions, modelOptions, ratioOptions } from "./videoOptions";

/** How long the film is, its shape, and the model that makes it. */
export function VideoParameters({ flow, profileId }: VideoFormPartProps) {
  return (
    <ParameterTiles
      flow={flow}
      parameters={useParameters({ flow, profileId })}
      isConfirmed={profileOf(profileId).confirmsOptions === true}
      // Only models can be missing; then they are read again.
      findOptions={flow.loadModelChoices}
    />
  );
}

function useParameters({ flow, profileId }: VideoFormPartProps): Parameter[] {
  const form = useStore(flow.store, (state) => state.form);
  const catalogue = useStore(flow.catalogue.store);
  const models = flow.catalogue.modelsFor(form, catalogue);
  const scope = { profileId, form, models };
  const { ratioLabel, sourceAspect, modes, unfitModel } = profileOf(profileId);
  const ratio = { label: ratioLabel, options: ratioOptions(scope) };
  const duration = {
    label: "视频时长",
    value: `${form.duration}秒`,
    options: durationOptions(scope),
  };
  const { name } = models.find(({ id }) => id === form.modelId) ?? {};
  // An empty list counts as no match once the catalogue is known; until then the tile just asks
  // for a choice.
  const none = catalogue.isKnown && models.length === 0 ? "暂无匹配模型" : "请选择";
  const model = {
    label: flow.catalogue.modelLabel,
    value: name === undefined ? none : modes.length > 1 ? `${name} · ${form.resolution}` : name,
    options: modelOptions(scope),
  };
  // A profile with sourceAspect gets no ratio tile, and one whose unfitModel is "replaced" gets no
  // model tile. With both, the length stands alone.
  return [
    ...(sourceAspect ? [] : [ratio]),
    duration,
    ...(unfitModel === "replaced" ? [] : [model]),
  ];
}
