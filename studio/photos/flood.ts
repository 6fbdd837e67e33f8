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

/** Parts grow, all at one pace, over what is open and has no part yet: that is 0. */
export function grown(
  parts: Int32Array,
  width: number,
  isOpen: (dot: number) => boolean,
  most = Number.POSITIVE_INFINITY,
): Int32Array {
  const found = parts.slice();
  const besides = (dot: number) => [dot - 1, dot + 1, dot - width, dot + width];
  let edge: number[] = [];
  for (let dot = 0; dot < found.length; dot++)
    if (found[dot] && besides(dot).some((other) => found[other] === 0)) edge.push(dot);
  for (let step = 0; step < most && edge.length > 0; step++) {
    const next: number[] = [];
    for (const dot of edge)
      for (const other of besides(dot))
        if (found[other] === 0 && isOpen(other)) {
          found[other] = found[dot]!;
          next.push(other);
        }
    edge = next;
  }
  return found;
}
