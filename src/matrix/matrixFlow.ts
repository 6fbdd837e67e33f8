import { createStore } from "zustand/vanilla";
import { readTogether } from "@/core/flow/readTogether";
import { createSteps } from "@/core/flow/steps";
import { serviceNow } from "@/core/net/accountClient";
import { demand } from "@/core/records";
import type { ImportedAsset } from "@/desktop/imports/importRecords";
import { createDesktopCatalogue, renameIn } from "@/desktop/relay/desktopCatalogue";
import { createRelayClient } from "@/desktop/relay/relayClient";
import { createRelayedRequest, type RelayedState } from "@/desktop/relay/relayedRequest";
import { isOnline, type RelayedRequest, type RelayPlace } from "@/desktop/relay/relayRecords";
import { createVisit } from "@/desktop/relay/visit";
import { firstForm, formOf, inputOf, type MatrixForm, most, onPlatform } from "./matrixForm";
import type { MatrixInput } from "./matrixInput";
import type { MatrixPlatform } from "./matrixPlatforms";
import {
  type MatrixCatalogue,
  type MatrixPlan,
  readMatrixCatalogue,
  readMatrixPlan,
  readMatrixProjects,
} from "./matrixRecords";
import { isMoving } from "./matrixTask";
import { createPublishing, type PublishingState } from "./publishing";

interface MatrixState extends PublishingState {
  form: MatrixForm;
  catalogue?: MatrixCatalogue;
  plan?: MatrixPlan;
  consent: boolean;
}

const fallback = "原矩阵操作待核对";
const noProject = { projectId: "", assetIds: [], publishAccountIds: [] };
const noPlan = { plan: undefined, consent: false, task: undefined };

/** Publishes the videos of a project to many accounts, by the user's own computer. */
export function createMatrixFlow(place: RelayPlace) {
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
  const store = createStore<MatrixState>(() => ({ ...noPlan, isLoaded: false, form: firstForm }));
  const { getState, setState } = store;
  const publishing = createPublishing(place, store);
  const catalogue = createDesktopCatalogue({ relay, take: takeCatalogue });
  const planning = createRelayedRequest<MatrixInput>({
    relay,
    record: publishing.planRecord,
    take: (_, value) => setState({ plan: readMatrixPlan(value) }),
  });
  const visit = createVisit({
    steps,
    begin: restore,
    next,
    watched: [store, catalogue.store, planning.store],
    pause: 1600,
  });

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

  /** Reads what the computer has, of one project if there is one. */
  const readCatalogue = () => catalogue.read(getState().form.projectId);

  async function restore() {
    const notice = await planning.restore();
    const { saved } = getState();
    if (saved) setState({ form: formOf(saved.draft.input) });
    const connecting = relay.connect();
    const readFirst = async () => {
      if (saved?.intent) await publishing.query();
      else if (saved) await planning.query();
      else if (isOnline(await connecting)) await readCatalogue();
    };
    await readTogether([connecting, readFirst()], fallback, notice);
  }

  /** Whoever waits for the computer sees when that is off. */
  const readTask = () => readTogether([publishing.query(), relay.connect()], fallback);

  /** What is due next by itself, if anything. */
  function next() {
    const { saved, task } = getState();
    const nextOfTask = task && isMoving(task) ? readTask : undefined;
    return catalogue.next() ?? (saved?.intent ? nextOfTask : planning.next());
  }

  async function propose() {
    const { isLoaded, saved, form } = getState();
    demand(isLoaded && !saved?.intent, "请先核对原发布确认");
    const input = inputOf(form);
    setState(noPlan);
    await planning.send({ action: "draft", input });
  }

  async function confirm() {
    const { saved, plan, consent } = getState();
    if (saved && !saved.intent) {
      const isOver = plan !== undefined && plan.expiresAt <= serviceNow();
      if (isOver) setState(noPlan);
      const isValid = plan?.ready && plan.missing.length === 0 && !isOver;
      demand(consent && isValid, "请核对有效方案并明确同意发布");
    }
    await publishing.submit();
  }

  /** Makes room for another plan. The form keeps what was chosen. */
  async function reset() {
    await publishing.demandOver();
    await planning.forget();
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
    planning,
    ...visit,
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
    rename: renameIn(store),
    readCatalogue: () => steps.run(readCatalogue),
    /** What may never have arrived is sent once more; what came to nothing is asked for anew. */
    checkCatalogue: () =>
      steps.run(() =>
        catalogue.store.getState().state === "expired" ? readCatalogue() : catalogue.resend(),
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
    queryPlan: () => steps.run(planning.query),
    resendPlan: () => steps.run(planning.resend),
    setConsent: (consent: boolean) => setState({ consent }),
    confirm: () => steps.run(confirm),
    queryTask: () => steps.run(publishing.query),
    /** Elsewhere something may have been done about the task. */
    lookAgain: () => steps.run(publishing.query, true),
    stop: () => steps.run(publishing.stop),
    retryConfirmation: () => steps.run(publishing.confirmAgain),
    reset: () => steps.run(reset),
    /** What the controls under the task have heard of it. */
    showTask: publishing.show,
  };
}

export type MatrixFlow = ReturnType<typeof createMatrixFlow>;

/** Nothing can be chosen while something is stored, or while the computer is being asked. */
export const isFormLocked = (
  { isLoaded, saved }: Pick<MatrixState, "isLoaded" | "saved">,
  { busy, timed }: { busy: boolean; timed: boolean },
  asked: RelayedState,
) => !isLoaded || saved !== undefined || asked === "pending" || (busy && !timed);
