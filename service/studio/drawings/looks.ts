import { type Canvas, createCanvas, type SKRSContext2D } from "@napi-rs/canvas";
import type { Title } from "../picture/promptWords";
import { contours, styles } from "../picture/styles";
import { family } from "../renderer/fonts";
import { disc, fall, flow, ramp } from "../renderer/paint";
import { createRandom, type Random } from "../renderer/random";

export interface Look {
  /** What the style shows where the prompt names nothing else, in words that the studio knows. */
  words?: string;
  /** The part of the height that stays free above a figure. */
  headroom?: number;
  /** It has a place of its own for writing. */
  writes?: true;
  /** Turns the finished picture into one of this style. */
  finish(sheet: Sheet): void;
}

interface Sheet {
  canvas: Canvas;
  pen: SKRSContext2D;
  width: number;
  height: number;
  random: Random;
  /** A few signs for a picture that carries writing. */
  title: string;
}

export function applyLook(
  canvas: Canvas,
  { finish, writes }: Look,
  seed: number,
  { title, isAsked }: Title,
) {
  const { width, height } = canvas;
  const pen = canvas.getContext("2d");
  const sheet = { canvas, pen, width, height, random: createRandom(seed), title };
  pen.save();
  finish(sheet);
  if (isAsked && !writes) printTitle(sheet);
  pen.restore();
}

export const looks = {
  /** The studio's own hand, in clear light. */
  clear: {
    finish: (sheet) => grade(sheet, "contrast(1.07) saturate(1.12)"),
  },
  /** The same in pastel, through a soft lens. */
  soft: {
    finish(sheet) {
      grade(sheet, "contrast(0.88) saturate(0.95) brightness(1.05)");
      cover(sheet, "screen", 0.34, `blur(${sheet.width / 36}px) brightness(0.68)`);
      tint(sheet, "soft-light", 0.7, "#ffc4dc", "#a9b8f0");
    },
  },
  /** A photograph: muted, with grain and the light of an evening window. */
  photo: {
    finish(sheet) {
      grade(sheet, "saturate(0.6) contrast(1.24) brightness(0.98)");
      tint(sheet, "soft-light", 0.75, "#f2b878", "#1f4a66");
      noise(sheet, 0.3);
      vignette(sheet, "rgba(12,10,14,0.7)");
    },
  },
  /** A lacquered moon gate around the scene. */
  palace: {
    words: "汉服 园林",
    finish(sheet) {
      grade(sheet, "saturate(1.25) contrast(1.06)");
      tint(sheet, "soft-light", 0.35, "#ffe2a0", "#a82a1c");
      moonGate(sheet);
    },
  },
  /** Painted film scenery: flat light, fresh greens, brown lines. */
  meadow: {
    words: "草原 晴",
    finish(sheet) {
      const lines = linesOf(sheet, 3, 20, "#5a3b22");
      flatten(sheet, 9, sheet.width / 300);
      grade(sheet, "saturate(1.25) brightness(1.03)");
      tint(sheet, "soft-light", 0.45, "#9fdcff", "#a8d860");
      lay(sheet, lines, 0.8);
    },
  },
  /** A page with a large title. */
  poster: {
    headroom: 0.12,
    writes: true,
    finish(sheet) {
      grade(sheet, "contrast(1.1) saturate(1.2)");
      printTitle(sheet);
    },
  },
  /** Crayon on rough paper, with an uneven white rim. */
  crayon: {
    words: "草原",
    finish(sheet) {
      const lines = linesOf(sheet, 2.6, 16, "#7a4a3a");
      flatten(sheet, 6, sheet.width / 190);
      grade(sheet, "saturate(1.3) brightness(1.14) contrast(0.9)");
      lay(sheet, lines, 0.8);
      hatch(sheet);
      paperRim(sheet, 0.05, "#fffaf0");
      noise(sheet, 0.14);
    },
  },
  /** Wet washes that gather at their edges. */
  wash: {
    words: "汉服 桃花 晴",
    finish(sheet) {
      const lines = linesOf(sheet, 2.2, 14, "#4a5f78");
      flatten(sheet, 8, sheet.width / 130);
      grade(sheet, "saturate(1.3) brightness(1.12) contrast(0.84)");
      lay(sheet, lines, 0.95);
      blots(sheet);
      paperRim(sheet, 0.09, "#fbf8ef");
      noise(sheet, 0.16);
    },
  },
  /** Old silk: ink with a breath of colour, verse and seal. */
  silk: {
    words: "汉服 烟雨",
    writes: true,
    finish(sheet) {
      styles.ink(sheet.canvas);
      grade(sheet, "saturate(1.5) brightness(1.1)");
      tint(sheet, "multiply", 0.7, "#f3deb0", "#e2c48c");
      paperRim(sheet, 0.05, "#ecd5a2");
      noise(sheet, 0.16);
      writeVerse(sheet, "#2b2018");
    },
  },
  /** Clean lines, few tones of shade, a sparkle. */
  anime: {
    words: "校园",
    finish(sheet) {
      const lines = linesOf(sheet, 5, 18, "#3a2150");
      flatten(sheet, 6, sheet.width / 300);
      grade(sheet, "saturate(1.2) brightness(1.12)");
      tint(sheet, "soft-light", 0.6, "#8fd8ff", "#ff9fd0");
      lay(sheet, lines, 0.9);
      sparkle(sheet);
    },
  },
  /** Clean lines and flat shades, for the panels of a story. */
  cel: {
    finish(sheet) {
      const lines = linesOf(sheet, 3.2, 26, "#2a1c26");
      flatten(sheet, 7, sheet.width / 260);
      grade(sheet, "saturate(1.3) brightness(1.1)");
      lay(sheet, lines, 0.85);
    },
  },
  /** Cold blue against firelight, between drifting mist. */
  wuxia: {
    words: "江湖 高山 夜",
    finish(sheet) {
      grade(sheet, "contrast(1.2) saturate(0.85) brightness(1.12)");
      tint(sheet, "soft-light", 0.85, "#0f5a6c", "#e87a34");
      strokes(sheet);
      vignette(sheet, "rgba(3,10,16,0.75)");
    },
  },
  /** Black ink on white paper. */
  ink: {
    words: "汉服 水墨",
    writes: true,
    finish(sheet) {
      styles.ink(sheet.canvas);
      grade(sheet, "grayscale(1) contrast(1.4) brightness(0.97)");
      paperRim(sheet, 0.12, "#f7f5ef");
      writeVerse(sheet, "#1c1b1a");
    },
  },
  /** Thick paint, laid on with a broad brush. */
  impasto: {
    finish(sheet) {
      grade(sheet, "saturate(1.2) contrast(1.05) brightness(1.05)");
      styles.oil(sheet.canvas);
      cover(sheet, "overlay", 0.22, "grayscale(1) contrast(1.4)");
    },
  },
  /** Few flat colours without a line. */
  flat: {
    finish(sheet) {
      flatten(sheet, 5, sheet.width / 190);
      grade(sheet, "saturate(1.35) brightness(1.1) contrast(1.04)");
    },
  },
  /** Cheap inks on newsprint. */
  comic: {
    words: "城市 白天",
    writes: true,
    finish(sheet) {
      styles.comic(sheet.canvas);
      grade(sheet, "saturate(1.45) contrast(1.1)");
      tint(sheet, "multiply", 0.5, "#fff0b8", "#ffe0a0");
      panel(sheet);
    },
  },
  /** Steel, cold light and the lines of a head-up display. */
  mecha: {
    words: "铠甲 赛博 霓虹",
    finish(sheet) {
      grade(sheet, "saturate(0.42) contrast(1.25) brightness(1.12)");
      tint(sheet, "soft-light", 0.9, "#39d2ff", "#16264a");
      lay(sheet, linesOf(sheet, 2.4, 22, "#7defff"), 0.55);
      display(sheet);
    },
  },
  /** A game of thirty years ago. */
  pixel: { finish: ({ canvas }) => styles.pixel(canvas) },
  /** Brass, soot and turning wheels. */
  brass: {
    words: "大衣 暖光",
    finish(sheet) {
      grade(sheet, "sepia(0.72) contrast(1.22) saturate(1.25) brightness(0.92)");
      tint(sheet, "soft-light", 0.6, "#ffc46a", "#3a1c0a");
      gears(sheet);
      vignette(sheet, "rgba(24,12,4,0.72)");
    },
  },
} satisfies Record<string, Look>;

export type LookName = keyof typeof looks;

const named: [RegExp, LookName][] = [
  [/像素/, "pixel"],
  [/水墨/, "ink"],
  [/水彩/, "wash"],
  [/绘本|蜡笔/, "crayon"],
  [/扁平/, "flat"],
  [/厚涂|油画/, "impasto"],
  [/二次元/, "anime"],
  [/黑白漫画|美漫/, "comic"],
  [/漫画/, "meadow"],
  [/胶片|老照片/, "photo"],
];

/** The studio's own hand follows a prompt that names a style; every other style was chosen for itself. */
export const lookFor = (chosen: LookName, prompt: string): Look => {
  const isOpen = chosen === "clear" || chosen === "soft";
  const wanted = isOpen && named.find(([words]) => words.test(prompt));
  return looks[wanted ? wanted[1] : chosen];
};

function copyOf(canvas: Canvas): Canvas {
  const copy = createCanvas(canvas.width, canvas.height);
  copy.getContext("2d").drawImage(canvas, 0, 0);
  return copy;
}

/** Changes the whole picture by a filter. */
function grade({ canvas, pen }: Sheet, filter: string) {
  const before = copyOf(canvas);
  pen.filter = filter;
  pen.drawImage(before, 0, 0);
  pen.filter = "none";
}

/** Lays a changed copy of the picture over it. */
function cover(
  { canvas, pen }: Sheet,
  mode: GlobalCompositeOperation,
  alpha: number,
  filter: string,
) {
  const before = copyOf(canvas);
  pen.filter = filter;
  pen.globalCompositeOperation = mode;
  pen.globalAlpha = alpha;
  pen.drawImage(before, 0, 0);
  reset(pen);
}

function reset(pen: SKRSContext2D) {
  pen.filter = "none";
  pen.globalCompositeOperation = "source-over";
  pen.globalAlpha = 1;
}

/** Two colours, one for the top and one for the bottom. */
function tint(
  { pen, width, height }: Sheet,
  mode: GlobalCompositeOperation,
  alpha: number,
  top: string,
  bottom: string,
) {
  pen.globalCompositeOperation = mode;
  pen.globalAlpha = alpha;
  pen.fillStyle = fall(pen, 0, height, top, bottom);
  pen.fillRect(0, 0, width, height);
  reset(pen);
}

function vignette({ pen, width, height }: Sheet, colour: string) {
  const dark = pen.createRadialGradient(
    width / 2,
    height * 0.45,
    Math.min(width, height) * 0.38,
    width / 2,
    height / 2,
    Math.hypot(width, height) * 0.58,
  );
  dark.addColorStop(0, "rgba(0,0,0,0)");
  dark.addColorStop(1, colour);
  pen.fillStyle = dark;
  pen.fillRect(0, 0, width, height);
}

/** The tooth of paper, or the grain of a film. */
function noise({ pen, width, height, random }: Sheet, alpha: number) {
  const tile = createCanvas(256, 256);
  const context = tile.getContext("2d");
  const image = context.createImageData(256, 256);
  for (let at = 0; at < image.data.length; at += 4) {
    image.data.fill(random.next() * 255, at, at + 3);
    image.data[at + 3] = 255;
  }
  context.putImageData(image, 0, 0);
  pen.globalCompositeOperation = "soft-light";
  pen.globalAlpha = alpha;
  pen.fillStyle = pen.createPattern(tile, "repeat")!;
  pen.fillRect(0, 0, width, height);
  reset(pen);
}

/** Softens small things away and leaves a few steps of light. */
function flatten(sheet: Sheet, steps: number, softness: number) {
  grade(sheet, `blur(${softness}px)`);
  const { pen, width, height } = sheet;
  const image = pen.getImageData(0, 0, width, height);
  const { data } = image;
  const step = Uint8Array.from({ length: 256 }, (_, light) => {
    const part = (light / 255) * steps;
    const rest = part - Math.floor(part);
    // The edge of a step is a little soft, or it would look torn.
    const edge = Math.min(1, Math.max(0, (rest - 0.42) / 0.16));
    return Math.min(255, ((Math.floor(part) + edge) / steps) * 255);
  });
  for (let at = 0; at < data.length; at += 4) {
    const light = Math.max(1, data[at]! * 0.3 + data[at + 1]! * 0.59 + data[at + 2]! * 0.11);
    const change = step[Math.round(light)]! / light;
    for (const part of [at, at + 1, at + 2]) data[part] = data[part]! * change;
  }
  pen.putImageData(image, 0, 0);
}

/** Lines where the picture changes, for after its forms were simplified. */
function linesOf(sheet: Sheet, strength: number, least: number, colour: string): Canvas {
  const { canvas, width, height } = sheet;
  // Found in a small copy, they are as broad in a large picture.
  const size = Math.min(1, 560 / width);
  const small = createCanvas(Math.round(width * size), Math.round(height * size));
  small.getContext("2d").drawImage(canvas, 0, 0, small.width, small.height);
  const lines = contours(small, strength, least);
  const pen = lines.getContext("2d");
  pen.globalCompositeOperation = "source-in";
  pen.fillStyle = colour;
  pen.fillRect(0, 0, lines.width, lines.height);
  return lines;
}

function lay({ pen, width, height }: Sheet, layer: Canvas, alpha: number) {
  pen.globalAlpha = alpha;
  pen.drawImage(layer, 0, 0, width, height);
  reset(pen);
}

/** A rim of bare paper, uneven as a brush leaves it. */
function paperRim({ pen, width, height, random }: Sheet, part: number, colour: string) {
  const rim = createCanvas(width, height);
  const paper = rim.getContext("2d");
  paper.fillStyle = colour;
  paper.fillRect(0, 0, width, height);
  const edge = Math.min(width, height) * part;
  const wander = () => edge * random.between(0.5, 1.3);
  const line: [number, number][] = [];
  const count = 14;
  for (let at = 0; at < count; at++)
    line.push([edge + ((width - 2 * edge) * at) / count, wander()]);
  for (let at = 0; at < count; at++)
    line.push([width - wander(), edge + ((height - 2 * edge) * at) / count]);
  for (let at = count; at > 0; at--)
    line.push([edge + ((width - 2 * edge) * at) / count, height - wander()]);
  for (let at = count; at > 0; at--)
    line.push([wander(), edge + ((height - 2 * edge) * at) / count]);
  paper.globalCompositeOperation = "destination-out";
  paper.filter = `blur(${edge * 0.16}px)`;
  paper.fill(flow(line, true));
  pen.drawImage(rim, 0, 0);
}

/** Short strokes that all lean alike. */
function hatch({ pen, width, height, random }: Sheet) {
  pen.globalCompositeOperation = "soft-light";
  pen.lineCap = "round";
  for (let stroke = 0; stroke < 2600; stroke++) {
    const x = random.next() * width,
      y = random.next() * height,
      long = width * random.between(0.012, 0.045);
    pen.strokeStyle = random.chance(0.6) ? "rgba(255,255,255,0.5)" : "rgba(60,30,20,0.4)";
    pen.lineWidth = width * random.between(0.0012, 0.0035);
    pen.beginPath();
    pen.moveTo(x, y);
    pen.lineTo(x + long * 0.7, y - long);
    pen.stroke();
  }
  reset(pen);
}

/** Drops of water that pushed the colour aside. */
function blots({ pen, width, height, random }: Sheet) {
  for (let blot = 0; blot < 9; blot++) {
    const x = random.next() * width,
      y = random.next() * height,
      size = width * random.between(0.04, 0.2);
    const fade = pen.createRadialGradient(x, y, size * 0.4, x, y, size);
    fade.addColorStop(0, "rgba(255,255,255,0.2)");
    fade.addColorStop(0.86, "rgba(255,255,255,0.06)");
    fade.addColorStop(0.93, "rgba(60,90,120,0.09)");
    fade.addColorStop(1, "rgba(60,90,120,0)");
    pen.fillStyle = fade;
    disc(pen, x, y, size);
  }
}

/** Signs one below the other at the upper edge, and a red seal beneath them. */
function writeVerse({ pen, width, height, title }: Sheet, colour: string) {
  const size = Math.min(width, height) * 0.062,
    x = width * 0.89,
    top = height * 0.09;
  pen.font = `${size}px ${family("brush", title)}`;
  pen.textAlign = "center";
  pen.textBaseline = "middle";
  pen.fillStyle = colour;
  const signs = [...title];
  for (const [index, sign] of signs.entries()) pen.fillText(sign, x, top + index * size * 1.08);
  const seal = size * 0.8,
    y = top + signs.length * size * 1.08;
  pen.fillStyle = "rgba(176,38,26,0.92)";
  pen.beginPath();
  pen.roundRect(x - seal / 2, y - seal / 2, seal, seal, seal * 0.12);
  pen.fill();
  pen.fillStyle = "#f8ece0";
  pen.font = `${seal * 0.74}px ${family("brush", "印")}`;
  pen.fillText("印", x, y);
}

function moonGate({ pen, width, height }: Sheet) {
  const x = width / 2,
    y = height * 0.48,
    size = Math.hypot(width, height) * 0.415;
  pen.beginPath();
  pen.rect(0, 0, width, height);
  pen.arc(x, y, size, 0, Math.PI * 2, true);
  pen.fillStyle = fall(pen, 0, height, "#8e1f16", "#5c100c");
  pen.shadowColor = "rgba(20,4,2,0.8)";
  pen.shadowBlur = width * 0.05;
  pen.fill("evenodd");
  pen.shadowColor = "transparent";
  pen.strokeStyle = ramp(
    pen,
    [0, 0],
    [width, height],
    [0, "#ffe9a8"],
    [0.5, "#b57a24"],
    [1, "#ffe08a"],
  );
  for (const [part, thick] of [
    [1, 0.012],
    [1.035, 0.004],
  ] as const) {
    pen.lineWidth = width * thick;
    pen.beginPath();
    pen.arc(x, y, size * part, 0, 7);
    pen.stroke();
  }
}

/** Four-pointed glints around the subject. */
function sparkle({ pen, width, height, random }: Sheet) {
  pen.fillStyle = "rgba(255,255,255,0.92)";
  for (let glint = 0; glint < 26; glint++) {
    const across = random.next(),
      x = across * width,
      y = random.next() * height * (Math.abs(across - 0.5) < 0.3 ? 0.14 : 1),
      size = width * random.between(0.006, 0.026);
    pen.beginPath();
    for (let point = 0; point < 8; point++) {
      const reach = point % 2 ? size * 0.2 : size;
      const angle = (point * Math.PI) / 4;
      pen.lineTo(x + Math.cos(angle) * reach, y + Math.sin(angle) * reach * 1.4);
    }
    pen.fill();
  }
}

/** Mist and a few dry brush strokes across the picture. */
function strokes({ pen, width, height, random }: Sheet) {
  for (let band = 0; band < 7; band++) {
    const y = height * random.between(0.55, 1),
      thick = height * random.between(0.03, 0.09);
    pen.filter = `blur(${thick * 0.6}px)`;
    pen.fillStyle = "rgba(190,215,222,0.2)";
    pen.fillRect(-width * 0.1, y, width * 1.2, thick);
  }
  pen.filter = "none";
  pen.lineCap = "round";
  for (let spark = 0; spark < 90; spark++) {
    const x = random.next() * width,
      y = random.next() * height,
      long = width * random.between(0.004, 0.03);
    pen.strokeStyle = `rgba(255,${Math.round(random.between(120, 200))},80,${random.between(0.3, 0.9)})`;
    pen.lineWidth = width * random.between(0.001, 0.0035);
    pen.beginPath();
    pen.moveTo(x, y);
    pen.lineTo(x + long, y - long * 0.55);
    pen.stroke();
  }
}

/** The black frame of a comic's panel, and a box for the teller. */
function panel({ pen, width, height, title }: Sheet) {
  const edge = width * 0.022;
  pen.strokeStyle = "#fdf8e8";
  pen.lineWidth = edge * 2;
  pen.strokeRect(0, 0, width, height);
  pen.strokeStyle = "#15121a";
  pen.lineWidth = edge * 0.4;
  pen.strokeRect(edge, edge, width - 2 * edge, height - 2 * edge);
  const size = width * 0.042;
  pen.font = `900 ${size}px ${family("sans", title)}`;
  pen.textBaseline = "middle";
  const wide = pen.measureText(title).width + size * 1.2;
  pen.fillStyle = "#ffd83a";
  pen.fillRect(edge, edge, wide, size * 1.9);
  pen.strokeRect(edge, edge, wide, size * 1.9);
  pen.fillStyle = "#15121a";
  pen.fillText(title, edge + size * 0.6, edge + size);
}

function display({ pen, width, height, random }: Sheet) {
  const line = width * 0.0022;
  pen.strokeStyle = "rgba(125,239,255,0.75)";
  pen.fillStyle = "rgba(125,239,255,0.75)";
  pen.lineWidth = line;
  pen.shadowColor = "#39d2ff";
  pen.shadowBlur = width * 0.012;
  const x = width / 2,
    y = height * 0.4,
    size = Math.min(width, height) * 0.33;
  for (const [part, from, long] of [
    [1, 0.2, 1.1],
    [1, 2.1, 1.4],
    [1, 4.4, 1.2],
    [1.08, 3.4, 0.8],
    [1.08, 0, 0.5],
  ] as const) {
    pen.beginPath();
    pen.arc(x, y, size * part, from, from + long);
    pen.stroke();
  }
  const edge = width * 0.045,
    arm = width * 0.1;
  for (const [left, top] of [
    [0, 0],
    [1, 0],
    [0, 1],
    [1, 1],
  ] as const) {
    const cornerX = left ? width - edge : edge,
      cornerY = top ? height - edge : edge;
    pen.beginPath();
    pen.moveTo(cornerX + (left ? -arm : arm), cornerY);
    pen.lineTo(cornerX, cornerY);
    pen.lineTo(cornerX, cornerY + (top ? -arm : arm));
    pen.stroke();
  }
  pen.font = `${width * 0.018}px monospace`;
  for (let row = 0; row < 7; row++) {
    const long = width * random.between(0.03, 0.14);
    pen.fillRect(edge * 1.5, height * 0.74 + row * width * 0.024, long, line * 2.4);
  }
  pen.shadowColor = "transparent";
  pen.globalAlpha = 0.1;
  for (let row = 0; row < height; row += 6) pen.fillRect(0, row, width, 1.4);
  pen.globalAlpha = 1;
}

/** Toothed wheels in the corners. */
function gears({ pen, width, height, random }: Sheet) {
  const unit = Math.min(width, height);
  for (const [x, y, part] of [
    [0.02, 0.05, 0.2],
    [0.21, -0.02, 0.11],
    [0.98, 0.95, 0.24],
    [0.76, 1.01, 0.12],
    [0.99, 0.72, 0.09],
  ] as const) {
    const size = unit * part,
      teeth = Math.round(size / (unit * 0.011)),
      turn = random.next();
    pen.save();
    pen.translate(x * width, y * height);
    pen.rotate(turn);
    pen.beginPath();
    for (let tooth = 0; tooth < teeth * 4; tooth++) {
      const reach = tooth % 4 < 2 ? size : size * 0.88;
      const angle = (tooth / (teeth * 4)) * Math.PI * 2;
      pen.lineTo(Math.cos(angle) * reach, Math.sin(angle) * reach);
    }
    pen.closePath();
    for (let hole = 0; hole < 5; hole++) {
      const angle = (hole / 5) * Math.PI * 2;
      const holeX = Math.cos(angle) * size * 0.52,
        holeY = Math.sin(angle) * size * 0.52;
      pen.moveTo(holeX + size * 0.19, holeY);
      pen.arc(holeX, holeY, size * 0.19, 0, Math.PI * 2);
    }
    pen.shadowColor = "rgba(0,0,0,0.6)";
    pen.shadowBlur = unit * 0.03;
    pen.fillStyle = ramp(
      pen,
      [-size, -size],
      [size, size],
      [0, "#f0c878"],
      [0.45, "#8a5a24"],
      [0.6, "#c99448"],
      [1, "#4a2a10"],
    );
    pen.fill("evenodd");
    pen.restore();
  }
}

/** A title above all else, one line for each of its parts. */
function printTitle({ pen, width, height, title }: Sheet) {
  const lines = title.split(/[，、\s]+/).slice(0, 3);
  const longest = Math.max(...lines.map((line) => [...line].length));
  const size = Math.min((width * 0.88) / longest, (height * 0.2) / lines.length ** 0.6);
  const top = height * 0.05,
    foot = top + size * 1.16 * lines.length;
  pen.fillStyle = fall(pen, 0, foot * 1.5, "rgba(10,8,20,0.66)", "rgba(10,8,20,0)");
  pen.fillRect(0, 0, width, foot * 1.5);
  pen.font = `900 ${size}px ${family("serif", title)}`;
  pen.textAlign = "center";
  pen.textBaseline = "middle";
  pen.shadowColor = "rgba(0,0,0,0.55)";
  pen.shadowBlur = size * 0.16;
  pen.fillStyle = fall(pen, top, foot, "#fffdf4", "#ffd27a");
  for (const [index, line] of lines.entries())
    pen.fillText(line, width / 2, top + size * (0.6 + 1.16 * index));
  pen.shadowColor = "transparent";
}
