/*
 * Describes dubbing to the synthesis flow: its limit, its starting config and the reader that
 * checks a config.
 */
import * as v from "valibot";
import { reader } from "@/core/records";
import { anchorIds } from "@/paid/voices/voices";
import type { SpeechConfig, SynthesisTool } from "../synthesis/synthesisForm";

type DubbingConfig = SpeechConfig;

/** An anchor speaks without music. */
const readDubbingConfig = reader(
  v.strictObject({ speakerId: v.pipe(v.number(), v.values(anchorIds)), bgmId: v.literal(0) }),
  "原AI主播、配音入口或背景音乐不同",
);

/**
 * Makes a new object on each call, so no two forms share one. It has to pass readDubbingConfig,
 * which takes no bgmId but 0.
 */
export const defaultDubbingConfig = (): DubbingConfig => ({ speakerId: 140, bgmId: 0 });

export const dubbingTool: SynthesisTool = {
  profileId: 327,
  name: "dubbing",
  title: "AI主播配音",
  longest: 500,
  readConfig: readDubbingConfig,
};
