/** The values below which so large parts of a picture lie, by what is measured. */
function lights(
  data: Uint8ClampedArray,
  valueAt: (at: number) => number,
  ...parts: number[]
): number[] {
  const counts = new Uint32Array(256);
  for (let at = 0; at < data.length; at += 4) counts[Math.round(valueAt(at))]!++;
  return parts.map((part) => {
    let left = (part * data.length) / 4;
    return counts.findIndex((count) => {
      left -= count;
      return left <= 0;
    });
  });
}

/** Whether a picture is a print in one tone, grey or brown: its colours lie no farther apart than `most`. */
export function isOneTone(data: Uint8ClampedArray, most = 0.035): boolean {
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
  return apart / tones.length < most;
}

/** Gives a faded picture black and white again. Its yellow goes, and a print in one tone gets grey: `isGrey`. */
export function refresh(data: Uint8ClampedArray, isGrey: boolean) {
  const lightAt = (at: number) => 0.3 * data[at]! + 0.6 * data[at + 1]! + 0.1 * data[at + 2]!;
  const [black = 0, white = 255] = lights(data, lightAt, 0.004, 0.996);
  const tables = [0, 1, 2].map((part) => {
    const [low = 0, high = 255] = isGrey
      ? [black, white]
      : lights(data, (at) => data[at + part]!, 0.004, 0.996);
    // What was never white in it doesn't become so.
    const span = Math.max(60, (high + white) / 2 - low);
    return Uint8ClampedArray.from({ length: 256 }, (_, value) => 4 + (248 * (value - low)) / span);
  });
  for (let at = 0; at < data.length; at += 4) {
    const light = Math.round(lightAt(at));
    for (let part = 0; part < 3; part++)
      data[at + part] = tables[part]![isGrey ? light : data[at + part]!]!;
  }
}
