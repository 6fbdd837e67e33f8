/*
 * Answers what phones ask of stories apart from prices: creating, reading, editing, listing and
 * hiding them. `novelTools` builds the novel parts once and shares them between the paid tools and
 * `addNovels`, so both work on the same workflows, results and stages. Calls are registered
 * through `add`, which checks the member's entry to the team before anything else happens. Changes
 * to a story then go through `edit`, which holds them against work under way and against the
 * revision that the phone last saw.
 */
import * as v from "valibot";
import { type Reader, type RecordOf, reader, uuid, wholeNumber } from "@/core/records";
import { readPipelinePlan } from "@/novels/pipeline/pipelinePlan";
import { voices } from "@/paid/voices/voices";
import type { Account } from "../../account/accounts";
import { idNumber, type Operations } from "../../operations";
import { demandOwn } from "../../orders/tasks";
import type { TasksOf, ToolParts, ToolRow } from "../../orders/toolRow";
import { refuse } from "../../refusal";
import { imageModels } from "../pictures/imageModels";
import { sourceOf } from "./novelPlans";
import { createNovelReading } from "./novelReading";
import { createNovels, type Novels } from "./novels";
import { optionsFor } from "./options";
import { storyVoices } from "./storyVoices";
import { frameOf } from "./wishes";
import type { Workflow } from "./workflows";

interface Parts extends ToolParts {
  novels: Novels;
  tasksOf: TasksOf;
}

const team = { teamId: idNumber };
const owner = { ...team, workflowId: uuid };
const readOwner = reader(v.object(owner), "故事流程编号无效");
const readItem = reader(
  v.object({ ...owner, kind: v.picklist(["character", "scene"]), itemId: wholeNumber(1) }),
  "请选择角色或分镜",
);

const speech = { speechRate: v.number(), pitchRate: v.number() };
/**
 * The mode decides which voice field is required: a number for "original", a string for "system"
 * and "team", none for "none". Both rates are required in each case.
 */
const audio = v.variant("mode", [
  v.object({ mode: v.literal("original"), speakerId: wholeNumber(1), ...speech }),
  v.object({ mode: v.literal("system"), voiceId: v.string(), ...speech }),
  v.object({ mode: v.literal("team"), voiceId: v.string(), ...speech }),
  v.object({ mode: v.literal("none"), ...speech }),
]);
/**
 * The volume must not fall below 0, since a film without speech takes its square root.
 */
const composition = v.object({
  subtitleId: wholeNumber(),
  subtitlePosition: v.picklist(["top", "center", "bottom"]),
  fontSize: wholeNumber(5, 40),
  bgmId: wholeNumber(),
  bgmVolume: v.pipe(v.number(), v.minValue(0), v.maxValue(1)),
});
const readNew = reader(
  v.object({
    ...team,
    requestId: uuid,
    planRequestId: uuid,
    proportionId: wholeNumber(1),
    audio,
    composition,
  }),
  "故事设置无法读取，请返回核对",
);
const change = { ...owner, requestId: uuid, expectedRevision: wholeNumber(1) };
/**
 * The plan is left loose here, and `correct` checks it later against the story's source.
 */
const readUpdate = reader(
  v.object({ ...change, plan: v.looseObject({}), proportionId: wholeNumber(1) }),
  "角色或分镜描述无法读取，请重新编辑",
);
const readVoice = reader(v.object({ ...change, audio }), "配音设置无法读取，请重新选择");
const readPage = reader(v.object({ ...team, page: idNumber }), "记录页码无效");
const selected = v.object({ workflowId: uuid, expectedRevision: wholeNumber(1) });
const readHidden = reader(
  v.object({
    ...team,
    requestId: uuid,
    items: v.pipe(v.array(selected), v.minLength(1), v.maxLength(50)),
  }),
  "请选择要删除的记录",
);

/**
 * Serves as the test of whether a plan can be used: any other status, or a record without a topic,
 * doesn't match.
 */
const finished = v.object({ status: v.literal("completed"), topic: v.string(), plan: v.unknown() });

/** Half steps of tenths, as the sliders of phones have them. */
const speechRates = Array.from({ length: 16 }, (_, index) => (index + 5) / 10);
/**
 * Runs from -500 to 500 in whole steps, which with the 0 between makes 1001.
 */
const pitchRates = Array.from({ length: 1001 }, (_, index) => index - 500);

/** The way from a story to its film. */
export function novelTools(parts: ToolParts): ToolRow[] {
  const novels = createNovels(parts);
  return [
    ...novels.tools,
    (operations, tasksOf) => addNovels(operations, { ...parts, novels, tasksOf }),
  ];
}

/** What phones ask of a divided story beside its prices: its state, its settings and the list of all. */
function addNovels({ post }: Operations, { novels, store, teams, tasksOf }: Parts) {
  const { workflows } = novels;
  // Tasks are looked up by the path of their family, so a path changed there must be changed here
  // too.
  const plans = tasksOf("mobile/novel-plan");
  const drawings = tasksOf("mobile/novel-workflows/batch");
  const films = tasksOf("mobile/novel-workflows/compose");
  const { read, summary, operationsOf } = createNovelReading({ ...novels, drawings, films });

  // The account goes along with the team, because a story is open to its maker alone and not to
  // the whole team.
  const open = ({ id: accountId }: Account, { teamId, workflowId }: RecordOf<typeof readOwner>) =>
    workflows.open({ teamId, accountId }, workflowId);

  const add = <Input extends { teamId: number }>(
    action: string,
    readInput: Reader<Input>,
    act: (input: Input, account: Account) => unknown,
  ) =>
    post(`mobile/novel-workflows/${action}`, readInput, (input, account) => {
      teams.demandEntry(account.id, input.teamId, ["AIGC"]);
      return act(input, account);
    });

  add("read", readOwner, (wish, account) => read(open(account, wish)));

  add("create", readNew, async (wish, account) => {
    const { teamId, requestId: workflowId, planRequestId, ...settings } = wish;
    // The request id becomes the story's id, so a repeated request finds the story and ends here,
    // without a second one and without an error.
    if (workflows.find(teamId, workflowId)) return;
    // Comes before the plan is read, so that nobody can build a story on a colleague's plan.
    demandOwn(store, account, teamId, planRequestId);
    // During this wait a second request with the same id can also get past the check above, so
    // `workflows.add` may meet an id that is already there.
    const record = await plans.read(teamId, planRequestId);
    if (!v.is(finished, record)) refuse(409, "角色与分镜尚未拆解完成，请稍后核对");
    // The source comes from the topic that was ordered, not from this request, so story and plan
    // belong together.
    const source = sourceOf(record.topic);
    const { proportionList } = optionsFor(source);
    // The proportion has to be one that the story's own mode offers.
    if (!proportionList.some(({ id }) => id === settings.proportionId))
      refuse(400, "所选屏幕尺寸已下架，请重新选择");
    const plan = readPipelinePlan(record.plan, source);
    const owner = { teamId, workflowId, accountId: account.id, planRequestId };
    workflows.add({ ...owner, source, plan, ...settings });
  });

  /** Changes a story that nothing is being made of. */
  async function edit(
    account: Account,
    wish: { teamId: number; workflowId: string; requestId: string; expectedRevision: number },
    settingsFor: (workflow: Workflow) => Parameters<typeof workflows.change>[1],
  ) {
    const { teamId, requestId, expectedRevision } = wish;
    // Refuses a stranger before any task is read.
    const known = open(account, wish);
    const operations = await Promise.all([true, false].map((film) => operationsOf(known, film)));
    // What was only quoted doesn't count as busy, so a price that was asked for doesn't block a
    // change.
    const isBusy = operations.flat().some(({ status }) => busy.includes(status));
    // The tasks are read beforehand because the callback doesn't wait for anything: between the
    // check of the revision and the change there is no `await` where another request could step
    // in.
    workflows.once(teamId, requestId, () => {
      if (isBusy) refuse(409, "当前阶段正在生成，请完成后再修改");
      // Read again after the wait: another phone may have changed it meanwhile.
      const workflow = open(account, wish);
      // If the story is at revision 3 and the phone still expects 2, the change is refused rather
      // than laid over settings that the phone hasn't seen.
      if (workflow.revision !== expectedRevision)
        refuse(409, "故事设置已在其他设备更新，请核对后重新修改");
      workflows.change(workflow, settingsFor(workflow));
    });
  }

  add("update", readUpdate, ({ plan, proportionId, ...wish }, account) =>
    edit(account, wish, (workflow) => {
      const { version, sourceHash } = workflow.plan;
      // The kept version and hash fill in where the phone's plan leaves them out. The plan is
      // spread last, so values that it does bring take their place.
      const edited = correct({ version, sourceHash, ...plan }, workflow);
      return { plan: edited, proportionId };
    }),
  );

  add("audio-configure", readVoice, ({ audio, ...wish }, account) =>
    edit(account, wish, () => ({ audio })),
  );

  add("image-models", readItem, ({ kind, itemId, ...owner }, account) => {
    const workflow = open(account, owner);
    const { name } = frameOf(workflow);
    // Only models that can draw in the proportion of the story's frame are offered.
    const items = imageModels.filter(({ ratios }) => ratios.includes(name));
    return { ...owner, revision: workflow.revision, kind, itemId, items };
  });

  // Opening the story for its revision is also what keeps others out. The lists themselves are the
  // same for every story.
  add("audio-options", readOwner, (owner, account) => ({
    ...owner,
    revision: open(account, owner).revision,
    items: storyVoices.map((voice) => ({ ...voice, source: "system" })),
    speechRateSupported: speechRates,
    pitchRateSupported: pitchRates,
    originalReferenceModel: "qwen-audio-3.1-tts-next",
    originalVoices: voices.map(({ id, name }) => ({ id, name, available: true })),
  }));

  add("compose-options", readOwner, (owner, account) => ({
    ...owner,
    revision: open(account, owner).revision,
    renderReady: true,
  }));

  add("history-list", readPage, async ({ teamId, page }, { id: accountId }) => {
    const { total, hasMore, workflows: found } = workflows.list(teamId, accountId, page);
    // The summaries are worked out side by side, and `Promise.all` keeps the order of the page.
    const items = found.map(async (workflow) => {
      const { workflowId, revision, source, createdAt, changedAt: updatedAt } = workflow;
      const { root, insId: profileId, content } = source;
      const owner = { workflowId, revision, teamId, root, profileId };
      const title = optionsFor(source).tab.name;
      // Trimmed first, so that leading blanks don't use up the 150 characters.
      const textPreview = content.trim().slice(0, 150);
      return { ...owner, title, textPreview, ...(await summary(workflow)), createdAt, updatedAt };
    });
    return { accountId, teamId, page, total, hasMore, items: await Promise.all(items) };
  });

  add("history-hide", readHidden, ({ teamId, requestId, items }, account) => {
    workflows.once(teamId, requestId, () => {
      for (const { workflowId, expectedRevision } of items) {
        // Each record is opened for this account and compared with the revision that the phone
        // showed, so one that changed since isn't hidden unseen.
        const workflow = open(account, { teamId, workflowId });
        if (workflow.revision !== expectedRevision) refuse(409, "所选生成记录已经变化，请重新读取");
        workflows.hide(workflow);
      }
    });
    // Taken from the request and not from the callback, so the answer doesn't depend on whether
    // the callback ran.
    const workflowIds = items.map(({ workflowId }) => workflowId);
    return { teamId, requestId, removedFromHistory: true, workflowIds };
  });
}

/**
 * The same words as `underway` in the reading of stories. The two lists must agree, or a story
 * shown as processing could still be edited.
 */
const busy = ["running", "accepted", "rendering"];

/** The app's own rules refuse with plain errors. */
function correct(plan: unknown, { source }: Workflow) {
  try {
    return readPipelinePlan(plan, source);
  } catch (error) {
    // The message of the rule reaches the phone as a 400. Anything thrown that isn't an `Error`
    // gets a general one.
    return refuse(400, error instanceof Error ? error.message : "角色或分镜描述无法读取");
  }
}
