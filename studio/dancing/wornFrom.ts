import type { Wear } from "../figures/person";
import { distance } from "../photos/joints";
import { byDay, cheeksOn, skinOf } from "../photos/skin";
import { type Colour, css, scale } from "../renderer/colour";
import { copyOf, type Dot, fall, type Pen, type Picture, stroke } from "../renderer/paint";
import { cheekOf } from "./cheeks";
import { crowned } from "./crowned";
import { upright } from "./faces";
import { chinOf } from "./head";
import { lay } from "./lay";
import { neckOf } from "./neck";
import { plus, way } from "./rig";
import { createScene, type Scene } from "./scene";

/** From the eyes to the mouth, in the measure of painted figures: larger than theirs, so that all see whose it is. */
const FACE = 0.88;

/** Beside painted people, a head is as large as theirs. */
const NATURAL = 0.86;

function sceneOn(picture: Picture): Scene {
  const { width, height } = copyOf(picture, 1100);
  return crowned(createScene(picture, { width, height, seconds: 6 }));
}

/** What a painted person takes over from whoever is on a photo: their skin, their neck, and the head on it. */
export function wornFrom(picture: Picture) {
  const scene = sceneOn(picture);
  // Scenes are bright themselves.
  const skin = cheekOf(scene, 1.4);
  const { photo, head } = scene;
  const { marks, unit: own } = head;
  const lit = marks && byDay(photo, skinOf(cheeksOn(photo, marks, own)));
  const shown = lit ? scene.repainted((pen) => pen.drawImage(lit, 0, 0)) : scene;
  const ends = neckOf(scene);
  const [chin] = chinOf(head);
  const size = FACE / head.unit;
  const lift = head.marks ? LIFT : 0;
  const neck = head.marks && 0.3 * size * distance(...head.marks.jaws);
  const worn: Wear = (pen, under, unit, lean, { open, blink }) => {
    const zoom = NATURAL * unit;
    const mien = { mouth: { open, wide: 0 }, eyes: [blink, blink] as const, bearing: upright };
    const to = plus(under, [Math.sin(lean), -Math.cos(lean)], lift * zoom);
    if (neck) drawNeck(pen, to, under, neck * zoom, skin);
    const turn = lean - head.lean;
    lay(pen, shown.figure(0, mien, ends), chin, { size: size * zoom, by: way(chin, to), turn });
  };
  return { skin, build: neck ? { neck: neck / SLIM } : {}, worn };
}

/** Half of how wide the neck of a slim woman is. */
const SLIM = 0.33;

/** So far above its collar a head shows its neck. */
const LIFT = 0.27;

/** A neck between a head and what is worn, in the shade of the chin. */
function drawNeck(pen: Pen, [x, y]: Dot, [under, collar]: Dot, wide: number, skin: Colour) {
  pen.save();
  pen.globalCompositeOperation = "destination-over";
  const shade = fall(pen, y, collar, css(scale(skin, 0.45)), css(scale(skin, 0.8)));
  stroke(pen, shade, 2 * wide)`${x} ${y - wide}, ${under} ${collar + wide}`;
  pen.restore();
}
