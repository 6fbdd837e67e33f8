/*
 * Paints a man, finds his face and body as on any photo, and checks what coversOn takes for cloth,
 * for held things and for skin.
 */
import { findBody } from "../photos/joints";
import { findAllFaces } from "../photos/sight";
import { someoneOn } from "../photos/someone";
import { openTestEyes } from "../photos/testing/openTestEyes";
import { boxes, type Dot } from "../renderer/paint";
import { drawModel } from "./model";
import { coversOn } from "./undressing";

beforeAll(openTestEyes);

test("what a hand holds is no garment, and trousers beside it are one", () => {
  const photo = drawModel({
    text: "年轻男士，蓝色T恤，黑色长裤，影棚",
    seed: 5,
    width: 450,
    height: 600,
  });
  const face = findAllFaces(photo)[0]!;
  const body = findBody(photo, face)!;
  const someone = someoneOn(photo, face)!;
  // The box goes on the cut-out as well, since only dots that are covered there count as
  // someone's. It spans 112 to 134 across and 350 to 386 down, around the first place tested.
  for (const picture of [photo, someone]) boxes(picture.getContext("2d"), "#18a048")`112 350 22 36`;
  const { clothes, held, width } = coversOn(photo, someone, body, face);
  const size = width / photo.width;
  // Covers lie on a copy of another scale, row by row, so places of the photo are scaled before
  // they become an index.
  const dotAt = (x: number, y: number) => Math.round(y * size) * width + Math.round(x * size);
  const [thing, leg] = [dotAt(122, 374), dotAt(195, 420)];
  expect([clothes[thing]! < 0.3, held.has(thing)]).toEqual([true, true]);
  expect([clothes[leg]! > 0.7, held.has(leg)]).toEqual([true, false]);
});

test("the colour of someone's skin isn't that of the wall beside a turned head", () => {
  const text = "年轻男士，绿色长袖T恤，黑色长裤，影棚";
  const photo = drawModel({ text, seed: 5, width: 450, height: 600 });
  const face = findAllFaces(photo)[0]!;
  const { eyes, mouth } = face;
  // Eyes are above the mouth, so this is negative and the face moves left by 1.4 times that
  // height.
  const aside = 1.4 * (eyes[1] - mouth[1]);
  const moved = ([x, y]: Dot): Dot => [x + aside, y];
  const turned = { eyes: moved(eyes), mouth: moved(mouth) };
  const someone = someoneOn(photo, face)!;
  const { skin } = coversOn(photo, someone, findBody(photo, face)!, turned);
  // Grey has as much blue as red and would fail here.
  expect(skin[0]).toBeGreaterThan(1.4 * skin[2]);
});
