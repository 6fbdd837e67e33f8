/*
 * Sets up the shared synthesis flow for dubbing and adds two calls to it, one that changes the
 * speaker and one that hands the finished sound to the page that asked for it. A template's text
 * goes before initialText, and an empty one falls back to it.
 */
import type { CloudFile } from "@/library/cloudRecords";
import { avatarDraftScope } from "@/templates/avatarTemplates";
import { createSynthesisFlow } from "../synthesis/synthesisFlow";
import { defaultDubbingConfig, dubbingTool } from "./dubbingTool";

export interface DubbingScope {
  accountId: string;
  teamId: number;
  initialText?: string;
  /** The template in whose style the avatar speaks. */
  template?: { id: number; text: string };
}

export interface DubbingPlace {
  /** Takes the finished sound; it may close the page by itself. */
  onSelect(file: CloudFile): Promise<unknown>;
  onBack(): void;
}

export function createDubbingFlow({ accountId, teamId, initialText, template }: DubbingScope) {
  const flow = createSynthesisFlow({
    accountId,
    teamId,
    tool: dubbingTool,
    place: [avatarDraftScope(accountId, teamId, template)],
    initialText: template?.text || initialText,
    initialConfig: defaultDubbingConfig(),
    textLate: "口播文案已保存，请返回原页面核对",
  });

  return {
    ...flow,
    // The answer of edit is dropped, so a caller can't tell from here whether the change was
    // taken.
    selectSpeaker: (speakerId: number) => void flow.edit({ speakerId }),
    // Both functions are taken out of their object and called without it, so they mustn't rely on
    // "this".
    handOver: ({ onSelect, onBack }: DubbingPlace) => flow.passOn((file) => onSelect(file), onBack),
  };
}

export type DubbingFlow = ReturnType<typeof createDubbingFlow>;
