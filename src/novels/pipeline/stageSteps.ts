/*
 * Takes one stage from its price to its end. quote saves an order and shows its price, confirm
 * marks it as submitted, and send submits it; query asks after it, and accept takes in the answers
 * of both. Two records are kept apart: the operation in the saved state is the order with its id,
 * revision and token, while the operation in the store is the last news of it. Each step saves the
 * order before its call, so that a lost answer can be asked for again under the same id.
 */
import * as v from "valibot";
import { cameToNothing } from "@/core/net/accountClient";
import { demand, reader } from "@/core/records";
import { readImageModels } from "@/paid/imageModels";
import { randomUuid } from "@/platform/random";
import type { ChangeSteps } from "./changeSteps";
import type { PipelineApproval, PipelineDesk } from "./pipelineDesk";
import {
  isCurrentFilm,
  isSettled,
  readPipelineOperation,
  readStageQuote,
  type StageKind,
  type StageOrder,
} from "./pipelineStage";
import type { PipelineWorkflow } from "./pipelineWorkflow";
import type { WorkflowSteps } from "./workflowSteps";

/** The service's names of what is done with a stage. */
const actionOf = ({ kind }: Pick<StageOrder, "kind">, action: string) =>
  `${kind === "compose" ? "compose" : "batch"}-${action}`;

/** Characters, scenes and the film: each is priced, agreed to and followed by itself. */
export function createStageSteps(
  desk: PipelineDesk,
  workflows: WorkflowSteps,
  changes: ChangeSteps,
) {
  const { store, call, save, current, showApproval } = desk;

  /** Something was paid for whose end isn't known. */
  function isPending() {
    // The saved order tells whether something was submitted, the store's operation how it went. A
    // submitted order without news counts as pending.
    const { state, operation } = store.getState();
    const isOver = operation && (isSettled(operation) || operation.status === "stopped");
    return state?.operation?.submitted === true && !isOver;
  }

  const demandNothingPending = () =>
    demand(!isPending(), "请先核对或继续原阶段任务，未创建重复生成");

  async function modelFor(workflow: PipelineWorkflow, kind: StageKind, modelId?: string) {
    const { workflowId, revision, plan, teamId } = workflow;
    // Composing has no model to choose, so undefined is returned once the service reports
    // renderReady for this very revision.
    if (kind === "compose") {
      const options = v.object({
        workflowId: v.literal(workflowId),
        revision: v.literal(revision),
        renderReady: v.literal(true),
      });
      const refusal = "当前合成服务或字幕字体未就绪，未提交合成扣费";
      reader(options, refusal)(await call.workflow("compose-options", { workflowId }));
      return undefined;
    }
    // The first item stands for the whole stage when models are asked for. The reply has to echo
    // its id and the revision, so a list for an older state of the story is refused.
    const [first] = kind === "characters" ? plan.characterList : plan.sceneList;
    demand(first, "当前正文没有需要单独绘制的角色");
    const subject = { kind: kind === "characters" ? "character" : "scene", itemId: first.id };
    const reply = await call.workflow("image-models", { workflowId, ...subject });
    const echo = v.object({
      workflowId: v.literal(workflowId),
      revision: v.literal(revision),
      kind: v.literal(subject.kind),
      itemId: v.literal(first.id),
    });
    reader(echo, "图片模型目录与原角色或分镜不一致")(reply);
    const imageModels = readImageModels(reply, teamId);
    store.setState({ imageModels });
    const model = imageModels.find(({ id }) => id === modelId) ?? imageModels[0];
    demand(model, "当前没有符合原画风、比例和参考图要求的图片模型");
    return model;
  }

  /** An order that never got a price is priced again under its id. */
  function orderFor(kind: StageKind, revision: number, model?: string): StageOrder {
    const known = current().operation;
    // The same id is kept only while kind, revision and model all match. An unpriced scenes order
    // at revision 3 is taken up again at revision 3, but revision 4 gets a new id.
    const isUnpriced = known && !known.submitted && !known.quoteToken;
    const isSame = known?.kind === kind && known.revision === revision && known.model === model;
    if (isUnpriced && isSame) return known;
    return { kind, requestId: randomUuid(), revision, model, submitted: false };
  }

  async function quote(kind: StageKind, modelId?: string) {
    demandNothingPending();
    await workflows.read();
    // A stage that rested may have gone on, though the answer to that was lost.
    demandNothingPending();
    // Taken after the read above, so the price is asked for the revision just fetched.
    const { workflow } = store.getState();
    demand(workflow, "原故事流程尚未读取");
    const isMade = kind === "compose" && workflow.compositionRequests.some(isCurrentFilm);
    demand(!isMade, "当前视频已合成完成，修改画面或配音后可重新合成");
    if (kind === "scenes" && workflow.audio.mode === "original") await changes.checkVoice();
    const model = await modelFor(workflow, kind, modelId);
    const { workflowId, revision } = workflow;
    const order = orderFor(kind, revision, model?.id);
    const { requestId } = order;
    // isPending doesn't compare ids, so settled news of a former order would make this one look
    // finished once it is submitted.
    if (requestId !== current().operation?.requestId) store.setState({ operation: undefined });
    // Saved before the price is asked for; if the answer is lost, orderFor finds the order again.
    await save({ ...current(), operation: order });
    const wish = { workflowId, requestId, expectedRevision: revision };
    const drawing = kind === "compose" ? {} : { stage: kind, model: model?.id };
    const reply = await call.workflow(actionOf(order, "quote"), { ...wish, ...drawing });
    const { unavailable, ...price } = readStageQuote(reply, workflow, order);
    if (unavailable) {
      // Without the order the next quote starts under a new id.
      await save({ ...current(), operation: undefined });
      throw new Error(unavailable);
    }
    // The token is what confirm compares with the approval, and from here on orderFor no longer
    // reuses the order.
    await save({ ...current(), operation: { ...order, quoteToken: price.quoteToken } });
    showApproval({ kind, ...price, model: model?.id ?? "", modelName: model?.name ?? "" });
  }

  async function confirm({ quoteToken }: PipelineApproval) {
    const state = current();
    const { operation } = state;
    // Both the token and the revision must still fit: a price for revision 3 can't be confirmed
    // once the workflow is at 4.
    const isSame =
      operation?.quoteToken === quoteToken &&
      operation.revision === store.getState().workflow?.revision;
    demand(operation && isSame, "原绘制或合成配置已变化");
    // Marked before sending, so that isPending holds back other orders even if the answer never
    // arrives.
    await save({ ...state, operation: { ...operation, submitted: true } });
    showApproval();
    await send();
  }

  /** Only what was agreed to is ever sent. */
  async function send() {
    const { operation, workflowId } = current();
    const isAgreed = workflowId && operation?.submitted && operation.quoteToken;
    demand(isAgreed, "原绘制或合成报价尚未读取");
    const { requestId, quoteToken } = operation;
    try {
      await accept(await call.workflow(actionOf(operation, "submit"), { requestId, quoteToken }));
    } catch (error) {
      // The order is dropped only if the request came to nothing. After any other error it stays,
      // so that query can find out its fate.
      if (cameToNothing(error)) await save({ ...current(), operation: undefined });
      throw error;
    }
  }

  async function accept(reply: unknown) {
    const { operation, workflowId } = current();
    if (!operation || !workflowId) return;
    const owner = { teamId: desk.scope.teamId, workflowId };
    const news = readPipelineOperation(reply, owner, operation);
    const known = store.getState().operation;
    // A late answer can't take back how a stage has ended.
    const isLate = known?.requestId === news.requestId && isSettled(known);
    // Once an end is known, an answer with another status is ignored; one with the same status
    // still goes through and refreshes the workflow.
    if (isLate && known.status !== news.status) return;
    if (!isSettled(news)) {
      await workflows.show(news);
      return workflows.read();
    }
    // What a stage has made is seen as soon as its end.
    try {
      await workflows.read();
    } finally {
      // Runs even if the read fails, so the end of the stage is shown while the error still
      // reaches the caller.
      await workflows.show(news);
    }
  }

  async function query() {
    const { operation } = current();
    if (!operation) return;
    const { requestId } = operation;
    await accept(await call.workflow(actionOf(operation, "query"), { requestId }));
  }

  async function act(action: "resume" | "stop") {
    const { operation } = current();
    demand(operation, "原阶段任务尚未登记");
    // Resuming is open to every kind of stage, stopping to characters and scenes but not to
    // composing.
    demand(action === "resume" || operation.kind !== "compose", "当前没有可停止的绘制任务");
    const { requestId } = operation;
    // This answer isn't used; the query that follows brings the new status through accept and its
    // checks.
    await call.workflow(actionOf(operation, action), { requestId });
    await query();
  }

  return { isPending, demandNothingPending, quote, confirm, send, query, act };
}
