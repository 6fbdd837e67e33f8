/** All dots that can be reached from some of them, step by step to the next one: 255, and 0 elsewhere. */
export function flood(
  size: { width: number; height: number },
  from: readonly number[],
  isOpen: (to: number, from: number) => boolean,
): Uint8Array {
  const { width, height } = size;
  const cover = new Uint8Array(width * height);
  const reached: number[] = [];
  const take = (dot: number) => {
    cover[dot] = 255;
    reached.push(dot);
  };
  from.filter((dot) => isOpen(dot, dot)).forEach(take);
  for (let dot = reached.pop(); dot !== undefined; dot = reached.pop()) {
    const x = dot % width;
    for (const next of [
      x > 0 ? dot - 1 : -1,
      x < width - 1 ? dot + 1 : -1,
      dot - width,
      dot + width,
    ])
      if (next >= 0 && next < cover.length && !cover[next] && isOpen(next, dot)) take(next);
  }
  return cover;
}
