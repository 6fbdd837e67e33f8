import { type Canvas, createCanvas } from "@napi-rs/canvas";
import { flood } from "../photos/flood";
import { alphaOf, masked, maskOf, sharesOf } from "../photos/mask";
import { edged } from "../photos/matte";
import { at, chair, type Decor, plant, table } from "../places/furniture";
import { Impossible } from "../refusal";
import type { Camera } from "../renderer/camera";
import { mix, white } from "../renderer/colour";
import { middleOf, smooth } from "../renderer/curves";
import { copyOf } from "../renderer/paint";
import { luma, partsOf, pixelsOf } from "../renderer/pixels";
import { createRandom } from "../renderer/random";
import { placed, stretched } from "../renderer/space";
import { calmed, endsOf, floorsOn } from "./emptyRoom";
import { boards, cover, depth, distance, stand } from "./furnish";
import { groupsOn, hueOf, recolour, shownAs, strengthOf } from "./restyle";
import { eyes } from "./room";
import { skyOn } from "./sky";

/** Whoever stands farther away has a photo of a landscape. */
const leastBuilt = 0.1;
/** So much of what is before the house has to be free. */
const leastFree = 0.75;
/** How much darker or lighter something else is than the ground beside it. */
const other = 16;

/** The ground before a house or in a yard: 255 for each of its dots, and how far up it reaches. */
function groundOn(small: Canvas): { ground: Uint8Array; edge: number } {
  const { width, height } = small;
  const [one, more] = floorsOn(small) as [Uint8Array, Uint8Array];
  const ground = one.map((share, dot) => share || more[dot]!);
  const edge = middleOf(endsOf(ground, small));
  const before = ground.subarray(Math.ceil(edge) * width);
  // So low there are the backs of sofas.
  if (edge > 0.84 * height || shareOf(before) < leastFree)
    throw new Impossible("照片里没有看清房前或院子里的空地，请换一张能看到地面的照片");
  return { ground, edge: Math.min(0.8, Math.max(0.6, edge / height)) };
}

const shareOf = (mask: Uint8Array) => mask.reduce((sum, dot) => sum + dot, 0) / 255 / mask.length;

/** The sky behind a house, which may be as light as its walls. */
function skyBehind(small: Canvas, ground: Uint8Array): Uint8Array {
  const { data, width } = pixelsOf(small);
  const bright = alphaOf(skyOn(small).getContext("2d"));
  const top = Array.from({ length: width }, (_, x) => x + 2 * width);
  return flood(
    small,
    top,
    (to, from) =>
      bright[to]! > 0 && !ground[to] && Math.abs(luma(data[to]!) - luma(data[from]!)) < 7,
  );
}

/** What is green: trees, lawns, and hills far away. */
function plantsOn(small: Canvas): Uint8Array {
  const { data } = pixelsOf(small);
  return new Uint8Array(data.length).map((_, dot) => {
    const [red, green, blue] = partsOf(data[dot]!);
    return green - red > 6 && green - blue > 1 ? 255 : 0;
  });
}

/** Where a photo was taken from, by its horizon and the line where the ground meets the house. */
function cameraOf({ width, height }: Canvas, edge: number): Camera {
  const horizon = Math.min(0.46, edge - 0.08) * height;
  const far = (edge * height - horizon) / eyes;
  return { zoom: (far * (distance + depth)) / distance, x: width / 2, y: horizon, distance };
}

/** Paints the walls of a house, and gives its roof and its frames the tint of wood; the light stays as it falls. */
function paintHouse(photo: Canvas, built: Canvas, decor: Decor) {
  const groups = groupsOn(photo, built);
  // The walls in the shade stay darker than those in the sun.
  const all = groups.reduce((sum, { size }) => sum + size, 0);
  const large = groups.filter(({ size }) => size > 0.12 * all);
  const wall = Math.max(70, ...large.map(({ middle: [light] }) => light));
  const steps = groups.map((group) => {
    const [light, blue, red] = group.middle;
    // Windows show the sky.
    if (strengthOf(group) > 10 && hueOf(group) > 1 && light < 0.8 * wall) return [1, 0, 0] as const;
    const isWall = light > 0.62 * wall;
    const [wanted, bluer, redder] = shownAs(isWall ? decor.wall : decor.wood);
    const lighter = isWall ? Math.min(1.7, Math.max(0.6, wanted / wall)) : 1;
    const tint = (light * lighter) / wanted;
    return [lighter, bluer * tint - blue, redder * tint - red] as const;
  });
  const house = copyOf(photo);
  recolour(house, groups, () => steps);
  photo.getContext("2d").drawImage(masked(house, built), 0, 0);
}

/** What comes before houses and into yards, as people call it. */
export const comesIntoYard = (name: string) =>
  /^(?:绿植|植物|盆栽|小路|石板路|路|座椅|椅子|桌子|桌椅)$/.test(name);

/** Where a path can lead away from the viewer. */
function pathOn(photo: Canvas, edge: number): Canvas {
  const { x, y } = cameraOf(photo, edge);
  const pen = createCanvas(photo.width, photo.height).getContext("2d");
  const half = (row: number) => (0.6 * (row - y)) / eyes;
  pen.beginPath();
  for (const [side, row] of [
    [-1, photo.height],
    [-1, edge * photo.height],
    [1, edge * photo.height],
    [1, photo.height],
  ] as const)
    pen.lineTo(x + side * half(row), row);
  pen.fill();
  return pen.canvas;
}

/** Plants and seats on both sides of the path, as far apart as the photo is wide there. */
function seatsFor({ accent, cloth, wood }: Decor, { zoom, x }: Camera) {
  const random = createRandom(5);
  const size = Math.min(1, ((x * 11) / (zoom * distance) - 0.6) / 4.4);
  const things = [
    ...[-1, 1].flatMap((side) => at(plant(random, accent), side * 4.4, -2.6, 0, 0.75)),
    ...at(plant(random, wood), -3.5, -3.2, 0, 0.6),
    ...at(table(wood, 0.6, 0.9, 0.5), 3, -3.4, 0, 0.8),
    ...at(chair(cloth, wood), 2, -3.4, 0.9, 0.8),
    ...at(chair(cloth, wood), 3.9, -4, -0.5, 0.8),
  ];
  return placed(things, stretched(size, size, size));
}

/** Whether a path is there already, or something else stands in its place. */
function isTaken(small: Canvas, ground: Uint8Array, edge: number): boolean {
  const { data, width, height } = pixelsOf(small);
  const way = alphaOf(pathOn(small, edge).getContext("2d"));
  let [taken, all] = [0, 0];
  for (let row = Math.ceil(edge * height); row < height; row++) {
    const dots = Array.from({ length: width }, (_, x) => row * width + x);
    const beside = dots.filter((dot) => !way[dot] && ground[dot]);
    const usual = middleOf(beside.map((dot) => luma(data[dot]!)));
    const within = dots.filter((dot) => way[dot]! > 128);
    const isOther = (dot: number) => !ground[dot] || Math.abs(luma(data[dot]!) - usual) > other;
    all += within.length;
    taken += within.filter(isOther).length;
  }
  return taken > 0.2 * all;
}

/** Gives a house or a yard the colours of a style, and its free ground a path, plants and seats. */
export function furnishYard(photo: Canvas, decor: Decor): () => void {
  const small = calmed(copyOf(photo, 360), 9);
  const { ground, edge } = groundOn(small);
  const [sky, plants] = [skyBehind(small, ground), plantsOn(small)];
  const built = ground.map((share, dot) => (share || sky[dot] || plants[dot] ? 0 : 255));
  if (shareOf(built) < leastBuilt)
    throw new Impossible("照片里的房屋或院墙太小，请站近一点，把它们拍得大一些");
  const lawn = ground.map((share, dot) => share && plants[dot]!);
  const hasPath = isTaken(small, ground, edge);
  return () => {
    const camera = cameraOf(photo, edge);
    const fine = copyOf(photo, 1000);
    const along = (mask: Uint8Array) => {
      const shares = edged(fine, sharesOf(maskOf(mask, small.width), fine));
      return maskOf(
        // Soft edges would let walls shine into the sky.
        shares.map((share) => 255 * smooth(0.35, 0.75, share)),
        fine.width,
      );
    };
    const free = along(ground);
    paintHouse(photo, along(built), decor);
    if (shareOf(lawn) < 0.3 * shareOf(ground)) cover(photo, free, mix(decor.floor, white, 0.35));
    if (!hasPath) {
      const way = pathOn(photo, edge);
      const pen = way.getContext("2d");
      pen.globalCompositeOperation = "destination-in";
      pen.drawImage(free, 0, 0, photo.width, photo.height);
      cover(photo, way, boards(photo, camera, decor.floor));
    }
    stand(photo, camera, seatsFor(decor, camera));
  };
}
