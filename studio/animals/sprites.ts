/*
 * Shapes small fantasy beings, each from a function in a table that takes a model and returns
 * sculpted parts. The entry point extends the given making with the pose and with `faced`, which
 * makes a material with a painted face, and then sets the finished parts on the floor, turned by
 * the pose. Several beings share one builder that turns an outline into a body and adds arms and
 * feet; others are assembled from blocks or are ordinary things brought to life. Heights are
 * negative above the floor at y = 0.
 */
import { type Colour, css, hex, mix, scale, tone } from "../renderer/colour";
import { dots, rounded, through, vecs } from "../renderer/curves";
import { apart, boxes, type Dot, flow, oval, type Pen, spot, texture } from "../renderer/paint";
import { ball, form, furry, type Material, type Part, sheet, tube } from "../renderer/sculpt";
import { placed, setAt, type Vec } from "../renderer/space";
import { built } from "../things/built";
import { enlivened } from "../things/lively";
import { cubes, leafy, type Making, pipe, white } from "../things/making";
import { shapeAlone, shapeThing, type ThingName } from "../things/things";
import { eye } from "./muzzle";
import type { AnimalPose } from "./pose";

interface Model extends Making {
  pose: AnimalPose;
  /** A surface with a face on it, its eyes at this height. */
  faced(colour: Colour, eyes: number, draw?: Draw, size?: number): Material;
}
type Draw = (pen: Pen) => void;

/**
 * The common surface of bodies and limbs; `faced` starts from it too, so a painted skin matches
 * the arms beside it.
 */
const soft = (colour: Colour): Material => ({ colour, soft: 0.6, fuzz: 0.3, gloss: 0.15 });
const green = tone(0.62, 0.16, 135);
const orange = tone(0.75, 0.17, 57);

/** Textures of bodies lie over this part of the plane. */
const left = -1.7,
  top = -3.8,
  span = 3.8;

/**
 * Maps x from −1.7 to 2.1 and y from −3.8 to 0 onto 0 to 1: the point 0, −1.9 lands at about
 * 0.447, 0.5. Depth is ignored, so paint is projected straight along z. An outline has to stay
 * inside this range, and `faced` has to paint over the same square.
 */
const onBody = ([x, y]: Vec) => [(x - left) / span, (y - top) / span] as const;

const blob = (at: Vec, size: Vec, colour: Colour) => form(ball(at, size), soft(colour));
const stalk = (path: readonly Vec[], thick: number, colour: Colour) =>
  pipe(soft(colour), path, thick);

/**
 * Tapers to 15 percent of its thickness at the end of the path: a tail of 0.38 ends at 0.057.
 */
const horn = (path: readonly Vec[], thick: number, colour: Colour) =>
  pipe(soft(colour), path, (at) => thick * (1 - 0.85 * at));

/** Small things that shine around it. */
const sparks = (places: readonly Vec[], size: Vec, material: Material) =>
  places.map((at) => form(ball(at, size), material));

interface Being {
  /** Its outline from the top down: how wide, and at what height. */ outline: readonly Dot[];
  skin: Colour;
  /**
   * The height of the eyes, negative like those of the outline. The arms are hung from it as well,
   * so moving the face moves the shoulders.
   */
  eyes: number;
  /** Paints on its skin. */
  draw?: Draw;
  /** How thick its arms are, and the colour of its feet, where it has some. */
  arms?: number;
  feet?: Colour;
  /** How long its fur is. */
  fur?: number;
}

/** A turned body with a face, arms and feet. */
function being(
  { pose, faced }: Model,
  { outline, skin, eyes, draw, arms, feet, fur }: Being,
): Part[] {
  // The outline's points are spread evenly over 0 to 1 by their index, not by their height, so
  // closely set points get as much of the mesh as distant ones. Width and height are two separate
  // curves over the same parameter.
  const last = outline.length - 1;
  const wide = through(outline.map(([width], index) => [index / last, width])),
    high = through(outline.map(([, y], index) => [index / last, y]));
  const surface = (u: number, v: number): Vec => {
    // The middle of `u` looks forward, to positive z, and the seam is at the back.
    const around = (u * 2 - 1) * Math.PI;
    // A smooth curve can dip below zero next to the ends, where the width is 0; a negative radius
    // would turn the surface inside out there.
    const out = Math.max(0, wide(v));
    return [out * Math.sin(around), high(v), out * 0.92 * Math.cos(around)];
  };
  const body = sheet(64, 88, surface, onBody);
  const shoulder = eyes + 0.3;
  // Finds the first point of the outline below the shoulder and takes the narrower of it and the
  // one before, so that the arms start within the body. For the sprout the shoulder is at −1.15,
  // between widths 1.08 and 1.12, which gives 0.99. The outline needs a point on both sides of
  // that height, even for a being without arms, or the lookup fails.
  const from = outline.findIndex(([, y]) => y > shoulder);
  const aside = Math.min(outline[from]![0], outline[from - 1]![0]) * 0.92;
  return [
    form(fur ? furry(body, fur, 7, 0.5) : body, faced(skin, eyes, draw)),
    ...(arms ? armsOf(pose, skin, [aside, shoulder], arms) : []),
    ...(feet ? feetOf(feet) : []),
  ];
}

const feetOf = (colour: Colour) =>
  [-1, 1].map((side) => blob([side * 0.42, -0.15, 0.35], [0.27, 0.17, 0.33], colour));

/** Short arms; one of them waves. */
const armsOf = (pose: AnimalPose, colour: Colour, [x, y]: Dot, thick: number) =>
  [-1, 1].map((side) => {
    // The arm at positive x follows `wave`, the opposite one `other`, which rests at 0 when the
    // pose leaves it out.
    const lift = side > 0 ? pose.wave : (pose.other ?? 0);
    const way = (out: number, low: number, z: number): Vec => [side * (x + out), y + low, z];
    // From shoulder over elbow to hand. At rest the hand is 0.48 below the shoulder; with a full
    // lift it is 0.62 above it, and the elbow rises from 0.2 below to 0.1 above.
    const path = [
      way(0, 0, 0.2),
      way(0.34, 0.2 - 0.3 * lift, 0.42),
      way(0.42, 0.48 - 1.1 * lift, 0.62),
    ];
    const arm = tube(path, (at) => thick * rounded(at, 0.35), { rows: 20 });
    return form(arm, soft(colour));
  });

/** Big eyes, red cheeks and a small mouth. */
function paintFace(pen: Pen, y: number, size: number, { blink, open = 0 }: AnimalPose) {
  // From here on the face is measured from the line of the eyes, in units of `size`, so one
  // drawing serves for every height and scale.
  apart(pen, [0, y, size], () => {
    for (const side of [-1, 1]) {
      spot(pen, side * 0.66, 0.3, 0.2, 0.13, hex("#ff6a86"), 0.75);
      apart(pen, [side * 0.42, 0], () => eye(pen, 0.22, "#4a3a5a", side, 1 - blink));
    }
    pen.lineWidth = 0.04;
    pen.strokeStyle = "#4a2028";
    pen.fillStyle = "#7a2430";
    if (open > 0.1) oval(pen, 0, 0.33, 0.11, 0.05 + 0.1 * open);
    else pen.stroke(flow(dots`-0.11 0.27, 0 0.34, 0.11 0.27`));
  });
}

const casing = built(
  ["pale", "box", 0, -2.35, 0, 1.12, 0.8, 0.8, 0.3],
  ["light", "pipe", 0.028, -0.16, -2.06, 0.9, 0, -2, 0.9, 0.16, -2.06, 0.9],
  ["hood", "ball", -1.18, -2.35, 0, 0.13, 0.3, 0.3],
  ["hood", "ball", 1.18, -2.35, 0, 0.13, 0.3, 0.3],
  ["gold", "pipe", 0.04, 0, -3.1, 0, 0, -3.5, 0],
  ["glow", "ball", 0, -3.55, 0, 0.14, 0.14, 0.14],
  ["pale", "box", 0, -0.98, 0, 0.72, 0.55, 0.55, 0.3],
  ["glow", "ball", 0, -1, 0.53, 0.2, 0.2, 0.06],
);

/** A thing with a face and limbs. */
const spirit = (thing: ThingName) => (model: Model) =>
  enlivened(shapeAlone(thing, { ...model, tint: undefined }), model.pose);

/** Small beings that no zoo has. They stand on the floor at y = 0 and are some three high. */
const models = {
  /** Grown from a seed. */
  sprout(model) {
    // Picks one of five hues with the making's own random source, so the colour depends on the
    // state of that source.
    const skin = tone(0.86, 0.11, model.random.pick([125, 90, 20, 230, 310]));
    const outline = dots`0 -2.5, 0.75 -2.3, 1.08 -1.6, 1.12 -0.9, 0.8 -0.25, 0 -0.12`;
    return [
      ...being(model, { outline, skin, eyes: -1.45, arms: 0.2, feet: scale(skin, 0.7) }),
      stalk(vecs`0 -2.4 0, 0.03 -2.85 0`, 0.06, green),
      leafy(green, [0, -2.8, 0], [0.85, -0.45, 0.1], 0.26),
      leafy(green, [0, -2.8, 0], [-0.8, -0.3, 0.1], 0.23),
    ];
  },
  dragon(model) {
    const { main, accent } = model;
    const skin = mix(main, tone(0.68, 0.13, 155), 0.65),
      belly = tone(0.92, 0.07, 90);
    const pairs = [-1, 1].flatMap((side) => {
      const top = vecs`${side * 0.42} -2.8 0, ${side * 0.6} -3.15 0, ${side * 0.5} -3.45 0.05`;
      const wing = sheet(12, 20, (u, v) => {
        // Flipped on the left so that x grows with `u` on both wings. Without it the left sheet
        // would be wound the other way round from the right one.
        const out = side > 0 ? u : 1 - u;
        // The cosine makes about three waves across the wing, which scallop its lower edge; the
        // upper edge has `v` = 0 and stays smooth.
        const edge = v * (0.75 + 0.13 * Math.cos(u * 19));
        return [side * (0.7 + 1.1 * out), -1.5 - 0.75 * Math.sin(out * 2.2) + edge, -0.55];
      });
      return [horn(top, 0.13, belly), { ...form(wing, soft(accent)), open: true }];
    });
    const tail = vecs`0.3 -0.35 -0.5, 1.2 -0.2 -0.3, 1.7 -0.5 0.1, 1.75 -1 0.2`;
    return [
      ...being(model, {
        outline: dots`0 -3, 0.85 -2.75, 1.08 -2.1, 0.8 -1.55, 0.95 -0.9, 0.8 -0.2, 0 -0.1`,
        skin,
        eyes: -2.15,
        arms: 0.17,
        feet: skin,
        // Painted between the skin and the face. The belly reaches from −1.47 to −0.03, well below
        // the eyes at −2.15.
        draw(pen) {
          pen.fillStyle = css(belly);
          oval(pen, 0, -0.75, 0.58, 0.72);
          pen.strokeStyle = css(scale(belly, 0.7));
          pen.lineWidth = 0.03;
          for (const y of [-1.1, -0.85, -0.6, -0.35])
            pen.stroke(flow(dots`-0.5 ${y}, 0 ${y + 0.06}, 0.5 ${y}`));
        },
      }),
      ...pairs,
      horn(tail, 0.38, skin),
    ];
  },
  snowman: (model) => shapeThing("snowman", model),
  robot(model) {
    const { faced, accent, pose } = model;
    // `faced` always paints a face, so its size is shrunk to a thousandth, too small to see. The
    // glowing balls below are the eyes instead.
    const screen = faced(hex("#141a2c"), -2.35, undefined, 0.001);
    const lit: Material = { colour: tone(0.85, 0.13, 200), glow: 1.4 };
    // Blinking flattens the lights instead of hiding them: with a full blink their half height
    // goes from 0.21 to about 0.03.
    const eye: Vec = [0.15, 0.21 * (1 - 0.85 * pose.blink), 0.05];
    return [
      ...casing(model),
      ...cubes({ ...screen, gloss: 0.8 }, 0.26)`0 -2.35 0.62 0.9 0.58 0.24`,
      ...sparks(vecs`-0.38 -2.4 0.88, 0.38 -2.4 0.88`, eye, lit),
      ...armsOf(pose, accent, [0.72, -1.2], 0.15),
      ...feetOf(accent),
    ];
  },
  /** Still round as its egg. */
  chick(model) {
    const skin = tone(0.89, 0.14, 92);
    const outline = dots`0 -2.7, 0.8 -2.5, 1.12 -1.8, 1.2 -1, 0.9 -0.3, 0 -0.15`;
    // There are no `arms`, so a wave doesn't move the chick; its wings are fixed blobs. The beak
    // sits 0.28 below the eyes, right before the painted mouth, and has to move along with `eyes`.
    return [
      ...being(model, { outline, skin, eyes: -1.75, fur: 0.1, feet: orange }),
      blob([0, -1.47, 1.08], [0.17, 0.1, 0.2], orange),
      ...[-1.15, 1.15].map((x) => blob([x, -1.15, 0], [0.2, 0.46, 0.4], scale(skin, 0.9))),
      ...[-0.12, 0, 0.12].map((x) => stalk(vecs`${x} -2.62 0, ${x * 2.6} -2.95 0`, 0.04, skin)),
    ];
  },
  penguin(model) {
    return [
      ...being(model, {
        outline: dots`0 -2.95, 0.78 -2.75, 1.02 -2.05, 1.16 -1.1, 0.9 -0.3, 0 -0.15`,
        skin: tone(0.34, 0.06, 260),
        eyes: -2.1,
        arms: 0.2,
        feet: orange,
        draw(pen) {
          pen.fillStyle = css(white);
          // The white patches are centred on the height given as `eyes`; the two numbers must
          // change together, or the eyes slide off them.
          for (const side of [-1, 1]) oval(pen, side * 0.36, -2.1, 0.46, 0.5);
          oval(pen, 0, -0.95, 0.82, 1);
        },
      }),
      blob([0, -1.82, 0.98], [0.17, 0.1, 0.18], orange),
      blob([0, -1.46, 0], [1.06, 0.14, 1], model.accent),
    ];
  },
  mushroom: spirit("toy 🍄"),
  cloud: spirit("toy ☁"),
  star: spirit("toy ⭐"),
  drop: spirit("toy 💧"),
  dumpling: spirit("buns"),
  flame: spirit("toy 🔥"),
  strawberry: spirit("toy 🍓"),
} satisfies Record<string, (model: Model) => Part[]>;

/**
 * Derived from the table, so a new entry there is at once a valid name and is recognised by
 * `isSprite`.
 */
export type SpriteName = keyof typeof models;

export const isSprite = (name: string): name is SpriteName => name in models;

/** `floor` is the height of the ground; `detail` the pixels of one unit. */
export function shapeSprite(
  name: SpriteName,
  making: Making,
  pose: AnimalPose,
  floor: number,
  detail: number,
): Part[] {
  // Pixels for the whole painted square, with 30 percent to spare: a detail of 100 gives 494. From
  // about 208 on, the limit of 1024 holds.
  const size = Math.min(1024, Math.ceil(detail * span * 1.3));
  const faced: Model["faced"] = (colour, eyes, draw, big = 1) => ({
    ...soft(colour),
    texture: texture(size, [left, top], [span, span], (pen) => {
      // The skin colour fills the square first, then come the being's own markings, and the face
      // goes on last so that nothing covers it.
      boxes(pen, colour)`${left} ${top} ${span} ${span}`;
      draw?.(pen);
      paintFace(pen, eyes, big, pose);
    }),
  });
  // The pitch is left out and the roll is halved, because here the head's turn moves the whole
  // body about its foot.
  const [yaw, , roll] = pose.head;
  const make: (model: Model) => Part[] = models[name];
  const place = setAt([0, floor], yaw, 0, roll * 0.5);
  return placed(make({ ...making, pose, faced }), place);
}
