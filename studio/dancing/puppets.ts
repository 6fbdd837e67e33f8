import { type Canvas, createCanvas, type SKRSContext2D } from "@napi-rs/canvas";
import { BEATS } from "../films/acting";
import type { Pictures } from "../films/film";
import { RATE } from "../films/reel";
import { recognise } from "../photos/recognise";
import { cutFigure } from "../photos/sight";
import { onPicture } from "../renderer/camera";
import { copyOf, type Dot, fillWith, oval, type Picture, ramp } from "../renderer/paint";
import { put } from "../renderer/sculpt";
import { type Dancer, SOLES, TOP } from "./dancers";

const pets = ["猫", "狗"];

/** A pet from a photo, with nothing around it. */
interface Pet {
  picture: Canvas;
  /** The photo ends before the pet does: below, or at its top and sides too. */
  isHalf: boolean;
  isClose: boolean;
}

/** A cat or a dog on a photo, whether its face can be found or not. */
export function petOn(photo: Picture): Pet | undefined {
  const copy = copyOf(photo, 1200);
  if (!pets.includes(recognise(copy).subject ?? "")) return undefined;
  const figure = cutFigure(copy);
  if (!figure) return undefined;
  const { picture, left, right, top, foot } = figure;
  const { width, height } = copy;
  const soft = 0.07 * Math.min(width, height);
  const edge = 0.01 * Math.min(width, height);
  const pen = picture.getContext("2d");
  // A straight edge would tell that there was more of it.
  pen.globalCompositeOperation = "destination-out";
  const fade = (from: Dot, to: Dot) => {
    pen.fillStyle = ramp(pen, from, to, [0, "#000"], [1, "#0000"]);
    pen.fillRect(0, 0, width, height);
  };
  const [isLeft, isRight, isTop] = [left < edge, right > width - edge, top < edge];
  if (isLeft) fade([0, 0], [soft, 0]);
  if (isRight) fade([width, 0], [width - soft, 0]);
  if (isTop) fade([0, 0], [0, soft]);
  const pet = createCanvas(Math.round(right - left), Math.round(foot - top));
  pet.getContext("2d").drawImage(picture, -left, -top);
  return {
    picture: pet,
    isHalf: foot > height - edge,
    isClose: isTop && (isLeft || isRight),
  };
}

/** How it stands at a moment: bent to a side, higher or lower than it is, and turned about. */
interface Bend {
  lean: number;
  high: number;
  broad: number;
}

const STRIPS = 60;

/** Bends what was cut out like paper, the more the further up. */
function drawBent(pen: SKRSContext2D, pet: Canvas, [x, y]: Dot, size: number, bend: Bend) {
  const { width, height } = pet;
  const strip = height / STRIPS;
  pen.imageSmoothingQuality = "high";
  for (let at = 0; at < STRIPS; at++) {
    const up = 1 - at / STRIPS;
    const wide = width * size * bend.broad,
      high = size * bend.high;
    const middle = x + bend.lean * up ** 1.6 * height * size;
    pen.save();
    pen.translate(middle, y - up * height * high);
    pen.scale(Math.sign(wide), 1);
    // One strip reaches into the next, so that no line shows between them.
    pen.drawImage(
      pet,
      0,
      at * strip,
      width,
      strip + 1,
      -Math.abs(wide) / 2,
      0,
      Math.abs(wide),
      (strip + 1) * high,
    );
    pen.restore();
  }
}

/** A pet that dances as a whole: its own body follows what a dancer does with hips and chest. */
export function createPuppet({ picture: pet, isHalf }: Pet): Dancer {
  const size = Math.min((0.78 * (SOLES + TOP)) / pet.height, (isHalf ? 6.8 : 5.6) / pet.width);
  return {
    eyes: (_, camera, place) =>
      onPicture(camera, put(place, [0, SOLES - 0.72 * size * pet.height, 0])),
    draw({ hips, chest, facing = 0 }, { width, height, camera }, _, place) {
      const canvas = createCanvas(width, height);
      const [side, dip] = hips.move;
      const jump = Math.max(0, -dip);
      const foot = SOLES - (isHalf ? 0 : jump);
      const [x, y] = onPicture(camera, put(place, [side, foot, 0]));
      const [, top] = onPicture(camera, put(place, [side, foot - 1, 0]));
      const turn = Math.cos(facing);
      // Of whom only a half is seen, the other is below the picture. From near, all of it stays in view.
      const ground: Dot = [x, isHalf ? height + 1 : Math.min(y, height * 0.98)];
      const most = Math.min((0.92 * width) / pet.width, (0.84 * height) / pet.height);
      const shown = Math.min(size * (y - top), most);
      drawBent(canvas.getContext("2d"), pet, ground, shown, {
        lean: 0.9 * chest[2] + 0.12 * side,
        high: 1.04 - 0.2 * Math.max(0, dip) + (isHalf ? 0.14 * jump : 0),
        broad: Math.abs(turn) < 0.15 ? 0.15 : turn,
      });
      return canvas;
    },
  };
}

/** A pet sways to its song in front of its photo, and stretches with each note; `mouth` is that of the voice. */
export function letSing(
  photo: Picture,
  pet: Pet,
  { width, height, seconds }: { width: number; height: number; seconds: number },
  mouth: (time: number) => number,
): Pictures {
  const back = createCanvas(width, height);
  const ground = back.getContext("2d");
  ground.filter = `blur(${width / 30}px) brightness(0.75)`;
  fillWith(ground, photo, [width, height], { zoom: 1.15 });
  const { picture, size } = standing(photo, pet, width, height);
  const pen = createCanvas(width, height).getContext("2d");
  return {
    width,
    height,
    count: Math.round(seconds * RATE),
    at(index) {
      const time = index / RATE;
      const beat = (time * BEATS) / 60;
      const sway = Math.sin((beat * Math.PI) / 2);
      pen.drawImage(back, 0, 0);
      drawBent(pen, picture, [width / 2, height + 1], size, {
        lean: 0.07 * sway,
        high: 0.97 + 0.09 * mouth(time) + 0.02 * Math.abs(sway),
        broad: 1,
      });
      drawNotes(pen, time, mouth);
      return pen.canvas.data();
    },
  };
}

/** What moves, and how large: the pet alone, or all of a photo that is full of it. */
function standing(photo: Picture, { picture, isClose }: Pet, width: number, height: number) {
  if (!isClose)
    return {
      picture,
      size: Math.min((0.8 * height) / picture.height, (0.94 * width) / picture.width),
    };
  const whole = createCanvas(Math.round(width * 1.2), Math.round(height * 1.06));
  const pen = whole.getContext("2d");
  pen.imageSmoothingQuality = "high";
  fillWith(pen, photo, [whole.width, whole.height]);
  return { picture: whole, size: 1 };
}

/** Each loud moment sends up a note. */
function drawNotes(pen: SKRSContext2D, time: number, mouth: (time: number) => number) {
  const { width, height } = pen.canvas;
  const every = 0.5,
    life = 2.2;
  for (let born = Math.ceil((time - life) / every) * every; born <= time; born += every) {
    const loud = Math.max(mouth(born), mouth(born + 0.1));
    if (born < 0 || loud < 0.2) continue;
    const way = (time - born) / life;
    const number = Math.round(born / every);
    const side = number % 2 === 0 ? 1 : -1;
    const size = width * (0.02 + 0.012 * loud) * (1 + 0.4 * way);
    pen.save();
    pen.globalAlpha = Math.min(1, 6 * way, 2.5 * (1 - way));
    pen.translate(
      width * (0.5 + side * (0.24 + 0.14 * way + 0.02 * (number % 5))),
      height * (0.42 - 0.36 * way),
    );
    pen.rotate(0.25 * Math.sin(time * 3 + number));
    pen.fillStyle = ["#ffffff", "#ffd76a", "#ff9ec4", "#9be0ff"][number % 4]!;
    oval(pen, 0, 0, size, size * 0.75);
    pen.fillRect(size * 0.72, -size * 3.4, size * 0.28, size * 3.4);
    pen.beginPath();
    pen.moveTo(size, -size * 3.4);
    pen.quadraticCurveTo(size * 2.4, -size * 2.6, size * 1.7, -size * 1.3);
    pen.quadraticCurveTo(size * 2, -size * 2.2, size, -size * 2.4);
    pen.fill();
    pen.restore();
  }
}
