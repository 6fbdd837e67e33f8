import { parentPort } from "node:worker_threads";
import type { Canvas } from "@napi-rs/canvas";
import {
  canPerform,
  momentOf,
  picturesOfPerformance,
  soundOfPerformance,
} from "./dancing/performance";
import { drawPrompt } from "./drawings/drawing";
import { drawGarments } from "./fashion/flat";
import { drawGuide } from "./fashion/guide";
import { drawModel } from "./fashion/model";
import { withRecipe } from "./fashion/recipe";
import { canWear, tryOn } from "./fashion/tryOn";
import {
  cut,
  type Pictures,
  picturesOf,
  type Recording,
  shoot,
  shootFrame,
  soundOf,
} from "./films/film";
import { assemble } from "./films/montage";
import { drawShowcase } from "./films/showcase";
import type { Order, Shooting } from "./jobs";
import { drawBill } from "./pages/bills";
import { layouts } from "./pages/layouts";
import { drawPoster } from "./pages/poster";
import { openPhoto } from "./photos/openPhoto";
import { drawPortrait } from "./photos/portrait";
import { recognise } from "./photos/recognise";
import { drawAthlete, train } from "./photos/training";
import { readBrief } from "./picture/brief";
import { paint } from "./picture/picture";
import { Impossible } from "./refusal";
import { isPossible, retouch } from "./retouching/retouch";
import { makeSound, type SoundJob } from "./sounds/sounds";
import { isSpeaker, picturesOfLive } from "./talking/live";
import { sexOn } from "./talking/sex";
import { faceIn, talk } from "./talking/talk";

const tell = (done: number) => parentPort?.postMessage({ done });

async function work(order: Order): Promise<Uint8Array> {
  switch (order.kind) {
    case "speech":
    case "music":
    case "song":
    case "mix":
    case "track":
    case "cues":
    case "voice":
      return makeSound(order);
    case "shoot":
      return shoot(await film(order.film), order.part, order.parts, tell);
    case "cut":
      return cut(order.parts, await hear(order.film));
    case "montage":
      return assemble(order, tell);
    case "talk":
      return talk(order, tell);
    case "face":
      return Buffer.from(JSON.stringify(await faceIn(order.film)));
    case "speaker":
      return Buffer.from(JSON.stringify(await isSpeaker(order.photo)));
    case "sex":
      return Buffer.from(JSON.stringify(await sexOn(order.photo)));
    case "sight":
      return Buffer.from(JSON.stringify(recognise(await openPhoto(order.photo))));
    case "retouch":
      return retouch(order, tell);
    case "retouchable":
      return Buffer.from(JSON.stringify(await isPossible(order)));
    case "performable":
      return Buffer.from(JSON.stringify(await canPerform(order)));
    case "model":
      return withRecipe(await drawModel(order).encode("jpeg", 90), order);
    case "wearable":
      return Buffer.from(JSON.stringify(await canWear(order)));
    default: {
      const picture = await (await draw(order)).encode("jpeg", 84);
      return order.kind === "page" && order.layout === "character"
        ? withRecipe(picture, order)
        : picture;
    }
  }
}

function film(order: Shooting): Promise<Pictures> {
  switch (order.kind) {
    case "film":
      return picturesOf(order);
    case "live":
      return picturesOfLive(order);
    case "performance":
      return picturesOfPerformance(order);
  }
}

async function hear(order: Shooting): Promise<Recording> {
  switch (order.kind) {
    case "film":
      return soundOf(order);
    case "live":
      return { sound: order.voice };
    case "performance":
      return { sound: await soundOfPerformance(order) };
  }
}

async function draw(
  job: Exclude<
    Order,
    | SoundJob
    | {
        kind:
          | "shoot"
          | "cut"
          | "montage"
          | "talk"
          | "face"
          | "speaker"
          | "sex"
          | "sight"
          | "retouch"
          | "retouchable"
          | "performable"
          | "wearable"
          | "model";
      }
  >,
): Promise<Canvas> {
  switch (job.kind) {
    case "frame":
      return shootFrame(job.film, job.second);
    case "moment":
      return momentOf(job, job.second);
    case "picture":
      return paint(readBrief(job.text, job.seed), job.width, job.height);
    case "showcase":
      return drawShowcase(job);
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
    case "garments":
      return drawGarments(job);
    case "fashionGuide":
      return drawGuide(job);
    case "tryOn":
      return tryOn(job);
    case "train":
      return train(await openPhoto(job.photo), job);
  }
}

parentPort?.on("message", async (order: Order) => {
  try {
    parentPort?.postMessage({ data: await work(order) });
  } catch (error) {
    parentPort?.postMessage({ error, isRefusal: error instanceof Impossible });
  }
});
