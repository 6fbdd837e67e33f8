import { anchorSpeechTool } from "@/avatars/photo/speech/anchorSpeechTool";
import { dubbingTool } from "@/sounds/dubbing/dubbingTool";
import { textSpeechTool } from "@/sounds/speech/textSpeechTool";
import type { Database } from "../../database";
import type { Faults } from "../../faults";
import type { MediaStore } from "../../mediaStore";
import type { Family } from "../../orders/family";
import { createSpokenParts } from "./spokenParts";
import { synthesisFamily } from "./synthesis";
import { voiceWriting } from "./voiceWriting";

interface Parts {
  database: Database;
  faults: Faults;
  media: MediaStore;
  now(): number;
}

/** Speech from texts, and the writing of what is to be spoken. */
export function speechTools({ faults, ...parts }: Parts): Family[] {
  const spoken = createSpokenParts(parts);
  const synthesis = [textSpeechTool, dubbingTool, anchorSpeechTool].map((tool) =>
    synthesisFamily(tool, { faults, spoken }),
  );
  return [...synthesis, voiceWriting];
}
