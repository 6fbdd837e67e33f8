import { range } from "../../renderer/curves";
import { blank, meanOf, type Picture, texture } from "../../renderer/paint";
import { createRandom } from "../../renderer/random";
import { form, type Part, sheet } from "../../renderer/sculpt";
import { pointsOf } from "../../things/holding";
import { white } from "../../things/making";
import { shapeThing, type ThingName } from "../../things/things";

const rows = 40;

/** How far something reaches to both sides at each height, in parts of its picture. */
function outlineOf(picture: Picture): (readonly [left: number, right: number])[] {
  const side = 96;
  const pen = blank(side, rows);
  pen.drawImage(picture, 0, 0, side, rows);
  const { data } = pen.getImageData(0, 0, side, rows);
  return range(rows).map((row) => {
    const isSolid = (x: number) => data[(row * side + x) * 4 + 3]! > 200;
    const solid = range(side).filter(isSolid);
    return [(solid[0] ?? side / 2) / side, ((solid.at(-1) ?? side / 2) + 1) / side];
  });
}

export const colourOf = (picture: Picture) => {
  const { width, height } = picture;
  return meanOf(picture, width * 0.3, height * 0.3, width * 0.4, height * 0.4);
};

export function glassOf(picture: Picture): Part[] {
  const tint = colourOf(picture);
  return shapeThing("juice", { main: tint, accent: white, tint, random: createRandom(1) });
}

/** What a photo shows as a thing to hold: round behind its outline, and as large as the painted one in its place. */
export function sculpted(picture: Picture, name: ThingName): Part[] {
  const painted = pointsOf(
    shapeThing(name, { main: white, accent: white, random: createRandom(1) }),
  );
  const reach = (axis: 0 | 1) => {
    const all = painted.map((point) => point[axis]);
    return [Math.min(...all), Math.max(...all)] as const;
  };
  const [[left, right], [top, foot]] = [reach(0), reach(1)];
  const size = Math.min((right - left) / picture.width, (foot - top) / picture.height);
  const [wide, high] = [picture.width * size, picture.height * size];
  const outline = outlineOf(picture);
  const angleAt = (u: number) => (u * 2 - 1) * Math.PI;
  const rowAt = (v: number) => outline[Math.round(v * (rows - 1))]!;
  const across = (u: number, v: number) => {
    const [from, to] = rowAt(v);
    return (from + to) / 2 + ((to - from) / 2) * 0.97 * Math.sin(angleAt(u));
  };
  const shape = sheet(
    rows,
    40,
    (u, v) => {
      const [from, to] = rowAt(v);
      const deep = Math.min(to - from, 0.7) * wide * 0.4;
      return [(across(u, v) - 0.5) * wide, foot - high * (1 - v), deep * Math.cos(angleAt(u))];
    },
    (_, u, v) => [across(u, v), v],
  );
  const skin = texture(256, [0, 0], [1, 1], (pen) => pen.drawImage(picture, 0, 0, 1, 1));
  return [form(shape, { colour: colourOf(picture), texture: skin, soft: 0.5, gloss: 0.1 })];
}
