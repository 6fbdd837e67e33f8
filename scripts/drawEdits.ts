import { writeFileSync } from "node:fs";
import { join } from "node:path";
import { createCanvas, type Image, loadImage } from "@napi-rs/canvas";
import { createEasel, type JobOf } from "../studio/studio";
import { between, type Pen, screen, shoot } from "./guideFilm";

type Change = JobOf<"retouch">["change"];

const easel = createEasel(3);
const assets = join(__dirname, "../assets/orlim-apk");

const paint = (text: string, seed: number, width: number, height: number) =>
  easel.draw({ kind: "picture", text, seed, width, height });
const retouch = (photo: Uint8Array, change: Change) =>
  easel.draw({ kind: "retouch", photo, change });

/** Gives the same numbers each time, so that the pictures stay as they are. */
function dice(state: number) {
  return (most = 1) => {
    state = (state * 1_103_515_245 + 12_345) % 2 ** 31;
    return (state / 2 ** 31) * most;
  };
}

const photo = { width: 845, height: 1002 };
const paper = "#faf5e8";
const page = "#111315";

/** A photo as it comes out of an old album: brown and pale, with folds, scratches and dust. */
async function wornOut(fresh: Uint8Array): Promise<Uint8Array> {
  const { width, height } = photo;
  const canvas = createCanvas(width, height);
  const pen = canvas.getContext("2d");
  const roll = dice(11);
  pen.filter = "grayscale(1) contrast(0.72) brightness(1.06) sepia(0.45) blur(0.6px)";
  pen.drawImage(await loadImage(fresh), 0, 0, width, height);
  pen.filter = "none";
  pen.strokeStyle = pen.fillStyle = paper;

  function scratch(x: number, y: number, angle: number, length: number, thick: number) {
    pen.lineWidth = thick;
    pen.beginPath();
    pen.moveTo(x, y);
    for (let done = 0; done < length; done += 12) {
      angle += roll(0.16) - 0.08;
      x += 12 * Math.cos(angle);
      y += 12 * Math.sin(angle);
      pen.lineTo(x, y);
    }
    pen.stroke();
  }

  for (const [top, thick] of [
    [0.13, 1.8],
    [0.74, 2.5],
  ] as const)
    scratch(0, height * top, 0.02, width * 1.1, thick);
  scratch(width * 0.86, 0, 1.6, height * 1.1, 2.2);
  for (let count = 0; count < 16; count++) {
    const side = count % 2 ? 0 : width * 0.78;
    scratch(side + roll(width * 0.2), roll(height), 1.2 + roll(0.8), 80 + roll(260), 0.9 + roll());
  }
  for (let count = 0; count < 90; count++) {
    const side = count % 2 ? 0 : width * 0.7;
    pen.beginPath();
    pen.arc(side + roll(width * 0.3), roll(height), 0.8 + roll(1.6), 0, 7);
    pen.fill();
  }
  return canvas.encode("jpeg", 90);
}

/** The photo as small as it once was sent. */
async function shrunk(fresh: Uint8Array): Promise<Uint8Array> {
  const canvas = createCanvas(photo.width / 4, photo.height / 4);
  const pen = canvas.getContext("2d");
  pen.imageSmoothingQuality = "high";
  pen.drawImage(await loadImage(fresh), 0, 0, canvas.width, canvas.height);
  return canvas.encode("jpeg", 82);
}

/** The colours of a photo, far behind it, which end in those of the page. */
async function drawGround(name: string, picture: Uint8Array) {
  const [width, height] = [390, 700];
  const canvas = createCanvas(width, height);
  const pen = canvas.getContext("2d");
  pen.filter = "blur(36px) brightness(0.6)";
  pen.drawImage(await loadImage(picture), -width / 2, -60, width * 2, height + 120);
  pen.filter = "none";
  const shade = pen.createLinearGradient(0, 0, 0, height);
  for (const [place, color] of [
    [0, page],
    [0.3, `${page}55`],
    [0.7, `${page}55`],
    [1, page],
  ] as const)
    shade.addColorStop(place, color);
  pen.fillStyle = shade;
  pen.fillRect(0, 0, width, height);
  writeFileSync(join(assets, "repair", `${name}_bg.jpg`), await canvas.encode("jpeg", 80));
}

async function drawPair(name: string, before: Uint8Array, change: Change) {
  const sides = { before, after: await retouch(before, change) };
  await drawGround(name, sides.after);
  for (const [side, content] of Object.entries(sides)) {
    const canvas = createCanvas(photo.width, photo.height);
    canvas.getContext("2d").drawImage(await loadImage(content), 0, 0, photo.width, photo.height);
    const file = join(assets, "repair", `${name}_${side}.jpg`);
    writeFileSync(file, await canvas.encode("jpeg", 80));
  }
}

function checker(pen: Pen) {
  const tile = 20;
  pen.fillStyle = "#1b1d1f";
  pen.fillRect(0, 0, screen.width, screen.height);
  pen.fillStyle = "#292c2e";
  for (let row = 0; row * tile < screen.height; row++)
    for (let left = (row % 2) * tile; left < screen.width; left += 2 * tile)
      pen.fillRect(left, row * tile, tile, tile);
}

const cover = (pen: Pen, picture: Image) =>
  pen.drawImage(picture, 0, 0, screen.width, screen.height);

/** The ground goes from top to bottom, and another one comes. */
async function shootCutout() {
  const { width, height } = screen;
  const fresh = await paint("姑娘 毛衣 花园 半身", 7, width, height);
  const [before, person, other] = await Promise.all([
    loadImage(fresh),
    loadImage(await retouch(fresh, { kind: "cutout" })),
    loadImage(await paint("海边 日落", 3, width, height)),
  ]);
  await shoot("koutu", 8, (pen, second) => {
    checker(pen);
    pen.globalAlpha = between(second, 4.4, 5.4);
    cover(pen, other);
    pen.globalAlpha = 1;
    cover(pen, person);
    const edge = height * between(second, 1.2, 3);
    if (edge < height) {
      pen.drawImage(before, 0, edge, width, height - edge, 0, edge, width, height - edge);
      pen.fillStyle = "#ffffff";
      if (edge > 0) pen.fillRect(0, edge - 1, width, 3);
    }
    pen.globalAlpha = between(second, 7.4, 8);
    cover(pen, before);
    pen.globalAlpha = 1;
  });
}

/** The photo steps back, and what is around it appears. */
async function shootExpansion() {
  const { width, height } = screen;
  // Whoever is on the photo stands at its lower edge, so that no part of them is missing.
  const inner = { width: 432, height: 768 };
  const [left, top] = [54, 192];
  const fresh = await paint("女生 衬衫 草原 全身", 4, inner.width, inner.height);
  const before = await loadImage(fresh);
  const whole = await loadImage(await retouch(fresh, { kind: "expand", width, height, left, top }));
  await shoot("kuotu", 8, (pen, second) => {
    const back = between(second, 1, 2.2) - between(second, 7.2, 8);
    const size = width / inner.width + (1 - width / inner.width) * back;
    const grown = between(second, 2.8, 4.8);
    checker(pen);
    pen.save();
    const [middle, centre] = [left + inner.width / 2, top + inner.height / 2];
    pen.translate(
      width / 2 + (middle - width / 2) * back,
      height / 2 + (centre - height / 2) * back,
    );
    pen.scale(size, size);
    pen.translate(-middle, -centre);
    pen.beginPath();
    pen.rect(
      left * (1 - grown),
      top * (1 - grown),
      inner.width + (width - inner.width) * grown,
      inner.height + (height - inner.height) * grown,
    );
    pen.clip();
    cover(pen, whole);
    pen.drawImage(before, left, top);
    pen.restore();
  });
}

async function drawAll() {
  const { width, height } = photo;
  await Promise.all([
    drawPair("ic_repair", await wornOut(await paint("姑娘 旗袍 室内 特写", 5, width, height)), {
      kind: "repair",
    }),
    drawPair("ic_quality", await shrunk(await paint("小猫 花园 特写", 4, width, height)), {
      kind: "sharpen",
    }),
    shootCutout(),
    shootExpansion(),
  ]);
  await easel.close();
}

drawAll();
