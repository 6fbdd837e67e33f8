/** The values below which so large parts of a picture lie, by their light. */
function lights(data: Uint8ClampedArray, ...parts: number[]): number[] {
  const counts = new Uint32Array(256);
  for (let at = 0; at < data.length; at += 4)
    counts[Math.round(0.3 * data[at]! + 0.6 * data[at + 1]! + 0.1 * data[at + 2]!)]!++;
  return parts.map((part) => {
    let left = (part * data.length) / 4;
    return counts.findIndex((count) => {
      left -= count;
      return left <= 0;
    });
  });
}

/** Whether a picture is a print in one tone, grey or brown. */
export function isOneTone(data: Uint8ClampedArray): boolean {
  const tones: [number, number][] = [];
  for (let at = 0; at < data.length; at += 4 * 97) {
    const light = data[at]! + data[at + 1]! + data[at + 2]!;
    if (light > 90) tones.push([data[at]! / light, data[at + 2]! / light]);
  }
  const mean = (part: 0 | 1) => tones.reduce((sum, tone) => sum + tone[part], 0) / tones.length;
  const [red, blue] = [mean(0), mean(1)];
  const apart = tones.reduce(
    (sum, tone) => sum + Math.abs(tone[0] - red) + Math.abs(tone[1] - blue),
    0,
  );
  return apart / tones.length < 0.035;
}

/** Gives a faded picture black and white again. A print in one tone loses its yellow. */
export function refresh(data: Uint8ClampedArray) {
  const [black = 0, white = 255] = lights(data, 0.004, 0.996);
  const isGrey = isOneTone(data);
  const span = Math.max(60, white - black);
  const table = Uint8ClampedArray.from({ length: 256 }, (_, value) => {
    const part = Math.min(1, Math.max(0, (value - black) / span));
    return 4 + 248 * part;
  });
  for (let at = 0; at < data.length; at += 4) {
    const light = 0.3 * data[at]! + 0.6 * data[at + 1]! + 0.1 * data[at + 2]!;
    for (let part = 0; part < 3; part++)
      data[at + part] = table[Math.round(isGrey ? light : data[at + part]!)]!;
  }
}
