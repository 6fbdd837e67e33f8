import { parentPort } from "node:worker_threads";
import { type Canvas, loadImage } from "@napi-rs/canvas";
import { Refusal } from "../refusal";
import { drawPrompt } from "./drawings/drawing";
import { cut, shoot } from "./films/film";
import { compose, wav } from "./films/sound";
import { fileType, type Order } from "./jobs";
import { drawBill } from "./pages/bills";
import { covers } from "./pages/covers";
import { drawIcon } from "./pages/icons";
import { layouts } from "./pages/layouts";
import { drawBadge, letter } from "./pages/lettering";
import { drawPoster } from "./pages/poster";
import { drawPortrait } from "./photos/portrait";
import { drawAthlete, train } from "./photos/training";
import { readBrief } from "./picture/brief";
import { paint } from "./picture/picture";

async function work(order: Order): Promise<Uint8Array> {
  switch (order.kind) {
    case "music":
      return wav(compose(order));
    case "shoot":
      return shoot(order.film, order.part, order.parts);
    case "cut":
      return cut(order.film, order.parts);
    default: {
      const canvas = await draw(order);
      return fileType(order) === "png" ? canvas.encode("png") : canvas.encode("jpeg", 84);
    }
  }
}

async function draw(job: Exclude<Order, { kind: "music" | "shoot" | "cut" }>): Promise<Canvas> {
  switch (job.kind) {
    case "picture":
      return paint(readBrief(job.text, job.seed), job.width, job.height);
    case "drawing":
      return drawPrompt(job);
    case "page":
      return layouts[job.layout](job);
    case "portrait":
      return drawPortrait(job);
    case "poster":
      return drawPoster(job);
    case "bill":
      return drawBill(job);
    case "athlete":
      return drawAthlete(job);
    case "train":
      return train(await loadImage(job.photo), job);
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

parentPort?.on("message", async (order: Order) => {
  try {
    parentPort?.postMessage({ data: await work(order) });
  } catch (error) {
    parentPort?.postMessage({
      error: error instanceof Error ? error.message : String(error),
      isRefusal: error instanceof Refusal,
    });
  }
});
