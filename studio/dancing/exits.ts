import { type Canvas, createCanvas } from "@napi-rs/canvas";
import { createScatter } from "../films/scatter";
import { fall, spot, sweep } from "../renderer/paint";
import { createRandom } from "../renderer/random";

/** How a figure leaves the picture: `gone` runs from 0 to 1. It is made for the figure as it was at first. */
export type Exit = (figure: Canvas) => (now: Canvas, gone: number) => Canvas;

function redrawn(now: Canvas, draw: (pen: ReturnType<Canvas["getContext"]>) => void): Canvas {
  const canvas = createCanvas(now.width, now.height);
  draw(canvas.getContext("2d"));
  return canvas;
}

export const exits = {
  /** As petals in the wind. */
  scatter: (figure) => createScatter(figure, 1, 4),
  /** Up into the sky. Whoever isn't seen down to the feet ends in a haze. */
  fly: (figure) => {
    const { width, height } = figure;
    const edge = figure.getContext("2d").getImageData(0, height - 1, width, 1).data;
    const isCut = edge.some((value, at) => at % 4 === 3 && value > 128);
    return (now, gone) =>
      redrawn(now, (pen) => {
        const size = 1 - 0.45 * gone;
        pen.translate(width / 2, height * (0.6 - 0.75 * gone * gone));
        pen.rotate(0.2 * Math.sin(gone * 6));
        pen.scale(size, size);
        pen.drawImage(now, -width / 2, -height * 0.6);
        if (!isCut) return;
        pen.globalCompositeOperation = "destination-out";
        pen.fillStyle = fall(pen, 0.1 * height, 0.39 * height, "#0000", "#000");
        pen.fillRect(-width, 0.1 * height, 2 * width, height);
      });
  },
  /** In a beam of light, from the feet to the head. */
  beam: () => (now, gone) =>
    redrawn(now, (pen) => {
      const { width, height } = now;
      const edge = height * (1.02 - gone * 1.05);
      pen.save();
      pen.beginPath();
      pen.rect(0, 0, width, edge);
      pen.clip();
      pen.drawImage(now, 0, 0);
      pen.restore();
      pen.globalCompositeOperation = "lighter";
      const broad = width * 0.3;
      const [dark, bright] = ["rgba(120,220,255,0)", "rgba(170,240,255,0.75)"];
      pen.fillStyle = sweep(pen, width / 2 - broad, width / 2 + broad, dark, bright, dark);
      pen.globalAlpha = Math.min(1, gone * 6) * Math.min(1, 5 * (1 - gone) + 0.1);
      pen.fillRect(width / 2 - broad, 0, 2 * broad, height);
      spot(pen, width / 2, edge, broad * 1.2, height * 0.03, [0.8, 1, 1], 1);
    }),
  /** A cloud, and nobody in it. */
  smoke: () => {
    const random = createRandom(8);
    const clouds = Array.from(
      { length: 26 },
      () => [random.between(-1, 1), random.next(), random.between(0.5, 1)] as const,
    );
    return (now, gone) =>
      redrawn(now, (pen) => {
        const { width, height } = now;
        pen.globalAlpha = Math.max(0, 1 - gone * 3.4);
        pen.drawImage(now, 0, 0);
        pen.globalAlpha = 1;
        for (const [x, y, size] of clouds) {
          const grown = size * width * (0.1 + 0.3 * Math.sqrt(gone));
          const alpha = Math.min(1, gone * 7) * (1 - gone);
          const rise = height * (0.95 - 0.75 * y - 0.15 * gone);
          const aside = width / 2 + x * width * (0.14 + 0.2 * gone);
          spot(pen, aside, rise, grown, grown, [0.92, 0.93, 0.97], alpha);
        }
      });
  },
} satisfies Record<string, Exit>;
