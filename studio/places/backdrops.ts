/*
 * Holds a table of studio backdrops, each a painter that takes the scene and one hue. They derive
 * their colours by shifting that hue and its lightness, so a single number tints the whole
 * backdrop; only the light of the window has a fixed hue. Shapes are laid from back to front, and
 * widths follow `wide` so that they fit narrow and broad pictures.
 */
import { css, tone } from "../renderer/colour";
import { dots, range } from "../renderer/curves";
import { disc, fall, oval, sweep } from "../renderer/paint";
import { board } from "../renderer/shapes";
import { below, type Scene } from "./scenery";

/** What stands behind a product in the studio. */
export const backdrops = {
  // The call inside reaches the imported `disc`, not this method, because a method's name is no
  // variable in its own body.
  disc({ pen, wide }, hue) {
    const size = Math.min(0.4, wide * 0.42);
    const [light, deep] = [css(tone(0.88, 0.08, hue + 30)), css(tone(0.68, 0.12, hue - 15))];
    disc(pen, wide / 2, 0.42, size, sweep(pen, wide / 2 - size, wide / 2 + size, light, deep));
  },
  arch({ pen, wide }, hue) {
    // From the widest arch to the narrowest, since each is painted over the one before; all of
    // them stand on 0.86.
    for (const [part, light] of dots`1 0.68, 0.78 0.78, 0.56 0.9`) {
      const half = Math.min(0.36, wide * 0.44) * part,
        left = wide / 2 - half,
        top = 0.46 - half * 1.8;
      const [from, to] = [css(tone(light, 0.09, hue + 20)), css(tone(light - 0.1, 0.1, hue))];
      pen.fillStyle = sweep(pen, left, left + 2 * half, from, to);
      board(pen, [left, top], [2 * half, 0.86 - top], [half, half, 0, 0]);
    }
  },
  hills({ pen, wide }, hue) {
    disc(pen, wide * 0.72, 0.24, 0.11, tone(0.93, 0.07, hue + 45));
    pen.save();
    // Canvas shadows ignore the pen's scale, so blur and offset count in pixels. The negative
    // offset throws the shadow upwards, onto the layer behind.
    pen.shadowColor = "rgba(30,20,50,0.3)";
    pen.shadowBlur = 14;
    pen.shadowOffsetY = -4;
    for (const layer of range(4)) {
      const y = 0.42 + layer * 0.1,
        way = layer % 2 ? 1 : -1;
      // Each nearer layer is darker by 0.07 and turns the hue by 12: the last runs from 0.65 to
      // 0.51.
      const shades = [0.86, 0.72].map((light) => tone(light - layer * 0.07, 0.1, hue + layer * 12));
      pen.fillStyle = fall(pen, y - 0.08, y + 0.2, ...shades);
      pen.fill(
        below(
          dots`-0.05 ${y + 0.05 * way}, ${wide * 0.25} ${y - 0.07 * way}, ${wide * 0.6} ${y + 0.06 * way}, ${wide + 0.05} ${y - 0.05 * way}`,
        ),
      );
    }
    pen.restore();
  },
  drapes({ pen, wide }, hue) {
    const shades = [tone(0.6, 0.09, hue), tone(0.86, 0.07, hue + 10), tone(0.64, 0.09, hue)];
    for (const fold of range(11)) {
      // Folds start every 0.1 of the width but are 0.14 wide, so they overlap, and the first and
      // last reach past the edges.
      const x = (fold / 10 - 0.07) * wide;
      pen.fillStyle = sweep(pen, x, x + wide * 0.14, ...shades.map((shade) => css(shade, 0.85)));
      pen.fillRect(x, 0, wide * 0.14, 0.82);
    }
  },
  /** Only the light of a window, with the shadow of leaves. */
  window({ pen, wide, random }, hue) {
    pen.save();
    // Slants the upright panes as light falling at an angle; the leaves come after the restore and
    // are not slanted.
    pen.transform(1, -0.16, 0.22, 1, -0.04, 0.08);
    pen.fillStyle = css(tone(0.96, 0.05, 85), 0.6);
    for (const column of [0, 1])
      for (const row of [0, 1, 2])
        pen.fillRect(wide * (0.2 + column * 0.32), 0.1 + row * 0.2, wide * 0.28, 0.17);
    pen.restore();
    pen.fillStyle = css(tone(0.5, 0.07, hue), 0.22);
    for (let leaf = 0; leaf < 26; leaf++) {
      const at = [wide * random.between(0.5, 1.05), random.between(0, 0.5)] as const;
      oval(pen, ...at, 0.09, 0.02, random.between(0.2, 1.4));
    }
  },
} satisfies Record<string, (scene: Scene, hue: number) => void>;
