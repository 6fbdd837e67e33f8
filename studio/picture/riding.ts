import type { PoseName } from "../figures/poses";
import { isVehicle, type ThingName } from "../things/things";
import type { Word } from "../words/readWish";

/** "开" is said of flowers too. */
export const isDriven = (act: string, what?: Word) =>
  /^开着?$/.test(act) && what?.draws.thing !== undefined && isVehicle(what.draws.thing);

/** Whether somebody is in or on it, and doesn't stand beside it. */
const isAboard = (near: ThingName, words: readonly Word[]) =>
  words.some(
    ({ kind, text, part, what, of, isBeside, draws: { thing } }) =>
      (part === "where" && kind !== "place" && thing === near && !isBeside) ||
      (kind === "thing" && thing === near && /骑手|司机|车手/.test(of?.text ?? "")) ||
      (/^[坐乘][着在]?$/.test(text) && what?.draws.thing === near) ||
      isDriven(text, what),
  );

/** Whoever rides sits on it, whoever drives in it. */
export function rideOn(near: ThingName, act: PoseName | undefined, words: readonly Word[]) {
  const isRiding = /^(?:ride|drive|row)$/.test(act ?? "");
  const isIn = (isVehicle(near) || near === "toy 🦽") && isAboard(near, words);
  if (!isRiding && !isIn) return undefined;
  if (near === "toy 🦽") return "roll";
  if (/[⛵🛶🚤]/u.test(near)) return "row";
  // Other animals are too broad for their legs.
  if (/🐎|[🚲🏍🛵🛴]/u.test(near)) return "ride";
  // A bus or a plane would hide whoever is in it.
  return /^car|[🚜🛺]/u.test(near) ? "drive" : undefined;
}

/** What has no roof and no sail before those who are in it. */
export const openIn = (ride: PoseName | undefined, near: ThingName): ThingName =>
  ride === "drive" && near === "car" ? "cabrio" : ride === "row" ? "toy 🛶" : near;
