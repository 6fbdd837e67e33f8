import { openTestEyes } from "../photos/testing/openTestEyes";
import { blank, type Dot, disc, oval, type Pen } from "../renderer/paint";
import { luma, partsOf, pixelsOf } from "../renderer/pixels";
import { createMouth } from "./mouth";
import { snoutOn } from "./snouts";

const eyes = [
  [150, 100],
  [250, 100],
] as const satisfies readonly Dot[];

/** Fur with a nose, and with a mouth below it. */
function faceWith(fur: string, nose: string, paintMouth: (pen: Pen) => void) {
  const pen = blank(400, 400);
  pen.fillStyle = fur;
  pen.fillRect(0, 0, 400, 400);
  for (const [x, y] of eyes) disc(pen, x, y, 12, "#111");
  pen.fillStyle = nose;
  oval(pen, 200, 170, 16, 11);
  paintMouth(pen);
  return pen.canvas;
}

function shut(pen: Pen) {
  pen.fillStyle = "#3a2a22";
  pen.fillRect(170, 197, 60, 5);
}

function panting(pen: Pen) {
  pen.fillStyle = "#1c1210";
  oval(pen, 200, 225, 38, 33);
  pen.fillStyle = "#e39aa4";
  oval(pen, 200, 228, 30, 27);
}

beforeAll(openTestEyes);

test.each([
  ["shut under a pink nose", "#efe9e2", "#e58a90", shut, false],
  ["shut in brown fur", "#9a7048", "#221a18", shut, false],
  ["open in brown fur", "#9a7048", "#221a18", panting, true],
  ["open in black fur", "#2b2725", "#100e0e", panting, true],
  ["open in white fur", "#efe9e2", "#221a18", panting, true],
])("a mouth is seen %s", (_, fur, nose, mouth, isOpen) => {
  const { place, lips } = snoutOn(faceWith(fur, nose, mouth), { eyes, mouth: [200, 205] });
  expect(lips.isOpen).toBe(isOpen);
  expect(Math.abs(place.x - 200)).toBeLessThan(8);
  expect(Math.abs(place.y - 200)).toBeLessThan(10);
});

test("a dog that pants on its photo closes its mouth and opens it again, with its own tongue", () => {
  const photo = faceWith("#9a7048", "#221a18", panting);
  const still = pixelsOf(photo);
  const { place, lips } = snoutOn(photo, { eyes, mouth: [200, 205] });
  const speak = createMouth(still, place, lips, { hasTeeth: false });
  const tongueAt = (open: number) => {
    const face = { ...still, data: still.data.slice() };
    speak(face, place, { open, wide: 0 });
    return face.data.filter((dot) => luma(dot) > 140 && partsOf(dot)[2] > 140).length;
  };
  const whole = tongueAt(1);
  expect(whole).toBeGreaterThan(2000);
  expect(tongueAt(0)).toBeLessThan(0.3 * whole);
});
