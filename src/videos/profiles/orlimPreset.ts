import * as v from "valibot";
import { demand, type RecordOf, reader, wholeNumber } from "@/core/records";
import { orlimTemplates } from "@/templates/orlimTemplateCatalog";
import { nativeReferenceProfiles } from "./nativeReferenceProfiles";
import { examplesOf, orlimVideoProfiles } from "./orlimVideoProfiles";

const readFields = reader(
  v.strictObject({
    kind: v.picklist(["template", "case", "native-case", "native-template"]),
    id: wholeNumber(Number.MIN_SAFE_INTEGER),
    index: wholeNumber(),
  }),
  "原版参考图编号无效",
);

/** A picture of the catalogs that stands in a form in place of a file of the team. */
export type OrlimPreset = RecordOf<typeof readFields>;

/** The tools whose forms take a picture at all. */
const withPictures = [418, 348, 417, 302, 303];

const templates = orlimTemplates.filter(({ insId }) => withPictures.includes(insId));
const cases = orlimVideoProfiles
  .filter(({ insId }) => insId === 408 || withPictures.includes(insId))
  .flatMap(examplesOf);

const shelves: Record<OrlimPreset["kind"], { id: number; imageList?: string[] }[]> = {
  template: templates,
  case: cases,
  "native-case": nativeReferenceProfiles.flatMap((profile) => profile.cases).map(withImageList),
  "native-template": nativeReferenceProfiles
    .flatMap((profile) => profile.templates)
    .map(withImageList),
};

function withImageList({ id, images }: { id: number; images: string[] }) {
  return { id, imageList: images };
}

const addressOf = ({ kind, id, index }: OrlimPreset) =>
  shelves[kind].find((row) => row.id === id)?.imageList?.[index];

export function readOrlimPreset(value: unknown): OrlimPreset {
  const { kind, id, index } = readFields(value);
  const preset = { kind, id, index };
  demand(addressOf(preset), "原版参考图尚未核验");
  return preset;
}

export const orlimPresetUrl = (value: unknown): string => addressOf(readOrlimPreset(value)) ?? "";
