import { readFile } from "node:fs/promises";
import * as v from "valibot";
import { label, reader, wholeNumber } from "@/core/records";
import {
  muscleExample as exampleOf,
  muscleOperation,
  muscleTool,
} from "@/pictures/muscle/muscleTool";
import { muscleExample, training } from "../../assets/musclePictures";
import type { Tool } from "../../orders/family";
import { remakeOrder } from "./remake";

const { profileId, title } = muscleTool;

const readRequest = reader(
  v.object({
    model: label(),
    sourceId: wholeNumber(1),
    sex: v.picklist([1, 2]),
    strengthId: wholeNumber(1),
  }),
  "增肌内容无法读取，请核对照片和强度",
);

export const muscle: Tool = {
  name: { profileId },
  title,
  async readOrder(fields, workshop) {
    const { model, sourceId, ...strength } = readRequest(fields);
    const operation = muscleOperation(strength.sex, strength.strengthId);
    const photo = workshop.file(sourceId);
    await workshop.draw({ kind: "trainable", photo: await readFile(photo.path) });
    return remakeOrder(workshop, {
      profileId,
      model,
      photo,
      operation,
      example: exampleOf(operation),
      shown: await workshop.example(muscleExample(strength)),
      paint: (_seed, [photo = new Uint8Array()]) => ({
        kind: "train",
        photo,
        ...training(strength),
      }),
    });
  },
};
