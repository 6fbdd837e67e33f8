import { type Canvas, createCanvas, type SKRSContext2D } from "@napi-rs/canvas";
import type { Sitter } from "../photos/sitter";
import { type Brief, readBrief, type Shot } from "../picture/brief";
import { finish } from "../picture/finish";
import { moodOf, paint, paintLayers } from "../picture/picture";
import { type Colour, css, mix, scale, tone } from "../renderer/colour";
import { family, type Typeface } from "../renderer/fonts";
import { fall, oval, ramp } from "../renderer/paint";
import { createRandom } from "../renderer/random";
import { drawComic } from "./comic";
import { drawEmblem } from "./emblems";
import { exposeTwice } from "./exposure";

/** A page that is more than one picture: it puts type, panels or other pictures together. */
type Layout = (
  text: string,
  seed: number,
  width: number,
  height: number,
  title: string,
  sitter?: Sitter,
) => Canvas;

function page(width: number, height: number): { canvas: Canvas; pen: SKRSContext2D } {
  const canvas = createCanvas(width, height);
  const pen = canvas.getContext("2d");
  pen.imageSmoothingQuality = "high";
  return { canvas, pen };
}

const withShot = (brief: Brief, shot: Shot): Brief =>
  brief.subject.kind === "person" ? { ...brief, subject: { ...brief.subject, shot } } : brief;

/** Letters one below the other or side by side, as large as the box allows. */
function letters(
  pen: SKRSContext2D,
  title: string,
  [x, y, width, height]: readonly [number, number, number, number],
  down: boolean,
  typeface: Typeface,
) {
  const signs = [...title];
  const size = Math.min(down ? width : height, (down ? height : width) / signs.length);
  pen.font = `900 ${size}px ${family(typeface, title)}`;
  pen.textAlign = "center";
  pen.textBaseline = "middle";
  signs.forEach((sign, index) => {
    const at = (index + 0.5) * size;
    pen.fillText(
      sign,
      down ? x + width / 2 : x + (width - size * signs.length) / 2 + at,
      down ? y + at : y + height / 2,
    );
  });
}

/** A portrait from near, of someone painted or of the sitter. */
const portrait = (text: string, seed: number, sitter?: Sitter): Brief => ({
  ...withShot(readBrief(text, seed), "close"),
  ...(sitter && { sitter }),
});

const facing = (brief: Brief): Brief =>
  brief.subject.kind === "person"
    ? { ...brief, subject: { ...brief.subject, pose: "front", expression: { smile: 0.5 } } }
    : brief;

/** What papers are taken before. */
const grounds: [RegExp, Colour][] = [
  [/蓝底/, tone(0.62, 0.12, 245)],
  [/白底/, tone(0.95, 0.005, 250)],
  [/红底/, tone(0.55, 0.18, 27)],
  [/灰底/, tone(0.72, 0.01, 250)],
];

const offers = ["限时上新", "心动预售", "人气之选", "全新系列", "敬请期待"];
const sayings = [
  "把喜欢的一切，都画给你看",
  "好光景，值得被记住",
  "一页故事，一场相逢",
  "从今天起，做有光的人",
];

export const layouts = {
  /** The title stands behind the subject, the small type in front. */
  poster(text, seed, width, height, title) {
    const brief = withShot(readBrief(text, seed), "half");
    const mood = moodOf(brief),
      random = createRandom(seed);
    const old =
      brief.subject.kind === "person" && /hanfu|fairy|armour/.test(brief.subject.person.costume);
    const { canvas, pen } = page(width, height);
    const { back, subject, front } = paintLayers(brief, width, height);
    pen.drawImage(back, 0, 0, width, height);
    const down = height > width * 1.2 && title.length > 2 && random.chance(0.5);
    const ink =
      mood.night > 0.5
        ? mix(mood.glow, [1, 1, 1], 0.5)
        : mix(brief.colours.second, [0, 0, 0], 0.35);
    pen.fillStyle = css(ink, 0.94);
    letters(
      pen,
      title,
      down
        ? [width * 0.05, height * 0.07, width * 0.26, height * 0.62]
        : [width * 0.05, height * 0.055, width * 0.9, height * 0.2],
      down,
      old ? "brush" : "serif",
    );
    if (subject) pen.drawImage(subject, 0, height * 0.05);
    if (front) pen.drawImage(front, 0, 0, width, height);
    pen.fillStyle = fall(
      pen,
      height * 0.72,
      height,
      "rgba(0,0,0,0)",
      css(scale(mood.sky[0], 0.12), 0.85),
    );
    pen.fillRect(0, height * 0.72, width, height * 0.28);
    finish(pen, width, height, mood);
    pen.fillStyle = "#fff";
    pen.textAlign = "left";
    pen.textBaseline = "alphabetic";
    const edge = width * 0.07,
      line = height * 0.9;
    const offer = random.pick(offers),
      saying = random.pick(sayings);
    pen.font = `bold ${width * 0.052}px ${family("sans", offer)}`;
    pen.fillText(offer, edge, line);
    pen.globalAlpha = 0.8;
    pen.font = `${width * 0.03}px ${family("sans", saying)}`;
    pen.fillText(saying, edge, line + width * 0.05);
    pen.globalAlpha = 1;
    pen.fillRect(edge, line - width * 0.085, width * 0.1, width * 0.006);
    return canvas;
  },

  comic: (text, seed, width, height, lines) => drawComic(text, seed, width, height, lines),

  /** A figure filled with a landscape. */
  exposure: (text, seed, width, height, _title?: string, sitter?: Sitter) =>
    exposeTwice(text, seed, width, height, sitter),

  /** A portrait for papers: plain ground, even light. */
  card(text, seed, width, height, _title?: string, sitter?: Sitter) {
    const brief = facing(portrait(`${text.replace(/.底/, "")} 证件照`, seed, sitter));
    const { canvas, pen } = page(width, height);
    const [, ground] =
      grounds.find(([words]) => words.test(text)) ?? createRandom(seed).pick(grounds);
    pen.fillStyle = fall(pen, 0, height, css(mix(ground, [1, 1, 1], 0.12)), css(ground));
    pen.fillRect(0, 0, width, height);
    const { subject } = paintLayers({ ...brief, mood: "studio" }, width, height);
    if (subject) pen.drawImage(subject, 0, 0);
    return canvas;
  },

  surname: drawEmblem,

  /** A portrait whose far side blows away as petals. */
  petals(text, seed, width, height, _title?: string, sitter?: Sitter) {
    const brief = { ...portrait(`${text}写真`, seed, sitter), headroom: 0.07 };
    const mood = moodOf(brief),
      random = createRandom(seed);
    const { canvas, pen } = page(width, height);
    const { back, subject } = paintLayers(brief, width, height);
    pen.drawImage(back, 0, 0, width, height);
    if (!subject) return canvas;
    const side = brief.side,
      edge = width * (0.5 + 0.13 * side);
    const { data } = subject.getContext("2d").getImageData(0, 0, width, height);
    const cut = page(width, height);
    cut.pen.drawImage(subject, 0, 0);
    cut.pen.globalCompositeOperation = "destination-out";
    const flakes: (readonly [number, number, number, number, string])[] = [];
    for (let petal = 0; petal < 1500; petal++) {
      const far = random.next(),
        x = edge + side * far * width * 0.42,
        y = random.between(0.03, 1) * height;
      const size = width * random.between(0.008, 0.03),
        turn = random.between(0, 6);
      if (random.next() < far * 1.3 + 0.1) leaf(cut.pen, x, y, size * 1.6, turn, "#000");
      const at = (Math.round(y) * width + Math.round(x)) * 4;
      if ((data[at + 3] ?? 0) > 128 && random.chance(0.5))
        flakes.push([x, y, size, turn, `rgb(${data[at]},${data[at + 1]},${data[at + 2]})`]);
    }
    pen.drawImage(cut.canvas, 0, 0);
    for (const [x, y, size, turn, colour] of flakes) {
      const flight = random.next() ** 2 * width * 0.5;
      leaf(
        pen,
        x + side * flight,
        y - flight * random.between(-0.1, 0.5),
        size * random.between(0.5, 1.1),
        turn,
        random.chance(0.45) ? css(tone(0.84, 0.1, 5)) : colour,
      );
    }
    finish(pen, width, height, mood);
    return canvas;
  },

  /** A wide strip with a title, and after a line break a few words, beside the subject. */
  banner(text, seed, width, height, title) {
    const canvas = paint(readBrief(text, seed), width, height);
    const pen = canvas.getContext("2d");
    const [name = "", words = ""] = title.split("\n");
    const shade = [0, "rgba(0,0,0,0.6)"] as const;
    pen.fillStyle = ramp(pen, [0, 0], [width * 0.6, 0], shade, [1, "rgba(0,0,0,0)"]);
    pen.fillRect(0, 0, width, height);
    pen.fillStyle = "#fff";
    pen.font = `900 ${height * 0.25}px ${family("sans", name)}`;
    pen.fillText(name, height * 0.19, height * 0.52);
    pen.globalAlpha = 0.85;
    pen.font = `${height * 0.12}px ${family("sans", words)}`;
    pen.fillText(words, height * 0.2, height * 0.74);
    return canvas;
  },
} satisfies Record<string, Layout>;

export type LayoutName = keyof typeof layouts;

function leaf(
  pen: SKRSContext2D,
  x: number,
  y: number,
  size: number,
  turn: number,
  colour: string,
) {
  pen.fillStyle = colour;
  oval(pen, x, y, size, size * 0.55, turn);
}
