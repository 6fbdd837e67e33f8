import { type Canvas, createCanvas } from "@napi-rs/canvas";
import { type Body, createBody, type Pose, sides } from "../figures/body";
import { calm, type Expression } from "../figures/face";
import { buildOf, createActor, isChild, type Person } from "../figures/person";
import { poses } from "../figures/poses";
import { type Brief, readBrief, type Wish } from "../picture/brief";
import { type Mood, moodOf } from "../picture/mood";
import { paintScene } from "../picture/picture";
import { beardIn } from "../picture/wardrobe";
import type { Camera } from "../renderer/camera";
import { type Colour, scale, white } from "../renderer/colour";
import { blank, spot } from "../renderer/paint";
import { render } from "../renderer/render";
import type { Part } from "../renderer/sculpt";
import { readWish } from "../words/readWish";
import { partsBehind } from "./behind";
import type { Piece } from "./piece";
import { shoesFor } from "./shoes";
import { wear } from "./wearing";

/** Someone who stands before the camera to be dressed. */
export interface Figure {
  person: Person;
  pose: Pose;
  expression: Expression;
  body: Body;
  camera: Camera;
  mood: Mood;
  brief: Brief;
  width: number;
  height: number;
}

/** Arms hang free of the body, so that clothes can be seen. */
const stance = (turn: number): Pose => ({
  ...poses.rest(turn),
  hands: sides`0.24 0.92 0.14, 0.2 0.93 0.1`,
  feet: sides`0.55 0 0.1, 0.62 0 0.2`,
});

const FLOOR = 0.955;

/** Someone to dress, who can stand elsewhere than the words say, and stays the same there. */
export interface Model extends Wish {
  place?: string;
}

function goTo(place: string, brief: Brief): Brief {
  const { setting, mood, weather, ground } = readBrief(place, brief.seed);
  return { ...brief, setting, mood, weather, ground };
}

/** Whoever a description is about, whole and from the front. */
export function figureOf({ text, seed, width, height, place }: Model): Figure {
  const wish = text
    // A car would be all that is seen of who drives it.
    .replace(/驾驶着?|开着|乘坐/g, "")
    // Whoever wants nothing behind the model wants a studio.
    .replace(/无背景|T台/g, "影棚")
    .replace(/(?:纯|浅|白|灰)\S{0,4}?(?:背景|墙面)|白墙/g, "白底");
  // Shops want a calm, light ground, unless they name a place.
  const hasPlace = readWish(wish).words.some(({ kind }) => kind === "place");
  const told = hasPlace ? wish : `${wish}，影棚，白底`;
  const anyone = seed % 2 === 0 ? "女" : "男";
  const found = readBrief(told, seed, anyone);
  const named = found.subject.kind === "person" ? found : readBrief(`${anyone} ${told}`, seed);
  const brief = place ? goTo(place, named) : named;
  const { subject } = brief;
  if (subject.kind !== "person") throw new Error("The studio found nobody to dress");
  const { age } = subject.person;
  const head = isChild(age) ? 0.88 : 0.78;
  const beard = age === "man" || age === "grandfather" ? beardIn(text) : undefined;
  const person = { ...subject.person, head, ...(beard && { beard }) };
  const pose = stance(brief.side * -0.3);
  const build = buildOf(person);
  const tall = Math.min(height * 0.87, width * 1.6);
  const zoom = tall / (build.soleY + 2.3 * head - 0.95);
  return {
    person,
    pose,
    expression: { ...calm, smile: 0.55, ...subject.expression },
    body: createBody(build, pose),
    camera: { zoom, x: width / 2, y: height * FLOOR - build.soleY * zoom, distance: 40 },
    mood: moodOf(brief),
    brief,
    width,
    height,
  };
}

/** The figure alone, dressed as it is told. */
export function drawFigure(figure: Figure, change: Partial<Person> = {}): Canvas {
  const { person, pose, expression, camera, mood, width, height } = figure;
  const actor = createActor({ ...person, ...change }, camera.zoom, false);
  return render(width, height, camera, mood.light, actor.pose(pose, expression).parts);
}

/** Light without a colour of its own, as bright. */
const whitened = ([red, green, blue]: Colour): Colour => scale(white, (red + green + blue) / 3);

/** The figure alone in these clothes, and in shoes or `more`; it is drawn larger, so that all edges are smooth. */
export function drawDressed(
  figure: Figure,
  pieces: readonly Piece[],
  more?: readonly Part[],
): Canvas {
  const { person, pose, expression, body, camera, mood, width, height } = figure;
  const { zoom, x, y, distance } = camera;
  const near = { zoom: fine * zoom, x: fine * x, y: fine * y, distance };
  const actor = createActor({ ...person, costume: "underwear" }, near.zoom, false);
  const clothes = wear({ ...body, colour: actor.skin.colour }, pieces);
  const parts = [
    ...actor.pose(pose, expression).parts,
    ...clothes,
    ...(more ?? shoesFor(body, pieces, actor.skin, person.shoes)),
  ];
  // Clothes to buy keep their colours, whatever the light of the place.
  const { keyColour, sky, ground } = mood.light;
  const light = {
    ...mood.light,
    keyColour: whitened(keyColour),
    sky: whitened(sky),
    ground: whitened(ground),
  };
  const pen = blank(width, height);
  pen.drawImage(render(fine * width, fine * height, near, light, parts), 0, 0, width, height);
  return pen.canvas;
}

const fine = 2;

/** The place behind the figure, with the shadow at its feet. */
export function drawGround(figure: Figure): Canvas {
  const { brief, mood, camera, body, width, height } = figure;
  const canvas = createCanvas(width, height);
  const pen = canvas.getContext("2d");
  const { back, front } = paintScene(brief, width, height);
  pen.drawImage(back, 0, 0, width, height);
  if (front) pen.drawImage(front, 0, 0, width, height);
  pen.drawImage(render(width, height, camera, mood.light, partsBehind(figure)), 0, 0);
  const { zoom, x } = camera;
  const floor = camera.y + body.build.soleY * zoom;
  const shade = scale(mood.sky[0], 0.1);
  spot(pen, x, floor - zoom * 0.1, zoom * 1.6, zoom * 0.3, shade, 0.7);
  spot(pen, x - mood.light.key[0] * zoom * 1.5, floor, zoom * 3.2, zoom * 0.6, shade, 0.4);
  return canvas;
}
