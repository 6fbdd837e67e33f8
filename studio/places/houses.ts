import { type Colour, white } from "../renderer/colour";
import { dye } from "../renderer/dye";
import { blank, type Pen } from "../renderer/paint";
import { dwellings, put, slate } from "./dwellings";
import { landmarks } from "./landmarks";
import type { Scene } from "./scenery";
import { sights } from "./towers";

/** What people built in a landscape, and how large it is there; most is drawn around 0 0. */
interface House {
  size: number;
  draw?(scene: Scene, roof: Colour): void;
  /** Most roofs are of slate, and white where snow lies. */
  roof?: Colour;
  /** What reaches across the picture. */
  spread?(scene: Scene, x: number, ground: number): void;
}

export const houses = {
  ...dwellings,
  ...landmarks,
  ...sights,
} satisfies Record<string, House>;

export type HouseName = keyof typeof houses;

export function build(scene: Scene, name: HouseName, x: number, ground: number, isSnowy: boolean) {
  const { size, draw, spread, roof = slate }: House = houses[name];
  const paint = scene.paints?.get(name);
  const own = paint ? { ...scene, pen: above(scene.pen) } : scene;
  if (draw) put(own, x, ground, size, () => draw(own, isSnowy ? white : roof));
  spread?.(own, x, ground);
  if (paint) layDyed(scene.pen, own.pen, paint);
}

/** A clear sheet over what is painted, for what gets a colour of its own. */
function above(pen: Pen): Pen {
  const sheet = blank(pen.canvas.width, pen.canvas.height);
  sheet.setTransform(pen.getTransform());
  sheet.lineCap = sheet.lineJoin = "round";
  return sheet;
}

function layDyed(pen: Pen, { canvas }: Pen, paint: Colour) {
  const { width, height } = canvas;
  const brush = canvas.getContext("2d");
  const image = brush.getImageData(0, 0, width, height);
  dye(image.data, paint);
  brush.putImageData(image, 0, 0);
  pen.save();
  pen.resetTransform();
  pen.drawImage(canvas, 0, 0);
  pen.restore();
}
