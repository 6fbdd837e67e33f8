import type { Pen } from "../../renderer/paint";
import type { Scene } from "../scene";

/** Something that happens to whoever is on a photo: draws all of the film at each of its twelve beats. */
export type Trick = (scene: Scene) => (pen: Pen, beat: number) => void;
