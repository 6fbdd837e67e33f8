/** How the assistant's eyes glance around: `x` and `y` are parts of the icon's size. */
interface Key {
  t: number;
  x: number;
  y: number;
  open: number;
}

const cycleMs = 2000;

interface Phase {
  /** The first of the steps, of which a second has 60; each pose takes one more. */
  step: number;
  /** In ten-thousandths of the icon's size. */
  x: number[];
  y: number[];
  open?: number;
}

const phases: Phase[] = [
  { step: 0, x: [0], y: [0] },
  {
    step: 1,
    x: [
      -127, -199, -250, -289, -324, -351, -373, -390, -410, -417, -423, -426, -429, -437, -439,
      -441, -443, -445,
    ],
    y: [
      -126, -204, -254, -297, -330, -358, -379, -395, -411, -421, -426, -435, -441, -445, -448,
      -448, -449, -450,
    ],
  },
  {
    step: 38,
    x: [-122, 66, 195, 298, 376, 451, 508, 540, 583, 611, 628, 640, 669, 675, 687, 691, 692, 696],
    y: [
      -451, -452, -450, -448, -449, -450, -451, -451, -453, -452, -453, -449, -451, -454, -449,
      -450, -450, -451,
    ],
  },
  { step: 69, x: [699], y: [-445], open: 0.1 },
  { step: 82, x: [696], y: [-451] },
  {
    step: 93,
    x: [505, 390, 321, 252, 200, 166, 126, 100, 77, 68, 49, 30, 25, 21, 10, 2, 0, 0],
    y: [-319, -244, -192, -152, -118, -91, -69, -53, -41, -29, -25, -21, -15, -10, -9, -5, 0, 0],
  },
];

const poses: Key[] = phases.flatMap(({ step, x, y, open = 1 }) =>
  x.map((across, index) => ({
    t: Math.ceil(((step + index) * 1000) / 60),
    x: across / 10_000,
    y: (y[index] ?? 0) / 10_000,
    open,
  })),
);

/** Each pose is held by two equal keys until 1 ms before the next. */
const keys: Key[] = poses.flatMap((pose, index) => {
  const next = poses[index + 1]?.t ?? cycleMs;
  return [pose, { ...pose, t: next - 1 }];
});

export const assistantIconFrames = {
  cycleMs,
  frames: poses.length,
  keys: [...keys, ...poses.slice(-1).map((last) => ({ ...last, t: cycleMs }))],
};
