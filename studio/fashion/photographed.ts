import type { Canvas, Image } from "@napi-rs/canvas";
import { between } from "../photos/joints";
import { type Colour, fromLight } from "../renderer/colour";
import { dots, smooth } from "../renderer/curves";
import { copyOf, type Dot, meanOf, redraw } from "../renderer/paint";
import { areaOf, enlarged } from "./area";
import { onTrunk } from "./fit";
import { toneAt } from "./laying/cloth";
import { layers, type Outfit } from "./outfit";
import type { Piece } from "./piece";
import { spreadOut } from "./print";
import { sleevesLaid } from "./sleeves";
import { spotsOn } from "./spots";
import { demandWearer, type Wearer } from "./wearer";

/** Someone on a photo in another top. */
export function dressPhoto(original: Image, chosen: Outfit): Canvas {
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
      // Shine on skin is grey, and no colour of cloth.
      const glow = smooth(0, 0.3, strengthOf(tint) - strengthOf(own));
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

/** Places within a dot. */
const within = dots`0 0.25, 0.5 0, 0.25 0.75, 0.75 0.5`;

/** Lays the cloth of a garment over someone, in the light that falls on them. */
function putOn(picture: Canvas, piece: Piece, wearer: Wearer) {
  const { photo, body, seen, old } = wearer;
  const { width } = photo;
  const { cover, sides, neck, end, isSleeve } = areaOf(piece, wearer);
  const spotOf = spotsOn(body);
  const skin = seen.skin.map((part) => 255 * fromLight(part));
  const cloth = spreadOut(piece);
  const onArm = sleevesLaid(piece, old.sleeves);
  const onBody = onTrunk(piece, sides, end, neck);
  const { origin, scale } = piece;
  const light = Math.min(1, 0.4 + 0.6 * seen.light);
  const clothAt = (place: Dot) => {
    const spot = spotOf(place);
    const sleeve = isSleeve(spot) ? spot.arm : undefined;
    const half = sides(spot.down)[spot.aside < 0 ? 0 : 1];
    const [x, y] = sleeve && onArm ? onArm(sleeve) : onBody(spot);
    const [red, green, blue, own] = toneAt(cloth, [origin[0] + x * scale, origin[1] + y * scale]);
    const round = Math.min(1, Math.abs(sleeve ? sleeve.out / 7 : spot.aside / half));
    const shade = light * (1 - 0.3 * round ** 3);
    return [red! * shade, green! * shade, blue! * shade, own! / 255];
  };
  redraw(picture, (data) => {
    for (const [dot, share] of cover.entries()) {
      if (share < 0.01) continue;
      const [x, y] = [dot % width, Math.floor(dot / width)];
      // Where a sleeve begins the cloth changes within a dot.
      const tones = within.map(([across, down]) => clothAt([x + across, y + down]));
      const mean = (at: number) => tones.reduce((sum, tone) => sum + tone[at]!, 0) / tones.length;
      const own = share * mean(3);
      for (const at of [0, 1, 2]) {
        const seenThere = data[4 * dot + at]!;
        // Below an old collar there is a neck.
        const below = seenThere + (skin[at]! - seenThere) * old.cover[dot]!;
        data[4 * dot + at] = below + (Math.min(255, mean(at)) - below) * own;
      }
    }
  });
}
