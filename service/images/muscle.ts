import * as v from "valibot";
import { label, reader, wholeNumber } from "@/core/records";
import {
  muscleExample as exampleOf,
  muscleCatalog,
  muscleOperation,
} from "@/pictures/muscle/muscleCatalog";
import { muscleExample, training } from "../assets/musclePictures";
import type { ImageTool } from "./imageTool";
import { remakeOrder } from "./remake";

const { profileId, title } = muscleCatalog;

const readRequest = reader(
  v.object({
    model: label(),
    sourceId: wholeNumber(1),
    sex: v.picklist([1, 2]),
    strengthId: wholeNumber(1),
  }),
  "增肌内容无法读取，请核对照片和强度",
);

export const muscle: ImageTool = {
  name: { profileId },
  title,
  async readOrder(fields, file, example) {
    const { model, sourceId, ...strength } = readRequest(fields);
    const operation = muscleOperation(strength.sex, strength.strengthId);
    return remakeOrder({
      profileId,
      model,
      photo: file(sourceId),
      operation,
      example: exampleOf(operation),
      shown: await example(muscleExample(strength)),
      paint: (_seed, [photo = new Uint8Array()]) => ({
        kind: "train",
        photo,
        ...training(strength),
      }),
    });
  },
};
