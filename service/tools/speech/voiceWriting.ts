import { readVoiceWritingInput, voiceWritingProfiles } from "@/sounds/writing/voiceWritingInput";
import { refuse } from "../../refusal";
import { type TextTool, textFamily, writers } from "../../texts/textFamily";
import { writeSpeech } from "./writeSpeech";

/** How much of what may be left out a text has, from all that a model says down to nothing. */
const shares = [1, 0.75, 0.5, 0.25, 0];

const toolOf = (profileId: number): TextTool => ({
  profileId,
  title: "口播文案",
  write(order, seed, model) {
    const { topic, maxCharacters } = readVoiceWritingInput(order, profileId);
    const texts = shares.map((share) =>
      writeSpeech(topic, { seed, room: writers[model].room * share }),
    );
    const text = texts.find(({ length }) => length < maxCharacters);
    const shortest = Math.min(...texts.map(({ length }) => length));
    return (
      text ?? refuse(400, `您写的内容说完约需${shortest}字，请改选更长的字数，或把内容写得短一些。`)
    );
  },
});

/** Writes what is to be spoken. Its length is always below the one that was asked for. */
export const voiceWriting = textFamily({
  path: "mobile/voice-writing",
  tools: voiceWritingProfiles.map(toolOf),
});
