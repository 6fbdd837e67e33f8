import { Impossible } from "../refusal";
import { cropped, type Dot, meanOf } from "../renderer/paint";
import { lightOf } from "../renderer/pixels";
import { alphaOf } from "./mask";
import type { Model } from "./stand";

/** Says no to a neck that hair or a collar hides: what is behind them isn't on the photo. */
export function demandNeck({ head, hair, chin: [chin, y], unit, jaw, aside, skin }: Model) {
  const x = chin + aside * unit;
  /** How much of a part of the neck, from side to side and so far below the chin, a picture covers. */
  const shareOn = (picture: typeof head, [from, to]: Dot, foot: number) => {
    const [left, right] = [x + from * jaw * unit, x + to * jaw * unit];
    const neck = { left, right, top: y + 0.1 * unit, foot: y + foot * unit };
    const cover = alphaOf(cropped(picture, neck).getContext("2d"));
    return cover.filter((share) => share > 60).length / cover.length;
  };
  const isBehindHair = shareOn(hair, [-0.48, 0.48], 0.7) > 0.12;
  // A high collar may hide one side only.
  const sides: Dot[] = [
    [-0.35, -0.25],
    [0.25, 0.35],
  ];
  const isHidden = sides.some((side) => shareOn(head, side, 0.5) < 0.4);
  // Black wool is taken for hair or shade, but no neck is so dark below its face.
  const neck = meanOf(head, x - 0.2 * jaw * unit, y + 0.15 * unit, 0.4 * jaw * unit, 0.3 * unit);
  const isBlack = lightOf(neck) < 0.08 * lightOf(skin);
  if (isBehindHair || isHidden || isBlack || shareOn(head, [-0.35, 0.35], 0.5) < 0.8)
    throw new Impossible(
      "照片里的头发或衣领挡住了脖子，换装会不自然，请换一张露出脖子、头发放在肩后的照片",
    );
}
