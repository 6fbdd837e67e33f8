import { type EditTool, picturesOf } from "@/pictures/edits/editTool";
import type { Order, TeamFile, Workshop } from "../../orders/family";
import { mannerOf } from "../pictures/imageModels";
import { pictureOrder } from "../pictures/pictureOrder";
import { type Change, demandRetouchable, retouched } from "./changes";

export interface Edit {
  model: string;
  photo: TeamFile;
  /** What is to be done, in words; for a tool with options, those that the options make. */
  prompt: string;
  change: Change;
  /** What the phone compares beside the words: the options, and the canvas that they make. */
  nativeOptions?: object;
  geometry?: object;
}

/** An order of the tools that change one photo as they are told. */
export async function editOrder(workshop: Workshop, tool: EditTool, edit: Edit): Promise<Order> {
  const { profileId, title } = tool;
  const { model, photo, prompt, change, nativeOptions, geometry } = edit;
  await demandRetouchable(workshop, photo, change);
  const { record, sha256, width, height } = photo;
  const source = { fileId: record.id, sha256, width, height };
  const wish = {
    operation: { profileId, title },
    aspect_ratio: "auto",
    ...(nativeOptions && { nativeOptions }),
    ...(geometry && { geometry }),
  };
  return pictureOrder(workshop, {
    model,
    prompt,
    ratio: "auto",
    references: [photo],
    quote: {
      ...wish,
      referenceCount: picturesOf(tool),
      ...(geometry && { originalPixelsPreserved: true }),
      source,
    },
    record: {
      input: {
        profileId,
        ...wish,
        model,
        prompt,
        count: 1,
        ...mannerOf(model),
        sourceId: record.id,
        references: [{ ...source, kind: "image", mime: record.mime, bytes: record.size }],
      },
    },
    paint: (_seed, [content = new Uint8Array()]) => retouched(content, change),
  });
}
