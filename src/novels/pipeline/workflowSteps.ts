import * as v from "valibot";
import { demand } from "@/core/records";
import { randomUuid } from "@/platform/random";
import type { NovelForm } from "../novelForm";
import type { PipelineDesk } from "./pipelineDesk";
import { planTopic } from "./pipelinePlan";
import { type PipelineOperation, readPipelineOperation } from "./pipelineStage";
import { readPipelineWorkflow } from "./pipelineWorkflow";

const named = v.looseObject({ requestId: v.string() });

/** The divided story at the service, which knows what was made of it. */
export function createWorkflowSteps(desk: PipelineDesk) {
  const { scope, store, call, save, current } = desk;

  /** A film that has just become ready is shown. */
  async function show(operation: PipelineOperation) {
    const known = store.getState().operation;
    const wasReady = known?.requestId === operation.requestId && known.status === "ready";
    store.setState({ operation });
    const state = current();
    const isFilm = state.operation?.kind === "compose" && operation.status === "ready";
    if (isFilm && operation.current && !wasReady && state.stage !== "result")
      await save({ ...state, stage: "result" });
  }

  async function read() {
    const { workflowId, form } = current();
    if (!workflowId) return;
    const reply = await call.workflow("read", { workflowId });
    const workflow = readPipelineWorkflow(reply, scope, workflowId);
    const isOurs = JSON.stringify(workflow.source) === planTopic(form);
    demand(isOurs, "原故事流程与保存的正文、类别或画风不一致");
    store.setState({ workflow });
    const { operation: order } = current();
    if (!order) return;
    const { compositionRequests, batchRequests } = workflow;
    const listed = order.kind === "compose" ? compositionRequests : batchRequests;
    const found = listed.find((one) => v.is(named, one) && one.requestId === order.requestId);
    if (found) await show(readPipelineOperation(found, workflow, order));
  }

  /** Made once, under an id that is stored before. */
  async function create() {
    const state = current();
    const { planRequestId, form, workflowId = randomUuid() } = state;
    demand(planRequestId, "原拆解请求尚未读取");
    if (!state.workflowId) await save({ ...state, workflowId });
    await call.workflow("create", { requestId: workflowId, planRequestId, ...settingsOf(form) });
    await read();
  }

  return { show, read, create };
}

export type WorkflowSteps = ReturnType<typeof createWorkflowSteps>;

function settingsOf(form: NovelForm) {
  const { proportionId, speakerId, speechRate, pitchRate } = form;
  const { subtitleId, subtitlePosition, fontSize, bgmId, bgmVolume } = form;
  const voice = speakerId === 0 ? { mode: "none" } : { mode: "original", speakerId };
  return {
    proportionId,
    audio: { ...voice, language: "中文", speechRate, pitchRate },
    composition: { subtitleId, subtitlePosition, fontSize, bgmId, bgmVolume },
  };
}
