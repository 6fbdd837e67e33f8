import { look, type Scene, STRIDE } from "./raster";
import type { Part } from "./sculpt";
import { unit, type Vec } from "./space";

const SHADOW_SIZE = 300;

/** How much of the main light reaches a point, 0 to 1. */
export type Reaches = (x: number, y: number, z: number) => number;

/** Sees the scene from the main light. */
export function castShadows(scene: Scene, parts: readonly Part[], key: Vec): Reaches {
  const [kx, ky, kz] = unit(key);
  const flat = Math.hypot(kx, kz) || 1;
  const ax = kz / flat,
    az = -kx / flat;
  const bx = ky * az,
    by = kz * ax - kx * az,
    bz = -ky * ax;
  const { vertices } = scene;
  const seen = new Float32Array(vertices.length);
  let minA = Infinity,
    maxA = -Infinity,
    minB = Infinity,
    maxB = -Infinity;
  for (let at = 0; at < vertices.length; at += STRIDE) {
    const x = vertices[at]!,
      y = vertices[at + 1]!,
      z = vertices[at + 2]!;
    const a = ax * x + az * z,
      b = bx * x + by * y + bz * z;
    seen[at] = a;
    seen[at + 1] = b;
    seen[at + 2] = kx * x + ky * y + kz * z;
    if (parts[scene.partOf[at / STRIDE]!]!.around) continue;
    if (a < minA) minA = a;
    if (a > maxA) maxA = a;
    if (b < minB) minB = b;
    if (b > maxB) maxB = b;
  }
  const span = Math.max(maxA - minA, maxB - minB) * 1.01;
  const zoom = SHADOW_SIZE / span;
  for (let at = 0; at < seen.length; at += STRIDE) {
    seen[at] = (seen[at]! - minA) * zoom;
    seen[at + 1] = (seen[at + 1]! - minB) * zoom;
  }
  const { depth } = look(SHADOW_SIZE, SHADOW_SIZE, { ...scene, vertices: seen }, parts, true);
  const slack = span * 0.008;
  const blur = span * 0.012;
  function shadowed(at: number, own: number) {
    const over = depth[at]! - own;
    return over <= 0 ? 0 : over >= blur ? 1 : over / blur;
  }
  return function reaches(x, y, z) {
    const a = (ax * x + az * z - minA) * zoom - 1.5,
      b = (bx * x + by * y + bz * z - minB) * zoom - 1.5;
    const column = a | 0,
      row = b | 0;
    if (column < 0 || row < 0 || column > SHADOW_SIZE - 4 || row > SHADOW_SIZE - 4) return 1;
    const own = kx * x + ky * y + kz * z + slack;
    const first = row * SHADOW_SIZE + column,
      last = first + 3 * SHADOW_SIZE;
    const corners =
      shadowed(first, own) +
      shadowed(first + 3, own) +
      shadowed(last, own) +
      shadowed(last + 3, own);
    if (corners === 0) return 1;
    if (corners === 4) return 0;
    const tx = a - column,
      ty = b - row;
    let dark = 0;
    for (let down = 0, at = first; down < 4; down++, at += SHADOW_SIZE) {
      const weight = down === 0 ? 1 - ty : down === 3 ? ty : 1;
      dark +=
        weight *
        (shadowed(at, own) * (1 - tx) +
          shadowed(at + 1, own) +
          shadowed(at + 2, own) +
          shadowed(at + 3, own) * tx);
    }
    return 1 - dark / 9;
  };
}
