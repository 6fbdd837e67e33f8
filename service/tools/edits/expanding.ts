import * as v from "valibot";
import { label, reader, wholeNumber } from "@/core/records";
import { editTools } from "@/pictures/edits/editTools";
import {
  outpaintDescription,
  outpaintGeometry,
  readOutpaintOptions,
} from "@/pictures/outpaint/outpaintOptions";
import type { Tool } from "../../orders/family";
import { refuse } from "../../refusal";
import { usedFile } from "../avatars/usedFile";
import { editOrder } from "./editOrder";

const tool = editTools[315];

const readRequest = reader(
  v.object({ model: label(), sourceId: wholeNumber(1), nativeOptions: v.unknown() }),
  "扩图内容无法读取，请核对原图和画布",
);

/** More around a photo. */
export const expanding: Tool = {
  name: { profileId: tool.profileId },
  title: tool.title,
  readOrder(fields, workshop) {
    const { model, sourceId, nativeOptions } = readRequest(fields);
    const photo = usedFile(workshop, sourceId, "图");
    const options = readOutpaintOptions(nativeOptions);
    const geometry = outpaintGeometry(photo, options);
    const { width, height, left, top } = geometry;
    const isLarger = width > photo.width || height > photo.height;
    if (!isLarger) refuse(400, "画布与原图一样大，请调大幅度或选择其他比例");
    return editOrder(workshop, tool, {
      model,
      photo,
      prompt: outpaintDescription(options),
      change: { kind: "expand", width, height, left, top },
      nativeOptions: options,
      geometry,
    });
  },
};
