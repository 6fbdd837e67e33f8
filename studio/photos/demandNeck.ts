import { Impossible } from "../refusal";
import { cropped } from "../renderer/paint";
import { alphaOf } from "./mask";
import type { Model } from "./stand";

/** Says no to hair that hangs before a neck: what is behind it isn't on the photo. */
export function demandNeck({ hair, chin: [x, y], unit, jaw }: Model) {
  const half = 0.48 * jaw * unit;
  const neck = { left: x - half, right: x + half, top: y + 0.1 * unit, foot: y + 0.7 * unit };
  const cover = alphaOf(cropped(hair, neck).getContext("2d"));
  if (cover.filter((share) => share > 60).length > 0.12 * cover.length)
    throw new Impossible("照片里的头发挡住了脖子，请换一张头发放在肩后或扎起来的正面照片");
}
