import { serialize } from "node:v8";
import { parentPort } from "node:worker_threads";
import type { Canvas } from "@napi-rs/canvas";
import { canPerform } from "./dancing/canPerform";
import { momentOf, picturesOfPerformance, soundOfPerformance } from "./dancing/performance";
import { arranged, canArrange, drawPrompt } from "./drawings/drawing";
import { shownOn } from "./drawings/shown";
import { drawGarments } from "./fashion/flat";
import { drawGuide } from "./fashion/guide";
import { drawMannequin } from "./fashion/mannequin";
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
import { drawShowcase } from "./films/goods/showcase";
import { assemble } from "./films/montage";
import { inTime } from "./inTime";
import type { Order, Shooting } from "./jobs";
import { drawBill } from "./pages/bills";
import { layouts } from "./pages/layouts";
import { drawPoster } from "./pages/poster";
import { openPhoto } from "./photos/openPhoto";
import { canPortray, drawPortrait } from "./photos/portrait";
import { recognise } from "./photos/recognise";
import { canTrain, drawAthlete, train } from "./photos/training";
import { readBrief } from "./picture/brief";
import { paint } from "./picture/picture";
import { drawProof, drawStrip } from "./proofs";
import { readings } from "./readings";
import { Impossible } from "./refusal";
import { isPossible, retouch } from "./retouching/retouch";
import { makeSound } from "./sounds/sounds";
import { isSpeaker, picturesOfLive } from "./talking/live";
import { sexOn } from "./talking/sex";
import { faceIn, talk } from "./talking/talk";

const tell = (done: number) => parentPort?.postMessage({ done });

const json = (told: unknown) => Buffer.from(JSON.stringify(told));
const jpeg = async (picture: Canvas | Promise<Canvas>, quality = 84) =>
  (await picture).encode("jpeg", quality);

async function work(order: Order): Promise<Uint8Array> {
  switch (order.kind) {
    case "shoot":
      return shoot(await film(order.film), order.part, order.parts, tell);
    case "cut":
      return cut(order.parts, await hear(order.film));
    case "montage":
      return assemble(order, tell);
    case "talk":
      return talk(order, tell);
    case "retouch":
      return retouch(order, tell);
    case "face":
      return json(await faceIn(order.film));
    case "speaker":
      return json(await isSpeaker(order.photo));
    case "sex":
      return json(await sexOn(order.photo));
    case "reading":
      return serialize(inTime(() => Reflect.apply(readings[order.name], undefined, order.given)));
    case "sight":
      return json(recognise(await openPhoto(order.photo)));
    case "retouchable":
      return json(await isPossible(order));
    case "performable":
      return json(await canPerform(order));
    case "portrayable":
      return json(await canPortray(order));
    case "trainable":
      return json(canTrain(await openPhoto(order.photo)));
    case "wearable":
      return json(await canWear(order));
    case "model":
      return withRecipe(await jpeg(drawModel(order), 90), order);
    case "mannequin":
      return jpeg(drawMannequin(order), 90);
    case "page": {
      const page = await jpeg(layouts[order.layout](order));
      return order.layout === "character" ? withRecipe(page, order) : page;
    }
    case "frame":
      return jpeg(shootFrame(order.film, order.second));
    case "moment":
      return jpeg(momentOf(order, order.second));
    case "strip":
      return jpeg(drawStrip(order));
    case "proof":
      return jpeg(drawProof(order), 70);
    case "picture":
      return jpeg(paint(readBrief(order.text, order.seed), order.width, order.height));
    case "showcase":
      return jpeg(drawShowcase(order));
    case "drawable":
      return json(inTime(() => canArrange(order)));
    case "drawing": {
      const drawing = arranged(order);
      const picture = await jpeg(drawPrompt(drawing));
      const shown = shownOn(drawing);
      return shown ? withRecipe(picture, shown) : picture;
    }
    case "portrait":
      return jpeg(drawPortrait(order));
    case "poster":
      return jpeg(drawPoster(order));
    case "bill":
      return jpeg(drawBill(order));
    case "athlete":
      return jpeg(drawAthlete(order));
    case "train":
      return jpeg(train(await openPhoto(order.photo), order));
    case "garments":
      return jpeg(drawGarments(order));
    case "fashionGuide":
      return jpeg(drawGuide(order));
    case "tryOn":
      return jpeg(tryOn(order));
    default:
      return makeSound(order);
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

parentPort?.on("message", async (order: Order) => {
  try {
    parentPort?.postMessage({ data: await work(order) });
  } catch (error) {
    parentPort?.postMessage({ error, isRefusal: error instanceof Impossible });
  }
});
