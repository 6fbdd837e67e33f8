import { vecs } from "../renderer/curves";
import { built, each } from "./built";
import type { Make } from "./making";

/** Two wheels, pedals and bars; looks to the right. */
const running = (rolled: number) => {
  const spokes = each(9, (spoke) => {
    // So slowly that one sees which way they turn.
    const turn = (spoke * Math.PI) / 9 - rolled * 0.25;
    const [x, y] = [Math.cos(turn) * 0.66, Math.sin(turn) * 0.66];
    return each([-1, 1.15], (hub) => {
      const path = vecs`${hub - x} ${y - 0.72} 0, ${hub} -0.72 0, ${hub + x} ${-y - 0.72} 0`;
      return ["metal", "pipe", 0.012, ...path];
    });
  });
  const pedals = each([-1, 1], (side) => {
    const [x, y] = [0.05 - side * 0.33 * Math.sin(rolled), -0.6 + side * 0.33 * Math.cos(rolled)];
    return [
      ["metal", "pipe", 0.03, 0.05, -0.6, side * 0.1, x, y, side * 0.14],
      ["pane", "box", x, y, side * 0.26, 0.14, 0.035, 0.12],
    ];
  });
  const bars = vecs`0.74 -2.12 -0.42, 0.9 -2.14 -0.2, 0.9 -2.14 0.2, 0.74 -2.12 0.42`;
  return built(
    ["tyre", "wheel", -1, -0.72, 0, 0.72, 0.08, 0.05],
    ["tyre", "wheel", 1.15, -0.72, 0, 0.72, 0.08, 0.05],
    ...spokes,
    ["metal", "wheel", 0.05, -0.6, 0.06, 0.2, 0.06, 0.02],
    ...pedals,
    ["bark", "ball", -0.24, -1.56, 0, 0.3, 0.08, 0.17],
    ["metal", "pipe", 0.035, ...bars],
    ["bark", "pipe", 0.05, 0.62, -2.12, -0.46, 0.78, -2.12, -0.42],
    ["bark", "pipe", 0.05, 0.62, -2.12, 0.46, 0.78, -2.12, 0.42],
  );
};
const frame = built(
  ["bright", "pipe", 0.055, 0.05, -0.6, 0, -0.22, -1.5, 0],
  ["bright", "pipe", 0.055, 0.05, -0.6, 0, 0.86, -1.5, 0],
  ["bright", "pipe", 0.05, -0.16, -1.3, 0, 0.84, -1.66, 0],
  ["bright", "pipe", 0.05, 0.9, -2.14, 0, 0.86, -1.6, 0, 1.15, -0.72, 0],
  ...each([-0.08, 0.08], (z) => [
    ["bright", "pipe", 0.035, 0.05, -0.6, z, -1, -0.72, z],
    ["bright", "pipe", 0.035, -0.2, -1.4, z, -1, -0.72, z],
  ]),
);

/** What has two wheels. */
export const cycles = {
  "toy 🚲": (making) => [
    ...running(making.rolled ?? 0)({ ...making, tint: undefined }),
    ...frame(making),
  ],

  "toy 🛵": built(
    ["tyre", "wheel", -0.85, -0.36, 0, 0.36, 0.16, 0.12],
    ["tyre", "wheel", 1.12, -0.36, 0, 0.36, 0.16, 0.12],
    ["lacquer", "ball", -0.48, -0.66, 0, 0.72, 0.28, 0.26, 0.4],
    ["lacquer", "box", 0.12, -0.36, 0, 0.62, 0.06, 0.25],
    ["lacquer", "ball", 0.74, -0.78, 0, 0.1, 0.46, 0.3, 0.5],
    ["lacquer", "ball", 1.12, -0.66, 0, 0.36, 0.14, 0.16, 0.2],
    ["tyre", "ball", -0.24, -1, 0, 0.66, 0.12, 0.25, 0.4],
    ["steel", "pipe", 0.05, 1.1, -0.4, 0, 0.92, -0.85, 0, 0.74, -1.34, 0],
    ["tyre", "pipe", 0.05, 0.64, -1.36, -0.44, 0.76, -1.38, 0, 0.64, -1.36, 0.44],
    ["glow", "ball", 0.88, -1.2, 0, 0.09, 0.11, 0.14],
  ),

  "toy 🏍": built(
    ["tyre", "wheel", -1.15, -0.45, 0, 0.45, 0.14, 0.13],
    ["tyre", "wheel", 1.2, -0.45, 0, 0.45, 0.14, 0.11],
    ["steel", "ball", 0.05, -0.5, 0, 0.42, 0.3, 0.2, 0.5],
    ["lacquer", "ball", 0.46, -1.02, 0, 0.34, 0.2, 0.2, 0.2],
    ["tyre", "ball", -0.32, -0.98, 0, 0.66, 0.12, 0.19, 0.4],
    ["lacquer", "ball", -1.2, -0.98, 0, 0.3, 0.08, 0.13, 0.2],
    ["steel", "pipe", 0.06, 1.2, -0.45, 0, 0.92, -0.95, 0, 0.74, -1.34, 0],
    ["steel", "pipe", 0.07, 0, -0.3, 0.26, -0.7, -0.28, 0.28, -1.4, -0.4, 0.28],
    ["tyre", "pipe", 0.05, 0.6, -1.36, -0.44, 0.76, -1.38, 0, 0.6, -1.36, 0.44],
    ["glow", "ball", 0.98, -1.14, 0, 0.1, 0.13, 0.13],
  ),
} satisfies Record<string, Make>;
