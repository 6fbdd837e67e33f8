import type { Pen } from "../../renderer/paint";
import type { Scene } from "../scene";

/** Draws all of a film at each of its twelve beats. */
type Show = (pen: Pen, beat: number) => void;

/** Something that happens to whoever is on a photo. */
export type Trick = (scene: Scene) => Show;
