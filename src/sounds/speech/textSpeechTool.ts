/*
 * Describes text speech to the shared synthesis code: its profile, its limit of 1500 characters
 * and the check of its voice settings.
 */
import * as v from "valibot";
import { reader } from "@/core/records";
import { homeTools } from "@/home/tools";
import { voices } from "@/paid/voices/voices";
import type { SpeechConfig, SynthesisTool } from "../synthesis/synthesisForm";
import { tracks } from "./tracks";

const among = (ids: number[]) => v.pipe(v.number(), v.values(ids));

export type TextSpeechConfig = SpeechConfig;

/**
 * 0 is allowed for no music. The strict object refuses further fields, so a rate or pitch fails
 * here.
 */
export const readTextSpeechConfig = reader(
  v.strictObject({
    speakerId: among(voices.map(({ id }) => id)),
    bgmId: among([0, ...tracks.map(({ id }) => id)]),
  }),
  "原配音员或背景音乐配置无效",
);

export const textSpeechTool: SynthesisTool = {
  profileId: 324,
  name: "text-speech",
  title: homeTools[324].pageTitle,
  longest: 1500,
  readConfig: readTextSpeechConfig,
};
