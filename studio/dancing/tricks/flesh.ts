import { range, rounded, smooth } from "../../renderer/curves";
import { ball, type Material, type Part, type Sheet, tube } from "../../renderer/sculpt";
import { add, between, dot, grow, less, unit, type Vec } from "../../renderer/space";

/** Something round, which can melt into what it touches. */
export interface Lump {
  sheet: Sheet;
  /** How far a place is from its surface, less than 0 inside, and the way out of it. */
  out(place: Vec): readonly [far: number, way: Vec];
}

export const lump = (middle: Vec, size: Vec): Lump => ({
  sheet: ball(middle, size, 0, 24),
  out(place) {
    const own = less(place, middle);
    const part: Vec = [own[0] / size[0], own[1] / size[1], own[2] / size[2]];
    const way: Vec = [part[0] / size[0], part[1] / size[1], part[2] / size[2]];
    const far = Math.hypot(...part);
    return [(far * (far - 1)) / (Math.hypot(...way) || 1), unit(way)];
  },
});

/** Goes from one place to another with round ends, and is so thick at its start, in its middle and at its end. */
export function limb(from: Vec, to: Vec, [start, middle, end]: Vec): Lump {
  const way = less(to, from);
  const long = Math.hypot(...way);
  const beyond = grow(way, 0.8 / long);
  const path = [
    less(from, grow(beyond, start)),
    between(from, to, 0.5),
    add(to, grow(beyond, end)),
  ];
  const wide = (at: number) =>
    at < 0.5
      ? start + (middle - start) * smooth(0, 0.5, at)
      : middle + (end - middle) * smooth(0.5, 1, at);
  const cap = (size: number) => Math.min(0.5, (1.2 * size) / (long + start + end));
  const radius = (at: number) => wide(at) * rounded(at, cap(end)) * rounded(1 - at, cap(start));
  return {
    sheet: tube(path, radius, { rows: 32, sides: 22 }),
    out(place) {
      const at = Math.max(0, Math.min(1, dot(less(place, from), way) / long ** 2));
      const aside = less(place, between(from, to, at));
      return [Math.hypot(...aside) - wide(at), unit(aside)];
    },
  };
}

/** Where they touch, lumps have one skin: it spans from one to the other over so short a way. */
export function melted(lumps: readonly Lump[], material: Material, soft = 0.13): Part[] {
  /** How far a place is from the common skin, and the way out of it. */
  function out(place: Vec): readonly [number, Vec] {
    let sum = 0,
      way: Vec = [0, 0, 0];
    for (const each of lumps) {
      const [far, own] = each.out(place);
      if (far > 5 * soft) continue;
      const share = Math.exp(-far / soft);
      sum += share;
      way = add(way, grow(own, share));
    }
    return [sum > 0 ? -soft * Math.log(sum) : 0, unit(way)];
  }
  return lumps.map(({ sheet }) => {
    const { points, normals } = sheet;
    for (const at of range(points.length / 3)) {
      let place: Vec = [points[3 * at]!, points[3 * at + 1]!, points[3 * at + 2]!];
      // What lies deep inside another lump isn't seen.
      for (const _ of range(2)) {
        const [far, way] = out(place);
        if (far > -2.5 * soft) place = less(place, grow(way, far));
      }
      points.set(place, 3 * at);
      normals.set(out(place)[1], 3 * at);
    }
    return { sheet, material };
  });
}
