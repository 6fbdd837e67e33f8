import * as v from "valibot";
import { label, reader, wholeNumber } from "@/core/records";
import { editTools } from "@/pictures/edits/editTools";
import {
  photoTranslationDescription,
  readPhotoTranslationOptions,
  translationLanguagesOf,
} from "@/pictures/translation/translationOptions";
import type { Tool } from "../../orders/family";
import { usedFile } from "../avatars/usedFile";
import { editOrder } from "./editOrder";

const tool = editTools[336];

const readRequest = reader(
  v.object({ model: label(), sourceId: wholeNumber(1), nativeOptions: v.unknown() }),
  "翻译内容无法读取，请核对照片和语言",
);

/** A photo with its words in another language. */
export const translating: Tool = {
  name: { profileId: tool.profileId },
  title: tool.title,
  readOrder(fields, workshop) {
    const { model, sourceId, nativeOptions } = readRequest(fields);
    const { source, target } = translationLanguagesOf(nativeOptions);
    return editOrder(workshop, tool, {
      model,
      photo: usedFile(workshop, sourceId, "照片"),
      prompt: photoTranslationDescription(nativeOptions),
      change: { kind: "translation", from: source.code, to: target.code },
      nativeOptions: readPhotoTranslationOptions(nativeOptions),
    });
  },
};
