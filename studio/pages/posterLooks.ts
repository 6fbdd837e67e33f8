import type { Brief } from "../picture/brief";
import { moodOf } from "../picture/mood";
import { lantern } from "../places/buildings";
import { type Colour, css, mix, scale, tone } from "../renderer/colour";
import { range } from "../renderer/curves";
import { apart, blank, boxes, disc, halo, type Pen } from "../renderer/paint";
import { createRandom } from "../renderer/random";
import { board, write } from "../renderer/shapes";
import { readWish } from "../words/readWish";

interface Colours {
  main: Colour;
  second: Colour;
  accent: Colour;
}

const gold = tone(0.84, 0.13, 85);
/** Colours that go with one hue; without strength they are nearly grey. */
export const inHue = (hue: number, strength = 1): Colours => ({
  main: tone(0.66, 0.15 * strength, hue),
  second: tone(0.45, 0.15 * strength, hue),
  accent: strength < 0.5 ? tone(0.8, 0.02, 80) : tone(0.8, 0.13, 85),
});

/** How people want something to look without naming a colour. */
const tempers: readonly (readonly [RegExp, Colours])[] = [
  [/浪漫|可爱|甜|粉|萌/, inHue(5)],
  [/清新|清爽|自然|干净/, inHue(155)],
  [/温暖|温馨|活泼|童趣|鲜艳|活力/, inHue(60)],
  [/素[色净雅]|素一|黑白|肃穆|庄严|花[哨里]/, inHue(250, 0.12)],
  [/酷|科技|高端|高级|大气|正式|专业|庄重/, inHue(255)],
  [/怀旧|年代|朴素|朴实|文艺|古典/, inHue(75)],
];

const red: Colours = { main: tone(0.5, 0.2, 27), second: tone(0.4, 0.17, 27), accent: gold };

/** Feasts that are red and gold, with the sign that hangs on doors then. */
const feasts: readonly (readonly [RegExp, string])[] = [
  [/喜[宴酒帖糖]|[金银]婚|新婚|婚宴|回门/, "囍"],
  [/[大祝]寿|寿[宴辰星]|[六七八九]十大/, "寿"],
  [/春节|新[年春]|过年|大年|年[味货关]|除夕|元宵|元旦|拜年|跨年|正月|小年/, "福"],
  [/年会|团拜|联欢/, "福"],
  [/开业大吉|开张大吉|乔迁|升学宴|金榜|喜事|喜得/, "喜"],
  [/国庆|[校厂店]庆/, "庆"],
];
const joyful = /喜庆|喜气|热闹|红火|年味|节日/;
const grief =
  /讣告|逝[世者]|离世|去世|过世|追[思悼]|悼念|缅怀|告别仪式|葬礼|殡|遗体|寿衣|花圈|祭[日奠扫]/;

interface Look {
  colours?: Colours;
  /** Hung with lanterns, around this sign where nothing else is to be seen. */
  feast?: string;
  isGrave?: boolean;
}

/** "黑色酷一点" names its colour. */
function coloursIn(told: string): Colours | undefined {
  const { tint } =
    readWish(told).words.find(({ kind, draws }) => kind === "colour" && draws.tint !== undefined)
      ?.draws ?? {};
  if (tint === "black")
    return { main: tone(0.3, 0.01, 260), second: tone(0.2, 0.01, 260), accent: gold };
  return typeof tint === "number" ? inHue(tint) : undefined;
}

/** How a poster looks, by what it announces and by what its painter was told. */
export function lookOf(text: string, told: string): Look {
  if (grief.test(text)) return { colours: inHue(250, 0.12), isGrave: true };
  const [, temper] = tempers.find(([words]) => words.test(told)) ?? [];
  const colours = coloursIn(told) ?? temper;
  if (colours) return { colours };
  const [, sign] = feasts.find(([words]) => words.test(text)) ?? [];
  return sign || joyful.test(told) ? { colours: red, feast: sign ?? "喜" } : {};
}

/** Soft light and a few rings, as on still water. */
export function calmGround(width: number, height: number, { colours, seed }: Brief) {
  const pen = blank(width, height);
  const random = createRandom(seed);
  const light = mix(colours.main, [1, 0.97, 0.92], 0.78);
  const x = width * random.pick([0.28, 0.72]),
    y = height * random.between(0.42, 0.62);
  const far = Math.hypot(width, height) * 0.8;
  const shade = mix(colours.main, light, 0.1);
  boxes(pen, halo(pen, [x, y], 0, far, [0, css(light)], [1, css(shade)]))`0 0 ${width} ${height}`;
  for (const ring of range(5)) {
    const size = Math.min(width, height) * (0.16 + ring * 0.15);
    disc(pen, x, y, size, css([1, 1, 1], 0.13));
  }
  pen.strokeStyle = css(colours.second, 0.7);
  for (const edge of [0.035, 0.045]) {
    pen.lineWidth = width * edge ** 2 * 2;
    pen.strokeRect(width * edge, width * edge, width * (1 - 2 * edge), height - width * 2 * edge);
  }
  return pen.canvas;
}

/** Red paper with gold rings like clouds, and lanterns at both sides. */
export function hangLanterns(width: number, height: number, seed: number) {
  const pen = blank(width, height);
  const random = createRandom(seed);
  const middle = [width / 2, height * 0.5] as const;
  boxes(
    pen,
    halo(
      pen,
      middle,
      0,
      Math.max(width, height) * 0.75,
      [0, css(tone(0.58, 0.22, 28))],
      [1, css(tone(0.36, 0.15, 26))],
    ),
  )`0 0 ${width} ${height}`;
  scallops(pen, width, height);
  const mood = moodOf({ mood: "day", side: -1 });
  const size = Math.min(width * 0.07, height * 0.13);
  for (const [across, far] of [
    [0.1, 1.1],
    [0.245, 0.72],
    [0.755, 0.72],
    [0.9, 1.1],
  ] as const)
    lantern({ pen, mood }, width * across, size * (1.6 + random.between(0, 0.5)) * far, size * far);
  return pen.canvas;
}

/** Waves as on old robes, as faint as in silk. */
function scallops(pen: Pen, width: number, height: number) {
  const size = width * 0.07;
  pen.strokeStyle = css(gold, 0.16);
  pen.lineWidth = width * 0.002;
  for (const row of range(Math.ceil(height / size) + 2))
    for (const column of range(Math.ceil(width / size / 2) + 2))
      for (const part of [1, 0.7, 0.4]) {
        pen.beginPath();
        pen.arc((column * 2 + (row % 2)) * size, row * size, size * part, Math.PI, 0);
        pen.stroke();
      }
}

/** A sign on red paper that stands on its corner, as it hangs on doors. */
export function hangSign(pen: Pen, sign: string) {
  const { width, height } = pen.canvas;
  const half = Math.min(width * 0.24, height * 0.29);
  const [x, y] = [width / 2, height * 0.54];
  pen.save();
  pen.shadowColor = "rgba(60,0,0,0.5)";
  pen.shadowBlur = half * 0.2;
  pen.shadowOffsetY = half * 0.06;
  apart(pen, [x, y, 1, Math.PI / 4], () => {
    pen.fillStyle = css(gold);
    board(pen, [-half, -half], [half * 2, half * 2], half * 0.08);
    pen.shadowColor = "transparent";
    pen.fillStyle = css(scale(tone(0.52, 0.21, 27), 0.92));
    board(pen, [-half * 0.92, -half * 0.92], [half * 1.84, half * 1.84], half * 0.05);
    pen.strokeStyle = css(gold);
    pen.lineWidth = half * 0.025;
    pen.strokeRect(-half * 0.82, -half * 0.82, half * 1.64, half * 1.64);
  });
  pen.restore();
  for (const side of [-1, 1]) disc(pen, x + side * half * 1.22, y, half * 0.05, css(gold));
  const colour = css(mix(gold, [1, 0.95, 0.75], 0.3));
  const type = { size: half * 1.5, face: "brush", weight: 900, colour, align: "center" } as const;
  write({ pen }, sign, x, y + half * 0.02, type);
}
