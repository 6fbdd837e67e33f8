import type { Canvas } from "@napi-rs/canvas";
import { cutFigure } from "../photos/figure";
import { foregroundOn } from "../photos/foreground";
import { marksOn } from "../photos/marks";
import { alphaOf, isAtEdge, maskOf, sharesOf } from "../photos/mask";
import { partsOf } from "../photos/parts";
import { findAllFaces } from "../photos/sight";
import { Impossible } from "../refusal";
import { smooth } from "../renderer/curves";
import { blank, copyOf, type Dot, type Picture } from "../renderer/paint";
import { pixelsOf } from "../renderer/pixels";
import { type Features, featuresOn } from "../talking/features";
import { onPhoto } from "../talking/place";
import { createLayer, drawLayers, layerOf } from "./layers";
import type { Danced } from "./movements";
import type { Standing } from "./photographed";
import type { Puppet } from "./puppet";
import { around, type Joints, plus, takeOver, way } from "./rig";

/** More dots than this no film shows of a pet. */
const TALL = 1000;

/** An animal that a photo is of. */
interface Pet {
  photo: Canvas;
  features: Features;
}

/** Finds a pet at one look; fails in words for the user if the photo cuts off more than its feet. */
export function petOn(photo: Picture): Pet | undefined {
  const small = copyOf(photo, TALL);
  const features = featuresOn(small, pixelsOf(small));
  if (!features || features.hasTeeth || showsPerson(small)) return undefined;
  const { left, right, top } = cutsOf(small);
  if (Math.max(left, right) > 0.15 || top > 0.1)
    throw new Impossible("照片里的宠物没有拍全，请换一张头和身体都在画面里的照片");
  return { photo: small, features };
}

/** Whether anyone's face is seen, be it ever so small: then eyes like those of painted animals are patterns. */
const showsPerson = (photo: Canvas) =>
  findAllFaces(photo).some((face) => marksOn(photo, face).sure >= 0);

/** Which part of each edge of a photo whoever is in front covers. */
function cutsOf(photo: Canvas) {
  const small = copyOf(photo, 100);
  const { width, height } = small;
  const seen = sharesOf(foregroundOn(photo), small);
  const along = (first: number, step: number, count: number) => {
    const edge = Array.from({ length: count }, (_, at) => seen[first + at * step]!);
    return edge.filter((share) => share > 0.5).length / count;
  };
  return {
    left: along(1, width, height),
    right: along(width - 2, width, height),
    top: along(width, 1, width),
    foot: along(width * (height - 2), 1, width),
  };
}

/** A pet with its own body, cut out. What the photo cuts off below goes on below the film. */
export interface PetSitter extends Standing {
  /** Where it stands, or where the photo ends. */
  ground: Dot;
  isCut: boolean;
}

export function petSitter({ photo, features }: Pet): PetSitter {
  const figure = cutFigure(photo);
  if (!figure) throw new Impossible("照片里没有找到清晰的宠物，请换一张主角突出的照片");
  const { left, right, top, foot } = figure;
  const { place, head } = features;
  const picture = withEars(figure.picture, photo, onPhoto(place, [0, -1])[1]);
  const wide = right - left,
    middle = (left + right) / 2;
  const unit = Math.max((foot - top) / 11, wide / 7);
  const isCut = cutsOf(photo).foot > 0.1;
  return {
    picture,
    top,
    foot: isCut ? foot - HIDDEN * unit : foot,
    middle,
    wide,
    joints: {
      face: onPhoto(place, [0, -0.5]),
      size: head * place.unit,
      neck: onPhoto(place, [0, 0.6 * head]),
      unit,
    },
    ground: [middle, foot],
    isCut,
  };
}

/** The inside of an ear is often as light as what is behind it. Above the eyes, whatever is enclosed is one. */
function withEars(pet: Canvas, photo: Canvas, brow: number): Canvas {
  const small = copyOf(pet, 500);
  const { width } = small;
  const gaps = alphaOf(small.getContext("2d")).map((cover) => (cover > 50 ? 0 : 255));
  const { names, sizes } = partsOf(gaps, width);
  const isOpen = sizes.map(() => false);
  const end = (brow * width) / pet.width;
  for (const [dot, name] of names.entries())
    if (isAtEdge(dot, small) || dot / width > end) isOpen[name] = true;
  const inside = maskOf(
    names.map((name) => (name > 0 && !isOpen[name] ? 255 : 0)),
    width,
  );
  const ears = blank(pet.width, pet.height);
  // Far enough to meet the soft edge around them.
  const reach = pet.width / 200;
  for (const [x, y] of [
    [0, 0],
    [reach, 0],
    [-reach, 0],
    [0, reach],
    [0, -reach],
  ] as const)
    ears.drawImage(inside, x, y, pet.width, pet.height);
  ears.globalCompositeOperation = "source-in";
  ears.drawImage(photo, 0, 0, pet.width, pet.height);
  ears.globalCompositeOperation = "source-over";
  ears.drawImage(pet, 0, 0);
  return ears.canvas;
}

/** So much of a pet that is cut off lies below the film, in units of painted figures. */
const HIDDEN = 1.4;

/** A pet that dances as one: it leans, nods, bounces, and lifts its paws one after the other. */
export function createPetPuppet(pet: PetSitter): Puppet {
  const { joints } = pet;
  const draw = createLayer(layerOf(pet.picture), (dots) => createCoat(pet, dots));
  return {
    find: (pose, dot) => createCoat(pet, [dot])(pose)[0]!,
    draw(target, pose, _shut, neck, size) {
      const place = (dot: Dot) => plus(neck, way(joints.neck, dot), size);
      drawLayers(target, (seen) => draw(seen, place, pose));
    },
  };
}

/** Tells for some dots of a pet where they are in a pose. */
function createCoat({ joints, ground, wide, isCut }: PetSitter, dots: readonly Dot[]) {
  const { face, size, neck, unit } = joints;
  const tall = ground[1] - neck[1];
  const limbs: Joints = { ...joints, waist: ground, arms: [], hidden: [], legs: [] };
  const parts = dots.map((dot) => {
    const [a, b] = way(face, dot);
    const high = (ground[1] - dot[1]) / tall;
    const side = (dot[0] - ground[0]) / wide;
    return {
      dot,
      head: smooth(2.3, 1.3, Math.hypot(a, b < 0 ? 0.7 * b : 1.1 * b) / size),
      /** From the ground, which stays, up to the neck. */
      body: smooth(0, 1, high),
      paws: isCut ? [0, 0] : [smooth(0.1, -0.1, side), smooth(-0.1, 0.1, side)],
      low: smooth(0.45, 0.1, high),
      side,
    };
  });
  return (pose: Danced): Dot[] => {
    const { shift, hips, chest, head, look } = takeOver(limbs, pose);
    const [aside, down] = shift;
    // Who is cut off doesn't leave the ground.
    const jump = isCut ? 0 : Math.min(0, down),
      sink = Math.max(isCut ? 0 : -0.2 * unit, down);
    return parts.map(({ dot, head: nods, body, paws, low, side }) => {
      const turned = around(neck, 1.2 * head * nods, dot);
      const looking = plus(turned, look, 0.25 * size * nods);
      const leaning = around(ground, 0.8 * (hips + chest) * body, looking);
      const lift = paws.reduce((sum, share, at) => sum + share * pose.feet[at]![1], 0);
      return plus(leaning, [
        aside * body + 0.5 * sink * side,
        jump + sink * body - 0.6 * Math.min(1, lift) * low * unit,
      ]);
    });
  };
}
