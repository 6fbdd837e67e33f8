import { demand } from "@/core/records";
import { createImageModels, type ImageModel, imageModelsForRatios } from "@/paid/imageModels";
import type { ImageRequest } from "@/paid/imageRequests";
import { canUse, type ImageForm, unboundModel } from "./drawingForm";
import { drawingProfile } from "./drawingProfile";
import type { DrawingView } from "./drawingView";

const ratioNames = drawingProfile.ratios.map(({ name }) => name);

/** The models that can draw, and the one that a form goes to. */
export function createDrawingModels(request: ImageRequest, teamId: number, view: DrawingView) {
  const { models, load } = createImageModels(request, teamId, (list) =>
    imageModelsForRatios(list, ratioNames),
  );

  /** The model that the form names; for a form that names none yet, the first that can draw it. */
  const modelOf = (form: ImageForm) =>
    models
      .getState()
      .list.find((model) =>
        form.modelId === unboundModel ? canUse(model, form) : model.id === form.modelId,
      );

  /** Refuses a form that no model fits; where there is a choice, the list of models opens. */
  async function fitting(form: ImageForm): Promise<ImageModel> {
    if (!modelOf(form)) await load();
    const model = modelOf(form);
    const fits = model && canUse(model, form);
    if (!fits && models.getState().list.length > 0) view.setState({ sheet: "models" });
    demand(model, "请选择支持当前描述、画幅和参考图的图像模型");
    demand(fits, "当前模型不支持这组绘图参数，请选择其他模型");
    return model;
  }

  return { models, load, modelOf, fitting };
}
