import { createStore } from "zustand/vanilla";
import { createSteps } from "@/core/flow/steps";
import type { ServiceReply } from "@/core/net/accountClient";
import { demand } from "@/core/records";
import { createOwnWriter } from "@/core/storage/storedRecord";
import type { ImageModel } from "@/paid/imageModels";
import type { TextModel } from "@/paid/textRequests";
import type { NovelForm } from "../novelForm";
import { type NovelCalls, novelCalls } from "./novelCalls";
import type { PlanQuote } from "./pipelinePlan";
import type { PipelineOperation, StageKind } from "./pipelineStage";
import { type PipelineScope, type PipelineState, pipelineRecord } from "./pipelineState";
import type { PipelineWorkflow, VoiceOptions } from "./pipelineWorkflow";
import type { PlanStatus } from "./planStatus";

/** A price that waits for the user's consent. */
export interface PipelineApproval {
  kind: "plan" | StageKind;
  quoteToken: string;
  expiresAt: number;
  basic: number;
  aigc: number;
  /** Empty for a film, which is put together without one. */
  model: string;
  modelName: string;
  /** What a plan was priced for. */
  plan?: { form: NovelForm; quote: PlanQuote };
}

interface PipelineView {
  /** What is stored; nothing while there is no story in the making. */
  state?: PipelineState;
  workflow?: PipelineWorkflow;
  operation?: PipelineOperation;
  planStatus?: PlanStatus;
  approval?: PipelineApproval;
  consent: boolean;
  /** The story in the making is shown, not the form. */
  active: boolean;
  /** What was stored has been read. */
  hydrated: boolean;
  planModels: TextModel[];
  imageModels: ImageModel[];
  voiceOptions?: VoiceOptions;
  voiceOpen: boolean;
}

export type PipelineDesk = ReturnType<typeof createPipelineDesk>;

/** Older records don't name the plan. */
const idOf = (state?: PipelineState) => state?.planRequestId ?? state?.workflowId;

/** What all steps of a story share: what is known and stored of it, and the way to the service. */
export function createPipelineDesk(scope: PipelineScope, form: () => NovelForm) {
  const store = createStore<PipelineView>(() => ({
    consent: false,
    active: false,
    hydrated: false,
    planModels: [],
    imageModels: [],
    voiceOpen: false,
  }));
  const record = pipelineRecord(scope);
  const write = createOwnWriter(record, idOf);
  let isOpen = false;

  /** A page that was left sends nothing more; what was sent is taken up when it is opened again. */
  const guarded =
    <Inputs extends unknown[]>(call: (...inputs: Inputs) => Promise<ServiceReply>) =>
    async (...inputs: Inputs) => {
      demand(isOpen, "原故事页面已变化");
      const { value } = await call(...inputs);
      demand(isOpen, "原故事页面已变化，原回执已保留");
      return value;
    };
  const calls = novelCalls(scope);
  const { planModels, planQuery, plan, workflow } = calls satisfies NovelCalls;

  /** Nothing follows from a change before it is stored. */
  async function save(state: PipelineState | undefined) {
    demand(isOpen, "原故事页面已变化");
    await write(store.getState().state, state);
    demand(isOpen, "原故事页面已变化，回执已保留");
    store.setState({ state });
  }

  return {
    scope,
    form,
    store,
    record,
    steps: createSteps("故事操作结果待核对"),
    call: {
      planModels: guarded(planModels),
      planQuery: guarded(planQuery),
      plan: guarded(plan),
      workflow: guarded(workflow),
    },
    save,
    /** Gives the story in the making, or fails where there has to be one. */
    current(message = "原故事流程尚未读取") {
      const { state } = store.getState();
      demand(state, message);
      return state;
    },
    showApproval: (approval?: PipelineApproval) => store.setState({ approval, consent: false }),
    isOpen: () => isOpen,
    setOpen(open: boolean) {
      isOpen = open;
    },
  };
}
