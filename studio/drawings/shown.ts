import { whoIs } from "../pages/character";
import { readBrief, type Wish } from "../picture/brief";
import type { Drawing } from "./drawing";

/** The words for whoever is alone on a drawing, by which they are known again; nothing for all other drawings. */
export function shownOn(drawing: Wish & Drawing): Wish | undefined {
  const { text, scene = text, seed, width, height, reference, who, others = [] } = drawing;
  if (reference || others.length > 0) return undefined;
  const known = who ?? { text: scene, seed };
  const { subject } = readBrief(known.text, known.seed);
  if (subject.kind !== "person" || subject.beside?.length) return undefined;
  const isSame = whoIs(known.text, known.seed)?.age === subject.person.age;
  return isSame ? { ...known, width, height } : undefined;
}
