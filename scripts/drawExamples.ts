import { mkdirSync, readFileSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import { type Canvas, createCanvas, type Image, loadImage } from "@napi-rs/canvas";
import { editExamples } from "@/pictures/instruction/editExamples";
import { interiorCatalog } from "@/pictures/interior/interiorCatalog";
import { createEasel, type Job, type JobOf } from "../studio/studio";

type Change = JobOf<"retouch">["change"];

/** Draws what the pages of the tools show that change a photo: each example as the tool itself makes it. */
const easel = createEasel(4);
const root = join(__dirname, "..");
const files = join(root, "service/assets/files");
const portrait = { width: 720, height: 960 };
const place = { width: 1200, height: 900 };

const paint = (text: string, seed: number) =>
  easel.draw({ kind: "picture", text, seed, ...portrait });
const retouch = (photo: Uint8Array, change: Change) =>
  easel.draw({ kind: "retouch", photo, change });

async function drawn(name: string, { width, height }: typeof place): Promise<Uint8Array> {
  const source = readFileSync(join(root, "assets/sources/edits", `${name}.svg`), "utf8");
  const sized = source.replace("<svg ", `<svg width="${width}" height="${height}" `);
  const canvas = createCanvas(width, height);
  canvas.getContext("2d").drawImage(await loadImage(Buffer.from(sized)), 0, 0, width, height);
  return canvas.encode("jpeg", 94);
}

/** People far behind whoever the photo is about. */
async function withPassersBy(): Promise<Uint8Array> {
  const canvas = createCanvas(portrait.width, portrait.height);
  const pen = canvas.getContext("2d");
  pen.drawImage(await loadImage(await paint("海边 白天 风景", 4)), 0, 0);
  const people: [text: string, seed: number, left: number, top: number, size: number][] = [
    ["年轻男子 卫衣 全身 白色背景", 3, -130, 470, 0.44],
    ["女士 连衣裙 全身 白色背景", 9, 520, 480, 0.42],
    ["姑娘 长裙 半身 白色背景", 7, 0, 60, 1],
  ];
  for (const [text, seed, left, top, size] of people) {
    const person = await loadImage(await retouch(await paint(text, seed), { kind: "cutout" }));
    pen.drawImage(person, left, top, portrait.width * size, portrait.height * size);
  }
  return canvas.encode("jpeg", 94);
}

const shipped = (name: string) => async () =>
  readFileSync(join(root, "assets/orlim-apk/repair", `${name}.jpg`));

/** The photos before they are changed: painted from words, or what else they come from. */
const photos: Record<number, [text: string, seed: number] | (() => Promise<Uint8Array>)> = {
  27014: shipped("ic_quality_before"),
  27013: shipped("ic_repair_before"),
  27012: ["小女孩 黄色毛衣 公园 全身", 9],
  27015: ["小木屋 森林 夏天", 5],
  27010: withPassersBy,
  27007: ["短发女生 毛衣 花园 白天 特写", 4],
  27004: ["年轻女子 长发 衬衫 室内 特写", 6],
  27005: ["年轻女子 丸子头 毛衣 室内 特写", 12],
  27006: ["年轻女子 长裙 室内 半身", 8],
  27008: ["年轻女子 长发 毛衣 花园 特写", 16],
  27009: ["年轻女子 连衣裙 草原 半身", 14],
  27003: ["年轻男子 衬衫 室内 特写", 7],
  27002: ["小猫 花园", 13],
  27001: () =>
    easel.draw({ kind: "poster", text: "咖啡海报，标题“街角茶铺”", seed: 3, ...portrait }),
  28128: ["樱桃 白色背景", 1],
  28125: ["沙发 白色背景", 2],
  28127: ["西瓜 白色背景", 3],
  28124: ["露营车 白色背景", 4],
  28126: () => drawn("case", portrait),
  28123: () => drawn("bag", portrait),
  28122: ["包子 白色背景", 7],
  29006: ["年轻女子 长发 连衣裙 白色背景 特写", 21],
  29002: ["年轻女子 短发 西装 白色背景 特写", 22],
  29001: ["年轻女子 丸子头 毛衣 室内 特写", 23],
  29003: ["年轻男子 短发 衬衫 白色背景 特写", 24],
  29007: ["女士 盘发 衬衫 办公室 特写", 25],
  29004: ["年轻女子 长发 毛衣 花园 特写", 26],
  29005: ["年轻男子 大衣 城市 夜晚 特写", 27],
};

/** In the shape of the cards: what is taller shows its upper part. */
function asCard(picture: Image, { width, height } = { width: 480, height: 640 }): Canvas {
  const canvas = createCanvas(width, height);
  const size = Math.max(width / picture.width, height / picture.height);
  const [across, down] = [picture.width * size, picture.height * size];
  const pen = canvas.getContext("2d");
  pen.imageSmoothingQuality = "high";
  pen.drawImage(picture, (width - across) / 2, Math.min(0, (height - down) * 0), across, down);
  return canvas;
}

async function save(path: string, picture: Uint8Array, size?: { width: number; height: number }) {
  const file = join(files, path);
  mkdirSync(join(file, ".."), { recursive: true });
  writeFileSync(file, await asCard(await loadImage(picture), size).encode("jpeg", 82));
}

const kinds = { 311: "edit", 419: "details", 420: "makeover" } as const;

async function drawExample(tool: keyof typeof kinds, id: number, prompt: string) {
  const photo = photos[id];
  if (!photo) throw new Error(`nothing says what the example ${id} shows`);
  const before = await (typeof photo === "function" ? photo() : paint(...photo));
  await save(`image-edits/${id}-before.jpg`, before);
  await save(`image-edits/${id}-after.jpg`, await retouch(before, { kind: kinds[tool], text: prompt }));
}

const wanted = process.argv.slice(2).map(Number);
const isWanted = (id: number) => wanted.length === 0 || wanted.includes(id);

async function drawExamples() {
  const all = ([311, 419, 420] as const).flatMap((tool) =>
    editExamples[tool].filter(({ id }) => isWanted(id)).map((row) => ({ tool, ...row })),
  );
  for (const result of await Promise.allSettled(all.map(({ tool, id, prompt }) => drawExample(tool, id, prompt).catch((e) => { throw new Error(`${id} ${e}`); }))))
    if (result.status === "rejected") console.error(result.reason);
}

drawExamples().finally(() => easel.close());
