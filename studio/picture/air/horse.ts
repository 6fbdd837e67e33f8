import type { SKRSContext2D } from "@napi-rs/canvas";
import { type Colour, css, mix, scale } from "../../renderer/colour";
import { type Dot, flow, oval } from "../../renderer/paint";
import { dots } from "../../renderer/sculpt";

/** Where each leg begins, and when it swings in a leap, 0 to 1. */
const legs = [
  [-0.44, 0.5],
  [-0.36, 0.62],
  [0.36, 0],
  [0.44, 0.14],
] as const;

/**
 * A horse at a gallop, seen from its side and running to the right. `leap` counts its leaps; its body is 1
 * long, and it stands at y = 0.
 */
export function drawHorse(pen: SKRSContext2D, coat: Colour, leap: number) {
  const turn = (leap % 1) * Math.PI * 2;
  const dark = css(scale(coat, 0.45)),
    lit = css(mix(coat, [1, 0.9, 0.75], 0.12));
  pen.save();
  pen.lineCap = "round";
  pen.lineJoin = "round";
  pen.translate(0, -0.72 - 0.05 * Math.sin(turn));
  pen.rotate(0.06 * Math.cos(turn));
  for (const [index, [x, late]] of legs.entries())
    leg(pen, x, turn + late * Math.PI * 2, index % 2 ? lit : dark);
  const wave = (far: number) => 0.05 * Math.sin(turn * 2 + far * 5);
  pen.fillStyle = dark;
  pen.fill(
    flow(
      dots`-0.5 -0.14, -0.74 ${-0.24 + wave(1)}, -1.04 ${-0.14 + wave(2)}, -0.8 ${-0.1 + wave(1)}, -0.52 0`,
      true,
    ),
  );
  pen.fillStyle = lit;
  pen.fill(
    flow(
      dots`-0.56 -0.05, -0.4 -0.24, -0.05 -0.2, 0.3 -0.26, 0.52 -0.5, 0.64 -0.72, 0.76 -0.7, 0.98 -0.48, 0.94 -0.4, 0.76 -0.46, 0.62 -0.2, 0.5 0.08, 0.2 0.14, -0.1 0.1, -0.4 0.14`,
      true,
    ),
  );
  pen.fillStyle = dark;
  oval(pen, 0.67, -0.78, 0.025, 0.07, 0.3);
  oval(pen, 0.78, -0.6, 0.016, 0.016);
  pen.fill(
    flow(
      dots`0.64 -0.74, 0.46 ${-0.68 + wave(0)}, 0.22 ${-0.46 + wave(1)}, 0.1 ${-0.3 + wave(2)}, 0.34 -0.3, 0.54 -0.52`,
      true,
    ),
  );
  pen.restore();
}

function leg(pen: SKRSContext2D, x: number, turn: number, colour: string) {
  const swing = 0.85 * Math.sin(turn),
    bend = 0.9 * Math.max(0, Math.cos(turn));
  const below = ([left, top]: Dot, angle: number, long: number): Dot => [
    left + Math.sin(angle) * long,
    top + Math.cos(angle) * long,
  ];
  const hip: Dot = [x, 0.02];
  const knee = below(hip, swing, 0.34);
  const hoof = below(knee, swing - bend, 0.34);
  pen.strokeStyle = colour;
  for (const [from, to, wide] of [
    [hip, knee, 0.13],
    [knee, hoof, 0.07],
  ] as const) {
    pen.lineWidth = wide;
    pen.beginPath();
    pen.moveTo(...from);
    pen.lineTo(...to);
    pen.stroke();
  }
}
