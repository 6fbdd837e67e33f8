import { demand } from "@/core/records";
import { type OrlimPreset, readPresetName } from "@/films/videoInput";
import { orlimTemplates } from "@/templates/orlimTemplateCatalog";
import { nativeReferenceProfiles } from "./nativeReferenceProfiles";
import { examplesOf, orlimVideoProfiles } from "./orlimVideoProfiles";

/** A film from one picture of anything goes by the user's own, so its templates lend none. */
const withPictures = orlimVideoProfiles.filter(
  ({ photos, isCommerce }) => photos > 1 || isCommerce,
);

interface Shelved {
  id: number;
  imageList?: string[];
}

const ofNative = (kind: "cases" | "templates"): Shelved[] =>
  nativeReferenceProfiles
    .flatMap((profile) => profile[kind])
    .map(({ id, images }) => ({ id, imageList: images }));

const shelves: Partial<Record<string, Shelved[]>> = {
  template: orlimTemplates.filter((template) =>
    withPictures.some(({ insId }) => insId === template.insId),
  ),
  case: orlimVideoProfiles.flatMap(examplesOf),
  "native-case": ofNative("cases"),
  "native-template": ofNative("templates"),
};

/** Nothing for what stands in other catalogs, or in those of a newer app. */
export const presetAddress = ({ kind, id, index }: { kind: string; id: number; index: number }) =>
  shelves[kind]?.find((row) => row.id === id)?.imageList?.[index];

export function readOrlimPreset(value: unknown): OrlimPreset {
  const preset = readPresetName(value);
  demand(presetAddress(preset), "原版参考图尚未核验");
  return preset;
}

export const orlimPresetUrl = (value: unknown): string =>
  presetAddress(readOrlimPreset(value)) ?? "";
