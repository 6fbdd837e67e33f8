import { css, tone } from "../renderer/colour";
import { disc, fall, flow, oval, ramp, sweep } from "../renderer/paint";
import { dots } from "../renderer/sculpt";
import type { Scene } from "./scenery";

/** What stands behind a product in the studio. */
export const backdrops = {
  disc({ pen, wide }, hue) {
    const x = wide / 2,
      size = Math.min(0.4, wide * 0.42);
    pen.fillStyle = ramp(
      pen,
      [x - size, 0.1],
      [x + size, 0.8],
      [0, css(tone(0.88, 0.08, hue + 30))],
      [1, css(tone(0.68, 0.12, hue - 15))],
    );
    disc(pen, x, 0.42, size);
  },
  arch({ pen, wide }, hue) {
    for (const [part, light] of dots`1 0.68, 0.78 0.78, 0.56 0.9`) {
      const half = Math.min(0.36, wide * 0.44) * part,
        x = wide / 2,
        top = 0.46 - half * 0.8;
      pen.fillStyle = sweep(
        pen,
        x - half,
        x + half,
        css(tone(light, 0.09, hue + 20)),
        css(tone(light - 0.1, 0.1, hue)),
      );
      pen.beginPath();
      pen.moveTo(x - half, 0.86);
      pen.lineTo(x - half, top);
      pen.arc(x, top, half, Math.PI, 0);
      pen.lineTo(x + half, 0.86);
      pen.fill();
    }
  },
  hills({ pen, wide }, hue) {
    pen.fillStyle = css(tone(0.93, 0.07, hue + 45));
    disc(pen, wide * 0.72, 0.24, 0.11);
    for (const layer of [0, 1, 2, 3]) {
      const y = 0.42 + layer * 0.1,
        way = layer % 2 ? 1 : -1;
      const line = flow(
        dots`-0.05 ${y + 0.05 * way}, ${wide * 0.25} ${y - 0.07 * way}, ${wide * 0.6} ${y + 0.06 * way}, ${wide + 0.05} ${y - 0.05 * way}`,
      );
      line.lineTo(wide + 0.05, 1);
      line.lineTo(-0.05, 1);
      pen.save();
      pen.shadowColor = "rgba(30,20,50,0.3)";
      pen.shadowBlur = 14;
      pen.shadowOffsetY = -4;
      pen.fillStyle = fall(
        pen,
        y - 0.08,
        y + 0.2,
        css(tone(0.86 - layer * 0.07, 0.09, hue + layer * 12)),
        css(tone(0.72 - layer * 0.07, 0.1, hue + layer * 12)),
      );
      pen.fill(line);
      pen.restore();
    }
  },
  drapes({ pen, wide }, hue) {
    for (let fold = 0; fold < 11; fold++) {
      const x = (fold / 10) * wide,
        half = wide * 0.07;
      pen.fillStyle = ramp(
        pen,
        [x - half, 0],
        [x + half, 0],
        [0, css(tone(0.6, 0.09, hue), 0.85)],
        [0.4, css(tone(0.86, 0.07, hue + 10), 0.85)],
        [1, css(tone(0.64, 0.09, hue), 0.85)],
      );
      pen.fill(
        flow(
          dots`${x - half} -0.02, ${x + half} -0.02, ${x + half * 1.2} 0.4, ${x + half * 0.9} 0.82, ${x - half * 0.9} 0.82, ${x - half * 1.2} 0.4`,
          true,
        ),
      );
    }
  },
  /** Only the light of a window, with the shadow of leaves. */
  window({ pen, wide, random }, hue) {
    pen.save();
    pen.transform(1, -0.16, 0.22, 1, -0.04, 0.08);
    pen.fillStyle = css(tone(0.96, 0.05, 85), 0.6);
    for (const column of [0, 1])
      for (const row of [0, 1, 2])
        pen.fillRect(wide * 0.2 + column * wide * 0.32, 0.1 + row * 0.2, wide * 0.28, 0.17);
    pen.restore();
    for (let leaf = 0; leaf < 26; leaf++) {
      const x = wide * random.between(0.5, 1.05),
        y = random.between(0, 0.5);
      pen.fillStyle = css(tone(0.5, 0.07, hue), 0.22);
      oval(pen, x, y, 0.09, 0.02, random.between(0.2, 1.4));
    }
  },
} satisfies Record<string, (scene: Scene, hue: number) => void>;
