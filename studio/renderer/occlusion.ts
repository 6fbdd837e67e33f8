import { FINE, NOTHING, type View } from "./raster";

const fine = FINE;

/** How much of the sky something nearer hides at a pixel and its depth, 0 to 1, on a coarse grid. */
export function occlusion({ width, height, depth }: View) {
  const step = 4 * fine;
  const columns = Math.ceil(width / step) + 1,
    rows = Math.ceil(height / step) + 1;
  const coarse = new Float32Array(columns * rows);
  for (let row = 0; row < rows; row++) {
    for (let column = 0; column < columns; column++) {
      coarse[row * columns + column] =
        depth[Math.min(height - 1, row * step) * width + Math.min(width - 1, column * step)]!;
    }
  }
  const reach = Math.max(2, Math.round(columns / 50));
  const hidden = new Float32Array(columns * rows);
  for (let row = 0; row < rows; row++) {
    for (let column = 0; column < columns; column++) {
      const own = coarse[row * columns + column]! + 0.02;
      if (own < 0.5 * NOTHING) continue;
      let sum = 0;
      for (let r = Math.max(0, row - reach); r <= Math.min(rows - 1, row + reach); r++) {
        for (let c = Math.max(0, column - reach); c <= Math.min(columns - 1, column + reach); c++) {
          const over = coarse[r * columns + c]! - own;
          if (over > 0) sum += Math.min(over, 0.25);
        }
      }
      hidden[row * columns + column] = Math.min(0.75, (sum / (2 * reach + 1) ** 2) * 7);
    }
  }
  return (x: number, y: number, own: number) => {
    const fx = (x * fine) / step,
      fy = (y * fine) / step;
    const column = fx | 0,
      row = fy | 0;
    const tx = fx - column,
      ty = fy - row;
    let sum = 0,
      all = 0;
    // What lies nearer or further away knows nothing of this place.
    for (let corner = 0, at = row * columns + column; corner < 4; corner++) {
      const share = (corner & 1 ? tx : 1 - tx) * (corner & 2 ? ty : 1 - ty) + 0.001;
      const weight = share / (0.02 + Math.abs(coarse[at]! - own));
      sum += hidden[at]! * weight;
      all += weight;
      at += corner === 1 ? columns - 1 : 1;
    }
    return sum / all;
  };
}
