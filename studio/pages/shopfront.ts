/*
 * Paints a shop front in layers from back to front, on a page 300 units wide and `tall` units
 * high. The text sets the mood, and the seed picks the colours and scatters bricks, goods and
 * plants. One Shop record goes through all the steps, and its random numbers are a single stream,
 * so a draw added to one step changes what later steps get. The order of the steps matters too, as
 * later ones cover the edges of earlier ones.
 */
import { readBrief } from "../picture/brief";
import { lens } from "../picture/finish";
import { type Mood, moodOf } from "../picture/mood";
import { board, facet } from "../picture/shapes";
import { type Colour, css, mix, scale, tone, white } from "../renderer/colour";
import { boxes, disc, fall, flow, oval, spot, sweep } from "../renderer/paint";
import { createRandom, type Random } from "../renderer/random";
import { dots, range } from "../renderer/sculpt";
import { collage, type Layout, type Page, shadow, write } from "./collage";

interface Shop {
  mood: Mood;
  random: Random;
  /** Of the walls, and of the sign and the awning. */
  wall: Colour;
  paint: Colour;
  /** Where the house meets the street. */
  floor: number;
}

/**
 * Wall first, then paint, as drawShopfront takes them apart by position. Paint is the darker of
 * each pair, because the sign sets pale letters on it and the awning alternates it with near
 * white.
 */
const schemes = [
  [tone(0.86, 0.03, 80), tone(0.45, 0.13, 28)],
  [tone(0.5, 0.06, 45), tone(0.34, 0.05, 60)],
  [tone(0.82, 0.04, 150), tone(0.42, 0.08, 165)],
  [tone(0.78, 0.05, 230), tone(0.38, 0.08, 255)],
  [tone(0.9, 0.02, 60), tone(0.4, 0.04, 40)],
] as const;

/** A small shop from across the street, with its name over the door. */
export const drawShopfront: Layout = ({ text, seed, width, height, title = "小店" }) => {
  const mood = moodOf(readBrief(text, seed));
  const random = createRandom(seed);
  const [wall, paint] = random.pick(schemes);
  return collage((page) => {
    const shop = { mood, random, wall, paint, floor: page.tall * 0.8 };
    house(page, shop);
    showcase(page, shop);
    door(page, shop);
    awning(page, shop);
    signboard(page, shop, title);
    street(page, shop);
    const { pen, tall } = page;
    // Multiplying can only darken, so the lens shades what is painted without hiding it. The mode
    // is set back afterwards, or later drawing on this pen would be multiplied as well.
    pen.globalCompositeOperation = "multiply";
    pen.drawImage(lens(width, height), 0, 0, 300, tall);
    pen.globalCompositeOperation = "source-over";
  })(width, height);
};

/**
 * Dims a colour for the hour: night 0 keeps its full strength, night 1 leaves 0.45 of it, with
 * more sky mixed in. Window, door, awning and sign don't pass through here, so they stay bright
 * after dark.
 */
const lit = ({ mood }: Shop, colour: Colour) =>
  mix(scale(colour, 1 - 0.55 * mood.night), mood.sky[1], 0.12 + 0.1 * mood.night);

function house({ pen, tall }: Page, shop: Shop) {
  const { mood, random, wall, floor } = shop;
  boxes(pen, fall(pen, 0, tall * 0.3, ...mood.sky.map((colour) => css(colour))))`0 0 300 ${tall}`;
  const top = tall * 0.07;
  pen.fillStyle = sweep(pen, 0, 300, css(lit(shop, wall)), css(scale(lit(shop, wall), 0.82)));
  pen.fillRect(0, top, 300, floor - top);
  pen.fillStyle = css(scale(lit(shop, wall), 0.7), 0.35);
  // Steps of 24 and 9 around bricks of 23 by 8 leave joints of one unit, and odd rows begin half a
  // brick further left. The number of draws depends on the height of the page, so one seed fills
  // the shelves differently at another height. A last row that reaches below the floor is covered
  // by the street.
  for (let y = top + 6, row = 0; y < floor; y += 9, row++)
    for (let x = row % 2 ? -12 : 0; x < 300; x += 24)
      if (random.chance(0.4)) pen.fillRect(x, y, 23, 8);
  // Roof tiles along the upper edge.
  boxes(pen, css(scale(lit(shop, tone(0.4, 0.03, 250)), 0.9)))`0 ${top - 7} 300 10`;
  for (const tile of range(26)) oval(pen, tile * 12 + 4, top + 3, 6, 5);
}

const warm: Colour = tone(0.9, 0.1, 75);

/** What is for sale can be seen from the street. */
function showcase({ pen, tall }: Page, { floor, random, paint, mood }: Shop) {
  // On a page 400 high the pane goes from 168 down 130 units, which leaves 22 of wall above the
  // street at 320.
  const top = tall * 0.42,
    high = floor - top - 22;
  boxes(pen, css(scale(paint, 0.7)))`24 ${top - 5} 156 ${high + 10}`;
  pen.fillStyle = fall(pen, top, top + high, css(mix(warm, white, 0.2)), css(tone(0.62, 0.1, 60)));
  pen.fillRect(29, top, 146, high);
  for (const shelf of [0.34, 0.66, 0.98]) {
    const y = top + high * shelf;
    // Goods are at most 11 wide and steps at least 11, so neighbours don't overlap, and what
    // starts before 164 ends within the pane at 175. Their height stays below the distance between
    // shelves.
    for (let x = 36; x < 164; x += random.between(11, 19)) {
      const tallness = high * random.between(0.1, 0.22);
      pen.fillStyle = css(tone(random.between(0.4, 0.85), 0.13, random.between(0, 360)));
      board(pen, [x, y - tallness], [random.between(7, 11), tallness], 3);
    }
    boxes(pen, css(tone(0.4, 0.06, 50)))`29 ${y} 146 3`;
  }
  pen.fillStyle = "rgba(255,255,255,0.16)";
  facet(
    pen,
    dots`60 ${top}, 95 ${top}, 50 ${top + high}, 29 ${top + high}, 29 ${top + high * 0.7}`,
  );
  // Comes last, so that the glow lies over goods and glass; it grows from 0.2 by day to 0.55 at
  // night.
  spot(pen, 102, top + high / 2, 150, high, warm, 0.2 + 0.35 * mood.night);
}

function door({ pen, tall }: Page, { floor, paint }: Shop) {
  const top = tall * 0.42;
  boxes(pen, css(scale(paint, 0.7)))`196 ${top - 5} 78 ${floor - top + 5}`;
  pen.fillStyle = fall(pen, top, floor, css(mix(warm, white, 0.1)), css(tone(0.55, 0.09, 55)));
  pen.fillRect(203, top + 2, 64, floor - top - 16);
  // Two panels in one box across both wings, and the post between them: 233 to 237 is the middle
  // of the pane from 203 to 267.
  boxes(pen, css(paint))`203 ${floor - 40} 64 34, 233 ${top} 4 ${floor - top}`;
  boxes(pen, css(tone(0.8, 0.1, 85)))`240 ${floor - 78} 3 26`;
}

function awning({ pen, tall }: Page, { paint }: Shop) {
  const top = tall * 0.36,
    foot = tall * 0.43;
  // Fourteen strips of 20 span 12 to 292, over window and door. Their foot at 0.43 lies below the
  // tops of both at 0.42, which is why the awning is painted after them. The discs give the lower
  // edge its scallops.
  for (const strip of range(14)) {
    const x = 12 + strip * 20;
    pen.fillStyle = css(strip % 2 ? mix(white, paint, 0.06) : paint);
    facet(pen, dots`${x + 4} ${top}, ${x + 22} ${top}, ${x + 20} ${foot}, ${x} ${foot}`);
    disc(pen, x + 10, foot, 10);
  }
  pen.fillStyle = fall(pen, top, foot, "rgba(255,255,255,0.2)", "rgba(0,0,0,0.16)");
  pen.fillRect(12, top, 280, foot - top);
}

function signboard(page: Page, { paint, mood }: Shop, title: string) {
  const { pen, tall } = page;
  const top = tall * 0.2,
    high = tall * 0.12;
  // Saving and restoring keeps the shadow to the board; otherwise the trim and the letters would
  // cast one too.
  pen.save();
  shadow(page, 10, 4);
  pen.fillStyle = fall(pen, top, top + high, css(mix(paint, white, 0.08)), css(scale(paint, 0.75)));
  board(pen, [30, top], [240, high], 5);
  pen.restore();
  pen.strokeStyle = css(tone(0.8, 0.1, 85));
  pen.lineWidth = 1.6;
  pen.strokeRect(35, top + 5, 230, high - 10);
  // Long names shrink to fit within the trim: at a height of 400, two signs get 29.8 from the
  // board's height, and ten get 20.5 from its width. An empty title divides by zero, which gives
  // Infinity, so the height decides.
  const size = Math.min(high * 0.62, 205 / title.length);
  if (mood.night > 0.4) spot(pen, 150, top + high / 2, 170, high * 1.3, warm, 0.35);
  write(page, title, 150, top + high / 2, {
    size,
    face: "brush",
    colour: css(mix(warm, white, 0.45)),
    align: "center",
  });
}

function street({ pen, tall }: Page, shop: Shop) {
  const { floor, mood, random } = shop;
  const stone = lit(shop, tone(0.62, 0.015, 70));
  pen.fillStyle = fall(pen, floor, tall, css(stone), css(scale(stone, 0.6)));
  pen.fillRect(0, floor, 300, tall - floor);
  spot(pen, 150, floor + 8, 170, (tall - floor) * 0.7, warm, 0.15 + 0.4 * mood.night);
  pen.strokeStyle = css(scale(stone, 0.55), 0.5);
  pen.lineWidth = 0.8;
  // Joints fan out towards the viewer: the one next to the middle runs from 190 at the house to
  // 228 at the lower edge.
  for (const line of range(9)) {
    const aside = line - 4;
    pen.stroke(flow(dots`${150 + aside * 40} ${floor}, ${150 + aside * 78} ${tall}`));
  }
  // Pots stand left of the window, between window and door, and right of the door. They reach from
  // 12 above the floor line to 8 below it, so they need both wall and pavement painted first.
  for (const x of [12, 186, 286]) {
    pen.fillStyle = css(lit(shop, tone(0.5, 0.09, 40)));
    board(pen, [x - 9, floor - 12], [18, 20], 3);
    for (const _ of range(16)) {
      pen.fillStyle = css(lit(shop, tone(random.between(0.45, 0.66), 0.12, 145)));
      const up = random.between(14, 40);
      oval(pen, x + random.between(-11, 11), floor - up, 7, 3, random.between(-1.2, 1.2));
    }
    // Drawn once per pot, so the five blossoms of a plant share a colour.
    pen.fillStyle = css(tone(0.8, 0.13, random.between(0, 60)));
    for (const _ of range(5))
      oval(pen, x + random.between(-11, 11), floor - random.between(16, 40), 3, 3);
  }
}
