import * as v from "valibot";
import { label, reader, wholeNumber } from "@/core/records";
import {
  portraitExample as exampleOf,
  portraitCatalog,
  portraitOperation,
} from "@/pictures/portrait/portraitCatalog";
import { portraitStyles } from "@/pictures/portrait/portraitStyles";
import { portraitExample } from "../assets/portraitPictures";
import { refuse } from "../refusal";
import type { ImageTool } from "./imageTool";
import { remakeOrder } from "./remake";

const { profileId, title } = portraitCatalog;

const readRequest = reader(
  v.object({ model: label(), sourceId: wholeNumber(1), originalModelId: wholeNumber(1) }),
  "写真内容无法读取，请核对照片和模板",
);

export const portrait: ImageTool = {
  name: { profileId },
  title,
  async readOrder(fields, file, example) {
    const { model, sourceId, originalModelId } = readRequest(fields);
    const style = portraitStyles.find(({ id }) => id === originalModelId);
    if (!style) refuse(400, "所选写真模板已下架，请重新选择");
    const operation = portraitOperation(style.id);
    const { look: text, layout } = style;
    return remakeOrder({
      profileId,
      model,
      photo: file(sourceId),
      operation,
      example: exampleOf(operation),
      shown: await example(portraitExample(style)),
      // The scene is that of the example.
      paint: (_seed, [photo = new Uint8Array()]) => ({
        kind: "portrait",
        text,
        layout,
        photo,
        seed: style.id,
        width: 960,
        height: 1280,
      }),
    });
  },
};
