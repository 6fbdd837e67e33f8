import type { Example } from "./examples";
import { imageModels } from "./imageModels";
import type { ImageOrder, TeamFile } from "./imageTool";

interface Remake extends Pick<ImageOrder, "model" | "paint"> {
  profileId: number;
  photo: TeamFile;
  /** What is done with the photo. */
  operation: object;
  /** The catalog's picture that shows the outcome, and what it holds. */
  example: { kind: string; id: number; index: number };
  shown: Example;
}

/** An order of the tools that make one photo anew after an example of theirs. */
export function remakeOrder({ profileId, photo, operation, example, shown, ...order }: Remake) {
  const { record, sha256, width, height } = photo;
  const { defaultQuality: quality, defaultResolution: resolution } =
    imageModels.find(({ id }) => id === order.model) ?? {};
  const picture = { sha256, width, height };
  const { bytes, ...effect } = shown;
  const wish = { model: order.model, aspect_ratio: "auto", operation };
  return {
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
        quality,
        resolution,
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
  } satisfies ImageOrder;
}
