import { createCanvas } from "@napi-rs/canvas";
import { placeOf, type Sitter } from "./sitter";

const picture = createCanvas(400, 600);
const whole: Sitter = {
  picture,
  left: 60,
  right: 340,
  top: 40,
  foot: 600,
  face: { eyes: [200, 200], mouth: [200, 260] },
};

test.each<[string, Partial<Sitter>]>([
  ["below", {}],
  ["at the left", { left: 0, face: { eyes: [120, 200], mouth: [120, 260] } }],
  ["at both sides", { left: 0, right: 400 }],
  ["behind a table", { foot: 420 }],
])("whoever a photo cuts off %s ends at the edge of the picture, too", (_, cut) => {
  const sitter = { ...whole, ...cut };
  const { size, x, y } = placeOf(sitter, 480, 640, {});
  expect(y + sitter.foot * size).toBeGreaterThanOrEqual(639.9);
  if (sitter.left === 0) expect(x).toBeLessThanOrEqual(0);
  if (sitter.right === 400) expect(x + 400 * size).toBeGreaterThanOrEqual(479.9);
});
