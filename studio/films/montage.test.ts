import { writeFile } from "node:fs/promises";
import { join } from "node:path";
import { createCanvas } from "@napi-rs/canvas";
import { meanOf } from "../renderer/paint";
import { inFolder } from "../scratch";
import { saveSound } from "../sounds/files";
import { openFrames } from "../talking/frames";
import { assemble } from "./montage";

test("goods that were cut out lie on white", async () => {
  const pen = createCanvas(200, 300).getContext("2d");
  pen.fillStyle = "#c00";
  pen.fillRect(60, 100, 80, 100);
  const montage = {
    width: 100,
    height: 150,
    cuttings: [{ file: pen.canvas.toBuffer("image/png"), isFilm: false, from: 0, seconds: 1 }],
    sound: await saveSound([[new Float32Array(24_000)]], 24_000),
    captions: [],
    enters: "cut" as const,
  };
  const film = await assemble(montage, () => {});
  const frame = await inFolder(async (folder) => {
    const path = join(folder, "film.mp4");
    await writeFile(path, film);
    return (await openFrames(path, 5, 1, folder)).at(2);
  });
  for (const light of meanOf(frame, 0, 0, 10, 10)) expect(light).toBeGreaterThan(0.9);
});
