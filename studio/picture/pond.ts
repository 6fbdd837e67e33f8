import { type Colour, css, mix, scale, tone, white } from "../renderer/colour";
import { range } from "../renderer/curves";
import { fall, type Pen } from "../renderer/paint";
import { createRandom } from "../renderer/random";
import { render } from "../renderer/render";
import { placed, setAt } from "../renderer/space";
import { shapeThing, type ThingName } from "../things/things";
import type { Brief } from "./brief";
import { moodOf } from "./mood";

/** So much of the height is left to whoever stands above the water. */
const BANK = 0.74;

/** What dives, and isn't seen swimming on the water. */
const isBelow = (name: ThingName) => /[🐟🐠🐡🦐🦀🐙🐢🐬🐋🦈]/u.test(name);

/** Whether the water of the place itself reaches down to the viewer. */
const isWater = ({ subject, land = [] }: Brief) =>
  subject.kind === "view" && /lotus|lake/.test(land.join()) && !land.includes("bridge");

/** How much of the height there is above the water in the foreground. */
export const bankOf = (brief: Brief) => (brief.pond && !isWater(brief) ? BANK : 1);

/** Water below a bridge or at the near bank, from `top` on. */
function paintBank(pen: Pen, brief: Brief, width: number, height: number, top: number) {
  const mood = moodOf(brief);
  const deep = height - top;
  const isBridge = brief.land?.includes("bridge");
  const tinted = (colour: Colour) => mix(scale(colour, 1 - 0.6 * mood.night), mood.haze, 0.15);
  const water = tinted(tone(0.7, 0.08, 215));
  pen.fillStyle = fall(pen, top, height, mix(water, white, 0.2), scale(water, 0.6));
  pen.fillRect(0, top, width, deep);
  // The edge of a bank or a bridge, and its shade on the water.
  const edge = tinted(isBridge ? tone(0.62, 0.05, 65) : tone(0.5, 0.09, 130));
  pen.fillStyle = fall(pen, top, top + deep * 0.16, edge, scale(edge, 0.5));
  pen.fillRect(0, top, width, deep * 0.16);
  pen.fillStyle = css(scale(water, 0.3), 0.35);
  pen.fillRect(0, top + deep * 0.16, width, deep * 0.08);
}

/** What swims in the foreground, in its water. */
export function paintPond(pen: Pen, brief: Brief, width: number, height: number) {
  const mood = moodOf(brief);
  const random = createRandom(brief.seed);
  const isOpen = isWater(brief),
    top = Math.round(height * (isOpen ? 0.56 : BANK)),
    deep = Math.round(height * (isOpen ? 0.4 : 1 - BANK));
  if (!isOpen) paintBank(pen, brief, width, height, top);
  const { pond = [] } = brief;
  const zoom = Math.min(deep * 0.27, (width * 0.85) / (3.4 * pond.length));
  const parts = pond.flatMap((name, index) => {
    const x = (index - (pond.length - 1) / 2) * 3.4;
    const shape = shapeThing(name, { ...brief.colours, tint: brief.paints?.get(name), random });
    const [yaw, low] = index % 2 ? [0.3, 1.75] : [-0.2, 1.4];
    // One looks down on what is below the water.
    return placed(shape, setAt([x, low], yaw, isBelow(name) ? 0.9 : 0));
  });
  const camera = { zoom, x: width / 2, y: deep * 0.6, distance: 16 };
  const swimming = render(width, deep, camera, mood.light, parts);
  const isDiving = pond.every(isBelow);
  // What swims on the water is in it up to its breast.
  const line = isDiving ? deep : camera.y + zoom;
  pen.save();
  pen.globalAlpha = isDiving ? 0.88 : 1;
  pen.drawImage(swimming, 0, 0, width, line, 0, top, width, line);
  pen.restore();
  pen.strokeStyle = css(white, 0.4);
  pen.lineWidth = deep * 0.012;
  for (const _ of range(16)) {
    const [x, y] = [random.next() * width, top + deep * random.between(0.3, 0.97)];
    const half = deep * random.between(0.08, 0.3);
    pen.beginPath();
    pen.ellipse(x, y, half, half * 0.1, 0, 0.2, Math.PI - 0.2);
    pen.stroke();
  }
}
