import { type Canvas, createCanvas } from "@napi-rs/canvas";
import { grown } from "../photos/flood";
import { isAtEdge } from "../photos/mask";
import { withOpenCv } from "../photos/openCv";
import { partsOf } from "../photos/parts";
import type { Decor } from "../places/furniture";
import { Impossible } from "../refusal";
import { type Colour, css, mix, scale, white } from "../renderer/colour";
import { redraw } from "../renderer/paint";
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

/** What is open on a plan, and what of it lies far from all walls. */
const openOn = (plan: Canvas) =>
  withOpenCv((cv, keep) => {
    const { width, height } = plan;
    const [open, inner] = [keep(new cv.Mat()), keep(new cv.Mat())];
    const light = keep(
      cv.matFromImageData(plan.getContext("2d").getImageData(0, 0, width, height)),
    );
    cv.cvtColor(light, light, cv.COLOR_RGBA2GRAY);
    cv.threshold(light, open, 0, 255, cv.THRESH_BINARY + cv.THRESH_OTSU);
    const longest = Math.max(width, height);
    const square = (side: number) => keep(cv.Mat.ones(side, side, cv.CV_8U));
    // Thin lines are furniture, and doors are no openings.
    cv.morphologyEx(open, open, cv.MORPH_CLOSE, square(2 * Math.round(longest / 320) + 1));
    cv.erode(open, inner, square(Math.round(longest / 12)));
    return { open: open.data.slice(), inner: inner.data.slice() };
  });

/** Colours the rooms of a plan: the largest get boards, the smallest tiles. Its lines stay as they are. */
export function colourPlan(plan: Canvas, decor: Decor): () => void {
  const { width, height } = plan;
  const { open, inner } = openOn(plan);
  const { names, sizes } = partsOf(inner, width);
  const outside = new Set(names.filter((_, dot) => isAtEdge(dot, plan)));
  const rooms = [...sizes.keys()]
    .filter((name) => !outside.has(name) && sizes[name]! > 0.002 * width * height)
    .sort((one, other) => sizes[other]! - sizes[one]!);
  if (rooms.length < 2) throw new Impossible("没有看清户型图的房间，请上传墙线清楚的户型图");
  return () => {
    // Every room grows from its middle to its walls, so that they meet in the doors.
    const middles = names.map((name) => (rooms.includes(name) ? name : 0));
    const owner = grown(middles, width, (dot) => open[dot]! > 0);
    const floors = [
      flooring(plan, decor.floor, 0),
      flooring(plan, mix(decor.wall, white, 0.3), 1),
      flooring(plan, mix(decor.cloth, white, 0.55), 2),
    ].map((floor) => floor.getContext("2d").getImageData(0, 0, width, height).data);
    const floorOf = new Map(
      rooms.map((name, at) => [name, floors[at < 2 ? 0 : at === rooms.length - 1 ? 1 : 2]!]),
    );
    redraw(plan, (data) => {
      for (const [dot, name] of owner.entries()) {
        const floor = floorOf.get(name);
        if (!floor) continue;
        for (let at = 4 * dot; at < 4 * dot + 3; at++) data[at]! *= floor[at]! / 255;
      }
    });
  };
}
