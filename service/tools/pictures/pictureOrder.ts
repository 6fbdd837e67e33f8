import { readFile } from "node:fs/promises";
import type { Job } from "../../../studio/studio";
import type { Order, TeamFile, Workshop } from "../../orders/family";
import { priceOf } from "./imageModels";

export interface Picture {
  model: string;
  prompt: string;
  ratio: string;
  /** The team's pictures that go to the studio. */
  references: TeamFile[];
  quote: object;
  record: { input: object };
  /** What the studio is to paint; the contents of the references come in their order. */
  paint(seed: number, contents: Uint8Array[]): Job;
}

/** An order for one picture, at the price of its model. */
export function pictureOrder({ draw }: Workshop, picture: Picture): Order {
  const { prompt, references, record, paint } = picture;
  const { model, points } = priceOf(picture);
  return {
    prices: [{ points, bucket: "aigc" }],
    prompt,
    files: references,
    quote: {
      model: model.id,
      referenceCount: references.length,
      quality: model.defaultQuality,
      resolution: model.defaultResolution,
      ...picture.quote,
    },
    record,
    async make(seed) {
      const contents = await Promise.all(references.map(({ path }) => readFile(path)));
      return { file: { content: await draw(paint(seed, contents)), type: "jpg" } };
    },
  };
}
