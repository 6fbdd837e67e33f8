import type { Canvas } from "@napi-rs/canvas";
import { inTime } from "../inTime";
import { findAllFaces } from "../photos/sight";
import { isCut } from "../photos/subject";
import { Impossible } from "../refusal";
import { copyOf, onWhite, type Picture } from "../renderer/paint";
import { numberOf } from "../words/cut";
import type { Step } from "./anywhere";
import { changes, type Wish, type Wishes } from "./changes";
import { goesElsewhere } from "./moving";
import { type Order, ordersIn, refuse } from "./orders";

/** All that an order asks for. */
function wishesIn(order: Order): Wish[] {
  // A shape that a photo gets so is none that it is cut to.
  for (const whole of ["identity", "widen", "figurine"] as const)
    if (order.acts.includes(whole))
      return order.quote ? [whole, "quote"] : order.old ? [whole, "remove"] : [whole];
  const hasScene = order.scene.length > 0;
  const values = (["tint", "style", "shape", "quote", "worn"] as const).filter(
    // A white table is no white wall, a red dusk no red sky by day, and red letters are written in red.
    (wish) => order[wish] !== undefined && !((hasScene || order.quote) && wish === "tint"),
  );
  // Cutting to a shape is one wish, and so is to write something large.
  const acts = order.acts.filter((act) => !order.quote && (act !== "crop" || !order.shape));
  // "有折痕，修一下": nobody names damage to keep it.
  if (values.length + acts.length === 0 && /^(?:damage|spots)$/.test(order.region))
    return ["remove"];
  // "换个好看的背景" leaves open which.
  const isOpen =
    order.region === "background" &&
    values.length === 0 &&
    (acts.length > 0 ? /换/ : /换(?![成为到])/).test(order.text);
  if (isOpen && !hasScene && acts.every((act) => act === "nicer")) return ["scene"];
  return [...new Set([...values, ...(hasScene ? ["scene" as const] : []), ...acts])];
}

/** The hue of a sky by day. */
const blue = 250;

/** Parts of which one of several can be meant. */
const told = /^(?:top|legs|dress|people|writing|thing)$/;

/** What a whole photo needs isn't what its new ground needs. */
const tuning = /^(?:lighter|darker|warmer|colder|vivid|deeper|paler|balanced)$/;

/**
 * When a wish is fulfilled: people are cut out more easily before their shirt is white, and what is added would be
 * lost with the old ground.
 */
function turnOf({ region }: Order, wish: Wish): number {
  if (/^(?:worn|quote)$/.test(wish)) return 3;
  if (wish === "remove" || (region === "photo" && tuning.test(wish))) return 0;
  if (wish === "scene" || region === "background") return 1;
  // Hair is found as it was on the photo, whatever colour it gets.
  return region === "hair" && wish !== "tint" ? 2.5 : 2;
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
  const all = inTime(() => ordersIn(text));
  // "背景换成海边，天要蓝" speaks of the sky there.
  const hasDay = all.some(({ region, scene }) => region === "background" && scene.length > 0);
  const orders = all.filter(({ region, tint }) => !(hasDay && region === "sky" && tint === blue));
  const steps = orders.flatMap((told) => {
    const order = { ...told, seed };
    const wishes = wishesIn(order);
    // Of "加个滤镜，复古风" only the end tells what to do.
    if (wishes.length === 0 && (order.name || orders.length === 1)) refuse(order);
    return wishes.map((wish) => [order, wish] as const);
  });
  const sorted = steps.toSorted((one, other) => turnOf(...one) - turnOf(...other));
  if (sorted.length === 0) throw new Impossible("请说说想怎么改这张照片，例如“把背景换成海边”");
  // What was cut out has a ground once it gets another one.
  const isMoved = isCut(photo) && sorted.some(([, wish]) => wish === "scene");
  const moved = isMoved ? onWhite(photo) : photo;
  const ready: Step[] = [];
  const refusals = new Set<string>();
  for (const step of sorted)
    try {
      ready.push(await prepare(step[1] === "scene" ? photo : moved, ...step));
    } catch (error) {
      if (!(error instanceof Impossible)) throw error;
      refusals.add(error.message);
    }
  if (refusals.size > 0) throw new Impossible([...refusals].join("。另外，"));
  let picture = photo,
    last = ready[0]!;
  // Whether a photo allows the next wish is seen once it has the one before.
  for (const [index, step] of sorted.entries()) {
    if (index === 0) continue;
    picture = (await last()) ?? picture;
    // In another colour hair may not be found again, but it is where it was.
    const isReady = step[0].region === "hair" && picture === photo;
    last = isReady ? ready[index]! : await prepare(picture, ...step);
  }
  return {
    isVaried: steps.some(([order, wish]) => wish === "scene" && goesElsewhere(order)),
    make: async () => (await last()) ?? picture,
  };
}
