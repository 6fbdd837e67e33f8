import type { Canvas } from "@napi-rs/canvas";
import { openPhoto } from "../photos/openPhoto";
import { Impossible } from "../refusal";
import type { Colour } from "../renderer/colour";
import { meanOf } from "../renderer/paint";
import { garmentsOn } from "./cutting";
import { drape } from "./drape";
import type { Model } from "./figure";
import { type Garment, sewGarment } from "./garment";
import { demandSomeone, photographedWearer } from "./photographed";
import type { Piece } from "./piece";
import { recipeOf } from "./recipe";
import { type Area, type Change, paintedWearer } from "./wearer";

interface Photo {
  photo: Uint8Array;
}

export interface TryOn {
  /** Someone of the catalog, or on a photo. */
  model: Model | Photo;
  /** Each is a garment or a set of the catalog, or whatever a photo shows. */
  clothes: (Garment[] | Photo)[];
  /** What stays as it was. */
  kept: Area[];
}

const isLower = ({ kind }: Piece) => kind === "trousers" || kind === "skirt";

/** The colour that most of a garment has. */
function colourOf({ picture, origin, scale, kind }: Piece): Colour {
  const size = 8 * scale;
  const aside = kind === "trousers" ? 10 * scale : 0;
  return meanOf(picture, origin[0] + aside - size / 2, origin[1] + 24 * scale, size, size);
}

const piecesOf = async (clothes: Garment[] | Photo): Promise<Piece[]> =>
  "photo" in clothes ? garmentsOn(await openPhoto(clothes.photo)) : clothes.map(sewGarment);

/** What goes below the waist is put on first. A dress takes the place of both. */
function inOrder(pieces: readonly Piece[]) {
  const lower = pieces.filter(isLower),
    upper = pieces.filter((piece) => !isLower(piece));
  if (lower.length > 1 || upper.length > 1)
    throw new Impossible("两件服装穿在同一个位置，请选择一件上装和一件下装");
  const [top] = upper,
    [bottom] = lower;
  const change: Change = {
    ...(top && { top: colourOf(top) }),
    ...(bottom && { bottom: colourOf(bottom) }),
    ...(top?.kind === "dress" && !bottom && { bottom: colourOf(top) }),
  };
  return { pieces: [...lower, ...upper], change };
}

/** Looks at all that is worn, and says no if nobody could see it afterwards. */
async function prepare({ clothes, kept }: TryOn) {
  const { pieces, change } = inOrder((await Promise.all(clothes.map(piecesOf))).flat());
  const isHidden =
    (!change.top || kept.includes("top")) && (!change.bottom || kept.includes("bottom"));
  if (isHidden) throw new Impossible("模特保护与所选服装是同一部位，请取消对应的模特保护");
  return { pieces, change };
}

async function wearerOf(model: Model | Photo, change: Change, kept: readonly Area[]) {
  if (!("photo" in model)) return paintedWearer(model, change, kept);
  const photo = await openPhoto(model.photo);
  const painted = recipeOf(model.photo, photo);
  return painted ? paintedWearer(painted, change, kept) : photographedWearer(photo, change, kept);
}

/** Whether it can be done is known before anyone pays for it. */
export async function canWear(wish: TryOn): Promise<true> {
  await prepare(wish);
  const { model } = wish;
  if (!("photo" in model)) return true;
  const photo = await openPhoto(model.photo);
  if (!recipeOf(model.photo, photo)) demandSomeone(photo);
  return true;
}

export async function tryOn(wish: TryOn): Promise<Canvas> {
  const { pieces, change } = await prepare(wish);
  const wearer = await wearerOf(wish.model, change, wish.kept);
  const { picture, stand, front } = wearer;
  for (const piece of pieces) drape(picture, piece, stand);
  picture.getContext("2d").drawImage(front, 0, 0);
  wearer.finish(picture);
  return picture;
}
