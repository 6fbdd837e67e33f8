import type { Canvas } from "@napi-rs/canvas";
import { alphaOf, frameOf } from "../../photos/mask";
import { readBrief } from "../../picture/brief";
import { moodOf } from "../../picture/mood";
import { blank, cropped, type Picture } from "../../renderer/paint";
import { createRandom } from "../../renderer/random";
import { render } from "../../renderer/render";
import type { Part } from "../../renderer/sculpt";
import { placed, turned } from "../../renderer/space";
import { holdOf } from "../../things/holding";
import { white } from "../../things/making";
import { shapeServed, type ThingName } from "../../things/things";
import { onCard } from "./counter";
import type { Goods } from "./goods";

const side = 420;
const { light } = moodOf({ mood: "day", side: -1 });

/** A painted thing by itself, seen a little from above. */
export function paintedThing(parts: readonly Part[]): Canvas {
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

/** Around the goods and a little behind them, each as large as it is beside them, but never larger. */
function withCompanions(
  goods: Picture,
  own: ThingName | undefined,
  names: readonly ThingName[],
  drink?: readonly Part[],
): Canvas {
  const making = { main: white, accent: white, random: createRandom(1) };
  const most = Math.max(goods.width, goods.height);
  const others = names.map((name) => {
    const picture = paintedThing((name === own && drink) || shapeServed(name, making));
    const part = Math.min(0.9, holdOf(name).size / (own ? holdOf(own).size : 1));
    const size = (most * part) / Math.max(picture.width, picture.height);
    return { picture, wide: picture.width * size, high: picture.height * size };
  });
  const middle = { picture: goods, wide: goods.width, high: goods.height };
  const half = others.length >> 1;
  const row = [...others.slice(0, half), middle, ...others.slice(half)];
  const overlap = 0.06 * goods.width;
  const width = row.reduce((sum, { wide }) => sum + wide - overlap, overlap);
  const high = Math.max(...row.map((one) => one.high)) * 1.04;
  const pen = blank(Math.round(width), Math.round(high));
  let left = 0;
  const places = row.map((one) => {
    left += one.wide - overlap;
    return { ...one, left: left - one.wide + overlap, up: one === middle ? 0 : 0.04 * high };
  });
  for (const { picture, wide, high: tall, left, up } of places.sort(
    (one, other) => other.up - one.up,
  ))
    pen.drawImage(picture, left, pen.canvas.height - tall - up, wide, tall);
  return pen.canvas;
}

/** Goods with what the words want to see beside them. What can't stand by itself is there as a framed picture. */
export function accompanied(
  goods: Goods,
  told: string,
  own?: ThingName,
  drink?: readonly Part[],
): Goods {
  const named = namedBeside(told, own);
  const names = drink && own ? [own, ...named.filter((name) => name !== "juice")] : named;
  if (names.length === 0) return goods;
  const standing = goods.way === "stands" ? goods.picture : onCard(goods.picture);
  const picture = withCompanions(standing, own, names, drink);
  return { picture, way: "stands", isClothing: false };
}
