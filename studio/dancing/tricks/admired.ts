/*
 * Stages a photo's figure between two drawn suitors, each of whom brings a present. All that
 * depends only on the scene is prepared once: sizes, positions and an actor for each word text.
 * The painter returned for the beats then shrinks the photo's figure towards the middle and lets
 * the suitors slide in over it. Their rendered poses are kept in a map per suitor, so a repeated
 * pose costs only a copy.
 */
import type { Canvas } from "@napi-rs/canvas";
import { builds, sides } from "../../figures/body";
import { calm } from "../../figures/face";
import { buildOf, createActor } from "../../figures/person";
import { readBrief } from "../../picture/brief";
import { moodOf } from "../../picture/mood";
import { smooth } from "../../renderer/curves";
import { type Pen, spot } from "../../renderer/paint";
import { render } from "../../renderer/render";
import { placed, turned } from "../../renderer/space";
import { lay } from "../lay";
import { movements } from "../movements";
import type { Scene } from "../scene";
import { fly, stamp } from "./pieces";
import type { Trick } from "./trick";

/** People come from both sides, and fall in love with whoever is on the photo. */
const admired =
  (...words: readonly [string, string]): Trick =>
  (scene) => {
    const { width, height, head } = scene;
    const under = scene.under();
    const small = Math.min(0.8, (0.13 * width) / head.unit);
    const lovers = words.map((text, index) => loverAs(text, index, scene, small));
    const [middle] = head.at(0, 0);
    // Shrinking around `under` moves the head's middle to `under[0] + (middle - under[0]) *
    // small`. This shift brings it from there to half the width.
    const centre = width / 2 - under[0] - (middle - under[0]) * small;
    return (pen, beat) => {
      const love = smooth(3, 5, beat),
        room = smooth(1, 2.6, beat);
      scene.clear(pen, beat);
      spot(pen, width / 2, height / 2, width, height, [1, 0.35, 0.6], 0.5 * love);
      const mien = { mouth: { open: 0.2 * love, wide: love }, eyes: [0, 0] as const };
      const figure = scene.figure(beat, mien, room > 0 ? scene.sides() : undefined);
      lay(pen, figure, under, { size: 1 + (small - 1) * room, by: [centre * room, 0] });
      for (const lover of lovers) lover(pen, beat);
      fly(pen, beat, { signs: "❤ 💖", count: 18, to: "up", wide: 0.1, alpha: love, isAside: true });
    };
  };

/** Hands that hold a present out. */
const GIVING = sides`0.1 0.45 0.8`;

/** One dances in from the left, the other from the right, a little before and below the one in the middle. */
function loverAs(text: string, index: number, { width, height, head, reach }: Scene, main: number) {
  // The first text gets -1 and comes from the left, the second 1 and comes from the right.
  const side = index ? 1 : -1;
  const brief = readBrief("棚拍", 4 + index);
  const { subject } = readBrief(text, 4 + index);
  // This runs while the trick is set up, so a text without a person fails before any beat is
  // drawn.
  if (subject.kind !== "person") throw new Error(`nobody can love as ${text}`);
  // Beside faces of photos heads are shown larger than on other pictures.
  const person = { ...subject.person, head: 1.3 };
  const actor = createActor(person, 130, false);
  const expression = { ...calm, smile: 0.7, open: 0.33 };
  // The ratio evens out builds: it turns the person's own `soleY` into that of a woman.
  const place = turned(-0.4 * side, 0, 0, builds.woman.soleY / buildOf(person).soleY);
  const { foot } = reach();
  // A suitor's unit is that of the photo's head after it has shrunk, so the three stay in
  // proportion.
  const zoom = main * head.unit;
  const y = (head.at(0, -0.2)[1] - foot) * main + foot + 0.6 * zoom;
  const camera = { zoom, x: width / 2, y, distance: 40 };
  const { light } = moodOf(brief);
  const { beats, pose } = movements.sway;
  const drawn = new Map<number, Canvas>();
  return (pen: Pen, beat: number) => {
    // Poses come in twelfths of a beat: beat 0.3 gives step 3 and the pose for 0.25. As `beat %
    // beats` starts again, the map stops growing after one round.
    const step = Math.floor((beat % beats) * 12);
    const stance = { ...pose(step / 12), hands: GIVING };
    const figure =
      drawn.get(step) ??
      render(width, height, camera, light, placed(actor.pose(stance, expression).parts, place));
    drawn.set(step, figure);
    // The offset goes from 1.135 widths, outside the picture, to 0.335. The second suitor starts
    // one beat after the first.
    const away = 0.8 * (1 - smooth(2 + index, 3.4 + index, beat));
    const x = side * (0.335 + away) * width;
    pen.drawImage(figure, x, 0);
    stamp(
      pen,
      index ? "💐" : "🎁",
      [width / 2 + x - 1.8 * side * zoom, y + 2.3 * zoom],
      1.5 * zoom,
    );
  };
}

export const boyfriends = admired("少年 T恤 白色", "霸总 西装 黑色");

export const girlfriends = admired("女生 长发 毛衣 蓝色", "女生 马尾 卫衣 绿色");
