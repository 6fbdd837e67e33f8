import type { Vec } from "../renderer/space";

export type AnimalPose = {
  /** Yaw, pitch and roll. */ head: Vec;
  /** Lifts a paw to wave, 0 to 1. */
  wave: number;
  /** Lifts the other paw. */
  other?: number;
  blink: number;
  /** How far the mouth stands open, 0 to 1. */
  open?: number;
  /** How far its tail is to one side, −1 to 1. */
  wag?: number;
  /** Leans over to the left or right, about its foot. */
  lean?: number;
  /** How far it is turned to the side that it runs to. */
  turn?: number;
  /** How high it is in the air. */
  hop?: number;
  /** It stands on all fours and runs: how many steps it has made. */
  gait?: number;
  /** How low its chest is, and how far its paws are before it, while it stands on all fours; 0 to 1. */
  bow?: number;
  /** It lies on its belly, the head on its paws. */
  lies?: boolean;
};
