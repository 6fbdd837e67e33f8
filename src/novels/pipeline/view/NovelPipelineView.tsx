/*
 * Chooses the page for a story in the making by what the store holds, with the approval and voice
 * sheets mounted beside it whether or not a story is active.
 */
import { useStore } from "zustand";
import type { NovelPipeline } from "../novelPipeline";
import { ApprovalSheet } from "./ApprovalSheet";
import { PlanPage } from "./PlanPage";
import { ResultPage } from "./ResultPage";
import { StagePage } from "./StagePage";
import { StoryVoices } from "./StoryVoices";

export interface PipelineViewProps {
  flow: NovelPipeline;
  accountId: string;
}

/** A story in the making fills the page; the price of one that isn't yet comes over the form. */
export function NovelPipelineView(props: PipelineViewProps) {
  const { flow } = props;
  const isActive = useStore(flow.store, ({ active }) => active);
  return (
    <>
      {isActive && <PipelinePage {...props} />}
      <ApprovalSheet flow={flow} />
      <StoryVoices flow={flow} />
    </>
  );
}

function PipelinePage(props: PipelineViewProps) {
  const { store } = props.flow;
  const workflow = useStore(store, (state) => state.workflow);
  // A file counts only at the result stage and with a ready operation. Leaving that stage
  // therefore brings StagePage back, though the film still exists.
  const film = useStore(store, ({ state, operation }) =>
    state?.stage === "result" && operation?.status === "ready" ? operation.file : undefined,
  );
  // Without a workflow there is nothing to draw yet, so the plan's page comes first.
  if (!workflow) return <PlanPage {...props} />;
  if (film) return <ResultPage {...props} workflow={workflow} file={film} />;
  return <StagePage {...props} workflow={workflow} />;
}
