import { createStore } from "zustand/vanilla";
import { poll } from "@/core/flow/poll";
import { readTogether } from "@/core/flow/readTogether";
import { createSteps } from "@/core/flow/steps";
import { RequestError, serviceNow } from "@/core/net/accountClient";
import { demand } from "@/core/records";
import { storedRecord } from "@/core/storage/storedRecord";
import type { ImportedAsset } from "@/desktop/imports/importRecords";
import { readAtOpening } from "@/desktop/relay/readAtOpening";
import { createRelayClient, type RelayAnswer } from "@/desktop/relay/relayClient";
import { createRelayedRequest, type RelayedState } from "@/desktop/relay/relayedRequest";
import { isOnline, type RelayedRequest, type RelayPlace } from "@/desktop/relay/relayRecords";
import { randomUuid } from "@/platform/random";
import type { ProjectName } from "@/projects/reloadProjectNames";
import { matrixCalls } from "./matrixCalls";
import { firstForm, formOf, inputOf, type MatrixForm, most, onPlatform } from "./matrixForm";
import type { MatrixPlatform } from "./matrixPlatforms";
import {
  type MatrixCatalogue,
  type MatrixPlan,
  type MatrixSaved,
  readMatrixCatalogue,
  readMatrixPlan,
  readMatrixProjects,
  readMatrixSaved,
} from "./matrixRecords";
import { type MatrixTask, matrixCanLeave, matrixLatestTask, readMatrixTask } from "./matrixTask";

interface MatrixState {
  /** What was stored has been read: nothing is planned before. */
  isLoaded: boolean;
  form: MatrixForm;
  catalogue?: MatrixCatalogue;
  /** The plan that was asked for and, once agreed to, the publishing. It is stored before it is sent. */
  saved?: MatrixSaved;
  planState: RelayedState;
  plan?: MatrixPlan;
  consent: boolean;
  task?: MatrixTask;
}

const pause = 1600;
const fallback = "原矩阵操作待核对";
const noProject = { projectId: "", assetIds: [], publishAccountIds: [] };
const noPlan = { planState: "" as const, plan: undefined, consent: false, task: undefined };
const moving = ["preparing", "queued", "running"];

/** Publishes the videos of a project to many accounts, by the user's own computer. */
export function createMatrixFlow(place: RelayPlace) {
  const { accountId, teamId } = place;
  const steps = createSteps(fallback);
  const relay = createRelayClient(
    place,
    "matrix_publishing",
    {
      team: "矩阵电脑回执不属于当前团队",
      connection: "矩阵电脑不属于当前账号",
      status: "原矩阵方案编号无效",
      catalogue: "矩阵目录编号不一致",
    },
    true,
  );
  const calls = matrixCalls(place);
  const record = storedRecord(
    `tarvo.mobile.matrix.v1:${accountId}:${teamId}`,
    (value) => readMatrixSaved(value, teamId),
    { name: "矩阵方案记录", unsaved: "矩阵方案记录尚未保存，未提交" },
  );
  const store = createStore<MatrixState>(() => ({
    ...noPlan,
    isLoaded: false,
    form: firstForm,
  }));
  const { getState, setState } = store;
  const catalogue = createRelayedRequest({ relay, take: takeCatalogue });
  let stopReading = () => {};

  async function save(saved?: MatrixSaved) {
    await record.change(() => saved);
    setState({ saved });
  }

  /** A project that was taken away is chosen no longer. The others are there to choose from. */
  function takeCatalogue({ projectId }: RelayedRequest, value: unknown) {
    const isThere = !projectId || readMatrixProjects(value).some(({ id }) => id === projectId);
    if (!isThere) {
      setState({ catalogue: readMatrixCatalogue(value) });
      change(noProject);
    }
    setState({ catalogue: readMatrixCatalogue(value, projectId) });
  }

  const isComputerOn = () => isOnline(relay.store.getState().connection);

  async function askCatalogue(call: () => Promise<void>) {
    await call();
    const { state } = catalogue.store.getState();
    demand(state !== "expired", "目录读取已超时，请保持电脑在线后重新读取");
  }

  /** Reads what the computer has, of one project if there is one. */
  const readCatalogue = (projectId = getState().form.projectId) =>
    askCatalogue(() => catalogue.send({ action: "catalogue", ...(projectId && { projectId }) }));

  async function askPlan(call: typeof relay.send) {
    const { saved } = getState();
    if (!saved) return;
    const { status, value }: RelayAnswer = await call(saved.draft).catch((error: unknown) => {
      setState({ planState: "unconfirmed" });
      throw error;
    });
    try {
      const plan = status === "completed" ? readMatrixPlan(value) : undefined;
      setState({ planState: status, plan });
    } catch (error) {
      // Asked again, the answer would be the same.
      setState({ planState: "expired", plan: undefined });
      throw error;
    }
  }

  /** The only door for what the service says of the publishing. */
  async function accept({ value }: { value: unknown }): Promise<MatrixTask> {
    const { saved } = getState();
    demand(saved?.intent, "原发布确认未保存");
    const { draft, intent } = saved;
    const expected = { draftRequestId: draft.requestId, input: draft.input };
    const task = readMatrixTask(value, teamId, expected);
    const { requestId } = task;
    if (requestId !== intent.requestId) await save({ ...saved, intent: { ...intent, requestId } });
    setState({ task: matrixLatestTask(getState().task, task) });
    return task;
  }

  async function queryTask() {
    const { saved } = getState();
    if (!saved?.intent) return;
    const reply = await calls.ofDraft(saved.draft.requestId).catch((error: unknown) => {
      if (!(error instanceof RequestError) || error.status !== 404) throw error;
      setState({ task: undefined });
      throw new Error("尚未查到原确认。可继续查询、按原编号确认，或先停止原确认。");
    });
    await accept(reply);
  }

  async function restore() {
    const { record: saved, notice } = await record.readOrSetAside();
    setState({ saved, isLoaded: true, ...(saved && { form: formOf(saved.draft.input) }) });
    const connecting = relay.connect();
    const readFirst = async () => {
      if (saved?.intent) await queryTask();
      else if (saved) await askPlan(relay.query);
      else if (isOnline(await connecting)) await readCatalogue();
    };
    await readTogether([connecting, readFirst()], fallback, notice);
  }

  /** Whoever waits for the computer sees when that is off. */
  const untilAnswered = (question: () => Promise<void>) => () =>
    readTogether([question(), relay.connect()], fallback);

  /** What is due next by itself, if anything. */
  function nextRead() {
    const { saved, planState, task } = getState();
    if (catalogue.store.getState().state === "pending")
      return untilAnswered(() => askCatalogue(catalogue.query));
    if (saved && !saved.intent && planState === "pending")
      return untilAnswered(() => askPlan(relay.query));
    const isMoving = task && !task.stopRequested && moving.includes(task.status);
    return saved?.intent && isMoving ? queryTask : undefined;
  }

  function follow() {
    const mayRead = () => {
      const { busy, failed } = steps.state.getState();
      return !busy && !failed && nextRead() ? pause : undefined;
    };
    return poll([store, catalogue.store, steps.state], mayRead, () => {
      const read = nextRead();
      if (read) void steps.run(read, true);
    });
  }

  async function propose() {
    const { isLoaded, saved, form } = getState();
    demand(isLoaded && !saved?.intent, "请先核对原发布确认");
    const input = inputOf(form);
    await save({ draft: { teamId, requestId: randomUuid(), action: "draft", input } });
    setState({ ...noPlan, planState: "pending" });
    await askPlan(relay.send);
  }

  /** The confirmation is stored before it is sent; sent again, it is the same one. */
  async function confirm() {
    const { saved, plan, consent } = getState();
    demand(saved, "请先核对方案");
    const draftRequestId = saved.draft.requestId;
    let { intent } = saved;
    if (!intent) {
      const isOver = plan && plan.expiresAt <= serviceNow();
      if (isOver) setState({ planState: "expired", plan: undefined, consent: false });
      const isValid = plan?.ready && plan.missing.length === 0 && !isOver;
      demand(consent && isValid, "请核对有效方案并明确同意发布");
      intent = { teamId, requestId: randomUuid(), draftRequestId };
      await save({ ...saved, intent });
    }
    await accept(await calls.submit({ ...intent, draftRequestId }));
  }

  async function stop() {
    const { intent } = getState().saved ?? {};
    if (intent) await accept(await calls.cancel(intent));
  }

  /** Asks to confirm the same batch once more, always under the same id. */
  async function retryConfirmation() {
    const { saved, task } = getState();
    const isOpen = task && !task.notSubmitted && task.batchId === undefined && !task.stopRequested;
    demand(saved?.intent && isOpen, "请核对原任务");
    const { retryId = randomUuid() } = saved.intent;
    await save({ ...saved, intent: { ...saved.intent, retryId } });
    await accept(await calls.confirmAgain(task.requestId, retryId));
  }

  /** Makes room for another plan. The form keeps what was chosen. */
  async function reset() {
    const { intent } = getState().saved ?? {};
    if (intent) {
      const task = await accept(await calls.read(intent.requestId));
      demand(matrixCanLeave(task), "原确认尚未停止，请先核对原继续发布记录");
    }
    await save();
    setState(noPlan);
    if (isComputerOn()) await readCatalogue();
  }

  const change = (part: Partial<MatrixForm>) =>
    setState(({ form }) => ({ form: { ...form, ...part } }));

  function toggle(name: keyof typeof most, id: string) {
    const chosen = getState().form[name];
    const isChosen = chosen.includes(id);
    if (!isChosen && chosen.length >= most[name])
      return steps.setError(new Error(`最多选择${most[name]}项`));
    steps.clearError();
    change({ [name]: isChosen ? chosen.filter((other) => other !== id) : [...chosen, id] });
  }

  return {
    store,
    steps,
    relay,
    catalogue,
    open() {
      stopReading = follow();
      return readAtOpening(steps, restore);
    },
    close: () => stopReading(),
    change,
    toggle,
    choosePlatform: (platform: MatrixPlatform) => change(onPlatform(platform)),
    chooseProject: (projectId: string) =>
      steps.run(() => {
        change({ ...noProject, projectId });
        // What lies in the last project can't be chosen for this one.
        setState(({ catalogue: known }) => ({
          catalogue: known && { ...known, media: [], publishingAccounts: [] },
        }));
        return readCatalogue();
      }),
    rename: (projects: ProjectName[]) =>
      setState(({ catalogue: known }) => ({ catalogue: known && { ...known, projects } })),
    readCatalogue: () => steps.run(() => readCatalogue()),
    /** What may never have arrived is sent once more; what came to nothing is asked for anew. */
    checkCatalogue: () =>
      steps.run(() =>
        catalogue.store.getState().state === "expired"
          ? readCatalogue()
          : askCatalogue(catalogue.resend),
      ),
    /** Adds a video that the computer has just got from the team's library. */
    addVideo: ({ id, kind, projectId }: ImportedAsset) =>
      steps.run(async () => {
        const { assetIds, projectId: chosenId } = getState().form;
        demand(kind === "video" && projectId === chosenId, "原视频归档不属于当前项目");
        const hasRoom = assetIds.includes(id) || assetIds.length < most.assetIds;
        demand(hasRoom, "最多选择20个发布视频");
        await readCatalogue();
        change({ assetIds: [...assetIds.filter((other) => other !== id), id] });
      }),
    /** Looks whether the computer is there, and goes on with what it has. */
    connect: () =>
      steps.run(async () => {
        await relay.connect();
        if (isComputerOn() && !getState().saved) await readCatalogue();
      }),
    pair: (ticket: string) =>
      steps.run(async () => {
        await relay.pair(ticket);
        if (isComputerOn() && !getState().saved?.intent) await readCatalogue();
      }),
    propose: () => steps.run(propose),
    queryPlan: () => steps.run(() => askPlan(relay.query)),
    resendPlan: () => steps.run(() => askPlan(relay.send)),
    setConsent: (consent: boolean) => setState({ consent }),
    confirm: () => steps.run(confirm),
    queryTask: () => steps.run(queryTask),
    /** Elsewhere something may have been done about the task. */
    lookAgain: () => steps.run(queryTask, true),
    stop: () => steps.run(stop),
    retryConfirmation: () => steps.run(retryConfirmation),
    reset: () => steps.run(reset),
    /** What the controls under the task have heard of it. */
    showTask: (fresh: MatrixTask) =>
      setState(({ task }) => ({ task: matrixLatestTask(task, fresh) })),
  };
}

export type MatrixFlow = ReturnType<typeof createMatrixFlow>;

/** Nothing can be chosen while something is stored, or while the computer is being asked. */
export const isFormLocked = (
  { isLoaded, saved }: Pick<MatrixState, "isLoaded" | "saved">,
  { busy, timed }: { busy: boolean; timed: boolean },
  asked: RelayedState,
) => !isLoaded || saved !== undefined || asked === "pending" || (busy && !timed);
