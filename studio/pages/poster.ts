/*
 * Turns a wish, with or without a photo, into a finished poster. The words are read first, because
 * the foot they need decides how much height is left for title and picture. That upper part is
 * painted on a canvas of its own, then copied to the full sheet, where the foot is added.
 */
import type { Canvas, Image } from "@napi-rs/canvas";
import { goodsOn } from "../films/goods/goods";
import { openClear } from "../photos/openPhoto";
import { isCut } from "../photos/subject";
import type { Wish } from "../picture/brief";
import { moodOf } from "../picture/mood";
import { blank, copyOf, type Picture } from "../renderer/paint";
import { createRandom } from "../renderer/random";
import { footOf, heightOf, setFoot } from "./posterFoot";
import { type Poster, readPoster } from "./posterShown";
import { setTitle } from "./posterTitles";

export const drawPoster = async ({ photo, ...wish }: Wish & Poster) =>
  setPoster(wish, photo && freed(await openClear(photo)));

/** Goods are seen whole, whatever they lie on or hang before. */
function freed(photo: Image): Picture {
  const { picture, way } = goodsOn(copyOf(photo, 1600));
  return way === "photo" ? photo : picture;
}

/** Lays out what the text wants, on a photo or on a scene of its own. */
function setPoster(wish: Wish & Omit<Poster, "photo">, photo?: Picture): Canvas {
  const { seed, width } = wish;
  const goods = photo && isCut(photo) ? photo : undefined;
  const found = readPoster(wish, goods);
  const { words, brief, isOld } = found;
  // A photo that isn't cut out fills the place of a ground itself.
  const ground = photo && !goods ? undefined : found.ground;
  const foot = footOf(words);
  // A foot of 0.2 on a 90 by 120 poster takes 18 rows and leaves 102.
  const height = wish.height - Math.round(width * heightOf(foot));
  const mood = moodOf(brief);
  const sheet = { ...found, ground, pen: blank(width, height), width, height, mood };
  const own = isOld ? "brush" : createRandom(seed).pick(["serif", "sans"] as const);
  const face = words.isSale || ground === "stripes" ? "sans" : own;
  setTitle(sheet, face, photo);
  // The foot finds its own height by subtracting the sheet's height from this canvas's, so it
  // needs the full one.
  const pen = blank(width, wish.height);
  pen.drawImage(sheet.pen.canvas, 0, 0);
  setFoot({ ...sheet, pen }, foot);
  return pen.canvas;
}
