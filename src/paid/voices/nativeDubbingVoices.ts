import * as v from "valibot";
import { demand, secureAddress } from "@/core/records";
import { auditionHosts } from "@/core/settings";
import { dubbingVoiceCatalog } from "./dubbingVoiceCatalog";
import { anchorIds } from "./voices";

const { voices } = dubbingVoiceCatalog;

/** The anchors that the dubbing tools offer; the first is the usual one. */
export const nativeDubbingVoices = anchorIds.map((anchorId) => {
  const voice = voices.find(({ id }) => id === anchorId);
  demand(voice, "原配音员目录不完整");
  return voice;
});

/** Gives the address of a voice's sample back, and refuses any other. */
export function originalAuditionUrl(address: string): string {
  const isOfVoice = voices.some(({ tryUrl }) => tryUrl === address);
  demand(isOfVoice, "试听链接不属于原配音员");
  const isOurs = v.is(secureAddress, address) && auditionHosts.includes(new URL(address).hostname);
  demand(isOurs, "原试听链接无效");
  return address;
}
