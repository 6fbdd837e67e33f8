import { type Canvas, createCanvas, type SKRSContext2D } from "@napi-rs/canvas";
import { type Brief, readBrief, type Shot } from "./brief";
import { type Colour, css, mix, scale, tone } from "./colour";
import { finish } from "./finish";
import { family, type Typeface } from "./fonts";
import { fall, flow, ramp, spot } from "./paint";
import { moodOf, paint, paintLayers } from "./picture";
import { createRandom } from "./random";
import { dots } from "./sculpt";
import type { Sitter } from "./sitter";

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
  pen.font = `900 ${size}px ${family(typeface)}`;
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
    pen.font = `bold ${width * 0.052}px ${family("sans")}`;
    pen.fillText(
      random.pick(["限时上新", "心动预售", "人气之选", "全新系列", "敬请期待"]),
      edge,
      line,
    );
    pen.globalAlpha = 0.8;
    pen.font = `${width * 0.03}px ${family("sans")}`;
    pen.fillText(
      random.pick([
        "把喜欢的一切，都画给你看",
        "好光景，值得被记住",
        "一页故事，一场相逢",
        "从今天起，做有光的人",
      ]),
      edge,
      line + width * 0.05,
    );
    pen.globalAlpha = 1;
    pen.fillRect(edge, line - width * 0.085, width * 0.1, width * 0.006);
    return canvas;
  },

  /** One story in three or four panels, with a few words. */
  comic(text, seed, width, height) {
    const { canvas, pen } = page(width, height);
    const gap = width * 0.02;
    pen.fillStyle = "#fbfaf6";
    pen.fillRect(0, 0, width, height);
    const brief = readBrief(text, seed),
      random = createRandom(seed);
    const panels = [
      [0, 0, 1, 0.36, "half"],
      [0, 0.36, 0.54, 0.34, "close"],
      [0.54, 0.36, 0.46, 0.34, "close"],
      [0, 0.7, 1, 0.3, "full"],
    ] as const;
    const lines = ["你终于来了。", "等等！那是…？", "交给我吧！", "故事才刚刚开始"];
    panels.forEach(([left, top, wide, tall, shot], index) => {
      const x = left * width + gap,
        y = top * height + gap,
        w = wide * width - gap * 1.5,
        h = tall * height - gap * 1.5;
      const side = index % 2 ? -brief.side : brief.side;
      const mood = moodOf(brief).night > 0.5 ? "day" : brief.mood;
      const scene = withShot({ ...brief, side, mood, seed: seed + index, style: "comic" }, shot);
      pen.save();
      pen.beginPath();
      pen.rect(x, y, w, h);
      pen.clip();
      pen.drawImage(paint(scene, Math.round(w), Math.round(h)), x, y);
      pen.restore();
      pen.strokeStyle = "#17141a";
      pen.lineWidth = width * 0.006;
      pen.strokeRect(x, y, w, h);
      bubble(
        pen,
        x + w * (w > h * 1.25 ? 0.25 : 0.34),
        y + h * 0.16,
        width * 0.034,
        lines[index] ?? random.pick(lines),
      );
    });
    return canvas;
  },

  /** A face in profile light, filled with a landscape. */
  exposure(text, seed, width, height, _title?: string, sitter?: Sitter) {
    const random = createRandom(seed);
    const brief = portrait(`${text}写真`, seed, sitter);
    const { canvas, pen } = page(width, height);
    const view = paint(
      {
        ...brief,
        subject: { kind: "view" },
        setting: random.pick(["mountains", "forest", "city", "palace"]),
        mood: random.pick(["dawn", "dusk", "golden"]),
      },
      width,
      height,
    );
    pen.fillStyle = fall(pen, 0, height, "#f5f0e8", "#e2d9cc");
    pen.fillRect(0, 0, width, height);
    pen.globalAlpha = 0.16;
    pen.drawImage(view, 0, 0);
    pen.globalAlpha = 1;
    const { subject } = paintLayers({ ...brief, mood: "studio" }, width, height);
    if (!subject) return canvas;
    const film = page(width, height);
    film.pen.filter = "contrast(1.45) brightness(0.72) saturate(1.25)";
    film.pen.drawImage(view, 0, 0);
    film.pen.filter = "grayscale(1) brightness(1.35)";
    film.pen.globalCompositeOperation = "multiply";
    film.pen.globalAlpha = 0.4;
    film.pen.drawImage(subject, 0, 0);
    film.pen.filter = "none";
    film.pen.globalAlpha = 1;
    film.pen.globalCompositeOperation = "source-over";
    film.pen.drawImage(faceOf(subject), 0, 0);
    film.pen.globalCompositeOperation = "destination-in";
    film.pen.drawImage(subject, 0, 0);
    pen.drawImage(film.canvas, 0, 0);
    finish(pen, width, height, moodOf({ ...brief, mood: "studio" }));
    return canvas;
  },

  /** A portrait for papers: plain ground, even light. */
  card(text, seed, width, height, _title?: string, sitter?: Sitter) {
    const brief = portrait(`${text}证件照`, seed, sitter);
    const { canvas, pen } = page(width, height);
    const ground = createRandom(seed).pick([
      tone(0.62, 0.12, 245),
      tone(0.95, 0.005, 250),
      tone(0.55, 0.18, 27),
    ]);
    pen.fillStyle = fall(pen, 0, height, css(mix(ground, [1, 1, 1], 0.12)), css(ground));
    pen.fillRect(0, 0, width, height);
    const { subject } = paintLayers({ ...brief, mood: "studio" }, width, height);
    if (subject) pen.drawImage(subject, 0, 0);
    return canvas;
  },

  /** A family name in gold before clouds and a moon. */
  surname(_text, seed, width, height, title) {
    const random = createRandom(seed);
    const { canvas, pen } = page(width, height);
    const hue = random.pick([25, 255, 165, 300, 60]);
    const deep = tone(0.24, 0.08, hue),
      gold = tone(0.84, 0.12, 82);
    pen.drawImage(
      paint(
        { ...readBrief("山水风景", seed), mood: random.pick(["night", "dusk", "golden"]) },
        width,
        height,
      ),
      0,
      0,
    );
    pen.fillStyle = css(deep, 0.5);
    pen.fillRect(0, 0, width, height);
    const x = width / 2,
      y = height / 2,
      size = Math.min(width, height) * 0.4;
    spot(pen, x, y, size * 1.9, size * 1.9, gold, 0.45);
    pen.fillStyle = fall(
      pen,
      y - size,
      y + size,
      css(mix(deep, gold, 0.12)),
      css(scale(deep, 0.5)),
    );
    pen.beginPath();
    pen.arc(x, y, size, 0, 7);
    pen.fill();
    for (const [part, thick] of dots`1 0.035, 0.9 0.012`) {
      pen.strokeStyle = ramp(
        pen,
        [x - size, y - size],
        [x + size, y + size],
        [0, css(mix(gold, [1, 1, 1], 0.5))],
        [0.5, css(scale(gold, 0.55))],
        [1, css(gold)],
      );
      pen.lineWidth = size * thick;
      pen.beginPath();
      pen.arc(x, y, size * part, 0, 7);
      pen.stroke();
    }
    cloudRim(pen, x, y, size, gold, random.between(0, 6));
    const letter = size * 1.25;
    pen.font = `900 ${letter}px ${family("brush")}`;
    pen.textAlign = "center";
    pen.textBaseline = "middle";
    pen.shadowColor = "rgba(0,0,0,0.6)";
    pen.shadowBlur = size * 0.1;
    pen.shadowOffsetY = size * 0.04;
    pen.fillStyle = ramp(
      pen,
      [0, y - letter / 2],
      [0, y + letter / 2],
      [0, css(mix(gold, [1, 1, 1], 0.65))],
      [0.5, css(gold)],
      [0.52, css(scale(gold, 0.6))],
      [1, css(mix(gold, [1, 1, 1], 0.2))],
    );
    pen.fillText([...title][0] ?? "福", x, y + size * 0.03);
    pen.shadowColor = "transparent";
    return canvas;
  },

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
    pen.font = `900 ${height * 0.25}px ${family("sans")}`;
    pen.fillText(name, height * 0.19, height * 0.52);
    pen.globalAlpha = 0.85;
    pen.font = `${height * 0.12}px ${family("sans")}`;
    pen.fillText(words, height * 0.2, height * 0.74);
    return canvas;
  },
} satisfies Record<string, Layout>;

export type LayoutName = keyof typeof layouts;

/** Only the face of a close portrait, fading out around it. */
function faceOf(portrait: Canvas): Canvas {
  const { width, height } = portrait;
  const { canvas, pen } = page(width, height);
  pen.drawImage(portrait, 0, 0);
  pen.globalCompositeOperation = "destination-in";
  const x = width / 2,
    y = height * 0.41;
  const fade = pen.createRadialGradient(x, y, width * 0.13, x, y, width * 0.25);
  fade.addColorStop(0, "rgba(0,0,0,0.95)");
  fade.addColorStop(1, "rgba(0,0,0,0)");
  pen.fillStyle = fade;
  pen.fillRect(0, 0, width, height);
  return canvas;
}

function leaf(
  pen: SKRSContext2D,
  x: number,
  y: number,
  size: number,
  turn: number,
  colour: string,
) {
  pen.fillStyle = colour;
  pen.beginPath();
  pen.ellipse(x, y, size, size * 0.55, turn, 0, 7);
  pen.fill();
}

function bubble(pen: SKRSContext2D, x: number, y: number, size: number, text: string) {
  pen.font = `bold ${size}px ${family("sans")}`;
  const half = pen.measureText(text).width / 2 + size * 0.9;
  pen.fillStyle = "#fff";
  pen.strokeStyle = "#17141a";
  pen.lineWidth = size * 0.1;
  pen.beginPath();
  pen.ellipse(x, y, half, size * 1.25, 0, 0.95, 0.7 + Math.PI * 2);
  pen.lineTo(x + half * 0.75, y + size * 2);
  pen.closePath();
  pen.fill();
  pen.stroke();
  pen.fillStyle = "#17141a";
  pen.textAlign = "center";
  pen.textBaseline = "middle";
  pen.fillText(text, x, y);
}

/** Curled clouds around a ring. */
function cloudRim(
  pen: SKRSContext2D,
  x: number,
  y: number,
  size: number,
  gold: Colour,
  turn: number,
) {
  pen.strokeStyle = css(gold, 0.95);
  pen.lineCap = "round";
  pen.lineWidth = size * 0.022;
  for (let cloud = 0; cloud < 7; cloud++) {
    const angle = turn + cloud * 0.9,
      at = size * 1.02;
    pen.save();
    pen.translate(x + Math.cos(angle) * at, y + Math.sin(angle) * at);
    pen.rotate(angle + Math.PI / 2);
    const curl = size * (0.1 + 0.05 * (cloud % 3));
    pen.fillStyle = css(scale(gold, 0.1), 0.85);
    for (const [dx, part] of dots`-1.1 0.75, 0 1.1, 1.1 0.7`) {
      pen.beginPath();
      pen.arc(dx * curl, 0, curl * part, Math.PI * 0.95, Math.PI * 2.05);
      pen.fill();
      pen.stroke();
      pen.stroke(
        flow(
          dots`${dx * curl + curl * part * 0.45} ${-curl * 0.05}, ${dx * curl + curl * part * 0.2} ${-curl * part * 0.5}, ${dx * curl - curl * part * 0.35} ${-curl * part * 0.35}, ${dx * curl - curl * part * 0.2} ${-curl * 0.1}`,
        ),
      );
    }
    pen.restore();
  }
}
