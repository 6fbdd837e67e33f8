/*
 * Lays a drawn garment with bent sleeves on an arm and reads the colour at each place it is given,
 * to see that it hits the sleeve's own cloth.
 */
import { createCanvas } from "@napi-rs/canvas";
import { steps } from "../renderer/curves";
import type { Dot } from "../renderer/paint";
import type { Piece, Sleeve } from "./piece";
import { sleevesLaid } from "./sleeves";

const scale = 4;
const middle = 60;

/** A red sleeve on either side, lying in a bow; a white sheet was cut out with them. */
function bowed(): Piece {
  const picture = createCanvas(2 * middle * scale, 80 * scale);
  const pen = picture.getContext("2d");
  pen.scale(scale, scale);
  pen.translate(middle, 0);
  const sleeves = [-1, 1].map((side): Sleeve => {
    const line: Dot[] = [
      [side * 23, 12],
      [side * 36, 34],
      [side * 34, 60],
    ];
    pen.fillStyle = "#fff";
    // White goes beneath the red and fills the gap towards the trunk, so a place too far inwards
    // reads white.
    pen.fillRect(side < 0 ? -32 : 0, 22, 32, 33);
    pen.strokeStyle = "#f00";
    pen.lineWidth = 10;
    pen.lineJoin = "round";
    pen.beginPath();
    for (const place of line) pen.lineTo(...place);
    pen.stroke();
    return { shoulder: [side * 24, 5], armpit: [side * 22, 19], end: [side * 34, 58] };
  });
  return {
    kind: "top",
    picture,
    origin: [middle * scale, 0],
    scale,
    long: 60,
    sleeves: [sleeves[0]!, sleeves[1]!],
    half: () => 22,
  };
}

test("of a long sleeve that lies in a bow an arm shows the cloth, not what is seen beside it", () => {
  const piece = bowed();
  // Old sleeves of length 0 leave the garment's own length to decide.
  const laid = sleevesLaid(piece, [0, 0])!;
  const pen = piece.picture.getContext("2d");
  for (const side of [0, 1] as const)
    for (const along of steps(0.2, 1, 0.1))
      for (const out of [-7, 0, 7]) {
        // Adding the middle undoes the origin, then the scale gives pixels.
        const [x, y] = laid({ side, along, out, far: 0 });
        const [red, green] = pen.getImageData((x + middle) * scale, y * scale, 1, 1).data;
        // White would show green 255, and an empty dot red 0, so both are checked.
        expect([red, green]).toEqual([255, 0]);
      }
});
