import { poll } from "@/core/flow/poll";
import { RequestError } from "@/core/net/accountClient";
import { demand } from "@/core/records";
import { renewExpired } from "@/paid/renewExpired";
import type { NovelForm } from "../novelForm";
import { createChangeSteps, type VoiceChoice } from "./changeSteps";
import { createPipelineDesk, type PipelineApproval } from "./pipelineDesk";
import { isUnderway, type StageKind } from "./pipelineStage";
import type { PipelineScope, PipelineState } from "./pipelineState";
import type { PictureKind } from "./pipelineWorkflow";
import { createPlanSteps } from "./planSteps";
import { createStageSteps } from "./stageSteps";
import { createWorkflowSteps } from "./workflowSteps";

const pause = 1800;
const notAgreed = "请核对当前有效报价并明确确认算力消耗";

/**
 * From a story to its film. One stored record holds up to four paid steps, each under an id of its own
 * that is stored before the step is sent: the plan, the characters, the scenes and the film.
 */
export function createNovelPipeline(scope: PipelineScope, form: () => NovelForm) {
  const desk = createPipelineDesk(scope, form);
  const { store, steps, save, current, showApproval } = desk;
  const workflows = createWorkflowSteps(desk);
  const plans = createPlanSteps(desk, workflows);
  const changes = createChangeSteps(desk, workflows);
  const stages = createStageSteps(desk, workflows, changes);
  let stopPolling = () => {};

  /** Reads how the story stands. A workflow that never came to be is made once its plan is known. */
  async function refresh() {
    const { workflowId } = current();
    if (!workflowId) return plans.query();
    try {
      await workflows.read();
    } catch (error) {
      const isMissing = error instanceof RequestError && error.status === 404;
      if (!isMissing) throw error;
      await plans.query();
    }
  }

  async function restore() {
    const { record: state, notice } = await desk.record.readOrSetAside();
    if (!desk.isOpen()) return;
    store.setState({ state, active: state !== undefined, hydrated: true });
    if (state?.mutation) await changes.apply();
    else if (state) await refresh();
    demand(notice === "", notice);
  }

  /** When to look again by itself: while something is being made that the user waits for. */
  function delay() {
    const { active, state, operation, planStatus } = store.getState();
    const { busy, failed } = steps.state.getState();
    if (!active || busy || failed || !state) return undefined;
    const isMade = state.operation?.submitted && operation && isUnderway(operation);
    const isPlanned = !state.workflowId && (planStatus?.status ?? "unconfirmed") === "unconfirmed";
    return isMade || isPlanned ? pause : undefined;
  }

  const look = () => (current().workflowId ? stages.query() : plans.query());

  function check() {
    const { mutation, operation } = current();
    if (mutation) return changes.apply();
    return store.getState().workflow && operation?.submitted ? stages.query() : refresh();
  }

  async function start(modelId?: string) {
    demand(store.getState().hydrated, "故事原回执尚未核对");
    if (!store.getState().state) return plans.quote(modelId);
    store.setState({ active: true });
    await refresh();
  }

  const priceAgain = ({ kind }: PipelineApproval, modelId: string) =>
    kind === "plan" ? start(modelId) : stages.quote(kind, modelId);

  async function confirm() {
    const { approval, consent } = store.getState();
    demand(approval && consent, notAgreed);
    await renewExpired(approval, () => priceAgain(approval, approval.model));
    await (approval.kind === "plan" ? plans : stages).confirm(approval);
  }

  async function setStage(stage: PipelineState["stage"]) {
    await save({ ...current("原流程尚未读取"), stage });
    await workflows.read();
  }

  /** Whether the plan of the story is there, or never will be. */
  function isPlanKnown() {
    const { state, planStatus } = store.getState();
    return state?.workflowId !== undefined || planStatus?.status === "failed";
  }

  async function newCreation() {
    stages.demandNothingPending();
    if (!isPlanKnown() && !(await plans.giveUp())) {
      demand(isPlanKnown(), "请先核对原角色分镜请求");
      // A plan that was found to be there is worked on first.
      if (store.getState().state?.workflowId) return;
    }
    await save(undefined);
    showApproval();
    store.setState({
      workflow: undefined,
      operation: undefined,
      planStatus: undefined,
      active: false,
    });
  }

  return {
    store,
    steps,
    open() {
      desk.setOpen(true);
      stopPolling = poll([store, steps.state], delay, () => steps.run(look, true));
      return steps.run(restore);
    },
    close() {
      stopPolling();
      desk.setOpen(false);
    },
    /** Reads again what could not be read when the page was opened. */
    reopen: () => steps.run(restore),
    setActive: (active: boolean) => store.setState({ active }),
    setConsent: (consent: boolean) => store.setState({ consent }),
    closeVoices: () => store.setState({ voiceOpen: false }),
    start: () => steps.run(start),
    confirm: () => steps.run(confirm),
    cancelQuote: () => showApproval(),
    /** Asks for the price of what is shown with another model. */
    chooseModel: (modelId: string) =>
      steps.run(async () => {
        const { approval } = store.getState();
        if (approval) await priceAgain(approval, modelId);
      }),
    issueStage: (kind: StageKind) => steps.run(() => stages.quote(kind)),
    openVoices: () => steps.run(changes.openVoices),
    selectVoice: (choice: VoiceChoice) =>
      steps.run(async () => {
        stages.demandNothingPending();
        await changes.chooseVoice(choice);
      }),
    /** True once the text has taken effect. */
    editDescription: (kind: PictureKind, itemId: number, text: string) =>
      steps.run(async () => {
        stages.demandNothingPending();
        await changes.describe(kind, itemId, text);
      }),
    query: () => steps.run(check),
    /** Sends what the service may never have received once more, under its own id. */
    retryOriginal: () =>
      steps.run(async () => {
        const { state, workflow } = store.getState();
        if (!state?.workflowId) await plans.send();
        else await (workflow ? stages.send() : refresh());
      }),
    resume: () => steps.run(() => stages.act("resume")),
    stop: () => steps.run(() => stages.act("stop")),
    setStage: (stage: PipelineState["stage"]) => steps.run(() => setStage(stage)),
    isPending: stages.isPending,
    /** Also where nobody has heard of the plan: it may never have arrived. */
    canStartAnew: () => !stages.isPending() && (isPlanKnown() || !store.getState().planStatus),
    newCreation: () => steps.run(newCreation),
  };
}

export type NovelPipeline = ReturnType<typeof createNovelPipeline>;
