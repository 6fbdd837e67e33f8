import type { Canvas } from "@napi-rs/canvas";
import type { Dot } from "../renderer/paint";
import { pixelsOf } from "../renderer/pixels";

/** The line through the middle of a part, and how large one is in the measure of painted figures. */
interface Middle {
  from: Dot;
  to: Dot;
  unit: number;
}

/** How far a part is seen from its middle in each row, and how far an arm then lay before it. */
function rowsOf(part: Canvas, gone: Canvas, out: number, { from, to, unit }: Middle) {
  const { width, height, data } = pixelsOf(part);
  const hidden = pixelsOf(gone).data;
  const first = Math.round(from[1]);
  const count = Math.max(0, Math.min(height, to[1]) - first);
  return Array.from({ length: count }, (_, row) => {
    const x = Math.round(from[0] + ((to[0] - from[0]) * row) / (to[1] - from[1]));
    const middle = (first + row) * width + x;
    const room = out > 0 ? width - 1 - x : x;
    let edge = 0;
    while (edge < room && data[middle + out * edge]! >>> 24 > 40) edge++;
    let end = edge;
    // Between both there is a soft edge.
    for (let far = edge; far < Math.min(room, end + 0.12 * unit); far++)
      if (hidden[middle + out * far]! >>> 24 > 20) end = far;
    return { middle, edge, end };
  });
}

/**
 * Where an arm lay before the trunk, a skirt or a thigh, its edge goes on from above to below. The cloth beside it
 * is shown there once more, as in a mirror.
 */
export function mend(part: Canvas, gone: Canvas, side: number, line: Middle) {
  const out = side ? 1 : -1;
  const rows = rowsOf(part, gone, out, line);
  const isCovered = ({ edge, end }: (typeof rows)[number]) =>
    edge > 0 && end - edge > 0.1 * line.unit;
  const first = rows.findIndex(isCovered),
    last = rows.findLastIndex(isCovered);
  const [above, below] = [rows[first]?.edge, rows[last + 4]?.edge];
  if (above === undefined || below === undefined) return;
  const start = above > 0.6 * below ? above : below;
  const pen = part.getContext("2d");
  const image = pen.getImageData(0, 0, part.width, part.height);
  const data = new Uint32Array(image.data.buffer);
  for (const [row, { middle, edge, end }] of rows.slice(first, last + 1).entries()) {
    const wide = start + ((below - start) * row) / (last - first || 1);
    const room = edge - 3;
    for (let far = edge - 2; room > 2 && far < Math.min(end, wide); far++) {
      const back = (far - room) % (2 * room);
      data[middle + out * far] = data[middle + out * Math.abs(room - back)]!;
    }
  }
  pen.putImageData(image, 0, 0);
}
