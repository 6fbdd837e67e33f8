import { createCanvas } from "@napi-rs/canvas";
import { fill } from "./fill";

test("an edge goes on through a gap as an edge, and not as a smear", () => {
  const [photo, gap] = [createCanvas(500, 400), createCanvas(500, 400)];
  const pen = photo.getContext("2d");
  pen.fillStyle = "#eee";
  pen.fillRect(0, 0, 500, 400);
  pen.fillStyle = "#e60012";
  pen.fillRect(250, 0, 250, 400);
  gap.getContext("2d").fillRect(100, 100, 150, 300);
  const { data } = fill(photo, gap).getContext("2d").getImageData(0, 0, 500, 400);
  const smeared = data.filter((green, at) => at % 4 === 1 && green > 40 && green < 200);
  expect(smeared.length).toBeLessThan(400);
});
