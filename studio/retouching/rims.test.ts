import { createCanvas } from "@napi-rs/canvas";
import { range } from "../renderer/curves";
import { partsOf, pixelsOf } from "../renderer/pixels";
import { dye } from "./colours";
import { iron } from "./ironing";
import { dyeToEdge } from "./rims";

const draw = (paint: (pen: ReturnType<ReturnType<typeof createCanvas>["getContext"]>) => void) => {
  const pen = createCanvas(120, 120).getContext("2d");
  pen.fillStyle = "#e8e8e8";
  pen.fillRect(0, 0, 120, 120);
  paint(pen);
  return pen.canvas;
};
const coverOf = (from: number, to: number) =>
  Float32Array.from({ length: 120 * 120 }, (_, dot) =>
    [dot % 120, Math.floor(dot / 120)].every((place) => place >= from && place < to) ? 1 : 0,
  );

test("a red shirt that becomes white leaves no red line, though less of it was found", () => {
  const photo = draw((pen) => {
    pen.filter = "blur(1.5px)";
    pen.fillStyle = "#d01830";
    pen.fillRect(30, 30, 60, 60);
  });
  dyeToEdge(photo, coverOf(33, 87), (cover) => dye(photo, cover, "white"));
  const colours = [...pixelsOf(photo).data].map((dot) => partsOf(dot));
  expect(Math.max(...colours.map(([red, green]) => red - green))).toBeLessThan(30);
});

test("a hem stays even where single dots beside it have the colour of the cloth", () => {
  const photo = draw((pen) => {
    pen.fillStyle = "#d01830";
    pen.fillRect(30, 30, 60, 60);
    for (let y = 36; y < 84; y += 6) pen.fillRect(27, y, 1, 1);
  });
  dyeToEdge(photo, coverOf(33, 87), (cover) => {
    const column = (x: number) => range(40).map((row) => cover[(40 + row) * 120 + x]!);
    expect(Math.max(...column(27))).toBeLessThan(0.2);
    expect(Math.min(...column(31))).toBeGreaterThan(0.8);
  });
  expect.assertions(2);
});

test("ironed cloth has hardly any folds, and keeps its colour and its threads", () => {
  const photo = draw((pen) => {
    for (let x = 0; x < 120; x++) {
      const fold = 30 * Math.sin(x / 3) + (x % 2 ? 8 : -8);
      pen.fillStyle = `rgb(${60 + fold},${100 + fold},${150 + fold})`;
      pen.fillRect(x, 0, 1, 120);
    }
  });
  const lightsOf = () =>
    [...pixelsOf(photo).data.subarray(60 * 120 + 30, 60 * 120 + 90)].map((dot) => partsOf(dot)[1]);
  const foldsIn = (lights: number[]) => {
    const pairs = lights.slice(1).map((light, at) => (light + lights[at]!) / 2);
    return Math.max(...pairs) - Math.min(...pairs);
  };
  const before = lightsOf();
  iron(photo, coverOf(0, 120));
  const after = lightsOf();
  expect(foldsIn(after)).toBeLessThan(0.5 * foldsIn(before));
  expect(Math.abs(after[30]! - after[31]!)).toBeGreaterThan(5);
  const meanOf = (lights: number[]) =>
    lights.reduce((sum, light) => sum + light, 0) / lights.length;
  expect(Math.abs(meanOf(after) - meanOf(before))).toBeLessThan(10);
});
