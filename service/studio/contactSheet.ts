import { writeFileSync } from "node:fs";
import { createCanvas } from "@napi-rs/canvas";
import { readBrief } from "./picture/brief";
import { paint } from "./picture/picture";
import { family } from "./renderer/fonts";

/** Draws each prompt with a few seeds, to be looked at: tsx contactSheet.ts sheet.png "猫咪 草原" "旗袍 写真" */
const [file = "sheet.png", ...prompts] = process.argv.slice(2);
const seeds = [1, 2, 3, 4, 5, 6];
const width = 240,
  height = 320,
  line = 26;
const sheet = createCanvas(width * seeds.length, (height + line) * prompts.length);
const pen = sheet.getContext("2d");
pen.imageSmoothingQuality = "high";
pen.fillStyle = "#111315";
pen.fillRect(0, 0, sheet.width, sheet.height);
pen.font = `14px ${family("sans", prompts.join())}`;
prompts.forEach((prompt, row) => {
  const top = row * (height + line);
  for (const [column, seed] of seeds.entries()) {
    const picture = paint(readBrief(prompt, seed), width * 2, height * 2);
    pen.drawImage(picture, column * width, top + line, width, height);
  }
  pen.fillStyle = "#fff";
  pen.fillText(prompt, 8, top + 18);
});
writeFileSync(file, sheet.encodeSync("png"));
