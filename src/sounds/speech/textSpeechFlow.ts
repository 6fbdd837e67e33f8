/*
 * Sets up the general synthesis flow for plain text speech, with this tool's limits, its usual
 * voice and music, and its own words for a text that arrives late.
 */
import { createSynthesisFlow } from "../synthesis/synthesisFlow";
import { defaultTextSpeechConfig } from "./textSpeechRegistry";
import { textSpeechTool } from "./textSpeechTool";

interface TextSpeechScope {
  accountId: string;
  teamId: number;
  /** What the text begins with when nothing was written before. */
  initialText?: string;
}

export const createTextSpeechFlow = ({ accountId, teamId, initialText }: TextSpeechScope) =>
  createSynthesisFlow({
    accountId,
    teamId,
    tool: textSpeechTool,
    initialText,
    initialConfig: defaultTextSpeechConfig(),
    textLate: "配音文字已保存，请返回原页面核对",
  });
