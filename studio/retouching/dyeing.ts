import type { Canvas } from "@napi-rs/canvas";
import { marksOn } from "../photos/marks";
import { canvasOf } from "../photos/mask";
import { Impossible } from "../refusal";
import { type Colour, css, tone } from "../renderer/colour";
import { onPart, type Prepare, within } from "./anywhere";
import { brown, dye, dyeOf, isLight, isLightOn, isPrinted, plainOn, wallOf } from "./colours";
import { facesOn } from "./faces";
import { paintLips } from "./makeover";
import type { Order } from "./orders";
import { type Cover, regionFor } from "./regions";
import { dyeToEdge } from "./rims";

function dyePart(photo: Canvas, part: Cover, { tint, shade, isMore }: Order) {
  if (!isMore || typeof tint !== "number")
    return dye(photo, isMore ? part.map((share) => 0.45 * share) : part, tint!, shade);
  // A tomato gets redder where it is red; where it shines, it stays white.
  within(photo, part, (copy) => {
    const pen = copy.getContext("2d");
    pen.globalCompositeOperation = "color-burn";
    pen.globalAlpha = 0.6;
    pen.fillStyle = css(tone(0.85, 0.1, tint));
    pen.fillRect(0, 0, copy.width, copy.height);
  });
}

/** Darker cloth shows too few folds for white, and darker hair too few strands for a full colour. */
const dark = 70;

export const dyedSky = onPart(dyePart);

export const dyedCloth: Prepare = async (photo, order) => {
  const cloth = (await regionFor(photo, order))();
  // Flowers of other colours are hardly told from what is around the cloth, and some would stay.
  if (isPrinted(photo, canvasOf(cloth, photo)) && !plainOn(photo, cloth))
    throw new Impossible(`“${order.name}”上有几种颜色的花纹，换色会不完整，请换一张单色衣服的照片`);
  if (order.tint === "white" && !isLightOn(photo, cloth, dark))
    throw new Impossible("深色的布上看不清褶皱，换成白色会像纸片，可以换成红色、蓝色等颜色");
  return () => dyeToEdge(photo, cloth, (cover) => dyePart(photo, cover, order));
};

export const dyedThing: Prepare = async (photo, order) => {
  const part = plainOn(photo, (await regionFor(photo, order))());
  if (!part) throw new Impossible(`“${order.name || "照片里的东西"}”不止一种颜色，还换不好`);
  return () => dyeToEdge(photo, part, (cover) => dyePart(photo, cover, order));
};

/** Without bleach dark hair gets no light colour, and on a photo it would look painted. */
export const dyedHair: Prepare = async (photo, order) => {
  const hair = (await regionFor(photo, order))();
  const { tint, shade, isMore } = order;
  const isPale = /white|grey/.test(String(tint)) || isLight(tint!);
  if (isPale && !isLightOn(photo, hair))
    throw new Impossible("深色头发染不出自然的浅色，可以染成棕色、酒红色、蓝色或紫色");
  if (isMore || isLightOn(photo, hair, dark)) return () => dyePart(photo, hair, order);
  const isBlack = typeof tint !== "number";
  const colour = isBlack ? black : dyeOf(tint, tint === brown ? shade : "deep");
  return () => dyeStrands(photo, hair, colour, isBlack ? darker : lighter);
};

const black: Colour = [0.3, 0.3, 0.3];

/** How a colour is laid over dark hair, and how much of it. What is nearly black hardly shines. */
type Layers = readonly (readonly [blend: GlobalCompositeOperation, much: number])[];
const darker: Layers = [
    ["multiply", 1],
    ["color", 0.5],
  ],
  lighter: Layers = [
    ["color-dodge", 1],
    ["screen", 0.25],
    ["color", 0.5],
  ];

/** Gives dark hair another light and colour, and leaves its strands as they are. */
function dyeStrands(photo: Canvas, hair: Cover, colour: Colour, layers: Layers) {
  within(photo, hair, (copy) => {
    const pen = copy.getContext("2d");
    pen.fillStyle = css(colour);
    for (const [blend, much] of layers) {
      pen.globalCompositeOperation = blend;
      pen.globalAlpha = much;
      pen.fillRect(0, 0, copy.width, copy.height);
    }
  });
}

export const dyedLips: Prepare = (photo, order) => {
  const faces = facesOn(photo).map((face) => marksOn(photo, face));
  return () => {
    for (const marks of faces) paintLips(photo, marks, lipstickOf(order));
  };
};

function lipstickOf({ tint, shade }: Order): string {
  if (typeof tint !== "number" || typeof shade === "object") return wallOf(tint, shade);
  return css(tone({ pale: 0.68, deep: 0.38, plain: 0.5 }[shade ?? "plain"], 0.18, tint));
}
