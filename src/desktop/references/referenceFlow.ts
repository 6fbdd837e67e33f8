import { createStore } from "zustand/vanilla";
import { createJournaledOperation, type OperationState } from "@/core/flow/journaledOperation";
import { createPagedList } from "@/core/flow/pagedList";
import { poll } from "@/core/flow/poll";
import { readTogether } from "@/core/flow/readTogether";
import { createSteps, isUserBusy } from "@/core/flow/steps";
import { requestForAccount } from "@/core/net/accountClient";
import { demand } from "@/core/records";
import { storedRecord } from "@/core/storage/storedRecord";
import { cloudPreview } from "@/library/cloudCalls";
import type { CloudFile, SignedMedia } from "@/library/cloudRecords";
import { randomUuid } from "@/platform/random";
import { queryOf } from "@/projects/projectFields";
import type { ProjectName } from "@/projects/reloadProjectNames";
import { readAtOpening } from "../relay/readAtOpening";
import { createRelayClient } from "../relay/relayClient";
import { createRelayedRequest, isOpenQuestion } from "../relay/relayedRequest";
import type { RelayedRequest, RelayPlace } from "../relay/relayRecords";
import {
  canResume,
  longestName,
  type ReferenceCatalogue,
  type ReferenceReceipt,
  type ReferenceSource,
  type ReferenceTarget,
  type ReferenceTask,
  referenceCatalogue,
  referenceHistory,
  referenceReceipt,
  referenceSource,
  referenceTask,
  referenceTerminal,
} from "./referenceRecords";

/** The pages that open over the form. */
export type SheetName =
  "project" | "source" | "computer" | "guide" | "catalogue" | "preview" | "history";

interface ReferenceState extends OperationState<ReferenceReceipt, ReferenceTask> {
  catalogue?: ReferenceCatalogue;
  projectId: string;
  source?: ReferenceSource;
  name: string;
  /** The user may use the likeness. */
  consent: boolean;
  sheet?: SheetName;
  /** One of the earlier creations, where the user looks at it. */
  opened?: ReferenceTask;
  preview?: SignedMedia;
}

const pauses = { catalogue: 1000, task: 1500 };
const emptyForm = { source: undefined, name: "", consent: false };

/** Has the desktop client keep likenesses of people, from pictures and films of the team. */
export function createReferenceFlow(place: RelayPlace) {
  const { accountId, teamId } = place;
  const store = createStore<ReferenceState>(() => ({
    ...emptyForm,
    projectId: "",
    isReady: false,
  }));
  const { getState, setState } = store;
  const steps = createSteps("原形象结果待确认");
  const relay = createRelayClient(
    place,
    "avatar_reference",
    {
      team: "电脑连接不属于当前团队",
      connection: "电脑授权不属于本人",
      status: "项目目录回执不一致",
    },
    true,
  );
  const catalogue = createRelayedRequest({ relay, take });
  const making = createJournaledOperation<ReferenceReceipt, ReferenceTask>(store, {
    record: storedRecord(
      `tarvo.mobile.avatar-reference.v1:${accountId}:${teamId}`,
      (value) => referenceReceipt(value, teamId),
      { name: "形象创建记录", unsaved: "原形象创建记录保存尚未确认，未发送新创建" },
    ),
    words: {
      other: "已有形象创建待核对，请重新进入原任务",
      changed: "形象回执已变化，请重新进入核对",
    },
    query: (pending) => ask(pending),
    onAnswer: show,
  });
  const history = createPagedList<ReferenceTask>({
    idOf: ({ requestId }) => requestId,
    async read(page) {
      const { projectId } = getState();
      const value = await call(`?${queryOf({ teamId, projectId, page })}`);
      return referenceHistory(value, teamId, projectId, page);
    },
  });
  let stops: (() => void)[] = [];

  const call = async (path: string, body?: object) =>
    (await requestForAccount(accountId, `mobile/avatar-references${path}`, body)).value;

  /** Another project is another use of the likeness, so its user is asked again. */
  function take({ projectId }: RelayedRequest, value: unknown) {
    const known = referenceCatalogue(value, projectId);
    if (!projectId) return setState({ catalogue: known });
    const { projectId: last, consent, pending, sheet } = getState();
    setState({
      catalogue: known,
      projectId,
      consent: consent && (projectId === last || pending !== undefined),
      sheet: sheet === "project" ? undefined : sheet,
    });
  }

  /** Asks the computer, and tells of a question that has run out. */
  async function hear(question: Promise<void>) {
    await question;
    const isOver = catalogue.store.getState().state === "expired";
    demand(!isOver, "原目录读取已到期，请保持电脑在线后重新读取");
  }

  const isAsked = () => isOpenQuestion(catalogue.store.getState());

  const readCatalogue = (projectId: string) =>
    hear(catalogue.send({ action: "catalogue", ...(projectId && { projectId }) }));

  function show(task: ReferenceTask) {
    history.replace(task);
    if (getState().opened?.requestId === task.requestId) setState({ opened: task });
  }

  /** Asks how a creation stands, or first has it go on or stop. */
  async function ask(target: ReferenceTarget, wish?: "retry" | "cancel") {
    const { requestId, projectId, fileId } = target;
    const value = wish
      ? await call(`/${requestId}/${wish}`, { teamId, fileId, projectId })
      : await call(`/${requestId}?${queryOf({ teamId })}`);
    return referenceTask(value, teamId, target);
  }

  /** It may be an earlier one or the one that is stored. */
  const tell = (target: ReferenceTarget, wish?: "retry" | "cancel") =>
    steps.run(async () => {
      const task = await ask(target, wish);
      const { pending } = getState();
      if (pending?.requestId === task.requestId) await making.accept(task, pending);
      else show(task);
    });

  function newReceipt(): ReferenceReceipt {
    const { isReady, projectId, source, name, consent, catalogue } = getState();
    const isComplete = isReady && projectId && source && name.trim() && consent;
    demand(isComplete, "请选择项目/素材、填写名称并勾选使用授权");
    const project = catalogue?.projects.find(({ id }) => id === projectId);
    const receipt = {
      requestId: randomUuid(),
      teamId,
      projectId,
      fileId: source.id,
      name: name.trim(),
      consent,
      source,
      projectName: project?.name,
    };
    return referenceReceipt(receipt, teamId);
  }

  /** What was stored goes out again as it is. */
  const submit = () =>
    making.send(getState().pending ?? newReceipt(), async (receipt) => {
      const { requestId, projectId, fileId, name, consent } = receipt;
      const wish = { teamId, requestId, projectId, fileId, name, consent };
      return referenceTask(await call("", wish), teamId, receipt);
    });

  async function restore() {
    const notice = await making.restore();
    const { pending } = getState();
    if (pending) setState({ projectId: pending.projectId });
    const reads = [relay.connect(), pending && making.ask()];
    await readTogether(reads, "原连接或任务待核对", notice);
  }

  async function startAnew() {
    const { pending, outcome } = getState();
    demand(pending && outcome && referenceTerminal(outcome), "请先核对原形象结果");
    await making.finish(pending);
    setState({ ...emptyForm, outcome: undefined });
  }

  const isMoving = (task: ReferenceTask) => !referenceTerminal(task) && !canResume(task);
  /** After a read that failed the user has to ask. */
  const hasFailed = () => steps.state.getState().failed;

  function follow() {
    const pause = () => {
      const isDue = catalogue.store.getState().state === "pending";
      return isDue && !steps.state.getState().busy && !hasFailed() ? pauses.catalogue : undefined;
    };
    return [
      poll([catalogue.store, steps.state], pause, () =>
        steps.run(() => hear(catalogue.waitOn()), true),
      ),
      making.follow(steps, (task) =>
        task && isMoving(task) && !hasFailed() ? pauses.task : undefined,
      ),
    ];
  }

  return {
    store,
    steps,
    relay,
    catalogue: catalogue.store,
    history: history.store,
    open() {
      stops = follow();
      return readAtOpening(steps, restore);
    },
    close() {
      for (const stop of stops) stop();
    },
    openSheet: (sheet: SheetName) => setState({ sheet }),
    /** A computer that isn't there is asked only when the user wants it. */
    openProjects() {
      setState({ sheet: "project" });
      const isThere = relay.store.getState().connection?.connected !== false;
      if (isThere && !getState().catalogue && !isAsked()) void steps.run(() => readCatalogue(""));
    },
    openCatalogue() {
      setState({ sheet: "catalogue" });
      if (!isAsked()) void steps.run(() => readCatalogue(getState().projectId));
    },
    closeSheet: () => setState({ sheet: undefined }),
    /** It is chosen once the computer has told what is in it. */
    chooseProject: ({ id }: ProjectName) => steps.run(() => readCatalogue(id)),
    readProjects: () => steps.run(() => readCatalogue("")),
    readAvatars: () => steps.run(() => readCatalogue(getState().projectId)),
    checkCatalogue: () => steps.run(() => hear(catalogue.query())),
    resendCatalogue: () => steps.run(() => hear(catalogue.resend())),
    rename: (projects: ProjectName[]) =>
      setState(({ catalogue: known }) => ({ catalogue: known && { ...known, projects } })),
    /** A file that can't be used is refused where it was chosen. */
    chooseSource(file: CloudFile) {
      setState({ source: referenceSource(file, teamId), consent: false, sheet: undefined });
      steps.clearError();
    },
    preview: () =>
      steps.run(async () => {
        const { source } = getState();
        if (!source) return;
        setState({ preview: await cloudPreview(teamId, source.id, accountId), sheet: "preview" });
      }),
    write: (name: string) => setState({ name: [...name].slice(0, longestName).join("") }),
    setConsent: (consent: boolean) => setState({ consent }),
    submit: () => steps.run(submit),
    read: (target: ReferenceTarget) => tell(target),
    resume: (target: ReferenceTarget) => tell(target, "retry"),
    stop: (target: ReferenceTarget) => tell(target, "cancel"),
    startAnew: () => steps.run(startAnew),
    openHistory() {
      history.clear();
      setState({ sheet: "history" });
      return steps.run(() => history.load());
    },
    readHistory: () => steps.run(() => history.load()),
    readMore: () => steps.run(history.more),
    look: (opened?: ReferenceTask) => setState({ opened }),
    connect: () => steps.run(relay.connect),
    pair: (ticket: string) =>
      steps.run(async () => {
        await relay.pair(ticket);
        await catalogue.forget();
        setState({ catalogue: undefined, sheet: undefined });
      }),
  };
}
export type ReferenceFlow = ReturnType<typeof createReferenceFlow>;

/** Nothing else is chosen while a creation is stored. */
export const isLocked = (
  steps: Parameters<typeof isUserBusy>[0],
  { isReady, pending }: Pick<ReferenceState, "isReady" | "pending">,
) => isUserBusy(steps) || !isReady || pending !== undefined;

/** What the chosen project is called, as far as anyone has told. */
export function projectLabel({ catalogue, projectId, pending }: ReferenceState): string {
  const project = catalogue?.projects.find(({ id }) => id === projectId);
  return project?.name ?? pending?.projectName ?? (projectId ? "原任务所属项目" : "请选择项目");
}
