import type { Canvas, Image } from "@napi-rs/canvas";
import { cut } from "../dancing/apart";
import { cheekOf, chinOf, crowned, isTouched, neckOf, sidesOf } from "../dancing/heads";
import { createScene, type Head, type Scene } from "../dancing/scene";
import { Impossible } from "../refusal";
import { type Colour, lightOfByte, mix, white } from "../renderer/colour";
import { range, smooth } from "../renderer/curves";
import { blank, copyOf, fall, meanOf, type Picture } from "../renderer/paint";
import { partsOf, pixelsOf } from "../renderer/pixels";
import { onPhoto } from "../talking/place";
import type { Model } from "./dressing";
import { between, distance } from "./joints";
import { type Marks, marksOn } from "./marks";
import { alphaOf, maskOf, sharesOf } from "./mask";
import { withOpenCv } from "./openCv";
import { partsOf as piecesOf } from "./parts";
import { type Face, findAllFaces, sizeOf } from "./sight";
import { LARGEST, type Sitter, sitterOf } from "./sitter";

/** Someone who is seen so well that clothes and hats of an example can be put on them; fails in words for the user if not. */
export function modelFace(photo: Canvas): Face {
  const [face, next] = findAllFaces(photo);
  const marks = face && marksOn(photo, face);
  if (!face || !marks || marks.sure < 0)
    throw new Impossible("照片里没有看到清晰的正脸，请换一张正面照片");
  if (next && sizeOf(next) > 0.6 * sizeOf(face))
    throw new Impossible("照片里不止一个人，请换一张单人照片");
  const head = headOf(face, marks);
  const [left, right] = sidesOf(head);
  if (Math.abs(head.lean) > 0.6 || Math.abs(left + right) > 1.05)
    throw new Impossible("照片里的脸转得太偏，请换一张正面照片");
  if (isTouched(photo, head)) throw new Impossible("照片里的手挡住了头发，请换一张没有遮挡的照片");
  return face;
}

/** How a head is held, by its face. */
function headOf({ eyes, mouth }: Face, marks: Marks): Head {
  const unit = distance(eyes, mouth),
    lean = Math.atan2(eyes[0] - mouth[0], mouth[1] - eyes[1]);
  const place = { x: mouth[0], y: mouth[1], unit, cos: Math.cos(lean), sin: Math.sin(lean) };
  const at = (aside: number, below: number) => onPhoto(place, [aside, below]);
  return { eyes: [eyes, eyes], unit, lean, at, marks };
}

/** Whoever or whatever is on a photo; who has a face can wear other clothes. */
export function wearerOn(photo: Image): Sitter {
  const sitter = sitterOf(photo);
  const { face } = sitter;
  return face ? { ...sitter, model: modelOn(copyOf(photo, LARGEST), face) } : sitter;
}

/** Takes the head of someone out of a photo, from near. */
export function modelOn(photo: Picture, { eyes, mouth }: Face): Model {
  const unit = Math.hypot(mouth[0] - eyes[0], mouth[1] - eyes[1]);
  const [left, top] = [Math.max(0, eyes[0] - 5 * unit), Math.max(0, eyes[1] - 4 * unit)];
  const wide = Math.min(photo.width, eyes[0] + 5 * unit) - left,
    tall = Math.min(photo.height, eyes[1] + 7 * unit) - top;
  const size = 1400 / Math.max(wide, tall);
  const near = blank(wide * size, tall * size);
  near.drawImage(photo, left, top, wide, tall, 0, 0, near.canvas.width, near.canvas.height);
  const { width, height } = near.canvas;
  const scene = crowned(createScene(near.canvas, { width, height, seconds: 1 }));
  const { head } = scene;
  const below = neckOf(scene);
  return {
    head: hairOn(scene, below),
    neck: neckOn(scene),
    skin: skinOn(scene),
    chin: chinOf(head)[0],
    unit: head.unit,
    lean: head.lean,
    jaw: head.marks ? distance(...head.marks.jaws) / head.unit : 1.7,
    fine: unit,
  };
}

/** The colour of the cheeks, one of which may lie in the shade. */
function skinOn(scene: Scene): Colour {
  const { marks, unit } = scene.head;
  if (!marks) return cheekOf(scene, 1);
  const [left, right] = marks.sides.map((side) => {
    const [x, y] = between(marks.nose, side, 0.5);
    return meanOf(scene.photo, x - 0.1 * unit, y - 0.1 * unit, 0.2 * unit, 0.2 * unit);
  });
  return mix(left!, right!, left![0] > right![0] ? 0.25 : 0.75);
}

/** The skin right below a chin; it ends softly. */
function neckOn(scene: Scene): Canvas {
  const { width, height, head, photo } = scene;
  const { unit, lean } = head;
  const [[x, y]] = chinOf(head);
  const red = ([r, g, b]: Colour) => r / (r + g + b + 0.003);
  const own = skinOn(scene);
  const least = 0.45 * red(own) + 0.55 * red(white);
  const small = copyOf(photo, 300);
  const skin = Uint8Array.from(pixelsOf(small).data, (dot) => {
    const [r, g, b] = partsOf(dot).map((part) => lightOfByte[part]!) as [number, number, number];
    // Dark cloth may have any tint.
    return red([r, g, b]) > least && g > 0.18 * own[1] ? 255 : 0;
  });
  const pen = blank(width, height);
  pen.translate(x, y);
  pen.rotate(lean);
  pen.filter = `blur(${0.08 * unit}px)`;
  pen.fillStyle = fall(pen, 0.15 * unit, 0.55 * unit, "#000", "#0000");
  pen.fillRect(-0.62 * unit, -0.6 * unit, 1.24 * unit, 1.4 * unit);
  pen.resetTransform();
  pen.globalCompositeOperation = "destination-in";
  pen.drawImage(maskOf(skin, small.width), 0, 0, width, height);
  return cut(scene.cut(), pen.canvas, true);
}

/** A head with the hair that hangs below its jaw, as far as its colour tells it from clothes and skin. */
function hairOn(scene: Scene, below: Canvas): Canvas {
  const { photo, head } = scene;
  const { marks, unit } = head;
  if (!marks) return cut(scene.cut(), below, false);
  const small = copyOf(photo, 420);
  const { width } = small;
  const part = width / photo.width;
  const cover = sharesOf(scene.cut(), small);
  const [cos, sin] = [Math.cos(head.lean), Math.sin(head.lean)];
  const [mx, my] = head.at(0, 0);
  const [left, right] = sidesOf(head);
  const face = faceIn(marks, small, part);
  const low: number[] = [];
  /** 0 is surely not hair, 1 surely is, 2 seems not to be, 3 seems to be. */
  const guess = Uint8Array.from(cover, (share, dot) => {
    const across = ((dot % width) / part - mx) / unit,
      down = (Math.floor(dot / width) / part - my) / unit;
    const x = across * cos + down * sin,
      y = down * cos - across * sin;
    if (share < 0.5) return 0;
    if (y > 1.2) low.push(dot);
    const [one, other] = [left - 0.1, right + 0.1];
    // Above the ears all beside a face is hair, and above its brows as well.
    if (y < -0.9 && (x < one || x > other || y < -2.3)) return 1;
    if (face[dot]) return 0;
    if (y > 0.8 && Math.abs(x) < 0.3) return 0;
    return y < 0.6 ? 3 : 2;
  });
  const isHair = grab(small, guess);
  const isLikely = alikeTo(pixelsOf(small).data, guess);
  const found = isHair.map((share, dot) => (share & 1 && isLikely(dot) ? 255 : 0));
  // Hands and collars of the same colour lie apart from it.
  const { names } = piecesOf(found, width);
  const own = new Set(names.filter((_, dot) => found[dot] && guess[dot] === 1));
  const whole = found.map((share, dot) => (own.has(names[dot]!) ? share : 0));
  // Where it can't be told from a bare shoulder, it ends at the jaw.
  const isSkin = likeSkin(pixelsOf(small).data, skinOn(scene));
  if (low.filter((dot) => whole[dot] && isSkin(dot)).length > 0.01 * whole.length) whole.fill(0);
  const kept = sharesOf(below, small).map((share, dot) => Math.max(255 * (1 - share), whole[dot]!));
  // Between a cheek and the hair beside it nothing shines through.
  const gaps = closed(Uint8Array.from(kept), width, 0.22 * unit * part);
  const hair = maskOf(
    whole.map((share, dot) => Math.max(share, gaps[dot]! - kept[dot]!)),
    width,
  );
  const pen = blank(photo.width, photo.height);
  pen.fillRect(0, 0, photo.width, photo.height);
  pen.globalCompositeOperation = "destination-out";
  pen.drawImage(below, 0, 0);
  pen.globalCompositeOperation = "source-over";
  pen.filter = `blur(${0.035 * unit}px)`;
  pen.drawImage(hair, 0, 0, photo.width, photo.height);
  return cut(clean(scene.cut(), unit), pen.canvas, true);
}

/** Tells which dots have the tint of some skin, if they aren't much darker. */
function likeSkin(dots: Uint32Array, skin: Colour): (dot: number) => boolean {
  const tintOf = ([red, green, blue]: Colour) => {
    const all = red + green + blue + 0.003;
    return [red / all, blue / all, all] as const;
  };
  const [red, blue, all] = tintOf(skin);
  return (dot) => {
    const [r = 0, g = 0, b = 0] = partsOf(dots[dot]!).map((part) => lightOfByte[part]!);
    const [ownRed, ownBlue, light] = tintOf([r, g, b]);
    return Math.abs(ownRed - red) + Math.abs(ownBlue - blue) < 0.12 && light > 0.2 * all;
  };
}

/** The same cover without gaps that are narrower than so. */
const closed = (cover: Uint8Array, width: number, wide: number) =>
  withOpenCv((cv, keep) => {
    const mask = keep(new cv.Mat(cover.length / width, width, cv.CV_8U));
    mask.data.set(cover);
    const side = 2 * Math.round(wide / 2) + 1;
    const around = keep(cv.getStructuringElement(cv.MORPH_ELLIPSE, new cv.Size(side, side)));
    cv.morphologyEx(mask, mask, cv.MORPH_CLOSE, around);
    return mask.data.slice();
  });

/** Covers a face from its hairline to its jaw. */
function faceIn({ sides, jawline, heights }: Marks, { width, height }: Canvas, part: number) {
  const pen = blank(width, height);
  for (const [x, y] of [sides[0], ...jawline, sides[1], heights[0]!])
    pen.lineTo(x * part, y * part);
  pen.fill();
  return alphaOf(pen);
}

/** Tells which dots have a colour that is usual where the guess is sure, be it in the light or in the shade. */
function alikeTo(dots: Uint32Array, guess: Uint8Array): (dot: number) => boolean {
  const codeOf = (colour: readonly number[]) =>
    colour.reduce((code, part) => 18 * code + 1 + Math.round(part / 16), 0);
  const counts = new Map<number, [count: number, colour: Colour]>();
  const sure = [...guess.keys()].filter((dot) => guess[dot] === 1);
  for (const dot of sure) {
    const colour = partsOf(dots[dot]!);
    const code = codeOf(colour);
    counts.set(code, [(counts.get(code)?.[0] ?? 0) + 1, colour]);
  }
  const usual = new Set<number>();
  for (const [count, colour] of counts.values())
    if (count > 0.005 * sure.length)
      for (const shade of [1.3, 1.15, 1, 0.8, 0.6, 0.4, 0.2])
        for (const near of range(27)) {
          const by = [near % 3, Math.floor(near / 3) % 3, Math.floor(near / 9)];
          usual.add(codeOf(colour.map((part, at) => part * shade + 16 * (by[at]! - 1))));
        }
  return (dot) => usual.has(codeOf(partsOf(dots[dot]!)));
}

/** Nothing of the ground behind them shines through somebody: edges take on the colours beside them. */
function clean(figure: Canvas, unit: number): Canvas {
  const { width, height } = figure;
  const near = blank(width, height);
  near.filter = `blur(${0.03 * unit}px)`;
  near.drawImage(figure, 0, 0);
  let inner = figure;
  for (const _ of range(5)) inner = cut(inner, near.canvas, true);
  const pen = blank(width, height);
  for (const far of [0.16, 0.08, 0.04]) {
    pen.filter = `blur(${far * unit}px)`;
    for (const _ of range(8)) pen.drawImage(inner, 0, 0);
  }
  pen.filter = "none";
  const cover = alphaOf(figure.getContext("2d")).map((share) => 255 * smooth(80, 200, share));
  pen.globalCompositeOperation = "destination-in";
  pen.drawImage(maskOf(cover, width), 0, 0);
  pen.globalCompositeOperation = "source-atop";
  pen.drawImage(inner, 0, 0);
  return pen.canvas;
}

/** Tells two things apart by their colours, from where each of them surely is. */
const grab = (picture: Canvas, guess: Uint8Array) =>
  withOpenCv((cv, keep) => {
    const { width, height } = picture;
    const { data } = picture.getContext("2d").getImageData(0, 0, width, height);
    const whole = keep(new cv.Mat(height, width, cv.CV_8UC4)),
      colours = keep(new cv.Mat()),
      mask = keep(new cv.Mat(height, width, cv.CV_8U));
    whole.data.set(data);
    cv.cvtColor(whole, colours, cv.COLOR_RGBA2RGB);
    mask.data.set(guess);
    const [one, other] = [keep(new cv.Mat()), keep(new cv.Mat())];
    // The same photo always has the same hair.
    cv.setRNGSeed(1);
    cv.grabCut(colours, mask, new cv.Rect(0, 0, 1, 1), one, other, 4, cv.GC_INIT_WITH_MASK);
    return mask.data.slice();
  });
