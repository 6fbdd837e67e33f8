import type { Canvas } from "@napi-rs/canvas";
import { findAllFaces } from "../photos/sight";
import { Impossible } from "../refusal";
import { copyOf, type Picture } from "../renderer/paint";
import { numberOf } from "../words/cut";
import { changes, type Step, type Wish, type Wishes } from "./changes";
import { goesElsewhere } from "./moving";
import { type Order, ordersIn, refuse } from "./orders";

/** All that an order asks for. */
function wishesIn(order: Order): Wish[] {
  if (order.acts.includes("identity")) return ["identity"];
  const hasScene = order.scene.length > 0;
  const values = (["tint", "style", "shape", "quote", "worn"] as const).filter(
    // A white table is no white wall, a red dusk no red sky by day, and red letters are written in red.
    (wish) => order[wish] !== undefined && !((hasScene || order.quote) && wish === "tint"),
  );
  // Cutting to a shape is one wish, and so is to write something large.
  const acts = order.acts.filter((act) => !order.quote && (act !== "crop" || !order.shape));
  return [...new Set([...values, ...(hasScene ? ["scene" as const] : []), ...acts])];
}

/** Parts of which one of several can be meant. */
const told = /^(?:top|legs|dress|people|writing|thing)$/;

/** What a whole photo needs isn't what its new ground needs. */
const tuning = /^(?:lighter|darker|warmer|colder|vivid)$/;

/**
 * When a wish is fulfilled: people are cut out more easily before their shirt is white, and what is added would be
 * lost with the old ground.
 */
function turnOf({ region }: Order, wish: Wish): number {
  if (/^(?:worn|quote)$/.test(wish)) return 3;
  if (wish === "remove" || (region === "photo" && tuning.test(wish))) return 0;
  return wish === "scene" || region === "background" ? 1 : 2;
}

/** Looks whether a photo allows one thing that an order asks for. */
async function prepare(photo: Canvas, order: Order, wish: Wish): Promise<Step> {
  const { region, which, name } = order;
  const places: Wishes = changes[wish];
  const change = places[region] ?? places.anywhere;
  if (!change) return refuse(order);
  const isTold = told.test(region) || wish === "quote";
  const count = findAllFaces(photo).length;
  // "我们三个" are all three.
  const isAll = which.every((word) => numberOf(word) === count);
  if (!isAll && !isTold && count !== 1)
    throw new Impossible(`改“${name || "整张照片"}”时还分不出“${which.join("的")}”`);
  return change(photo, order);
}

/** Reads an instruction, and says no if a part of it can't be done on this photo. */
export async function edit(original: Picture, text: string, seed: number) {
  const photo = copyOf(original);
  const steps = ordersIn(text).flatMap((told) => {
    const order = { ...told, seed };
    const wishes = wishesIn(order);
    if (wishes.length === 0) refuse(order);
    return wishes.map((wish) => [order, wish] as const);
  });
  const [first, ...others] = steps.toSorted((one, other) => turnOf(...one) - turnOf(...other));
  if (!first) throw new Impossible("请说说想怎么改这张照片，例如“把背景换成海边”");
  const begin = await prepare(photo, ...first);
  for (const step of others) await prepare(photo, ...step);
  return {
    isVaried: steps.some(([order, wish]) => wish === "scene" && goesElsewhere(order)),
    async make() {
      let picture = (await begin()) ?? photo;
      for (const step of others) picture = (await (await prepare(picture, ...step))()) ?? picture;
      return picture;
    },
  };
}
