import { middleOf, range } from "../../renderer/curves";
import type { Piece } from "../piece";

/** So many centimetres below a waist the clips of a hanger end at the latest. */
const deep = 8;

/** From here on two tones aren't of the same plain cloth: red, green and blue together. */
const apart = 75;

type Tone = ArrayLike<number>;

const isNear = (one: Tone, other: Tone) =>
  [0, 1, 2].reduce((sum, part) => sum + Math.abs(one[part]! - other[part]!), 0) < apart;

/** Hangers hold plain skirts and trousers by their waist: where a clip is, the cloth beside it goes on. */
export function withoutClips(piece: Piece): Piece {
  const { picture, origin, scale } = piece;
  const pen = picture.getContext("2d");
  const [top, high] = [Math.round(origin[1]), deep * scale];
  const image = pen.getImageData(0, top, picture.width, high);
  const toneAt = (x: number, y: number) => {
    const at = 4 * (y * picture.width + x);
    return image.data.subarray(at, at + 4);
  };
  const columns = range(picture.width).filter((x) => toneAt(x, high - 1)[3]! > 250);
  const usual = range(high).map((y) =>
    [0, 1, 2].map((part) => middleOf(columns.map((x) => toneAt(x, y)[part]!))),
  );
  const cloth = usual[high - 1]!;
  /** So far down something else is seen, such as a waistband. */
  const depths = columns.map((x) =>
    range(high).findIndex((y) => toneAt(x, y)[3]! > 250 && isNear(toneAt(x, y), cloth)),
  );
  const band = Math.round(middleOf(depths));
  const plain = depths.filter((depth) => depth >= 0);
  if (band < 0 || plain.length < 0.9 * columns.length) return piece;
  // Where one sees through between the clips, there is no waistband but only the hanger.
  const seen = columns.filter((x) => toneAt(x, band >> 1)[3]! > 250);
  const isOpen = seen.length < 0.75 * columns.length;
  for (const [index, x] of columns.entries()) {
    const depth = depths[index]!;
    if (isOpen) for (let y = 0; y < Math.min(band, depth); y++) toneAt(x, y)[3] = 0;
    if (depth > band + 0.5 * scale)
      for (let y = band; y < Math.min(high, depth + 0.3 * scale); y++)
        toneAt(x, y).set([...usual[y]!, 255]);
  }
  pen.putImageData(image, 0, top);
  return piece;
}
