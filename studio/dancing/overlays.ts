import type { SKRSContext2D } from "@napi-rs/canvas";
import type { Dot } from "../renderer/paint";
import { disc, oval, ramp, spot } from "../renderer/paint";
import { createRandom } from "../renderer/random";

/** Draws something over the picture at a beat; the eyes of the one who dances are there. */
export type Overlay = (pen: SKRSContext2D, beat: number, eyes: Dot, unit: number) => void;

/** So many pieces, each with a place, a size and a moment of its own. */
function pieces(count: number, seed: number) {
  const random = createRandom(seed);
  return Array.from({ length: count }, () => ({
    x: random.next(),
    y: random.next(),
    size: random.between(0.5, 1),
    start: random.next(),
  }));
}

function heart(pen: SKRSContext2D, x: number, y: number, size: number) {
  pen.beginPath();
  pen.moveTo(x, y + size);
  pen.bezierCurveTo(
    x - size * 1.6,
    y - size * 0.2,
    x - size * 0.7,
    y - size * 1.2,
    x,
    y - size * 0.35,
  );
  pen.bezierCurveTo(x + size * 0.7, y - size * 1.2, x + size * 1.6, y - size * 0.2, x, y + size);
  pen.fill();
}

const lights = pieces(14, 3),
  loves = pieces(22, 5),
  flowers = pieces(46, 7),
  embers = pieces(60, 9);

export const overlays = {
  /** Cameras that go off in the dark. */
  flashes(pen, beat) {
    const { width, height } = pen.canvas;
    for (const { x, y, size, start } of lights) {
      const age = (beat * 0.9 + start * 4) % 4;
      if (age > 0.35) continue;
      spot(
        pen,
        x * width,
        y * height * 0.45,
        width * 0.16 * size,
        width * 0.16 * size,
        [1, 1, 1],
        1 - age * 2.6,
      );
    }
  },
  hearts(pen, beat) {
    const { width, height } = pen.canvas;
    for (const { x, size, start } of loves) {
      const way = (beat * 0.09 + start) % 1;
      pen.globalAlpha = Math.min(1, 3 * (1 - way));
      pen.fillStyle = size > 0.75 ? "#ff4f7d" : "#ff9ab8";
      const sway = Math.sin(beat + start * 9) * 0.03;
      heart(pen, (x + sway) * width, (1.05 - way * 1.1) * height, width * 0.028 * size);
    }
    pen.globalAlpha = 1;
  },
  petals(pen, beat) {
    const { width, height } = pen.canvas;
    for (const { x, y, size, start } of flowers) {
      const down = (y + beat * 0.07 * size) % 1.1;
      const petal = width * 0.022 * size;
      pen.save();
      pen.translate(((x + Math.sin(beat * 0.6 + start * 7) * 0.05) % 1) * width, down * height);
      pen.rotate(beat * 0.5 + start * 6);
      pen.fillStyle = ["#ffb3c9", "#ffe08a", "#ffffff", "#c9a7ff"][Math.floor(start * 4)]!;
      for (let leaf = 0; leaf < 5; leaf++) {
        pen.rotate((Math.PI * 2) / 5);
        oval(pen, 0, petal * 0.7, petal * 0.42, petal * 0.7);
      }
      pen.fillStyle = "#f7a531";
      disc(pen, 0, 0, petal * 0.35);
      pen.restore();
    }
  },
  sparks(pen, beat) {
    const { width, height } = pen.canvas;
    for (const { x, size, start } of embers) {
      const way = (beat * 0.14 + start) % 1;
      const at: Dot = [(x + Math.sin(way * 5 + start * 9) * 0.04) * width, (1 - way) * height];
      spot(pen, ...at, width * 0.014 * size, width * 0.014 * size, [1, 0.7, 0.2], 1 - way);
    }
  },
  /** Two streams from the eyes, and what has gathered below. */
  tears(pen, beat, [x, y], unit) {
    const { width, height } = pen.canvas;
    for (const side of [-1, 1]) {
      const left = x + side * unit * 0.36;
      for (let drop = 0; drop < 7; drop++) {
        const way = (beat * 0.6 + drop / 7 + (side + 1) * 0.07) % 1;
        pen.fillStyle = "rgba(190,230,255,0.82)";
        const wide = unit * 0.07 * (1 + way * 0.5);
        oval(
          pen,
          left + side * way * way * unit * 0.9,
          y + unit * (0.12 + way * 2.2),
          wide,
          wide * 1.7,
        );
      }
    }
    const level = height * (1 - Math.min(0.2, beat * 0.018));
    pen.beginPath();
    pen.moveTo(0, height);
    for (let at = 0; at <= width; at += width / 24)
      pen.lineTo(at, level + Math.sin(at * 0.03 + beat * 2) * height * 0.006);
    pen.lineTo(width, height);
    pen.fillStyle = ramp(
      pen,
      [0, level],
      [0, height],
      [0, "rgba(150,210,255,0.75)"],
      [1, "rgba(40,110,190,0.85)"],
    );
    pen.fill();
  },
  moon(pen, beat) {
    const { width, height } = pen.canvas;
    pen.fillStyle = "rgba(16,22,60,0.34)";
    pen.fillRect(0, 0, width, height);
    const glow = 1 + 0.05 * Math.sin(beat);
    spot(
      pen,
      width * 0.8,
      height * 0.14,
      width * 0.32 * glow,
      width * 0.32 * glow,
      [1, 0.96, 0.8],
      0.8,
    );
    pen.fillStyle = "#fff6d8";
    disc(pen, width * 0.8, height * 0.14, width * 0.085);
  },
  /** A stand, and the edges of a glass box. */
  showcase(pen) {
    const { width, height } = pen.canvas;
    pen.fillStyle = "#2a2d34";
    pen.beginPath();
    pen.ellipse(width / 2, height * 0.948, width * 0.2, height * 0.016, 0, 0, Math.PI);
    pen.lineTo(width * 0.3, height * 0.965);
    pen.ellipse(width / 2, height * 0.965, width * 0.2, height * 0.016, 0, Math.PI, 0, true);
    pen.fill();
    const [left, top, right, foot] = [0.09 * width, 0.06 * height, 0.91 * width, 0.965 * height];
    pen.strokeStyle = "rgba(255,255,255,0.75)";
    pen.lineWidth = width * 0.006;
    pen.strokeRect(left, top, right - left, foot - top);
    pen.fillStyle = ramp(
      pen,
      [left, top],
      [right, foot],
      [0, "#ffffff55"],
      [0.3, "#ffffff00"],
      [0.62, "#ffffff00"],
      [0.66, "#ffffff2e"],
      [0.74, "#ffffff00"],
    );
    pen.fillRect(left, top, right - left, foot - top);
  },
} satisfies Record<string, Overlay>;
