import { createCanvas } from "@napi-rs/canvas";
import { openTestEyes } from "../photos/testing/openTestEyes";
import { ceilingOf } from "./ceiling";
import { floorAt, roomWith } from "./room";

/** The foot of walls on a photo that is 360 wide and 270 high, through such points. */
const edgesThrough = (...points: readonly (readonly [number, number])[]) =>
  Array.from({ length: 360 }, (_, x) => {
    const next = Math.max(
      1,
      points.findIndex(([at]) => at >= x),
    );
    const [[fromX, fromY], [toX, toY]] = [points[next - 1]!, points[next]!];
    return Math.round(fromY + ((toY - fromY) * (x - fromX)) / (toX - fromX));
  });

test.each([
  ["the wall straight ahead", edgesThrough([0, 227], [64, 184], [296, 184], [360, 227]), 0],
  ["the longer wall of a corner", edgesThrough([0, 205], [168, 171], [360, 223]), -50],
])("furniture stands along %s", (_, edges, turn) => {
  const room = roomWith(edges, 270);
  const [side = 0, back = 0] = room?.way ?? [];
  expect(Math.abs((Math.atan2(back, side) * 180) / Math.PI - turn)).toBeLessThan(12);
  // The camera looked slightly down.
  expect(Math.abs((room?.horizon ?? 0) - 105)).toBeLessThan(10);
});

test.each([
  ["a pillar stands before the wall", edgesThrough([0, 170], [150, 215], [360, 172])],
  ["the floor has no end", edgesThrough([0, 135], [360, 135])],
  ["its feet would be below the photo", edgesThrough([0, 250], [360, 250])],
  [
    "something hides the floor",
    edgesThrough([0, 180], [90, 180], [91, 250], [200, 250], [201, 180], [360, 180]),
  ],
])("no furniture comes where %s", (_, edges) => {
  expect(roomWith(edges, 270)).toBeUndefined();
});

test("a ceiling runs above all walls as the floor does below them, and is known from pictures and openings", async () => {
  await openTestEyes();
  const room = roomWith(edgesThrough([0, 205], [168, 171], [360, 223]), 270)!;
  const paint = (wide: number) => {
    const photo = createCanvas(360, 270);
    const pen = photo.getContext("2d");
    pen.fillStyle = "#b9b2aa";
    pen.fillRect(0, 0, 360, 270);
    pen.fillStyle = "#2a4";
    pen.fillRect(100, 60, 60, 40);
    pen.fillStyle = "#eee";
    for (const x of Array(wide).keys())
      pen.fillRect(x, 0, 1, room.horizon - 1.1 * (floorAt(room, x) - room.horizon));
    return photo;
  };
  const [at, none, opening] = [360, 0, 180].map((wide) => ceilingOf(paint(wide), room));
  const wanted = room.horizon - 1.1 * (floorAt(room, 168) - room.horizon);
  expect(Math.abs(at!(168) - wanted)).toBeLessThan(4);
  expect([none!(168), opening!(168)]).toEqual([0, 0]);
});
