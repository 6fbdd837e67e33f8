import { useStore } from "zustand";
import { profileOf } from "../rules/orlimVideoRules";
import { type Parameter, ParameterTiles } from "./ParameterTiles";
import type { VideoFormPartProps } from "./videoFlow";
import { durationOptions, modelOptions, namesRatios, ratioOptions } from "./videoOptions";

/** How long the film is, its shape, and the model that makes it. */
export function VideoParameters({ flow, profileId }: VideoFormPartProps) {
  return (
    <ParameterTiles
      flow={flow}
      parameters={useParameters({ flow, profileId })}
      isConfirmed={profileId === 348 || profileId === 405}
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
  const { ratioLabel } = profileOf(profileId);
  const ratio = {
    label: ratioLabel || "视频比例",
    value: namesRatios(profileId) ? form.ratio : form.ratio === "16:9" ? "横屏" : "竖屏",
    options: ratioOptions(scope),
  };
  const duration = {
    label: "视频时长",
    value: `${form.duration}秒`,
    options: durationOptions(scope),
  };
  const { name } = models.find(({ id }) => id === form.modelId) ?? {};
  const none = catalogue.isKnown && models.length === 0 ? "暂无匹配模型" : "请选择";
  const model = {
    label: flow.catalogue.modelLabel,
    value: name === undefined ? none : profileId === 408 ? `${name} · ${form.resolution}` : name,
    options: modelOptions(scope),
  };
  // A film that runs between pictures, or starts from one, has their shape.
  const hasRatio = profileId !== 302 && profileId !== 408;
  return [...(hasRatio ? [ratio] : []), duration, ...(profileId === 303 ? [] : [model])];
}
