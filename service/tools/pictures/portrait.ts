import { readFile } from "node:fs/promises";
import * as v from "valibot";
import { label, reader, wholeNumber } from "@/core/records";
import { portraitStyles } from "@/pictures/portrait/portraitStyles";
import {
  portraitExample as exampleOf,
  portraitOperation,
  portraitTool,
} from "@/pictures/portrait/portraitTool";
import { portraitExample } from "../../assets/portraitPictures";
import { portraitSample } from "../../assets/samples";
import type { Tool } from "../../orders/family";
import { refuse } from "../../refusal";
import { remakeOrder } from "./remake";

const { profileId, title } = portraitTool;

const readRequest = reader(
  v.object({ model: label(), sourceId: wholeNumber(1), originalModelId: wholeNumber(1) }),
  "写真内容无法读取，请核对照片和模板",
);

/** The number of "商务形象", where people come in what they wear to work. */
const businessStyles = 105;

export const portrait: Tool = {
  name: { profileId },
  title,
  async readOrder(fields, workshop) {
    const { model, sourceId, originalModelId } = readRequest(fields);
    const style = portraitStyles.find(({ id }) => id === originalModelId);
    if (!style) refuse(400, "所选写真模板已下架，请重新选择");
    const photo = workshop.file(sourceId);
    const operation = portraitOperation(style.id);
    const { kind: layout, look: text, isWorn } = portraitSample(style.id);
    const isPlain = layout !== "picture" || style.categoryIds.includes(businessStyles);
    const wish = { layout, text, keepsClothes: isPlain && !isWorn };
    const content = await readFile(photo.path);
    await workshop.draw({ kind: "portrayable", photo: content, ...wish });
    return remakeOrder(workshop, {
      profileId,
      model,
      photo,
      operation,
      example: exampleOf(operation),
      shown: await workshop.example(portraitExample(style)),
      // The scene is that of the example.
      paint: (_seed, [photo = new Uint8Array()]) => ({
        kind: "portrait",
        ...wish,
        photo,
        seed: style.id,
        width: 960,
        height: 1280,
      }),
    });
  },
};
