import { css, tone } from "../../renderer/colour";
import { range, smooth } from "../../renderer/curves";
import { type Dot, fall, halo, line, oval, type Pen, spot } from "../../renderer/paint";
import { createRandom, type Random } from "../../renderer/random";
import { facet } from "../../renderer/shapes";
import { nodding } from "../faces";
import { type Head, sidesOf } from "../head";
import { lay } from "../lay";
import type { Scene } from "../scene";
import { fly, glare, stamp } from "./pieces";
import type { Trick } from "./trick";

const furs = [0.2, 0.32, 0.45, 0.6, 0.74].map((light) => css(tone(light, 0.014, 70), 0.92));

/** Short hairs from places of a head, each into its own direction. */
function brush(pen: Pen, { at, unit }: Head, hairs: readonly (readonly [Dot, Dot, number])[]) {
  pen.lineCap = "round";
  for (const [[x, y], [right, down], shade] of hairs) {
    const fur = furs[Math.min(furs.length - 1, Math.floor(shade * furs.length))]!;
    line(pen, [at(x, y), at(x + right, y + down)], 0.017 * unit, fur);
  }
}

/** Fur grows in from the rim of the face, and two ears stand on the head. */
function growFur(pen: Pen, head: Head, tall: number) {
  const random = createRandom(6);
  const [left, right] = sidesOf(head);
  const rim = range(11000).map(() => {
    const way = random.next() * Math.PI * 2;
    // The face itself stays free: whose it is has to be seen.
    const far = 0.9 + 0.62 * random.next() ** 1.4;
    const wide = (Math.cos(way) < 0 ? -left : right) * far,
      high = (Math.sin(way) < 0 ? 1.12 : 1.28) * far;
    const place: Dot = [wide * Math.cos(way), -0.52 + high * Math.sin(way)];
    const long = 0.08 + 0.34 * smooth(0.85, 1.3, far) * random.next();
    const out: Dot = [0.7 * long * Math.cos(way), long * (0.5 * Math.sin(way) + 0.55)];
    return { far, hair: [place, out, 0.2 + 0.8 * random.next()] as const };
  });
  brush(
    pen,
    head,
    rim.sort((one, other) => other.far - one.far).map(({ hair }) => hair),
  );
  growEars(pen, head, [(left + right) / 2, tall], random);
  const [x, y] = head.marks?.nose ?? head.at(0, -0.35);
  pen.fillStyle = halo(
    pen,
    [x - 0.05 * head.unit, y - 0.08 * head.unit],
    0,
    0.3 * head.unit,
    [0, "#6a6670"],
    [0.35, "#1b191f"],
    [1, "#050506"],
  );
  oval(pen, x, y, 0.19 * head.unit, 0.13 * head.unit, head.lean);
}

function growEars(pen: Pen, head: Head, [middle, tall]: Dot, random: Random) {
  for (const side of [-1, 1]) {
    const ear = range(2200).map((index) => {
      const up = random.next(),
        aside = (random.next() * 2 - 1) * (1 - up) ** 0.8;
      const place: Dot = [
        middle + side * (0.72 + 0.2 * up) + 0.42 * aside,
        tall + 0.25 - 1.15 * up,
      ];
      const isInside = Math.abs(aside) < 0.55 * (1 - up) && up < 0.72 && index > 500;
      return [place, [0.04 * aside, -0.2], isInside ? 0.05 : 0.35 + 0.6 * random.next()] as const;
    });
    brush(pen, head, ear);
  }
}

/** Someone under the moon, in cold light. */
function atNight(pen: Pen, { width, height, span, ground, cut, head }: Scene) {
  lay(pen, ground(), [0, 0], { filter: "brightness(0.34) saturate(0.5)" });
  pen.fillStyle = fall(pen, 0, height, "rgba(10,18,58,0.62)", "rgba(4,8,20,0.78)");
  pen.fillRect(0, 0, width, height);
  const moon: Dot = [head.at(0, 0)[0] < width / 2 ? 0.78 * width : 0.22 * width, 0.2 * height];
  spot(pen, ...moon, 0.6 * span, 0.6 * span, [0.6, 0.7, 1], 0.8);
  stamp(pen, "🌕", moon, 0.42 * span);
  lay(pen, cut(), [0, 0], { filter: "brightness(0.78) saturate(0.72) contrast(1.1)" });
}

/** At full moon fur grows, eyes glow, and someone howls. */
export const wolf: Trick = (scene) => {
  const beast = scene.repainted((pen) => {
    atNight(pen, scene);
    growFur(pen, scene.head, -2.05);
  });
  return (pen, beat) => {
    const turned = smooth(2.2, 3.6, beat);
    const howl = smooth(5.6, 6.4, beat) * smooth(9.6, 8.8, beat);
    const growl = turned * (1 - howl) * (0.25 + 0.12 * Math.sin(beat * 18));
    const shiver = 0.012 * Math.sin(beat * 40) * smooth(1, 2.2, beat) * (1 - turned);
    const bearing = { ...nodding(beat, 0.8 * (1 - howl)), aside: shiver, down: -0.16 * howl };
    const mouth = { open: Math.max(growl, howl), wide: 0.5 * turned - 1.2 * howl };
    pen.drawImage(scene.alive(beat, { bearing, mouth }), 0, 0);
    lay(pen, beast.alive(beat, { bearing, mouth }), [0, 0], { alpha: turned });
    scene.wear(pen, bearing, () => bare(pen, scene.head, turned, -0.02 - 0.05 * howl));
    fly(pen, beat, { signs: "🦇", count: 9, to: "left", wide: 0.15, alpha: turned });
  };
};

/** Eyes that glow, and two long teeth below the upper lip. */
function bare(pen: Pen, { eyes, unit, at }: Head, turned: number, lip: number) {
  for (const eye of eyes) {
    pen.globalCompositeOperation = "overlay";
    spot(pen, ...eye, 0.2 * unit, 0.2 * unit, [1, 0.6, 0.02], turned);
    pen.globalCompositeOperation = "source-over";
    glare(pen, eye, 0.26 * unit, 0.28 * turned, "255,200,60");
  }
  pen.fillStyle = `rgba(253,248,234,${turned})`;
  for (const side of [-1, 1])
    facet(pen, [at(side * 0.24, lip), at(side * 0.12, lip), at(side * 0.19, 0.2)]);
}
