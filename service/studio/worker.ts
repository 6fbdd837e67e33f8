import { parentPort } from "node:worker_threads";
import { type Canvas, loadImage } from "@napi-rs/canvas";
import { Refusal } from "../refusal";
import { drawPrompt } from "./drawings/drawing";
import { shoot } from "./films/film";
import { compose, wav } from "./films/sound";
import { fileType, type Job } from "./jobs";
import { drawBill } from "./pages/bills";
import { covers } from "./pages/covers";
import { drawIcon } from "./pages/icons";
import { layouts } from "./pages/layouts";
import { drawBadge, letter } from "./pages/lettering";
import { drawPoster } from "./pages/poster";
import { coloursOf, edit } from "./photos/edits";
import { drawPortrait } from "./photos/portrait";
import { drawAthlete } from "./photos/training";
import { dressed, readBrief } from "./picture/brief";
import { paint } from "./picture/picture";

async function work(job: Job): Promise<Uint8Array> {
  if (job.kind === "music") return wav(compose(job));
  if (job.kind === "film") return shoot({ ...job, brief: readBrief(job.text, job.seed) });
  const canvas = await draw(job);
  return fileType(job) === "png" ? canvas.encode("png") : canvas.encode("jpeg", 84);
}

async function draw(job: Exclude<Job, { kind: "film" | "music" }>): Promise<Canvas> {
  switch (job.kind) {
    case "picture": {
      const brief = readBrief(job.text, job.seed);
      const colours = job.clothes && coloursOf(await loadImage(job.clothes));
      return paint(colours ? dressed(brief, colours) : brief, job.width, job.height);
    }
    case "drawing":
      return drawPrompt(job);
    case "page":
      return layouts[job.layout](job.text, job.seed, job.width, job.height, job.title);
    case "portrait":
      return drawPortrait(job);
    case "poster":
      return drawPoster(job);
    case "bill":
      return drawBill(job);
    case "athlete":
      return drawAthlete(job);
    case "edit":
      return edit(await loadImage(job.photo), job.edit);
    case "cover":
      return covers[job.name](job.width, job.height);
    case "lettering":
      return letter(job.title, job.width, job.height);
    case "badge":
      return drawBadge(job.title, job.hue, job.width, job.height);
    case "icon":
      return drawIcon(job.name, job.size);
  }
}

parentPort?.on("message", async (job: Job) => {
  try {
    parentPort?.postMessage({ data: await work(job) });
  } catch (error) {
    parentPort?.postMessage({
      error: error instanceof Error ? error.message : String(error),
      isRefusal: error instanceof Refusal,
    });
  }
});
