/** For each dot the mean of the square around it. What lies outside of the picture doesn't count. */
export function meansOf(
  values: Float32Array,
  width: number,
  height: number,
  reach: number,
): Float32Array {
  const means = new Float32Array(values.length);
  /** Of the rows that the square of a dot covers, column by column. */
  const sums = new Float32Array(width);
  let rows = 0;
  const take = (row: number, sign: 1 | -1) => {
    if (row < 0 || row >= height) return;
    rows += sign;
    for (let column = 0, at = row * width; column < width; column++, at++)
      sums[column]! += sign * values[at]!;
  };
  for (let row = -reach; row < height; row++) {
    take(row + reach, 1);
    take(row - reach - 1, -1);
    if (row < 0) continue;
    let sum = 0,
      columns = 0;
    for (let column = -reach; column < width; column++) {
      const next = column + reach,
        last = column - reach - 1;
      if (next < width) {
        sum += sums[next]!;
        columns++;
      }
      if (last >= 0) {
        sum -= sums[last]!;
        columns--;
      }
      if (column >= 0) means[row * width + column] = sum / (rows * columns);
    }
  }
  return means;
}
