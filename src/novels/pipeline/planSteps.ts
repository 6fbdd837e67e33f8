/*
 * Prices a story, has the price agreed to, sends the order and follows it until the story is
 * divided. quote puts an approval on show; confirm checks that nothing has changed since, saves
 * the order and hands over to send. send, query and giveUp work from the saved request id and
 * quote, and pass what they get to accept. A completed plan leads straight on to create.
 */
import { cameToNothing } from "@/core/net/accountClient";
import { demand, sameJson } from "@/core/records";
import { demandVoid, failAsUnreceived, readTextModels } from "@/paid/textRequests";
import { randomUuid } from "@/platform/random";
import { type NovelForm, readNovelForm } from "../novelForm";
import type { PipelineApproval, PipelineDesk } from "./pipelineDesk";
import { planTopic, readPlanQuote } from "./pipelinePlan";
import { readPlanStatus } from "./planStatus";
import type { WorkflowSteps } from "./workflowSteps";

const words = {
  otherTool: "文字模型目录不属于当前团队或功能",
  badModel: "文字模型规格无效",
};

/** From a story to its characters and scenes: the first thing that is paid for. */
export function createPlanSteps(desk: PipelineDesk, { create }: WorkflowSteps) {
  const { scope, store, call, save, current, showApproval } = desk;
  const { teamId, profileId, templateId, root } = scope;

  // The raw reply is handed back beside the models because checkPitch reads the pitch limits from
  // it.
  async function loadModels() {
    const reply = await call.planModels(profileId);
    const planModels = readTextModels(reply, scope, words);
    store.setState({ planModels });
    return { planModels, reply };
  }

  /** What a voice can't do is refused before anything is paid. */
  async function checkPitch({ pitchRate, speakerId }: NovelForm) {
    if (pitchRate === 0) return;
    const { reply } = await loadModels();
    // The two undefined entries stand where the reply lacks a limit; Object() lets even a null
    // reply be spread.
    const limits = {
      storyPitchLimit: undefined,
      storyPitchInputLimit: undefined,
      ...Object(reply),
    };
    // With a speaker the stated limit counts as it is. Without one it is 500 if exactly that is
    // stated, otherwise 12: a pitch of 20 then passes under 500 and fails under 12.
    const limit = speakerId
      ? limits.storyPitchLimit
      : limits.storyPitchInputLimit === 500
        ? 500
        : 12;
    // A speaker without a numeric limit is refused, and so is a fractional pitch for a speaker.
    const isSpoken =
      typeof limit === "number" &&
      Math.abs(pitchRate) <= limit &&
      (!speakerId || Number.isInteger(pitchRate));
    if (isSpoken) return;
    showApproval();
    throw new Error("当前服务无法确认所选语调，请在文案配音中调回 0 后继续。");
  }

  async function quote(modelId?: string) {
    const form = readNovelForm(desk.form(), root);
    demand(form.content.trim() !== "", "请输入2000字以内的完整故事内容");
    const known = store.getState().planModels;
    const models = known.length > 0 ? known : (await loadModels()).planModels;
    // An unknown or absent modelId falls back to the first model.
    const model = models.find(({ id }) => id === modelId) ?? models[0];
    demand(model, "当前没有可用的Tarvo文字模型");
    await checkPitch(form);
    const wish = { profileId, model: model.id, topic: planTopic(form) };
    const reply = await call.plan("quote", wish);
    const quoted = readPlanQuote(reply, { teamId, form, model: model.id });
    const { quoteToken, expiresAt, bucket, points } = quoted;
    // The computed key comes after the two zeros and replaces one of them: bucket "aigc" with 30
    // points gives basic 0 and aigc 30.
    showApproval({
      kind: "plan",
      quoteToken,
      expiresAt,
      basic: 0,
      aigc: 0,
      [bucket]: points,
      model: model.id,
      modelName: model.name,
      plan: { form, quote: quoted },
    });
  }

  async function confirm(approval: PipelineApproval) {
    const { plan } = approval;
    demand(plan, "原故事设置缺失，请重新核价");
    await checkPitch(plan.form);
    // Compared after checkPitch, since approval and form may change during that wait. The approval
    // must be the very same object, not just an equal one.
    const isSame =
      store.getState().approval === approval &&
      !store.getState().state &&
      sameJson(plan.form, readNovelForm(desk.form(), root));
    demand(isSame, "故事内容或创作设置已变化，请重新核价");
    // Saved before anything is sent, so the request id outlasts a lost answer and send can use it
    // again.
    await save({
      version: 1,
      teamId,
      profileId,
      templateId,
      form: plan.form,
      stage: "characters",
      planRequestId: randomUuid(),
      planQuote: plan.quote,
      workflowId: undefined,
      operation: undefined,
      mutation: undefined,
    });
    store.setState({ active: true });
    showApproval();
    await send();
  }

  async function send() {
    const { planRequestId, planQuote } = current();
    demand(planRequestId && planQuote, "原拆解回执尚未读取");
    const { quoteToken } = planQuote;
    // How an earlier attempt ended says nothing about this one.
    store.setState({ planStatus: undefined });
    try {
      const request = { profileId, requestId: planRequestId, quoteToken };
      await accept(await call.plan("submit", request));
    } catch (error) {
      // Nothing was done under this id, so the user goes on with the form.
      if (cameToNothing(error) && !current().workflowId) {
        // The try also covers accept and create, so an error may come once a workflow exists; the
        // saved state is then kept.
        await save(undefined);
        store.setState({ active: false });
      }
      throw error;
    }
  }

  async function query() {
    const { planRequestId } = current();
    if (planRequestId) await accept(await call.planQuery(planRequestId));
  }

  /** Whether there is room for another story: only where the order can't arrive any more. */
  async function giveUp(): Promise<boolean> {
    const { planRequestId: requestId, planQuote: quote } = current();
    demand(requestId && quote, "原拆解回执尚未读取");
    // A reply means the order is known, so it is accepted and the result is false. True is left
    // for a chain that ends without a reply because demandVoid didn't throw.
    const reply = await call
      .planQuery(requestId)
      .catch(failAsUnreceived)
      .catch((error) => demandVoid(error, { requestId, quote }));
    if (reply) await accept(reply);
    return !reply;
  }

  async function accept(reply: unknown) {
    const { planRequestId, planQuote } = current();
    demand(planRequestId && planQuote, "原拆解回执尚未读取");
    const planStatus = await readPlanStatus(reply, planRequestId, planQuote);
    store.setState({ planStatus });
    if (planStatus.status === "completed") await create();
  }

  return { loadModels, quote, confirm, send, query, giveUp };
}
