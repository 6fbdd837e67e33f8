import { type Pixels, withEdge } from "../renderer/pixels";
import type { Features } from "./features";
import { createLid } from "./lids";
import { createMouth, type Shape } from "./mouth";
import { createSmile } from "./surface";
import { type Bearing, createSway } from "./sway";

/** How a face is at a moment: its mouth, each eye so far shut, and how the head is held. */
export interface Mien {
  /** One that says nothing stays as the still shows it, be it laughing. */
  mouth?: Shape | undefined;
  eyes: readonly [number, number];
  bearing: Bearing;
  /** So far everyone there smiles, from 0 to 1. */
  smile?: number;
}

/** Draws whoever looks out of a picture anew, on the dots of another one. */
export function enliven(still: Pixels, features: Features) {
  const { place, lips, eyes, head, hasTeeth, isAside, others, surfaces = [] } = features;
  const speak = lips && createMouth(still, place, lips, { hasTeeth, isAside });
  const lids = eyes.map((eye) => createLid(still, place, eye));
  const sway = createSway(still, { ...place, unit: head * place.unit }, others);
  const face = withEdge(still),
    smiling = withEdge(still);
  let smileOn: ReturnType<typeof createSmile> | undefined;
  return (target: Uint32Array, { mouth, eyes: shut, bearing, smile = 0 }: Mien) => {
    face.data.set(still.data);
    if (mouth) speak?.(face, place, mouth);
    lids.forEach((close, eye) => {
      const far = shut[eye] ?? 0;
      if (far > 0.05) close(face, far);
    });
    if (smile === 0) return sway(face, target, bearing);
    smileOn ??= createSmile(still, surfaces);
    smileOn(face, smiling.data, smile);
    sway(smiling, target, bearing);
  };
}
