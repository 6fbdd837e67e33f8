import type { Canvas, Image } from "@napi-rs/canvas";
import { goodsOn } from "../films/goods/goods";
import { openPhoto } from "../photos/openPhoto";
import type { Wish } from "../picture/brief";
import { moodOf } from "../picture/mood";
import { blank, copyOf, type Picture } from "../renderer/paint";
import { createRandom } from "../renderer/random";
import { footOf, heightOf, setFoot } from "./posterFoot";
import { isRow } from "./posterPicture";
import { type Poster, readPoster } from "./posterShown";
import { setAbove, setAlone, setApart, setDown, setFramed } from "./posterTitles";

export const drawPoster = async ({ photo, ...wish }: Wish & Poster) =>
  setPoster(wish, photo && freed(await openPhoto(photo)));

/** Goods are seen whole, whatever they lie on or hang before. */
function freed(photo: Image): Picture {
  const { picture, way } = goodsOn(copyOf(photo, 1600));
  return way === "photo" ? photo : picture;
}

/** How title and picture share a poster, where chance doesn't decide. */
function layoutOf(found: ReturnType<typeof readPoster>, text: string) {
  const { words, brief, isHung, isCalm, isOld } = found;
  if (isCalm) return "alone";
  const hasList = words.prices.length + words.items.length > 0;
  if (!isHung && !hasList && /极简|杂志[风感般]|画?展览|[画作]品?展/.test(text)) return "framed";
  const isShort = !words.isSale && [...words.title].length <= 8;
  const isSlim = brief.subject.kind !== "room" && !isRow(brief.subject);
  return isOld && isShort && isSlim ? "down" : undefined;
}

/** Lays out what the text wants, on a photo or on a scene of its own. */
function setPoster(wish: Wish & Omit<Poster, "photo">, photo?: Picture): Canvas {
  const { seed, width } = wish;
  const found = readPoster(wish);
  const { words, brief, isHung, isOld } = found;
  const layout = photo ? undefined : layoutOf(found, wish.text);
  const foot = footOf(words, layout === "down" ? words.line : "");
  const height = wish.height - (layout === "framed" ? 0 : Math.round(width * heightOf(foot)));
  const sheet = { ...found, pen: blank(width, height), width, height, mood: moodOf(brief) };
  const random = createRandom(seed);
  const face = isOld ? "brush" : random.pick(["serif", "sans"] as const);
  // Shelves and blackboards would cross the title.
  const isBusy = brief.setting === "room" || isHung;
  const manner = photo ? "over" : random.pick(["above", "below", ...(isBusy ? [] : ["over"])]);
  if (layout === "alone") setAlone(sheet, face);
  else if (layout === "framed") setFramed(sheet);
  else if (layout === "down") setDown(sheet);
  else if (manner === "over") setAbove(sheet, words.isSale ? "sans" : face, photo);
  else setApart(sheet, words.isSale ? "sans" : face, manner === "below");
  const pen = blank(width, wish.height);
  pen.drawImage(sheet.pen.canvas, 0, 0);
  setFoot({ ...sheet, pen }, foot);
  return pen.canvas;
}
