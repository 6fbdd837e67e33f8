import type { SKRSContext2D } from "@napi-rs/canvas";
import type { Dot } from "../renderer/paint";
import { long, plus, way } from "./rig";

interface Bones {
  neck: Dot;
  hips: Dot;
  /** Arms and legs, joint by joint. */
  limbs: readonly (readonly Dot[])[];
}

/** Bones that shine through a dark figure; `unit` is half of a painted head. */
export function drawBones(pen: SKRSContext2D, { neck, hips, limbs }: Bones, unit: number) {
  const bone = (thick: number, ...joints: readonly Dot[]) => {
    pen.lineWidth = thick * unit;
    pen.beginPath();
    for (const joint of joints) pen.lineTo(...joint);
    pen.stroke();
  };
  pen.save();
  pen.lineCap = "round";
  pen.lineJoin = "round";
  pen.strokeStyle = "#f4fbff";
  pen.shadowColor = "#7fdcff";
  pen.shadowBlur = unit * 0.35;
  for (const limb of limbs) bone(0.15, ...limb);
  const [x, y] = way(neck, hips);
  const side: Dot = [y / (long([x, y]) || 1), -x / (long([x, y]) || 1)];
  /** A place on the trunk: so far down from the neck to the hips, and so far aside. */
  const at = (down: number, aside: number) => plus(plus(neck, [x, y], down), side, aside * unit);
  bone(0.14, at(0, 0), at(0.95, 0));
  bone(0.3, at(1, -0.6), at(1, 0.6));
  for (let rib = 0; rib < 5; rib++) {
    const half = 0.68 - 0.06 * Math.abs(rib - 1.5),
      down = 0.12 + 0.1 * rib;
    bone(0.08, at(down, -half), at(down - 0.05, 0), at(down, half));
  }
  pen.restore();
}
