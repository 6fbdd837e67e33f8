import { type Canvas, createCanvas } from "@napi-rs/canvas";
import { grown } from "../photos/flood";
import { withOpenCv } from "../photos/openCv";
import type { Decor } from "../places/furniture";
import { Impossible } from "../refusal";
import { type Colour, css, mix, scale, white } from "../renderer/colour";
import { createRandom } from "../renderer/random";

/** Boards, tiles or carpet, seen from above. */
function flooring({ width, height }: Canvas, colour: Colour, kind: number): Canvas {
  const canvas = createCanvas(width, height);
  const pen = canvas.getContext("2d");
  const random = createRandom(kind + 3);
  pen.fillStyle = css(colour);
  pen.fillRect(0, 0, width, height);
  const unit = Math.max(width, height) / (kind === 1 ? 32 : 56);
  if (kind === 2) return canvas;
  for (let y = 0; y < height; y += unit) {
    const long = kind === 0 ? unit * 6 : unit;
    for (let x = -random.next() * long * (kind === 0 ? 1 : 0); x < width; x += long) {
      pen.fillStyle = css(scale(colour, random.between(0.88, 1.1)));
      pen.fillRect(x, y, long - 1, unit - 1);
    }
  }
  return canvas;
}

/** Colours the rooms of a plan: the largest get boards, the smallest tiles. Its lines stay as they are. */
export function colourPlan(plan: Canvas, decor: Decor): () => void {
  const { width, height } = plan;
  const pen = plan.getContext("2d");
  const image = pen.getImageData(0, 0, width, height);
  const rooms = withOpenCv((cv, keep) => {
    const light = keep(cv.matFromImageData(image));
    cv.cvtColor(light, light, cv.COLOR_RGBA2GRAY);
    const open = keep(new cv.Mat());
    cv.threshold(light, open, 0, 255, cv.THRESH_BINARY + cv.THRESH_OTSU);
    // Thin lines are furniture, and doors are no openings.
    const size = 2 * Math.round(Math.max(width, height) / 320) + 1;
    const square = (side: number) =>
      keep(cv.getStructuringElement(cv.MORPH_RECT, new cv.Size(side, side)));
    cv.morphologyEx(open, open, cv.MORPH_CLOSE, square(size));
    const inner = keep(new cv.Mat());
    cv.erode(open, inner, square(Math.round(Math.max(width, height) / 12)));
    const [names, facts, middles] = [keep(new cv.Mat()), keep(new cv.Mat()), keep(new cv.Mat())];
    cv.connectedComponentsWithStats(inner, names, facts, middles);
    return { open: open.data.slice(), names: names.data32S.slice(), facts: facts.data32S.slice() };
  });
  const parts = Array.from({ length: rooms.facts.length / 5 }, (_, name) => {
    const [left = 0, top = 0, , , size = 0] = rooms.facts.subarray(name * 5);
    return { name, size, isOutside: left === 0 || top === 0 };
  });
  const inside = parts
    .slice(1)
    .filter(({ isOutside, size }) => !isOutside && size > 0.002 * width * height);
  if (inside.length < 2) throw new Impossible("没有看清户型图的房间，请上传墙线清楚的户型图");
  inside.sort((one, other) => other.size - one.size);
  return () => {
    // Every room grows from its middle to its walls, so that they meet in the doors.
    const middles = rooms.names.map((name) =>
      inside.some((room) => room.name === name) ? name : 0,
    );
    const owner = grown(middles, width, (dot) => rooms.open[dot]! > 0);
    const floors = [
      flooring(plan, decor.floor, 0),
      flooring(plan, mix(decor.wall, white, 0.3), 1),
      flooring(plan, mix(decor.cloth, white, 0.55), 2),
    ].map((floor) => floor.getContext("2d").getImageData(0, 0, width, height).data);
    const kinds = new Map(
      inside.map(({ name }, index) => [name, index < 2 ? 0 : index === inside.length - 1 ? 1 : 2]),
    );
    const { data } = image;
    for (let dot = 0; dot < owner.length; dot++) {
      const kind = kinds.get(owner[dot]!);
      if (kind === undefined) continue;
      for (let part = 0; part < 3; part++)
        data[dot * 4 + part] = (data[dot * 4 + part]! * floors[kind]![dot * 4 + part]!) / 255;
    }
    pen.putImageData(image, 0, 0);
  };
}
