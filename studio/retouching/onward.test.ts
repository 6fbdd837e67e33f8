import { createCanvas, loadImage } from "@napi-rs/canvas";
import { goStraightOn } from "./onward";

test("a slope goes straight on beside a photo, and who is cut off stays apart from the ground", async () => {
  const photo = createCanvas(400, 300);
  const pen = photo.getContext("2d");
  pen.fillStyle = "#fff";
  pen.fillRect(0, 0, 400, 300);
  pen.fillStyle = "#060";
  for (let x = 0; x < 400; x++) pen.fillRect(x, 100 + x / 4, 1, 300);
  pen.fillStyle = "#c00";
  pen.fillRect(100, 200, 100, 100);
  const place = { width: 500, height: 340, left: 0, top: 0 };
  const isSubject = (x: number, y: number) => x >= 100 && x < 200 && y >= 200;
  const { around } = goStraightOn(await loadImage(photo.toBuffer("image/png")), place, isSubject);
  const { data } = around.getContext("2d").getImageData(0, 0, 500, 340);
  const dot = (x: number, y: number) => [
    ...data.subarray(4 * (y * 500 + x), 4 * (y * 500 + x) + 3),
  ];
  const isWhite = ([red, , blue]: number[]) => red! > 200 && blue! > 200;
  expect([dot(480, 208), dot(480, 236)].map(isWhite)).toEqual([true, false]);
  expect([dot(150, 335)[0]! > 180, dot(90, 335)[0]! < 40]).toEqual([true, true]);
});
