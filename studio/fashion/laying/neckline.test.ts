/*
 * Tests withNeckline on two sewn tops: one with things painted behind its open collar, which must
 * vanish, and one closed up to the neck, which must keep its cloth. Places are given in
 * centimetres from the neck.
 */
import { openTestEyes } from "../../photos/testing/openTestEyes";
import { copyOf } from "../../renderer/paint";
import { sewGarment } from "../garment";
import { isCovered, type Piece } from "../piece";
import { withNeckline } from "./neckline";

beforeAll(openTestEyes);

/** A shirt on a hanger, photographed from the front: the back of its collar, a label and the bar are seen. */
function hung(): Piece {
  const shirt = sewGarment({
    kind: "top",
    neck: "round",
    sleeve: 0.3,
    length: 64,
    colour: "#3a6ea8",
  });
  const { picture, origin, scale } = shirt;
  const canvas = copyOf(picture);
  const pen = canvas.getContext("2d");
  // What is painted from here on goes beneath what is there, so it shows only through the opening,
  // and earlier strips cover later ones.
  pen.globalCompositeOperation = "destination-over";
  pen.translate(...origin);
  pen.scale(scale, scale);
  for (const [colour, left, top, wide, tall] of [
    ["#f4f4f0", -8, 5, 16, 1.2],
    ["#20242c", -2, 1, 4, 3],
    ["#6f7a86", -8, 0, 16, 9],
  ] as const) {
    pen.fillStyle = colour;
    pen.fillRect(left, top, wide, tall);
  }
  return { ...shirt, picture: canvas };
}

const isSeen = ({ picture, origin: [x, y], scale }: Piece, aside: number, down: number) =>
  isCovered(picture, x + aside * scale, y + down * scale);

test("what lies behind a collar isn't worn, and the front stays whole", () => {
  const shirt = hung();
  // Without something seen here first, the check below could pass on a collar that was empty
  // anyway.
  expect(isSeen(shirt, 0, 2)).toBe(true);
  const open = withNeckline(shirt);
  const behind = [0, 2, 5, 7].map((down) => isSeen(open, 0, down));
  expect(behind.some(Boolean)).toBe(false);
  // The painted strips end 9 centimetres down, so cover at 18 can only be the shirt's own.
  const front = [-12, 0, 12].map((aside) => isSeen(open, aside, 18));
  expect(front).toEqual([true, true, true]);
});

test("cloth that is closed up to the neck stays so", () => {
  const plain = sewGarment({ kind: "top", neck: "high", sleeve: 1, length: 62, colour: "#8a5a50" });
  expect(isSeen(withNeckline(plain), 0, 6)).toBe(true);
});
