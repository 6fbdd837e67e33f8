import type { Colour } from "../renderer/colour";
import { range, vecs } from "../renderer/curves";
import { apart, fall, spot } from "../renderer/paint";
import { board, write, writeDown } from "../renderer/shapes";
import type { Sheet } from "./effects";

/** Signs one below the other at the upper edge, and a red seal beneath them. */
export function writeVerse({ pen, width, height, title }: Sheet, paper: Colour) {
  const size = Math.min(width, height) * 0.062,
    x = width * 0.89,
    top = height * 0.09;
  const type = { face: "brush", weight: 400, align: "center" } as const;
  const long = [...title].length * size;
  // On dark mountains it stands on a breath of paper.
  spot(pen, x, top + long * 0.5, size * 1.1, long * 0.75, paper, 0.85);
  writeDown({ pen }, title, x, top - size / 2, { ...type, size, colour: "#2b2018" });
  const seal = size * 0.8,
    y = top + long * 1.08;
  pen.fillStyle = "rgba(176,38,26,0.92)";
  board(pen, [x - seal / 2, y - seal / 2], [seal, seal], seal * 0.12);
  write({ pen }, "印", x, y, { ...type, size: seal * 0.74, colour: "#f8ece0" });
}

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

/** A title above all else, one line for each of its parts. */
export function printTitle({ pen, width, height, title }: Sheet) {
  const lines = title.split(/[，、\s]+/).slice(0, 3);
  const longest = Math.max(...lines.map((line) => [...line].length));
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
