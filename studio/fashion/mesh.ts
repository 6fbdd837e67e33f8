import type { Canvas } from "@napi-rs/canvas";
import type { Dot } from "../renderer/paint";
import { dotAt, type Pixels, pixelsOf } from "../renderer/pixels";
import { middleOf } from "../renderer/sculpt";

/** A corner of a net that is laid over a picture, and where cloth brings it. */
export interface Node {
  from: Dot;
  to: Dot;
  /** How much light falls there, 1 as on the picture. */
  light: number;
  /** What lies higher is drawn over the rest. */
  layer: number;
}

/** Draws a picture bent as its net is. Rows of nodes lie below each other. */
export function drawBent(target: Canvas, picture: Canvas, nodes: readonly Node[], columns: number) {
  const pen = target.getContext("2d");
  const image = pen.getImageData(0, 0, target.width, target.height);
  const source = pixelsOf(picture);
  const cells: (readonly [Node, Node, Node, Node])[] = [];
  for (let at = 0; at + columns + 1 < nodes.length; at++) {
    if ((at + 1) % columns === 0) continue;
    cells.push([nodes[at]!, nodes[at + 1]!, nodes[at + columns]!, nodes[at + columns + 1]!]);
  }
  const stretch = ([one, , , other]: (typeof cells)[0]) =>
    Math.hypot(one.to[0] - other.to[0], one.to[1] - other.to[1]) /
    Math.hypot(one.from[0] - other.from[0], one.from[1] - other.from[1]);
  // Cloth hardly stretches: what would is the gap between a sleeve and the trunk.
  const most = 2.2 * middleOf(cells.map(stretch));
  const height = ([one, , , other]: (typeof cells)[0]) => one.layer + other.layer;
  const worn = cells.filter((cell) => stretch(cell) < most);
  for (const [one, two, three, four] of worn.sort((a, b) => height(a) - height(b))) {
    drawTriangle(image, source, one, two, three);
    drawTriangle(image, source, two, four, three);
  }
  pen.putImageData(image, 0, 0);
}

type Image = { width: number; height: number; data: Uint8ClampedArray };

function drawTriangle(image: Image, source: Pixels, a: Node, b: Node, c: Node) {
  const [ax, ay] = a.to,
    [bx, by] = b.to,
    [cx, cy] = c.to;
  const area = (bx - ax) * (cy - ay) - (cx - ax) * (by - ay);
  if (Math.abs(area) < 0.01) return;
  const left = Math.max(0, Math.floor(Math.min(ax, bx, cx))),
    right = Math.min(image.width - 1, Math.ceil(Math.max(ax, bx, cx))),
    top = Math.max(0, Math.floor(Math.min(ay, by, cy))),
    foot = Math.min(image.height - 1, Math.ceil(Math.max(ay, by, cy)));
  // Neighbours share their edges, so that no ground shines through between them.
  const edge = -0.0005;
  for (let y = top; y <= foot; y++) {
    for (let x = left; x <= right; x++) {
      const second = ((x - ax) * (cy - ay) - (cx - ax) * (y - ay)) / area,
        third = ((bx - ax) * (y - ay) - (x - ax) * (by - ay)) / area,
        first = 1 - second - third;
      if (first < edge || second < edge || third < edge) continue;
      const dot = dotAt(
        source,
        first * a.from[0] + second * b.from[0] + third * c.from[0],
        first * a.from[1] + second * b.from[1] + third * c.from[1],
      );
      const cover = dot >>> 24;
      if (cover === 0) continue;
      const light = first * a.light + second * b.light + third * c.light;
      lay(image.data, (y * image.width + x) * 4, dot, cover / 255, light);
    }
  }
}

/** Puts a lit dot over what is there. */
function lay(data: Uint8ClampedArray, at: number, dot: number, cover: number, light: number) {
  const old = data[at + 3]! / 255;
  const all = cover + old * (1 - cover);
  for (let part = 0; part < 3; part++) {
    const own = ((dot >>> (part * 8)) & 255) * light;
    // What is brighter than white turns white slowly.
    const shown = own > 225 ? 225 + (own - 225) * 0.4 : own;
    data[at + part] = (shown * cover + data[at + part]! * old * (1 - cover)) / all;
  }
  data[at + 3] = 255 * all;
}
