import { type Colour, css, mix, scale, tone, white } from "../../renderer/colour";
import { boxes, fall, flow, type Pen, type Picture } from "../../renderer/paint";

/** Where a garment hangs, in dots of the picture. */
interface Hung {
  left: number;
  top: number;
  wide: number;
  high: number;
}

const floor = 0.86;
const metal = tone(0.3, 0.01, 60);
const wood = tone(0.68, 0.08, 65);

/** A rail, on which the garment hangs as on the photo. */
export function hangOnRail(pen: Pen, garment: Picture, hung: Hung) {
  const { left, top, wide, high } = hung;
  const rail = top - pen.canvas.height * 0.045;
  standRail(pen, rail);
  paintHanger(pen, rail, hung);
  pen.save();
  pen.shadowColor = "rgba(40,30,24,0.4)";
  pen.shadowBlur = wide * 0.07;
  pen.shadowOffsetX = wide * 0.04;
  pen.shadowOffsetY = wide * 0.03;
  pen.drawImage(garment, left, top, wide, high);
  pen.restore();
}

/** A plain wall in the light of a window, and a floor of boards. */
export function paintFittingRoom(pen: Pen, tint: Colour) {
  const { width, height } = pen.canvas;
  const wall = mix(mix(tone(0.9, 0.025, 75), tint, 0.08), white, 0.25);
  const foot = height * floor;
  boxes(pen, fall(pen, 0, foot, wall, scale(wall, 0.72)))`0 0 ${width} ${foot}`;
  pen.save();
  pen.filter = `blur(${width * 0.012}px)`;
  pen.transform(1, -0.14, 0.3, 1, 0, 0);
  pen.fillStyle = "rgba(255,250,236,0.45)";
  pen.scale(width, height);
  for (const x of [0.12, 0.42]) for (const y of [0.14, 0.33, 0.52]) pen.fillRect(x, y, 0.26, 0.165);
  pen.restore();
  boxes(pen, mix(wall, white, 0.5))`0 ${foot - height * 0.022} ${width} ${height * 0.022}`;
  const ground = fall(pen, foot, height, scale(wood, 0.75), scale(wood, 0.4));
  boxes(pen, ground)`0 ${foot} ${width} ${height - foot}`;
}

/** As wide as the picture, so that its ends never come into it. */
function standRail(pen: Pen, y: number) {
  const { width, height } = pen.canvas;
  const thick = height * 0.009;
  const shine = fall(pen, y, y + thick, mix(metal, white, 0.35), scale(metal, 0.6));
  boxes(pen, "rgba(50,36,28,0.16)")`0 ${y + thick * 3} ${width} ${thick}`;
  boxes(pen, shine)`0 ${y} ${width} ${thick}`;
}

/** Its hook holds the rail, and its arms are in the garment; a wide neckline shows them. */
function paintHanger(pen: Pen, rail: number, { left, top, wide, high }: Hung) {
  const middle = left + wide / 2;
  const size = pen.canvas.height * 0.016;
  pen.strokeStyle = css(metal);
  pen.lineWidth = size * 0.3;
  pen.lineCap = "round";
  pen.stroke(
    flow([
      [middle - size, rail + size * 0.5],
      [middle - size * 0.7, rail - size * 0.45],
      [middle + size * 0.5, rail - size * 0.5],
      [middle + size * 0.9, rail + size * 0.6],
      [middle, rail + size * 1.7],
      [middle, top + high * 0.015],
    ]),
  );
  const [low, far] = [top + high * 0.06, wide * 0.2];
  pen.stroke(
    flow([
      [middle - far, low],
      [middle, top + high * 0.015],
      [middle + far, low],
    ]),
  );
}
