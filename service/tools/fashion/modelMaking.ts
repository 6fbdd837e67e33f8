import * as v from "valibot";
import { label, reader, text, wholeNumber } from "@/core/records";
import { modelOperation, modelPurpose, modelRatio, modelTool } from "@/fashion/models/modelTool";
import type { Tool, Workshop } from "../../orders/family";
import { sizeOf } from "../pictures/imageModels";
import { pictureOrder } from "../pictures/pictureOrder";
import { read } from "../reading";
import { demandFace, demandPossible, longestWish } from "../wishes";

const { profileId, title } = modelTool;

const readRequest = reader(
  v.object({
    model: label(),
    prompt: text(longestWish),
    presetId: v.optional(wholeNumber(1)),
  }),
  "模特描述无法读取，请核对后重试",
);

const shoes = /[👟👠👞🥾👢]/u;

/**
 * Refuses clothes that nobody knows by their names: others would be worn instead. The others are cut as they are told,
 * so only what is left of the wish is compared with a picture.
 */
async function demandModel(prompt: string, workshop: Workshop) {
  const { words } = await read(workshop, "readWish", prompt);
  const unknown = words.find(({ kind, text }) => !kind && /.[装服衣裙裤袍衫褂袄]$/.test(text));
  if (unknown) demandPossible({ name: unknown.text, at: unknown.at, kind: "clothing" });
  const rest = prompt.split("");
  for (const { kind, of, at, text, draws } of words)
    if ([kind, of?.kind].includes("clothing") || shoes.test(draws.thing ?? ""))
      rest.fill(" ", at, at + text.length);
  await demandFace(rest.join(""), workshop, true);
}

/** Someone new to dress. */
export const modelMaking: Tool = {
  name: { profileId, purpose: modelPurpose },
  title,
  async readOrder(fields, workshop) {
    const { model, prompt, presetId } = readRequest(fields);
    const operation = modelOperation({ prompt, presetId });
    await demandModel(prompt, workshop);
    return pictureOrder(workshop, {
      model,
      prompt,
      ratio: modelRatio,
      references: [],
      operation,
      quote: { instruction: prompt },
      input: { profileId, purpose: modelPurpose, modelPrompt: prompt },
      isVaried: true,
      paint: (seed) => ({ kind: "model", text: prompt, seed, ...sizeOf(modelRatio) }),
    });
  },
};
