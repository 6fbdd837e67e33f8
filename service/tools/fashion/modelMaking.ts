import * as v from "valibot";
import { label, reader, text, wholeNumber } from "@/core/records";
import { modelOperation, modelPurpose, modelRatio, modelTool } from "@/fashion/models/modelTool";
import type { Readings } from "../../../studio/studio";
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

type Word = ReturnType<Readings["readWish"]>["words"][number];

/** Clothes that nobody knows by their names, scarves, and what is printed on cloth: others would be worn instead. */
const isUnsewn = ({ kind, text, draws, isDenied }: Word) =>
  !isDenied &&
  ((kind === "clothing" && text.length > 1 && Object.keys(draws).length === 0) ||
    draws.outfit === "scarf" ||
    (kind === "act" && text.startsWith("印")) ||
    (!kind && /.[装服衣裙裤袍衫褂袄]$/.test(text)));

const isShape = (kind = "") => /^(?:person|animal|food)$/.test(kind);

/** The clothes are cut as they are told, so only what is left of a wish is compared with a picture. */
async function demandModel(prompt: string, workshop: Workshop) {
  const { words } = await read(workshop, "readWish", prompt);
  const unsewn = words.find(isUnsewn);
  if (unsewn) {
    const [name = unsewn.text] = /^[^，,。；;！!\s]+/.exec(prompt.slice(unsewn.at)) ?? [];
    demandPossible({ name, at: unsewn.at, kind: "clothing" });
  }
  const rest = prompt.split("");
  const isNamed = words.some(({ kind, text }) => kind === "person" && text !== "模特");
  // "护士服" is no cut, and cloth shows no "恐龙".
  const isCut = (garment: Word) =>
    garment.kind === "clothing" && !words.some(({ of, kind }) => of === garment && isShape(kind));
  for (const word of words) {
    const { of, at, text, draws } = word;
    const isWorn = isCut(word) || (of && isCut(of));
    // "儿童模特，男孩" is one.
    const isRole = isNamed && text === "模特";
    if (isWorn || isRole || shoes.test(draws.thing ?? "")) rest.fill(" ", at, at + text.length);
  }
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
