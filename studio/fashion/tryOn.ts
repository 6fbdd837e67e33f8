import type { Canvas } from "@napi-rs/canvas";
import { openPhoto } from "../photos/openPhoto";
import { Impossible } from "../refusal";
import { garmentsOn } from "./cutting";
import { figureOf, type Model } from "./figure";
import { sewGarment } from "./garment";
import { drawMannequin } from "./mannequin";
import { drawModel } from "./model";
import { isLower, isPieced, type Outfit, outfitWith } from "./outfit";
import { dressPhoto } from "./photographed";
import type { Piece } from "./piece";
import { recipeOf } from "./recipe";
import type { Garment } from "./sewing/cloth";
import { demandWearer } from "./wearer";

interface Photo {
  photo: Uint8Array;
}

/** Parts of a picture that can stay as they are. */
type Area = "top" | "bottom" | "feet" | "hands";

export interface TryOn {
  /** A mannequin of the catalog, or whoever is on a photo. */
  model: Model | Photo;
  /** Each is a garment or a set of the catalog, or whatever a photo shows. */
  clothes: (Garment[] | Photo)[];
  /** What stays as it was. */
  kept: Area[];
}

const piecesOf = async (clothes: Garment[] | Photo): Promise<Piece[]> =>
  "photo" in clothes
    ? garmentsOn(await openPhoto(clothes.photo))
    : clothes.map((garment) => sewGarment(garment));

/** All that speaks against the photos is told at once, or people would bring one after the other in vain. */
async function together<Result>(all: readonly Promise<Result>[]): Promise<Result[]> {
  const results: Result[] = [];
  const refusals = new Set<string>();
  for (const one of await Promise.allSettled(all)) {
    if (one.status === "fulfilled") results.push(one.value);
    else if (one.reason instanceof Impossible) refusals.add(one.reason.message);
    else throw one.reason;
  }
  if (refusals.size > 0) throw new Impossible([...refusals].join("。"));
  return results;
}

/** What is put on, without the parts that are to stay. Says no if nobody could see any of it afterwards. */
async function chosen({ clothes, kept }: TryOn): Promise<Outfit> {
  const pieces = (await together(clothes.map(piecesOf))).flat();
  const lower = pieces.filter(isLower).length;
  if (lower > 1 || pieces.length - lower > 1)
    throw new Impossible("两件服装穿在同一个位置，请选择一件上装和一件下装");
  const { top, bottom } = outfitWith(pieces);
  const worn = {
    ...(top && !kept.includes("top") && { top }),
    ...(bottom && !kept.includes("bottom") && { bottom }),
  };
  if (!worn.top && !worn.bottom)
    throw new Impossible("模特保护与所选服装是同一部位，请取消对应的模特保护");
  return worn;
}

/** Someone who was painted here, as they were; of anybody else there is only the photo. */
const paintedOn = async ({ photo }: Photo) => recipeOf(photo, await openPhoto(photo));

/** Whether it can be done is known before anyone pays for it. */
export async function canWear(wish: TryOn): Promise<true> {
  const outfit = chosen(wish);
  const known = outfit.catch(() => undefined);
  await together<unknown>([outfit, known.then((worn) => demandModel(wish, worn))]);
  return true;
}

/** Whoever can't wear what was chosen is refused, or anything at all as long as that isn't known. */
async function demandModel({ model, kept }: TryOn, worn?: Outfit) {
  const painted = "photo" in model ? await paintedOn(model) : model;
  const isCostume = painted && !isPieced(figureOf(painted).person);
  if (isCostume && (kept.includes("top") || kept.includes("bottom")))
    throw new Impossible("这位模特穿的是整套服装，不能只保留一部分，请取消模特保护");
  if (!painted && "photo" in model) demandWearer(await openPhoto(model.photo), worn);
}

export async function tryOn(wish: TryOn): Promise<Canvas> {
  const { model } = wish;
  const worn = await chosen(wish);
  if (!("photo" in model)) return drawMannequin(model, worn);
  const painted = await paintedOn(model);
  return painted ? drawModel(painted, worn) : dressPhoto(await openPhoto(model.photo), worn);
}
