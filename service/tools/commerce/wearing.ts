import { Impossible, type JobOf } from "../../../studio/studio";
import { wearers } from "../../assets/samples/commerce";
import type { Workshop } from "../../orders/family";
import { refuse } from "../../refusal";
import { sexOn } from "../sexOn";
import type { Person } from "./casting";
import type { GoodsRequest } from "./goodsOrder";
import { fromMarket } from "./markets";

type Draw = Workshop["draw"];
type Place = Pick<JobOf<"picture">, "width" | "height"> & { place?: string };

type Ordered = Pick<GoodsRequest, "sampleId" | "targetMarket">;

/** Whoever wears the clothes of a sample, where the user has chosen nobody. */
export const usualWearer = ({ sampleId = 0, targetMarket }: Ordered): Person => ({
  text: fromMarket(`${wearers[sampleId] ?? "女生 长发"} 棚拍 全身`, targetMarket),
  seed: sampleId,
});

/** The clothes of a photo on someone. Who is painted can stand anywhere. */
export const worn = (photo: Uint8Array, person: Person, place: Place) => ({
  model: "text" in person ? { ...person, ...place } : { photo: person },
  clothes: [{ photo }],
  kept: [],
});

/** Says of each photo why nobody can wear what it shows; nothing if somebody can. */
export const reasonsAgainst = (photos: readonly Uint8Array[], person: Person, draw: Draw) =>
  Promise.all(
    photos.map(async (photo) => {
      try {
        await draw({ kind: "wearable", ...worn(photo, person, { width: 720, height: 1280 }) });
      } catch (error) {
        if (error instanceof Impossible) return error.message;
        throw error;
      }
    }),
  );

/**
 * One garment at least has to be put on, unless a shop shows its clothes on somebody already. Tells whether one is.
 */
export async function demandWearable(photos: readonly Uint8Array[], person: Person, draw: Draw) {
  const reasons = await reasonsAgainst(photos, person, draw);
  const [reason] = reasons;
  if (!reason || reasons.includes(undefined)) return true;
  // A dress on its hanger has the outline of somebody, but no face.
  const wearers = await Promise.all(photos.map((photo) => sexOn(photo, draw)));
  if (!wearers.some(Boolean)) refuse(400, reason);
  return false;
}
