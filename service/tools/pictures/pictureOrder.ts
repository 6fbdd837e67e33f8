import { readFile } from "node:fs/promises";
import type { Job } from "../../../studio/studio";
import type { Order, TeamFile, Workshop } from "../../orders/family";
import { mannerOf, priceOf } from "./imageModels";

export interface Picture {
  model: string;
  prompt: string;
  ratio: string;
  /** The team's pictures that go to the studio. */
  references: TeamFile[];
  /** What is done, where that is more than the prompt says. */
  operation?: object;
  /** What only the price says, and what only the record repeats of the order. */
  quote: object;
  input: object;
  /** What the record says beside its input. */
  record?: object;
  /** Chance has a say in it. */
  isVaried?: boolean;
  /** What the studio is to paint; the contents of the references come in their order. */
  paint(seed: number, contents: Uint8Array[]): Job;
}

/** What a picture is made from, for phones to compare with what was agreed to. */
export const inputOf = ({
  model,
  prompt,
  ratio,
  operation,
  input,
}: Omit<Picture, "quote">): object => ({
  operation,
  model,
  prompt,
  count: 1,
  aspect_ratio: ratio,
  ...mannerOf(model),
  ...input,
});

/** A photo that was cut out before may stay so, and no jpeg is clear. */
const isPng = (picture: Buffer) => picture.toString("latin1", 1, 4) === "PNG";

/** An order for one picture, at the price of its model. */
export function pictureOrder({ draw }: Workshop, picture: Picture): Order {
  const { prompt, ratio, references, operation, paint } = picture;
  const { model, points } = priceOf(picture);
  return {
    prices: [{ points, bucket: "aigc" }],
    prompt,
    files: references,
    quote: {
      model: model.id,
      operation,
      aspect_ratio: ratio,
      referenceCount: references.length,
      ...mannerOf(model.id),
      ...picture.quote,
    },
    record: { input: inputOf(picture), ...picture.record },
    proof: picture.isVaried ? "varied" : "certain",
    async make(seed) {
      const contents = await Promise.all(references.map(({ path }) => readFile(path)));
      const content = await draw(paint(seed, contents));
      return { file: { content, type: isPng(content) ? "png" : "jpg" } };
    },
  };
}

/** How prices name a picture of the user's, and what it is used for. */
export const usedAs = (mode: number, picture?: TeamFile) =>
  picture && { fileId: picture.record.id, sha256: picture.sha256, mode };
