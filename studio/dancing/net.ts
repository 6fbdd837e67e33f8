import { blend, type Pixels } from "../renderer/pixels";

/** A net of squares over a picture. Its corners are counted row by row. */
export interface Net {
  columns: number;
  /** The side of a square. */
  side: number;
  /** The first corner of each square that shows something. */
  squares: readonly number[];
}

/** Draws a picture with the corners of its net moved to other places. The colours of both hold their cover. */
export function drawNet(target: Pixels, source: Pixels, net: Net, places: Float32Array) {
  const { columns, side, squares } = net;
  const corner = (node: number): Corner => ({
    x: places[2 * node]!,
    y: places[2 * node + 1]!,
    fromX: (node % columns) * side,
    fromY: Math.floor(node / columns) * side,
  });
  for (const node of squares) {
    const [one, two, three, four] = [node, node + 1, node + columns, node + columns + 1].map(
      corner,
    );
    drawTriangle(target, source, one!, two!, three!);
    drawTriangle(target, source, two!, four!, three!);
  }
}

interface Corner {
  x: number;
  y: number;
  fromX: number;
  fromY: number;
}

function drawTriangle(target: Pixels, source: Pixels, ...corners: [Corner, Corner, Corner]) {
  const [top, middle, foot] = corners.sort((one, other) => one.y - other.y || one.x - other.x);
  const [x1, y1, x2, y2] = [middle.x - top.x, middle.y - top.y, foot.x - top.x, foot.y - top.y];
  const area = x1 * y2 - x2 * y1;
  if (Math.abs(area) < 0.01) return;
  /** How far one goes on the old picture with a step to the right, and with one down. */
  const steps = (one: number, other: number) =>
    [(one * y2 - other * y1) / area, (other * x1 - one * x2) / area] as const;
  const [rightX, downX] = steps(middle.fromX - top.fromX, foot.fromX - top.fromX),
    [rightY, downY] = steps(middle.fromY - top.fromY, foot.fromY - top.fromY);
  const last = Math.min(target.height, Math.ceil(foot.y));
  for (let row = Math.max(0, Math.ceil(top.y)); row < last; row++) {
    const one = edgeAt(top, foot, row),
      other = row < middle.y ? edgeAt(top, middle, row) : edgeAt(middle, foot, row);
    const start = Math.max(0, Math.ceil(Math.min(one, other))),
      end = Math.min(target.width, Math.ceil(Math.max(one, other)));
    const across = start - top.x,
      down = row - top.y;
    const x = top.fromX + across * rightX + down * downX,
      y = top.fromY + across * rightY + down * downY;
    drawRow(target.data, row * target.width + start, end - start, source, [x, y, rightX, rightY]);
  }
}

/** Where an edge crosses a row. Neighbours share it, so that each dot belongs to one of them. */
const edgeAt = (top: Corner, foot: Corner, row: number) =>
  top.x + ((row - top.y) * (foot.x - top.x)) / (foot.y - top.y || 1);

function drawRow(
  target: Uint32Array,
  first: number,
  count: number,
  { width, height, data }: Pixels,
  way: readonly [x: number, y: number, right: number, down: number],
) {
  let [x, y] = [(way[0] * 65536) | 0, (way[1] * 65536) | 0];
  const right = (way[2] * 65536) | 0,
    down = (way[3] * 65536) | 0;
  for (let to = first; to < first + count; to++, x += right, y += down) {
    const column = x >> 16,
      line = y >> 16;
    if (column < 0 || line < 0 || column > width - 2 || line > height - 2) continue;
    const from = line * width + column,
      part = (x >> 8) & 255;
    const upper = blend(data[from]!, data[from + 1]!, part),
      lower = blend(data[from + width]!, data[from + width + 1]!, part);
    const seen = blend(upper, lower, (y >> 8) & 255);
    const cover = seen >>> 24;
    if (cover > 0) target[to] = cover > 253 ? seen : seen + blend(target[to]!, 0, cover + 1);
  }
}
