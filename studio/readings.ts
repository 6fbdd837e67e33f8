import { undrawnOnSheet } from "./drawings/frameIn";
import { outlineOf } from "./films/scripts/outline";
import { partsFor, secondsToFill, secondsToTell, unplayable } from "./films/scripts/unplayable";
import { undrawnOn } from "./pages/posterWords";
import { undrawableAlone } from "./picture/alone";
import { undrawable } from "./picture/canDraw";
import { readWish } from "./words/readWish";

/** What can be found out about a text by itself. The more it tells, the longer that takes. */
export const readings = {
  readWish: (wish: string) => readWish(wish),
  undrawable: (wish: string) => undrawable(readWish(wish)),
  undrawableAlone: (wish: string, isWhole: boolean) => undrawableAlone(readWish(wish), isWhole),
  undrawnOn,
  undrawnOnSheet,
  unplayable,
  secondsToTell,
  secondsToFill,
  partsFor,
  outlineOf,
};

export type Readings = typeof readings;
