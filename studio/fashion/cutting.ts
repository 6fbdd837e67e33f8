import type { Canvas } from "@napi-rs/canvas";
import { expectForeground, foregroundOn } from "../photos/foreground";
import { alphaOf } from "../photos/mask";
import { once } from "../photos/once";
import { findFace } from "../photos/sight";
import { Impossible } from "../refusal";
import { blank, copyOf, type Picture } from "../renderer/paint";
import { byDaylight } from "./daylight";
import { layAnew } from "./laying/layAnew";
import { cutFromGround, thingsOn } from "./outline";
import type { Piece } from "./piece";
import { type Look, lookAt, surenessOf } from "./tailor";
import { withoutThreads } from "./threads";

/** The longer side at which a garment is worn. */
const fine = 1600;

/** From here on a thing is worn as what it seems to be. */
const sure = 0.8;

/** Cuts the garments out of a photo on which they lie or hang. */
export function garmentsOn(photo: Picture): Piece[] {
  const picture = copyOf(photo, fine);
  if (findFace(picture)) throw new Impossible("服装照片里有人物，请换一张平铺或挂拍的单件服装照片");
  const { things } = surestOn(picture);
  if (surenessOfAll(things) > sure)
    return things.map(({ thing, look }) => layAnew(byDaylight(thing, picture), look));
  throw new Impossible(
    "照片里没有找到服装，请换一张单件平铺或挂拍的照片；浅色服装请放在深色背景上",
  );
}

/** A garment without its ground, as large as on its photo, if only its print stands out there. */
export function wholeGarmentOn(photo: Picture): Canvas | undefined {
  const { cut, things, isPrint, front } = surestOn(copyOf(photo, fine));
  if (!cut || !isPrint || surenessOfAll(things) < sure) return undefined;
  const pen = blank(photo.width, photo.height);
  const best = front && covers(front, cut) ? withoutThreads(front) : cut;
  pen.drawImage(best, 0, 0, photo.width, photo.height);
  return pen.canvas;
}

/** Whether nearly all of the second cut is on the first one: a print in the colour of the wall tears holes into cloth. */
function covers(one: Canvas, other: Canvas): boolean {
  const [cover, own] = [one, other].map((cut) => alphaOf(copyOf(cut, 400).getContext("2d")));
  const dots = [...own!.keys()].filter((dot) => own![dot]! > 128);
  return dots.filter((dot) => cover![dot]! > 128).length > 0.95 * dots.length;
}

/** What stands in front has the cleaner edges, but it may be only the print of a shirt. */
const surestOn = once((picture: Picture) => {
  expectForeground(picture);
  const [apart, front] = [cutFromGround, inFront].map((cutOn) => {
    const cut = cutOn(copyOf(picture));
    return { cut, things: thingsSeen(cut) };
  });
  const isPrint = surenessOfAll(apart!.things) > surenessOfAll(front!.things) + 0.05;
  return { ...(isPrint ? apart! : front!), isPrint, front: front!.cut };
});

interface Seen {
  thing: Canvas;
  look: Look;
}

const thingsSeen = (cut?: Canvas): Seen[] =>
  (cut ? thingsOn(cut) : []).map((whole) => {
    const thing = withoutThreads(whole);
    return { thing, look: lookAt(thing) };
  });

const surenessOfAll = (things: readonly Seen[]) =>
  things.length > 0 ? Math.min(...things.map(({ look }) => surenessOf(look))) : 0;

function inFront(picture: Canvas): Canvas {
  const cut = copyOf(picture);
  const pen = cut.getContext("2d");
  pen.globalCompositeOperation = "destination-in";
  pen.drawImage(foregroundOn(picture), 0, 0, cut.width, cut.height);
  return cut;
}
