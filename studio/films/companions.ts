import type { Canvas } from "@napi-rs/canvas";
import { alphaOf, frameOf } from "../photos/mask";
import { readBrief } from "../picture/brief";
import { moodOf } from "../picture/mood";
import { blank, cropped, type Picture } from "../renderer/paint";
import { createRandom } from "../renderer/random";
import { render } from "../renderer/render";
import type { Part } from "../renderer/sculpt";
import { placed, turned } from "../renderer/space";
import { holdOf } from "../things/holding";
import { white } from "../things/making";
import { shapeServed, type ThingName } from "../things/things";
import { onCard } from "./counter";
import type { Goods } from "./goods";

const side = 420;
const { light } = moodOf({ mood: "day", side: -1 });

/** A painted thing by itself, seen a little from above. */
function paintedThing(parts: readonly Part[]): Canvas {
  const camera = { zoom: side / 5, x: side / 2, y: side * 0.8, distance: 14 };
  const picture = render(side, side, camera, light, placed(parts, turned(0.3, 0.16)));
  return cropped(picture, frameOf(alphaOf(picture.getContext("2d")), side, 99));
}

/** What words want to see beside goods. */
function namedBeside(told: string, own?: ThingName): ThingName[] {
  const { subject } = readBrief(told, 1);
  if (subject.kind !== "thing") return [];
  const all = new Set([subject.thing, ...(subject.others ?? [])]);
  return [...all].filter((name) => name !== own);
}

/** Side by side, each as large as it is; `drink` is in a cup what is sold. */
function withCompanions(
  goods: Picture,
  own: ThingName,
  names: readonly ThingName[],
  drink?: readonly Part[],
): Canvas {
  const making = { main: white, accent: white, random: createRandom(1) };
  const others = names.map((name) => {
    const picture = paintedThing((name === own && drink) || shapeServed(name, making));
    const long = Math.max(picture.width, picture.height);
    const size =
      (holdOf(name).size / holdOf(own).size) * (Math.max(goods.width, goods.height) / long);
    return { picture, wide: picture.width * size, high: picture.height * size };
  });
  const all = [{ picture: goods, wide: goods.width, high: goods.height }, ...others];
  const width = all.reduce((sum, { wide }) => sum + wide * 1.06, 0);
  const pen = blank(Math.round(width), Math.round(Math.max(...all.map(({ high }) => high))));
  let left = 0;
  for (const { picture, wide, high } of all) {
    pen.drawImage(picture, left, pen.canvas.height - high, wide, high);
    left += wide * 1.06;
  }
  return pen.canvas;
}

/** Goods with what the words want to see beside them. What can't stand by itself is there as a framed picture. */
export function accompanied(
  goods: Goods,
  told: string,
  own?: ThingName,
  drink?: readonly Part[],
): Goods {
  const names = namedBeside(told, drink ? undefined : own);
  if (!own || names.length === 0) return goods;
  const standing = goods.way === "stands" ? goods.picture : onCard(goods.picture);
  const picture = withCompanions(standing, own, names, drink);
  return { picture, way: "stands", isClothing: false };
}
