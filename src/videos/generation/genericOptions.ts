/*
 * Builds the settings of a film as labels, current values and options, where each option carries
 * the change it makes to the form. The models come from the team's list, and the other settings
 * from what the chosen model allows.
 */
import type { VideoModel } from "@/films/videoModels";
import type { VideoOption } from "../page/OptionSheet";
import { defaultVideoForm, type VideoForm } from "../videoForm";

interface GenericSetting {
  label: string;
  value: string;
  options: VideoOption[];
}

/** The models of a team, each with the settings that it begins with. */
export function modelSetting(form: VideoForm, models: VideoModel[]): GenericSetting {
  // When the form's model is not in the list, no option is marked as chosen and the value asks for
  // a new choice.
  const model = models.find(({ id }) => id === form.modelId);
  return {
    label: "生成模型",
    value: model?.name ?? "重新选择模型",
    options: models.map((one) => {
      // A model brings its own defaults, so a length or ratio that it may not offer does not
      // linger from the last one. The mode is part of the change just when it is "reference";
      // otherwise the key is left out and the form's mode stands.
      const { modelId, duration, resolution, ratio, mode } = defaultVideoForm(one);
      const use = one.maxImages > 0 ? "支持图片参考" : "文生视频";
      return {
        title: one.name,
        note: `${one.resolutions.join(" / ")} · ${use}`,
        isChosen: one === model,
        change: {
          modelId,
          duration,
          resolution,
          ratio,
          ...(mode === "reference" && { mode }),
        },
      };
    }),
  };
}

/** What else the model leaves to the user. */
export function otherSettings(form: VideoForm, model?: VideoModel): GenericSetting[] {
  // Without a model the three settings remain, showing the form's values with no options to pick.
  const { durations = [], resolutions = [], ratios = [] } = model ?? {};
  const option = (title: string, isChosen: boolean, change: Partial<VideoForm>): VideoOption => ({
    title,
    isChosen,
    change,
  });
  return [
    {
      label: "时长",
      value: `${form.duration}秒`,
      options: durations.map((duration) =>
        option(`${duration}秒`, duration === form.duration, { duration }),
      ),
    },
    {
      label: "分辨率",
      value: form.resolution,
      options: resolutions.map((resolution) =>
        option(resolution, resolution === form.resolution, { resolution }),
      ),
    },
    {
      label: "画幅",
      value: form.ratio,
      options: ratios.map((ratio) => option(ratio, ratio === form.ratio, { ratio })),
    },
  ];
}
