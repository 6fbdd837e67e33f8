import { type Missing, undrawable } from "../../words/canDraw";
import { beatsOf } from "./beats";
import { readScreenplay } from "./screenplay";

/** What a film can't do without and nobody can draw: it begins with it, or half of its shots are about it. */
export function unplayable(script: string): Missing | undefined {
  const { scene, shots } = readScreenplay(script);
  const seen = beatsOf(scene, shots).filter(({ line }) => !line);
  const missing = seen.map(({ telling }) => undrawable(telling));
  const count = missing.filter(Boolean).length;
  return missing[0] ?? (count * 2 >= seen.length ? missing.find(Boolean) : undefined);
}
