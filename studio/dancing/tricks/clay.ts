/*
 * Turns the photo into a clay figure as stop motion shows it. Three versions with different dents
 * are kneaded beforehand, and the painter switches between them four times per beat. Movement is
 * held to the same quarter beats, whereas the growing circle of `become` runs on smoothly. The
 * kneaded eyes are plain white balls; pupils are added for each picture, so they can look around.
 */
import { applyLook, looks } from "../../drawings/looks";
import { css, mix, scale } from "../../renderer/colour";
import { smooth } from "../../renderer/curves";
import { type Dot, disc, halo, type Pen } from "../../renderer/paint";
import { drawnCheekOf } from "../cheeks";
import { nodding } from "../faces";
import type { Scene } from "../scene";
import { warp } from "../warp";
import { become } from "./become";
import { paintSkin, skinOf } from "./complexion";
import { drawMouth, smoothen } from "./drawn";
import type { Trick } from "./trick";

/** Soft forms of few colours, with balls for eyes and for the nose; fingers left their marks. */
const knead = (scene: Scene, seed: number) => (pen: Pen) => {
  const { canvas } = pen;
  const { width, head } = scene;
  const { eyes, unit, marks } = head;
  const bright = drawnCheekOf(scene);
  // Skin is measured before `smoothen` blurs the canvas, and only where the face has marks.
  const skin = marks && skinOf(scene, canvas);
  smoothen(canvas, 0.14 * unit);
  // Shade is squeezed into a narrow range: light up to 0.15 gives 0.72, 0.45 gives 0.9, and from
  // 0.75 on it is 1.08.
  if (skin) paintSkin(pen, skin, bright, (light) => 0.72 + 0.36 * smooth(0.15, 0.75, light));
  if (marks) drawMouth(pen, marks);
  // The seed shifts the wave, which makes the dents differ between versions. Nose and eyes come
  // after the warp and so stay round.
  const wave = (at: number) => 0.005 * width * Math.sin((at / width) * 24 + seed * 2.1);
  warp(canvas, (x, y) => [wave(y), wave(x + 9)]);
  const red = mix(bright, [1, 0.3, 0.2], 0.3);
  if (marks) ballOf(pen, marks.nose, 0.24 * unit, css(red), css(scale(bright, 0.5)));
  for (const eye of eyes) ballOf(pen, eye, 0.36 * unit, "#ffffff", "#b9bcc6");
  // The look comes last so that the balls get the same surface as the rest.
  applyLook(canvas, looks.clay, seed, { title: "" });
};

/** A ball that is lit from above on the left. */
function ballOf(pen: Pen, [x, y]: Dot, size: number, light: string, dark: string) {
  pen.save();
  pen.shadowColor = "rgba(40,16,8,0.55)";
  pen.shadowBlur = 0.4 * size;
  pen.shadowOffsetY = 0.15 * size;
  const lit: Dot = [x - 0.3 * size, y - 0.35 * size];
  pen.fillStyle = halo(pen, lit, 0.1 * size, 1.5 * size, [0, light], [1, dark]);
  disc(pen, x, y, size);
  pen.restore();
}

/** Kneaded anew for each picture, as films with clay figures are. */
export const clay: Trick = (scene) => {
  const kneaded = [1, 2, 3].map((seed) => scene.repainted(knead(scene, seed)));
  const { eyes, unit } = scene.head;
  return (pen, beat) => {
    // Such films have few pictures.
    const at = Math.floor(beat * 4) / 4;
    become(pen, scene, beat, () => {
      const silly = smooth(4, 4.5, at) * Math.sin(at * Math.PI * 0.75) ** 2;
      const mouth = { open: silly, wide: 0.9 * Math.sin(at * 2) };
      const bearing = nodding(at, 1.7);
      const now = kneaded[Math.floor(beat * 4) % kneaded.length]!;
      pen.drawImage(now.alive(at, { eyes: [0, 0], mouth, bearing }), 0, 0);
      // A pupil moves at most about 0.16 units and has a radius of 0.13, so it stays within the
      // eyeball's 0.36.
      const look = [0.13 * unit * Math.sin(at * 1.1), 0.1 * unit * Math.cos(at * 1.7)] as const;
      // The pupils need the same `bearing` as the face above, or they would slip off the eyes when
      // it nods.
      scene.wear(pen, bearing, () => {
        for (const [x, y] of eyes)
          ballOf(pen, [x + look[0], y + look[1]], 0.13 * unit, "#4a4650", "#0c0a10");
      });
    });
  };
};
