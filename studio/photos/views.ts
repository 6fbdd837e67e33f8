import type { Box } from "./things";

/** The whole photo, and squares of it in which small figures are large enough. */
export function views(shape: number): Box[] {
  const side = 0.62;
  const [wide, high] = shape > 1 ? [side / shape, side] : [side, side * shape];
  const starts = (size: number) => {
    // A very long photo isn't looked at everywhere.
    const count = Math.min(7, Math.ceil((1 - size) / (0.6 * size)) + 1);
    return Array.from({ length: count }, (_, at) => ((1 - size) * at) / (count - 1));
  };
  const squares = starts(wide).flatMap((x) =>
    starts(high).map((y): Box => [x, y, x + wide, y + high]),
  );
  return [[0, 0, 1, 1], ...squares];
}
