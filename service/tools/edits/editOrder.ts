import { type EditTool, picturesOf } from "@/pictures/edits/editTool";
import type { Order, TeamFile, Workshop } from "../../orders/family";
import { pictureFingerprint } from "../../orders/usedFile";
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
  const isVaried = await demandRetouchable(workshop, photo, change);
  const used = pictureFingerprint(photo);
  const { fileId, sha256, width, height } = used;
  return pictureOrder(workshop, {
    model,
    prompt,
    ratio: "auto",
    references: [photo],
    operation: { profileId, title },
    quote: {
      nativeOptions,
      geometry,
      referenceCount: picturesOf(tool),
      ...(geometry && { originalPixelsPreserved: true }),
      source: { fileId, sha256, width, height },
    },
    input: { profileId, nativeOptions, geometry, sourceId: fileId, references: [used] },
    isVaried,
    paint: (seed, [content = new Uint8Array()]) =>
      retouched(content, change, isVaried ? seed : undefined),
  });
}
