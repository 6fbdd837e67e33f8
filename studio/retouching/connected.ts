/** Of a part of a picture only what hangs together with these dots. */
export function connected(part: Float32Array, width: number, roots: number[]): Float32Array {
  const kept = new Float32Array(part.length);
  const take = (dot: number) => {
    if (kept[dot] !== 0 || !(part[dot]! > 0.25)) return;
    kept[dot] = part[dot]!;
    roots.push(dot);
  };
  for (let dot = roots.pop(); dot !== undefined; dot = roots.pop())
    for (const next of [dot - 1, dot + 1, dot - width, dot + width]) take(next);
  return kept;
}
