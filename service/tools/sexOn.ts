import type { Workshop } from "../orders/family";

/** Whether a photo shows a man or a woman; null where it shows no clear face. */
export async function sexOn(
  photo: Uint8Array,
  draw: Workshop["draw"],
): Promise<"man" | "woman" | null> {
  return JSON.parse(String(await draw({ kind: "sex", photo })));
}
