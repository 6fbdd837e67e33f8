import { type Canvas, createCanvas } from "@napi-rs/canvas";
import { flood } from "../photos/flood";
import { alphaOf, masked, maskOf, sharesOf } from "../photos/mask";
import { edged } from "../photos/matte";
import { at, chair, type Decor, plant, table } from "../places/furniture";
import { Impossible } from "../refusal";
import { mix, white } from "../renderer/colour";
import { smooth } from "../renderer/curves";
import { copyOf } from "../renderer/paint";
import { luma, partsOf, pixelsOf } from "../renderer/pixels";
import { createRandom } from "../renderer/random";
import { bareGroundOn, calmed } from "./emptyRoom";
import { boards, cameraOf, cover, standBefore } from "./furnish";
import { groupsOn, hueOf, recolour, shownAs, strengthOf } from "./restyle";
import { eyes, floorAt, type Room } from "./room";
import { skyOn } from "./sky";

/** Whoever stands farther away has a photo of a landscape: so much of it is built, and the walls are so near. */
const leastBuilt = 0.1,
  farthest = 10;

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
    // Grass in the sun is as red as it is green.
    return green > 0.94 * red && 2 * green - red - blue > 0.06 * (red + green + blue) ? 255 : 0;
  });
}

/** Whether what was taken for a house has walls: hills and water have hardly any upright edges. */
function hasWalls(small: Canvas, built: Uint8Array): boolean {
  const { data, width } = pixelsOf(small);
  const lightAt = (dot: number) => luma(data[Math.max(0, Math.min(data.length - 1, dot))]!);
  let [upright, all] = [0, 0];
  for (const [dot, share] of built.entries()) {
    if (!share) continue;
    const down = lightAt(dot + width) - lightAt(dot - width);
    const edge = Math.hypot(lightAt(dot + 1) - lightAt(dot - 1), down);
    if (edge < 10) continue;
    all += edge;
    if (Math.abs(down) < 0.12 * edge) upright += edge;
  }
  return upright > 0.11 * all;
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

/** A path that leads away from the viewer to the end of the ground. */
function pathOn(photo: Canvas, room: Room): Canvas {
  const { x, y } = cameraOf(photo, room);
  const pen = createCanvas(photo.width, photo.height).getContext("2d");
  const end = (floorAt(room, room.width / 2) * photo.width) / room.width;
  const half = (row: number) => (0.6 * (row - y)) / eyes;
  pen.beginPath();
  for (const [side, row] of [
    [-1, photo.height],
    [-1, end],
    [1, end],
    [1, photo.height],
  ] as const)
    pen.lineTo(x + side * half(row), row);
  pen.fill();
  return pen.canvas;
}

/** Plants and seats on both sides of the path. */
function seatsFor({ accent, cloth, wood }: Decor) {
  const random = createRandom(5);
  return [
    ...[-1, 1].flatMap((side) => at(plant(random, accent), side * 3.2, -5, 0, 0.55)),
    ...at(plant(random, wood), -2.4, -5.3, 0, 0.45),
    ...at(table(wood, 0.6, 0.9, 0.5), 2.1, -4.8, 0, 0.6),
    ...at(chair(cloth, wood), 1.4, -4.8, 0.9, 0.6),
    ...at(chair(cloth, wood), 2.7, -5.2, -0.5, 0.6),
  ];
}

/** Gives a house or a yard the colours of a style, and its free ground a path, plants and seats. */
export function furnishYard(photo: Canvas, decor: Decor): () => void {
  const small = calmed(copyOf(photo, 360), 9);
  const found = bareGroundOn(small);
  const plants = plantsOn(small);
  // Lawns, beds and pools stay what they are.
  const isGreen = (ground: Uint8Array) =>
    shareOf(ground.map((share, dot) => share && plants[dot]!)) > 0.1 * shareOf(ground);
  if (!found || isGreen(found.ground))
    throw new Impossible(
      "房前或院子里要有一整片空着的平地，还不会改草地、花坛和水池。请正对房屋，把它和前面的空地都拍进来",
    );
  const { ground, front } = found;
  const sky = skyBehind(small, ground);
  const built = ground.map((share, dot) => (share || sky[dot] || plants[dot] ? 0 : 255));
  const isFar = shareOf(built) < leastBuilt || front.place[1] > farthest;
  if (isFar || !hasWalls(copyOf(photo, 360), built))
    throw new Impossible("照片里看不到房屋或院墙，或者它们太小。请站近一点，把它们拍得大一些");
  return () => {
    const fine = copyOf(photo, 1000);
    const along = (mask: Uint8Array) => {
      const shares = edged(fine, sharesOf(maskOf(mask, small.width), fine));
      // Soft edges would let walls shine into the sky.
      const clear = shares.map((share) => 255 * smooth(0.35, 0.75, share));
      return maskOf(clear, fine.width);
    };
    const free = along(ground);
    paintHouse(photo, along(built), decor);
    cover(photo, free, mix(decor.floor, white, 0.35));
    cover(photo, pathOn(photo, front), boards(photo, cameraOf(photo, front), decor.floor));
    standBefore(photo, front, seatsFor(decor));
  };
}
