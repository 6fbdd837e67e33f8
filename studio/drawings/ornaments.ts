import { lengthOf } from "../pages/collage";
import { range, vecs } from "../renderer/curves";
import { bytesOf } from "../renderer/outline";
import { apart, boxes, copyOf, fall } from "../renderer/paint";
import { write } from "../renderer/shapes";
import type { Sheet } from "./effects";

/** Toothed wheels in the corners. */
export function gears({ pen, width, height, random }: Sheet) {
  const unit = Math.min(width, height);
  pen.shadowColor = "rgba(0,0,0,0.6)";
  pen.shadowBlur = unit * 0.03;
  const places = vecs`0.02 0.05 0.2, 0.21 -0.02 0.11, 0.98 0.95 0.24, 0.76 1.01 0.12, 0.99 0.72 0.09`;
  for (const [x, y, part] of places) {
    const size = unit * part,
      corners = 4 * Math.round(size / (unit * 0.011));
    apart(pen, [x * width, y * height, 1, random.next()], () => {
      pen.beginPath();
      for (const corner of range(corners)) {
        const reach = corner % 4 < 2 ? size : size * 0.88;
        const angle = (corner / corners) * Math.PI * 2;
        pen.lineTo(Math.cos(angle) * reach, Math.sin(angle) * reach);
      }
      pen.closePath();
      for (const hole of range(5)) {
        const angle = (hole / 5) * Math.PI * 2;
        const holeX = Math.cos(angle) * size * 0.52,
          holeY = Math.sin(angle) * size * 0.52;
        pen.moveTo(holeX + size * 0.19, holeY);
        pen.arc(holeX, holeY, size * 0.19, 0, Math.PI * 2);
      }
      pen.fillStyle = fall(pen, -size, size, "#f0c878", "#8a5a24", "#c99448", "#4a2a10");
      pen.fill("evenodd");
    });
  }
  pen.shadowColor = "transparent";
}

/** A title above all else, in up to three lines. */
export function printTitle({ pen, width, height, title }: Sheet) {
  if (title === "") return;
  const lines = title.split("\n");
  const longest = Math.max(...lines.map(lengthOf));
  const size = Math.min((width * 0.88) / longest, (height * 0.2) / lines.length ** 0.6);
  const top = height * 0.05,
    foot = top + size * 1.16 * lines.length;
  pen.fillStyle = fall(pen, 0, foot * 1.5, "rgba(10,8,20,0.66)", "rgba(10,8,20,0)");
  pen.fillRect(0, 0, width, foot * 1.5);
  const colour = fall(pen, top, foot, "#fffdf4", "#ffd27a");
  const type = { face: "serif", weight: 900, align: "center", halo: "rgba(0,0,0,0.55)" } as const;
  for (const [index, line] of lines.entries())
    write({ pen }, line, width / 2, top + size * (0.6 + 1.16 * index), { ...type, size, colour });
}

/** Where a thread begins and ends in its square, and how light it is. */
const threads = vecs`0.2 0.8 0.86, 0.8 0.2 1`;

/** Crosses of thread on cloth, one for each square of the picture. */
export function crosses({ canvas, pen, width, height }: Sheet) {
  const count = 72;
  const size = width / count;
  const small = copyOf(canvas, Math.max(count, Math.round(height / size)));
  const data = bytesOf(small);
  boxes(pen, "#efe8da")`0 0 ${width} ${height}`;
  pen.lineCap = "round";
  pen.lineWidth = size * 0.34;
  const step = 24;
  for (const dot of range(small.width * small.height)) {
    const [red = 0, green = 0, blue = 0] = data
      .subarray(dot * 4)
      .map((part) => Math.round(part / step) * step);
    const x = (dot % small.width) * size,
      y = Math.floor(dot / small.width) * size;
    for (const [from, to, light] of threads) {
      pen.strokeStyle = `rgb(${red * light},${green * light},${blue * light})`;
      pen.beginPath();
      pen.moveTo(x + from * size, y + 0.2 * size);
      pen.lineTo(x + to * size, y + 0.8 * size);
      pen.stroke();
    }
  }
}
