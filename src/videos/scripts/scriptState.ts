import type { TextOrderState } from "@/paid/textOrder";
import type { ScriptCatalogue } from "./scriptCatalogue";
import {
  type ScriptQuote,
  type ScriptReceipt,
  type ScriptResult,
  type ScriptSource,
  scriptSourceMatches,
  scriptUsesImage,
  scriptVideoContextMatches,
} from "./scriptTask";

export interface ScriptScope {
  accountId: string;
  teamId: number;
  /** The tool whose film the script is for. */
  profileId: number;
  templateId?: number;
  /** The picture that it is written from; one tool starts from a topic instead. */
  source?: ScriptSource;
  /** As the form stands. */
  videoContext?: { duration: number; resolution: string; ratio: string };
}

export interface ScriptState extends TextOrderState<ScriptQuote, ScriptReceipt, ScriptResult> {
  ready: boolean;
  topic: string;
  /** The service is sure that it never took up the last order. */
  isUnsent: boolean;
  catalogue?: ScriptCatalogue;
}

/** Whether the last order may still bring a script. Until that is known, there is no new one. */
export const isScriptPending = ({ receipt, result, isUnsent }: ScriptState): boolean =>
  receipt !== undefined && !isUnsent && (!result || result.status === "unconfirmed");

/** Whether what is shown was made for the form as it stands. */
export function scriptFits(scope: ScriptScope, { quote, receipt, result, topic }: ScriptState) {
  const { reference, videoContext } = quote ?? receipt?.quote ?? {};
  const isWritten = !scriptUsesImage(scope.profileId) && result?.status === "completed";
  return {
    picture: !reference || scriptSourceMatches(reference, scope.source),
    context: scriptVideoContextMatches(videoContext, scope.videoContext),
    topic: !isWritten || receipt?.quote.topic === topic.trim(),
  };
}
