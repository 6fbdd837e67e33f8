/*
 * Paints a plain skirt with a dark waistband and one clip, lets withoutClips work on it, and
 * compares small patches of the result by their third channel.
 */
import { blank, meanOf } from "../../renderer/paint";
import type { Piece } from "../piece";
import { withoutClips } from "./clips";

test("where a hanger held a skirt its cloth goes on, and a waistband stays", () => {
  const pen = blank(400, 500);
  const fill = (colour: string, ...place: [number, number, number, number]) => {
    pen.fillStyle = colour;
    pen.fillRect(...place);
  };
  fill("#6090c0", 20, 30, 360, 450);
  fill("#203050", 20, 30, 360, 15);
  // At 9 dots a centimetre it reaches 5 down, within the 8 that are searched.
  fill("#101010", 60, 30, 40, 45);
  const skirt: Piece = {
    kind: "skirt",
    picture: pen.canvas,
    origin: [200, 30],
    scale: 9,
    long: 50,
    half: () => 20,
  };
  const { picture } = withoutClips(skirt);
  const [held, beside, band] = [
    [70, 60],
    [200, 60],
    [200, 36],
  ].map(([x, y]) => meanOf(picture, x!, y!, 6, 6)[2]);
  expect(held).toBeCloseTo(beside!, 1);
  // The band has 80 there and the cloth 192, so it must stay below 96.
  expect(band).toBeLessThan(beside! / 2);
});
