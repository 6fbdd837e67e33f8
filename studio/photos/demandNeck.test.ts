import { blank } from "../renderer/paint";
import { demandNeck } from "./demandNeck";
import type { Model } from "./stand";

/** Someone whose neck is seen from `left` to `right`, in parts of the width of a jaw, and so far beside their chin. */
function modelSeen(left: number, right: number, aside = 0, colour = "#c96") {
  const [head, hair] = [blank(200, 200), blank(200, 200)];
  head.fillStyle = colour;
  head.fillRect(100 + 100 * left, 0, 100 * (right - left), 200);
  const size = { chin: [100, 50], unit: 100, jaw: 1, aside, skin: [0.6, 0.3, 0.13] };
  return { head: head.canvas, hair: hair.canvas, ...size } as unknown as Model;
}

test("a collar that hides one side of a neck is refused, and a slim neck isn't", () => {
  expect(() => demandNeck(modelSeen(-0.32, 0.32))).not.toThrow();
  expect(() => demandNeck(modelSeen(-0.1, 0.6, 0.25))).not.toThrow();
  expect(() => demandNeck(modelSeen(-0.5, 0.5, 0, "#000"))).toThrow("衣领");
  expect(() => demandNeck(modelSeen(-0.5, 0.26))).toThrow("衣领");
  expect(() => demandNeck(modelSeen(-0.26, 0.5))).toThrow("衣领");
});
