import type { Example } from "../../orders/examples";
import type { TeamFile, Workshop } from "../../orders/family";
import { exampleFingerprint, pictureFingerprint } from "../../orders/usedFile";
import { type Picture, pictureOrder } from "./pictureOrder";

interface Remake extends Pick<Picture, "model" | "paint"> {
  profileId: number;
  photo: TeamFile;
  /** What is done with the photo. */
  operation: object;
  /** The catalog's picture that shows the outcome, and what it holds. */
  example: { kind: string; id: number; index: number };
  shown: Example;
}

/** An order of the tools that make one photo anew after an example of theirs. */
export function remakeOrder(workshop: Workshop, remake: Remake) {
  const { profileId, photo, operation, example, shown, ...order } = remake;
  const used = pictureFingerprint(photo);
  const { fileId, sha256, width, height } = used;
  const { bytes, ...effect } = shown;
  return pictureOrder(workshop, {
    ...order,
    prompt: "",
    ratio: "auto",
    references: [photo],
    operation,
    quote: {
      referenceCount: 2,
      source: { fileId, sha256, width, height },
      effect: { source: example, ...effect },
    },
    input: {
      profileId,
      sourceId: fileId,
      references: [used, exampleFingerprint(example, shown)],
    },
  });
}
