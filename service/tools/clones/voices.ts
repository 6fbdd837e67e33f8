import type { Family } from "../../orders/family";
import { cloningFamily } from "./cloning";
import { speakingFamily } from "./speaking";
import { createTeamVoices } from "./teamVoices";

/** Voices that teams have cloned, and what is spoken with them. */
export function voiceTools(parts: Parameters<typeof createTeamVoices>[0]): Family[] {
  const voices = createTeamVoices(parts);
  return [cloningFamily(voices), speakingFamily(voices)];
}
