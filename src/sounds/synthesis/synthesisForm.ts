import * as v from "valibot";
import { type Reader, reader, text } from "@/core/records";

/** Who speaks, and the music under it; 0 for none. */
export interface SpeechConfig {
  speakerId: number;
  bgmId: number;
  /** How fast, and how much higher in hundredths of a semitone. Usual values are left out. */
  rate?: number;
  pitch?: number;
}

/** A text that is to be spoken. */
export interface SynthesisForm extends SpeechConfig {
  text: string;
}

/** What differs between the tools that speak a text. */
export interface SynthesisTool {
  profileId: number;
  /** Its operations are below "mobile/<name>", and what the phone keeps is named alike. */
  name: string;
  title: string;
  /** How long a text may be. */
  longest: number;
  /** The face on a photo speaks it: pace and pitch can be chosen, and it lasts as long as lips need. */
  movesPhoto?: true;
  readConfig: Reader<SpeechConfig>;
}

/** In seconds. What is spoken for a photo and shorter than this ends in silence. */
export const shortestForPhotos = 3;

const unread = v.optional(v.unknown());
const voice = { speakerId: unread, bgmId: unread };
const tunedVoice = { ...voice, rate: unread, pitch: unread };

/** What a form may say of the voice; its tool reads that. */
export const voiceFields = ({ movesPhoto }: SynthesisTool) => (movesPhoto ? tunedVoice : voice);

export const readSynthesisForm = (tool: SynthesisTool) => {
  const form = v.strictObject({ text: text(tool.longest), ...voiceFields(tool) });
  const read = reader(form, "原文案配音草稿无效");
  return (value: unknown): SynthesisForm => {
    const { text, ...config } = read(value);
    return { text, ...tool.readConfig(config) };
  };
};
