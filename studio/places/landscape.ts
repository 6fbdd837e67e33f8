import { type Colour, tone } from "../renderer/colour";
import { range, vecs } from "../renderer/curves";
import { apart, type Dot, line } from "../renderer/paint";
import { clouds, mist, rays, sky, sun } from "./air";
import { paintBalcony } from "./balcony";
import { branch, drift } from "./branch";
import { lantern, skyline } from "./buildings";
import { cover, covers } from "./covers";
import { flowerbeds } from "./flowerbeds";
import { build, type HouseName, houses } from "./houses";
import { HORIZON, isAnywhere, isGrown, type Land, type LandName, namesOf, survey } from "./land";
import { lit, paintPart, type Scene, type Setting, shadesOf } from "./scenery";
import { lights } from "./skies";
import { heights, relief } from "./terrain";
import { type TreeName, trees } from "./trees";
import {
  isSailing,
  paintBridge,
  paintFalls,
  paintPath,
  paintRoad,
  paintShips,
  paintWater,
} from "./waterside";
import { frameWithTrees, paintForest, paintTree, paintWoods } from "./woodland";

function paintSky({ scene, has, those }: Land) {
  sky(scene, HORIZON + 0.08);
  const isHigh = scene.mood.sun[1] < 0.3,
    isClear = has("stars", "aurora");
  if (!isClear) clouds(scene);
  if (!has("aurora", "fireworks") && scene.mood.falls !== "rain")
    sun(scene, isHigh ? 0.045 : 0.055);
  for (const name of those(namesOf(lights)))
    if (name !== "rainbow" && !(scene.isMoving && isRising(name)))
      paintPart(scene, name, () => lights[name](scene, HORIZON));
}

const isRising = (name: LandName) => name === "balloons" || name === "fireworks";

function paintAfloat(land: Land, isOpen: boolean, time: number) {
  const { scene, has } = land;
  paintShips(land, isOpen, time);
  if (has("fireworks")) lights.fireworks(scene, HORIZON, time);
  if (!has("balloons")) return;
  scene.pen.translate(0, -0.016 * time);
  lights.balloons(scene);
}

/** Mountains, the first that is named the highest, and the towers of a city. */
function paintFar({ scene, has, those }: Land) {
  for (const [index, name] of those(heights).entries())
    paintPart(scene, name, () =>
      relief(scene, name, {
        y: HORIZON + 0.012,
        rise: (name === "hills" ? 0.2 : 0.46) * 0.6 ** index,
        far: Math.max(0.1, (has("fog") ? 0.55 : 0.32) - index * 0.12),
      }),
    );
  if (has("city"))
    paintPart(scene, "city", () => {
      skyline(scene, HORIZON + 0.02, 0.4, 0.55, tone(0.48, 0.05, 250));
      skyline(scene, HORIZON + 0.025, 0.27, 0.2, tone(0.4, 0.05, 250));
    });
  // Rain falls on this side of the mountains.
  if (has("rainbow")) paintPart(scene, "rainbow", () => lights.rainbow(scene, HORIZON));
  if (has("fog")) mist(scene, HORIZON - 0.05, 0.7, 0.07);
}

/** An old town has a bridge and houses of its own. */
const inTown: readonly HouseName[] = ["bridge", "courtyard"];

/** What people built, the first away from the middle and the others across from it. */
function raise({ scene, place, isSnowy }: Land, names: readonly HouseName[], ground: number) {
  for (const [index, name] of names.entries()) {
    const x = index === 0 ? place : 1 - place + (index - 1) * 0.2;
    paintKinds(scene, name === "oldTown" ? [name, ...inTown] : [name], () =>
      build(scene, name, x * scene.wide, ground, isSnowy),
    );
  }
}

/** Trees of several kinds stand among each other. */
const paintKinds = (scene: Scene, kinds: readonly LandName[], draw: () => void) =>
  kinds.reduce((paint, name) => () => paintPart(scene, name, paint), draw)();

/** Under the open sky, from far to near. */
function paintOpen(
  land: Land,
  kinds: readonly TreeName[],
  built: readonly HouseName[],
  isOpen: boolean,
) {
  const { scene, has, ground, isSea, isWet, bank, shore, place } = land;
  paintSky(land);
  paintFar(land);
  if (!isSea) cover(scene, isWet && isGrown(ground) ? "meadow" : ground, HORIZON);
  if (has("falls")) paintPart(scene, "falls", () => paintFalls(land));
  if (!isSea && ground !== "clouds")
    paintKinds(scene, kinds, () => paintWoods(land, kinds, built.length > 0));
  // By the sea people build on the near shore.
  const isBeyond = (name: HouseName) => !isSea || name === "lighthouse";
  raise(land, built.filter(isBeyond), bank);
  if (has("tree"))
    paintPart(scene, "tree", () => paintTree(land, built.length > 0 ? 1 - place : place));
  if (isWet) paintWater(land, isOpen);
  raise(
    land,
    built.filter((name) => !isBeyond(name)),
    shore + 0.03,
  );
  paintKinds(scene, kinds, () => frameWithTrees(land, kinds));
}

/** Where there is more to see than trees. */
const clearings: readonly LandName[] = [
  ...(["clouds", "stars", "aurora", "city", "falls", "lake", "river", "sea", "lotus"] as const),
  ...heights.filter((name) => name !== "hills"),
  ...covers.filter(isGrown),
];

/** The nearest flowers of a bed, so large that one sees each of them; a house would be hidden by the middle one. */
function paintFlowers({ scene, ground, has }: Land) {
  if (!(ground in flowerbeds)) return;
  const { plant, colours } = flowerbeds[ground as keyof typeof flowerbeds];
  const { pen, wide, random } = scene;
  const middle = has(...namesOf(houses), "path", "lake", "river") ? [] : vecs`${wide / 2} 1.1 0.6`;
  for (const [x, y, size] of [...middle, ...vecs`0.02 1.08 0.3, ${wide - 0.03} 1.1 0.36`])
    apart(pen, [x, y], () =>
      plant(scene, size, lit(scene, random.pick(shadesOf(scene, ground) ?? colours))),
    );
}

/** Lanterns on a line across the street. */
function hangLamps(scene: Scene) {
  const { pen, wide } = scene;
  const sag = (x: number) => 0.07 + 0.3 * (x - x * x);
  const way = range(21).map((at): Dot => [(at / 20) * wide, sag(at / 20)]);
  line(pen, way, 0.004, tone(0.3, 0.03, 50));
  for (const x of [0.1, 0.3, 0.5, 0.7, 0.9]) lantern(scene, x * wide, sag(x) + 0.12, 0.03);
}

function paintLand(land: Land, isOpen: boolean) {
  const { scene, has, those, isSnowy } = land;
  const kinds = those(namesOf(trees)),
    isOnBridge = has("bridge") && !isOpen,
    isTown = has("oldTown"),
    built = those(namesOf(houses))
      .filter((name) => !(isTown && inTown.includes(name)) && !(isOnBridge && name === "bridge"))
      // Its houses reach from side to side, behind the rest.
      .sort((one, other) => Number(other === "oldTown") - Number(one === "oldTown"));
  const isWild = kinds.length > 0 && built.length === 0 && !has(...clearings);
  if (isWild) paintKinds(scene, kinds, () => paintForest(land, kinds));
  else paintOpen(land, kinds, built, isOpen);
  if (isOnBridge) paintPart(scene, "bridge", () => paintBridge(land));
  if (has("balcony")) paintBalcony(land);
  if (has("path")) paintPath(land);
  if (has("road")) paintRoad(land, isOpen);
  if (isOpen) paintFlowers(land);
  if (has("lamps") && isOpen) hangLamps(scene);
  if (has("fog")) for (const y of [HORIZON + 0.04, 0.78]) mist(scene, y, 0.4, 0.05);
  if (kinds.length > 0 && scene.mood.night < 0.3 && !isSnowy) rays(scene, isWild ? 0.16 : 0.05);
}

/** What hangs into a picture and flies through it. */
interface Near {
  leaves: readonly Colour[];
  branches: number;
}

const nearest: Partial<Record<LandName, Near>> = {
  cherry: { leaves: trees.cherry.leaves, branches: 1 },
  plum: { leaves: [tone(0.58, 0.2, 20), tone(0.66, 0.18, 12), tone(0.8, 0.1, 5)], branches: 2 },
  autumn: { leaves: trees.autumn.leaves, branches: 0 },
  clouds: { leaves: [tone(0.85, 0.1, 5)], branches: 0 },
};

/** Where trees may stand behind the viewer too. */
const grown =
  /^(?:leafy|green|hills|meadow|village|courtyard|park|pavilion|cabin|lake|river|orchard|oldTown)$/;

const isBare = (name: LandName) => isAnywhere(name) || name.startsWith("snow");

function paintNearest(scene: Scene, { leaves, branches }: Near) {
  const bark = tone(0.27, 0.035, 40);
  if (branches > 0) branch(scene, [scene.wide + 0.02, 0.02], 2.7, 0.5, leaves, bark);
  if (branches > 1) branch(scene, [-0.02, 0.6], -0.85, 0.7, leaves, bark);
  drift(scene, leaves[0]!);
}

/** Leaves above, where a high picture would have nothing but sky, and a view nothing near. */
function paintLeaves(scene: Scene) {
  const leaves = trees.leafy.leaves.map((leaf) => lit(scene, leaf));
  branch(scene, [scene.wide + 0.02, -0.03], 2.75, 0.42, leaves, tone(0.27, 0.035, 40));
  branch(scene, [-0.02, -0.04], 0.5, 0.3, leaves, tone(0.27, 0.035, 40));
}

/** A landscape of the parts that are named, from the sky to the viewer's feet; `isOpen` where nobody is before it. */
export function landscape(named: readonly LandName[], isOpen: boolean): Setting {
  const near = named.map((name) => nearest[name]).find((one) => one);
  const isShaded = named.some((name) => grown.test(name)) && !named.some(isBare);
  return {
    back: (scene) => paintLand(survey(scene, named, isOpen), isOpen),
    ...(named.some((name) => isRising(name) || isSailing(name)) && {
      afloat: (scene: Scene, time: number) =>
        paintAfloat(survey(scene, named, isOpen), isOpen, time),
    }),
    ...(near && { front: (scene: Scene) => paintNearest(scene, near) }),
    ...(isShaded &&
      !near && {
        front: (scene: Scene) => {
          if (isOpen || scene.wide < 0.8) paintLeaves(scene);
        },
      }),
  };
}
