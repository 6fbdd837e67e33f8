import { assistantIconFrames } from "./assistantIconFrames";

const { keys, frames, cycleMs } = assistantIconFrames;
const at = (time: number) => keys.findLast(({ t }) => t <= time);

it("holds each of the 57 poses until just before the next", () => {
  expect(frames).toBe(57);
  expect(keys).toHaveLength(115);
  expect(keys.every(({ t }, index) => t > (keys[index - 1]?.t ?? -1))).toBe(true);
  expect(keys.at(-1)).toEqual({ ...keys[0], t: cycleMs });
});

it.each([
  [17, { t: 17, x: -0.0127, y: -0.0126, open: 1 }],
  [633, { t: 633, x: -0.0445, y: -0.045, open: 1 }],
  [1149, { t: 1149, x: 0.0696, y: -0.0451, open: 1 }],
  [1150, { t: 1150, x: 0.0699, y: -0.0445, open: 0.1 }],
  [1366, { t: 1366, x: 0.0699, y: -0.0445, open: 0.1 }],
  [1367, { t: 1367, x: 0.0696, y: -0.0451, open: 1 }],
  [1550, { t: 1550, x: 0.0505, y: -0.0319, open: 1 }],
])("stands at %i ms as drawn", (time, key) => {
  expect(at(time)).toEqual(key);
});
