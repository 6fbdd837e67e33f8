import { withOpenCv } from "./openCv";

/** Of what a mask covers with 255 only the large parts, without small holes; both as shares of the largest part. */
export function largeParts(
  mask: Uint8Array,
  width: number,
  least: number,
  hole: number,
): Uint8Array {
  const figures = partsOf(mask, width),
    gaps = partsOf(
      mask.map((value) => 255 - value),
      width,
    );
  const largest = Math.max(...figures.sizes);
  return mask.map((value, dot) => {
    const isKept = value
      ? figures.sizes[figures.names[dot]!]! > least * largest
      : gaps.sizes[gaps.names[dot]!]! < hole * largest;
    return isKept ? 255 : 0;
  });
}

/** The parts that are made of dots with certain values. */
export const partsWhere = (
  values: Float32Array | Uint8Array,
  width: number,
  isPart: (value: number, dot: number) => boolean,
) =>
  partsOf(
    Uint8Array.from(values, (value, dot) => (isPart(value, dot) ? 255 : 0)),
    width,
  );

/** Names what hangs together, and tells how large it is; 0 is the rest. */
export const partsOf = (mask: Uint8Array, width: number) =>
  withOpenCv((cv, keep) => {
    const seen = keep(new cv.Mat(mask.length / width, width, cv.CV_8U));
    seen.data.set(mask);
    const [names, facts, middles] = [keep(new cv.Mat()), keep(new cv.Mat()), keep(new cv.Mat())];
    cv.connectedComponentsWithStats(seen, names, facts, middles, 4);
    const sizes = Array.from({ length: facts.rows }, (_, name) =>
      name === 0 ? 0 : facts.intAt(name, cv.CC_STAT_AREA),
    );
    return { names: names.data32S.slice(), sizes };
  });
