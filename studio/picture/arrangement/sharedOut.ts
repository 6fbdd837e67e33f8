import type { PoseName } from "../../figures/poses";
import type { ThingName } from "../../things/things";
import type { Member } from "../arrangement";

/** What those around a table each have before them, and what is in its middle. */
export function sharedOut(
  { pose: { tool }, doing: { holds } }: Member,
  pose: PoseName,
  served: readonly ThingName[],
): { each?: ThingName; all: readonly ThingName[] } {
  const isEating = tool === "toy 🥢";
  const isOwn = holds && (/craft|rinse/.test(pose) || (isEating && isBowl(holds)));
  const all = isOwn ? served.filter((name) => name !== holds) : served;
  if (!isEating) return isOwn ? { each: holds, all } : { all };
  const each = isOwn ? holds : RICE;
  // Nobody sits down together to rice alone.
  return { each, all: each === RICE && all.length === 0 ? ["feast"] : all };
}
const RICE: ThingName = "toy 🍚";
const isBowl = (name: ThingName) => /^(?:cooked )?(?:noodles|bowl)|[🍚🍜🥣]/u.test(name);
