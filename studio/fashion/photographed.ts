import type { Canvas } from "@napi-rs/canvas";
import { between } from "../photos/joints";
import { meansOf } from "../photos/means";
import { type Colour, fromLight } from "../renderer/colour";
import { dots, smooth } from "../renderer/curves";
import { copyOf, type Dot, meanOf, type Picture, redraw } from "../renderer/paint";
import { areaOf, enlarged } from "./area";
import { onTrunk } from "./fit";
import { chest } from "./hanging";
import { clothOn, toneAt } from "./laying/cloth";
import { layers, type Outfit } from "./outfit";
import type { Piece } from "./piece";
import { grown, withRoom } from "./print";
import { sleevesLaid } from "./sleeves";
import { spotsOn } from "./spots";
import { demandWearer, type Wearer } from "./wearer";

/** Someone on a photo in another top. */
export function dressPhoto(original: Picture, chosen: Outfit): Canvas {
  const wearer = demandWearer(original, chosen);
  const { photo, seen, spots, body } = wearer;
  const bare = seen.someone.map((share, dot) => {
    const { arm, aside, down } = spots[dot]!;
    return arm || Math.hypot(aside / 14, (down - 6.5) / 10) < 1 ? share : 0;
  });
  const near = 0.05 * body.metre;
  const worn = meanOf(photo, ...between(body.neck, body.waist), near, near);
  const picture = withoutGlow(photo, enlarged(bare, seen.width, photo), seen.skin, worn);
  for (const piece of layers(chosen)) putOn(picture, piece, wearer);
  return picture;
}

/** Bright cloth lends its colour to the arms beside it. Without it they have their own again. */
function withoutGlow(photo: Canvas, arms: Float32Array, skin: Colour, cloth: Colour): Canvas {
  const own = tintOf(skin.map(fromLight)),
    lent = tintOf(cloth.map(fromLight)).map((part, at) => part - own[at]!);
  const strong = lent.reduce((sum, part) => sum + part * part, 0);
  // Cloth as grey as skin lends nothing.
  if (strong < 0.1) return copyOf(photo);
  return redraw(copyOf(photo), (data) => {
    for (const [dot, cover] of arms.entries()) {
      if (cover === 0) continue;
      const seen = data.subarray(4 * dot, 4 * dot + 3);
      const tint = tintOf(seen);
      const share = lent.reduce((sum, part, at) => sum + part * (tint[at]! - own[at]!), 0) / strong;
      const light = (seen[0]! + seen[1]! + seen[2]!) / 3;
      // Shine on skin is grey, and in the shade or tanned it has a little more colour by itself.
      const glow = smooth(0.1, 0.4, strengthOf(tint) - strengthOf(own));
      const part = Math.max(0, Math.min(1, share)) * glow * cover;
      for (const at of [0, 1, 2]) seen[at]! -= part * lent[at]! * light;
    }
  });
}

const strengthOf = (tint: readonly number[]) => Math.max(...tint) - Math.min(...tint);

/** How much red, green and blue differ, whatever the light. */
const tintOf = (colour: ArrayLike<number>) => {
  const light = (colour[0]! + colour[1]! + colour[2]!) / 3 || 1;
  return [0, 1, 2].map((part) => colour[part]! / light);
};

/** Places within a dot: where a sleeve begins, the cloth changes there. */
const places = dots`0 0.25, 0.5 0, 0.25 0.75, 0.75 0.5`;

/** So many centimetres of cloth may be missing around a garment. */
const ROOM = 24;

/** No neckline is wider, in centimetres from its middle. */
const NECK = 12;

/** Lays the cloth of a garment over someone, in the light that falls on them. */
function putOn(picture: Canvas, chosen: Piece, wearer: Wearer) {
  const piece = withRoom(chosen, ROOM);
  const { photo, body, seen, old } = wearer;
  const { width } = photo;
  const area = areaOf(piece, wearer);
  const { sides, folds, end, isSleeve } = area;
  const spotOf = spotsOn(body);
  const cloth = grown(piece);
  const onArm = sleevesLaid(piece, old.sleeves);
  const onBody = onTrunk(piece, sides, end, old.neck);
  const { origin, scale } = piece;
  const flat = clothOn(piece.picture);
  /** Around the neck it ends as it was cut, but hides the old one. */
  const cover = area.cover.map((share, dot) => {
    const spot = spotOf([dot % width, Math.floor(dot / width)]);
    if (share === 0 || spot.down > chest || Math.abs(spot.aside) > NECK) return share;
    const [x, y] = onBody(spot);
    const own = toneAt(flat, [origin[0] + x * scale, origin[1] + y * scale])[3]! / 255;
    return share * Math.max(own, smooth(0.1, 0.5, old.cover[dot]!));
  });
  const light = Math.min(1, 0.4 + 0.6 * seen.light);
  const clothAt = (place: Dot) => {
    const spot = spotOf(place);
    const sleeve = isSleeve(spot) ? spot.arm : undefined;
    const half = sides(spot.down)[spot.aside < 0 ? 0 : 1];
    const [x, y] = sleeve && onArm ? onArm(sleeve) : onBody(spot);
    const tone = toneAt(cloth, [origin[0] + x * scale, origin[1] + y * scale]);
    const round =
      Math.min(1, Math.abs(sleeve ? sleeve.out / 8 : spot.aside / half)) *
      (sleeve ? 1 : smooth(chest - 10, chest + 4, spot.down));
    const shade = light * (1 - 0.3 * round ** 3) * (1 + 0.24 * (sleeve ? 0 : folds(spot)));
    return tone.map((part) => part * shade);
  };
  const shades = shadesOn({ ...area, cover }, wearer);
  redraw(picture, (data) => {
    for (const [dot, share] of cover.entries()) {
      if (share < 0.01) continue;
      const [x, y] = [dot % width, Math.floor(dot / width)];
      const tones = places.map(([across, down]) => clothAt([x + across, y + down]));
      for (const at of [0, 1, 2]) {
        const mean = tones.reduce((sum, tone) => sum + tone[at]!, 0) / tones.length;
        const below = data[4 * dot + at]!;
        data[4 * dot + at] = below + (Math.min(255, mean * shades[dot]!) - below) * share;
      }
    }
  });
}

/** How much light falls on each dot: less where arms, hair and chin are near, at the seams and where cloth ends. */
function shadesOn({ cover, before, isSleeve }: ReturnType<typeof areaOf>, wearer: Wearer) {
  const { width, height } = wearer.photo;
  const spotOf = spotsOn(wearer.body);
  const soft = (values: Float32Array, centimetres: number) => {
    const reach = Math.max(1, Math.round((centimetres * wearer.body.metre) / 100));
    return meansOf(meansOf(values, width, height, reach), width, height, reach);
  };
  const sleeves = cover.map((share, dot) =>
    share > 0 && isSleeve(spotOf([dot % width, Math.floor(dot / width)])) ? 1 : 0,
  );
  const [near, inner, seam] = [soft(before, 2), soft(cover, 0.9), soft(sleeves, 0.5)];
  return cover.map((_, dot) => {
    const cast = 1 - 0.5 * near[dot]!;
    const edge = 0.8 + 0.2 * smooth(0.4, 1, inner[dot]!);
    const sewn = inner[dot]! > 0.95 ? 1 - 0.8 * seam[dot]! * (1 - seam[dot]!) : 1;
    return cast * edge * sewn;
  });
}
