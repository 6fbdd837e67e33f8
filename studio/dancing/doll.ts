import { type Canvas, createCanvas } from "@napi-rs/canvas";
import { type CostumeName, sew } from "../clothes/costumes";
import { builds, createBody, type Pose } from "../figures/body";
import type { Mood } from "../picture/mood";
import { type Camera, onPicture } from "../renderer/camera";
import { type Colour, css, white } from "../renderer/colour";
import { createRandom, type Random } from "../renderer/random";
import { render } from "../renderer/render";
import { ball, form, type Part, placed, put, type Texture, turned } from "../renderer/sculpt";
import type { Head } from "./heads";

interface Looks {
  costume: CostumeName;
  colours: { main: Colour; second: Colour; accent: Colour };
  seed: number;
  mood: Mood;
}

/** Where a sculpted head has its eyes and its mouth, in halves of its height. */
const eyeY = 0.055,
  mouthY = 0.655,
  faceZ = 0.7;

const skull: Part = { ...form(ball([0, 0.02, -0.1], [0.8, 0.98, 0.9]), { colour: white }), unseen: true };

/** Draws the head of a photo on a sculpted body, in any pose. */
export function createDoll(head: Head, { costume, colours, seed, mood }: Looks, width: number, height: number, camera: Camera) {
  const build = { ...builds.woman, bust: 0.15 };
  const cloths = new Map<string, Texture>();
  const paint = (name: string, draw: (random: Random) => Texture): Texture => {
    const cloth = cloths.get(name) ?? draw(createRandom(seed + name.length));
    cloths.set(name, cloth);
    return cloth;
  };
  return (pose: Pose, face: Canvas = head.picture): Canvas => {
    const body = createBody(build, pose);
    const clothes = sew(costume, {
      body,
      colours: { ...colours, skin: head.skin },
      random: createRandom(seed + 1),
      detail: Math.min(720, Math.ceil(camera.zoom * 4)),
      shows: "whole",
      paint,
    });
    const facing = pose.facing ? turned(pose.facing) : undefined;
    const own = [...clothes, ...placed([skull], body.head)];
    const figure = render(width, height, camera, mood.light, facing ? placed(own, facing) : own);
    const at = (y: number) => {
      const point = put(body.head, [0, y, 0]);
      return onPicture(camera, facing ? put(facing, point) : point);
    };
    const [eyes, mouth] = [at(eyeY), at(mouthY)];
    const canvas = createCanvas(width, height);
    const pen = canvas.getContext("2d");
    const size = (camera.zoom * (mouthY - eyeY) * 1.12) / head.unit;
    pen.translate(...eyes);
    pen.rotate(Math.atan2(eyes[0] - mouth[0], mouth[1] - eyes[1]));
    pen.scale(size, size);
    pen.drawImage(face, -head.eyes[0], -head.eyes[1]);
    pen.resetTransform();
    pen.drawImage(figure, 0, 0);
    return canvas;
  };
}
void faceZ; void css;
