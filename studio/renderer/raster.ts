import type { Part } from "./sculpt";
import { here } from "./space";

/** Samples along each side of a pixel, for smooth edges. */
export const FINE = 2;
export const NOTHING = -1e9;
/** Screen x, y, depth, normal x, y, z and texture u, v of each vertex. */
export const STRIDE = 8;

export type Scene = ReturnType<typeof gather>;
export type View = ReturnType<typeof look>;

/** Points closer than this many samples add nothing. */
const CLOSE = 2.4;

/** All vertices in the world, one after the other; `zoom` is the samples for one unit. */
export function gather(parts: readonly Part[], zoom: number) {
  const steps = parts.map(({ sheet: { points, rows, columns }, place = here }) => {
    const middle = ((rows >> 1) * columns + (columns >> 1)) * 3,
      below = middle + columns * 3;
    const size = Math.hypot(place[0], place[3], place[6]) * zoom;
    const gap = Math.hypot(...[0, 1, 2].map((way) => points[below + way]! - points[middle + way]!));
    return gap * size < CLOSE && rows > 8 && columns > 8 ? 2 : 1;
  });
  let count = 0;
  const grids = parts.map(({ sheet }, part) => {
    const rows = Math.ceil((sheet.rows - 1) / steps[part]!) + 1,
      columns = Math.ceil((sheet.columns - 1) / steps[part]!) + 1;
    const start = count;
    count += rows * columns;
    return { start, rows, columns };
  });
  const vertices = new Float32Array(count * STRIDE);
  /** Which part each vertex belongs to. */
  const partOf = new Uint16Array(count);
  parts.forEach(({ sheet, place = here }, part) => {
    const { points, normals, places } = sheet;
    const step = steps[part]!,
      { start, rows, columns } = grids[part]!;
    partOf.fill(part, start, start + rows * columns);
    for (let row = 0, at = start * STRIDE; row < rows; row++) {
      const line = Math.min(sheet.rows - 1, row * step) * sheet.columns;
      for (let column = 0; column < columns; column++, at += STRIDE) {
        const index = line + Math.min(sheet.columns - 1, column * step),
          from = index * 3;
        for (let way = 0; way < 3; way++) {
          const x = place[way * 3]!,
            y = place[way * 3 + 1]!,
            z = place[way * 3 + 2]!;
          vertices[at + way] =
            x * points[from]! + y * points[from + 1]! + z * points[from + 2]! + place[way + 9]!;
          vertices[at + way + 3] =
            x * normals[from]! + y * normals[from + 1]! + z * normals[from + 2]!;
        }
        vertices[at + 6] = places[index * 2]!;
        vertices[at + 7] = places[index * 2 + 1]!;
      }
    }
  });
  return { vertices, partOf, grids };
}

/** Finds the nearest triangle at each sample. */
export function look(
  width: number,
  height: number,
  { vertices, grids }: Scene,
  parts: readonly Part[],
  forShadow = false,
) {
  const depth = new Float32Array(width * height).fill(NOTHING);
  /** Twice the first vertex of the quad, plus one for its lower half; −1 for none. */
  const triangle = new Int32Array(width * height).fill(-1);
  const view = { width, height, depth, triangle };
  parts.forEach(({ around, open = false }, part) => {
    if (forShadow && around) return;
    const { start, rows, columns } = grids[part]!;
    // Shadows are soft: every other point is enough for them.
    const step = forShadow && rows > 8 && columns > 8 ? 2 : 1;
    for (let row = 0; row < rows - 1; row += step) {
      const above = start + row * columns,
        below = start + Math.min(rows - 1, row + step) * columns;
      for (let column = 0; column < columns - 1; column += step) {
        const next = Math.min(columns - 1, column + step);
        const a = above + column,
          b = above + next,
          c = below + column,
          d = below + next;
        fill(view, vertices, a, b, c, a * 2, open);
        fill(view, vertices, d, c, b, a * 2 + 1, open);
      }
    }
  });
  return view;
}

/** Takes out what is unseen; nothing behind it comes back. */
export function clear({ triangle }: View, { partOf }: Scene, parts: readonly Part[]) {
  for (let sample = 0; sample < triangle.length; sample++) {
    const id = triangle[sample]!;
    if (id >= 0 && parts[partOf[id >> 1]!]!.unseen) triangle[sample] = -1;
  }
}

function fill(
  { width, height, depth, triangle }: View,
  vertices: Float32Array,
  a: number,
  b: number,
  c: number,
  id: number,
  open: boolean,
) {
  const ax = vertices[a * STRIDE]!,
    ay = vertices[a * STRIDE + 1]!,
    az = vertices[a * STRIDE + 2]!;
  const bx = vertices[b * STRIDE]! - ax,
    by = vertices[b * STRIDE + 1]! - ay;
  const cx = vertices[c * STRIDE]! - ax,
    cy = vertices[c * STRIDE + 1]! - ay;
  const area = bx * cy - by * cx;
  // What faces away can only be seen on something open.
  if (area === 0 || (area < 0 && !open)) return;
  const top = Math.max(0, Math.ceil(ay + Math.min(0, by, cy)));
  const bottom = Math.min(height - 1, Math.floor(ay + Math.max(0, by, cy)));
  if (top > bottom) return;
  const leftmost = Math.max(0, Math.ceil(ax + Math.min(0, bx, cx)));
  const rightmost = Math.min(width - 1, Math.floor(ax + Math.max(0, bx, cx)));
  if (leftmost > rightmost) return;
  const bz = vertices[b * STRIDE + 2]! - az,
    cz = vertices[c * STRIDE + 2]! - az;
  // The parts that b and c have in a point change evenly along a row.
  const stepB = cy / area,
    stepC = -by / area;
  for (let y = top; y <= bottom; y++) {
    const dx = leftmost - ax,
      dy = y - ay;
    let partB = (dx * cy - dy * cx) / area,
      partC = (bx * dy - by * dx) / area;
    const end = y * width + rightmost;
    for (let at = y * width + leftmost; at <= end; at++, partB += stepB, partC += stepC) {
      if (partB < 0 || partC < 0 || partB + partC > 1) continue;
      const z = az + partB * bz + partC * cz;
      if (z <= depth[at]!) continue;
      depth[at] = z;
      triangle[at] = id;
    }
  }
}
