import * as v from "valibot";
import { label, reader, wholeNumber } from "@/core/records";
import { editTools } from "@/pictures/edits/editTools";
import {
  interiorDescription,
  interiorWish,
  readInteriorOptions,
} from "@/pictures/interior/interiorOptions";
import type { Tool } from "../../orders/family";
import { usedFile } from "../avatars/usedFile";
import { editOrder } from "./editOrder";

const tool = editTools[338];

const readRequest = reader(
  v.object({ model: label(), sourceId: wholeNumber(1), nativeOptions: v.unknown() }),
  "装修内容无法读取，请核对照片和风格",
);

/** A place in another style. */
export const decorating: Tool = {
  name: { profileId: tool.profileId },
  title: tool.title,
  readOrder(fields, workshop) {
    const { model, sourceId, nativeOptions } = readRequest(fields);
    return editOrder(workshop, tool, {
      model,
      photo: usedFile(workshop, sourceId, "照片"),
      prompt: interiorDescription(nativeOptions),
      change: { kind: "interior", ...interiorWish(nativeOptions) },
      nativeOptions: readInteriorOptions(nativeOptions),
    });
  },
};
