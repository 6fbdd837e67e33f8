import { undrawnOnSheet } from "./drawings/frameIn";
import type { LookName } from "./drawings/looks";
import { partsFor, unplayable } from "./films/playing/unplayable";
import { outlineOf, secondsToFill, secondsToTell } from "./films/scripts/outline";
import { unshownOnPage } from "./pages/goodsFacts";
import { undrawnOn } from "./pages/posterWords";
import { undrawable, undrawableAlone } from "./picture/canDraw";
import { refusalOf } from "./picture/possible";
import { readWish } from "./words/readWish";

/** What can be found out about a text by itself. The more it tells, the longer that takes. */
export const readings = {
  readWish: (wish: string) => readWish(wish),
  undrawable: (wish: string) => refusalOf(wish, (text) => undrawable(readWish(text))),
  undrawableAlone: (wish: string, isWhole: boolean) => undrawableAlone(readWish(wish), isWhole),
  undrawnOn: (wish: string) => refusalOf(wish, undrawnOn),
  undrawnOnSheet: (wish: string, look?: LookName) =>
    refusalOf(wish, (text) => undrawnOnSheet(text, look)),
  unshownOnPage,
  unplayable,
  secondsToTell,
  secondsToFill,
  partsFor,
  outlineOf,
};

export type Readings = typeof readings;
