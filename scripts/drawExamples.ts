import { mkdirSync, readFileSync, writeFileSync } from "node:fs";
import { dirname, join } from "node:path";
import { type Canvas, createCanvas, loadImage } from "@napi-rs/canvas";
import { editExamples } from "@/pictures/instruction/editExamples";
import { interiorCatalog } from "@/pictures/interior/interiorCatalog";
import { interiorWish } from "../service/tools/edits/interiorWish";
import { createEasel, type JobOf } from "../studio/studio";
import { between, screen, shoot } from "./guideFilm";

type Change = JobOf<"retouch">["change"];
interface Size {
  width: number;
  height: number;
}

/**
 * What the tools show that change a photo: each picture is made as the tool itself makes it. With ids,
 * only theirs are drawn anew.
 */
const wanted = process.argv.slice(2).map(Number);
const isWanted = ({ id }: { id: number }) => wanted.length === 0 || wanted.includes(id);

const easel = createEasel(4);
const root = join(__dirname, "..");
const portrait = { width: 720, height: 960 };
const landscape = { width: 1200, height: 900 };

const paint = (text: string, seed: number) =>
  easel.draw({ kind: "picture", text, seed, ...portrait });
const retouch = (photo: Uint8Array, change: Change) =>
  easel.draw({ kind: "retouch", photo, change });

async function render(name: string, { width, height }: Size): Promise<Canvas> {
  const source = readFileSync(join(root, "assets/sources", `${name}.svg`), "utf8");
  const sized = source.replace("<svg ", `<svg width="${width}" height="${height}" `);
  const canvas = createCanvas(width, height);
  canvas.getContext("2d").drawImage(await loadImage(Buffer.from(sized)), 0, 0, width, height);
  return canvas;
}

const drawn = async (name: string, size: Size) =>
  (await render(`edits/${name}`, size)).encode("jpeg", 94);

/** Someone walks along the beach behind the one whom the photo is about. */
async function withPasserBy(): Promise<Uint8Array> {
  const { width, height } = portrait;
  const canvas = createCanvas(width, height);
  const pen = canvas.getContext("2d");
  pen.drawImage(await loadImage(await paint("海边 白天 风景", 4)), 0, 0);
  const people: [text: string, seed: number, left: number, top: number, size: number][] = [
    ["年轻男子 卫衣 全身 白色背景", 3, -110, 440, 0.5],
    ["姑娘 长裙 半身 白色背景", 7, 130, 130, 0.9],
  ];
  for (const [text, seed, left, top, size] of people) {
    const person = await loadImage(await retouch(await paint(text, seed), { kind: "cutout" }));
    pen.drawImage(person, left, top, width * size, height * size);
  }
  return canvas.encode("jpeg", 94);
}

const shipped = (name: string) => async () =>
  readFileSync(join(root, "assets/orlim-apk/repair", `${name}.jpg`));

/** The photos of the examples, by their ids: painted from words, or made otherwise. */
const photos: Record<number, [text: string, seed: number] | (() => Promise<Uint8Array>)> = {
  27014: shipped("ic_quality_before"),
  27013: shipped("ic_repair_before"),
  27012: ["小女孩 黄色毛衣 公园 全身", 12],
  27015: ["小木屋 森林 夏天", 5],
  27010: withPasserBy,
  27007: ["短发女生 毛衣 花园 白天 特写", 4],
  27004: ["年轻女子 长发 衬衫 室内 特写", 6],
  27005: ["年轻女子 丸子头 毛衣 室内 特写", 12],
  27006: ["年轻女子 长裙 室内 半身", 10],
  27008: ["年轻女子 丸子头 毛衣 室内 特写", 23],
  27009: ["年轻女子 连衣裙 草原 半身", 14],
  27003: ["年轻女子 棕色长发 蓝色毛衣 室内 特写", 17],
  27002: ["小猫 花园", 13],
  27001: () =>
    easel.draw({ kind: "poster", text: "咖啡海报，标题“街角茶铺”", seed: 3, ...portrait }),
  28128: ["一篮樱桃 白色背景", 2],
  28125: ["沙发 黑色背景", 2],
  28127: ["西瓜 白色背景", 3],
  28124: ["复古露营车 黑色背景", 3],
  28126: () => drawn("case", portrait),
  28123: () => drawn("bag", portrait),
  28122: ["包子 黑色背景", 12],
  29006: ["年轻女子 长发 连衣裙 白色背景 特写", 21],
  29002: ["年轻女子 短发 衬衫 白色背景 特写", 22],
  29001: ["年轻女子 马尾 毛衣 室内 特写", 31],
  29003: ["年轻男子 短发 衬衫 白色背景 特写", 24],
  29007: ["女士 盘发 衬衫 办公室 特写", 25],
  29004: ["年轻女子 长发 毛衣 花园 特写", 26],
  29005: ["年轻男子 衬衫 城市 夜晚 特写", 28],
};

/** Fills the size, and shows the upper part of what is taller. */
async function fitted(content: Uint8Array, { width, height }: Size): Promise<Canvas> {
  const picture = await loadImage(content);
  const canvas = createCanvas(width, height);
  const pen = canvas.getContext("2d");
  pen.imageSmoothingQuality = "high";
  const size = Math.max(width / picture.width, height / picture.height);
  const across = picture.width * size;
  pen.drawImage(picture, (width - across) / 2, 0, across, picture.height * size);
  return canvas;
}

function write(path: string, content: Uint8Array) {
  const file = join(root, path);
  mkdirSync(dirname(file), { recursive: true });
  writeFileSync(file, content);
}

async function save(name: string, content: Uint8Array, size: Size) {
  const picture = await fitted(content, size);
  write(`service/assets/files/${name}.jpg`, await picture.encode("jpeg", 82));
}

const kinds = { 311: "edit", 419: "details", 420: "makeover" } as const;

const drawExamples = ([311, 419, 420] as const).flatMap((tool) =>
  editExamples[tool].filter(isWanted).map(({ id, prompt }) => async () => {
    const photo = photos[id];
    if (!photo) throw new Error(`nothing says what the example ${id} shows`);
    const before = await (typeof photo === "function" ? photo() : paint(...photo));
    const after = await retouch(before, { kind: kinds[tool], text: prompt });
    const size = { width: 480, height: 640 };
    await save(`image-edits/${id}-before`, before, size);
    await save(`image-edits/${id}-after`, after, size);
  }),
);

/** What a scene shows that isn't a room. Nobody changes houses and yards: they stay as they are. */
const places: Record<number, string> = { 1: "house", 1103: "plan", 2: "yard" };
const stays = ({ id }: { id: number }) => id === 1 || id === 2;

const drawScenes = interiorCatalog.scenes.flatMap((scene, place) =>
  (isWanted(scene) ? scene.styles : []).map(({ id: styleId }, index) => async () => {
    const sceneId = scene.id;
    const before = await drawn(places[sceneId] ?? "room", landscape);
    const wish = interiorWish({ sceneId, styleId, custom: false, prompt: "" });
    const after = stays(scene) ? before : await retouch(before, { kind: "interior", ...wish });
    await save(`interior/${sceneId}-${styleId}`, after, { width: 228, height: 216 });
    // Scenes side by side should not look alike.
    if (index === place) await save(`interior/${sceneId}`, after, { width: 560, height: 420 });
  }),
);

/** A good photo to begin with. */
async function drawSample() {
  const [width, height] = [2010, 1332];
  const canvas = createCanvas(width, height);
  const pen = canvas.getContext("2d");
  pen.roundRect(0, 0, width, height, 36);
  pen.clip();
  const high = (width * 3) / 4;
  pen.drawImage(await render("edits/room", { width, height: high }), 0, (height - high) * 0.6);
  const [x, y] = [width - 70, height - 70];
  pen.fillStyle = "#1fa463";
  pen.beginPath();
  pen.arc(x, y, 40, 0, 7);
  pen.fill();
  pen.strokeStyle = "#fff";
  pen.lineWidth = 10;
  pen.beginPath();
  pen.moveTo(x - 18, y);
  pen.lineTo(x - 4, y + 15);
  pen.lineTo(x + 19, y - 14);
  pen.stroke();
  write("assets/orlim-apk/interior/upload-samples.png", await canvas.encode("png"));
}

/** The same room in one style after another. */
async function shootRoom() {
  const { width, height } = screen;
  const whole = await render("edits/room", { width: (2 * height * 4) / 3, height: 2 * height });
  const canvas = createCanvas(2 * width, 2 * height);
  canvas.getContext("2d").drawImage(whole, width - whole.width * 0.52, 0);
  const before = await canvas.encode("jpeg", 94);
  const wishes = ["北欧风", "原木风", "新中式"];
  const rooms = await Promise.all(
    wishes.map((wish) => retouch(before, { kind: "interior", scene: "客厅", wish })),
  );
  const views = await Promise.all([before, ...rooms, before].map((view) => loadImage(view)));
  await shoot("jiazhuang", 9, (pen, second) => {
    for (const [index, view] of views.entries()) {
      const start = 2 * index - 0.8;
      const edge = width * (index === 0 ? 1 : between(second, start, start + 1));
      if (edge === 0) continue;
      const shown = (view.width * edge) / width;
      pen.drawImage(view, 0, 0, shown, view.height, 0, 0, edge, height);
      pen.fillStyle = "#ffffff";
      if (edge < width) pen.fillRect(edge - 2, 0, 3, height);
    }
  });
}

/** The first page of the translator. */
async function drawTranslator() {
  const text =
    "旅行海报，标题“走到哪里，都听得懂”，副标题“你好 · Hello · こんにちは”，女生 手机 古镇 白天";
  const size = { width: 900, height: 1200 };
  await save(
    "translation/cover",
    await easel.draw({ kind: "poster", text, seed: 6, ...size }),
    size,
  );
  for (const id of [335, 336, 337]) {
    const isWide = id === 337;
    const cover = { width: isWide ? 1035 : 507, height: isWide ? 202 : 236 };
    for (const [name, box] of Object.entries({ cover, icon: { width: 192, height: 192 } })) {
      const picture = await render(`translate/${id}-${name}`, box);
      write(`service/assets/files/translation/${id}-${name}.png`, await picture.encode("png"));
    }
  }
}

async function drawAll() {
  const others = wanted.length === 0 ? [drawSample, shootRoom, drawTranslator] : [];
  await Promise.all([...drawExamples, ...drawScenes, ...others].map((draw) => draw()));
}

drawAll().finally(() => easel.close());
