import { writeFileSync } from "node:fs";
import { createCanvas, loadImage } from "@napi-rs/canvas";
import { undrawnOnSheet } from "./drawings/frameIn";
import { createEasel } from "./easel";
import { family } from "./renderer/fonts";

/** Draws each prompt as a user would get it, with a few seeds: tsx contactSheet.ts sheet.png "海边的猫" "雪山" */
const [file = "sheet.png", ...prompts] = process.argv.slice(2);
const seeds = [1, 2, 3, 4, 5, 6];
const width = 240,
  height = 320,
  line = 26;

async function drawSheet() {
  const easel = createEasel(4);
  const sheet = createCanvas(width * seeds.length, (height + line) * prompts.length);
  const pen = sheet.getContext("2d");
  pen.fillStyle = "#111315";
  pen.fillRect(0, 0, sheet.width, sheet.height);
  pen.fillStyle = "#fff";
  pen.font = `14px ${family("sans", `${prompts.join()}还画不了`)}`;
  const size = { width: width * 2, height: height * 2 };
  const drawing = prompts.flatMap((text, row) => {
    const top = row * (height + line);
    const missing = undrawnOnSheet(text);
    pen.fillText(missing ? `${text}（还画不了「${missing.name}」）` : text, 8, top + 18);
    if (missing) return [];
    return seeds.map(async (seed, column) => {
      const picture = await easel.draw({ kind: "drawing", look: "clear", text, seed, ...size });
      pen.drawImage(await loadImage(picture), column * width, top + line, width, height);
    });
  });
  await Promise.all(drawing);
  writeFileSync(file, sheet.encodeSync("png"));
  await easel.close();
}

void drawSheet();
