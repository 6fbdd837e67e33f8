import { clothes, models } from "@/fashion/catalog/fashionRows";
import { asPerson, modelPresets } from "@/fashion/catalog/modelPresets";
import type { Job, JobOf } from "../../studio/studio";
import { fashionGarments } from "./fashionClothes";
import { fashionPeople } from "./fashionModels";

const size = { width: 768, height: 1024 };

const personNamed = (name = "") => {
  const [text, seed] = fashionPeople[name] ?? [];
  return text && seed ? { text, seed, ...size } : undefined;
};

/** How the studio is told of a model of the catalog, and of a garment. */
export function fashionModel(id: number): JobOf<"mannequin"> | undefined {
  const person = personNamed(models.find((row) => row.id === id)?.name);
  return person && { kind: "mannequin", ...person };
}

export function fashionGarment(id: number): JobOf<"garments"> | undefined {
  const { name = "" } = clothes.find((row) => row.id === id) ?? {};
  const garments = fashionGarments[name];
  return garments && { kind: "garments", garments, ...size };
}

/** Every picture of the fashion pages, by its address below "/fashion/". */
export const fashionPictures = new Map<string, Job>([
  ...models.flatMap(({ id, name }): [string, Job][] => {
    const job = fashionModel(id);
    return job ? [[`models/${name}.png`, job]] : [];
  }),
  ...modelPresets.flatMap(({ picture }): [string, Job][] => {
    const person = personNamed(picture);
    return person ? [[asPerson(`models/${picture}.png`), { kind: "model", ...person }]] : [];
  }),
  ...clothes.flatMap(({ id, file }): [string, Job][] => {
    const job = fashionGarment(id);
    return job ? [[`clothes/${file}`, job]] : [];
  }),
  ["model_popup_0715.png", { kind: "fashionGuide", shows: "model", width: 1125, height: 926 }],
  ["clothe_popup_0715.png", { kind: "fashionGuide", shows: "cloth", width: 1125, height: 927 }],
]);
