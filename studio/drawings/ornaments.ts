import type { Colour } from "../renderer/colour";
import { dots, range, vecs } from "../renderer/curves";
import { family } from "../renderer/fonts";
import { apart, boxes, fall, flow, spot, sweep } from "../renderer/paint";
import { board, write, writeDown } from "../renderer/shapes";
import type { Sheet } from "./effects";

/** Signs one below the other at the upper edge, and a red seal beneath them. */
export function writeVerse({ pen, width, height, title }: Sheet, colour: string, paper?: Colour) {
  const size = Math.min(width, height) * 0.062,
    x = width * 0.89,
    top = height * 0.09;
  const type = { face: "brush", weight: 400, align: "center" } as const;
  // On dark mountains it stands on a breath of paper.
  if (paper)
    spot(
      pen,
      x,
      top + [...title].length * size * 0.5,
      size * 1.1,
      size * [...title].length * 0.75,
      paper,
      0.85,
    );
  writeDown({ pen }, title, x, top - size / 2, { ...type, size, colour });
  const seal = size * 0.8,
    y = top + [...title].length * size * 1.08;
  pen.fillStyle = "rgba(176,38,26,0.92)";
  board(pen, [x - seal / 2, y - seal / 2], [seal, seal], seal * 0.12);
  write({ pen }, "印", x, y, { ...type, size: seal * 0.74, colour: "#f8ece0" });
}

/** The same in light signs, which a shade parts from any picture. */
export function writeBeside(sheet: Sheet) {
  const { pen, width, height } = sheet;
  pen.fillStyle = sweep(pen, width * 0.7, width, "rgba(10,8,20,0)", "rgba(10,8,20,0.6)");
  pen.fillRect(width * 0.7, 0, width * 0.3, height);
  writeVerse(sheet, "#fffaf0");
}

export function moonGate({ pen, width, height }: Sheet) {
  const x = width / 2,
    y = height * 0.48,
    size = Math.hypot(width, height) * 0.415;
  pen.beginPath();
  pen.rect(0, 0, width, height);
  pen.arc(x, y, size, 0, Math.PI * 2, true);
  pen.fillStyle = fall(pen, 0, height, "#8e1f16", "#5c100c");
  pen.shadowColor = "rgba(20,4,2,0.8)";
  pen.shadowBlur = width * 0.05;
  pen.fill("evenodd");
  pen.shadowColor = "transparent";
  pen.strokeStyle = fall(pen, 0, height, "#ffe9a8", "#b57a24", "#ffe08a");
  for (const [part, thick] of dots`1 0.012, 1.035 0.004`) {
    pen.lineWidth = width * thick;
    pen.beginPath();
    pen.arc(x, y, size * part, 0, 7);
    pen.stroke();
  }
}

/** Four-pointed glints around the subject. */
export function sparkle({ pen, width, height, random }: Sheet) {
  pen.fillStyle = "rgba(255,255,255,0.92)";
  for (let glint = 0; glint < 26; glint++) {
    const across = random.next(),
      x = across * width,
      y = random.next() * height * (Math.abs(across - 0.5) < 0.3 ? 0.14 : 1),
      size = width * random.between(0.006, 0.026);
    pen.beginPath();
    for (let point = 0; point < 8; point++) {
      const reach = point % 2 ? size * 0.2 : size;
      const angle = (point * Math.PI) / 4;
      pen.lineTo(x + Math.cos(angle) * reach, y + Math.sin(angle) * reach * 1.4);
    }
    pen.fill();
  }
}

/** Mist and a few dry brush strokes across the picture. */
export function strokes({ pen, width, height, random }: Sheet) {
  for (let band = 0; band < 7; band++) {
    const y = height * random.between(0.55, 1),
      thick = height * random.between(0.03, 0.09);
    pen.filter = `blur(${thick * 0.6}px)`;
    boxes(pen, "rgba(190,215,222,0.2)")`${-width * 0.1} ${y} ${width * 1.2} ${thick}`;
  }
  pen.filter = "none";
  pen.lineCap = "round";
  for (let spark = 0; spark < 90; spark++) {
    const x = random.next() * width,
      y = random.next() * height,
      long = width * random.between(0.004, 0.03);
    pen.strokeStyle = `rgba(255,${Math.round(random.between(120, 200))},80,${random.between(0.3, 0.9)})`;
    pen.lineWidth = width * random.between(0.001, 0.0035);
    pen.stroke(flow(dots`${x} ${y}, ${x + long} ${y - long * 0.55}`));
  }
}

/** The black frame of a comic's panel, and a box for the teller. */
export function panel({ pen, width, height, title }: Sheet) {
  const edge = width * 0.022;
  pen.strokeStyle = "#fdf8e8";
  pen.lineWidth = edge * 2;
  pen.strokeRect(0, 0, width, height);
  pen.strokeStyle = "#15121a";
  pen.lineWidth = edge * 0.4;
  pen.strokeRect(edge, edge, width - 2 * edge, height - 2 * edge);
  const size = width * 0.042;
  pen.font = `900 ${size}px ${family("sans", title)}`;
  const wide = pen.measureText(title).width + size * 1.2;
  boxes(pen, "#ffd83a")`${edge} ${edge} ${wide} ${size * 1.9}`;
  pen.strokeRect(edge, edge, wide, size * 1.9);
  write({ pen }, title, edge + size * 0.6, edge + size, { size, weight: 900, colour: "#15121a" });
}

/** Arcs around the face, corners and a few readings, all in light. */
export function display({ pen, width, height, random }: Sheet) {
  const line = width * 0.0022,
    edge = width * 0.045,
    arm = width * 0.1;
  pen.strokeStyle = pen.fillStyle = "rgba(125,239,255,0.75)";
  pen.lineWidth = line;
  pen.shadowColor = "#39d2ff";
  pen.shadowBlur = width * 0.012;
  const arcs = vecs`1 0.2 1.1, 1 2.1 1.4, 1 4.4 1.2, 1.08 3.4 0.8, 1.08 0 0.5`;
  for (const [part, from, long] of arcs) {
    pen.beginPath();
    pen.arc(width / 2, height * 0.4, Math.min(width, height) * 0.33 * part, from, from + long);
    pen.stroke();
  }
  for (const [left, top] of dots`0 0, 1 0, 0 1, 1 1`) {
    const x = edge + left * (width - 2 * edge),
      y = edge + top * (height - 2 * edge);
    pen.beginPath();
    pen.moveTo(x + arm * (1 - 2 * left), y);
    pen.lineTo(x, y);
    pen.lineTo(x, y + arm * (1 - 2 * top));
    pen.stroke();
  }
  for (const row of range(7)) {
    const long = width * random.between(0.03, 0.14);
    pen.fillRect(edge * 1.5, height * 0.74 + row * width * 0.024, long, line * 2.4);
  }
  pen.shadowColor = "transparent";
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
