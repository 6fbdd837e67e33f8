import type PptxGenJS from "pptxgenjs";
import type { Look } from "./looks";

export type Motif = "steps" | "orbits" | "hills" | "bubbles";

interface Shape {
  kind: PptxGenJS.ShapeType | `${PptxGenJS.ShapeType}`;
  /** Left, top, width and height in inches. */
  box: [number, number, number, number];
  color: "accent" | "second" | "white";
  /** In percent. */
  clear: number;
  /** Only its edge is drawn. */
  isLine?: boolean;
}

const ring = (size: number, clear: number): Shape => ({
  kind: "ellipse",
  box: [10.6 - size / 2, 3.75 - size / 2, size, size],
  color: "white",
  clear,
  isLine: true,
});
const dot = (left: number, top: number, size: number, color: Shape["color"], clear = 0): Shape => ({
  kind: "ellipse",
  box: [left, top, size, size],
  color,
  clear,
});
const step = (place: number, height: number, color: Shape["color"], clear: number): Shape => ({
  kind: "rect",
  box: [8.65 + place * 0.98, 7.5 - height, 0.8, height],
  color,
  clear,
});

/** All that is drawn on the right half of a cover. */
const motifs: Record<Motif, Shape[]> = {
  steps: [
    step(0, 1.3, "white", 88),
    step(1, 2.2, "white", 82),
    step(2, 3.3, "accent", 20),
    step(3, 4.6, "accent", 0),
    step(4, 6, "second", 0),
  ],
  orbits: [
    ring(6.6, 82),
    ring(4.8, 72),
    ring(3, 60),
    dot(9.7, 2.85, 1.8, "accent"),
    dot(7.65, 2.3, 0.34, "second"),
    dot(12.2, 5.1, 0.5, "second"),
    dot(11.55, 2.35, 0.22, "white"),
  ],
  hills: [
    dot(10.3, 1.25, 1.7, "second"),
    { kind: "ellipse", box: [7.2, 4.7, 8, 6], color: "accent", clear: 45 },
    { kind: "ellipse", box: [4.6, 5.6, 7.4, 5], color: "accent", clear: 20 },
    { kind: "ellipse", box: [9.3, 5.9, 7, 5], color: "accent", clear: 0 },
  ],
  bubbles: [
    dot(8.9, 2.1, 4.2, "accent"),
    dot(11.3, 0.8, 2, "second"),
    dot(8.1, 5, 1.5, "white", 84),
    dot(12, 5.5, 1.1, "second", 35),
    dot(8.3, 1.3, 0.55, "white", 60),
  ],
};

export function drawMotif(slide: PptxGenJS.Slide, look: Look) {
  for (const { kind, box, color, clear, isLine } of motifs[look.motif]) {
    const [x, y, w, h] = box;
    const paint = { color: color === "white" ? "FFFFFF" : look[color], transparency: clear };
    slide.addShape(kind, {
      ...{ x, y, w, h },
      ...(isLine ? { line: { ...paint, width: 1.25 } } : { fill: paint }),
    });
  }
}
