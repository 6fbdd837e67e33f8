import { type Canvas, createCanvas } from "@napi-rs/canvas";
import type { AnimalPose } from "../animals/animals";
import { type Creature, FOOT, shapePet } from "../animals/pets";
import { builds, createBody, grasp, type Pose, same, standing } from "../figures/body";
import { type CostumeName, costumes } from "../figures/costumes";
import { calm, type Expression } from "../figures/face";
import { tallHats } from "../figures/headwear";
import { buildOf, createActor, type Person } from "../figures/person";
import { poses } from "../figures/poses";
import { seat } from "../photos/sitter";
import { furnish } from "../places/rooms";
import type { Scene, Setting } from "../places/scenery";
import { settings } from "../places/settings";
import { mix, scale, tone } from "../renderer/colour";
import { spot } from "../renderer/paint";
import { createRandom } from "../renderer/random";
import { type Rendered, render } from "../renderer/render";
import {
  ball,
  dots,
  form,
  here,
  lathe,
  type Material,
  moved,
  type Part,
  type Place,
  put,
  tube,
  turned,
  type Vec,
  vecs,
  within,
} from "../renderer/sculpt";
import type { Make } from "../things/making";
import { garnish, podium, things } from "../things/things";
import type { Brief, Shot, Subject } from "./brief";
import { finish } from "./finish";
import { createMood, type Mood } from "./mood";
import { styles } from "./styles";

/** The layers of a picture, from the back; a film moves them apart. */
type Layers = { back: Canvas; subject?: Canvas; front?: Canvas };

export function paint(brief: Brief, width: number, height: number): Canvas {
  const canvas = createCanvas(width, height);
  const pen = canvas.getContext("2d");
  const { back, subject, front } = paintLayers(brief, width, height);
  for (const layer of [back, subject, front]) if (layer) pen.drawImage(layer, 0, 0, width, height);
  finish(pen, width, height, moodOf(brief));
  if (brief.style) styles[brief.style](canvas);
  return canvas;
}

export const moodOf = (brief: Brief): Mood => createMood(brief.mood, brief.side);

export function paintLayers(brief: Brief, width: number, height: number): Layers {
  const mood = moodOf(brief);
  const { subject, seed, sitter } = brief;
  if (subject.kind === "room" && !sitter)
    return { back: room(brief, subject.room, mood, width, height) };
  const setting: Setting = settings[brief.setting];
  const shot =
    subject.kind === "person"
      ? subject.shot
      : subject.kind === "animal"
        ? (subject.shot ?? "half")
        : sitter
          ? "close"
          : "full";
  const isView = subject.kind === "view" && !sitter;
  const back = scenery(width, height, mood, seed, isView ? 0 : softness[shot], (scene) =>
    setting.back({ ...scene, ground: brief.ground }),
  );
  const front =
    setting.front && scenery(width, height, mood, seed + 1, isView ? 0 : 0.003, setting.front);
  if (sitter) {
    if (front) clear(front, [0.5, 0.38], 0.3);
    const person = subject.kind === "person" ? subject.person : undefined;
    const { headroom = person && roomFor(person) } = brief;
    const figure = seat(sitter, width, height, { mood, headroom, person });
    return { back, subject: figure, ...(front ? { front } : {}) };
  }
  if (subject.kind === "view" || subject.kind === "room")
    return { back, ...(front ? { front } : {}) };
  const stood = stand(brief, subject, width, height, mood, setting.wet ?? 0);
  if (front) clear(front, stood.face, shot === "face" ? 0.4 : shot === "close" ? 0.3 : 0.17);
  return { back, subject: stood.canvas, ...(front ? { front } : {}) };
}

/** How far behind the subject the scene lies out of focus. */
const softness: Record<Shot, number> = {
  face: 0.014,
  close: 0.011,
  half: 0.007,
  full: 0.0025,
  far: 0.0005,
};

/** Paints a part of the scene; what is out of focus is painted small. */
function scenery(
  width: number,
  height: number,
  mood: Mood,
  seed: number,
  blur: number,
  draw: (scene: Scene) => void,
): Canvas {
  const size = blur > 0.002 ? 0.5 : 1;
  const canvas = createCanvas(Math.ceil(width * size), Math.ceil(height * size));
  const pen = canvas.getContext("2d");
  pen.lineCap = "round";
  pen.lineJoin = "round";
  pen.scale(canvas.height, canvas.height);
  draw({ pen, wide: canvas.width / canvas.height, mood, random: createRandom(seed) });
  if (blur === 0) return canvas;
  const soft = createCanvas(canvas.width, canvas.height);
  const context = soft.getContext("2d");
  const reach = blur * canvas.height;
  context.filter = `blur(${reach}px)`;
  // Drawn larger than the picture, so that no edge shines through.
  context.drawImage(
    canvas,
    -reach * 2,
    -reach * 2,
    canvas.width + reach * 4,
    canvas.height + reach * 4,
  );
  return soft;
}

/** Keeps leaves and petals off a face. */
function clear(front: Canvas, [x, y]: readonly [number, number], part: number) {
  const pen = front.getContext("2d");
  const { width, height } = front;
  const hole = pen.createRadialGradient(
    x * width,
    y * height,
    part * height * 0.5,
    x * width,
    y * height,
    part * height,
  );
  hole.addColorStop(0, "rgba(0,0,0,1)");
  hole.addColorStop(1, "rgba(0,0,0,0)");
  pen.save();
  pen.resetTransform();
  pen.filter = "none";
  pen.globalCompositeOperation = "destination-out";
  pen.fillStyle = hole;
  pen.fillRect(0, 0, width, height);
  pen.restore();
}

type Stood = {
  canvas: Canvas /** Middle of the face, 0 to 1 across and down. */;
  face: readonly [number, number];
};

function stand(
  brief: Brief,
  subject: Exclude<Subject, { kind: "view" | "room" }>,
  width: number,
  height: number,
  mood: Mood,
  wet: number,
): Stood {
  if (subject.kind === "person") {
    const act = direct(brief, subject, width, height, mood, wet);
    const pose = poses[subject.pose](brief.side * -0.55);
    return act(pose, { ...calm, gaze: [gazeOf(pose), 0], ...subject.expression });
  }
  if (subject.kind === "animal") return animal(brief, subject, width, height, mood);
  if (subject.kind === "garment") return garment(brief, subject.costume, width, height, mood);
  return thing(brief, subject.thing, width, height, mood);
}

const roomFor = ({ headwear }: Person) =>
  headwear === undefined ? 0 : tallHats.has(headwear) ? 0.09 : 0.045;

/** Eyes meet the viewer's unless the head is turned too far. */
function gazeOf({ hips, chest, head }: Pose): number {
  const turn = hips.turn[0] + chest[0] + head[0];
  const isWatching = Math.abs(turn) < 0.6 && Math.abs(head[1]) < 0.2;
  return isWatching ? Math.max(-0.9, Math.min(0.9, -turn * 2)) : 0;
}

const frames: Record<Exclude<Shot, "full" | "far">, { head: number; top: number }> = {
  face: { head: 0.275, top: 0.44 },
  close: { head: 0.2, top: 0.38 },
  half: { head: 0.118, top: 0.27 },
};

/** In a wide picture the subject stands aside. */
const middleOf = (width: number, height: number, { aside = 0 }: Brief) =>
  (width > height * 1.25 ? 0.66 : 0.5) + aside;

type Act = (pose: Pose, expression: Expression) => Stood;

/** Puts a person before the camera; what it returns draws them in any pose. */
function direct(
  brief: Brief,
  { person, shot, holds, beside, pet }: Extract<Subject, { kind: "person" }>,
  width: number,
  height: number,
  mood: Mood,
  wet: number,
): Act {
  const { soleY } = buildOf(person);
  const { headroom = roomFor(person) } = brief;
  const isNear = shot === "face" || shot === "close",
    isWhole = shot === "full" || shot === "far";
  const zoom = isWhole
    ? Math.min(height * ((shot === "far" ? 0.4 : 0.86) - headroom), width * 1.5) / (soleY + 1.3)
    : frames[shot].head * Math.min(height, width * 1.45);
  const x =
      width * middleOf(width, height, brief) - (beside || pet ? zoom * (isNear ? 0.9 : 1.25) : 0),
    floor = height * 0.94;
  const y = isWhole ? floor - soleY * zoom : height * (frames[shot].top + headroom);
  const actor = createActor(person, zoom, isNear);
  const make: Make | undefined = holds && things[holds];
  const product = make?.({ ...brief.colours, random: createRandom(brief.seed) }) ?? [];
  const companion = beside && createActor(beside, zoom, isNear);
  const next = beside && moved(isNear ? 1.85 : 2.5, soleY - buildOf(beside).soleY, -0.35);
  const seat = isNear
    ? within(moved(1.5, 1.3, 0.5), turned(-0.2, 0, 0, 0.72))
    : isWhole
      ? within(moved(2.4, soleY - FOOT * 0.9, 0.6), turned(-0.2, 0, 0, 0.9))
      : within(moved(1.95, 3.5, 1), turned(-0.2, 0, 0, 1.05));
  return (pose, expression) => {
    const { parts, face, hand, skin } = actor({ ...pose, grips: product.length > 0 }, expression);
    const all = turnedBy(pose.facing, [...parts, ...held(product, hand, skin)]);
    if (companion && next)
      all.push(
        ...companion(poses.rest(-0.6), expression).parts.map((part) => ({
          ...part,
          place: part.place ? within(next, part.place) : next,
        })),
      );
    if (pet) all.push(...petBeside(brief, pet, pose, zoom).map((part) => placed(part, seat)));
    const view = render(
      width,
      height,
      { zoom, x, y, distance: isWhole ? 40 : 16 },
      mood.light,
      all,
    );
    if (isWhole) ground(view, x, floor, zoom, wet, mood);
    const [faceX, faceY] = view.at(face);
    return { canvas: view.canvas, face: [faceX / width, faceY / height] };
  };
}

const placed = (part: Part, outer: Place): Part => ({
  ...part,
  place: part.place ? within(outer, part.place) : outer,
});

/** An animal that looks where its friend looks. */
function petBeside(brief: Brief, animal: Creature, { head: [yaw, , roll] }: Pose, detail: number) {
  const making = { ...brief.colours, random: createRandom(brief.seed) };
  const pose = { wave: 0, blink: 0, head: [yaw * 0.6, 0.03, -roll] as const };
  return shapePet({ animal }, making, brief.seed, pose, detail);
}

function turnedBy(facing: number | undefined, parts: Part[]): Part[] {
  if (!facing) return parts;
  const turn = turned(facing);
  return parts.map((part) => placed(part, turn));
}

/** Draws the subject of a picture again, as it is at another moment of a film. */
type Moving =
  | { kind: "person"; draw: Act }
  | { kind: "animal"; draw(pose: AnimalPose): Stood }
  | { kind: "thing"; draw(turn: number): Stood };

export function moving(brief: Brief, width: number, height: number): Moving | undefined {
  const { subject, setting, sitter } = brief;
  const mood = moodOf(brief);
  const { wet = 0 }: Setting = settings[setting];
  if (sitter) return undefined;
  switch (subject.kind) {
    case "person":
      return { kind: "person", draw: direct(brief, subject, width, height, mood, wet) };
    case "animal":
      return {
        kind: "animal",
        draw: (pose) => animal(brief, subject, width, height, mood, pose),
      };
    case "thing":
      return {
        kind: "thing",
        draw: (turn) => thing(brief, subject.thing, width, height, mood, turn),
      };
    default:
      return undefined;
  }
}

/** Hands hold a thing at this height, in its own measure. */
const GRIP = -0.62;

function held(product: readonly Part[], [x, y, z]: Vec, skin: Material): Part[] {
  if (product.length === 0) return [];
  const [wide, deep] = girth(product);
  const place = within(moved(x - 0.12, y + 0.3, z + 0.42), turned(0.1, 0, -0.06, 0.46));
  return [...product, ...grasp(GRIP, wide, deep, skin)].map((part) => ({
    ...part,
    place: part.place ? within(place, part.place) : place,
  }));
}

/** Half the width and half the depth of a thing where it is held. */
function girth(product: readonly Part[]): readonly [number, number] {
  let wide = 0.1,
    deep = 0.1;
  for (const { sheet, place = here } of product) {
    for (let at = 0; at < sheet.points.length; at += 3) {
      const point: Vec = [sheet.points[at]!, sheet.points[at + 1]!, sheet.points[at + 2]!];
      const [x, y, z] = put(place, point);
      if (Math.abs(y - GRIP) > 0.4) continue;
      wide = Math.max(wide, Math.abs(x));
      deep = Math.max(deep, Math.abs(z));
    }
  }
  return [wide, deep];
}

/** The shadow at the feet and, on a wet floor, the mirrored figure. */
function ground(view: Rendered, x: number, floor: number, zoom: number, wet: number, mood: Mood) {
  const pen = view.canvas.getContext("2d");
  const { width, height } = view.canvas;
  const shade = scale(mood.sky[0], 0.1);
  pen.save();
  pen.globalCompositeOperation = "destination-over";
  spot(pen, x, floor - zoom * 0.1, zoom * 1.5, zoom * 0.3, shade, 0.85);
  spot(pen, x - mood.light.key[0] * zoom * 1.5, floor, zoom * 3.4, zoom * 0.6, shade, 0.6);
  if (wet > 0) {
    const mirrored = createCanvas(width, height);
    const back = mirrored.getContext("2d");
    back.translate(0, 2 * floor);
    back.scale(1, -1);
    back.drawImage(view.canvas, 0, 0);
    pen.globalAlpha = wet * 0.7;
    pen.drawImage(mirrored, 0, 0);
  }
  pen.restore();
}

const nearness: Record<Shot, number> = { face: 2.1, close: 1.6, half: 1, full: 1, far: 0.45 };

/** How an animal sits in a picture; some lift a paw. */
export function seated({ seed, side }: Brief): AnimalPose {
  const random = createRandom(seed);
  return {
    head: [-side * 0.3, 0.04, side * random.between(0.05, 0.18)],
    wave: random.chance(0.4) ? random.between(0.6, 1) : 0,
    blink: 0,
  };
}

function animal(
  brief: Brief,
  pet: Extract<Subject, { kind: "animal" }>,
  width: number,
  height: number,
  mood: Mood,
  pose = seated(brief),
): Stood {
  const { lean = 0, hop = 0 } = pose;
  const { headroom = pet.hat ? 0.06 : 0 } = brief;
  const size = nearness[pet.shot ?? "half"] * (pet.friend || pet.beside ? 0.82 : 1);
  const zoom = Math.min(height * 0.185, width * 0.24) * size * (1 - headroom);
  const x = width * middleOf(width, height, brief),
    y = size > 1.2 ? height * (0.46 + headroom) : height * 0.93 - FOOT * zoom,
    floor = y + FOOT * zoom;
  const making = { ...brief.colours, random: createRandom(brief.seed) };
  const parts = shapePet(pet, making, brief.seed, pose, zoom);
  const place = within(moved(0, FOOT - hop), within(turned(0, 0, lean), moved(0, -FOOT)));
  const view = render(
    width,
    height,
    { zoom, x, y, distance: 16 },
    mood.light,
    lean || hop
      ? parts.map((part) => ({ ...part, place: part.place ? within(place, part.place) : place }))
      : parts,
  );
  ground(view, x, floor, zoom, 0, mood);
  return { canvas: view.canvas, face: [x / width, y / height] };
}

/** Clothes on a tailor's dummy, as in a shop. */
function garment(
  brief: Brief,
  costume: CostumeName,
  width: number,
  height: number,
  mood: Mood,
): Stood {
  const { colours, seed } = brief;
  const linen = tone(0.86, 0.03, 75);
  const body = createBody(builds.woman, {
    ...standing,
    hands: same([0.2, 0.93, 0.1]),
  });
  const zoom = Math.min(height * 0.084, width * 0.13),
    x = width * middleOf(width, height, brief),
    floor = height * 0.93;
  const wood = { colour: tone(0.5, 0.08, 55), gloss: 0.5 };
  const parts: Part[] = [
    ...costumes[costume]({
      body,
      colours: { ...colours, skin: linen },
      random: createRandom(seed),
      detail: Math.ceil(zoom * 4),
      shows: "dummy",
      paint: (_, draw) => draw(createRandom(seed)),
    }),
    form(ball([0, 0.72, -0.12], [0.3, 0.12, 0.3]), wood),
    form(
      tube(vecs`0 4.6 -0.1, 0 10.6 -0.1`, () => 0.07, { rows: 3, sides: 10 }),
      wood,
    ),
    form(lathe(dots`0 10.5, 0.2 10.5, 1.1 10.72, 1.15 10.8`), wood),
  ];
  const view = render(
    width,
    height,
    { zoom, x, y: floor - 10.8 * zoom, distance: 40 },
    mood.light,
    parts,
  );
  ground(view, x, floor, zoom, 0.1, mood);
  return { canvas: view.canvas, face: [x / width, 0.2] };
}

function thing(
  brief: Brief,
  name: keyof typeof things,
  width: number,
  height: number,
  mood: Mood,
  turn = 0,
): Stood {
  const make: Make = things[name];
  const { main, accent } = brief.colours;
  const tilt = turned(brief.side * -0.38 + turn, -0.26);
  const making = { main, accent, random: createRandom(brief.seed) };
  const parts = [
    ...make(making),
    ...podium(mix(main, tone(0.9, 0.03, 60), 0.55), 1.75),
    ...garnish(making),
  ];
  const zoom = Math.min(height * 0.18, width * 0.215);
  const x = width * middleOf(width, height, brief),
    y = height * 0.74;
  const view = render(
    width,
    height,
    { zoom, x, y, distance: 16 },
    mood.light,
    parts.map((part) => ({ ...part, place: part.place ? within(tilt, part.place) : tilt })),
  );
  return { canvas: view.canvas, face: [x / width, (y - zoom * 1.4) / height] };
}

function room(
  brief: Brief,
  name: Extract<Subject, { kind: "room" }>["room"],
  mood: Mood,
  width: number,
  height: number,
): Canvas {
  const random = createRandom(brief.seed);
  const { main, second, accent } = brief.colours;
  const decor = {
    wall: mix(main, tone(0.93, 0.02, 70), 0.85),
    floor: tone(random.between(0.45, 0.72), 0.06, 60),
    cloth: mix(main, second, random.next() * 0.4),
    accent,
    wood: tone(random.between(0.4, 0.65), 0.08, 55),
  };
  const light = { ...mood.light, key: [mood.light.key[0] * 1.1, -0.75, 0.55] as const };
  const zoom = Math.max(height * 0.17, width * 0.118);
  return render(
    width,
    height,
    { zoom, x: width / 2, y: height * 0.5, distance: 8.5 },
    light,
    furnish(name, decor, mood, random),
  ).canvas;
}
