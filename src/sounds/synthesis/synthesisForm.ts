import * as v from "valibot";
import { type Reader, reader, text } from "@/core/records";

/** Who speaks, and the music under it; 0 for none. */
export interface SpeechConfig {
  speakerId: number;
  bgmId: number;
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
  readConfig: Reader<SpeechConfig>;
}

const unread = v.optional(v.unknown());

export const readSynthesisForm =
  ({ longest, readConfig }: SynthesisTool) =>
  (value: unknown): SynthesisForm => {
    const form = v.strictObject({ text: text(longest), speakerId: unread, bgmId: unread });
    const { text: written, ...config } = reader(form, "原文案配音草稿无效")(value);
    return { text: written, ...readConfig(config) };
  };
