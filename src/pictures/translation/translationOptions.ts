import * as v from "valibot";
import { demand, reader } from "@/core/records";
import { photoTranslationLanguages } from "./translationLanguages";

const { languages } = photoTranslationLanguages;

const readFields = reader(
  v.strictObject({ sourceLanguageId: v.unknown(), targetLanguageId: v.unknown() }),
  "请核对原拍照翻译的语言选择",
);

/** From which language into which. Only the first of them can be left to find out. */
export function translationLanguagesOf(value: unknown) {
  const { sourceLanguageId, targetLanguageId } = readFields(value);
  const source = languages.find(({ id }) => id === sourceLanguageId);
  const target = languages.find(({ id }) => id === targetLanguageId);
  const isListed = source && target && target.code !== "auto";
  demand(isListed, "源语言或目标语言不属于原拍照翻译列表");
  demand(source !== target, "请选择不同的源语言和目标语言");
  return { source, target };
}

export function readPhotoTranslationOptions(value: unknown) {
  const { source, target } = translationLanguagesOf(value);
  return { sourceLanguageId: source.id, targetLanguageId: target.id };
}

const idOf = (code: string) => languages.find((language) => language.code === code)?.id;

export const defaultPhotoTranslationOptions = () =>
  readPhotoTranslationOptions({ sourceLanguageId: idOf("zh"), targetLanguageId: idOf("en") });

/** Both sides write the instruction by themselves and compare it. */
export function photoTranslationDescription(value: unknown): string {
  const { source, target } = translationLanguagesOf(value);
  return [
    `原拍照翻译源语言：${source.title}（${source.code}）`,
    `原目标语言：${target.title}（${target.code}）`,
  ].join("\n");
}
