import { demand } from "@/core/records";
import { type OrlimPreset, readPresetName } from "@/films/videoInput";
import { type OrlimTemplate, orlimTemplates } from "@/templates/orlimTemplateCatalog";
import { examplesOf } from "./exampleCase";
import { nativeReferenceProfiles } from "./nativeReferenceProfiles";
import { orlimVideoProfile, orlimVideoProfiles } from "./orlimVideoProfiles";

/** A film from one picture of anything goes by the user's own, so its templates lend none. */
function lendsPictures({ insId }: OrlimTemplate) {
  const { photos = 0, isCommerce = false } = orlimVideoProfile(insId) ?? {};
  return photos > 1 || isCommerce;
}

const shelves: Partial<Record<string, { id: number; imageList?: string[] }[]>> = {
  template: orlimTemplates.filter(lendsPictures),
  case: orlimVideoProfiles.flatMap(examplesOf),
  "native-case": nativeReferenceProfiles.flatMap(({ cases }) => cases),
  "native-template": nativeReferenceProfiles.flatMap(({ templates }) => templates),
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
