import { openTestEyes } from "../photos/testing/openTestEyes";
import { blank } from "../renderer/paint";
import { tune } from "./light";

beforeAll(openTestEyes);

/** The lights of a photo that is mostly of one grey, beside black and nearly white. */
function lightened(grey: number): number[] {
  const pen = blank(60, 60);
  pen.fillStyle = `rgb(${grey},${grey},${grey})`;
  pen.fillRect(0, 0, 60, 60);
  pen.fillStyle = "#040404";
  pen.fillRect(0, 0, 6, 6);
  pen.fillStyle = "#f0f0f0";
  pen.fillRect(54, 54, 6, 6);
  tune(pen.canvas, { light: "more" });
  return [3, 30, 57].map((at) => pen.getImageData(at, at, 1, 1).data[0]!);
}

test.each([40, 90, 150])(
  "more light is seen on a photo of the grey %i, without haze or burnt spots",
  (grey) => {
    const [black, middle, white] = lightened(grey);
    expect(middle).toBeGreaterThan(grey + 18);
    expect(black).toBeLessThan(20);
    expect(white).toBeLessThan(252);
  },
);
