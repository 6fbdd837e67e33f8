import type { Canvas } from "@napi-rs/canvas";
import type { Decor } from "../places/furniture";
import { type Colour, css } from "../renderer/colour";
import { smooth } from "../renderer/curves";
import { copyOf, redraw } from "../renderer/paint";
import { partsOf, pixelsOf } from "../renderer/pixels";

/** A colour as it is seen: its brightness, how blue and how red it is; and how far down it lies on a photo. */
type Shade = [light: number, blue: number, red: number, down: number];

/** Brightness counts less than colour: walls have lit and dark parts. */
const weights: Shade = [0.7, 2, 2, 60];
const kinds = 7;

interface Group {
  middle: Shade;
  size: number;
}

const shadeOf = (red: number, green: number, blue: number, down: number): Shade => {
  const light = 0.3 * red + 0.59 * green + 0.11 * blue;
  return [light, blue - light, red - light, down];
};
const apart = (one: Shade, other: Shade) =>
  one.reduce((sum, part, at) => sum + (weights[at]! * (part - other[at]!)) ** 2, 0);

const shadesOf = (picture: Canvas): Shade[] => {
  const { width, height, data } = pixelsOf(picture);
  return Array.from(data, (dot, at) => shadeOf(...partsOf(dot), Math.floor(at / width) / height));
};
const nearestTo = (shade: Shade, middles: readonly Shade[]): number => {
  const ways = middles.map((middle) => apart(shade, middle));
  return ways.indexOf(Math.min(...ways));
};

/** What mostly has one colour on a photo: walls, floor, cloth, wood. */
function groupsOn(photo: Canvas): Group[] {
  const small = copyOf(photo, 120);
  const shades = shadesOf(small);
  // The next one begins where no other is near.
  const middles = [shades[Math.floor(shades.length / 2)]!];
  while (middles.length < kinds) {
    const far = (shade: Shade) => Math.min(...middles.map((middle) => apart(shade, middle)));
    middles.push(shades.reduce((one, other) => (far(other) > far(one) ? other : one)));
  }
  let groups: Group[] = [];
  for (let time = 0; time < 12; time++) {
    groups = middles.map(() => ({ middle: [0, 0, 0, 0], size: 0 }));
    for (const shade of shades) {
      const group = groups[nearestTo(shade, middles)]!;
      for (const [at, part] of shade.entries()) group.middle[at]! += part;
      group.size++;
    }
    groups = groups.filter(({ size }) => size > 0);
    for (const { middle, size } of groups) for (const at of middle.keys()) middle[at]! /= size;
    middles.splice(0, middles.length, ...groups.map(({ middle }) => middle));
  }
  return groups.sort((one, other) => other.size - one.size);
}

/** Which dots of a small copy have the colours that are usual along its lower edge. */
export function likeFloor(small: Canvas): (dot: number) => boolean {
  const middles = groupsOn(small).map(({ middle }) => middle);
  const owners = shadesOf(small).map((shade) => nearestTo(shade, middles));
  const foot = owners.slice(-3 * small.width);
  const usual = new Set(
    foot.filter((name) => foot.filter((other) => other === name).length > 0.2 * foot.length),
  );
  return (dot) => usual.has(owners[dot]!);
}

/** The hues of leather, bricks and wood. */
const isBrown = (hue: number) => hue > -1.02 && hue < -0.25;
/** Leaves are yellower than what people dye green. */
const isLeaf = (hue: number) => hue > -2.45 && hue < -1.45;

/** How a group is tinted. */
const hueOf = ({ middle: [, blue, red] }: Group) => Math.atan2(blue, red);
const strengthOf = ({ middle: [, blue, red] }: Group) => Math.hypot(blue, red);

/** Which colour of a style each of them gets. What is dark stays so, and so does what is seen through a window. */
function plannedFor(groups: readonly Group[], decor: Decor) {
  const floor = groups.find(({ middle: [light, , , down] }) => down > 0.72 && light > 45);
  // A floor has a lit and a dark part, too.
  const isFloor = (group: Group) =>
    group === floor ||
    (floor !== undefined && group.middle[3] > 0.78 && Math.cos(hueOf(group) - hueOf(floor)) > 0.9);
  const all = groups.reduce((sum, { size }) => sum + size, 0);
  const isOutside = (group: Group) => {
    const [light, , , down] = group.middle;
    const hue = hueOf(group);
    if (strengthOf(group) < 10) return false;
    return hue > 1 ? light > 120 && down < 0.5 : isLeaf(hue) && group.size < 0.08 * all;
  };
  // Doors are smaller than walls, and have more colour for their light.
  const isWood = (group: Group) =>
    isBrown(hueOf(group)) && strengthOf(group) > 0.45 * group.middle[0] && group.size < 0.15 * all;
  return groups.map((group): Colour | undefined => {
    if (group.middle[0] < 32 || isOutside(group)) return undefined;
    if (isFloor(group)) return decor.floor;
    return isWood(group) ? decor.wood : decor.wall;
  });
}

type Steps = readonly (readonly [lighter: number, bluer: number, redder: number])[];

function shownAs(colour: Colour): Shade {
  const [red = 0, green = 0, blue = 0] = css(colour).match(/\d+/g)!.map(Number);
  return shadeOf(red, green, blue, 0);
}

/** Ceilings are white, whatever the walls are painted in. */
const ceiling: Colour = [0.86, 0.85, 0.83];

/** An empty room with its windows and its light, in the colours of a style. Its ceiling reaches so far down. */
export function restyle(
  photo: Canvas,
  decor: Decor,
  ceilingAt: (column: number) => number,
): () => void {
  const groups = groupsOn(photo);
  const planned = plannedFor(groups, decor);
  const stepsTo = (colours: typeof planned): Steps =>
    colours.map((colour, at) => {
      if (!colour) return [1, 0, 0];
      const wanted = shownAs(colour);
      const { middle } = groups[at]!;
      const much = (0.25 * middle[0] + 0.75 * wanted[0]) / middle[0];
      return [Math.min(2.2, Math.max(0.6, much)), wanted[1] - middle[1], wanted[2] - middle[2]];
    });
  const steps = stepsTo(planned);
  const above = stepsTo(planned.map((colour) => (colour === decor.wall ? ceiling : colour)));
  return () => recolour(photo, groups, (x, y) => (y < ceilingAt(x) ? above : steps));
}

/** Each group becomes so much lighter, bluer and redder; what lies between two of them has a share of both. */
function recolour(
  photo: Canvas,
  groups: readonly Group[],
  stepsAt: (x: number, y: number) => Steps,
) {
  const { width, height } = photo;
  redraw(photo, (data) => {
    for (let dot = 0; dot < width * height; dot++) {
      const at = 4 * dot;
      const shade = shadeOf(
        data[at]!,
        data[at + 1]!,
        data[at + 2]!,
        Math.floor(dot / width) / height,
      );
      const steps = stepsAt(dot % width, Math.floor(dot / width));
      let [all, lighter, bluer, redder] = [1e-9, 0, 0, 0];
      for (const [index, { middle }] of groups.entries()) {
        const share = Math.exp(-apart(shade, middle) / 1800);
        const [by, blue, red] = steps[index]!;
        all += share;
        lighter += share * by;
        bluer += share * blue;
        redder += share * red;
      }
      // Lamps and windows keep their light, and shadows have hardly a colour.
      const much = (1 - smooth(235, 252, shade[0])) * smooth(10, 70, shade[0]);
      const light = shade[0] * (1 + (lighter / all - 1) * much);
      const blue = shade[1] + (bluer / all) * much,
        red = shade[2] + (redder / all) * much;
      data[at] = light + red;
      data[at + 1] = light - (0.3 * red + 0.11 * blue) / 0.59;
      data[at + 2] = light + blue;
    }
  });
}
