import type { EditTool } from "../edits/editTool";
import {
  defaultPhotoTranslationOptions,
  photoTranslationDescription,
  readPhotoTranslationOptions,
} from "./translationOptions";

export const translationTool = {
  profileId: 336,
  title: "拍照翻译",
  noun: "翻译",
  options: {
    first: defaultPhotoTranslationOptions,
    read: readPhotoTranslationOptions,
    describe: photoTranslationDescription,
  },
} satisfies EditTool;
