import { type Canvas, createCanvas } from "@napi-rs/canvas";
import { dress } from "../photos/dressing";
import { adorn } from "../photos/petSitter";
import { seat } from "../photos/sitter";
import { isNight, lightByLamps } from "../places/lamplight";
import { decorOf, furnish, type RoomName } from "../places/rooms";
import type { Scene } from "../places/scenery";
import { settingOf } from "../places/settings";
import { onPicture } from "../renderer/camera";
import { outline } from "../renderer/outline";
import { blank, type Dot, halo } from "../renderer/paint";
import { createRandom } from "../renderer/random";
import { render } from "../renderer/render";
import { add, grow } from "../renderer/space";
import { holdOf, pointsOf } from "../things/holding";
import type { ThingName } from "../things/things";
import { createAir, type Source } from "./air/air";
import type { Brief } from "./brief";
import { finish } from "./finish";
import { moodOf } from "./mood";
import { type Frame, facesOf, layOut, roomFor, stand } from "./staging";
import { styles } from "./styles";
import type { Shot } from "./subject";

/** The layers of a picture, from the back; a film moves them apart. */
export type Layers = { back: Canvas; subject?: Canvas; front?: Canvas };

export function paint(brief: Brief, width: number, height: number): Canvas {
  const pen = blank(width, height);
  const { back, subject, front } = paintLayers(brief, width, height);
  const air =
    brief.weather &&
    createAir(brief, moodOf(brief), width, height, brief.weather, steamFrom(brief, width, height));
  pen.drawImage(back, 0, 0, width, height);
  if (air) air(pen, 1, false);
  if (subject && brief.lines) outline(subject, brief.lines);
  for (const layer of [subject, front]) if (layer) pen.drawImage(layer, 0, 0, width, height);
  // Nothing falls before the face of a photo.
  if (air && !brief.sitter) air(pen, 1, true);
  if (!brief.flat) finish(pen, width, height, moodOf(brief));
  if (brief.style) styles[brief.style](pen.canvas);
  return pen.canvas;
}

const isDish = (name?: ThingName) => name !== undefined && holdOf(name).grip === "table";

/** Steam rises from what is hot: a dish by itself or beside somebody, or what they cook. */
export function steamFrom(brief: Brief, width: number, height: number): Source | undefined {
  const { subject, weather } = brief;
  const frame = { brief, mood: moodOf(brief), width, height };
  if (subject.kind === "thing") {
    const [face] = facesOf(frame, subject);
    return face && [...face, 0.4, 0.3];
  }
  const layout = subject.kind === "person" && weather === "steam" && layOut(frame, subject);
  if (!layout) return undefined;
  const dish = [subject.holds, ...(subject.laid ?? [])].find(isDish) ?? subject.holds;
  const hot = pointsOf(layout.parts.filter(({ of }) => of === dish));
  if (hot.length === 0) return undefined;
  const [x, y] = onPicture(layout.camera, grow(hot.reduce(add), 1 / hot.length));
  // Not up to their face.
  return [x / width, y / height, 0.12];
}

export function paintLayers(brief: Brief, width: number, height: number): Layers {
  const figure = paintFigure({ brief, mood: moodOf(brief), width, height });
  return { ...paintScene(brief, width, height), ...(figure && { subject: figure }) };
}

/** The subject alone, in any light. */
export function paintFigure(frame: Frame): Canvas | undefined {
  const { brief, mood, width, height } = frame;
  const { subject, sitter } = brief;
  if (sitter) {
    const person = subject.kind === "person" ? subject.person : undefined;
    const { headroom = person && roomFor(person) } = brief;
    if (person && sitter.model)
      return dress(sitter.model, width, height, { mood, headroom: headroom ?? 0, person });
    const seated = seat(sitter, width, height, { mood, headroom });
    if (subject.kind !== "animal") return seated;
    const making = { ...brief.colours, random: createRandom(brief.seed) };
    return adorn(seated, sitter, subject, making, mood);
  }
  return subject.kind === "view" || subject.kind === "room" ? undefined : stand(frame, subject);
}

/** All that is behind and before the subject, which has its place free. */
export function paintScene(
  brief: Brief,
  width: number,
  height: number,
  isMoving = false,
): Omit<Layers, "subject"> {
  const { subject, sitter } = brief;
  const frame: Frame = { brief, mood: moodOf(brief), width, height };
  if (subject.kind === "room" && !sitter) return { back: paintRoom(frame, subject.room) };
  const shot = shotOf(brief);
  const isView = subject.kind === "view" && !sitter;
  const setting = settingOf(brief, isView);
  const blur = isView ? 0 : softness[shot] * (1 - (brief.flat ?? 0));
  if (brief.setting === "room") {
    // Families don't meet among bookshelves.
    const isGroup = subject.kind === "person" && subject.beside;
    const usual = isGroup || brief.seed % 2 ? "living" : "study";
    return { back: soften(paintRoom(frame, brief.room ?? usual), blur) };
  }
  const back = scenery(frame, 0, blur, (scene) =>
    setting.back({ ...brief, ...scene, isOpen: isView, isMoving }),
  );
  // Branches would hide a kite, and things, which have no face to leave free.
  const isHidden =
    subject.kind === "thing" || (subject.kind === "person" && subject.holds === "toy 🪁");
  if (!setting.front || isHidden) return { back };
  const front = scenery(frame, 1, isView ? 0 : 0.003, setting.front);
  if (sitter) clear(front, [0.5, 0.38], 0.3);
  else if (subject.kind !== "view" && subject.kind !== "room")
    for (const face of facesOf(frame, subject))
      clear(front, face, shot === "face" ? 0.4 : shot === "close" ? 0.3 : 0.17);
  return { back, front };
}

function shotOf({ subject, sitter, setting }: Brief): Shot {
  if (subject.kind === "person") return subject.shot;
  if (subject.kind === "animal") return subject.shot ?? "half";
  // Behind a table the room is out of focus.
  return sitter || setting === "room" ? "close" : "full";
}

/** How far behind the subject the scene lies out of focus. */
const softness: Record<Shot, number> = {
  face: 0.008,
  close: 0.004,
  half: 0.0022,
  full: 0.0008,
  far: 0,
};

/** Paints a part of the scene; what is out of focus is painted small. */
function scenery(
  { brief, mood, width, height }: Frame,
  layer: 0 | 1,
  blur: number,
  draw: (scene: Scene) => void,
): Canvas {
  const size = blur > 0.002 ? 0.5 : 1;
  const canvas = createCanvas(Math.ceil(width * size), Math.ceil(height * size));
  const pen = canvas.getContext("2d");
  pen.lineCap = "round";
  pen.lineJoin = "round";
  pen.scale(canvas.height, canvas.height);
  const random = createRandom(brief.seed + layer);
  draw({ pen, wide: canvas.width / canvas.height, mood, random });
  return soften(canvas, blur);
}

/** Out of focus, so far in parts of the height. */
function soften(canvas: Canvas, blur: number): Canvas {
  if (blur === 0) return canvas;
  const brush = blank(canvas.width, canvas.height);
  const reach = blur * canvas.height,
    edge = reach * 2;
  brush.filter = `blur(${reach}px)`;
  // Drawn larger than the picture, so that no edge shines through.
  brush.drawImage(canvas, -edge, -edge, canvas.width + 2 * edge, canvas.height + 2 * edge);
  return brush.canvas;
}

/** Keeps leaves and petals off a face; `part` is how much of the height stays free around it. */
function clear(front: Canvas, [across, down]: Dot, part: number) {
  const pen = front.getContext("2d");
  const { width, height } = front;
  const reach = part * height,
    hole = [0, "#000"] as const;
  pen.save();
  pen.resetTransform();
  pen.filter = "none";
  pen.globalCompositeOperation = "destination-out";
  const middle = [across * width, down * height] as const;
  pen.fillStyle = halo(pen, middle, reach * 0.5, reach, hole, [1, "rgba(0,0,0,0)"]);
  pen.fillRect(0, 0, width, height);
  pen.restore();
}

function paintRoom({ brief, mood, width, height }: Frame, room: RoomName): Canvas {
  const random = createRandom(brief.seed);
  const decor = { ...brief, ...decorOf(brief.colours, random), paint: brief.wall };
  // By day the sun comes in at the side, at night the light comes from above.
  const key = isNight(mood)
    ? ([0, -1, 0.6] as const)
    : ([mood.light.key[0] * 1.1, -0.75, 0.55] as const);
  const light = { ...mood.light, key };
  const zoom = Math.max(height * 0.205, width * 0.11);
  const camera = { zoom, x: width / 2, y: height * 0.5, distance: 8.5 };
  const parts = furnish(room, decor, mood, random);
  const canvas = render(width, height, camera, light, parts);
  if (isNight(mood)) lightByLamps(canvas, camera, parts);
  return canvas;
}
