import * as v from "valibot";
import { label, reader, text, wholeNumber } from "@/core/records";
import { instructionTools } from "@/pictures/instruction/instructionTools";
import type { Tool } from "../../orders/family";
import { usedFile } from "../../orders/usedFile";
import { longestWish } from "../wishes";
import { cards, demandKnown } from "./cardWishes";
import { editOrder } from "./editOrder";

const readRequest = reader(
  v.object({
    model: label(),
    sourceId: wholeNumber(1),
    prompt: v.pipe(text(longestWish), v.regex(/\S/)),
  }),
  "修图内容无法读取，请核对原图和指令",
);

/** What each of them makes of a photo. */
const kinds = { 311: "edit", 419: "details", 420: "makeover" } as const;

const instructing = (profileId: keyof typeof kinds): Tool => {
  const tool = instructionTools[profileId];
  const kind = kinds[profileId];
  return {
    name: { profileId },
    title: tool.title,
    async readOrder(fields, workshop) {
      const { model, sourceId, prompt } = readRequest(fields);
      if (kind !== "edit") await demandKnown(cards[kind], prompt, workshop);
      return editOrder(workshop, tool, {
        model,
        photo: usedFile(workshop, sourceId, "图"),
        prompt,
        change: { kind, text: prompt },
      });
    },
  };
};

/** A photo, changed as an instruction says. */
export const instructions = [instructing(311), instructing(419), instructing(420)];
