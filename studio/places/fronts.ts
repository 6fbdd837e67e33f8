/*
 * Paints a row of house fronts as the background of a scene. Given colour schemes and a list of
 * parts, front builds a setting that divides the width into equal houses, scales the pen so that
 * each is 300 wide, and runs the parts over each house in the order listed. The parts share
 * nothing but the House they are given and the pen, and later ones cover earlier ones: walls has
 * to come first, since it fills the whole height with sky, and street last. Only the leftmost
 * house carries the scene's sign and goods.
 */
import { type Colour, css, mix, scale, tone, white } from "../renderer/colour";
import { dots, range } from "../renderer/curves";
import { boxes, disc, fall, flow, oval, spot, sweep } from "../renderer/paint";
import { render } from "../renderer/render";
import { board, facet, write } from "../renderer/shapes";
import { doorway } from "./doorway";
import { potted } from "./flowerbeds";
import { lit, type Scene, type Setting } from "./scenery";
import { wareOf } from "./wares";

/** A house from across the street: 300 wide, and drawn in such units. */
interface House extends Scene {
  /**
   * The height of the whole picture in house units, not of the building.
   */
  tall: number;
  /** Of the walls, and of the sign and the awning. */
  wall: Colour;
  paint: Colour;
  /** Where its windows begin, and where it meets the street. */
  top: number;
  floor: number;
}

// biome-ignore format: a short table
const schemes = [
  [tone(0.86, 0.03, 80), tone(0.45, 0.13, 28)], [tone(0.5, 0.06, 45), tone(0.34, 0.05, 60)],
  [tone(0.82, 0.04, 150), tone(0.42, 0.08, 165)], [tone(0.78, 0.05, 230), tone(0.38, 0.08, 255)],
  [tone(0.9, 0.02, 60), tone(0.4, 0.04, 40)],
] as const;
/**
 * With a single pair to pick from, all houses of the row look alike.
 */
const old = [[tone(0.55, 0.075, 42), tone(0.34, 0.05, 60)]] as const;

/** Houses side by side, as many as there is room for. Whoever stands before them leaves the sign free. */
const front = (
  looks: readonly (readonly [Colour, Colour])[],
  ...parts: ((house: House) => void)[]
): Setting => ({
  back(scene) {
    const { pen, wide, random, isOpen } = scene;
    // Rounding up keeps a house at most 1.3 wide, and the houses fill the width exactly. A width
    // of 1.5 gives 2 houses, a size of 0.0025 and a tall of 400.
    const count = Math.ceil(wide / 1.3),
      size = wide / count / 300,
      tall = 1 / size;
    for (const place of range(count)) {
      const [wall, paint] = random.pick(looks);
      // No street has the same shop twice.
      const { sign, sells } = place === 0 ? scene : {};
      // The sign and sells must follow the spread even when undefined; otherwise the scene's own
      // would come through and every house would bear the same name.
      const house = {
        ...scene,
        sign,
        sells,
        tall,
        wall,
        paint,
        top: tall * (isOpen ? 0.42 : 0.27),
      };
      pen.save();
      pen.scale(size, size);
      // Comes after the scaling, so the shift is in house units.
      pen.translate(place * 300, 0);
      for (const part of parts) part({ ...house, floor: tall * 0.8 });
      pen.restore();
    }
  },
});

function walls(house: House) {
  const { pen, tall, mood, random, wall, top, floor } = house;
  boxes(pen, mood.sky[1])`0 0 300 ${tall}`;
  // Where isOpen holds, the roof is 0.07 of tall below the upper edge and sky shows above it;
  // otherwise it is 0.08 above that edge, out of sight.
  const roof = top - tall * 0.35,
    plaster = lit(house, wall);
  boxes(pen, sweep(pen, 0, 300, plaster, scale(plaster, 0.82)))`0 ${roof} 300 ${floor - roof}`;
  pen.fillStyle = css(scale(plaster, 0.7), 0.35);
  // Bricks of 23 by 8 on a grid of 24 by 9 leave a joint of 1, and odd rows shift by half a brick.
  // Only some are painted, so the plaster looks worn in places. The lowest row may reach past the
  // floor, where street covers it.
  for (let y = roof + 6, row = 0; y < floor; y += 9, row++)
    for (let x = row % 2 ? -12 : 0; x < 300; x += 24)
      if (random.chance(0.4)) pen.fillRect(x, y, 23, 8);
  // Roof tiles along the upper edge.
  boxes(pen, lit(house, tone(0.36, 0.03, 250)))`0 ${roof - 7} 300 10`;
  for (const tile of range(26)) oval(pen, tile * 12 + 4, roof + 3, 6, 5);
}

const warm: Colour = tone(0.9, 0.1, 75);

/** How large goods are painted before they are put into a window. */
const WARE = 128;

/** What is for sale can be seen from the street. */
function showcase({ pen, top, floor, random, paint, mood, sells }: House) {
  const high = floor - top - 22;
  boxes(pen, scale(paint, 0.7))`24 ${top - 5} 156 ${high + 10}`;
  pen.fillStyle = fall(pen, top, top + high, mix(warm, white, 0.2), tone(0.62, 0.1, 60));
  pen.fillRect(29, top, 146, high);
  const camera = { zoom: WARE * 0.9, x: WARE / 2, y: WARE * 0.97, distance: 16 };
  for (const shelf of [0.34, 0.66, 0.98]) {
    // Shelves are 0.32 of the height apart, so goods of at most 0.28 never touch the shelf above.
    const y = top + high * shelf,
      size = Math.min(high * 0.28, 34);
    // Rendered once a shelf and then drawn four times, with the picture's lower edge on the board.
    // Houses after the first pass undefined as sells.
    const ware = render(WARE, WARE, camera, mood.light, wareOf(sells, paint, random, 1));
    for (const at of range(4)) pen.drawImage(ware, 32 + at * 35, y - size, size, size);
    boxes(pen, tone(0.4, 0.06, 50))`29 ${y} 146 3`;
  }
  // Comes last so that the glow lies over the goods too; it rises from 0.2 by day to 0.55 when
  // night is 1.
  spot(pen, 102, top + high / 2, 150, high, warm, 0.2 + 0.35 * mood.night);
}

function door({ pen, top, floor, paint }: House) {
  boxes(pen, scale(paint, 0.7))`196 ${top - 5} 78 ${floor - top + 5}`;
  pen.fillStyle = fall(pen, top, floor, mix(warm, white, 0.1), tone(0.55, 0.09, 55));
  pen.fillRect(203, top + 2, 64, floor - top - 16);
  boxes(pen, paint)`203 ${floor - 40} 64 34, 233 ${top} 4 ${floor - top}`;
  boxes(pen, tone(0.8, 0.1, 85))`240 ${floor - 78} 3 26`;
}

function awning({ pen, tall, top, paint }: House) {
  const [from, foot] = [top - tall * 0.06, top + tall * 0.01];
  for (const strip of range(14)) {
    const x = 12 + strip * 20;
    pen.fillStyle = css(strip % 2 ? mix(white, paint, 0.06) : paint);
    facet(pen, dots`${x + 4} ${from}, ${x + 22} ${from}, ${x + 20} ${foot}, ${x} ${foot}`);
    // Discs as wide as a strip give the cloth its scalloped edge, and hang over the top of what
    // was painted before.
    disc(pen, x + 10, foot, 10);
  }
}

function signboard({ pen, tall, top, paint, mood, isOpen, sign = "" }: House) {
  if (sign === "") return;
  // The board ends 0.1 of tall above the windows, and the awning starts at 0.06, so the two stay
  // clear of each other.
  const from = top - tall * 0.22,
    high = tall * 0.12,
    middle = from + high / 2;
  pen.fillStyle = fall(pen, from, from + high, mix(paint, white, 0.08), scale(paint, 0.7));
  board(pen, [30, from], [240, high], 5);
  pen.strokeStyle = css(tone(0.8, 0.1, 85));
  pen.lineWidth = 1.6;
  pen.strokeRect(35, from + 5, 230, high - 10);
  if (mood.night > 0.4) spot(pen, 150, middle, 170, high * 1.3, warm, 0.35);
  // Whoever stands there hides the middle.
  const size = Math.min(high * 0.62, (isOpen ? 205 : 90) / sign.length);
  const type = { size, face: "brush", colour: css(mix(warm, white, 0.45)) } as const;
  // Taking a character to be as wide as it is high, the name stays within 205 or 90. Four
  // characters at 90 are at most 22.5 each and run from 37 to 127, inside the gilt line at 35 and
  // left of the middle at 150.
  write({ pen }, sign, isOpen ? 150 : 82, middle, { ...type, align: "center" });
}

/** Where people go who need something done. */
const isHall = ({ sign = "" }: House) =>
  /(?:[医学法]院|医|校|[书物育]馆|诊所|银行|公司|商场|宾馆|酒店)$/.test(sign);

/** Glass between pillars, under a roof of its own; a red cross tells of doctors. */
function glassFront({ pen, top, floor, paint, mood, sign = "" }: House) {
  const high = floor - top;
  const [sky, shine] = [tone(0.62, 0.06, 235), tone(0.86, 0.04, 220)];
  // By day the glass mirrors the sky; as night nears 1 both ends turn to the warm light inside.
  pen.fillStyle = fall(pen, top, floor, mix(shine, warm, mood.night), mix(sky, warm, mood.night));
  pen.fillRect(10, top, 280, high);
  const [frame, pillar] = [0.45, 0.93].map((light) =>
    boxes(pen, lit({ mood }, tone(light, 0.01, 245))),
  );
  for (const x of [126, 149, 172]) frame!`${x} ${top} 3 ${high}`;
  for (const x of [6, 96, 190, 280]) pillar!`${x} ${top} 14 ${high}`;
  boxes(pen, paint)`0 ${top - 12} 300 14`;
  if (!/医|诊/.test(sign)) return;
  // These are the middles of the two outer panes, between the pillars: 20 to 96 and 204 to 280.
  for (const x of [58, 242]) {
    boxes(pen, white)`${x - 24} ${top + 14} 48 48`;
    boxes(pen, tone(0.58, 0.21, 27))`${x - 6} ${top + 20} 12 36, ${x - 18} ${top + 32} 36 12`;
  }
}

const shopWindow = (house: House) => {
  // A hall gets glass in place of the shop window, door and awning together. A house without a
  // sign never counts as one.
  if (isHall(house)) return glassFront(house);
  for (const part of [showcase, door, awning]) part(house);
};

/** Boxes full of fruit and vegetables, row above row. */
function goods({ pen, top, floor, random }: House) {
  const high = (floor - top) / 4;
  for (const row of range(4))
    for (const box of range(6)) {
      const [x, y] = [8 + box * 48, top + 6 + row * high];
      const colour = tone(random.between(0.55, 0.75), 0.16, random.pick([25, 45, 80, 130, 140]));
      boxes(pen, tone(0.42, 0.07, 55))`${x} ${y + high * 0.35} 44 ${high * 0.6}`;
      for (const piece of range(14)) {
        // Seven pieces lie behind and seven in front, lower down. The crate is painted before
        // them, so the front ones bulge over its edge.
        const at = [x + 4 + (piece % 7) * 6, y + high * (piece < 7 ? 0.22 : 0.36)] as const;
        disc(pen, ...at, 5.5, scale(colour, random.between(0.7, 1.1)));
      }
    }
}

function street(house: House) {
  const { pen, tall, floor, mood } = house;
  const stone = lit(house, tone(0.62, 0.015, 70));
  boxes(pen, fall(pen, floor, tall, stone, scale(stone, 0.6)))`0 ${floor} 300 ${tall - floor}`;
  spot(pen, 150, floor + 8, 170, (tall - floor) * 0.7, warm, 0.15 + 0.4 * mood.night);
  pen.strokeStyle = css(scale(stone, 0.55), 0.5);
  pen.lineWidth = 0.8;
  for (const line of range(9)) {
    const aside = line - 4;
    pen.stroke(flow(dots`${150 + aside * 40} ${floor}, ${150 + aside * 78} ${tall}`));
  }
  // The pots stand at both ends and in the gap between shop window and door. As 36 is in house
  // units, it is far above the sizes at which flowerbeds simplifies, so leaves and flowers come
  // out in full detail.
  for (const x of [12, 186, 286]) potted(house, "camellias", [x, floor - 4], 36);
}

/** Where people stand before a house. */
export const fronts = {
  /** With its name over the door. */
  shopfront: front(schemes, walls, shopWindow, signboard, street),
  market: front(schemes, walls, goods, awning, signboard, street),
  doorway,
  bricks: front(old, walls, street),
} satisfies Record<string, Setting>;
