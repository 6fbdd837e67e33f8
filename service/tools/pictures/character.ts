import { readFile } from "node:fs/promises";
import * as v from "valibot";
import {
  characterOperation,
  characterPurpose,
  characterRatio,
  characterTool,
} from "@/avatars/photo/character/characterTool";
import { label, reader, text, wholeNumber } from "@/core/records";
import type { Tool, Workshop } from "../../orders/family";
import { pictureFingerprint, usedFile } from "../../orders/usedFile";
import { refuse } from "../../refusal";
import { read } from "../reading";
import { sexOn } from "../sexOn";
import { demandFace, longestWish } from "../wishes";
import { sizeOf } from "./imageModels";
import { pictureOrder } from "./pictureOrder";

const { profileId, title } = characterTool;

const readRequest = reader(
  v.object({
    model: label(),
    prompt: text(longestWish),
    exampleId: v.optional(wholeNumber(1)),
    referenceId: v.optional(wholeNumber(1)),
  }),
  "角色内容无法读取，请核对描述和参考图",
);

/** Forms say of someone who is made up: "性别：男，年龄段：青年". */
function traitsIn(prompt: string): string {
  const told = prompt.matchAll(/(?:性别|年龄段|人种|体形)：([^，。]{1,8})/g);
  return [...told].map(([, trait]) => trait).join(" · ");
}

/** Whoever is on a photo stays in the clothes that they wear there. */
async function demandOwnClothes(prompt: string, photo: Uint8Array, workshop: Workshop) {
  const { words } = await read(workshop, "readWish", prompt);
  const others = words.filter(
    ({ kind, draws, isDenied }) => kind === "clothing" && draws?.costume && !isDenied,
  );
  if (others.length > 0 && (await sexOn(photo, workshop.draw)))
    refuse(
      400,
      `参考图里的人会穿着自己的衣服，去掉「${others.map(({ text }) => text).join("」「")}」再试试`,
    );
}

export const character: Tool = {
  name: { profileId, purpose: characterPurpose },
  title,
  async readOrder(fields, workshop) {
    const { model, prompt, exampleId, referenceId } = readRequest(fields);
    const operation = characterOperation(prompt, exampleId, referenceId);
    if (referenceId === undefined) await demandFace(prompt, workshop);
    const files = referenceId === undefined ? [] : [usedFile(workshop, referenceId, "参考图")];
    for (const { path } of files) await demandOwnClothes(prompt, await readFile(path), workshop);
    const references = files.map(pictureFingerprint);
    const traits = traitsIn(prompt);
    return pictureOrder(workshop, {
      model,
      prompt,
      ratio: characterRatio,
      references: files,
      operation,
      quote: { references, instruction: prompt },
      input: { profileId, purpose: characterPurpose, references, modelPrompt: prompt },
      record: { name: traits ? `模特 ${traits}` : undefined },
      isVaried: true,
      paint(seed, [photo]) {
        const page = {
          text: prompt,
          layout: "character",
          seed,
          ...sizeOf(characterRatio),
        } as const;
        return photo ? { kind: "portrait", ...page, photo } : { kind: "page", ...page, title };
      },
    });
  },
};
