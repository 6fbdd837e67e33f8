import { AccountConnectionError, RequestError } from "@/core/net/accountClient";
import { demand } from "@/core/records";
import { randomUuid } from "@/platform/random";
import type { PipelineDesk } from "./pipelineDesk";
import type { PipelineState } from "./pipelineState";
import { type PictureKind, readVoiceOptions, type VoiceOptions } from "./pipelineWorkflow";
import type { WorkflowSteps } from "./workflowSteps";

export type VoiceChoice =
  | { mode: "original"; speakerId: number }
  | { mode: "system" | "team"; voiceId: string }
  | { mode: "none" };

type Change = NonNullable<PipelineState["mutation"]>;

/** The service has looked at the change and won't make it. */
const isRefused = (error: unknown) =>
  error instanceof RequestError && [400, 403, 404, 409].includes(error.status);

/** What the user corrects in a divided story: descriptions and the voice. It costs nothing. */
export function createChangeSteps(desk: PipelineDesk, workflows: WorkflowSteps) {
  const { store, call, save, current } = desk;

  function currentWorkflow() {
    const { workflow } = store.getState();
    demand(workflow, "原故事流程尚未读取");
    return workflow;
  }

  /** Sends the stored change, under the same id as before. One that is refused is given up. */
  async function apply() {
    const { mutation } = current();
    if (!mutation) return;
    try {
      await call.workflow(mutation.action, mutation.body);
    } catch (error) {
      if (isRefused(error)) {
        await save({ ...current(), mutation: undefined });
        await workflows.read().catch(() => {});
      }
      throw error;
    }
    await save({ ...current(), mutation: undefined });
    await workflows.read();
  }

  /**
   * Makes the change that was sent last take effect before another one: it may have arrived, and the plan has
   * moved on with it. What the service can't do gives way to the new one.
   */
  async function settle() {
    await apply().catch((error) => {
      if (error instanceof AccountConnectionError) throw error;
    });
  }

  async function change(action: Change["action"], fields: object) {
    const { teamId, workflowId, revision: expectedRevision } = currentWorkflow();
    const body = { teamId, workflowId, requestId: randomUuid(), expectedRevision, ...fields };
    await save({ ...current(), mutation: { action, body } });
    await apply();
  }

  async function describe(kind: PictureKind, itemId: number, text: string) {
    demand(text.trim() !== "" && text.length <= 600, "请输入600字以内的完整绘画描述");
    await settle();
    const { plan, proportion } = currentWorkflow();
    const characterList = plan.characterList.map((one) =>
      kind === "character" && one.id === itemId ? { ...one, paintingPrompt: text } : one,
    );
    const sceneList = plan.sceneList.map((one) =>
      kind === "scene" && one.id === itemId ? { ...one, pictureDescription: text } : one,
    );
    const edited = { characterList, sceneList };
    await change("update", { plan: edited, proportionId: proportion.id });
  }

  async function readVoices(): Promise<VoiceOptions> {
    const workflow = currentWorkflow();
    const { workflowId, revision } = workflow;
    const reply = await call.workflow("audio-options", { workflowId });
    const voiceOptions = readVoiceOptions(reply, workflow, revision);
    store.setState({ voiceOptions });
    return voiceOptions;
  }

  async function openVoices() {
    await readVoices();
    store.setState({ voiceOpen: true });
  }

  /** Fails where the story can't be spoken as it is set, and offers the voices that can. */
  async function checkVoice() {
    const { samples, pitchRates, speechRates } = await readVoices();
    const { speakerId, pitchRate, speechRate } = currentWorkflow().audio;
    const isPitched = pitchRates.includes(pitchRate);
    const isKnown = samples.some(({ id }) => id === speakerId);
    if (isKnown && isPitched && speechRates.includes(speechRate)) return;
    store.setState({ voiceOpen: true });
    throw new Error(
      isPitched
        ? "当前服务无法使用所选试听音色，可改选下方音色。"
        : "当前服务暂不支持所选语调，请回到配音设置调整。",
    );
  }

  async function chooseVoice(choice: VoiceChoice) {
    if (current().mutation) {
      await settle();
      await readVoices();
    }
    const { workflowId, revision } = currentWorkflow();
    const { speakerId, speechRate, pitchRate } = current().form;
    const { voiceOptions } = store.getState();
    if (choice.mode === "original") {
      const isOffered = voiceOptions?.samples.some(({ id }) => id === speakerId);
      demand(isOffered && choice.speakerId === speakerId, "请重新核对输入页选择的试听音色");
    }
    const rate = voiceOptions?.speechRates.find(
      (one): one is number => typeof one === "number" && Math.abs(one - speechRate) <= 1e-12,
    );
    const isCurrent = voiceOptions?.workflowId === workflowId && voiceOptions.revision === revision;
    const canSpeak = isCurrent && rate !== undefined && voiceOptions.pitchRates.includes(pitchRate);
    demand(
      choice.mode === "none" || canSpeak,
      "当前配音服务不支持所选语速或语调，请返回输入页调整或重新读取音色",
    );
    const speech = { language: "中文", speechRate: rate ?? speechRate, pitchRate };
    await change("audio-configure", { audio: { ...choice, ...speech } });
    store.setState({ voiceOpen: false });
  }

  return { apply, describe, openVoices, checkVoice, chooseVoice };
}

export type ChangeSteps = ReturnType<typeof createChangeSteps>;
