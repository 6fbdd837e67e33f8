/*
 * Builds landmarks from flat shapes laid one over another, so within a painter whatever comes
 * later hides what came before. Apart from the long wall, each is drawn around its own foot at 0
 * 0, with negative y going up and a height of roughly one unit, and the table at the end pairs it
 * with a size. The long wall instead takes its points from the whole picture, in parts of its
 * width and height. Colours go through lit to suit the scene's mood, and some lights appear only
 * once mood.night is above 0.3.
 */
import { type Colour, css, mix, scale, tone, white } from "../renderer/colour";
import { range, vecs } from "../renderer/curves";
import { boxes, curved, disc, oval, ramp, spot, straight } from "../renderer/paint";
import { along } from "../renderer/space";
import { cabin, glowing, put, rounded, warm } from "./dwellings";
import { lit, type Scene } from "./scenery";

/** A white tower whose light turns over the sea, on its rock. */
function lighthouse(scene: Scene) {
  const { pen, mood } = scene;
  const [wall, red, rock] = [tone(0.95, 0.01, 80), tone(0.58, 0.19, 27), tone(0.45, 0.03, 60)].map(
    (colour) => lit(scene, colour),
  ) as [Colour, Colour, Colour];
  // Each row is the middle, half the width and the height of a rock; scaling the pen lets one
  // outline serve all five.
  const rocks = vecs`-0.42 0.2 0.07, 0.44 0.22 0.06, -0.2 0.26 0.11, 0.22 0.26 0.1, 0 0.3 0.13`;
  for (const [x, wide, tall] of rocks)
    put(scene, x, 0.004, 1, () => {
      pen.scale(wide, tall);
      straight(pen, rounded(scene, 1, rock, 0.4))`-1 0, -0.7 -0.7, -0.1 -1, 0.55 -0.8, 1 0`;
    });
  // Half the tower's width, from 0.11 at the foot to 0.065 at the top. Each ring ends at the
  // height and width where the next begins, so the stripes leave no steps: ring 0 runs from -0.08
  // to -0.21, ring 5 up to -0.86, just under the gallery.
  const half = (high: number) => 0.11 - 0.045 * high;
  for (const ring of range(6)) {
    const [low, high] = [half(ring / 6), half((ring + 1) / 6)],
      [foot, top] = [-0.08 - ring * 0.13, -0.21 - ring * 0.13];
    const paint = rounded(scene, 0.11, ring % 2 ? red : wall);
    straight(pen, paint)`${-low} ${foot}, ${-high} ${top}, ${high} ${top}, ${low} ${foot}`;
  }
  // The beams come before the lamp room, which then covers the point where they meet.
  if (mood.night > 0.3)
    for (const side of [-2.2, 2.2]) {
      const beam = ramp(pen, [0, 0], [side, 0], [0, css(warm, 0.55)], [1, css(warm, 0)]);
      straight(pen, beam)`0 -0.95, ${side} -1.2, ${side} -0.72`;
    }
  boxes(pen, scale(red, 0.5))`-0.085 -0.87 0.17 0.02`;
  glowing(scene, -0.045, -0.95, 0.09, 0.08);
  straight(pen, red)`-0.065 -0.95, 0 -1.03, 0.065 -0.95`;
}

/** A bench between two lamps, before a hedge in flower. */
function park(scene: Scene) {
  const { pen, random } = scene;
  const [wood, iron, hedge] = [tone(0.6, 0.09, 55), tone(0.3, 0.02, 200), tone(0.5, 0.12, 140)].map(
    (colour) => lit(scene, colour),
  ) as [Colour, Colour, Colour];
  for (const leaf of range(260)) {
    const at = [random.between(-1.15, 1.15), -random.between(0, 0.34)] as const;
    // Every thirteenth leaf is a flower, 20 of the 260; for the others this is false and the
    // hedge's green is used below.
    const bloom = leaf % 13 === 0 && lit(scene, tone(0.8, 0.13, random.pick([0, 20, 85])));
    pen.fillStyle = css(bloom || scale(hedge, random.between(0.6, 1.25)));
    oval(pen, ...at, bloom ? 0.025 : 0.05, 0.024);
  }
  boxes(pen, iron)`-0.4 -0.22 0.03 0.24, 0.37 -0.22 0.03 0.24`;
  boxes(pen, wood)`-0.46 -0.24 0.92 0.045, -0.46 -0.36 0.92 0.04, -0.46 -0.43 0.92 0.04`;
  // A dark strip right under the seat, whose lower edge is at -0.24 + 0.045 = -0.195.
  boxes(pen, scale(wood, 0.6))`-0.46 -0.195 0.92 0.012`;
  for (const side of [-0.85, 0.85]) put(scene, side, 0, 1, () => lamppost(scene));
}

/** It shines at night. */
export function lamppost(scene: Scene) {
  const { pen, mood } = scene;
  boxes(pen, lit(scene, tone(0.3, 0.02, 200)))`-0.014 -0.98 0.028 1, -0.045 -0.06 0.09 0.08`;
  if (mood.night > 0.3) spot(pen, 0, -1.03, 0.5, 0.5, warm, 0.7);
  disc(pen, 0, -1.03, 0.065, mix(warm, white, 0.75));
}

function windmill(scene: Scene) {
  const { pen } = scene;
  const wall = lit(scene, tone(0.9, 0.03, 75)),
    wood = css(lit(scene, tone(0.4, 0.06, 45)));
  straight(pen, rounded(scene, 0.17, wall))`-0.17 0, -0.1 -0.62, 0.1 -0.62, 0.17 0`;
  straight(pen, lit(scene, tone(0.5, 0.13, 35)))`-0.13 -0.62, 0 -0.78, 0.13 -0.62`;
  boxes(pen, wood)`-0.035 -0.15 0.07 0.15`;
  glowing(scene, -0.025, -0.38, 0.05, 0.07);
  for (const wing of range(4))
    put(scene, 0, -0.64, 1, () => {
      // Four wings a quarter turn apart, tilted by 0.5 radians so that they don't stand as an
      // upright cross.
      pen.rotate(0.5 + (wing * Math.PI) / 2);
      boxes(pen, css(mix(wall, white, 0.4), 0.9))`0.01 0.1 0.09 0.38`;
      boxes(pen, wood)`-0.01 0 0.02 0.5`;
      // The bars set no colour themselves; they use the fill left on the pen by the spar.
      for (const bar of range(6)) pen.fillRect(0, 0.1 + bar * 0.075, 0.1, 0.008);
    });
}

/** Where the long wall turns as it climbs over the hills, and how high it is there. */
const climb = vecs`1.06 1.08 0.2, 0.62 0.87 0.13, 0.2 0.77 0.085, 0.3 0.66 0.06, 0.66 0.6 0.045, 0.74 0.52 0.034, 0.5 0.45 0.026, 0.44 0.36 0.02, 0.6 0.3 0.015`;

function longWall(scene: Scene) {
  const { pen, wide, mood } = scene;
  const stone = lit(scene, tone(0.74, 0.045, 75)),
    count = 150;
  // Haze grows as the wall gets smaller: none from a height of 0.12 up, 0.225 at 0.06, and about
  // 0.39 at the far end, where the height is 0.015.
  const veiled = (colour: Colour, tall: number) =>
    mix(colour, mood.haze, 0.45 * (1 - Math.min(1, tall / 0.12)));
  // The points of climb run from near to far, so they are walked backwards to let nearer pieces
  // cover farther ones. The 150 pieces need 151 points, which is why step + 1 is always there.
  const way = range(count + 1).map((step) => along(climb, 1 - step / count));
  for (const step of range(count)) {
    const [at, y, tall] = way[step]!,
      [to, next, high] = way[step + 1]!;
    const [left, right] = [at * wide, to * wide];
    const side = css(veiled(scale(stone, 0.62), tall)),
      walk = css(veiled(mix(stone, mood.glow, 0.25), tall));
    const [top, end] = [y - tall, next - high];
    straight(pen, side)`${left} ${y}, ${left} ${top}, ${right} ${end}, ${right} ${next}`;
    const [near, far] = [y - tall * 1.34, next - high * 1.34];
    straight(pen, walk)`${left} ${top}, ${left} ${near}, ${right} ${far}, ${right} ${end}`;
    pen.fillStyle = side;
    // The wall doubles back, so left may exceed right; the small extra keeps a tooth visible where
    // both nearly coincide.
    const long = Math.abs(right - left) + 0.001;
    if (step % 2) pen.fillRect(Math.min(left, right), y - tall * 1.2, long, tall * 0.24);
  }
  // The two ends get no tower. The rest are painted after the whole wall, again from far to near.
  for (const [x, y, tall] of climb.slice(1, -1).toReversed())
    put(scene, x * wide, y, tall, () => {
      boxes(pen, rounded(scene, 1, veiled(stone, tall), 0.55))`-0.8 -2.1 1.6 2.15`;
      for (const tooth of range(4)) pen.fillRect(tooth * 0.5 - 0.88, -2.35, 0.28, 0.3);
      pen.fillStyle = css(veiled(scale(stone, 0.22), tall));
      for (const gate of [-0.5, -0.12, 0.26]) pen.fillRect(gate, -1.6, 0.24, 0.42);
    });
}

/** A round tower under its pointed roof; 1 is half its width. */
function turret(scene: Scene, tall: number) {
  // The window starts 0.7 below the top and is 0.8 high, so tall must be above 1.5 to hold it; the
  // roof adds another 3.2.
  const { pen, mood } = scene;
  const stone = mix(lit(scene, tone(0.82, 0.025, 75)), mood.haze, 0.1);
  boxes(pen, rounded(scene, 1, stone))`-1 ${-tall} 2 ${tall}`;
  pen.fillStyle = css(scale(stone, 0.25));
  if (mood.night > 0.3) glowing(scene, -0.22, 0.7 - tall, 0.44, 0.8);
  else pen.fillRect(-0.22, 0.7 - tall, 0.44, 0.8);
  const tiles = rounded(scene, 1.2, lit(scene, spires));
  straight(pen, tiles)`-1.25 ${-tall}, 0 ${-tall - 3.2}, 1.25 ${-tall}`;
}

const spires = tone(0.42, 0.1, 262);

function castle(scene: Scene) {
  const towers = vecs`-0.36 0.075 0.53, 0.36 0.075 0.47, -0.1 0.07 0.73, 0.16 0.06 0.61, -0.22 0.15 0.34, 0.2 0.17 0.3, 0 0.13 0.39, -0.47 0.06 0.3, 0.47 0.06 0.32`;
  // Turrets measure in half widths, so the height is divided by half here and scaled back by put:
  // 0.73 / 0.07 is about 10.4 units. Broad, low towers follow the tall ones in the list to stand
  // in front of them.
  for (const [x, half, tall] of towers) put(scene, x, 0, half, () => turret(scene, tall / half));
  const gate = css(lit(scene, tone(0.3, 0.05, 45)));
  curved(scene.pen, gate)`-0.06 0, -0.05 -0.12, 0 -0.16, 0.05 -0.12, 0.06 0`;
}

function church(scene: Scene) {
  const { pen } = scene;
  put(scene, 0.2, 0, 0.62, () => cabin(scene, spires, tone(0.95, 0.01, 80)));
  put(scene, -0.14, 0, 0.1, () => turret(scene, 6.6));
  // The turret's tip is at (6.6 + 3.2) * 0.1 = 0.98, so the cross, starting at 0.97, overlaps it
  // slightly.
  boxes(pen, lit(scene, tone(0.8, 0.12, 85)))`-0.146 -1.07 0.012 0.1, -0.17 -1.04 0.06 0.012`;
}

/** Of iron beams, wide below and thin above. */
function ironTower({ pen, mood }: Scene) {
  const iron = mix(lit({ mood }, tone(0.5, 0.05, 55)), warm, 0.6 * mood.night);
  // The power makes the legs sweep inwards quickly near the ground: 0.21 at the foot, about 0.05
  // halfway up, 0.02 at the top.
  const half = (high: number) => 0.02 + 0.19 * (1 - high) ** 2.6;
  pen.strokeStyle = css(iron);
  pen.lineWidth = 0.012;
  pen.beginPath();
  for (const side of [-1, 1])
    for (const step of range(25)) {
      const [low, high] = [step / 25, (step + 1) / 25];
      pen.moveTo(side * half(low), -low);
      pen.lineTo(side * half(high), -high);
      // Up to step 5 the struts stay on their own side, leaving two legs with a gap between them.
      // From step 6, at 6 / 25 = 0.24, they cross to the other side, just where the lowest
      // platform lies.
      pen.lineTo(side * half(low) * (step > 5 ? -1 : 0.45), -low);
      pen.lineTo(side * half(high) * (step > 5 ? -1 : 0.45), -high);
    }
  pen.stroke();
  pen.fillStyle = css(iron);
  for (const high of [0.24, 0.45, 0.9])
    pen.fillRect(-half(high) * 1.25, -high, half(high) * 2.5, 0.022);
  pen.fillRect(-0.006, -1.08, 0.012, 0.1);
}

/** What one sees from afar. */
export const landmarks = {
  longWall: { size: 1, spread: longWall },
  castle: { size: 0.44, draw: castle },
  church: { size: 0.36, draw: church },
  ironTower: { size: 0.48, draw: ironTower },
  park: { size: 0.3, draw: park },
  lamppost: { size: 0.62, draw: lamppost },
  lighthouse: { size: 0.42, draw: lighthouse },
  windmill: { size: 0.36, draw: windmill },
};
