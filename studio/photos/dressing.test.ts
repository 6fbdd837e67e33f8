import { readBrief } from "../picture/brief";
import { paint } from "../picture/picture";
import { drawPortrait } from "./portrait";
import { openTestEyes } from "./testing/openTestEyes";

beforeAll(openTestEyes);

test("someone from a photo keeps the face and wears what the example wears", async () => {
  const photo = paint(readBrief("女生 裙 白色 花海 白天 写真", 3), 300, 400);
  const portrait = await drawPortrait({
    text: "女生 西装 红底",
    layout: "card",
    photo: photo.toBuffer("image/png"),
    seed: 1,
    width: 300,
    height: 400,
  });
  const { data } = portrait.getContext("2d").getImageData(0, 0, 300, 400);
  const lightAt = (x: number, y: number) => {
    const at = (y * 300 + x) * 4;
    return (data[at]! + data[at + 1]! + data[at + 2]!) / 3;
  };
  // A cheek, and the cloth over each side of the chest.
  expect(lightAt(165, 185)).toBeGreaterThan(150);
  expect([lightAt(80, 385), lightAt(220, 385)].every((light) => light < 90)).toBe(true);
});
