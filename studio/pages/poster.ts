import type { Canvas, Image } from "@napi-rs/canvas";
import { openPhoto } from "../photos/openPhoto";
import type { Wish } from "../picture/brief";
import { moodOf } from "../picture/mood";
import { blank } from "../renderer/paint";
import { createRandom } from "../renderer/random";
import { footOf, heightOf, setFoot } from "./posterFoot";
import { type Poster, readPoster } from "./posterShown";
import { setAbove, setApart, setDown, setFramed } from "./posterTitles";

export const drawPoster = async ({ photo, ...wish }: Wish & Poster) =>
  setPoster(wish, photo && (await openPhoto(photo)));

/** Lays out what the text wants, on a photo or on a scene of its own. */
function setPoster(wish: Wish & Omit<Poster, "photo">, photo?: Image): Canvas {
  const { seed, width } = wish;
  const { isOld, ...found } = readPoster(wish);
  const { words, brief, isHung } = found;
  const isFramed =
    !photo &&
    !isHung &&
    words.prices.length + words.items.length === 0 &&
    /极简|杂志[风感般]|画?展览|[画作]品?展/.test(wish.text);
  // Shelves and blackboards would cross the title.
  const isBusy = brief.setting === "room";
  const isDown =
    !photo &&
    brief.subject.kind !== "room" &&
    isOld &&
    !words.isSale &&
    [...words.title].length <= 8;
  const foot = footOf(words, isDown ? words.line : "");
  const height = wish.height - (isFramed ? 0 : Math.round(width * heightOf(foot)));
  const sheet = { ...found, pen: blank(width, height), width, height, mood: moodOf(brief) };
  const random = createRandom(seed);
  const face = isOld ? "brush" : random.pick(["serif", "sans"] as const);
  const places = ["above", "below", ...(isBusy || isHung ? [] : ["over"])];
  const manner = photo ? "over" : random.pick(places);
  if (isFramed) setFramed(sheet);
  else if (isDown) setDown(sheet);
  else if (manner === "over") setAbove(sheet, words.isSale ? "sans" : face, photo);
  else setApart(sheet, words.isSale ? "sans" : face, manner === "below");
  const pen = blank(width, wish.height);
  pen.drawImage(sheet.pen.canvas, 0, 0);
  setFoot({ ...sheet, pen }, foot);
  return pen.canvas;
}
