import { type Canvas, createCanvas, type SKRSContext2D } from "@napi-rs/canvas";
import { readBrief, type Wish } from "../picture/brief";
import { paint } from "../picture/picture";
import { type Colour, css, mix, scale, tone, white } from "../renderer/colour";
import { family, type Typeface } from "../renderer/fonts";
import { disc, fall, flow, oval, ramp, spot } from "../renderer/paint";
import { createRandom, type Random } from "../renderer/random";
import { dots } from "../renderer/sculpt";

interface Sheet {
  pen: SKRSContext2D;
  width: number;
  height: number;
  /** The middle of the sign and half of its width. */
  x: number;
  y: number;
  size: number;
  sign: string;
  /** What stands behind it. */
  scene: string;
  seed: number;
  random: Random;
}

const gold = tone(0.84, 0.12, 82);
const cream = tone(0.96, 0.025, 85);
const red = tone(0.52, 0.2, 27);
const ink = tone(0.2, 0.01, 60);

const shining = ({ pen, x, y }: Sheet, size: number) =>
  ramp(
    pen,
    [x - size, y - size],
    [x + size, y + size],
    [0, css(mix(gold, white, 0.6))],
    [0.45, css(gold)],
    [0.55, css(scale(gold, 0.5))],
    [1, css(mix(gold, white, 0.25))],
  );

function circle({ pen, x, y }: Sheet, size: number) {
  pen.beginPath();
  pen.arc(x, y, size, 0, 7);
}

/** Throws a shadow below all that is drawn. */
function raised({ pen, size }: Sheet, draw: () => void) {
  pen.save();
  pen.shadowColor = "rgba(10,4,8,0.55)";
  pen.shadowBlur = size * 0.18;
  pen.shadowOffsetY = size * 0.07;
  draw();
  pen.restore();
}

function write(
  sheet: Sheet,
  letter: number,
  fill: string | ReturnType<typeof ramp>,
  face: Typeface = "brush",
) {
  const { pen, x, y, sign } = sheet;
  pen.font = `900 ${letter}px ${family(face, sign)}`;
  pen.textAlign = "center";
  pen.textBaseline = "middle";
  pen.fillStyle = fill;
  pen.fillText(sign, x, y + letter * 0.03);
}

const backdrop = ({ scene, seed, width, height }: Sheet) =>
  paint(readBrief(scene, seed), width, height);

/** The scene, darker and softer, so that the sign stands out. */
function behind(sheet: Sheet, shade: Colour, strength: number, blur = 0) {
  const { pen, width, height } = sheet;
  const edge = width * blur * 3;
  pen.filter = blur > 0 ? `blur(${width * blur}px)` : "none";
  // Larger than its place, so that no edge shines through.
  pen.drawImage(backdrop(sheet), -edge, -edge, width + 2 * edge, height + 2 * edge);
  pen.filter = "none";
  pen.fillStyle = css(shade, strength);
  pen.fillRect(0, 0, width, height);
}

/** Rice paper with its fibres. */
function paper({ pen, width, height, random }: Sheet, colour = cream) {
  pen.fillStyle = fall(pen, 0, height, css(colour), css(scale(colour, 0.86)));
  pen.fillRect(0, 0, width, height);
  for (let fibre = 0; fibre < 260; fibre++) {
    const x = random.next() * width,
      y = random.next() * height,
      long = width * random.between(0.01, 0.05);
    pen.strokeStyle = css(scale(colour, random.chance(0.5) ? 0.6 : 1.2), 0.18);
    pen.lineWidth = width * 0.0014;
    pen.stroke(
      flow([
        [x, y],
        [x + long * 0.5, y + long * random.between(-0.4, 0.4)],
        [x + long, y],
      ]),
    );
  }
}

/** A square seal, its sign cut out of the red. */
function seal(sheet: Sheet, x: number, y: number, half: number, sign = sheet.sign) {
  const { pen } = sheet;
  pen.fillStyle = css(red, 0.94);
  pen.beginPath();
  pen.roundRect(x - half, y - half, half * 2, half * 2, half * 0.14);
  pen.fill();
  write({ ...sheet, x, y, sign }, half * 1.7, css(cream));
}

const landscape = (sheet: Sheet, style: string) => `${sheet.scene} ${style}`;

/** Ways to show a family's name. */
const designs = {
  /** Gold on lacquer, with curled clouds around the rim. */
  medallion(sheet) {
    const { pen, x, y, size, random } = sheet;
    const deep = tone(0.24, 0.08, random.pick([25, 255, 165, 300, 60]));
    behind(sheet, deep, 0.4);
    spot(pen, x, y, size * 1.9, size * 1.9, gold, 0.45);
    raised(sheet, () => {
      pen.fillStyle = fall(
        pen,
        y - size,
        y + size,
        css(mix(deep, gold, 0.12)),
        css(scale(deep, 0.5)),
      );
      circle(sheet, size);
      pen.fill();
    });
    for (const [part, thick] of dots`1 0.035, 0.9 0.012`) {
      pen.strokeStyle = shining(sheet, size);
      pen.lineWidth = size * thick;
      circle(sheet, size * part);
      pen.stroke();
    }
    cloudRim(sheet, random.between(0, 6));
    raised(sheet, () => write(sheet, size * 1.25, shining(sheet, size * 0.6)));
  },

  /** A great brush on rice paper, a red sun and a seal. */
  brush(sheet) {
    const { pen, width, height, x, y, size, random } = sheet;
    paper(sheet);
    const sunX = x + size * random.pick([-0.55, 0.55]);
    pen.fillStyle = css(red, 0.88);
    circle({ ...sheet, x: sunX, y: y - size * 0.62 }, size * 0.52);
    pen.fill();
    pen.globalCompositeOperation = "multiply";
    pen.globalAlpha = 0.75;
    const hills = paint(
      readBrief(landscape(sheet, "水墨"), sheet.seed),
      width,
      Math.round(height / 2),
    );
    pen.drawImage(hills, 0, height * 0.56, width, height * 0.44);
    pen.globalCompositeOperation = "source-over";
    pen.globalAlpha = 1;
    pen.fillStyle = fall(pen, height * 0.55, height * 0.7, css(cream), css(cream, 0));
    pen.fillRect(0, height * 0.55, width, height * 0.15);
    write(sheet, size * 1.9, css(ink, 0.96));
    for (let drop = 0; drop < 26; drop++) {
      pen.fillStyle = css(ink, 0.85);
      const far = size * random.between(0.7, 1.3),
        angle = random.between(0, 6.3);
      disc(
        pen,
        x + Math.cos(angle) * far,
        y + Math.sin(angle) * far,
        size * random.next() ** 4 * 0.06,
      );
    }
    seal(sheet, x + size * 0.92, y + size * 0.95, size * 0.15, "氏");
  },

  /** Blue painting on white porcelain. */
  porcelain(sheet) {
    const { pen, x, y, size, random } = sheet;
    const blue = tone(0.42, 0.14, 262),
      glaze = tone(0.97, 0.012, 240);
    behind(sheet, tone(0.5, 0.06, 250), 0.35, 0.012);
    raised(sheet, () => {
      pen.fillStyle = ramp(
        pen,
        [x - size, y - size],
        [x + size, y + size],
        [0, css(white)],
        [0.6, css(glaze)],
        [1, css(tone(0.8, 0.03, 250))],
      );
      circle(sheet, size * 1.08);
      pen.fill();
    });
    for (const [part, thick] of dots`1.03 0.03, 0.97 0.01, 0.72 0.014, 0.68 0.006`) {
      pen.strokeStyle = css(blue, 0.9);
      pen.lineWidth = size * thick;
      circle(sheet, size * part);
      pen.stroke();
    }
    const petals = 12;
    for (let flower = 0; flower < petals; flower++) {
      const angle = (flower / petals) * Math.PI * 2 + random.between(-0.03, 0.03);
      pen.save();
      pen.translate(x + Math.cos(angle) * size * 0.845, y + Math.sin(angle) * size * 0.845);
      pen.rotate(angle);
      for (let petal = 0; petal < 5; petal++) {
        pen.rotate(1.2566);
        pen.fillStyle = css(mix(blue, white, 0.15 * (petal % 3)), 0.85);
        oval(pen, size * 0.05, 0, size * 0.05, size * 0.03);
      }
      pen.restore();
      pen.strokeStyle = css(blue, 0.7);
      pen.lineWidth = size * 0.012;
      pen.beginPath();
      pen.arc(x, y, size * (flower % 2 ? 0.8 : 0.89), angle + 0.12, angle + 0.38);
      pen.stroke();
    }
    write(sheet, size * 1.02, css(blue));
    pen.fillStyle = ramp(
      pen,
      [x - size, y - size],
      [x, y],
      [0, css(white, 0.5)],
      [0.7, css(white, 0)],
    );
    circle(sheet, size);
    pen.fill();
  },

  /** Carved jade on a red cord. */
  jade(sheet) {
    const { pen, x, y, size, height } = sheet;
    const green = tone(0.74, 0.09, 160);
    behind(sheet, tone(0.25, 0.05, 170), 0.45, 0.01);
    pen.strokeStyle = css(red);
    pen.lineWidth = size * 0.045;
    pen.stroke(flow(dots`${x} -10, ${x} ${y - size}`));
    pen.lineWidth = size * 0.014;
    for (let thread = -9; thread <= 9; thread++)
      pen.stroke(
        flow(
          dots`${x} ${y + size * 1.1}, ${x + thread * size * 0.022} ${y + size * 1.5}, ${x + thread * size * 0.03} ${Math.min(height, y + size * 1.9)}`,
        ),
      );
    raised(sheet, () => {
      pen.fillStyle = ramp(
        pen,
        [x - size, y - size],
        [x + size, y + size],
        [0, css(mix(green, white, 0.65))],
        [0.5, css(green)],
        [1, css(scale(green, 0.45))],
      );
      circle(sheet, size);
      pen.fill();
    });
    pen.lineWidth = size * 0.035;
    for (const part of [0.93, 0.78]) {
      pen.strokeStyle = css(scale(green, 0.55), 0.8);
      circle(sheet, size * part);
      pen.stroke();
    }
    pen.fillStyle = css(mix(green, white, 0.45));
    for (const [dx, dy] of dots`0 -1.04, 0 1.04`) {
      circle({ ...sheet, x: x + dx * size, y: y + dy * size }, size * 0.09);
      pen.fill();
    }
    pen.shadowColor = css(white, 0.8);
    pen.shadowOffsetY = size * 0.012;
    pen.shadowOffsetX = size * 0.012;
    write(sheet, size * 1.15, css(scale(green, 0.3)));
    pen.shadowColor = "transparent";
  },

  /** A red lantern in the night. */
  lantern(sheet) {
    const { pen, x, y, size } = sheet;
    behind(sheet, tone(0.2, 0.07, 290), 0.3, 0.008);
    spot(pen, x, y, size * 2.2, size * 2.2, tone(0.8, 0.17, 50), 0.75);
    pen.strokeStyle = css(gold);
    pen.lineWidth = size * 0.03;
    pen.stroke(flow(dots`${x} -10, ${x} ${y - size}`));
    const wide = size * 1.12,
      tall = size * 0.95;
    for (let rib = 6; rib >= 0; rib--) {
      const part = Math.sin((rib / 6) * (Math.PI / 2));
      pen.fillStyle = css(mix(tone(0.62, 0.22, 33), tone(0.42, 0.18, 25), part));
      oval(pen, x, y, Math.max(1, wide * part), tall);
      pen.strokeStyle = css(tone(0.78, 0.15, 60), 0.45);
      pen.lineWidth = size * 0.01;
      pen.stroke();
    }
    spot(pen, x, y, size * 0.95, size * 0.85, tone(0.86, 0.16, 70), 0.7);
    pen.fillStyle = shining(sheet, size);
    for (const side of [-1, 1]) {
      pen.beginPath();
      pen.roundRect(
        x - size * 0.44,
        y + side * tall * 0.97 - size * 0.07,
        size * 0.88,
        size * 0.14,
        size * 0.04,
      );
      pen.fill();
    }
    pen.strokeStyle = css(gold);
    for (let thread = -6; thread <= 6; thread++)
      pen.stroke(
        flow(
          dots`${x + thread * size * 0.03} ${y + tall}, ${x + thread * size * 0.035} ${y + tall + size * 0.62}`,
        ),
      );
    raised(sheet, () => write(sheet, size * 1.15, shining(sheet, size * 0.6)));
  },

  /** Cut from red paper, with flowers all around. */
  papercut(sheet) {
    const { pen, x, y, size, random } = sheet;
    paper(sheet, tone(0.94, 0.035, 75));
    raised(sheet, () => {
      pen.fillStyle = css(red);
      pen.beginPath();
      for (let step = 0; step <= 240; step++) {
        const angle = (step / 240) * Math.PI * 2;
        const far = size * (1.14 + 0.07 * Math.abs(Math.sin(angle * 8)));
        pen.lineTo(x + Math.cos(angle) * far, y + Math.sin(angle) * far);
      }
      pen.fill();
    });
    const hole = css(tone(0.93, 0.035, 75));
    pen.fillStyle = hole;
    const count = random.pick([8, 10, 12]);
    for (let flower = 0; flower < count; flower++) {
      const angle = (flower / count) * Math.PI * 2;
      pen.save();
      pen.translate(x + Math.cos(angle) * size * 0.94, y + Math.sin(angle) * size * 0.94);
      pen.rotate(angle);
      for (let petal = 0; petal < 6; petal++) {
        pen.rotate(Math.PI / 3);
        oval(pen, size * 0.075, 0, size * 0.055, size * 0.022);
      }
      pen.restore();
    }
    for (let notch = 0; notch < 40; notch++) {
      const angle = (notch / 40) * Math.PI * 2;
      pen.save();
      pen.translate(x + Math.cos(angle) * size * 0.76, y + Math.sin(angle) * size * 0.76);
      pen.rotate(angle);
      oval(pen, 0, 0, size * 0.05, size * 0.014);
      pen.restore();
    }
    circle(sheet, size * 0.66);
    pen.fill();
    write(sheet, size * 1.05, css(red), "serif");
  },

  /** A folding fan with a landscape. */
  fan(sheet) {
    const { pen, x, y, size, width } = sheet;
    behind(sheet, tone(0.3, 0.05, 40), 0.35, 0.014);
    const foot = y + size * 0.95,
      far = Math.min(size * 1.85, (width * 0.49) / Math.sin(1.1)),
      near = far * 0.36;
    const spread = (out: number) => {
      pen.beginPath();
      pen.arc(x, foot, far, -Math.PI / 2 - 1.1, -Math.PI / 2 + 1.1);
      pen.arc(x, foot, out, -Math.PI / 2 + 1.1, -Math.PI / 2 - 1.1, true);
      pen.closePath();
    };
    raised(sheet, () => {
      spread(near);
      pen.fillStyle = css(cream);
      pen.fill();
    });
    pen.save();
    spread(near);
    pen.clip();
    pen.globalAlpha = 0.55;
    pen.drawImage(backdrop(sheet), x - far, foot - far, far * 2, far * 2.66);
    pen.globalAlpha = 1;
    for (let rib = 0; rib < 24; rib++) {
      const angle = -Math.PI / 2 - 1.1 + (rib / 23) * 2.2;
      pen.strokeStyle = rib % 2 ? css(white, 0.35) : css(ink, 0.18);
      pen.lineWidth = size * 0.03;
      pen.stroke(
        flow(dots`${x} ${foot}, ${x + Math.cos(angle) * far} ${foot + Math.sin(angle) * far}`),
      );
    }
    pen.restore();
    pen.strokeStyle = css(tone(0.35, 0.06, 45));
    pen.lineWidth = size * 0.045;
    for (let rib = 0; rib < 12; rib++) {
      const angle = -Math.PI / 2 - 1.1 + (rib / 11) * 2.2;
      pen.stroke(
        flow(dots`${x} ${foot}, ${x + Math.cos(angle) * near} ${foot + Math.sin(angle) * near}`),
      );
    }
    pen.fillStyle = css(gold);
    circle({ ...sheet, y: foot }, size * 0.07);
    pen.fill();
    write({ ...sheet, y: foot - far * 0.67 }, far * 0.56, css(ink, 0.95));
    seal(sheet, x + far * 0.44, foot - far * 0.52, size * 0.1, "氏");
  },

  /** Tubes of light on a wall at night. */
  neon(sheet) {
    const { pen, size, random } = sheet;
    behind(sheet, tone(0.14, 0.05, 285), 0.5, 0.01);
    const hue = random.pick([350, 200, 320, 150]);
    const glow = tone(0.75, 0.19, hue),
      other = tone(0.82, 0.14, hue + 150);
    const tubes: [() => void, Colour][] = [
      [() => circle(sheet, size * 1.02), other],
      [() => circle(sheet, size * 0.94), glow],
    ];
    for (const [path, colour] of tubes)
      for (const [thick, alpha] of dots`0.14 0.16, 0.07 0.35, 0.026 1`) {
        path();
        pen.strokeStyle = css(thick < 0.03 ? mix(colour, white, 0.65) : colour, alpha);
        pen.lineWidth = size * thick;
        pen.stroke();
      }
    const letter = size * 1.2;
    pen.shadowColor = css(glow);
    pen.shadowBlur = size * 0.3;
    for (let layer = 0; layer < 3; layer++) write(sheet, letter, css(glow));
    pen.shadowColor = "transparent";
    write(sheet, letter * 0.995, css(mix(glow, white, 0.72)));
  },

  /** A landscape seen through the sign. */
  vista(sheet) {
    const { pen, width, height, x, y, size } = sheet;
    paper(sheet);
    const letter = size * 2.3;
    const filled = createCanvas(width, height);
    const cut = filled.getContext("2d");
    write({ ...sheet, pen: cut }, letter, "#000");
    cut.globalCompositeOperation = "source-in";
    cut.filter = "saturate(1.7) contrast(1.5) brightness(0.52)";
    cut.drawImage(backdrop(sheet), 0, 0);
    raised(sheet, () => pen.drawImage(filled, 0, 0));
    const saying = "源远流长";
    pen.font = `${size * 0.13}px ${family("serif", saying)}`;
    pen.textAlign = "center";
    pen.fillStyle = css(ink, 0.8);
    pen.letterSpacing = `${size * 0.09}px`;
    pen.fillText(saying, x, y + size * 1.45);
    pen.letterSpacing = "0px";
    seal(sheet, x, y - size * 1.42, size * 0.13, "姓");
  },

  /** A small friend who holds up the name. */
  friend(sheet) {
    const { pen, width, x, height, size } = sheet;
    pen.drawImage(backdrop(sheet), 0, 0);
    const middle = height * 0.8,
      half = size * 0.56;
    raised(sheet, () => {
      pen.fillStyle = css(red);
      pen.beginPath();
      pen.moveTo(x, middle - half * 1.3);
      pen.lineTo(x + half * 1.3, middle);
      pen.lineTo(x, middle + half * 1.3);
      pen.lineTo(x - half * 1.3, middle);
      pen.closePath();
      pen.fill();
    });
    pen.strokeStyle = shining({ ...sheet, y: middle }, half);
    pen.lineWidth = width * 0.009;
    pen.stroke();
    write({ ...sheet, y: middle }, half * 1.15, shining({ ...sheet, y: middle }, half * 0.6));
  },
} satisfies Record<string, (sheet: Sheet) => void>;

type Design = keyof typeof designs;

const named: [RegExp, Design][] = [
  [/水墨|泼墨|书法/, "brush"],
  [/青花/, "porcelain"],
  [/玉/, "jade"],
  [/灯笼/, "lantern"],
  [/剪纸|窗花/, "papercut"],
  [/折扇/, "fan"],
  [/霓虹/, "neon"],
  [/字中/, "vista"],
  [/萌|宝宝/, "friend"],
];

/** A family's name as a picture for a profile; the words choose its make and what lies behind it. */
export function drawEmblem({
  text,
  seed,
  width,
  height,
  title = "",
}: Wish & { title?: string }): Canvas {
  const canvas = createCanvas(width, height);
  const design = named.find(([words]) => words.test(text))?.[1] ?? "medallion";
  designs[design]({
    pen: canvas.getContext("2d"),
    width,
    height,
    x: width / 2,
    y: height / 2,
    size: Math.min(width, height) * 0.4,
    sign: [...title][0] ?? "福",
    scene: design === "friend" ? text : `${text} 风景`,
    seed,
    random: createRandom(seed),
  });
  return canvas;
}

/** Curled clouds around a ring. */
function cloudRim(sheet: Sheet, turn: number) {
  const { pen, x, y, size } = sheet;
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
