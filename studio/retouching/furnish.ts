import { type Canvas, createCanvas } from "@napi-rs/canvas";
import { sharesOf } from "../photos/mask";
import { moodOf } from "../picture/mood";
import { at, chair, type Decor } from "../places/furniture";
import { piecesOf, type RoomName } from "../places/rooms";
import type { Camera } from "../renderer/camera";
import { type Colour, fromLight } from "../renderer/colour";
import { blank, copyOf, type Dot, redraw } from "../renderer/paint";
import { createRandom } from "../renderer/random";
import { render } from "../renderer/render";
import type { Part } from "../renderer/sculpt";
import { here, moved, type Place, placed, put, setAt, stretched, within } from "../renderer/space";
import { cut } from "../words/cut";
import { ceilingOf } from "./ceiling";
import { dyesCloth, type Style } from "./decors";
import { calmed } from "./emptyRoom";
import { loungeOf } from "./lounges";
import { isPiece, lower, rowOf } from "./pieces";
import { restyle } from "./restyle";
import { eyes, floorAt, focusOf, type Room } from "./room";

/** The wall behind is so far away; as rooms are furnished. */
const depth = 6,
  distance = 8.5;

/** Boards as they lie on the floor of a photo, away from a wall that runs so. */
function boards(
  { width, height }: Canvas,
  { zoom, x, y }: Camera,
  colour: Colour,
  [side, back]: Dot = [1, 0],
): Canvas {
  const random = createRandom(9);
  const shades = Array.from({ length: 97 }, () => random.between(0.86, 1.12));
  const bytes = colour.map((light) => 255 * fromLight(light));
  return redraw(createCanvas(width, height), (data) => {
    for (let row = Math.ceil(y + 2); row < height; row++) {
      const size = (row - y) / eyes;
      const away = (zoom * distance) / size;
      for (let column = 0; column < width; column++) {
        const beside = (column - x) / size;
        const across = (beside * side + away * back) / 0.62 + 1000;
        const board = Math.floor(across);
        const along = (away * side - beside * back) / 3.1 + 1000 + (board % 3) / 3;
        const edge = Math.min(across - board, 1 - across + board) * 0.62 * size;
        const end = Math.min(along % 1, 1 - (along % 1)) * 3.1 * size * 0.3;
        const shade =
          shades[(board * 31 + Math.floor(along) * 17) % 97]! *
          (Math.min(edge, end) < 0.9 ? 0.72 : 1);
        const at = (row * width + column) * 4;
        for (let part = 0; part < 3; part++) data[at + part] = bytes[part]! * shade;
        data[at + 3] = 255;
      }
    }
  });
}

/** Gives a part of a photo other colours; light and shadows stay as they fall there. */
function cover(photo: Canvas, part: Canvas, paint: Canvas | Colour) {
  const { width, height } = photo;
  const shares = sharesOf(part, photo);
  // The grain and the joints of what was there before are no shadows.
  const calm = blank(width, height);
  calm.drawImage(calmed(copyOf(photo, 360), 13), 0, 0, width, height);
  const before = calm.getImageData(0, 0, width, height).data;
  const lightOf = (at: number) => 0.3 * before[at]! + 0.6 * before[at + 1]! + 0.1 * before[at + 2]!;
  const lights: number[] = [];
  for (let dot = 0; dot < shares.length; dot += 53)
    if (shares[dot]! > 0.786) lights.push(lightOf(4 * dot));
  lights.sort((one, other) => one - other);
  const most = Math.max(40, lights[Math.floor(lights.length * 0.85)] ?? 0);
  const painted =
    "getContext" in paint
      ? paint.getContext("2d").getImageData(0, 0, width, height).data
      : undefined;
  const plain = "getContext" in paint ? [] : paint.map((light) => 255 * fromLight(light));
  redraw(photo, (data) => {
    for (let at = 0; at < data.length; at += 4) {
      const share = shares[at / 4]!;
      if (share === 0) continue;
      const shade = Math.min(1.03, lightOf(at) / most);
      for (let to = 0; to < 3; to++) {
        const value = Math.min(255, (painted ? painted[at + to]! : plain[to]!) * shade);
        data[at + to]! += (value - data[at + to]!) * share;
      }
    }
  });
}

/** Pressed flat onto the floor, as shadows are. */
const flat: Place = [1, 0, 0, 0, 0.001, 0, 0, 0, 1, 0, -0.01, 0];

/** Stands things on the floor of a photo, with their shadows. */
function stand(photo: Canvas, camera: Camera, parts: readonly Part[]) {
  const { width, height } = photo;
  const pen = photo.getContext("2d");
  const { light } = moodOf({ mood: "day", side: 1 });
  const floor = moved(0, eyes);
  const shades = placed(parts, within(floor, flat)).map((part) => ({ ...part, open: true }));
  const shadow = render(width, height, camera, light, shades);
  const dark = shadow.getContext("2d");
  dark.globalCompositeOperation = "source-in";
  dark.fillStyle = "#1c140e";
  dark.fillRect(0, 0, width, height);
  pen.save();
  pen.filter = `blur(${width * 0.006}px)`;
  pen.globalAlpha = 0.5;
  pen.drawImage(shadow, 0, width * 0.002);
  pen.restore();
  pen.drawImage(render(width, height, camera, light, placed(parts, floor)), 0, 0);
}

/** Rugs do, and can be moved below what stands there. */
const liesFlat = (part: Part) => reachOf(part, 1, -1) < 0.1;

/** Pictures and lamps would hang before a window as well; books stand in their case, which stands on the floor. */
const hangs = (part: Part, _at: number, all: readonly Part[]) => {
  const foot = reachOf(part, 1);
  const holds = (other: Part) =>
    reachOf(other, 1) > -0.5 &&
    reachOf(other, 1, -1) > -foot &&
    ([0, 2] as const).every(
      (way) =>
        reachOf(other, way) > -reachOf(part, way, -1) &&
        -reachOf(other, way, -1) < reachOf(part, way),
    );
  return foot < -2.81 && !all.some(holds);
};

/** How far a part reaches to the right, down or towards the viewer; with −1 the other way. */
function reachOf(
  { sheet: { points }, place = here }: Part,
  way: 0 | 1 | 2,
  sign: 1 | -1 = 1,
): number {
  let most = Number.NEGATIVE_INFINITY;
  for (let at = 0; at < points.length; at += 3)
    most = Math.max(most, sign * put(place, [points[at]!, points[at + 1]!, points[at + 2]!])[way]);
  return most;
}

/** Rooms on photos are lower than painted ones. */
const ceiling = 4.9;

/** Two people can sit down at the table of a kitchen. */
const chairsAtTable = ({ cloth, wood }: Decor) =>
  [-1, 1].flatMap((side) => at(chair(cloth, wood), side * 2.2, -2.5, (-side * Math.PI) / 2));

/** What comes into empty rooms, as people call it. */
const furniture: Partial<Record<RoomName, RegExp>> = {
  living: /^(?:沙发|茶几|地毯|绿植|植物|盆栽|落地灯)$/,
  bedroom: /^(?:床|大床|双人床|床头柜|地毯|绿植|植物|盆栽)$/,
  kitchen: /^(?:橱柜|灶台|餐桌|桌子|植物|盆栽)$/,
  study: /^(?:书桌|桌子|椅子|书架|书柜)$/,
  cafe: /^(?:桌子|椅子|桌椅|吧台)$/,
};
/** Whether rooms of a kind are furnished so anyway. */
const isUsual = (room: RoomName, name: string) => furniture[room]?.test(name) === true;

/** Whether something will stand in an empty room if it is asked for. */
export const comesInto = (room: RoomName, name: string) => isUsual(room, name) || isPiece(name);

/** An empty room with its windows, doors and light, in other colours and furnished as a wish tells. */
export function furnishRoom(
  photo: Canvas,
  name: RoomName,
  style: Style,
  wish: string,
  room: Room,
  seed: number,
): () => void {
  const named = cut(wish)
    .map(({ text }) => text)
    .filter(isPiece);
  const random = createRandom(seed);
  // A sofa can as well have the colour of its cushions.
  const { cloth, accent } = style;
  const decor = seed % 2 || dyesCloth(wish) ? style : { ...style, cloth: accent, accent: cloth };
  const pieces = named.some((piece) => !isUsual(name, piece))
    ? placed(rowOf(name, named, decor, random), moved(0, 0, -depth))
    : name === "living" && decor.lounge
      ? loungeOf(decor.lounge, decor)
      : placed(
          [
            ...piecesOf(
              name,
              decor,
              random,
              moodOf({ mood: "day", side: seed % 2 ? 1 : -1 }),
            ).filter((...part) => !hangs(...part) && reachOf(part[0], 1, -1) < ceiling),
            ...(name === "kitchen" ? chairsAtTable(decor) : []),
          ],
          // Beds with their headboards stay below the windows.
          stretched(1, name === "bedroom" ? lower : 1, 1),
        );
  const change = restyle(photo, decor, ceilingOf(photo, room));
  return () => {
    change();
    furnish(photo, pieces, decor, room);
  };
}

function furnish(photo: Canvas, pieces: readonly Part[], decor: Decor, room: Room) {
  const camera = cameraOf(photo, room);
  cover(photo, floorOf(room), boards(photo, camera, decor.floor, room.way));
  const { place, size } = room;
  // Nobody sees what would be at their feet: the table goes as a whole.
  const free = (place[1] - 1.5) / size - depth;
  const nearest = free > -1.2 ? free : -3;
  const seen = pieces.flatMap((piece) => {
    const beyond = reachOf(piece, 2) - nearest;
    if (beyond >= 0 && !liesFlat(piece)) return [];
    return placed([piece], moved(0, 0, -Math.max(0, beyond)));
  });
  standBefore(photo, room, seen);
}

/** Where a photo was taken from. */
const cameraOf = (photo: Canvas, { width, horizon }: Room): Camera => ({
  zoom: focusOf(photo) / distance,
  x: photo.width / 2,
  y: (horizon * photo.width) / width,
  distance,
});

/** Covers the floor of a room. */
function floorOf(room: Room): Canvas {
  const floor = createCanvas(room.width * 3, room.height * 3);
  const pen = floor.getContext("2d");
  for (let x = 0; x < floor.width; x++) pen.fillRect(x, 3 * floorAt(room, x / 3), 1, floor.height);
  return floor;
}

/** Stands things before the wall that has room for them. */
function standBefore(photo: Canvas, room: Room, things: readonly Part[]) {
  const { place, way, size } = room;
  const wall = setAt([place[0], 0, distance - place[1]], Math.atan2(way[1], way[0]), 0, 0, size);
  stand(photo, cameraOf(photo, room), placed(things, within(wall, moved(0, 0, depth))));
}
