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

  /** The receipt goes only once the sound was taken, whether or not the page is still there. */
  async function handOver({ onSelect, onBack }: DubbingPlace) {
    const { file } = flow.store.getState().task ?? {};
    if (!file) return;
    try {
      await flow.steps.hold(() => onSelect(file));
    } catch (error) {
      return flow.steps.setError(error, "原配音选择尚未保存，请保留原结果重试");
    }
    if ((await flow.next()) && flow.isOpen()) onBack();
  }

  return {
    ...flow,
    selectSpeaker: (speakerId: number) => void flow.edit({ speakerId }),
    handOver,
  };
}

export type DubbingFlow = ReturnType<typeof createDubbingFlow>;
