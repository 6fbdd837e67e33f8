import { white } from "../../renderer/colour";
import { smooth, vecs } from "../../renderer/curves";
import { blank, type Dot, disc, halo, meanOf, oval, spot } from "../../renderer/paint";
import { upright } from "../faces";
import { lay } from "../lay";
import { way } from "../rig";
import type { Scene } from "../scene";
import { fly } from "./pieces";
import type { Trick } from "./trick";

/** The side of the picture of such a child. */
const CHILD = 360;

/** The face of someone on a small yellow ball. */
function childOf(scene: Scene) {
  const pen = blank(CHILD, CHILD);
  pen.scale(CHILD, CHILD);
  pen.fillStyle = "#e8760c";
  for (const side of [0.35, 0.65]) oval(pen, side, 0.94, 0.1, 0.055);
  const skin = ["#ffe45c", "#ffc51c", "#f08a10"].map((colour, at) => [at / 2, colour] as const);
  pen.fillStyle = halo(pen, [0.4, 0.32], 0, 0.62, ...skin);
  disc(pen, 0.5, 0.5, 0.43);
  lay(pen, faceOf(scene), [0, 0], { size: 1 / CHILD, as: "multiply" });
  spot(pen, 0.35, 0.17, 0.16, 0.12, white, 0.7);
  return pen.canvas;
}

/** Its skin is as light as the ball, so that only what is darker will show on it. */
function faceOf({ photo, head }: Scene) {
  const cheeks = [-0.45, 0.45].map((aside) => {
    const [x, y] = head.at(aside, -0.4);
    return Math.max(...meanOf(photo, x - 3, y - 3, 6, 6));
  });
  const pen = blank(CHILD, CHILD);
  const scale = (0.32 * CHILD) / head.unit;
  pen.translate(CHILD / 2, 0.53 * CHILD);
  pen.scale(scale, scale);
  pen.rotate(-head.lean);
  const [x, y] = head.at(0, -0.42);
  const light = Math.min(2.6, 1.02 / Math.sqrt(Math.max(...cheeks)));
  pen.filter = `saturate(0.45) brightness(${light}) contrast(1.2)`;
  pen.drawImage(photo, -x, -y);
  pen.filter = "none";
  pen.resetTransform();
  pen.globalCompositeOperation = "destination-in";
  const middle: Dot = [CHILD / 2, CHILD / 2];
  pen.fillStyle = halo(pen, middle, 0.24 * CHILD, 0.37 * CHILD, [0, "#000"], [1, "#0000"]);
  pen.fillRect(0, 0, CHILD, CHILD);
  return pen.canvas;
}

/** Where each child hops, how large it is, and when it comes. */
const family = vecs`0.77 0.42 1.6, 0.2 0.34 3.6, 0.5 0.28 5`;

/** Small yellow ones hop in, who have their parent's face. */
export const emoji: Trick = (scene) => {
  const { width, height, span } = scene;
  const child = childOf(scene);
  return (pen, beat) => {
    const joy = smooth(2.4, 3.2, beat);
    const look = joy * Math.sin(beat * 0.8);
    const bearing = { ...upright, lean: 0.05 * look, turn: 0.08 * look, nod: 0.05 * joy };
    const mouth = { open: 0.45 * joy, wide: 0.9 * joy };
    pen.drawImage(scene.alive(beat, { mouth, bearing }), 0, 0);
    fly(pen, beat, { signs: "❤", count: 9, to: "up", wide: 0.1, alpha: joy, isAside: true });
    for (const [index, [x, part, from]] of family.entries()) {
      const away = (x < 0.5 ? -0.7 : 0.7) * (1 - smooth(from, from + 2, beat));
      const hop = Math.abs(Math.sin(beat * Math.PI + index));
      const size = (span * part * smooth(from, from + 0.3, beat)) / CHILD;
      const press = 1 - 0.07 * (1 - hop) ** 3;
      const foot: Dot = [CHILD / 2, CHILD];
      const by = way(foot, [width * (x + away), height * (0.985 - 0.09 * hop)]);
      const turn = 0.12 * Math.sin(beat * Math.PI + index);
      lay(pen, child, foot, { size: size / press, tall: size * press, by, turn });
    }
  };
};
