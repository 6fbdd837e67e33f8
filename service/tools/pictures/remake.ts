import type { Example } from "../../orders/examples";
import type { TeamFile, Workshop } from "../../orders/family";
import { mannerOf } from "./imageModels";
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
  const { record, sha256, width, height } = photo;
  const picture = { sha256, width, height };
  const { bytes, ...effect } = shown;
  const wish = { model: order.model, aspect_ratio: "auto", operation };
  return pictureOrder(workshop, {
    ...order,
    prompt: "",
    ratio: "auto",
    references: [photo],
    quote: {
      aspect_ratio: "auto",
      referenceCount: 2,
      source: { fileId: record.id, ...picture },
      effect: { source: example, ...effect },
      operation,
    },
    record: {
      input: {
        profileId,
        ...wish,
        prompt: "",
        count: 1,
        ...mannerOf(order.model),
        sourceId: record.id,
        references: [
          { fileId: record.id, kind: "image", mime: record.mime, bytes: record.size, ...picture },
          {
            fileId: example.id,
            kind: "image",
            mime: "image/jpeg",
            bytes,
            ...effect,
            source: example,
          },
        ],
      },
    },
  });
}
