import * as v from "valibot";
import { demand, parseJson, reader, text } from "@/core/records";

/** How long a script may be: always shorter than one of these. */
export const voiceWritingLimits = [100, 200, 300, 400, 500] as const;

/** The tools whose scripts are written: for a talking avatar and for a photo. */
export const voiceWritingProfiles = [327, 346] as const;
export type VoiceWritingProfile = (typeof voiceWritingProfiles)[number];

// biome-ignore lint/suspicious/noControlCharactersInRegex: control characters are what it refuses
const control = /[\u0000-\u0008\u000b\u000c\u000e-\u001f\u007f]/;

const input = v.object({
  profileId: v.picklist(voiceWritingProfiles),
  topic: v.pipe(
    text(4000),
    v.minLength(1),
    v.check((topic) => topic === topic.trim() && !control.test(topic)),
  ),
  maxCharacters: v.picklist(voiceWritingLimits),
});

const refusal = "原口播主题或字数要求无法核验";

/** Reads what a script is ordered with. It travels as text, which has one form only. */
export function readVoiceWritingInput(topicText: string, profileId: number) {
  const read = reader(input, refusal)(parseJson(topicText));
  const isWhole = read.profileId === profileId && JSON.stringify(read) === topicText;
  demand(isWhole, refusal);
  return read;
}

export function voiceWritingTopic(profileId: number, requirement: string, limit: number): string {
  const topicText = JSON.stringify({ profileId, topic: requirement.trim(), maxCharacters: limit });
  readVoiceWritingInput(topicText, profileId);
  return topicText;
}
