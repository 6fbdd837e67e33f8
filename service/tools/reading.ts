import { deserialize } from "node:v8";
import { type Readings, readings } from "../../studio/studio";
import type { Workshop } from "../orders/family";

/** Most wishes are shorter, and read at once. */
const short = 150;

/** Finds out something about a text. The studio reads the long ones, so that others are answered meanwhile. */
export async function read<Name extends keyof Readings>(
  { draw }: Pick<Workshop, "draw">,
  name: Name,
  ...given: Parameters<Readings[Name]>
): Promise<ReturnType<Readings[Name]>> {
  // A story is played through to see what it lacks, which takes seconds.
  const isShort =
    name !== "unplayable" && given.every((one) => typeof one !== "string" || one.length <= short);
  if (isShort) return Reflect.apply(readings[name], undefined, given);
  return deserialize(await draw({ kind: "reading", name, given }));
}
