import { mkdirSync, readFileSync, writeFileSync } from "node:fs";
import { dirname, join } from "node:path";
import { createCanvas, loadImage } from "@napi-rs/canvas";
import { createEasel } from "../studio/studio";

type Drawing = { source: string; file: string; width: number; height?: number };

const tabs = ["home", "discover", "message", "user"].flatMap((tab) => [
  `tabs/${tab}-selected`,
  `tabs/${tab}-idle`,
]);
const shortcuts = ["folder", "collect", "interest", "concat"];
const callButtons = ["ic_mute", "ic_muted", "ic_phone_close"];
const agentIcons = ["menu", "add", "keyboard", "microphone", "camera", "gallery", "setting"];

const translateIcons = [
  ...["microphone", "split", "trans", "tscy_mic", "tscy_horn", "tscy_play", "snapshot"],
  ...["gallery", "audio", "light_auto", "light_on", "light_off"],
];

/** What isn't needed at once comes from the service. */
const linkHelp = "../service/assets/files/static/img";

const lumoEntries = "../service/assets/files/home/lumo";

/** The pictures that ship with the app, each drawn from its source at the size that phones need. */
const drawings: Drawing[] = [
  { source: "brand", file: "brand-day.png", width: 256 },
  { source: "brand", file: "icon.png", width: 512 },
  { source: "brand", file: "../public/icon.png", width: 64 },
  { source: "icon-foreground", file: "icon-foreground.png", width: 432 },
  { source: "orb", file: "assistant-ai-orb-open-v1.png", width: 360 },
  ...tabs.map((tab) => ({ source: tab, file: `${tab}.png`, width: 69 })),
  { source: "home/all", file: "home/all.png", width: 96 },
  { source: "home/backdrop", file: "home/backdrop.png", width: 562, height: 156 },
  { source: "home/drama", file: "home/drama.jpg", width: 540, height: 270 },
  { source: "home/theatre", file: "home/theatre.jpg", width: 540, height: 270 },
  { source: "account/vip_bg", file: "orlim-apk/account/vip_bg.png", width: 374, height: 307 },
  ...shortcuts.map((name) => ({
    source: `account/${name}`,
    file: `orlim-apk/account/${name}.png`,
    width: 96,
  })),
  { source: "agent/empty_bg", file: "orlim-apk/agent/empty_bg.png", width: 1125, height: 861 },
  { source: "agent/empty_title", file: "orlim-apk/agent/empty_title.png", width: 780, height: 198 },
  { source: "agent/submit", file: "orlim-apk/agent/submit.png", width: 96 },
  ...agentIcons.map((name) => ({
    source: `agent/${name}`,
    file: `orlim-apk/agent/${name}.png`,
    width: 72,
  })),
  { source: "call/ic_bg", file: "orlim-apk/voice-call/ic_bg.png", width: 390, height: 780 },
  ...callButtons.map((name) => ({
    source: `call/${name}`,
    file: `orlim-apk/voice-call/${name}.png`,
    width: 216,
  })),
  {
    source: "fashion/ai_model_title",
    file: "orlim-apk/fashion/ai_model_title.png",
    width: 180,
    height: 129,
  },
  { source: "video/ic_empty", file: "orlim-apk/video/ic_empty.png", width: 270, height: 240 },
  { source: "poster/example_bg", file: "orlim-apk/poster/example_bg.png", width: 860, height: 348 },
  { source: "poster/example", file: "orlim-apk/poster/example.png", width: 432, height: 54 },
  { source: "poster/add", file: "orlim-apk/poster/add.png", width: 96 },
  { source: "agent/submit", file: "orlim-apk/poster/send.png", width: 96 },
  { source: "ppt/avatar", file: "orlim-apk/ppt/avatar.png", width: 480, height: 360 },
  { source: "agent/submit", file: "orlim-apk/ppt/send.png", width: 96 },
  { source: "ppt/disable_send", file: "orlim-apk/ppt/disable_send.png", width: 96 },
  ...translateIcons.map((name) => ({
    source: `translate/${name}`,
    file: `orlim-apk/translate/${name}.png`,
    width: name === "snapshot" ? 228 : 96,
  })),
  ...["left", "right"].map((side) => ({
    source: `lumo/${side}`,
    file: `lumo-apk/home_primary_action_${side}_background.png`,
    width: 510,
    height: 250,
  })),
  { source: "lumo/product", file: "lumo-product.png", width: 228 },
  ...[15, 34, 19, 18, 16, 17, 20, 22].map((entry) => ({
    source: `lumo/${entry}`,
    file: `${lumoEntries}/${entry}.png`,
    width: 120,
  })),
  ...[13, 14].map((entry) => ({
    source: `lumo/${entry}`,
    file: `${lumoEntries}/${entry}.png`,
    width: 108,
    height: 144,
  })),
  { source: "links/step1", file: `${linkHelp}/step1.png`, width: 753, height: 1332 },
  { source: "links/step2", file: `${linkHelp}/step2.png`, width: 753, height: 1338 },
  { source: "links/paste", file: `${linkHelp}/paste.jpg`, width: 720, height: 501 },
];

const assets = join(__dirname, "../assets");

/** The same face twice: as a photo should show it, and half lost in the dark. */
const views = [
  { file: "validate", filter: "none", place: [-0.15, -0.02, 1.3] },
  { file: "invalidate", filter: "blur(4px) brightness(0.5)", place: [-0.04, -0.16, 1.75] },
];

async function drawPhotos() {
  const [width, height] = [360, 300];
  const easel = createEasel(1);
  const size = { width: width * 2, height: height * 2 };
  const file = await easel.draw({ kind: "picture", text: "女生 衬衫 棚拍 头像", seed: 1, ...size });
  await easel.close();
  const photo = await loadImage(file);
  for (const { file, filter, place } of views) {
    const [left = 0, top = 0, size = 1] = place;
    const canvas = createCanvas(width, height);
    const pen = canvas.getContext("2d");
    pen.filter = filter;
    pen.drawImage(photo, width * left, height * top, width * size, height * size);
    writeFileSync(join(assets, "orlim-apk/portrait", `${file}.png`), canvas.toBuffer("image/png"));
  }
}

async function draw({ source, file, width, height = width }: Drawing) {
  const drawing = readFileSync(join(assets, "sources", `${source}.svg`), "utf8");
  const sized = drawing.replace("<svg ", `<svg width="${width}" height="${height}" `);
  const canvas = createCanvas(width, height);
  canvas.getContext("2d").drawImage(await loadImage(Buffer.from(sized)), 0, 0, width, height);
  const target = join(assets, file);
  mkdirSync(dirname(target), { recursive: true });
  const picture = file.endsWith(".png") ? canvas.encode("png") : canvas.encode("jpeg", 86);
  writeFileSync(target, await picture);
}

/** What a tool does, by the name of its film. Their people stay the same from one scene to the next. */
const guides = {
  koubo_1021: {
    text: "女生 衬衫 盘发 客厅 特写",
    seed: 23,
    seconds: 0,
    speech: "添加一段人物视频，选一个喜欢的声音，口型就会跟上每一句话。",
    lines: ["添加一段人物视频", "选一个喜欢的声音", "口型跟上每一句话"],
  },
} as const;

async function drawGuides() {
  const easel = createEasel(2);
  for (const [name, film] of Object.entries(guides)) {
    const content = await easel.draw({ kind: "film", ...film, width: 540, height: 960 });
    writeFileSync(join(assets, "orlim-apk/guides", `${name}.mp4`), content);
  }
  await easel.close();
}

for (const drawing of drawings) draw(drawing);
drawPhotos();
drawGuides();
