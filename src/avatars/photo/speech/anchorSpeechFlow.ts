/*
 * Sets up a synthesis flow with the photo's speech tool and a draft place made from account, team
 * and template, then adds a handover to it. The taker's refusal travels back through `passOn`,
 * which also receives `onContinue`.
 */
import { demand } from "@/core/records";
import { createSynthesisFlow } from "@/sounds/synthesis/synthesisFlow";
import { avatarDraftScope } from "@/templates/avatarTemplates";
import { defaultPhotoAvatarSpeechConfig } from "../photoSpeech";
import { anchorSpeechTool } from "./anchorSpeechTool";
import type { PhotoSpeechScope, SpeechTaker } from "./speechTaker";

/** A voice of the catalog speaks the script of a photo. */
export function createAnchorSpeechFlow({ accountId, teamId, template }: PhotoSpeechScope) {
  const flow = createSynthesisFlow({
    accountId,
    teamId,
    tool: anchorSpeechTool,
    place: [avatarDraftScope(accountId, teamId, template)],
    initialConfig: defaultPhotoAvatarSpeechConfig(),
  });

  const handOver = ({ onSelect, onContinue }: SpeechTaker) =>
    flow.passOn(async (file, { requestId, source }) => {
      // Without its source the speech can't be compared with the form, so it is refused before the
      // taker sees it.
      demand(source, "原文案配音来源尚未核对");
      await onSelect(file, requestId, source);
    }, onContinue);

  return { ...flow, handOver };
}

export type AnchorSpeechFlow = ReturnType<typeof createAnchorSpeechFlow>;
