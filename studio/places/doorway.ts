/*
 * Paints the front of a house as a setting: wall, bricks and floor first, then the window, the
 * shadow of the roof, the tiles and at last the door and the flowers. Door and window are drawn
 * around x = 0 but at true picture heights, so they are only moved sideways to their place. All
 * heights follow from the two constants for the upper edge and the foot of the wall.
 */
import { css, mix, scale, tone, white } from "../renderer/colour";
import { range } from "../renderer/curves";
import { apart, boxes, disc, fall, spot, sweep } from "../renderer/paint";
import { write } from "../renderer/shapes";
import { eaves, floor, lantern } from "./buildings";
import { potted } from "./flowerbeds";
import { lit, type Scene, type Setting, wash } from "./scenery";

/** The upper edge of doors and windows, and the foot of the wall. */
const [TOP, FOOT] = [0.3, 0.82];
const HIGH = FOOT - TOP;

const red = tone(0.54, 0.2, 28),
  gold = tone(0.8, 0.13, 85),
  glow = tone(0.9, 0.1, 75);

/** Two red doors around 0, with what people hang there for luck. */
function door(scene: Scene) {
  const { pen } = scene;
  const [wood, paper, ink] = [tone(0.36, 0.1, 30), red, gold].map((one) => lit(scene, one));
  boxes(pen, scale(wood!, 0.5))`-0.155 ${TOP - 0.025} 0.31 ${HIGH + 0.025}`;
  for (const side of [-1, 1]) {
    // The leaves run from -0.14 to -0.003 and from 0.003 to 0.14, which leaves a dark slit between
    // them.
    const from = side < 0 ? -0.14 : 0.003;
    const leaf = sweep(pen, from, from + 0.137, wood!, scale(wood!, 0.7));
    boxes(pen, leaf)`${from} ${TOP} 0.137 ${HIGH}`;
    disc(pen, side * 0.022, TOP + HIGH * 0.55, 0.01, css(ink!));
    // A square turned by an eighth of a circle stands on its corner, about 0.1 across.
    apart(
      pen,
      [side * 0.072, TOP + HIGH * 0.3, 1, Math.PI / 4],
      () => boxes(pen, paper!)`-0.036 -0.036 0.072 0.072`,
    );
    boxes(pen, paper!)`${side * 0.195 - 0.028} ${TOP + 0.01} 0.056 0.36`;
    const line = side < 0 ? "平安如意" : "福满人间";
    // In thousandths the strip is 360 long, and the four letters sit at 48, 136, 224 and 312 from
    // its top.
    apart(pen, [side * 0.195, TOP + 0.01, 0.001], () => {
      const type = { size: 48, face: "brush", colour: css(ink!), align: "center" } as const;
      for (const [index, letter] of [...line].entries())
        write({ pen }, letter, 0, 48 + index * 88, type);
    });
    lantern(scene, side * 0.195, 0.2, 0.042);
  }
}

/** Wooden bars before a room in which someone is at home. */
function lattice(scene: Scene) {
  const { pen, mood } = scene;
  const wood = lit(scene, tone(0.36, 0.08, 40));
  boxes(pen, wood)`-0.125 ${TOP} 0.25 0.27`;
  // By day the strength is 0 and nothing glows; by night the light spills over the wall, and the
  // bright room is painted on top.
  spot(pen, 0, TOP + 0.13, 0.3, 0.3, glow, 0.5 * mood.night);
  const room = fall(pen, TOP, TOP + 0.27, mix(glow, white, 0.3), glow);
  boxes(pen, room)`-0.11 ${TOP + 0.015} 0.22 0.24`;
  for (const bar of range(6)) boxes(pen, wood)`${bar * 0.044 - 0.113} ${TOP} 0.006 0.26`;
  for (const bar of range(4)) boxes(pen, wood)`-0.12 ${TOP + 0.06 * bar + 0.03} 0.24 0.006`;
}

/** Before the door of a house, below its eaves. */
export const doorway: Setting = {
  back(scene) {
    const { pen, wide, mood } = scene;
    const plaster = lit(scene, tone(0.9, 0.035, 80)),
      brick = lit(scene, tone(0.62, 0.02, 240)),
      isSnowy = mood.falls === "snow",
      stone = isSnowy ? tone(0.96, 0.01, 240) : tone(0.7, 0.02, 75);
    wash(scene, [0, FOOT], scale(plaster, 0.7), plaster, scale(plaster, 0.9));
    boxes(pen, brick)`0 0.68 ${wide} 0.14`;
    pen.fillStyle = css(scale(brick, 0.6), 0.5);
    // Five rows of 0.028 fill the band of 0.14 exactly. Odd rows start half a brick later.
    for (const row of range(5)) {
      pen.fillRect(0, 0.68 + row * 0.028, wide, 0.002);
      for (let x = (row % 2) * 0.04; x < wide; x += 0.08)
        pen.fillRect(x, 0.68 + row * 0.028, 0.002, 0.028);
    }
    floor(scene, FOOT, lit(scene, scale(stone, 0.75)), lit(scene, stone), scale(stone, 0.3));
    // Whoever stands there leaves the door free.
    const way = mood.sun[0] < 0.5 ? 1 : -1;
    // With the sun on the left the window is at 0.2 of the width and the door at 0.72; otherwise
    // they are at 0.8 and 0.28.
    apart(pen, [wide * (0.5 - way * 0.3), 0], () => lattice(scene));
    // The shadow fades to the wall's own colour at alpha 0. It begins at 0.06, above the foot of
    // the tiles at 0.085, which are painted next and hide its upper edge.
    const shade = fall(pen, 0.06, 0.2, css(scale(plaster, 0.2), 0.7), css(plaster, 0));
    boxes(pen, shade)`0 0.06 ${wide} 0.14`;
    eaves(scene, 0.085, tone(0.4, 0.025, 245));
    apart(pen, [wide * (0.5 + way * 0.22), 0], () => door(scene));
    // Pots of roses stand at both edges, except in snow.
    for (const side of isSnowy ? [] : [0.03, 0.97])
      potted(scene, "roses", [wide * side, 0.86], 0.22);
  },
};
