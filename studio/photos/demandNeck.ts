import { Impossible } from "../refusal";
import { cropped, type Dot } from "../renderer/paint";
import { alphaOf } from "./mask";
import type { Model } from "./stand";

/** Says no to a neck that hair or a collar hides: what is behind them isn't on the photo. */
export function demandNeck({ head, hair, chin: [x, y], unit, jaw }: Model) {
  /** How much of a part of the neck, from side to side and so far below the chin, a picture covers. */
  const shareOn = (picture: typeof head, [from, to]: Dot, foot: number) => {
    const [left, right] = [x + from * jaw * unit, x + to * jaw * unit];
    const neck = { left, right, top: y + 0.1 * unit, foot: y + foot * unit };
    const cover = alphaOf(cropped(picture, neck).getContext("2d"));
    return cover.filter((share) => share > 60).length / cover.length;
  };
  if (shareOn(hair, [-0.48, 0.48], 0.7) > 0.12)
    throw new Impossible("照片里的头发挡住了脖子，请换一张头发放在肩后或扎起来的正面照片");
  // A high collar may hide one side only.
  const sides: Dot[] = [
    [-0.35, -0.25],
    [0.25, 0.35],
  ];
  const isHidden = sides.some((side) => shareOn(head, side, 0.5) < 0.4);
  if (isHidden || shareOn(head, [-0.35, 0.35], 0.5) < 0.8)
    throw new Impossible("照片里的衣领挡住了脖子，换装会不自然，请换一张露出脖子的照片");
}
