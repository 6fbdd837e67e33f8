/*
 * Wraps the shared image service so that its prices and cancellations name the character tool.
 * models() has to answer before quote() can send the edition, because its reply switches that on
 * or off.
 */
import * as v from "valibot";
import { imageService } from "@/paid/imageService";
import { characterPurpose, characterTool } from "./characterTool";

const { profileId, noun } = characterTool;
const name = { profileId, purpose: characterPurpose };

/** What the tool asks of the image service. */
export function characterService(accountId: string, teamId: number, edition: "orlim" | "lumo") {
  const service = imageService(accountId, teamId, noun);
  /** Some services tell works of the two editions apart. */
  let isToldEdition = false;
  return {
    ...service,
    async models() {
      const reply = await service.models();
      isToldEdition = v.is(v.object({ workProductOrigins: v.literal(true) }), reply.value);
      return reply;
    },
    // The given fields come last, so a caller's value wins over the ones set here.
    quote: (fields: Record<string, unknown>) =>
      service.quote({ ...(isToldEdition && { originProduct: edition }), ...name, ...fields }),
    cancel: ({ requestId }: { requestId: string }) => service.cancel({ requestId, ...name }),
  };
}
