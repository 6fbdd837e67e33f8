/*
 * Paints six peaches heaped on a dish, from the lowest row to the one on top, so that higher
 * fruits overlap lower ones. Each gets its leaf first, then a cream body with a rose blush, an
 * outline and a crease. The dish comes last, over the foot of the heap.
 */
import { css, hex, mix } from "../../renderer/colour";
import { vecs } from "../../renderer/curves";
import { type Dot, flow, oval, spot } from "../../renderer/paint";
import { brush, type Scroll } from "./scroll";

const [rose, leaf] = [hex("#d8506a"), hex("#5d7a4a")];

/** Peaches for a long life, heaped on a dish. */
export function paintPeaches(scroll: Scroll, [x, y]: Dot, size: number) {
  const { pen, paper, ink } = scroll;
  const cream = mix(paper, hex("#fff4d8"), 0.7);
  for (const [across, up, turn] of vecs`-0.95 -0.5 -1, 0.95 -0.5 1, 0 -0.55 -1, -0.45 -1.15 1, 0.5 -1.15 -1, 0 -1.8 1`) {
    const [left, top] = [x + across * size, y + up * size];
    const stalk: Dot[] = [
      [left, top + 0.3 * size],
      [left + turn * 0.5 * size, top + 0.42 * size],
      [left + turn * 0.95 * size, top + 0.2 * size],
    ];
    const press = (part: number) => Math.sin(Math.PI * part);
    // The leaf starts inside the fruit and is covered there; what reaches beyond 0.5 of the size
    // stays in sight.
    brush(scroll, stalk, size * 0.3, { colour: leaf, press, rough: 0.03 });
    const at = (places: readonly Dot[]) =>
      places.map(([one, low]): Dot => [left + one * size, top + low * size]);
    const fruit = flow(
      at([[0, -0.66], [0.2, -0.44], [0.5, -0.14], [0.42, 0.3], [0, 0.44], [-0.42, 0.3], [-0.5, -0.14], [-0.2, -0.44]]),
      true,
    );
    pen.fillStyle = css(cream);
    pen.fill(fruit);
    pen.save();
    pen.clip(fruit);
    spot(pen, left, top - 0.5 * size, size * 0.75, size * 0.75, rose, 0.95);
    pen.restore();
    pen.strokeStyle = css(mix(rose, ink, 0.35), 0.8);
    pen.lineWidth = size * 0.025;
    pen.stroke(fruit);
    brush(scroll, at([[0.02, -0.6], [0.12, -0.2], [0.02, 0.2]]), size * 0.03, { colour: rose });
  }
  pen.fillStyle = css(mix(paper, ink, 0.12));
  oval(pen, x, y + 0.05 * size, 1.7 * size, 0.26 * size);
  pen.strokeStyle = css(ink, 0.7);
  // Strokes the path that oval has left on the pen, so nothing may begin another between the two.
  pen.stroke();
}
